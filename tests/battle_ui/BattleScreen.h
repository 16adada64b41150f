// The battle panel over a bare battlefield: fighters stand there, nobody acts by himself.
#pragma once
#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/PnlBattle.h"
#include "engine/assets/Template.h"
#include "engine/ui/SpriteRenderer.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"
#include "support/TestBattle.h"
#include "support/TestGame.h"

namespace sixfold {

// The game is declared first, so it exists before the constructor's body makes any node, and it is
// destroyed last. Scene and panel are plain pointers that this struct does not delete.
struct BattleScreen {
  BattleScreen() {
    Node::Create("GameManager")->Add<GameManager>()->SetEnabled(false);  // it would go on to the title
    Node* field = Node::Create("Battle");
    Node* ground = Node::Create("Background", field);
    ground->Add<SpriteRenderer>()->SetSprite(Assets::Load<Sprite>("Assets/Sprites/Background/Bg_Battle.png"));
    Node::Create("Center", field);
    Node* spots = Node::Create("Spots", field);
    // Four places, matching the indices 0 to 3 that AddEnemy hands out to the first four enemies.
    for (const Vec2 at : {Vec2{-3, -2}, Vec2{2, -2.4f}, Vec2{3.5f, 0.8f}, Vec2{-1, 1}}) {
      Node* spot = Node::Create("Spot", spots);
      spot->SetLocalPosition(at);
      spot->SetScale(0.4f);
    }
    Node* ally = Node::Create("AllyActor", field);
    ally->SetActive(false);
    ally->Add<Ally>();
    Node* enemy = Node::Create("EnemyActor", field);
    enemy->SetActive(false);
    enemy->Add<SpriteRenderer>();
    enemy->Add<Enemy>();
    scene = field->Add<BattleScene>();
    scene->SetEnabled(false);  // it would set up a battle of its own
    BindReferences(*scene);
    // The callback returns the node's PnlBattle as a UIBase, which is what makes the cast back
    // valid.
    panel = static_cast<PnlBattle*>(
        UIManager::OpenNow("PnlBattle", [](const Node& made) -> UIBase* { return made.Get<PnlBattle>(); }));
  }

  // The uid is the character id itself, so two allies of one kind would share it. The order of
  // calls is the order in the party: the first ally gets slot 0.
  Ally* AddAlly(const char* characterId, int level = 5) {
    Ally* ally = scene->AddAlly(TestBattle::Make({.characterId = characterId, .level = level, .uid = characterId}));
    party.push_back(ally->Data());
    return ally;
  }
  // The number of enemies so far gives both the spot and the end of the uid: a first Wolf is
  // "Wolf0" on spot 0.
  Enemy* AddEnemy(const char* characterId, int level = 5) {
    const int spot = int(scene->GetEnemies().size());
    return scene->AddEnemy(
        TestBattle::Make({.characterId = characterId, .level = level, .uid = characterId + std::to_string(spot)}), spot,
        false, false);
  }
  void ShowParty() {  // three fighters and three empty slots behind them, unless there are more
    // The added entries are null pointers, so one ally makes a party of one and five nulls. Add
    // allies before this: a later one would land behind the nulls, as the seventh entry.
    party.resize(std::max<size_t>(party.size(), 6));
    panel->PrepareBattle(party, nullptr);
    panel->PlayCellsEntrance(0);
    game.Run(0.5);
  }

  TestGame game{TestGame::Start::Empty};
  BattleScene* scene;
  PnlBattle* panel;
  std::vector<std::shared_ptr<CharacterData>> party;
};

}  // namespace sixfold
