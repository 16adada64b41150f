// AIs are written for the skills of their own kind. A fighter that has learnt another's, or gave up one of its own for
// it, would repeat a howl at the cowed for ever, so it asks here before it uses whatever it can.
#pragma once

namespace sixfold {

class AITurn;
class CharacterData;
struct SkillConfig;

namespace ai {

bool HasLearnt(const CharacterData& fighter);
bool IsTrainedAnew(const CharacterData& fighter);  // a clever kind that has become strong, or the other way round
bool WouldHelp(const AITurn& turn, const SkillConfig& skill);  // damage helps only if the skill is an attack
bool IsGoodAt(const AITurn& turn, const SkillConfig& attack);  // by the stronger of its two attacks

}  // namespace ai
}  // namespace sixfold
