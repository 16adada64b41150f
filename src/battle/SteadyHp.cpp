/*
 * Remember stores HP and maximum before a change, Pay lowers the stored HP meanwhile, and Restore
 * writes HP that fit the new maximum.
 */
#include "battle/SteadyHp.h"

namespace sixfold {

void SteadyHp::Remember(const CharacterAttributes& battle) {
  uncut = battle.hp > 0 ? AddSaturated(uncut, battle.hp - hp) : 0;  // with damage and healing since the last change
  hp = battle.hp;
  maxHp = battle.MaxHp();
  isFull = isFull && hp > 0 && hp >= maxHp;
}

bool SteadyHp::Restore(CharacterAttributes& battle) {
  const int now = battle.MaxHp(), before = battle.hp;
  // At 80 of 100 HP, a maximum of 50 leaves uncut at 80, so a later rise to 100 brings back 80.
  battle.SetHp(isFull ? now : now > maxHp ? uncut : hp);
  hp = battle.hp;
  uncut = std::max(uncut, hp);
  return hp != before || now != maxHp;
}

void SteadyHp::Pay(int cost) {
  uncut = hp = std::max(1, hp - cost);
  isFull = false;
}

}  // namespace sixfold
