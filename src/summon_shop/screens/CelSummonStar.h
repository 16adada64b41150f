#pragma once
#include <functional>

#include "engine/tween/Tween.h"
#include "shell/ui/UIBase.h"
#include "summon_shop/SummonSystem.h"

namespace sixfold {

class Text;

// One result of a summon. In the temple it goes from empty to lit, to clickable, to revealed; the tavern's summary
// reveals it at once.
class CelSummonStar : public UIBase {
 public:
  static constexpr float kBaseSize = 240;

  void ResetToEmpty();
  void SetLit(Race race);
  void EnableReveal(std::function<void()> onClick);
  void ShowRevealed(const SummonResult& result, const CharacterConfig* character);
  bool IsRevealed() const { return revealed; }
  void Describe(Fields& fields) override;

 private:
  void DisableReveal();
  void PopIn(const Ref<Node>& group);
  void ShowBadge(const char* iconPath, Color tint, int count);

  Ref<Image> imgGlow, imgLit, imgHead, imgShadowFrame, imgShadowHead, imgBadge;
  Ref<Node> headGroup, shadowGroup, essenceGroup, badgeGroup;
  Ref<Text> txtBadge, txtName;
  Ref<Button> btnStar;
  float litPunchDuration = 0.3f;
  float humanGlowScale = 1.6f, chaosGlowScale = 2.8f;
  Color humanGlowColor{1, 0.95f, 0.75f, 1}, chaosGlowColor{0.72f, 0.45f, 1, 1};
  float pulseScale = 1.12f, pulseDuration = 0.6f;
  Color refundGreyColor{0.4f, 0.4f, 0.4f, 1};
  bool revealed = false;
  Tween pulse, lightSequence;
};

}  // namespace sixfold
