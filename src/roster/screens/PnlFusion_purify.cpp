// The altar's purification, once or in a batch of all spare monsters of the main's kind.
#include <algorithm>

#include "data/AttributeKeyUtil.h"
#include "data/Servant.h"
#include "roster/screens/PnlFusion.h"
#include "shell/UIManager.h"
#include "shell/ui/RichText.h"

namespace sixfold {
namespace {

constexpr float kNegligibleDelta = 0.05f;

std::string SignedWithOneDecimal(float value) {
  const std::string text = ToTextRounded(value);
  return Format("{0}{1}{2}", value > 0 ? "+" : "", text, text.find('.') == std::string::npos ? ".0" : "");
}

// The change that gives a round of a batch its sound and flash: its best gain, else a loss, else none.
int LeadingDelta(const FusionResult& result) {
  // Changes must not be empty, as minmax needs at least one element. Deltas of -2, 0 and 1 give 1,
  // while -2, 0 and 0 give -1.
  const auto [worst, best] = std::ranges::minmax(result.Changes, {}, &AptitudeChange::Delta);
  if (best.Delta() > 0) return best.Delta();
  return worst.Delta() < 0 ? -1 : 0;
}

}  // namespace

void PnlFusion::RefreshPurifyRows() {
  RefreshRows(purify.rows, &PnlFusion::PreviewPurifyRow);
  const bool filled = main && sacrifice;
  // Without both monsters the hint uses an efficiency of 1, that is, the odds without a pairing's
  // penalty line.
  const float efficiency = filled ? FusionSystem::GetFusionEfficiency(main.get(), sacrifice.get()) : 1;
  purify.txtHint->SetText(BuildPurifyHint(efficiency, filled));
  purify.txtResult->SetText("");
}

std::string PnlFusion::PreviewPurifyRow(AttributeKey key) const {
  const float expected = FusionSystem::GetPurifyExpectedDelta(main.get(), sacrifice.get(), key);
  // Expectations closer to zero than 0.05 are dimmed. Beyond that the rounded value picks the
  // colour, so 1.6 is coloured like a change of 2.
  const char* color = std::abs(expected) < kNegligibleDelta ? kColorDim : DeltaColor(RoundToInt(expected));
  return Format("{0}  {1}  {2}", AttributeKeyUtil::GetName(key), main->GetAptitude(key),
                Colored(color, Format("({0})", SignedWithOneDecimal(expected))));
}

// The table's odds, without the species' shape factor.
std::string PnlFusion::BuildPurifyHint(float efficiency, bool hasSacrifice) {
  std::string hint;
  if (FusionSystem::kEfficiencyEnabled && hasSacrifice) {
    const char* color = efficiency >= 0.8f    ? kColorSuper
                        : efficiency >= 0.5f  ? kColorUp
                        : efficiency >= 0.25f ? kColorDim
                                              : kColorDown;
    hint = Colored(color, Format("提纯效率 {0}%", RoundToInt(efficiency * 100))) + "\n";
  }
  hint += "资质提升概率：";
  int totalWeight = 0;
  for (const auto& outcome : FusionSystem::PurifyTable()) totalWeight += outcome.Weight;
  // The scaled weights are matched with the table by index, so both must keep the same order and
  // length.
  const FusionSystem::PurifyWeights scaled = FusionSystem::ScalePurifyWeights(efficiency);
  for (size_t i = 0; i < scaled.size(); ++i) {
    const int step = FusionSystem::PurifyTable()[i].Delta;
    const std::string label = step == 0 ? "不变" : Format(step > 0 ? "+{0}" : "{0}", step);
    // Shares are measured against the unscaled total: a scaled weight of 30 with a total of 200
    // reads 15%. As each is rounded by itself, the lines need not add up to exactly 100.
    const int percent = RoundToInt(scaled[i] * 100 / float(totalWeight));
    hint += "\n" + Colored(DeltaColor(step), Format("{0}% {1}", percent, label));
  }
  return hint;
}

PnlFusion::Offer PnlFusion::GetPurifyOffer() const {
  // The notice is independent of the permission: a pending promotion is shown whether or not
  // GetPurifyError objects.
  const std::string pending = FusionSystem::GetMainPendingPromoteError(main.get());
  return {.cost = FusionSystem::GetPurifyCost(main.get()),
          .allowed = FusionSystem::GetPurifyError(main.get(), sacrifice.get()).empty(),
          .notice = pending.empty() ? "" : Colored(kColorDown, pending)};
}

void PnlFusion::DoExecutePurify() {
  Batch batch;
  if (purify.batch) {
    // The spares are gathered before the first Purify, while main and sacrifice are as the player
    // saw them. The call also sets batch.capped, which FinishBatchReveal reads.
    const auto spares = FusionSystem::CollectBatchPurifySacrifices(main.get(), sacrifice.get(), batch.capped);
    batch.queue.assign(spares.begin(), spares.end());
  }
  // The first round is run here in both modes, so a failure is reported before any performance
  // begins.
  const FusionResult result = FusionSystem::Purify(main.get(), sacrifice.get());
  if (!result.Success) return ReportFailure(result.FailReason);
  Perform(purify.batch ? PlayBatchPurify(result, std::move(batch)) : PlayPurify(result));
}

Routine PnlFusion::PlayPurify(FusionResult result) {
  co_await PlaySacrificePerform();
  co_await RevealRows(result, purify.rows, revealStepPurify, true);
  ShowSummary(*purify.txtResult, "本次", Tally().Add(result));
  FinishReveal();
  ShowRankChangeTip(result);
}

// --- The batch

void PnlFusion::RefreshBatchToggle() {
  const bool visible = mode == FusionMode::Purify && main && sacrifice && CanInteract();
  purify.batchToggleRoot->SetActive(visible);
  purify.imgBatchCheck->SetActive(visible && purify.batch);
  // A count of 0 hides the number, both when the toggle is hidden and when it is unchecked.
  if (!visible || !purify.batch) return UpdateBatchCountText(0);
  bool trimmed = false;
  // The added 1 stands for the sacrifice in the slot: 4 further spares show x5. Whether the list
  // was trimmed does not matter here.
  UpdateBatchCountText(int(FusionSystem::CollectBatchPurifySacrifices(main.get(), sacrifice.get(), trimmed).size()) +
                       1);
}

void PnlFusion::UpdateBatchCountText(int count) {
  purify.txtBatchCount->SetActive(count > 0);
  purify.txtBatchCount->SetText(Format("x{0}", count));
}

void PnlFusion::OnBtnBatchToggleClick() {
  if (!CanInteract()) return;
  PlayClickSound();
  purify.batch = !purify.batch;
  RefreshBatchToggle();
  RefreshCostAndExecute();
}

// Each round runs its own rule and saves, so a batch that is cut short keeps the remaining monsters.
Routine PnlFusion::PlayBatchPurify(FusionResult first, Batch batch) {
  // Starts at 1 because DoExecutePurify has already run the first round. The span keeps that
  // round's figures from before, and later rounds move only its EligibleAfter.
  batch.rounds = 1;
  batch.tally.Add(first);
  batch.span = first;
  UpdateBatchCountText(int(batch.queue.size()));
  co_await PlaySacrificePerform();
  co_await RevealRows(first, purify.rows, revealStepPurify, true);

  while (!batch.queue.empty()) {
    const FusionResult result = FusionSystem::Purify(main.get(), batch.queue.front().get());
    // Copied before the test, so that the reason survives the break. The monster leaves the queue
    // only after success, so a refused one is still counted there.
    batch.stopReason = result.FailReason;
    if (!result.Success) break;
    batch.queue.pop_front();
    ++batch.rounds;
    batch.tally.Add(result);
    batch.span.EligibleAfter = result.EligibleAfter;
    RevealBatchRound(result);
    UpdateBatchCountText(int(batch.queue.size()));
    // Later rounds skip the sacrifice performance and reveal their rows together; only a leading
    // gain of kSuperDelta or more lengthens the pause.
    co_await Seconds(batchRoundInterval + (LeadingDelta(result) >= kSuperDelta ? bigLuckPause : 0));
  }
  FinishBatchReveal(batch);
}

void PnlFusion::RevealBatchRound(const FusionResult& result) {
  for (size_t i = 0; i < std::min(purify.rows.size(), result.Changes.size()); ++i)
    RevealRow(*purify.rows[i], result.Changes[i], true);
  // All rows change at once, so a single leading delta chooses one sound and one flash instead of
  // six overlapping ones.
  const int delta = LeadingDelta(result);
  PlayRowChangeSound(delta);
  PlayRowFlash(delta);
  if (delta >= kSuperDelta) PlayBigLuck(delta);
  // Gold and the slot are refreshed in every round, because FinishReveal runs only once, after the
  // last.
  RefreshGold();
  mainSlot->ShowInfo(*main);
}

void PnlFusion::FinishBatchReveal(const Batch& batch) {
  ShowSummary(*purify.txtResult, Format("共提纯 {0} 次，", batch.rounds), batch.tally);
  // The batch choice lasts for one run; clearing it before the refresh leaves the box unchecked
  // and the count hidden.
  purify.batch = false;
  RefreshBatchToggle();
  FinishReveal();
  ShowRankChangeTip(batch.span);
  if (batch.stopReason.empty()) {
    // The cap is mentioned only when the queue ran out normally; after an early stop the reason
    // for it is what counts.
    if (batch.capped) UIManager::TellMe(Format("已达单次上限（{0}次），剩余祭品未消耗", batch.rounds));
  } else if (batch.stopReason != FusionSystem::GetMainPendingPromoteError(main.get())) {  // the tip has said that
    UIManager::TellMe(batch.stopReason);
  }
}

}  // namespace sixfold
