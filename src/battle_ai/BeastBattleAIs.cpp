#include "battle_ai/BeastBattleAIs.h"

namespace sixfold {

BattleAITools::Skills BearBattleAI::GetAttackCandidates(const BattleAITools::Skills& usable) { return usable; }
Character* BearBattleAI::PickTarget(const CharacterList& opponents) { return BattleAITools::PickRandom(opponents); }
BattleAITools::Skills BoarBattleAI::GetAttackCandidates(const BattleAITools::Skills& usable) { return usable; }
Character* BoarBattleAI::PickTarget(const CharacterList& opponents) { return BattleAITools::PickRandom(opponents); }
BattleAITools::Skills WolfBattleAI::GetAttackCandidates(const BattleAITools::Skills& usable) { return usable; }
Character* WolfBattleAI::PickTarget(const CharacterList& opponents) { return BattleAITools::PickRandom(opponents); }
BattleAITools::Skills DemonHostBattleAI::GetAttackCandidates(const BattleAITools::Skills& usable) { return usable; }
Character* DemonHostBattleAI::PickTarget(const CharacterList& opponents) {
  return BattleAITools::PickRandom(opponents);
}
bool MouseBattleAI::CanUseSpSkill(Character*, BattleScene*, const SkillConfig&) { return true; }
bool SlimeBattleAI::CanUseSpSkill(Character*, BattleScene*, const SkillConfig&) { return true; }

}  // namespace sixfold
