// The player's fighter. On its turn the player picks skill and target on the battle panel, or its AI does.
#pragma once
#include "battle/Character.h"

namespace sixfold {

class CelBattle;

class Ally final : public Character {
 public:
  static constexpr int kCardEffectOrder = 100;  // draws effects above the cards
  Ally() : Character(true) {}

  void TakeTurn() override;
  void EndTurn() override;
  void UseSkill(const std::string& skillId, const CharacterList& targets) override;
  void Die() override;
  EffectRenderContext GetEffectRenderContext() const override;  // over its card, while the panel shows it

  CelBattle* FindCell() const;  // its card; null while the battle panel isn't open
  void SuspendInput();          // for a swap or a catch in the middle of the turn
  std::vector<std::string> GetAvailableSkillIds() const;
  static bool IsOffensiveSingle(const SkillConfig& skill);  // a taunt redirects these skills to the taunter

 protected:
  void PlayDamageEffect(int damage, bool isCrit, ElementType element) override;
  void PlaySummonDeath(std::function<void()> onComplete) override;
  void OnRevive() override;
  void BeforeDestroy() override;

 private:
  void AutoTakeTurn();
  void ShowInstructions();
  void AwaitInput();  // subscribes the listeners below, once each
  template <class Change>
  void ForEachInput(Change change);
  Character* GetForcedTarget(const SkillConfig& skill);  // the living taunter, if a taunt redirects this skill
  CharacterList TargetsOfPick(const SkillConfig& skill, Character* picked) const;  // the pick, or its whole row
  void OnSelectSkill(const EventParam& skillId);
  void OnSelectTarget(const EventParam& target);
  void OnCancelTargetSelection(const EventParam&);
  void OnSkipTurn(const EventParam&);
  void OnAutoBattleChange(const EventParam& isAuto);

  bool isAwaitingInput = false;
  bool actionCommitted = false;  // a skill has begun: switching to automatic battle must not start another
};

}  // namespace sixfold
