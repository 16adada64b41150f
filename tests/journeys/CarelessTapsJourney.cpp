// Whoever taps at random on what the battle panel offers gets to the end of the fight all the same.
#include <gtest/gtest.h>

#include <random>

#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/PnlBattle.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "engine/ui/Canvas.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

constexpr const char* kFighters[] = {"InternMage", "FemaleGuardian", "HeavyKnight", "Wolf", "Slime", "Mouse"};

// The parameter picks the random sequence that decides the team, the enemies and every tap, so a
// failing fight can be played again by its number.
class CarelessTapsJourney : public testing::TestWithParam<int> {
 protected:
  CarelessTapsJourney() {
    EXPECT_TRUE(game.WaitForScene("Title"));
    PlayerData& player = DataManager::GetPlayerData();
    player.MarkLevelCleared("5");
    std::vector<std::string> team;
    for (int left = 1 + Roll(6); left > 0; --left) team.push_back(player.AddServant(kFighters[Roll(6)], 3)->UID());
    std::vector<EnemySpawn> enemies;
    for (int left = 1 + Roll(5); left > 0; --left) enemies.emplace_back(kFighters[Roll(6)], 1 + Roll(5), 0);

    ExploreData& explore = DataManager::GetExploreData();
    explore.InitTeam(team);
    explore.LoadLevel("1");
    const GridPos at = explore.GetPlayerPos();
    explore.GetMap().SetTile(at.x, at.y + 1, ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, enemies));
    ExploreStepResult step;
    EXPECT_TRUE(explore.TryStep(0, step));
    GameManager::SwitchScene("Battle");
    EXPECT_TRUE(game.WaitForScene("Battle"));
  }

  // Gives 0 to sides - 1, so sides must be above zero.
  int Roll(int sides) { return int(random() % unsigned(sides)); }
  // Goes depth first and stops at an inactive node, so active children of a hidden parent are not
  // collected.
  static void Collect(Node* from, std::string_view name, std::vector<Node*>& into) {
    if (!from->Active()) return;
    if (from->name == name) into.push_back(from);
    for (Node* child : from->Children()) Collect(child, name, into);
  }
  static std::vector<Node*> Shown(std::initializer_list<std::string_view> names) {
    std::vector<Node*> shown;
    for (const std::string_view name : names) Collect(&UIManager::FetchPanel<PnlBattle>()->GetNode(), name, shown);
    return shown;
  }
  // About one call in forty offers only the automatic battle button. The party slots join the
  // choice only while the formation mask is up.
  std::vector<Node*> WhatToTap() {
    if (Roll(40) == 0) return Shown({"BtnAuto"});
    std::vector<Node*> offered = Shown({"CelInstruction", "Indicator", "BtnCancel", "BtnSkip", "BtnSwap", "BtnCatch"});
    if (!Shown({"FormationMask"}).empty())
      Collect(&UIManager::FetchPanel<PnlBattle>()->GetNode(), "CelBattle", offered);
    return offered;
  }

  // This engine replaces a seed of 0 by 1, so without the + 1 the first two parameters would play
  // the same fight.
  std::minstd_rand random{unsigned(GetParam() + 1)};
  TestGame game;
};

TEST_P(CarelessTapsJourney, ReachTheEnd) {
  std::string taps;
  double waited = 0;  // seconds in which nothing could be done
  while (BattleScene::Current() && BattleScene::Current()->IsFighting()) {
    // While skills are offered and no exchange is under way, exactly one member must be marked as
    // acting.
    if (!Shown({"CelInstruction"}).empty() && Shown({"FormationMask"}).empty())
      ASSERT_EQ(Shown({"ImgHighlight"}).size(), 1u) << "whose turn is it, after" << taps;
    const std::vector<Node*> offered = WhatToTap();
    if (offered.empty()) {
      game.Run(0.1);
      // The limit is for one unbroken stretch without anything to tap, as each tap resets it. An
      // automatic fight offers little, hence its 300 seconds.
      ASSERT_LT(waited += 0.1, BattleSettings::IsAutoBattle() ? 300 : 15) << "after" << taps;
      continue;
    }
    waited = 0;
    Node* tapped = offered[size_t(Roll(int(offered.size())))];
    taps += " " + tapped->name;
    game.Tap(Screen::Bounds(*tapped).Center());
    // Two times out of three the next tap follows after 0.05 seconds, to hit the panel in the
    // middle of its animations.
    game.Run(Roll(3) ? 0.05 : 0.6);
  }
}
// Twenty fights, with the parameters 0 to 19.
INSTANTIATE_TEST_SUITE_P(, CarelessTapsJourney, testing::Range(0, 20));

}  // namespace
}  // namespace sixfold
