// A bare battlefield for tests of rules: fighters with the attributes and skills that the question needs.
//
//   TestBattle battle;
//   Ally* hero = battle.AddAlly({.level = 10, .aptitude = {.Strength = 20}});
//   Enemy* foe = battle.AddEnemy({.element = ElementType::Wood});
//   foe->GetBuffController().AddBuff(BuffId::AddDefense, foe, hero, 2, "30%");
//   EXPECT_EQ(foe->BattleAttributes().Defense(), …);
//
// Waits finish at once, and there are no sounds or visuals. To test timing, pass TestBattle::Pace::Frames and call Run.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "battle/BattleScene.h"
#include "data/configs/CharacterConfig.h"
#include "engine/core/World.h"

class TestBattle {
 public:
  enum class Pace { AtOnce, Frames };
  struct Fighter {
    std::string characterId;  // the record for skills and looks; default: InternMage or Mouse
    int level = 1;
    std::optional<sixfold::CharacterAttributesConfig> aptitude = {};
    sixfold::ElementType element = sixfold::ElementType::None;
    std::optional<std::vector<std::string>> skills = {};
    std::string uid = {};  // "Ally0", "Enemy0" … unless given
  };

  explicit TestBattle(Pace pace = Pace::AtOnce);
  ~TestBattle();

  sixfold::Ally* AddAlly(Fighter fighter);
  sixfold::Ally* AddAlly() { return AddAlly(Fighter{}); }
  sixfold::Enemy* AddEnemy(Fighter fighter);  // the first two stand in the front row
  sixfold::Enemy* AddEnemy() { return AddEnemy(Fighter{}); }
  sixfold::BattleScene& Scene() { return *scene_; }
  void RenewScene();         // destroys the scene, as leaving a battle does, and creates an empty one
  void Run(double seconds);  // in frames of 1/60 s

  // Fights to the end and tells who won.
  struct Outcome {
    bool win = false;
    int rounds = 0;
    bool capped = false;
  };
  Outcome Fight(const std::vector<Fighter>& allies, const std::vector<Fighter>& enemies, int roundCap = 50);
  // The same for fighters just as their records have them, in the slots and rows that the game gives them.
  using Team = std::vector<std::shared_ptr<sixfold::CharacterData>>;
  Outcome FightAsInGame(const Team& allies, const Team& enemies, int roundCap);
  static std::shared_ptr<sixfold::CharacterData> Make(const Fighter& fighter);

 private:
  void CreateScene();

  sixfold::World world_;
  std::optional<sixfold::SynchronousBattle> atOnce_;
  sixfold::BattleScene* scene_;
};
