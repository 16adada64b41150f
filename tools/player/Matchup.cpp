/*
 * Rates a fighter against a foe by comparing elements, once for the damage it deals and, if the
 * foe's attacks matter, once for the damage it takes.
 */
#include "player/Matchup.h"

#include <cmath>

#include "battle/ElementUtil.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {
namespace {

// The mean factor on the damage of a fighter's attacks.
float DamageFactor(const std::string& attackerId, const Foe& target) {
  float sum = 0;
  int attacks = 0;
  for (const std::string& id : ConfigManager::GetCharacterConfig(attackerId).SkillIds()) {
    const SkillConfig& skill = *ConfigManager::FindSkillConfig(id);
    if (skill.isPassive || skill.isAssist || skill.intent != SkillIntent::Attack) continue;
    ++attacks;
    // An elementless attack on an immune target adds nothing but is still counted, so factors of
    // 1.5 and 0 average 0.75.
    if (skill.element != ElementType::None || !target.immuneToElementless)
      sum += ElementUtil::GetDamageMultiplier(ElementUtil::GetRelation(skill.element, target.element));
  }
  return attacks > 0 ? sum / float(attacks) : 1;
}

}  // namespace

float Matchup(const std::string& characterId, const Foe& foe) {
  const float dealt = DamageFactor(characterId, foe);
  if (foe.characterId.empty()) return dealt;
  const float taken = DamageFactor(foe.characterId, {ConfigManager::GetCharacterConfig(characterId).element});
  // Neutral elements give sqrt(4 / 4) = 1. Dealing nothing to a neutral attacker gives sqrt(1 / 4)
  // = 0.5, not 0.
  return std::sqrt((1 + 3 * dealt) / (3 + taken));  // a boss has minions, so neither end is certain
}

}  // namespace sixfold
