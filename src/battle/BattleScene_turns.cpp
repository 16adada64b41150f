// The intro, turns and their pace, summons, look-ups, clean-up.
#include "battle/BattleScene.h"

namespace sixfold {

void BattleScene::BeforeDestroy() {}

// --- Looking up

CharacterList BattleScene::GetAliveEnemies() const {
  CharacterList alive;
  for (const Ref<Character>& enemy : GetEnemies())
    if (enemy->IsAlive()) alive.push_back(enemy);
  return alive;
}

Character* BattleScene::FindCharacterByUid(std::string_view uid) const {
  for (const CharacterList* side : {&GetAllies(), &GetEnemies()})
    for (const Ref<Character>& character : *side)
      if (character->Uid() == uid) return character.Get();
  return nullptr;
}

int BattleScene::ResolveTurnActions(const ICharacterData& actor) const {
  Character* character = FindCharacterByUid(actor.UID());
  return character ? character->ResolveTurnActions() : 1;
}

// --- Summons

bool BattleScene::HasSummonVacancy(const Character*) const { return false; }
bool BattleScene::HasFrontSummonVacancy(const Character*) const { return false; }
bool BattleScene::TrySummon(Character*, Data) { return false; }
void BattleScene::DespawnSummon(Character*) {}
void BattleScene::RemoveAlly(Ally* ally) { allyGroup.Remove(ally); }
void BattleScene::RemoveEnemy(Enemy* enemy) { enemyGroup.Remove(enemy); }

bool BattleScene::TryGrantExtraAction(Character* actor) {
  return actor && battleController && battleController->TryGrantCurrentActorAction(actor->Uid());
}

void BattleScene::ClearAllBattleBuffs() {
  for (const CharacterList* side : {&GetAllies(), &GetEnemies()})
    for (const Ref<Character>& character : *side) character->GetBuffController().RemoveAllBuffs();
}

}  // namespace sixfold
