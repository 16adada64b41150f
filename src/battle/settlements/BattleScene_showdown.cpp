// The slime showdown's rounds and its score. SlimeShowdownSystem settles it.
#include "battle/BattleScene.h"
#include "slime/SlimeShowdownSystem.h"

namespace sixfold {
namespace {

Character* GetSlimeShowdownBoss(const CharacterList& enemies) {
  for (const Ref<Character>& enemy : enemies)
    if (enemy && enemy->Data()) return enemy.Get();
  return nullptr;
}

}  // namespace

int BattleScene::GetSlimeShowdownDamageDealt() const {
  const Character* boss = GetSlimeShowdownBoss(GetEnemies());
  if (!boss) return slimeShowdownDamageDealt;
  const CharacterAttributes& battle = boss->Data()->BattleAttributes();
  return AddSaturated(slimeShowdownDamageDealt, std::max(0, battle.MaxHp() - battle.Hp()));
}

// Growing refills the boss's HP, so the round's damage is banked first.
void BattleScene::OnSlimeShowdownRoundEnd(const EventParam&) {
  slimeShowdownDamageDealt = GetSlimeShowdownDamageDealt();
  SlimeShowdownSystem::GrowBossPerRound(GetSlimeShowdownBoss(GetEnemies()));
  if (++slimeShowdownCompletedRounds >= SlimeShowdownSystem::kRounds) ForceBattleEnd(true);
}

}  // namespace sixfold
