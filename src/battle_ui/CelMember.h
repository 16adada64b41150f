// A party member's card: head, name, level, bars. Panels of battle and exploration derive theirs from it.
#pragma once
#include <any>
#include <memory>
#include <string>

#include "data/CharacterData.h"
#include "shell/UIBase.h"

namespace sixfold {

class CelMember : public UIBase {
 public:
  virtual void SetCharacter(std::shared_ptr<ICharacterData> characterData);  // none: an empty slot
  virtual void ShowEmptySlot();
  const std::shared_ptr<ICharacterData>& Data() const { return characterData; }
  const std::string& UID() const;  // empty for an empty slot

  // --- After its character has changed
  void RefreshHead();
  void RefreshStatus();  // HP, SP, shield, dead or not
  void UpdateHp();
  void UpdateSp();
  void UpdateShield();
  void SetDead(bool flag);
  void SetHeadAlpha(float alpha);

  void SetHighlight(bool flag);
  void ShowSwapCandidate(Color color);
  void ClearSwapCandidate();
  void PlaySwapEffect();
  void PlayEnterEffect();
  Vec2 EffectAnchorPosition() const;  // in the world: where effects and indicators on the member go

 protected:
  bool CheckUID(const std::any& param) const;  // whether an event is about this member
  std::shared_ptr<ICharacterData> characterData;
};

}  // namespace sixfold
