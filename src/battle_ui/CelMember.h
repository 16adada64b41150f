// A party member's card: head, name, level, bars. Panels of battle and exploration derive theirs from it.
#pragma once
#include <any>
#include <functional>
#include <memory>
#include <string>

#include "data/CharacterData.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Pointer.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Image;
class Slider;
class Text;

class CelMember : public UIBase, public PointerHandler {
 public:
  virtual void SetCharacter(std::shared_ptr<ICharacterData> characterData);  // none: an empty slot
  virtual void ShowEmptySlot();
  const std::shared_ptr<ICharacterData>& Data() const { return characterData; }
  const std::string& UID() const;  // empty for an empty slot

  // --- Call these after the character has changed
  void RefreshHead();
  void RefreshStatus();  // HP, SP, shield, dead or not
  void UpdateHp();
  void UpdateSp();
  void UpdateShield();
  void SetDead(bool flag);
  void SetHeadAlpha(float alpha);

  void SetHighlight(bool flag);

  // --- Swapping. Empty slots can be picked too.
  void SetSwapSelectable(bool flag, std::function<void(int slot)> onClick = nullptr);
  void SetSwapHighlight(bool flag);
  void ShowSwapCandidate(Color color);
  void ClearSwapCandidate();
  bool HearsPointer() const override { return swapSelectable; }
  void OnPointerClick(const PointerEvent& event) override;

  void PlaySwapEffect();
  void PlayEnterEffect();
  Vec2 EffectAnchorPosition() const;  // in the world: where effects and indicators on the member go

  void Describe(Fields& fields) override;

 protected:
  void Awake() override;  // derived classes call it first
  void BeforeDestroy() override;
  bool CheckUID(const std::any& param) const;  // whether an event is about this member

  std::shared_ptr<ICharacterData> characterData;
  Ref<Node> nodeCharacter;  // the node that effects animate

 private:
  void SetHpVisible(bool flag);
  void SetSpVisible(bool flag);
  void SetShieldVisible(bool flag);
  void UpdateSpFullEffect();
  void PlaySpFullEffect();
  void StopSpFullEffect();

  Ref<Node> headFrame;
  Ref<Image> imgHighlight, imgDead, imgHead;
  Ref<Text> txtName, txtLevel, txtHp, txtSp, txtShield;
  Ref<Slider> hpBar, spBar, shieldBar;
  Color spFullColor{1, 0.9f, 0.3f, 1};
  float spFullPulseDuration = 0.5f;
  Tween spFullSequence;
  bool swapSelectable = false;
  std::function<void(int)> onSwapClick;

  // Initial values from the template
  Ref<Image> spFillImage;
  Color spFillNormalColor, txtSpNormalColor, highlightDefaultColor;
  Vec2 txtSpNormalScale{1, 1};
};

}  // namespace sixfold
