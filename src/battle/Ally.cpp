#include "battle/Ally.h"

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle_ai/IBattleAI.h"

namespace sixfold {

void Ally::TakeTurn() { AutoTakeTurn(); }

void Ally::AutoTakeTurn() {
  const auto decision = BattleAI()->Decide(this, BattleScene::Current());
  if (decision && decision->IsValid())
    UseSkill(decision->SkillId, decision->Targets);
  else
    EndTurn();
}

void Ally::EndTurn() { Character::EndTurn(); }
void Ally::UseSkill(const std::string& skillId, const CharacterList& targets) { Character::UseSkill(skillId, targets); }
void Ally::Die() {
  Character::Die();
  EventManager::FireEvent(BattleEvents::AllyDie, Uid());
}
EffectRenderContext Ally::GetEffectRenderContext() const { return Character::GetEffectRenderContext(); }
void Ally::SuspendInput() {}
std::vector<std::string> Ally::GetAvailableSkillIds() const {
  std::vector<std::string> ids;
  for (const SkillConfig* skill : GetUsableSkills()) ids.push_back(skill->skillId);
  return ids;
}
void Ally::PlayDamageEffect(int, bool, ElementType) {}
void Ally::PlaySummonDeath(std::function<void()> onComplete) { onComplete(); }
void Ally::BeforeDestroy() {}

}  // namespace sixfold
