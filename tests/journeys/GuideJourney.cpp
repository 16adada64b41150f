// A newcomer is led through the first levels by the guides: following them, skipping them, or ending the program at
// any moment.
#include <gtest/gtest.h>

#include "collection/TombSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "data/configs/GuideConfig.h"
#include "engine/core/Log.h"
#include "engine/platform/TemporaryData.h"
#include "explore/ExploreData.h"
#include "explore/screens/CelLevel.h"
#include "explore/screens/PnlLevelSelect.h"
#include "shell/UIManager.h"
#include "support/EditSaved.h"
#include "support/Newcomer.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

class GuideJourney : public testing::Test {
 protected:
  // From the title on. The prologue has a journey of its own.
  void Start() {
    game = std::make_unique<TestGame>(TestGame::Start::Launched, TestGame::Tutorial::Pending);
    Player().MarkPrologueSeen(CrystalChoice::Light);
    Player().MarkPrologueTrialDone();
    Player().MarkPrologueAwakeningDone();
    newcomer.emplace(*game);
    game->StartFromTitle();
  }
  void SetOut(const std::string& day, bool night = false) {
    game->Press("BtnExplore");
    game->Run(0.8);
    if (GuideManager::RunningGuideId() == "NextLevel") {
      ASSERT_TRUE(newcomer->PlayUntil([] { return Player().IsGuideCompleted("NextLevel"); }));
      if (!newcomer->skipsGuides) return void(game->WaitForScene("Explore"));
    }
    if (night != LevelUtil::IsNightId(DataManager::GetExploreData().CurrentLevelId())) game->Press("BtnNightToggle");
    game->Run(0.3);
    for (CelLevel* cell : UIManager::FetchPanel<PnlLevelSelect>()->GetNode().GetAllBelow<CelLevel>())
      if (cell->GetNode().GetBelow<Text>()->GetText() == day) game->Press(&cell->GetNode());
    game->Run(0.5);
    game->Press("BtnGo");
    ASSERT_TRUE(game->WaitForScene("Explore"));
  }
  void PlayTheFirstLevels() {
    ASSERT_TRUE(newcomer->ComeHome());
    for (const char* day : {"0", "1", "2"})
      for (int tries = 0; !Player().IsLevelCleared(day); ++tries) {
        ASSERT_LT(tries, 5) << day;
        SetOut(day);
        ASSERT_TRUE(newcomer->ComeHome());
      }
    SetOut("1", true);
    ASSERT_TRUE(newcomer->ComeHome());
    const bool somebodyFell = !TombSystem::GetFallen().empty();
    if (newcomer->skipsGuides || somebodyFell) {  // without a panel in between, one guide on each return to the town
      SetOut("1");
      ASSERT_TRUE(newcomer->ComeHome());
    }
    std::set<std::string> later{"SlimeAbsorbIntro", "FoundGifts", "FuseBasics",   "FoundChaosSummon",
                                "FoundTrinkets",    "GiftIntro",  "ChaosIntro",   "AltarIntro",
                                "BountyIntro",      "Doubles",    "TrinketIntro", "TrinketWear"};
    if (newcomer->skipsGuides)  // nobody joins the first two
      later.insert({"TownFormation", "RankSlider", "FormationAssist", "FoundTomb"});
    if (!somebodyFell) later.insert({"ReviveIntro", "FoundTomb"});
    for (const GuideConfig* guide : ConfigManager::GetAllGuideConfigs())
      if (!guide->listenEvents.empty() && guide->guideId != "BattleSwap")  // it depends on the blows taken
        EXPECT_EQ(Player().IsGuideCompleted(guide->guideId), !later.contains(guide->guideId)) << guide->guideId;
  }

  TemporaryData data;
  std::unique_ptr<TestGame> game;
  std::optional<Newcomer> newcomer;
};

TEST_F(GuideJourney, FollowsEveryGuideToItsEnd) {
  Start();
  newcomer->takesPictures = true;
  PlayTheFirstLevels();
  EXPECT_FALSE(Log::Has("[Guide]"));
  EXPECT_TRUE(Player().FirstCatchDone());
  const auto fairy = Player().GetServantByCharacter("Fairy");
  EXPECT_TRUE(fairy->dead || DataManager::GetExploreData().SlotIndexOf(fairy->uid) == 2);
}

TEST_F(GuideJourney, SkipsEveryGuide) {
  Start();
  newcomer->skipsGuides = true;
  PlayTheFirstLevels();
}

// It dies at ever later moments, so that it gets on. The first clear's crystals buy one summon, never two.
TEST_F(GuideJourney, GoesOnWhereverTheProgramIsKilled) {
  int acts = 0;
  for (int life = 1; !game || !Player().IsGuideCompleted("TownSoulGem"); ++life) {
    ASSERT_LT(life, 80);
    if (game) KillGame(game);
    Start();
    acts = 3 * life;
    newcomer->PlayUntil([&] { return --acts < 0 || Player().IsGuideCompleted("TownSoulGem"); });
    if (newcomer->IsIdleInTown() && !Player().IsLevelCleared("0")) SetOut("0");
    game->Frame();
  }
  EXPECT_TRUE(Player().TavernFirstSingleDone());
  EXPECT_EQ(Player().GetAllServants().size(), 3u);
}

// A save from before the guides: it will never be in level "0" again, and must still get the guides that unlock things.
TEST_F(GuideJourney, AnOldSaveGetsTheGuidesThatRulesWaitFor) {
  Start();
  EditSaved(DataManager::GetExploreData(), [](ExploreSave& save) { save.levelId = "1"; });
  for (const char* level : {"0", "1", "2"}) Player().MarkLevelCleared(level);
  Player().SetTavernFirstSingleDone(true);
  Player().GetAllSoulGems().push_back(SoulGem::Create(0, 1, {}, ElementType::Fire));
  ASSERT_TRUE(newcomer->ComeHome());
  for (int outings = 0; outings < 3; ++outings) {  // ranks come first
    SetOut("2");
    ASSERT_TRUE(newcomer->ComeHome());
  }
  for (const char* guide : {"TownSoulGem", "AutoBattle", "TombDeathIntro"})
    EXPECT_TRUE(Player().IsGuideCompleted(guide)) << guide;
}

}  // namespace
}  // namespace sixfold
