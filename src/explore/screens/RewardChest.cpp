/*
 * Plays the chest animation as one sequence on a fixed timeline: approach, shake, open, and the
 * flight of the reward icon. Play builds the sequence, stores it in opening and waits for it,
 * while a tap completes the same tween. The chest then stays on screen until FadeOut, which
 * destroys the node.
 */
#include "explore/screens/RewardChest.h"

#include <cmath>
#include <numbers>

#include "shell/AudioManager.h"
#include "shell/ui/UIEventManager.h"

namespace sixfold {
namespace {

constexpr float kEndScale = 1.3f;
constexpr float kMouthY = 340;  // above the chest's base
constexpr Vec2 kCenter{0, -520};
constexpr Vec2 kIconTarget{0, 260};
constexpr float kShakes = 0.35f, kOpens = 0.85f, kIconFlies = 1.1f;  // seconds from the start

}  // namespace

void RewardChest::Describe(Fields& fields) {
  fields("overlay", overlay, ".")("group", group, ".")("chestRoot", chestRoot)("glow", glow)("chest", chest);
  fields("lootIcon", lootIcon)("flash", flash)("sparkles", sparkles, "ChestRoot/Sparkles/*");
  fields("chestOpenSprite", chestOpenSprite);
}

Task<> RewardChest::Play(Vec2 fromWorld, const Sprite* rewardIcon) {
  UIEventManager::GetListener(GetNode())->onClick = [this](Node*, const PointerEvent*) { opening.Complete(); };
  Sequence sequence;
  const auto at = [&](float time, Tween tween, Ease ease = Ease::Linear) {
    sequence.Insert(time, tween.SetEase(ease));
  };
  Node* root = chestRoot.Get();
  Node* halo = &glow->GetNode();
  root->SetWorldPosition(fromWorld);
  at(0, Tweens::Alpha(overlay.Get(), 0.6f, kShakes));
  at(0, Tweens::Move(root, kCenter, kShakes), Ease::OutQuad);
  at(0, Tweens::ScaleTo(root, kEndScale, kShakes), Ease::OutQuad);

  // The shake starts when the approach ends, at 0.35, and lasts 0.5 seconds, up to the moment the
  // lid opens.
  sequence.Insert(kShakes, Tweens::ShakeRotation(root, 0.5f, 7, 24, 90, false));
  at(kShakes, Tweens::Alpha(glow.Get(), 0.9f, 0.5f));
  at(kShakes, Tweens::ScaleTo(halo, 1.05f, 0.5f));

  sequence.InsertCallback(kOpens, [this] { OpenLid(); });
  sequence.Insert(kOpens, Tweens::PunchScale(root, {0.12f, 0.12f}, 0.25f, 6));
  at(kOpens, Tweens::Alpha(flash.Get(), 0.9f, 0.06f));
  at(kOpens + 0.06f, Tweens::Alpha(flash.Get(), 0, 0.2f));
  at(kOpens, Tweens::Alpha(glow.Get(), 0, 0.3f));
  at(kOpens, Tweens::ScaleTo(halo, 2.2f, 0.3f), Ease::OutCubic);

  // Sparkles fly out of the mouth like a fan, every other one farther.
  for (int i = 0; i < int(sparkles.size()); ++i) {
    Image* sparkle = sparkles[size_t(i)].Get();
    // The angles spread evenly from 35 to 145 degrees, with 90 straight up. Three sparkles fly at
    // 35, 90 and 145.
    const float angle = (35 + 110 * float(i) / float(sparkles.size() - 1)) * std::numbers::pi_v<float> / 180;
    // Sparkles lie under the chest root and are scaled with it, so the mouth's height is used
    // unscaled here.
    const Vec2 target = Vec2{std::cos(angle), std::sin(angle)} * (i % 2 == 0 ? 320.f : 230.f) + Vec2{0, kMouthY};
    at(kOpens, Tweens::Alpha(sparkle, 1, 0.06f));
    at(kOpens, Tweens::Move(&sparkle->GetNode(), target, 0.45f), Ease::OutCubic);
    at(kOpens, Tweens::RotateTo(&sparkle->GetNode(), float(120 + 40 * i), 0.45f));
    at(kOpens + 0.2f, Tweens::Alpha(sparkle, 0, 0.25f));
  }

  lootIcon->SetActive(rewardIcon != nullptr);
  if (rewardIcon) {
    Node* icon = &lootIcon->GetNode();
    lootIcon->SetSprite(rewardIcon);
    // The icon is placed in the same space as the chest's centre, so the mouth's height has to be
    // scaled by hand: -520 + 340 * 1.3 = -78.
    icon->SetAnchoredPosition(kCenter + Vec2{0, kMouthY * kEndScale});
    at(kIconFlies, Tweens::Alpha(lootIcon.Get(), 1, 0.12f));
    at(kIconFlies, Tweens::ScaleTo(icon, 1, 0.4f), Ease::OutBack);
    at(kIconFlies, Tweens::Move(icon, kIconTarget, 0.45f), Ease::OutCubic);
    // This fade ends the sequence at 1.1 + 0.32 + 0.18 = 1.6 seconds. Without an icon the sparkles
    // end it at 1.3.
    at(kIconFlies + 0.32f, Tweens::Alpha(lootIcon.Get(), 0, 0.18f));
  }
  opening = sequence.BindTo(this);
  co_await opening;
}

void RewardChest::OpenLid() {
  chest->SetSprite(chestOpenSprite.Get());
  // The image takes the size of the open sprite instead of keeping that of the closed one.
  chest->SetNativeSize();
  AudioManager::PlayOpenChestSound();
}

void RewardChest::FadeOut(float duration) {
  // The sequence is stopped first, so that it no longer animates parts of a chest that is fading
  // out.
  opening.Kill();
  Tweens::Alpha(group.Get(), 0, duration).OnComplete([this] { Destroy(&GetNode()); });
}

}  // namespace sixfold
