#pragma once
#include <functional>

#include "battle_ui/CelMember.h"
#include "shell/EventManager.h"

namespace sixfold {

// A party member's card on the battle panel. It follows the battle's events for its character.
class CelBattle : public CelMember {
 public:
  void SetCharacter(std::shared_ptr<ICharacterData> characterData) override;
  void ShowEmptySlot() override;
  Vec2 BuffAnchorPosition() const;      // in the world
  void SetBenched(bool value);          // a slot of the rear row
  void SetBenchSuppressed(bool value);  // temporarily hides the benched look

  void PrepareEntrance();
  void PlayEntrance(float delay);
  void PlayTurnStartEffect();
  void PlayDissipate(std::function<void()> onComplete);

  void SetActionHighlight(bool flag) { SetHighlight(flag); }
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void BeforeDestroy() override;

 private:
  template <class Change>
  void ForEachEvent(Change change);
  void OnTurnStart(const EventParam& uid);
  void OnTurnEnd(const EventParam& uid);
  void OnTakeDamage(const EventParam& packed);
  void OnDie(const EventParam& uid);
  void OnSpChange(const EventParam& uid);
  void OnShieldChange(const EventParam& uid);
  void OnMaxHpChange(const EventParam& uid);
  void OnVisualChange(const EventParam& uid);
  void OnHiddenChange(const EventParam& packed);
  void OnElementChange(const EventParam& uid);

  void RefreshElementBadge(bool punch);
  float TargetScale() const { return benched && !benchSuppressed ? benchScale : 1; }
  void ApplyBenchVisual();

  // Seconds and canvas units
  float shakeDuration = 0.3f, shakeStrength = 20;
  int shakeVibrato = 20;
  float floatingOffset = 100;
  Ref<Node> buffAnchor;
  Ref<Image> imgCard, imgPortrait;  // an empty slot has no card; the portrait's ground has the element's colour
  Ref<Image> imgElementBadge;
  Ref<Text> txtElement;
  Tween shakeTween;
  float benchScale = 0.85f;
  bool benched = false, benchSuppressed = false;
  Ref<Image> imgBenchDim;  // made when a benched member first needs it
};

}  // namespace sixfold
