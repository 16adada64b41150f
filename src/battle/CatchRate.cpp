/*
 * Adds up a catch chance from the level difference, the missing HP and the catcher's luck.
 */
#include "battle/CatchRate.h"

#include "data/CharacterData.h"

namespace sixfold {

int CatchRate::Percent(int level, const CharacterData& target, const CharacterData* catcher) {
  constexpr float kBaseRate = 20, kPerHigherLevel = 10, kPerLowerLevel = 20;
  constexpr float kLuckMaxBonus = 20, kLuckHalf = 100;
  const float levels = float(level - target.Level());
  const CharacterAttributes& battle = target.BattleAttributes();
  const float hpRatio = float(battle.Hp()) / float(std::max(1, battle.MaxHp()));
  // A level short costs twice what a level ahead gains. Level 12 against 10 at half HP: 20 + 2 *
  // 10 + 50 = 90.
  float rate = kBaseRate + levels * (levels < 0 ? kPerLowerLevel : kPerHigherLevel) +
               (1 - std::clamp(hpRatio, 0.0f, 1.0f)) * 100;
  const float luck = catcher ? float(catcher->BattleAttributes().Luck()) : 0;
  // Luck 100 adds 10; the bonus approaches 20 but stays below it.
  if (luck >= 1) rate += luck * kLuckMaxBonus / (luck + kLuckHalf);
  return std::clamp(RoundToInt(rate), 0, 100);
}

}  // namespace sixfold
