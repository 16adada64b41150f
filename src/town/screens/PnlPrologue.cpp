/*
 * Runs the opening scene as a small state machine. Taps count only in Tapping; every
 * `clicksPerStage` of them start AdvanceStage, which fades to the next crystal picture and returns
 * to Tapping, or at the last picture goes on to the flash and Choosing. A pick moves to Ending,
 * plays the closing animation and then reports to the TitleScene. Each routine sets the state that
 * shuts out further taps before its first wait, so two of them do not overlap.
 */
#include "town/screens/PnlPrologue.h"

#include <cmath>

#include "engine/media/AudioClip.h"
#include "engine/platform/Random.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "shell/AudioManager.h"
#include "shell/GameManager.h"
#include "shell/screens/TitleScene.h"
#include "shell/ui/Scatter.h"
#include "town/PrologueFlags.h"

namespace sixfold {
namespace {

// Stages count from 0, so the taps of the first three stages throw no shards.
constexpr int kFirstStageWithShards = 3;

// Swings between the node's present height and `amplitude` above it, without end, so the node must
// be in its place beforehand.
Tween StartFloat(Node& target, float amplitude, float period, float delay) {
  return Tweens::MoveY(&target, target.AnchoredPosition().y + amplitude, period)
      .SetEase(Ease::InOutSine)
      .SetLoops(-1, LoopType::Yoyo)
      .SetDelay(delay);
}

}  // namespace

void PnlPrologue::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("crystalRoot", crystalRoot)("shakeRoot", shakeRoot)("imgCrystal", imgCrystal);
  fields("imgCrystalNext", imgCrystalNext)("imgParticle", imgParticle)("txtChoose", txtChoose)("imgFlash", imgFlash);
  fields("darkRoot", darkRoot)("imgDark", imgDark, "DarkRoot/BtnDark");
  fields("lightRoot", lightRoot)("imgLight", imgLight, "LightRoot/BtnLight");
  fields("crystalSprites", crystalSprites)("soundShake", soundShake)("soundBreak", soundBreak);
  fields("clicksPerStage", clicksPerStage)("shakeStrengths", shakeStrengths)("shakeDurations", shakeDurations);
  fields("crossfadeDuration", crossfadeDuration)("particleCount", particleCount)("flashInDuration", flashInDuration);
  fields("flashHoldDuration", flashHoldDuration)("flashOutDuration", flashOutDuration)("chosenScale", chosenScale);
  fields("growDuration", growDuration)("windUpDistance", windUpDistance)("endFadeInDuration", endFadeInDuration);
  fields("endHoldDuration", endHoldDuration);
  fields.On<&PnlPrologue::OnScreenClick>().On<&PnlPrologue::OnBtnLightClick>().On<&PnlPrologue::OnBtnDarkClick>();
}

void PnlPrologue::Open() {
  stage = clicks = 0;
  imgCrystal->SetSprite(crystalSprites.at(0).Get());
  imgCrystalNext->SetAlpha(0);
  crystalShinningActive = true;
  // The callback holds a Ref and checks it, as the tween may outlast the panel. The float goes on
  // after the first tap, but the flag silences its sound.
  StartFloat(*crystalRoot, 22, 1.8f, 0).OnStep([self = Ref(this)] {
    if (self && self->crystalShinningActive) AudioManager::PlayCrystalShinningSound();
  });
  // Until this line the state is Transition, so earlier taps are dropped.
  state = State::Tapping;
}

// --- Breaking the crystal

void PnlPrologue::OnScreenClick() {
  if (state != State::Tapping) return;
  crystalShinningActive = false;
  AudioManager::PlaySound(soundShake.Get());
  PlayShake();
  if (stage >= kFirstStageWithShards) SpawnParticles();
  // With 3 clicks a stage, the first two taps return here and the third moves on. The shake and
  // the shards above still belong to the old stage.
  if (++clicks < clicksPerStage) return;
  ++stage;
  clicks = 0;
  Run(AdvanceStage());
}

void PnlPrologue::PlayShake() {
  // Completing, unlike killing, ends the old shake at its resting place, so quick taps do not make
  // the crystal drift.
  Tweens::Complete(shakeRoot.Get());
  // Stages beyond the list use its last entry: with four strengths, stage 4 shakes like stage 3.
  // The last argument grows from 20 at index 0 to 50 at index 3.
  const size_t i = std::min(size_t(stage), shakeStrengths.size() - 1);
  const float strength = shakeStrengths.at(i);
  Tweens::ShakePosition(shakeRoot.Get(), shakeDurations.at(i), {strength, strength}, 20 + 10 * int(i));
}

void PnlPrologue::SpawnParticles() {
  for (int i = 0; i < particleCount; ++i) {
    const Ref<Node> shard = Instantiate(imgParticle->GetNode(), shakeRoot.Get());
    shard->SetActive(true);
    // The square root spreads the shards evenly over the disc: a random 0.25 gives a radius of 40,
    // and the inner half of the radius holds just a quarter of the area.
    const float radius = 80 * std::sqrt(Random::Value());
    const Vec2 start = RandomDirection() * radius;
    const Vec2 direction = RandomDirection();
    const float distance = Random::Range(180.0f, 420.0f);
    const float seconds = Random::Range(0.4f, 0.7f);
    shard->SetAnchoredPosition(start);
    Tweens::Move(shard.Get(), start + direction * distance, seconds);
    Tweens::ScaleTo(shard.Get(), 0, seconds).SetEase(Ease::InQuad);
    // All three tweens last equally long, so the shard is destroyed when it has also finished
    // moving and shrinking.
    Tweens::Alpha(shard->Get<Image>(), 0, seconds).OnComplete([shard] { Destroy(shard.Get()); });
  }
}

Routine PnlPrologue::AdvanceStage() {
  state = State::Transition;
  // True for the last picture: with five sprites, stage 4 gives 4 + 1 >= 5.
  const bool shatters = size_t(stage) + 1 >= crystalSprites.size();
  if (shatters) AudioManager::PlaySound(soundBreak.Get());
  const Sprite* sprite = crystalSprites.at(size_t(stage)).Get();
  imgCrystalNext->SetSprite(sprite);
  co_await Tweens::Alpha(imgCrystalNext.Get(), 1, crossfadeDuration);
  // The lower image takes over the picture while the upper one still covers it, so clearing the
  // upper one is not seen.
  imgCrystal->SetSprite(sprite);
  imgCrystalNext->SetAlpha(0);
  if (shatters)
    co_await PlayShatterFlash();
  else
    state = State::Tapping;
}

Routine PnlPrologue::PlayShatterFlash() {
  co_await FlashIn(kWhite, flashInDuration);
  // The crystal is exchanged for its halves while the white hides everything.
  crystalRoot->SetActive(false);
  for (const Ref<Node>& node : {darkRoot, lightRoot, txtChoose}) node->SetActive(true);
  // Different periods and delays keep the two halves from floating in step.
  StartFloat(*darkRoot, 18, 2.1f, 0.3f);
  StartFloat(*lightRoot, 18, 1.7f, 1.1f);
  co_await RealSeconds(flashHoldDuration);
  co_await Tweens::Alpha(imgFlash.Get(), 0, flashOutDuration);
  imgFlash->SetActive(false);
  state = State::Choosing;
}

// The flash takes all taps for as long as it is active.
Routine PnlPrologue::FlashIn(Color color, float seconds) {
  imgFlash->SetColor(color);
  imgFlash->SetAlpha(0);
  imgFlash->SetActive(true);
  co_await Tweens::Alpha(imgFlash.Get(), 1, seconds);
}

// --- The choice

void PnlPrologue::Pick(CrystalChoice choice) {
  PlayClickSound();
  // The state check drops a second pick, because PlayChoice changes the state to Ending.
  if (state == State::Choosing) Run(PlayChoice(choice));
}

// The chosen crystal grows, winds up, and knocks the other one off the screen.
Routine PnlPrologue::PlayChoice(CrystalChoice choice) {
  state = State::Ending;
  txtChoose->SetActive(false);
  const bool isDark = choice == CrystalChoice::Dark;
  const Ref<Node> chosen = isDark ? darkRoot : lightRoot, other = isDark ? lightRoot : darkRoot;
  // The endless floats would fight the moves below and shift the positions they are measured from.
  Tweens::Kill(chosen.Get());
  Tweens::Kill(other.Get());
  AudioManager::PlayCrystalGrowSound();
  co_await Tweens::ScaleTo(chosen.Get(), chosenScale, growDuration);

  const Vec2 from = chosen->AnchoredPosition(), target = other->AnchoredPosition();
  // Points from the chosen crystal to the other. With the chosen one at x -200 and the other at
  // 200 it is 1: the wind-up goes back to -340, the blow lands at 200, and the other flies off to
  // 1800.
  const float dir = target.x >= from.x ? 1 : -1;
  co_await Tweens::MoveX(chosen.Get(), from.x - dir * windUpDistance, 0.45f);
  co_await Tweens::Move(chosen.Get(), target, 0.16f).SetEase(Ease::InQuad);

  AudioManager::PlayCrystalImpactSound();
  // These three are not awaited, so the other crystal flies off while the chosen one shakes. They
  // take 0.6 seconds and are over before the shake and the move back, 0.75 together, have ended.
  Tweens::Move(other.Get(), target + Vec2{dir * 1600, Random::Range(300.0f, 700.0f)}, 0.6f);
  Tweens::RotateTo(other.Get(), dir * -540, 0.6f);
  Tweens::Alpha((isDark ? imgLight : imgDark).Get(), 0, 0.6f);
  co_await Tweens::ShakePosition(chosen.Get(), 0.25f, {30, 30}, 20);
  co_await Tweens::Move(chosen.Get(), {}, 0.5f);

  // Recorded before the closing fade, so the choice is kept even if the panel goes away during it.
  PrologueFlags::MarkSeen(choice);
  co_await FlashIn(isDark ? kBlack : kWhite, endFadeInDuration);
  co_await RealSeconds(endHoldDuration);
  if (TitleScene* title = GameManager::GetCurScene<TitleScene>()) title->OnPrologueFinished();
}

}  // namespace sixfold
