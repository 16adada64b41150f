#include "battle/BattleScene.h"

#include "battle_ui/PnlBattle.h"
#include "engine/assets/Template.h"

namespace sixfold {

void BattleScene::Describe(Fields& fields) {
  SceneBase::Describe(fields);
  fields("center", center)("spots", spots, "Spots/*")("background", background, "?Background");
  fields("allyActor", allyActor)("enemyActor", enemyActor)("turnIntroDuration", turnIntroDuration);
}

Task<> BattleScene::CreateSceneUI() { co_return; }
const AudioClip* BattleScene::ResolveBgm() { return nullptr; }
void BattleScene::OnInitOver() { SceneBase::OnInitOver(); }

bool BattleScene::CanRetreat() const {
  if (kind.isBoss && !IsSlimeAdventureNonFinalBossBattle()) return false;
  return !kind.isStory && !kind.isTutorial;
}
Vec2 BattleScene::CenterPosition() const { return center ? center->WorldPosition() : Vec2(); }

// --- Fighters

Character* BattleScene::AddCharacter(Data data, const Ref<Node>& actor, Node* parent, CharacterGroup& group) {
  Node* node = Instantiate(*actor, parent);
  node->SetActive(true);
  node->SetLocalPosition({});
  Character* character = node->Get<Character>();
  character->SetData(std::move(data));
  group.Add(character);
  if (battleController) character->ActivatePassiveSkills();
  return character;
}

Ally* BattleScene::AddAlly(Data data, bool, bool) {
  return AddCharacter(std::move(data), allyActor, center.Get(), allyGroup)->AsAlly();
}
Enemy* BattleScene::AddEnemy(Data data, int index, bool, bool) {
  return AddCharacter(std::move(data), enemyActor, spots[size_t(index)].Get(), enemyGroup)->AsEnemy();
}
Enemy* BattleScene::AddEnemy(const std::string&, int, int, bool, int) { return nullptr; }

}  // namespace sixfold
