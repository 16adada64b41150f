/*
 * Shows up to three upgrade cards, plays their entrance and reports the one that is picked. Show
 * stores the choices and the callback, dresses the cards through SetChoiceVisual and starts
 * PlayEntrance; the end of that timeline sets entranceDone, which opens AcceptsPick.
 * OnChoiceClicked then sets selectionLocked, plays a short confirmation, closes the panel and
 * calls back. Cards and choices share their indices, and ShownCards limits the animation loops to
 * pairs that exist on both sides.
 */
#include "slime/screens/PnlSlimeLevelUp.h"

#include "data/GameColors.h"
#include "engine/assets/Assets.h"
#include "roster/SkinSystem.h"
#include "shell/AudioManager.h"
#include "shell/ui/OptionalParts.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

constexpr float kGlowIdleAlpha = 0.28f, kGlowFlareAlpha = 0.9f, kGlowSelectedAlpha = 0.65f;
constexpr float kStarburstAlpha = 0.5f;
constexpr float kUnselectedAlpha = 0.4f, kSelectedScale = 1.08f;

// Relies on SoulGemRarity being declared from low to high.
bool HasStarburst(SoulGemRarity rarity) { return rarity >= SoulGemRarity::Gold; }

template <class T>
T* PartOf(Node* card, const char* path) {
  Node* part = card->Find(path);
  return part ? part->Get<T>() : nullptr;
}

void Tint(const Ref<Image>& image, Color color, float alpha) {
  color.a = alpha;
  if (image) image->SetColor(color);
}

}  // namespace

void PnlSlimeLevelUp::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtTitle", txtTitle)("txtSlimeName", txtSlimeName)("txtLevel", txtLevel);
  fields("imgSlime", imgSlime, "?ImgSlime")("imgFlash", imgFlash, "?ImgFlash");
  fields("introFadeDuration", introFadeDuration)("cardStagger", cardStagger)("cardPopDuration", cardPopDuration);
  fields("cardPopFromScale", cardPopFromScale)("cardPopRise", cardPopRise);
  fields("starburstSpinDuration", starburstSpinDuration);
}

void PnlSlimeLevelUp::BindComponents() {
  for (int i = 0; i < int(cards.size()); ++i) {
    // Index 0 is the node Choice1 and index 2 is Choice3; the zero-based index is what the
    // callback receives.
    Node* node = GetNode().Find(Format("Choice{0}", i + 1));
    if (!node) continue;
    cards[size_t(i)] = {.button = node->Get<Button>(),
                        .group = node->Get<CanvasGroup>(),
                        .frame = PartOf<Image>(node, "ImgFrame"),
                        .glow = PartOf<Image>(node, "ImgGlow"),
                        .starburst = PartOf<Image>(node, "ImgStarburst"),
                        .icon = PartOf<Image>(node, "ImgIcon"),
                        .rarity = PartOf<Text>(node, "TxtRarity"),
                        .attr = PartOf<Text>(node, "TxtAttr"),
                        .value = PartOf<Text>(node, "TxtValue")};
    Bind(node->Get<Button>(), [this, i] { OnChoiceClicked(i); });
  }
}

void PnlSlimeLevelUp::SetSlime(const std::string& characterId) {
  const std::string path = SkinSystem::ResolveSpritePath(characterId);
  // The portrait is hidden when no sprite path resolves, and also when the character's skin sprite
  // is active.
  const bool hasPortrait = !path.empty() && !SkinSystem::IsSkinSpriteActive(characterId);
  // Qualified because the member Show hides the free function of that name.
  sixfold::Show(imgSlime, hasPortrait);
  if (imgSlime && hasPortrait) imgSlime->SetSprite(Assets::Load<Sprite>(path));
}

void PnlSlimeLevelUp::Show(std::string slimeName, int level, std::vector<LevelUpChoice> rolled,
                           std::function<void(int index)> onSelectedCallback) {
  onSelected = std::move(onSelectedCallback);
  choices = std::move(rolled);
  // Both flags are reset so that a panel shown again refuses picks until its new entrance has
  // ended.
  entranceDone = selectionLocked = false;
  AudioManager::PlayLevelUpSound();
  ShowText(txtTitle, "史莱姆升级！");
  ShowText(txtSlimeName, std::move(slimeName));
  ShowText(txtLevel, Format("Lv.{0}", level));
  for (size_t i = 0; i < cards.size(); ++i) {
    sixfold::Show(cards[i].button, i < choices.size());
    if (i < choices.size()) SetChoiceVisual(cards[i], choices[i]);
  }
  PlayEntrance();
}

void PnlSlimeLevelUp::SetChoiceVisual(const Card& card, const LevelUpChoice& choice) {
  const Color color = GameColors::ForRarity(choice.Rarity);
  ShowText(card.attr, SlimeAdventureSystem::AttributeName(choice.Key));
  if (card.icon)
    card.icon->SetSprite(Assets::Load<Sprite>(Format("Assets/Sprites/UI/Attribute/Icon_{0}.png", ToName(choice.Key))));
  ShowText(card.value, Format("+{0}", choice.Value));
  ShowText(card.rarity,
           choice.Rarity == SoulGemRarity::White ? "" : SoulGemSystem::GetRarityDisplayName(choice.Rarity));
  if (card.rarity) card.rarity->SetColor(color);
  Tint(card.frame, color, 1);
  Tint(card.glow, color, kGlowIdleAlpha);

  if (!card.starburst) return;
  Node& rays = card.starburst->GetNode();
  // An earlier Show may have left an endless spin here, which would go on turning the rays after
  // the reset below.
  Tweens::Kill(&rays);
  rays.SetRotation(0);
  rays.SetScale(1);
  rays.SetActive(HasStarburst(choice.Rarity));
  if (!HasStarburst(choice.Rarity)) return;
  Tint(card.starburst, color, kStarburstAlpha);
  Tweens::RotateBy(&rays, -360, starburstSpinDuration).SetEase(Ease::Linear).SetLoops(-1);
}

// --- The entrance

void PnlSlimeLevelUp::PlayEntrance() {
  Sequence timeline;
  if (CanvasGroup* rootGroup = GetNode().Get<CanvasGroup>()) {
    rootGroup->SetAlpha(0);
    timeline.Insert(0, Tweens::Alpha(rootGroup, 1, introFadeDuration));
  }
  // With the default timings the three cards start at 0.25, 0.43 and 0.61.
  for (size_t i = 0; i < ShownCards(); ++i)
    if (cards[i].button)
      AddCardEntrance(timeline, cards[i], choices[i].Rarity, introFadeDuration + cardStagger * float(i));
  // Runs after the last tween, not after the last pop: with the defaults the third card's glow
  // fades until about 1.28, and picks are refused until then.
  timeline.BindTo(this).OnComplete([this] { entranceDone = true; });
}

void PnlSlimeLevelUp::AddCardEntrance(Sequence& timeline, const Card& card, SoulGemRarity rarity, float start) {
  Node& node = card.button->GetNode();
  // The resting place is read before the card is shifted by cardPopRise, since the move tween must
  // bring it back there.
  const Vec2 target = node.AnchoredPosition();
  Tweens::Kill(&node);
  node.SetScale(cardPopFromScale);
  node.SetAnchoredPosition(target - Vec2{0, cardPopRise});
  // Taps reach a card again once its own pop ends, but a pick still waits for the whole timeline
  // through AcceptsPick.
  if (card.group) {
    card.group->SetAlpha(0);
    card.group->SetBlocksTaps(false);
    timeline.InsertCallback(start + cardPopDuration, [group = card.group] { group->SetBlocksTaps(true); });
  }
  timeline.Insert(start, Tweens::ScaleTo(&node, 1, cardPopDuration).SetEase(Ease::OutBack, 1.4f));
  timeline.Insert(start, Tweens::Move(&node, target, cardPopDuration).SetEase(Ease::OutCubic));
  timeline.Insert(start, Tweens::Alpha(card.group.Get(), 1, cardPopDuration / 2));

  // The glow flares while the card is still growing: with the defaults the first card's flare
  // starts at 0.25 + 0.55 × 0.34, about 0.44.
  const float flare = start + 0.55f * cardPopDuration;
  timeline.Insert(flare, Tweens::Alpha(card.glow.Get(), kGlowFlareAlpha, 0.08f));
  timeline.Insert(flare + 0.08f, Tweens::Alpha(card.glow.Get(), kGlowIdleAlpha, 0.4f));

  const float burst = start + 0.4f * cardPopDuration;
  if (card.starburst && HasStarburst(rarity)) {
    card.starburst->GetNode().SetScale(2);
    timeline.Insert(burst, Tweens::ScaleTo(&card.starburst->GetNode(), 1, 0.45f).SetEase(Ease::OutCubic));
  }
  if (rarity == SoulGemRarity::Red) timeline.InsertCallback(burst, [this] { PlayRedFlash(); });
}

void PnlSlimeLevelUp::PlayRedFlash() {
  if (!imgFlash) return;
  // With the defaults two neighbouring red cards flash 0.18 apart while one flash lasts 0.48, so
  // an earlier one can still be running.
  Tweens::Kill(imgFlash.Get());
  imgFlash->SetActive(true);
  imgFlash->SetAlpha(0);
  Sequence()
      .Append(Tweens::Alpha(imgFlash.Get(), 0.4f, 0.08f))
      .Append(Tweens::Alpha(imgFlash.Get(), 0, 0.4f))
      .OnComplete([flash = imgFlash] { sixfold::Show(flash, false); });
}

// --- The pick

void PnlSlimeLevelUp::OnChoiceClicked(int index) {
  constexpr float kConfirm = 0.16f, kPause = 0.08f;
  // The cast turns a negative index into a huge value, so one comparison rejects both ends of the
  // range.
  if (!AcceptsPick() || size_t(index) >= ShownCards()) return;
  selectionLocked = true;
  const Card& picked = cards[size_t(index)];
  Sequence timeline;
  timeline.Insert(0, Tweens::ScaleTo(&picked.button->GetNode(), kSelectedScale, kConfirm).SetEase(Ease::OutBack));
  timeline.Insert(0, Tweens::Alpha(picked.glow.Get(), kGlowSelectedAlpha, kConfirm));
  for (size_t i = 0; i < ShownCards(); ++i)
    if (int(i) != index) timeline.Insert(0, Tweens::Alpha(cards[i].group.Get(), kUnselectedAlpha, kConfirm));
  // The pause is added behind the 0.16 confirmation, so the panel closes after 0.24. The callback
  // is moved to a local first, so it can run after Close with onSelected already empty.
  timeline.AppendInterval(kPause).BindTo(this).OnComplete([this, index] {
    const auto callback = std::exchange(onSelected, nullptr);
    Close();
    if (callback) callback(index);
  });
}

}  // namespace sixfold
