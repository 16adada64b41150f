/*
 * Moves one reel and keeps up the illusion of an endless strip with three images. SetSymbols has
 * to come first, since scrolling and landing take their sprites from that list. Scroll is fed with
 * distances while the reel turns, then Land puts the drawn symbol in the middle and settles the
 * strip.
 */
#include "lucky666/screens/Lucky666Reel.h"

#include "engine/platform/Random.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {
namespace {

constexpr float kIconSpacing = 360, kLandOffset = 126;
constexpr float kLandHighlightDuration = 0.32f;
constexpr Color kLandHighlightColor{1, 0.68f, 0.08f, 0.95f};

}  // namespace

void Lucky666Reel::Describe(Fields& fields) {
  fields("strip", strip)("imgTop", imgTop)("imgMiddle", imgMiddle)("imgBottom", imgBottom);
  fields("imgLandHighlight", imgLandHighlight);
}

const Sprite* Lucky666Reel::RandomSprite() const {
  return symbolSprites.empty() ? nullptr : symbolSprites[size_t(Random::Range(0, int(symbolSprites.size())))];
}

void Lucky666Reel::SetSymbols(std::vector<const Sprite*> sprites) {
  symbolSprites = std::move(sprites);
  for (const Ref<Image>& icon : {imgTop, imgMiddle, imgBottom}) ShowPicture(icon, RandomSprite());
}

void Lucky666Reel::Scroll(float distance) {
  float y = strip->AnchoredPosition().y - distance;
  // Each pass lifts the strip by one spacing and hands the sprites down one image, so the picture
  // seems to move on. From -300 a distance of 500 gives -800, and two passes leave -80. The bottom
  // image is filled first, before the middle one is overwritten.
  for (; y <= -kIconSpacing; y += kIconSpacing) {  // a long frame may pass several icons
    ShowPicture(imgBottom, imgMiddle->GetSprite());
    ShowPicture(imgMiddle, imgTop->GetSprite());
    ShowPicture(imgTop, RandomSprite());
  }
  strip->SetAnchoredPosition({0, y});
}

void Lucky666Reel::Land(int symbolIndex, float bounceSeconds) {
  ShowPicture(imgTop, RandomSprite());
  // A negative index leaves the pay line without a sprite; one past the list throws.
  ShowPicture(imgMiddle, symbolIndex >= 0 ? symbolSprites.at(size_t(symbolIndex)) : nullptr);
  ShowPicture(imgBottom, RandomSprite());
  // An earlier bounce would otherwise keep moving the strip.
  Tweens::Kill(strip.Get());
  if (bounceSeconds <= 0) return strip->SetAnchoredPosition({});
  strip->SetAnchoredPosition({0, kLandOffset});
  Tweens::MoveY(strip.Get(), 0, bounceSeconds).SetEase(Ease::OutBack).OnComplete([this] { PlayLandHighlight(); });
}

void Lucky666Reel::PlayLandHighlight() {
  Node& node = imgLandHighlight->GetNode();
  Tweens::Kill(imgLandHighlight.Get());
  effects::ResetScale(node, 0.9f);
  imgLandHighlight->SetColor(kLandHighlightColor);
  node.SetActive(true);
  Sequence()
      .Append(Tweens::ScaleTo(&node, 1.18f, kLandHighlightDuration).SetEase(Ease::OutCubic))
      .Join(Tweens::Alpha(imgLandHighlight.Get(), 0, kLandHighlightDuration).SetEase(Ease::InQuad))
      .OnComplete([this] { imgLandHighlight->SetActive(false); });
}

void Lucky666Reel::PunchPayLine(float strength, float delay) {
  // A punch swings around the scale it starts from, so one that was interrupted must not leave its
  // scale behind.
  effects::ResetScale(imgMiddle->GetNode());
  Tweens::PunchScale(&imgMiddle->GetNode(), {strength, strength}, 0.5f, 6, 0.7f).SetDelay(delay);
}

}  // namespace sixfold
