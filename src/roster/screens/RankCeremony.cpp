/*
 * Plays a ceremony in two parts: a counting of the attributes that a tap cuts short, and an ending
 * that runs in full. Play compares the ranks before and after to choose the ending, then waits for
 * a tap. PlayOutro is a separate call that returns the portrait to where it started and hides the
 * layer; it reads the stored subject, so Play has to come before it. Tweens of the counting are
 * collected as they start, so that a skip can stop them.
 */
#include "roster/screens/RankCeremony.h"

#include <numbers>

#include "data/AttributeKeyUtil.h"
#include "engine/ui/Pointer.h"
#include "shell/AudioManager.h"
#include "shell/GameManager.h"

namespace sixfold {
namespace {

constexpr float kCountingAuraAlpha = 0.45f;  // it is full once the result has landed

// Resets the angle so that each ceremony starts alike. The turning repeats until PlayOutro kills
// it.
void Spin(Node* node, float secondsPerTurn, float direction) {
  node->SetRotation(0);
  Tweens::RotateBy(node, 360 * direction, secondsPerTurn).SetEase(Ease::Linear).SetLoops(-1);
}

}  // namespace

void RankCeremony::Describe(Fields& fields) {
  fields("imgBlackout", imgBlackout)("imgCeremonyPortrait", imgCeremonyPortrait)("imgCeremonyFlash", imgCeremonyFlash);
  fields("aura", aura)("rays", rays)("seal", seal)("imgShockwave", imgShockwave)("sparks", sparks, "Sparks/*");
  fields("ceremonyAttrTexts", ceremonyAttrTexts, "Attributes/*")("nameRoot", nameRoot);
  fields("txtCeremonyName", txtCeremonyName)("txtCeremonyRank", txtCeremonyRank);
  fields("txtCeremonySuccess", txtCeremonySuccess)("success", success);
  fields("blackoutAlpha", blackoutAlpha)("attrRollDuration", attrRollDuration)("attrStep", attrStep);
  fields("ceremonyPortraitPos", ceremonyPortraitPos)("ceremonyPortraitScale", ceremonyPortraitScale);
}

void RankCeremony::OnDestroy() {
  // The flag is set only while PlayRankAnim has the sound running. If the layer is destroyed in
  // that span, the routine does not reach its own stop, so the sound is stopped here.
  if (charging && !GameManager::IsQuitting()) AudioManager::StopChargingSound();
}

Routine RankCeremony::Play(Subject newSubject) {
  subject = std::move(newSubject);
  SetupCeremonyLayer();
  co_await PlaySkippablePart();
  if (subject.after.rank > subject.before.rank)
    co_await PlayRankAnim();
  else
    co_await PlayEssenceEnding();
  // A frame passes first, so that a press in the frame where the ending finishes does not also
  // dismiss the result.
  co_await NextFrame();
  co_await Until(Input::PressedNow);
}

void RankCeremony::SetupCeremonyLayer() {
  SetActive(true);
  // A line's index also picks its key and its aptitude, so texts beyond the number of keys are
  // dropped.
  if (ceremonyAttrTexts.size() > std::size(kPrimaryKeys)) ceremonyAttrTexts.resize(std::size(kPrimaryKeys));
  imgBlackout->SetAlpha(0);
  imgCeremonyFlash->SetAlpha(0);
  aura->SetAlpha(0);
  Spin(rays.Get(), 30, -1);
  Spin(seal.Get(), 45, 1);
  HideTexts();

  imgCeremonyPortrait->SetActive(subject.portrait != nullptr);
  imgCeremonyPortrait->SetSprite(subject.portrait);
  imgCeremonyPortrait->SetNativeSize();
  // The portrait starts at the place and size the panel gave it, so it seems to lift off the
  // panel.
  imgCeremonyPortrait->GetNode().SetAnchoredPosition(subject.startPosition);
  imgCeremonyPortrait->GetNode().SetScale(subject.startScale);
}

// --- The counting, which a tap skips

Routine RankCeremony::PlaySkippablePart() {
  // Drops the tweens left from an earlier ceremony.
  countingTweens.clear();
  const RoutineRun counting = Run(PlayPreRankAnim());
  // Without this wait, a press in the frame the counting starts would skip it at once.
  co_await NextFrame();
  co_await Until([counting] { return counting.Done() || Input::PressedNow(); });
  if (counting.Done()) co_return;
  // The routine ends before its tweens are killed, so it cannot go on and start new ones. The kill
  // leaves things halfway, which is why the final state is applied afterwards.
  counting.End();
  for (Tween& tween : countingTweens) tween.Kill();
  ApplyPreRankFinalState();
}

// With six lines and the default durations this takes about 7.2 seconds: 1.05 for the entrance,
// 0.76 for the lines to appear, 6 x 0.8 for the rolls and 0.55 for the name.
Routine RankCeremony::PlayPreRankAnim() {
  Skippable(Tweens::Alpha(imgBlackout.Get(), blackoutAlpha, 0.4f));
  co_await Seconds(0.45f);

  Node* portrait = &imgCeremonyPortrait->GetNode();
  Skippable(Tweens::Move(portrait, ceremonyPortraitPos, 0.5f).SetEase(Ease::OutCubic));
  Skippable(Tweens::ScaleTo(portrait, ceremonyPortraitScale, 0.5f).SetEase(Ease::OutCubic));
  Skippable(Tweens::Alpha(aura.Get(), kCountingAuraAlpha, 0.6f));
  co_await Seconds(0.6f);

  const size_t lines = ceremonyAttrTexts.size();
  for (size_t i = 0; i < lines; ++i) {
    Node* line = &ceremonyAttrTexts[i]->GetNode();
    ShowAttribute(i, subject.before.aptitudes[i], false);
    line->SetScale(0);
    Skippable(Tweens::ScaleTo(line, 1, 0.25f).SetEase(Ease::OutBack).SetDelay(0.06f * float(i)));
  }
  // Outlasts the staggered entrance: with six lines the last one starts at 0.30 and ends at 0.55,
  // and the wait is 0.76.
  co_await Seconds(0.06f * float(lines) + 0.25f + 0.15f);

  for (size_t i = 0; i < lines; ++i) {
    AudioManager::PlayRankAttributeUpSound();
    const int from = subject.before.aptitudes[i], to = subject.after.aptitudes[i];
    const auto show = [this, i](float value) { ShowAttribute(i, RoundToInt(value), Improved(i)); };
    co_await Skippable(Tweens::Value(float(from), float(to), attrRollDuration, show).BindTo(this));
    // Writes the exact result, whatever value the roll showed last.
    ShowAttribute(i, to, Improved(i));
    Skippable(Tweens::PunchScale(&ceremonyAttrTexts[i]->GetNode(), {0.18f, 0.18f}, 0.25f, 6, 0.6f));
    co_await Seconds(attrStep);
  }

  ShowName(0.6f);
  Skippable(Tweens::ScaleTo(nameRoot.Get(), 1.15f, 0.4f).SetEase(Ease::OutBack));
  co_await Seconds(0.55f);
}

// Sets at once what the counting works towards. An effect added to PlayPreRankAnim that lasts into
// the ending needs its end state here too, or a skip will lose it.
void RankCeremony::ApplyPreRankFinalState() {
  imgBlackout->SetAlpha(blackoutAlpha);
  aura->SetAlpha(kCountingAuraAlpha);
  imgCeremonyPortrait->GetNode().SetAnchoredPosition(ceremonyPortraitPos);
  imgCeremonyPortrait->GetNode().SetScale(ceremonyPortraitScale);
  for (size_t i = 0; i < ceremonyAttrTexts.size(); ++i) {
    ShowAttribute(i, subject.after.aptitudes[i], Improved(i));
    ceremonyAttrTexts[i]->GetNode().SetScale(1);
  }
  ShowName(1);
}

// --- The two endings

// The rank's text rests at the origin of its medal.
Routine RankCeremony::PlayRankAnim() {
  Node* rank = &txtCeremonyRank->GetNode();
  charging = true;
  AudioManager::PlayChargingSound();
  // Each round is stronger than the last: the text rises 8, 16, then 24 and shakes by 5, 10, then
  // 15. The shake is inserted at 0 and so runs alongside both moves.
  for (int round = 1; round <= 3; ++round) {
    const float force = float(round);
    co_await Sequence()
        .Append(Tweens::MoveY(rank, 8 * force, 0.1f).SetEase(Ease::OutQuad))
        .Append(Tweens::MoveY(rank, 0, 0.08f).SetEase(Ease::InQuad))
        .Insert(0, Tweens::ShakePosition(rank, 0.22f, {5 * force, 0}, 4 * round + 12));
    co_await Seconds(0.08f);
  }
  charging = false;
  AudioManager::StopChargingSound();

  Flash();
  // ShowName wrote the old rank; the flash covers the change to the new one, which springs up from
  // 90 below its resting place.
  txtCeremonyRank->SetText(Format("+{0}", subject.after.rank));
  rank->SetAnchoredPosition({0, -90});
  Tweens::MoveY(rank, 0, 0.18f).SetEase(Ease::OutBack);
  Tweens::PunchScale(rank, {0.4f, 0.4f}, 0.35f, 8, 0.7f);
  co_await Seconds(0.7f);

  // The counting left the name at 1.15; after a skip it is already at 1.
  Tweens::ScaleTo(nameRoot.Get(), 1, 0.3f);
  ShowSuccessText("进 阶 成 功！");
}

// The rank is the same before and after essence, so the text from ShowName stays as it is.
Routine RankCeremony::PlayEssenceEnding() {
  Flash();
  ShowSuccessText("混沌本源已注入");
  co_await Seconds(0.7f);
}

Routine RankCeremony::PlayOutro() {
  Tweens::Alpha(imgBlackout.Get(), 0, 0.35f);
  Tweens::Alpha(aura.Get(), 0, 0.35f);
  HideTexts();
  Node* portrait = &imgCeremonyPortrait->GetNode();
  Tweens::Move(portrait, subject.startPosition, 0.4f).SetEase(Ease::InOutCubic);
  Tweens::ScaleTo(portrait, subject.startScale, 0.4f).SetEase(Ease::InOutCubic);
  // Slightly longer than the longest tween above, so the portrait is back in place before the
  // layer disappears.
  co_await Seconds(0.42f);
  Tweens::Kill(rays.Get());
  Tweens::Kill(seal.Get());
  SetActive(false);
}

// --- Pieces

void RankCeremony::ShowAttribute(size_t line, int value, bool improved) {
  const std::string_view name = AttributeKeyUtil::GetName(kPrimaryKeys[line]);
  // Only the number turns gold, and only on a line whose aptitude rose.
  ceremonyAttrTexts[line]->SetText(Format(improved ? "{0} <color=#FFE564>{1}</color>" : "{0} {1}", name, value));
  ceremonyAttrTexts[line]->SetActive(true);
}

void RankCeremony::ShowName(float scale) {
  txtCeremonyName->SetText(subject.name);
  // Shows the rank from before, even after a skip; PlayRankAnim replaces it.
  txtCeremonyRank->SetText(Format("+{0}", subject.before.rank));
  nameRoot->SetActive(true);
  nameRoot->SetScale(scale);
}

void RankCeremony::ShowSuccessText(std::string text) {
  txtCeremonySuccess->SetText(std::move(text));
  success->SetActive(true);
  success->SetAlpha(0);
  success->GetNode().SetScale(0.7f);
  Tweens::Alpha(success.Get(), 1, 0.3f);
  Tweens::ScaleTo(&success->GetNode(), 1, 0.35f).SetEase(Ease::OutBack);
}

void RankCeremony::HideTexts() {
  for (const Ref<Text>& line : ceremonyAttrTexts) line->SetActive(false);
  nameRoot->SetActive(false);
  success->SetActive(false);
}

// Shared by both endings. These tweens are not registered as skippable, since the counting is over
// by the time they start.
void RankCeremony::Flash() {
  AudioManager::PlayLevelUpSound();
  Sequence()
      .Append(Tweens::Alpha(imgCeremonyFlash.Get(), 0.9f, 0.08f))
      .Append(Tweens::Alpha(imgCeremonyFlash.Get(), 0, 0.5f));
  Tweens::Alpha(aura.Get(), 1, 0.2f);
  Burst();
}

// A ring of light and a wreath of sparks fly outward from the portrait.
void RankCeremony::Burst() {
  imgShockwave->SetAlpha(1);
  imgShockwave->GetNode().SetScale(0.3f);
  Tweens::ScaleTo(&imgShockwave->GetNode(), 1.7f, 0.8f).SetEase(Ease::OutCubic);
  Tweens::Alpha(imgShockwave.Get(), 0, 0.8f).SetEase(Ease::InQuad);
  for (size_t i = 0; i < sparks.size(); ++i) {
    // The half step keeps the first spark off the horizontal: with eight sparks they start at 22.5
    // degrees and follow every 45.
    const float angle = 2 * std::numbers::pi_v<float> * (float(i) + 0.5f) / float(sparks.size());
    const Vec2 direction{std::cos(angle), 1.2f * std::sin(angle)};
    Node* spark = &sparks[i]->GetNode();
    spark->SetAnchoredPosition(direction * 160);
    sparks[i]->SetAlpha(1);
    // Sparks with an even index fly farther than the odd ones, which makes the wreath spread
    // unevenly.
    Tweens::Move(spark, direction * (i % 2 == 0 ? 600.f : 460.f), 1.1f).SetEase(Ease::OutCubic);
    Tweens::RotateBy(spark, 180, 1.1f);
    Tweens::Alpha(sparks[i].Get(), 0, 1.1f).SetEase(Ease::InCubic);
  }
}

}  // namespace sixfold
