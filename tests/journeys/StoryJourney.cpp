// The prologue from the crystal to the first guide, and the stories after levels 8 and 20: played through, lost, killed
// at any moment, and without their panel.
#include <gtest/gtest.h>

#include <algorithm>

#include "battle/BattleScene.h"
#include "challenges/BountySystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "engine/platform/TemporaryData.h"
#include "explore/ExploreData.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "support/HeardSounds.h"
#include "support/Newcomer.h"
#include "town/GuideManager.h"
#include "town/PrologueFlags.h"
#include "town/StorySystem.h"

namespace sixfold {
namespace {

using Texts = std::vector<std::string>;

// Launch starts a real game, and a Newcomer plays it while PlayUntil notes the story lines that
// appear. A test stops at some moment, and may call Launch again, which kills the program there
// and starts it on the same data. What was told is judged by the lines in read, and what was kept
// by flags, guide marks and the scene loaded. The notes go on across launches, so TimesRead counts
// over the whole test unless read is cleared.
class StoryJourney : public testing::Test {
 protected:
  static ExploreData& Explore() { return DataManager::GetExploreData(); }

  // Starts the program, after killing it if it runs.
  void Launch(TestGame::Tutorial tutorial = TestGame::Tutorial::Pending) {
    if (game) KillGame(game);
    game = std::make_unique<TestGame>(TestGame::Start::Launched, tutorial);
    newcomer.emplace(*game);
    // Copied at launch, so a test has to set picksDark before it calls Launch.
    newcomer->picksDark = picksDark;
    ASSERT_TRUE(game->WaitFor([&] { return !game->Find("ImgLoading") && GameManager::GetCurScene(); }));
    // The title is not on screen at every start, so its button is pressed only if it is there.
    if (game->Find("PnlTitle")) game->Press("BtnStart");
  }
  // A save in the town from before the stories: that level is cleared, and every guide done.
  void SaveWithLevelCleared(int highest, int partyLevel) {
    Launch(TestGame::Tutorial::Done);
    ASSERT_TRUE(newcomer->ComeHome());
    for (int level = 0; level <= highest; ++level) Player().MarkLevelCleared(std::to_string(level));
    for (const auto& servant : Player().GetAllServants()) servant->SetLevelAndExp(partyLevel, 0);
    Explore().LoadLevel(std::to_string(highest));
    // Comes after the levels are set, so that the party is made from the servants as they are now.
    Explore().ResetMembers();
    // A finished tutorial counts the stories as told too; without this they would not come.
    for (const char* mark : {StorySystem::kStory8Mark, StorySystem::kStory20Mark})
      Player().completedGuides.Remove(mark);
    // The frame after this writes the save. The next Launch kills the game, and what is not
    // written by then is lost.
    SaveManager::MarkDirty();
    game->Frame();
  }

  // Plays like a newcomer, and notes the lines that it reads and how each battle ends.
  bool PlayUntil(const std::function<bool()>& done) {
    return newcomer->PlayUntil([&] {
      // The condition is polled, so a line that stays in view is met many times; it is noted when
      // it differs from the last one noted. The same line twice in a row therefore counts once.
      for (const char* box : {"TxtLeftContent", "TxtRightContent", "TxtCenter"})
        if (const std::string line = game->TextOf(box); !line.empty() && (read.empty() || read.back() != line)) {
          read.push_back(line);
          EXPECT_TRUE(game->Find("PnlPrologueStory") || !game->Find("ImgGuide")) << "half covered by who says " << line;
          // Starting from 100 keeps the numbers at three digits, so the pictures sort in the order
          // of reading: the first is 101.
          game->Picture(
              Format("{0}_{1}", testing::UnitTest::GetInstance()->current_test_info()->name(), 100 + read.size()));
        }
      return done();
    });
  }
  bool PlayToTheFirstGuide() {
    return PlayUntil([] { return GuideManager::RunningGuideId() == "FirstDeparture"; });
  }
  bool PlayToMyTurn() {
    // The loading screen may still cover the battle when its controls are found, so it has to be
    // gone as well.
    return PlayUntil([&] { return game->Find("CelInstruction") && !game->Find("ImgLoading"); });
  }
  bool PlayToTheTown() {
    return PlayUntil([&] { return newcomer->IsIdleInTown(); });
  }
  int TimesRead(const std::string& line) const { return int(std::ranges::count(read, line)); }

  void ExpectANewGameInTheTown() {
    EXPECT_TRUE(PrologueFlags::TrialDone() && PrologueFlags::AwakeningDone());
    EXPECT_FALSE(game->Find("PnlPrologueStory"));
    EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Town));
    EXPECT_EQ(Player().GetAllServants().size(), 2u);
    // Here -1 means that not even level 0 is cleared: the fights of the prologue leave no progress
    // behind.
    EXPECT_EQ(Player().HighestClearedLevel(), -1);
    EXPECT_TRUE(Player().GetAllSoulGems().empty());
    Texts party;
    for (const auto& member : Explore().GetMembers()) party.push_back(member->CharacterId());
    // The order of the members does not matter, so both sides are compared sorted.
    std::ranges::sort(party);
    EXPECT_EQ(party, (Texts{"FemaleGuardian", "InternMage"}));
  }

  // Members are destroyed in reverse order: the newcomer goes before the game it was given, and
  // the data outlasts both.
  TemporaryData data;
  std::unique_ptr<TestGame> game;
  std::optional<Newcomer> newcomer;
  bool picksDark = false;
  Texts read;
};

// --- The prologue

TEST_F(StoryJourney, TheLightPrologueLeadsToTheFirstGuide) {
  Launch();
  // Stops halfway, so that the last line before the second phase can be checked; the notes then go
  // on to the full count.
  ASSERT_TRUE(PlayUntil([] { return Explore().ProloguePhase() == 2; }));
  EXPECT_EQ(Explore().CurrentLevelId(), "PrologueHuman");
  EXPECT_EQ(read.front(), "没完没了呀，队长，想想办法呗");
  EXPECT_EQ(read.back(), "剩下的就交给我吧");
  ASSERT_TRUE(PlayToTheFirstGuide());
  EXPECT_EQ(read.size(), 29u);
  ExpectANewGameInTheTown();
  EXPECT_TRUE(PlayUntil([] { return Explore().CurrentLevelId() == "0"; }));
}

TEST_F(StoryJourney, TheDarkPrologueLeadsToTheFirstGuide) {
  picksDark = true;
  Launch();
  ASSERT_TRUE(PlayToTheFirstGuide());
  EXPECT_EQ(read.front(), "魔眼大人，前方就是人类据点了");
  EXPECT_EQ(read.size(), 27u);
  ExpectANewGameInTheTown();
}

TEST_F(StoryJourney, ALostFightBeforeTheBossEndsThePrologue) {
  Launch();
  ASSERT_TRUE(PlayToMyTurn());
  // Given up at the first turn, so the line awaited below, which belongs to the boss, must not
  // have been read.
  BattleScene::Current()->Surrender();
  ASSERT_TRUE(PlayToTheFirstGuide());
  EXPECT_EQ(TimesRead("而你，太弱了"), 0);
  ExpectANewGameInTheTown();
}

// The run is never saved and begins anew; the crystal and the run each come only until they are done.
TEST_F(StoryJourney, ThePrologueGoesOnWhereverTheProgramIsKilled) {
  Launch();
  ASSERT_TRUE(PlayUntil([&] { return game->Find("BtnLight"); }));
  // Nothing is saved before the choice is made, so the next launch has to show the crystal again.
  EXPECT_FALSE(SaveManager::HasSave());
  Launch();
  ASSERT_TRUE(game->Find("PnlPrologue"));
  ASSERT_TRUE(PlayUntil(PrologueFlags::Seen));

  // These are in the order in which a run reaches them. The notes are not cleared between
  // launches, so a line that an earlier moment had already passed would end its wait at once.
  const std::function<bool()> moments[] = {
      [&] { return game->Find("PnlDialogue"); },
      [&] { return game->Find("CelInstruction"); },
      [&] { return TimesRead("还不能放弃——"); },
      [&] { return Explore().ProloguePhase() == 2 && game->Find("CelInstruction"); },
      [&] { return TimesRead("而你，太弱了"); },
      PrologueFlags::TrialDone,
  };
  for (const auto& moment : moments) {
    Launch();
    ASSERT_TRUE(game->WaitForScene("Explore"));
    // Wherever the last run was killed, this one starts at the first level again with all three
    // members.
    EXPECT_EQ(Explore().CurrentLevelId(), "PrologueHuman");
    EXPECT_EQ(Explore().GetMembers().size(), 3u);
    ASSERT_TRUE(PlayUntil(moment));
  }
  Launch();
  // With the trial done the run does not come back, and the awakening in the town is next.
  EXPECT_EQ(SaveManager::LoadedSceneId(), "Town");
  ASSERT_TRUE(PlayUntil([&] { return TimesRead("还需要通过一场考验"); }));
  Launch();
  ASSERT_TRUE(PlayToTheFirstGuide());
  // Once before the kill and once after it, as the awakening starts over. The launch below must
  // not add a third.
  EXPECT_EQ(TimesRead("你醒啦"), 2);
  Launch();
  ASSERT_TRUE(PlayToTheFirstGuide());
  EXPECT_EQ(TimesRead("你醒啦"), 2);
  ExpectANewGameInTheTown();
}

TEST_F(StoryJourney, ASaveFromBeforeThePrologueDoesNotPlayIt) {
  Launch(TestGame::Tutorial::Done);
  ASSERT_TRUE(newcomer->ComeHome());
  // Makes the save look like one from before these flags existed, though its owner is well past
  // the prologue.
  Player().prologueSeen = Player().prologueTrialDone = Player().prologueAwakeningDone = false;
  SaveManager::MarkDirty();
  game->Frame();
  Launch();
  ASSERT_TRUE(PlayToTheTown());
  EXPECT_EQ(read, Texts{});
}

// --- The stories

TEST_F(StoryJourney, TheLevel8StoryComesUntilItHasBeenToldToItsEnd) {
  SaveWithLevelCleared(8, 8);
  HeardSounds heard;
  // Put in place after the save is made, so the music of that first game is not among what is
  // heard.
  const StandIn<SoundOutput> device(heard);
  Launch();
  ASSERT_TRUE(PlayUntil([&] { return TimesRead("只要火焰足够炽烈"); }));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), nullptr);
  EXPECT_EQ(heard.TakeMusic(), "Title") << "and nothing of the town's";
  // The story was cut off, so the first start tells it again, which makes two. The second start
  // must leave the count at two.
  for (int start = 0; start < 2; ++start) {
    Launch();
    ASSERT_TRUE(game->WaitForScene("Town") && PlayToTheTown());
    EXPECT_EQ(TimesRead("火球术——"), 2);
    EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Town));
  }
}

// SetUp uses up the first visit on the level 8 story, known by its last line, and then clears the
// notes. After the second Launch a test therefore has the level 20 story before it, and read holds
// lines of that story alone.
class Level20Journey : public StoryJourney {
 protected:
  // Both stories are due, and each visit tells one.
  void SetUp() override {
    SaveWithLevelCleared(20, 20);
    Launch();
    ASSERT_TRUE(game->WaitForScene("Town") && PlayToTheTown());
    ASSERT_FALSE(read.empty());
    EXPECT_EQ(read.back(), "任何敌人都会被焚烧殆尽");
    read.clear();
    // Kept for ExpectTheStoryOver: the battle in the story may neither pay nor cost anything, and
    // its defeat may leave nobody dead.
    gold = Player().Gold();
    Launch();
  }
  void ExpectTheStoryOver() {
    ASSERT_FALSE(read.empty());
    EXPECT_EQ(read.back(), "而银龙姬向你点了点头，也化作银光飞向了远方");
    EXPECT_TRUE(Player().IsGuideCompleted(StorySystem::kStory20Mark));
    EXPECT_FALSE(StorySystem::GetPendingBattle());
    EXPECT_EQ(Player().Gold(), gold);
    ASSERT_EQ(Explore().GetMembers().size(), 2u);
    for (const auto& member : Explore().GetMembers()) EXPECT_FALSE(member->IsDead());
  }
  int gold = 0;
};

TEST_F(Level20Journey, TheSirenBeatsTheParty) {
  ASSERT_TRUE(game->WaitForScene("Town") && PlayToTheTown());
  ASSERT_EQ(read.size(), 18u);
  ExpectTheStoryOver();
}

TEST_F(Level20Journey, AWinIsToldAsADefeat) {
  ASSERT_TRUE(PlayToMyTurn());
  ASSERT_EQ(BattleScene::Current()->GetEnemies().size(), 1u);
  EXPECT_EQ(BattleScene::Current()->GetEnemies()[0]->Data()->CharacterId(), "BossStory20_SerpentSiren");
  // The story needs a defeat, so even a win has to go on with the same lines.
  BattleScene::Current()->ForceBattleEnd(true);
  ASSERT_TRUE(PlayToTheTown());
  EXPECT_EQ(TimesRead("呃、打不过"), 1);
  ExpectTheStoryOver();
}

TEST_F(Level20Journey, APanelToReopenWaitsForTheEndOfItsBattle) {
  BountySystem::MarkReopenPanel();  // the town is still loading
  ASSERT_TRUE(PlayToMyTurn());
  EXPECT_FALSE(game->Find("PnlBounty"));
  BattleScene::Current()->ForceBattleEnd(true);
  // The request outlives the story and its battle, and is met back in the town.
  EXPECT_TRUE(PlayUntil([&] { return game->Find("PnlBounty"); }));
  EXPECT_TRUE(Player().IsGuideCompleted(StorySystem::kStory20Mark));
}

TEST_F(Level20Journey, IsToldEvenIfEverybodyHasFallen) {
  ASSERT_TRUE(game->WaitForScene("Town"));
  // A party without anyone alive could not fight, yet the story contains a battle and still has to
  // reach its end.
  for (const auto& servant : Player().GetAllServants()) servant->SetDead(true);
  Explore().ResetMembers();
  SaveManager::MarkDirty();
  ASSERT_TRUE(PlayToTheTown());
  EXPECT_TRUE(Player().IsGuideCompleted(StorySystem::kStory20Mark));
}

TEST_F(Level20Journey, GoesOnWhereverTheProgramIsKilled) {
  // Killed before the battle, the story starts over in the town, so this line is read a second
  // time.
  ASSERT_TRUE(PlayUntil([&] { return TimesRead("看来就是你了"); }));
  Launch();
  ASSERT_TRUE(game->WaitForScene("Town") && PlayUntil([&] { return game->Find("PnlBattle"); }));
  Launch();
  // Killed in the battle, the program comes back to the battle and not to the town. The opening is
  // not told again, which is why the count at the end is two and not three.
  EXPECT_EQ(SaveManager::LoadedSceneId(), "Battle");
  ASSERT_TRUE(PlayUntil([&] { return TimesRead("呃、打不过"); }));
  Launch();
  ASSERT_TRUE(PlayUntil([] { return Player().IsGuideCompleted(StorySystem::kStory20Mark); }));
  Launch();
  EXPECT_EQ(SaveManager::LoadedSceneId(), "Town");
  ASSERT_TRUE(game->WaitForScene("Town") && PlayToTheTown());
  EXPECT_EQ(TimesRead("看来就是你了"), 2);
  ExpectTheStoryOver();
}

// --- Without the story panel

std::vector<ConfigFile> AllPanelsBut(std::string_view missing) {
  // Copies the real table less one entry, so that this panel cannot be found while the others stay
  // as they are.
  std::vector<UIConfig> panels;
  for (const UIConfig* panel : ConfigManager::Tables().ui.list)
    if (panel->UIName != missing) panels.push_back(*panel);
  return {{"Assets/Configs/UIConfigs/Test.json", WriteJson(panels)}};
}

TEST_F(StoryJourney, ThePrologueGoesOnWithoutItsScenes) {
  const ConfigOverride broken(AllPanelsBut("PnlPrologueStory"));
  Launch();
  game->ExpectError("PnlPrologueStory");
  int arrivals = 0;
  // Counts the arrivals in the town. The prologue ends there by another way when its panel fails,
  // and guides that wait for the event must hear it exactly once.
  const int listener = GuideManager::Heard().Add([&](GuideEventType event, const std::string& scene) {
    arrivals += event == GuideEventType::EnterScene && scene == "Town";
  });
  ASSERT_TRUE(PlayToTheFirstGuide());
  // The listener refers to a local variable, so it has to go before the test ends.
  GuideManager::Heard().Remove(listener);
  EXPECT_EQ(arrivals, 1);
  EXPECT_FALSE(GameManager::GetCurScene()->IsPlayingStory()) << "the rewards would wait for its end";
  EXPECT_TRUE(game->WaitFor([&] { return !game->Find("ImgBlackFade"); }));
  // The awakening was not shown, so it must not be marked as done.
  EXPECT_FALSE(PrologueFlags::AwakeningDone());
}

// Its panel is missing, or the story fails halfway, without its dialogue.
TEST_F(StoryJourney, AStoryThatFailsLeavesTheTownUsableAndStaysDue) {
  for (const auto& [level, mark] : {std::pair{8, StorySystem::kStory8Mark}, {20, StorySystem::kStory20Mark}}) {
    SaveWithLevelCleared(level, level);
    // At level 20 both stories are due and the first would be met instead, so it is marked as
    // told. The commas keep all three steps under the condition.
    if (level == 20) Player().MarkGuideCompleted(StorySystem::kStory8Mark), SaveManager::MarkDirty(), game->Frame();
    for (const char* missing : {"PnlPrologueStory", "PnlDialogue"}) {
      SCOPED_TRACE(mark + std::string(missing));
      // The game is killed before the table is replaced, so the next launch starts with the panel
      // already missing.
      KillGame(game);
      const ConfigOverride broken(AllPanelsBut(missing));
      Launch();
      game->ExpectError(missing);
      ASSERT_TRUE(game->WaitForScene("Town") && PlayToTheTown());
      // The mark must stay unset, which also lets the second missing panel be tried on the same
      // save.
      EXPECT_FALSE(Player().IsGuideCompleted(mark));
      EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Town));
    }
  }
}

}  // namespace
}  // namespace sixfold
