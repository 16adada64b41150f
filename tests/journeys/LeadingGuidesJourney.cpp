// The guides that lead on after the first levels, for the newcomers whose games tools/player simulates.
#include <gtest/gtest.h>

#include "collection/TrinketSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "engine/core/Log.h"
#include "engine/platform/TemporaryData.h"
#include "player/SimulatedNewcomer.h"
#include "shell/GameManager.h"
#include "summon_shop/SummonSystem.h"
#include "support/Encounter.h"
#include "support/Newcomer.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

// Starts the game from a save that a simulated newcomer would have after a given level, and checks
// which guide comes next and which panel it leads to. StartAfter has to come first, since it
// creates the game and the newcomer that Follow and Expect use. Follow insists that the named
// guide is already running, so the order of the calls in a test is the order in which the guides
// must appear.
class LeadingGuides : public testing::Test {
 protected:
  // On the way home from that level.
  void StartAfter(int level) {
    // The save has to be in the folder before the game is created, or the game would start without
    // it.
    SimulatedNewcomer::WriteSaveAfter(level, data.folder);
    game.emplace();
    newcomer.emplace(*game);
    newcomer->takesPictures = true;
    game->StartFromTitle();
    ASSERT_TRUE(game->WaitForScene("Town"));
  }
  // Follows that guide, which must be the next one, to its end.
  void Follow(const std::string& guide) {
    game->Run(0.5);
    ASSERT_EQ(GuideManager::RunningGuideId(), guide);
    newcomer->PlayUntil([&] { return Player().IsGuideCompleted(guide); }, 40);
    EXPECT_FALSE(Log::Has("[Guide]"));
  }
  void Expect(const char* panel) {
    game->Run(1);
    ASSERT_TRUE(game->Find(panel)) << panel;
    game->Picture(panel);
  }

  TemporaryData data;
  std::optional<TestGame> game;
  std::optional<Newcomer> newcomer;
};

TEST_F(LeadingGuides, FromLevelOneToTheNext) {
  StartAfter(1);
  ASSERT_TRUE(newcomer->ComeHome());
  game->Press("BtnExplore");
  Follow("NextLevel");
  // No level is picked by hand here: the guide must have left level 2 selected for this button to
  // lead there.
  game->Press("BtnGo");
  ASSERT_TRUE(game->WaitForScene("Explore"));
  EXPECT_EQ(DataManager::GetExploreData().CurrentLevelId(), "2");
}

TEST_F(LeadingGuides, AfterLevelTwoToARank) {
  StartAfter(2);
  Follow("RankIntro");
  Expect("PnlRank");
  Follow("RankSlider");
}

TEST_F(LeadingGuides, AfterLevelThreeToTheGiftAndTheTemplesFirstTen) {
  StartAfter(3);
  Follow("GiftIntro");
  game->WaitFor([&] { return game->Find("BtnObtain"); }, 30);
  game->Press("BtnObtain");
  // Up to 60 taps with half a second after each, about 30 seconds, until the gift's panel has gone
  // and the next guide can have its turn.
  for (int i = 0; i < 60 && game->Find("PnlSkinGift"); ++i) game->Tap({0, 900}), game->Run(0.5);
  Follow("ChaosIntro");
  Expect("PnlSummonChaos");
  EXPECT_GE(Player().ChaosCrystal(), SummonSystem::GetTenCost(ConfigManager::GetSummonPoolConfig("Astral")).Price)
      << "it leads to what the newcomer can pay";
}

TEST_F(LeadingGuides, OneAVisitToTheAltarTheSmithAndTheBoard) {
  StartAfter(3);
  // These would otherwise take their turn on the visits that belong to the three guides below.
  for (const char* guide : {"RankIntro", "RankSlider", "GiftIntro", "ChaosIntro", "TombDeathIntro"})
    Player().MarkGuideCompleted(guide);
  // Exactly the cores that one trinket costs, so that the craft below can be paid for.
  Player().AddBossCore(CoreType::LightFeather, TrinketSystem::kCoreCost);
  for (const char* monster : {"Mouse", "Bear"}) Player().AddServant(monster, 1);
  newcomer->ComeHome();
  for (const auto& [guide, panel] :
       {std::pair{"AltarIntro", "PnlFusion"}, {"TrinketIntro", "PnlTrinket"}, {"BountyIntro", "PnlBounty"}}) {
    game->JumpToTown();
    Follow(guide);
    Expect(panel);
    // Both names are plain character pointers; the std::string makes this compare the text and not
    // the addresses.
    if (panel == std::string("PnlTrinket")) {
      game->Press(game->Find("CelTrinket")->Parent()->Children().front());
      game->Press("BtnCraft");
    }
    newcomer->ComeHome();
  }
  // Nothing above follows this guide by name. It has to come up after the craft and be played
  // while the newcomer goes home.
  EXPECT_TRUE(Player().IsGuideCompleted("TrinketWear"));
}

TEST_F(LeadingGuides, AfterALostBossFightToTheTomb) {
  StartAfter(3);
  newcomer->ComeHome();
  // The boss is of level 60, far above a newcomer's team, so the fight is played out and lost
  // without being forced.
  ASSERT_TRUE(StepOntoEnemies({{"Boss_BloodyWolf", 60, 0}}, ExploreTileType::Boss, "4"));
  GameManager::SwitchScene("Battle");
  ASSERT_TRUE(game->Arrive("Battle"));
  newcomer->PlayUntil([&] { return World::Get().ActiveScene() == "Town"; });
  ASSERT_TRUE(game->Arrive("Town"));
  Follow("ReviveIntro");
  Expect("PnlTomb");
}

}  // namespace
}  // namespace sixfold
