/*
 * Plays one summon result as a star. SetLit grows it with a glow, EnableReveal makes it pulse and
 * take a click, and ShowRevealed ends the pulse and pops in the head, shadow or essence. The light
 * sequence and the pulse both write the star's scale, so the pulse waits for the sequence, and
 * DisableReveal kills it before setting the scale back to 1. ResetToEmpty makes a used star ready
 * for the next result.
 */
#include "summon_shop/screens/CelSummonStar.h"

#include "data/GameColors.h"
#include "data/configs/CharacterConfig.h"
#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {
namespace {

constexpr const char* kStarHumanPath = "Assets/Sprites/UI/Star_Human.png";
constexpr const char* kStarChaosPath = "Assets/Sprites/UI/Star_Chaos.png";
constexpr const char* kShadowIconPath = "Assets/Sprites/UI/Icon_ChaosShadow.png";
constexpr const char* kCrystalIconPath = "Assets/Sprites/UI/Item/Item_Crystal.png";

}  // namespace

void CelSummonStar::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgGlow", imgGlow)("imgLit", imgLit)("headGroup", headGroup)("imgHead", imgHead);
  fields("shadowGroup", shadowGroup)("imgShadowFrame", imgShadowFrame)("imgShadowHead", imgShadowHead);
  fields("essenceGroup", essenceGroup)("badgeGroup", badgeGroup)("imgBadge", imgBadge)("txtBadge", txtBadge);
  fields("txtName", txtName)("btnStar", btnStar)("litPunchDuration", litPunchDuration);
  fields("humanGlowScale", humanGlowScale)("chaosGlowScale", chaosGlowScale);
  fields("humanGlowColor", humanGlowColor)("chaosGlowColor", chaosGlowColor);
  fields("pulseScale", pulseScale)("pulseDuration", pulseDuration)("refundGreyColor", refundGreyColor);
}

void CelSummonStar::ResetToEmpty() {
  // Stopped before the parts are hidden, so that an animation under way cannot go on changing the
  // glow and the star.
  lightSequence.Kill();
  DisableReveal();
  revealed = false;
  Show(imgGlow, false);
  Show(imgLit, false);
  Show(txtName, false);
  for (const Ref<Node>& group : {headGroup, shadowGroup, essenceGroup, badgeGroup}) Show(group, false);
}

// Without imgLit nothing plays, not even the glow. If the sprite cannot be loaded, the star keeps
// the one it has.
void CelSummonStar::SetLit(Race race) {
  if (!imgLit) return;
  const bool isChaos = race == Race::Chaos;
  if (const Sprite* sprite = Assets::Load<Sprite>(isChaos ? kStarChaosPath : kStarHumanPath)) imgLit->SetSprite(sprite);
  lightSequence.Kill();
  Node* star = &imgLit->GetNode();
  star->SetActive(true);
  star->SetScale(0);
  imgLit->SetAlpha(0);

  Sequence steps;
  if (imgGlow) {
    Node* glow = &imgGlow->GetNode();
    const float seconds = isChaos ? 0.9f : 0.5f;
    imgGlow->SetColor(isChaos ? chaosGlowColor : humanGlowColor);
    glow->SetActive(true);
    glow->SetScale(0.2f);
    steps.Insert(0, Tweens::ScaleTo(glow, isChaos ? chaosGlowScale : humanGlowScale, seconds).SetEase(Ease::OutCubic));
    steps.Insert(0, Tweens::Alpha(imgGlow.Get(), 0, seconds).SetEase(Ease::InQuad));
  }
  if (isChaos) {
    steps.Insert(0, Tweens::Alpha(imgLit.Get(), 1, 0.15f));
    steps.Insert(0, Tweens::ScaleTo(star, 1.45f, 0.25f).SetEase(Ease::OutBack));
    // Starts at 0.25 s, just when the growth to 1.45 ends, so the two scale tweens do not overlap.
    // The star is at rest after 0.6 s, while its glow fades until 0.9 s.
    steps.Insert(0.25f, Tweens::ScaleTo(star, 1, 0.35f).SetEase(Ease::InOutSine));
  } else {
    steps.Insert(0, Tweens::Alpha(imgLit.Get(), 1, 0.12f));
    steps.Insert(0, Tweens::ScaleTo(star, 1, litPunchDuration).SetEase(Ease::OutBack));
  }
  // The end step holds copies of the two Refs instead of this, and tests the star before it sets
  // the final alpha and scale.
  lightSequence = steps.OnEnd([glow = imgGlow, lit = imgLit] {
    Show(glow, false);
    if (!lit) return;
    lit->SetAlpha(1);
    lit->GetNode().SetScale(1);
  });
}

// Without a button nothing happens. Without imgLit the star can be clicked but does not pulse.
void CelSummonStar::EnableReveal(std::function<void()> onClick) {
  if (!btnStar) return;
  Bind(btnStar.Get(), std::move(onClick));
  btnStar->SetActive(true);
  if (!imgLit) return;
  // After a skip the star is still growing, and a pulse that began now would swing down to that size.
  const float delay = lightSequence.Active() ? lightSequence.Duration() : 0;
  // Two endless pulses would fight over the same scale, so an earlier one has to go first.
  pulse.Kill();
  pulse = Tweens::ScaleTo(&imgLit->GetNode(), pulseScale, pulseDuration);
  pulse.SetDelay(delay).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

void CelSummonStar::DisableReveal() {
  pulse.Kill();
  // A pulse stopped midway can leave the star at any size up to pulseScale, so the scale is put
  // back by hand.
  if (imgLit) imgLit->GetNode().SetScale(1);
  if (btnStar) btnStar->RemoveAllClicks();
  Show(btnStar, false);
}

void CelSummonStar::ShowRevealed(const SummonResult& result, const CharacterConfig* character) {
  // Set before the null check: a result without a character shows nothing but still counts as
  // revealed.
  revealed = true;
  DisableReveal();
  if (!character) return;
  const bool isNew = result.Outcome == AcquireOutcome::Acquired;
  ShowText(txtName, isNew ? character->characterName : "");
  Show(txtName, isNew);
  // New characters and chaos essence have no badge, and a star used before may still show its last
  // one. The cases that need a badge turn it on again.
  Show(badgeGroup, false);

  switch (result.Outcome) {
    case AcquireOutcome::ChaosShadowGained: {
      const Color element = GameColors::ForElement(character->element);
      if (imgShadowFrame) imgShadowFrame->SetColor(element);
      ShowPicture(imgShadowHead, character->headPath);
      PopIn(shadowGroup);
      // The badge counts what this pull gave, one shadow, and not the total in ShadowCount.
      ShowBadge(kShadowIconPath, element, 1);
      break;
    }
    case AcquireOutcome::DuplicateChaos:
      PopIn(essenceGroup);
      break;
    case AcquireOutcome::Acquired:
    case AcquireOutcome::DuplicateHuman:
      ShowPicture(imgHead, character->headPath);
      // White has to be set as well, because an earlier duplicate may have left the head grey.
      if (imgHead) imgHead->SetColor(isNew ? kWhite : refundGreyColor);
      PopIn(headGroup);
      if (!isNew) ShowBadge(kCrystalIconPath, kWhite, result.Refund);
      break;
  }
}

void CelSummonStar::PopIn(const Ref<Node>& group) {
  if (!group) return;
  // Ends a growth still running on this group, which would otherwise compete with the new one from
  // 0.
  Tweens::Kill(group.Get());
  group->SetActive(true);
  group->SetScale(0);
  Tweens::ScaleTo(group.Get(), 1, litPunchDuration).SetEase(Ease::OutBack);
}

void CelSummonStar::ShowBadge(const char* iconPath, Color tint, int count) {
  ShowPicture(imgBadge, iconPath);
  if (imgBadge) imgBadge->SetColor(tint);
  ShowText(txtBadge, Format("×{0}", count));
  Show(badgeGroup, true);
}

}  // namespace sixfold
