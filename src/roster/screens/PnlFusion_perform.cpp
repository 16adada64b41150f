// What the altar shows once a rule has succeeded. Nothing here changes the player's records.

#include "data/AttributeKeyUtil.h"
#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "engine/platform/Random.h"
#include "roster/screens/PnlFusion.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/RichText.h"
#include "shell/ui/Scatter.h"

namespace sixfold {
namespace {

constexpr float kParticleSourceRadius = 90, kParticleTargetRadius = 40, kParticleJitter = 0.04f, kParticleFade = 0.1f;
constexpr float kDissolvedScale = 0.5f, kSacrificeRest = 0.1f;
constexpr int kPunchVibrato = 6;

// The scale is reset first, so that a punch that interrupts another does not build on a
// half-swollen text.
void PunchText(Text& text, float strength, float seconds) {
  effects::ResetScale(text.GetNode());
  Tweens::PunchScale(&text.GetNode(), {strength, strength}, seconds, kPunchVibrato, 0.6f);
}

void Flash(Image& image, float alpha, float riseSeconds, float fallSeconds) {
  // Tweens left from an earlier flash would fight over the same alpha, so they are killed before
  // the image is shown again at zero.
  Tweens::Kill(&image);
  image.SetAlpha(0);
  image.SetActive(true);
  Sequence()
      .Append(Tweens::Alpha(&image, alpha, riseSeconds))
      .Append(Tweens::Alpha(&image, 0, fallSeconds))
      .OnComplete([shown = Ref<Image>(&image)] { shown->SetActive(false); });
}

}  // namespace

// Every performance ends with FinishReveal.
void PnlFusion::Perform(Routine performance) {
  // Raised first, so that the refreshes below already see a performance under way.
  performing = true;
  RefreshBatchToggle();
  RefreshGold();
  ResetPerformVisuals();
  Run(std::move(performance));
}

// Clears what a previous performance may have left, so that each one starts with no particles, no
// flash and reset lights.
void PnlFusion::ResetPerformVisuals() {
  DestroyParticles();
  Tweens::Kill(imgSlotFlash.Get());
  imgSlotFlash->SetActive(false);
  mainSlot->ResetLight();
  sacrificeSlot->ResetLight();
}

// --- The sacrifice

Routine PnlFusion::PlaySacrificePerform() {
  AudioManager::PlayChargingSound();
  sacrificeSlot->ShowLight();
  mainSlot->ShowLight();
  // The main must be fully lit before the sacrifice dissolves. With a start of 0.5 and a time of
  // 0.7 the dissolve begins at 1.2; if it takes 0.6, the main's light fades from 1.8.
  const float dissolveAt = mainWhitenStart + mainWhitenTime;
  Sequence sequence;
  sequence.Insert(0, sacrificeSlot->FadeLight(1, chargeTime));
  SpawnParticleStream(sequence);
  sequence.Insert(mainWhitenStart, mainSlot->FadeLight(1, mainWhitenTime));
  sequence.Insert(dissolveAt, sacrificeSlot->Dissolve(slotSpriteScale * kDissolvedScale, dissolveTime));
  sequence.Insert(dissolveAt + dissolveTime, mainSlot->FadeLight(0, mainRestoreTime));
  // Waits for every inserted tween plus a short rest. Only then may the particles be destroyed,
  // since the sequence still moves them until its end.
  co_await sequence.AppendInterval(kSacrificeRest);
  AudioManager::StopChargingSound();
  DestroyParticles();
}

void PnlFusion::SpawnParticleStream(Sequence& sequence) {
  // Both centres are taken in the space of the template's parent, because the particles become its
  // children and move by local position.
  Node& space = *imgParticleTemplate->GetNode().Parent();
  const Vec2 source = sacrificeSlot->MonsterCenter(space), target = mainSlot->MonsterCenter(space);
  for (int i = 0; i < particleCount; ++i) {
    const Ref<Node> particle = Instantiate(imgParticleTemplate->GetNode(), &space);
    // Remembered so that DestroyParticles can remove it, at the end of the sacrifice or when the
    // next performance resets the altar.
    particles.push_back(particle);
    particle->SetScale(Random::Range(particleScaleMin, particleScaleMax));
    particle->SetLocalPosition(source + RandomInCircle(kParticleSourceRadius));
    // Starts are staggered by index with a little noise. With a start of 0.2 and an interval of
    // 0.05, particle 4 sets off between 0.4 and 0.44.
    const float start = particleStart + particleInterval * float(i) + Random::Range(0.f, kParticleJitter);
    const float flight = Random::Range(particleFlyMin, particleFlyMax);
    const Vec2 goal = target + RandomInCircle(kParticleTargetRadius);
    sequence.InsertCallback(start, [particle] { particle->SetActive(true); });
    sequence.Insert(start, Tweens::MoveLocal(particle.Get(), goal, flight).SetEase(Ease::InQuad));
    // The fade ends together with the flight: a flight of 0.6 starts fading after 0.5. Flights
    // must therefore last at least kParticleFade.
    sequence.Insert(start + flight - kParticleFade, Tweens::Alpha(particle->Get<Image>(), 0, kParticleFade));
  }
}

void PnlFusion::DestroyParticles() {
  // The member is emptied before anything is destroyed, so a second call finds nothing to do.
  for (const Ref<Node>& particle : std::exchange(particles, {})) Destroy(particle.Get());
}

// --- The rows

Routine PnlFusion::RevealRows(FusionResult result, Rows rows, float step, bool purifyStyle) {
  // Rows and changes are paired by index, and the shorter list sets the limit. Both are held by
  // value because the routine outlives its caller's locals.
  for (size_t i = 0; i < std::min(rows.size(), result.Changes.size()); ++i) {
    const int delta = result.Changes[i].Delta();
    PlayRowChangeSound(delta);
    PlayRowFlash(delta);
    RevealRow(*rows[i], result.Changes[i], purifyStyle);
    // Only purification celebrates a single row; it then waits bigLuckPause longer, so that the
    // big text can be read before the next row.
    const bool bigLuck = purifyStyle && delta >= kSuperDelta;
    if (bigLuck) PlayBigLuck(delta);
    co_await Seconds(bigLuck ? bigLuckPause + step : step);
  }
}

void PnlFusion::RevealRow(Text& row, const AptitudeChange& change, bool purifyStyle) {
  const std::string_view name = AttributeKeyUtil::GetName(change.Key);
  const int delta = change.Delta();
  if (delta == 0)
    return row.SetText(Colored(kColorDim, Format("{0}  {1}  {2}", name, change.After, purifyStyle ? "—" : "未变化")));

  constexpr const char* kArrows[] = {"↓", "↑", "↑↑", "↑↑↑"};
  // Any loss is clamped to index 0 and any gain beyond kSuperDelta to that index. The four arrows
  // therefore require kSuperDelta to be at most 3.
  std::string text =
      Format("{0}  {1} → {2}  {3}", name, change.Before, change.After, kArrows[std::clamp(delta, 0, kSuperDelta)]);
  if (purifyStyle && delta >= kGreatDelta) text = Format("<b>{0}</b>", text);
  row.SetText(Colored(DeltaColor(delta), text));
  PunchText(row, delta >= kGreatDelta ? 0.25f : 0.12f, 0.3f);
}

// No change is silent. A gain of exactly kGreatDelta has its own sound; smaller and larger gains
// share the star sound, whose flag is set from kSuperDelta on.
void PnlFusion::PlayRowChangeSound(int delta) {
  if (delta < 0)
    AudioManager::PlayDebuffSound();
  else if (delta == kGreatDelta)
    AudioManager::PlayLevelStarSound();
  else if (delta > 0)
    AudioManager::PlayStarSound(delta >= kSuperDelta);
}

void PnlFusion::PlayRowFlash(int delta) {
  const struct {
    float seconds, alpha, punch;
  } grades[] = {{rowFlashNormal, 0.2f, 0.05f}, {rowFlashGreat, 0.5f, 0.1f}, {rowFlashSuper, 1, 0.16f}};
  // Losses and zero use the first grade, since the clamp starts at 1. A delta of 2 gives index 1,
  // the second grade; kSuperDelta must not exceed the three entries.
  const auto [seconds, alpha, punch] = grades[std::clamp(delta, 1, kSuperDelta) - 1];
  // The colour is text: its first character is skipped and the rest is read as hexadecimal.
  // std::stoul throws if no digits follow, so DeltaColor must keep that form.
  imgSlotFlash->SetColor(Color::FromHex(uint32_t(std::stoul(DeltaColor(delta) + 1, nullptr, 16))));
  Flash(*imgSlotFlash, alpha, 0.3f * seconds, 0.7f * seconds);
  // The monster rests at slotSpriteScale, not at 1, so the punch has to start from there.
  effects::ResetScale(mainSlot->Monster(), slotSpriteScale);
  Tweens::PunchScale(&mainSlot->Monster(), {punch, punch}, seconds, kPunchVibrato, 0.7f);
}

void PnlFusion::PlayBigLuck(int number, std::string_view format) {
  Flash(*imgFlash, 0.6f, 0.08f, 0.4f);
  // Brings a running shake to its end first, so that the new one starts from the panel's resting
  // place and the panel does not drift.
  Tweens::Complete(&GetNode());
  Tweens::ShakePosition(&GetNode(), 0.4f, {24, 24}, 20);

  // An earlier text still fading would otherwise change the alpha of the new one and hide it on
  // completion.
  bigLuckSeq.Kill();
  txtBigLuck->SetText(Format(format, number));
  txtBigLuck->SetAlpha(1);
  txtBigLuck->GetNode().SetScale(0);
  txtBigLuck->SetActive(true);
  bigLuckSeq = Sequence()
                   .Append(Tweens::ScaleTo(&txtBigLuck->GetNode(), 1.3f, 0.25f).SetEase(Ease::OutBack))
                   .AppendInterval(bigLuckHold)
                   .Append(Tweens::Alpha(txtBigLuck.Get(), 0, bigLuckFadeOut))
                   .OnComplete([this] { txtBigLuck->SetActive(false); });
}

void PnlFusion::PlayRankLuck(int rank) {
  PlayBigLuck(rank, "阶级+{0}!!");
  AudioManager::PlayLevelStarSound();
}

// --- The end

PnlFusion::Tally& PnlFusion::Tally::Add(const FusionResult& result) {
  for (const AptitudeChange& change : result.Changes) {
    // The sum saturates instead of overflowing, while best keeps the largest single change for the
    // colour of the summary.
    total = AddSaturated(total, change.Delta());
    best = std::max(best, change.Delta());
  }
  return *this;
}

void PnlFusion::ShowSummary(Text& line, std::string_view lead, Tally tally) {
  const bool gained = tally.total > 0;
  // A positive total takes the colour of the best single change: +1, +1 and +4 read +6 in the
  // colour of 4. Otherwise the total picks its own colour.
  line.SetText(Colored(DeltaColor(gained ? tally.best : tally.total),
                       Format("{0}合计 {1}{2}", lead, gained ? "+" : "", tally.total)));
  PunchText(line, 0.2f, 0.35f);
}

void PnlFusion::FinishReveal() {
  // The flags change before the cost and button are refreshed, so that these reflect the finished
  // state. The main must still be set here.
  performing = false;
  resultShown = true;
  sacrificeSlot->ShowSacrificed();
  mainSlot->ShowInfo(*main);
  RefreshCostAndExecute();
}

void PnlFusion::ShowRankChangeTip(const FusionResult& result) {
  const std::string& configured = ConfigManager::GetCharacterConfig(main->characterId).characterName;
  const std::string& name = configured.empty() ? main->characterId : configured;
  // An actual rank gain outranks mere eligibility. Eligibility going from 2 to 3 gives the second
  // tip at rank 2, but none at rank 3.
  if (result.RankBefore < result.RankAfter)
    UIManager::TellMe(Format("{0} 吸收了祭品的力量，阶级认证至 +{1}！", name, result.RankAfter));
  else if (result.EligibleBefore < result.EligibleAfter && main->rank < result.EligibleAfter)
    UIManager::TellMe(Format("{0} 资质已达 +{1} 认证标准，可前往魔物祭坛进阶！", name, result.EligibleAfter));
}

}  // namespace sixfold
