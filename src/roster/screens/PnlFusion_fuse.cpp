// The altar's fusion: the main absorbs part of each aptitude in which the sacrifice is better.
#include "data/AttributeKeyUtil.h"
#include "data/Servant.h"
#include "roster/screens/PnlFusion.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/RichText.h"

namespace sixfold {
namespace {

// The two flags are tested separately, so one fusion can bring both entries, listed in a single
// window.
void ShowFusionReward(const FusionResult& result) {
  std::vector<LootEntry> awarded;
  if (result.HybridAwarded) awarded.push_back(LootEntry::Character("Hybrid"));
  if (result.RainbowSlimeAwarded) awarded.push_back(LootEntry::Character("RainbowSlime"));
  PnlItemGain::ShowAndWait(std::move(awarded));
}

}  // namespace

void PnlFusion::RefreshFuseRows() {
  fuse.txtResult->SetText("");
  RefreshRows(fuse.rows, &PnlFusion::PreviewFuseRow);
}

// Needs both slots filled, as main and sacrifice are dereferenced untested.
std::string PnlFusion::PreviewFuseRow(AttributeKey key) const {
  const std::string_view name = AttributeKeyUtil::GetName(key);
  const int own = main->GetAptitude(key), offered = sacrifice->GetAptitude(key);
  // A tie counts as nothing to gain: 50 against 50 gives the dim row, and the gap used below is
  // always positive.
  if (own >= offered) return Colored(kColorDim, Format("{0}  {1}  (祭品 {2})", name, own, offered));

  float minPercent = 0, maxPercent = 0;
  FusionSystem::GetFuseAbsorbPercentRange(main.get(), sacrifice.get(), key, minPercent, maxPercent);
  // Both ends share one gap and differ only in the percentage. With 40 against 60 the gap is 20;
  // absorbed amounts of 4 and 10 would show 44~50, coloured for a gain of 10.
  const int low = own + FusionSystem::GetFuseAbsorbAmount(offered - own, minPercent);
  const int high = own + FusionSystem::GetFuseAbsorbAmount(offered - own, maxPercent);
  const std::string range = low < high ? Format("{0}~{1}", low, high) : ToText(high);
  return Colored(DeltaColor(high - own), Format("{0}  {1} → {2}", name, own, range));
}

PnlFusion::Offer PnlFusion::GetFuseOffer() const {
  Offer offer{.cost = FusionSystem::GetFuseCost(sacrifice.get()),
              .allowed = FusionSystem::GetFuseError(main.get(), sacrifice.get()).empty()};
  const std::string pending = FusionSystem::GetFusePendingPromoteError(main.get(), sacrifice.get());
  // Having nothing to absorb takes precedence over a pending promotion, and only this case sets
  // explains.
  if (!FusionSystem::HasAbsorbableAptitude(main.get(), sacrifice.get())) {
    offer.notice = Colored(kColorDim, "祭品没有可提升的资质");
    offer.explains = true;
  } else if (!pending.empty()) {
    offer.notice = Colored(kColorDown, pending);
  }
  return offer;
}

void PnlFusion::DoExecuteFuse() {
  const FusionResult result = FusionSystem::Fuse(main.get(), sacrifice.get());
  if (!result.Success) return ReportFailure(result.FailReason);
  Perform(PlayFuse(result));
}

// Takes the result by value because the caller's local is gone once this routine suspends.
Routine PnlFusion::PlayFuse(FusionResult result) {
  co_await PlaySacrificePerform();
  co_await RevealRows(result, fuse.rows, revealStepFuse, false);
  ShowSummary(*fuse.txtResult, "本次", Tally().Add(result));
  // Ends the performing state before the rank effect, the tip and the rewards.
  FinishReveal();
  if (result.RankBefore < result.RankAfter) PlayRankLuck(result.RankAfter);
  ShowRankChangeTip(result);
  ShowFusionReward(result);
}

}  // namespace sixfold
