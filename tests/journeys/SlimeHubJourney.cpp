// From the town's activity button through the hub: its videos and phases, trials, the showdown and the rewards.
#include <gmock/gmock.h>

#include <fstream>

#include "battle/BattleSettings.h"
#include "data/CharacterData.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/configs/ConfigTables.h"
#include "engine/media/VideoClip.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/VideoSurface.h"
#include "slime/SlimeAchievementSystem.h"
#include "slime/SlimeShopSystem.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "slime/screens/PnlActivitySlime.h"
#include "slime/screens/SlimePanels.h"
#include "support/Allocations.h"
#include "support/EditSaved.h"
#include "support/HeardSounds.h"
#include "support/Newcomer.h"
#include "support/SlimeRolls.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;
using testing::HasSubstr;

// Stands in for the activity's video in tests that wait for its end or that need a replay.
constexpr const char* kShortVideo = "Assets/Videos/Test/Count.mp4";

// Sets the four flags in the saved data, so that neither a video nor an introduction comes between
// a test and the hub.
void MarkStoriesSeen() {
  EditSaved(DataManager::GetSlimeAdventureData(), [](SlimeAdventureSave& save) {
    save.hasSeenIntroVideo = save.hasDoneFirstEntry = save.hasSeenModuleIntro = save.hasSeenDemonHostVideo = true;
  });
}

// Each test begins in the town, with nothing waiting in front of the activity button, and reaches
// the hub through it or by opening panels directly. Progress is written into the slime data first,
// and then the player's presses and battles are checked against both the screen and that data.
// Clock, network answers, random numbers and activity dates are under the test's control, so days
// and phases can be passed at will.
class SlimeHubJourney : public testing::Test {
 protected:
  SlimeHubJourney() {
    game.Arrive("Title");
    Player().highestClearedLevel = 6;
    game.Press("BtnStart");
    game.Arrive("Town");
    game.Run(1);
    newcomer.PlayUntil([&] { return newcomer.IsIdleInTown(); });  // past the day's gifts
    // The seeds are set last. However many random numbers the way to the town used up, the tests
    // start from the same state.
    Random::Seed(1);
    SeedSlimeStreams(1);
  }
  // Automatic battle is a global setting that Fight switches on. Resetting it here also covers a
  // test that an ASSERT ended early.
  ~SlimeHubJourney() override { BattleSettings::SetAutoBattle(false); }
  static SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

  // --- The state to begin with. The day is 2023-11-15.

  void Configure(const std::string& video, const std::string& end = "2099-12-31", const std::string& start = "") {
    // The three arguments fill the places {0} to {2}. The braces of the JSON object are joined on
    // outside of Format, whose templates use braces for their places.
    const std::string members =
        Format(R"("introVideoPath": "{0}", "endDateBeijing": "{1}", "startDateBeijing": "{2}")", video, end, start);
    // The previous override is removed before the new one is set up, so a test can change the
    // activity in the middle of a visit.
    activity.reset();
    activity.emplace(std::vector<ConfigFile>{
        {"Assets/Configs/ActivityConfigs/Test.json", R"({"activityId": "SlimeAdventure", )" + members + "}"}});
  }
  // A formation belongs to this as well as the flags. Without one a challenge is refused, so some
  // tests call this again to get the usual team back.
  static void SkipIntroduction() {
    Data().SetFormation(Slimes::FirstRunFrontIds(), Slimes::FirstRunBackIds());
    MarkStoriesSeen();
  }
  static void ClearTrials(int difficulty) {
    // The trials open once the adventure has been cleared, so that is marked before the tiers.
    // Difficulty 0 is the easy one, and 3 is the last of four.
    Data().MarkClearedAndCheckFirstTime();
    for (const AttributeKey key : kPrimaryKeys) Data().SetTrialClearedTier(key, difficulty);
  }
  // The bonus is added to what the slimes already have, so a second call for the same attribute
  // would add up.
  static void Strengthen(AttributeKey key, int bonus) {
    for (const std::string& id : Slimes::AllSlimeIds()) Data().GetCommittedSlime(id).AddAptitudeBonus(key, bonus);
  }

  // --- The player

  void Press(const std::string& path) {
    game.Press(path);
    game.Run(0.5);
  }
  void Enter() { Press("BtnSlimeAdventure"); }
  bool Await(const char* path) {
    return game.WaitFor([&] { return game.Find(path); });
  }
  // Plays a challenge from the button to the return to the town. The hub must be gone during the
  // battle and must be fully opaque in the first moment after it, which is checked before more
  // time runs. Whether the battle was won is left to the caller.
  void Fight() {
    BattleSettings::SetAutoBattle(true);
    game.Press("BtnChallenge");
    game.Arrive("Battle");
    EXPECT_FALSE(game.Find("PnlActivitySlime") || game.Find("ContentContainer"));
    EXPECT_NE(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Town));
    newcomer.PlayUntil([] { return World::Get().ActiveScene() == "Town"; }, 6000);
    game.Arrive("Town");
    EXPECT_EQ(game.Find("PnlActivitySlime")->Get<CanvasGroup>()->Alpha(), 1) << "the town shows through";
    game.Run(0.5);
  }
  // Taps through the reward popup, and returns the names that it showed.
  std::vector<std::string> TakeGains() {
    std::vector<std::string> names;
    // The wait of 0.6 s comes before the first look and again after each tap, to give a popup time
    // to appear. Three rewards mean three taps and a fourth look that ends the loop. The limit of
    // five names stops a popup that does not go away.
    for (game.Run(0.6); game.Find("PnlItemGain") && names.size() < 5; game.Run(0.6)) {
      names.push_back(game.TextOf("PnlItemGain/TxtName"));
      game.Tap({0, 900});
    }
    return names;
  }
  // Scrolls to a row of the reward panel's list. The last row is -1.
  Node& Row(int index) {
    Node& page = *(game.Find("ShopPage") ? game.Find("ShopPage") : game.Find("AchievementPage"));
    const std::vector<Node*> rows = page.Find("Content")->Children();
    // Negative indices count from the end: with 10 rows, -1 becomes 9 and -2 becomes 8.
    const size_t place = size_t(index < 0 ? index + int(rows.size()) : index);
    // Position 1 is the top of the list and 0 the bottom. Row 2 of 5 gives 1 - 2/4 = 0.5. A list
    // needs at least two rows, or this would divide by zero.
    page.Get<ScrollView>()->SetNormalizedPosition({0, 1 - float(place) / float(rows.size() - 1)});
    game.Frame();
    return *rows.at(place);
  }
  std::vector<std::string> PressInRow(int index, const char* button) {
    game.Press(Row(index).Find(button));
    return TakeGains();
  }

  // --- What the player sees

  std::string Toast() { return game.TextOf("TxtTellMe"); }
  static std::string TextIn(Node& row, const char* path) { return row.Find(path)->GetBelow<Text>()->GetText(); }
  bool IsEnabled(const char* path) { return game.Find(path)->Get<Button>()->Interactable(); }
  // The red dot is expected to be the last child of a module's button. It exists all the time and
  // is switched on and off, so its state is asked for and not its presence.
  bool HasDot(const char* module) { return game.Find(module)->Children().back()->Active(); }
  bool IsPlaying(const char* surface) { return game.Find(surface)->Get<VideoSurface>()->Player().IsPlaying(); }

  // The folder and the activity are declared before the game and are thus destroyed after it, so
  // the game does not lose its files or configuration while it still runs.
  TemporaryData folder;
  std::optional<ConfigOverride> activity;
  TestGame game;
  TestTime time;
  Newcomer newcomer{game};
};

// --- Videos and the way in

TEST_F(SlimeHubJourney, TheFirstVisitLeadsThroughTheIntroIntoARun) {
  HeardSounds heard;
  const StandIn<SoundOutput> device(heard);
  Enter();
  game.Run(2);
  game.Picture("SlimeIntro");
  // Neither a tap nor the close button may end the intro on a first visit. The handler is called
  // directly, so the check does not depend on whether the button can be reached under the video.
  game.Tap({0, -400});
  game.Find("PnlActivitySlime")->Get<PnlActivitySlime>()->OnBtnCloseClick();
  game.Run(0.2);
  EXPECT_TRUE(IsPlaying("RawIntroVideo"));
  EXPECT_FALSE(IsPlaying("RawBgVideo") || AudioManager::GetCurrentMusic());
  // The hub's own music and background video have to wait until the intro is over.
  EXPECT_EQ(heard.TakeMusic(), "");

  ASSERT_TRUE(Await("PnlFormation"));
  game.Run(0.5);
  game.Picture("SlimeFirstFormation");
  EXPECT_TRUE(Data().HasSeenIntroVideo() && AudioManager::GetCurrentMusic());
  // The first entry is recorded when the formation is confirmed, not when it is shown, and the
  // window offers no way to close it.
  EXPECT_FALSE(Data().HasDoneFirstEntry() || game.Find("PnlFormation/Window/BtnClose"));
  game.Press("BtnConfirm");
  game.Arrive("Explore");
  EXPECT_EQ(heard.TakeMusic(), "Arena GrassLand") << "and nothing of the town's";
  EXPECT_TRUE(Data().HasDoneFirstEntry());
  EXPECT_EQ(Data().CurrentRun()->FrontIds, Slimes::FirstRunFrontIds());
  EXPECT_FALSE(game.Find("PnlActivitySlime"));
}

TEST_F(SlimeHubJourney, AFirstVisitWithASavedRunReturnsToIt) {
  Configure(kShortVideo);
  // The run takes its team from the formation, so this comes first. BlackSlime differs from the
  // usual first team, which shows later that the saved run was continued and not replaced.
  Data().SetFormation({"BlackSlime"}, {});
  Data().StartNewRun(Slimes::GenerateMap(), {10, 0});
  HeardSounds heard;
  const StandIn<SoundOutput> device(heard);
  Enter();
  game.Arrive("Explore");
  // The hub is passed over without its music ever starting.
  EXPECT_EQ(heard.TakeMusic(), "GrassLand");
  EXPECT_TRUE(Data().HasDoneFirstEntry());
  EXPECT_EQ(Data().CurrentRun()->FrontIds, Slimes::Ids{"BlackSlime"});
  EXPECT_FALSE(game.Find("PnlActivitySlime"));
}

TEST_F(SlimeHubJourney, ASlowNetworkOpensOneHubAndNoneBehindThePlayersBack) {
  SkipIntroduction();
  {
    struct : Http {
      void Start(HttpRequest, Done) override {}
      void Abort() override {}
    } silence;
    const StandIn<Http> noAnswers(silence);
    time.Sleep(1);
    Enter();
    EXPECT_TRUE(game.Find("PnlActivitySlime")) << "the time is known";
    Press("PnlActivitySlime/BtnClose");
  }
  time.HoldAnswers();
  Enter();
  // The second press comes while the first is still waiting for the time. When the answers arrive,
  // one hub must open, so closing one must leave none.
  Enter();
  time.SendHeldAnswers();
  game.Run(0.5);
  Press("PnlActivitySlime/BtnClose");
  ASSERT_FALSE(game.Find("PnlActivitySlime"));

  Data().StartNewRun(Slimes::GenerateMap(), {10, 0});
  // The player goes somewhere else before the answer comes. The late answer must not start the
  // saved run behind the level selection.
  time.HoldAnswers();
  Enter();
  Press("PnlTown/BtnExplore");
  time.SendHeldAnswers();
  game.Run(2);
  EXPECT_FALSE(DataManager::GetExploreData().IsSlimeAdventureActive());
  EXPECT_TRUE(game.Find("PnlLevelSelect"));
}

TEST_F(SlimeHubJourney, TheHostAndTheModuleIntroSpeakOnce) {
  SkipIntroduction();
  // The two flags are cleared again, and the adventure counts as cleared, which is the state in
  // which the host speaks for the first time.
  EditSaved(Data(), [](SlimeAdventureSave& save) { save.hasSeenDemonHostVideo = save.hasSeenModuleIntro = false; });
  Data().MarkClearedAndCheckFirstTime();
  Enter();
  EXPECT_TRUE(IsPlaying("RawIntroVideo"));
  ASSERT_TRUE(Await("TxtBubble"));
  game.Run(1.5);
  game.Picture("SlimeModuleIntro");
  ASSERT_TRUE(game.TapThroughBubble());
  // Leaving and coming back shows that both were recorded as seen.
  Press("PnlActivitySlime/BtnClose");
  Enter();
  EXPECT_FALSE(IsPlaying("RawIntroVideo") || game.Find("TxtBubble"));
  Press("BtnAdventure");
  // After the first entry the formation window can be closed, unlike on the first visit.
  EXPECT_TRUE(game.Find("PnlFormation/Window/BtnClose"));
  game.Press("BtnConfirm");
  game.Arrive("Explore");
}

TEST_F(SlimeHubJourney, AReplayGivesTheMusicBackHoweverItEnds) {
  Configure(kShortVideo);
  SkipIntroduction();
  const AudioClip* townMusic = AudioManager::GetCurrentMusic();
  Enter();
  const AudioClip* hubMusic = AudioManager::GetCurrentMusic();
  Press("BtnReplayVideo");
  EXPECT_FALSE(IsPlaying("RawBgVideo") || AudioManager::GetCurrentMusic());
  // The tap is aimed at the place of the adventure button. It must end the replay and go no
  // further, or the formation would open.
  game.Tap(Screen::Bounds(*game.Find("BtnAdventure")).Center());
  game.Run(0.1);
  EXPECT_FALSE(IsPlaying("RawIntroVideo") || game.Find("PnlFormation"));
  EXPECT_TRUE(IsPlaying("RawBgVideo"));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), hubMusic);

  Press("BtnReplayVideo");
  Configure("Assets/Videos/Nowhere.mp4");
  game.ExpectError("Nowhere.mp4");
  // The running replay covers the button, so its click is raised directly. The configured video
  // does not exist now, and the failed start must leave the hub as it was, with its own video and
  // music.
  game.Find("BtnReplayVideo")->Get<Button>()->Click();
  EXPECT_EQ(Toast(), "活动视频尚未准备好");
  EXPECT_TRUE(IsPlaying("RawBgVideo"));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), hubMusic);

  Configure(kShortVideo);
  Press("BtnReplayVideo");
  // A replay, unlike the first intro, gives way to the close button. The town's music has to
  // return, although the replay had silenced the hub's.
  Press("PnlActivitySlime/BtnClose");
  EXPECT_FALSE(game.Find("PnlActivitySlime"));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), townMusic);
}

TEST_F(SlimeHubJourney, AStoryWaitsBehindThePanelThatReopensAfterABattle) {
  Configure(kShortVideo);
  SkipIntroduction();
  EditSaved(Data(), [](SlimeAdventureSave& save) { save.hasSeenIntroVideo = false; });
  // Opens the hub with a trial page over it, as it is after a battle, while the intro is still
  // unseen. The story has to wait until the trial page is closed.
  SlimePanels::Trial(SlimePanels::Hub(ActivityPhase::Active).Result(), AttributeKey::Agility);
  game.Run(3);
  EXPECT_FALSE(IsPlaying("RawIntroVideo"));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetUIBgm("PnlSlimeTrial"));
  Press("PnlSlimeTrial/TitleBar/BtnClose");
  EXPECT_TRUE(IsPlaying("RawIntroVideo") && !AudioManager::GetCurrentMusic());
  ASSERT_TRUE(Await("ModuleGrid"));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetUIBgm("PnlActivitySlime"));
}

TEST_F(SlimeHubJourney, AMissingOrBrokenVideoNeverBlocks) {
  const std::filesystem::path assets = folder.folder / "Assets";
  std::filesystem::create_directories(assets);
  std::ofstream(assets / "SlimeGarbage.mp4") << "not a video";
  std::filesystem::copy_file(Assets::Path(kShortVideo), assets / "SlimeLost.mp4");
  Assets::AddRoot(folder.folder);
  // The clip is loaded while its file exists, and the file is removed afterwards. This makes a
  // video that is known to the assets and yet cannot be played, a different failure from a missing
  // path or a file with wrong contents.
  ASSERT_TRUE(Assets::Load<VideoClip>("Assets/SlimeLost.mp4"));
  std::filesystem::remove(assets / "SlimeLost.mp4");

  SkipIntroduction();
  // A video that fails does not count as seen, which is checked below, so one reset of the flag
  // serves the whole loop.
  EditSaved(Data(), [](SlimeAdventureSave& save) { save.hasSeenIntroVideo = false; });
  for (const std::string video : {"", "Assets/SlimeMissing.mp4", "Assets/SlimeGarbage.mp4", "Assets/SlimeLost.mp4"}) {
    SCOPED_TRACE(video);
    Configure(video);
    if (!video.empty()) game.ExpectError(video);
    Enter();
    ASSERT_TRUE(Await("BtnAdventure"));
    EXPECT_TRUE(AudioManager::GetCurrentMusic());
    EXPECT_FALSE(Data().HasSeenIntroVideo());
    Press("PnlActivitySlime/BtnClose");
  }
  EXPECT_TRUE(Log::Has("史莱姆大冒险活动视频准备超时：SlimeLost"));
}

// --- The hall

TEST_F(SlimeHubJourney, EachPhaseShowsWhatIsOpen) {
  // The activity starts on the 16th and ends on the 17th. The 15th is therefore too early, the
  // 16th is open, the 17th already belongs to the two days of redemption, and on the 19th it is
  // over.
  Configure(kShortVideo, "2023-11-17", "2023-11-16");
  SkipIntroduction();
  Player().MarkDailyLoginTicketClaimed(1'000'000);  // or each new day's would lie over the town
  Enter();
  EXPECT_EQ(Toast(), "活动尚未开始");

  time.AddDays(1);
  Enter();
  EXPECT_EQ(game.TextOf("TxtDeadline"), "活动截止：2023-11-17（结束后另有2天兑换期）");
  EXPECT_FALSE(game.Find("TxtPhaseNotice"));
  Press("PnlActivitySlime/BtnClose");

  time.AddDays(1);
  // Even a first visit ends in the hub now.
  EditSaved(Data(), [](SlimeAdventureSave& save) { save.hasDoneFirstEntry = false; });
  Enter();
  ASSERT_TRUE(Await("BtnReward"));
  game.Run(0.5);
  game.Picture("SlimeHubRedeem");
  EXPECT_EQ(game.TextOf("TxtDeadline"), "兑换期截止：2023-11-19");
  EXPECT_EQ(game.TextOf("TxtPhaseNotice"), "活动已结束，兑换期内仅奖励模块可用");
  for (const char* module : {"BtnAdventure", "ModuleGrid/BtnCharacter", "BtnEnhance", "BtnTrial", "BtnShowdown"})
    EXPECT_FALSE(IsEnabled(module)) << module;
  // An achievement is reached now, after the end of the activity. Its button reads as claimable
  // but stays disabled, while the shop still sells for the 100 points.
  Data().MarkClearedAndCheckFirstTime();
  Data().AddPoints(100);
  Press("BtnReward");
  EXPECT_EQ(TextIn(Row(0), "BtnClaim"), "领取");
  EXPECT_FALSE(Row(0).Find("BtnClaim")->Get<Button>()->Interactable());
  Press("BtnTabShop");
  EXPECT_EQ(PressInRow(3, "BtnExchange").size(), 1u);
  Press("PnlSlimeReward/TitleBar/BtnClose");
  Press("PnlActivitySlime/BtnClose");

  time.AddDays(2);
  Enter();
  EXPECT_EQ(Toast(), "活动已结束");
  EXPECT_FALSE(game.Find("PnlActivitySlime"));
}

TEST_F(SlimeHubJourney, AfterABattleOnlyWhatIsStillOpenReopens) {
  SkipIntroduction();
  ClearTrials(0);
  // Seen from the 15th, an end on the 16th leaves the activity open, and an end on the 15th leaves
  // the redemption, in which the hub opens but no trial does. An end on the 13th has both its
  // extra days behind it.
  const struct {
    const char* end;
    bool hub, trial;
  } cases[] = {{"2023-11-16", true, true}, {"2023-11-15", true, false}, {"2023-11-13", false, false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.end);
    Configure(kShortVideo, c.end);
    // Both marks are set as a finished trial battle would leave them, and the return to the town
    // acts on them.
    Slimes::SetReopenPanelPending();
    SlimeTrialSystem::MarkReopenPanel(AttributeKey::Luck);
    game.JumpToTown();
    EXPECT_EQ(game.Find("PnlActivitySlime") != nullptr, c.hub);
    EXPECT_EQ(game.Find("PnlSlimeTrial") != nullptr, c.trial);
    // The trial page lies on top, so it is closed before the hub.
    for (const char* panel : {"PnlSlimeTrial", "PnlActivitySlime"})
      if (UIBase* open = UIManager::FetchPanel<UIBase>(panel)) open->Close();
  }
}

TEST_F(SlimeHubJourney, LocksAndDotsFollowTheProgressAtOnce) {
  SkipIntroduction();
  Enter();
  game.Picture("SlimeHubLocked");
  Press("ModuleGrid/BtnTrial");
  EXPECT_EQ(Toast(), "通关大地图冒险后解锁考验");
  Press("BtnShowdown");
  EXPECT_EQ(Toast(), "通关全部6项考验（任意难度）后解锁决战");
  EXPECT_TRUE(game.Find("BtnTrial/ImgLock") && game.Find("BtnShowdown/ImgLock"));
  EXPECT_FLOAT_EQ(game.Find("BtnShowdown/ImgFace")->Get<Image>()->GetColor().r, 0.45f);
  EXPECT_FALSE(HasDot("ModuleGrid/BtnTrial") || HasDot("BtnShowdown") || HasDot("BtnReward"));

  // The progress changes while the hub is open. Locks and dots must follow without the panel being
  // reopened.
  ClearTrials(0);
  game.Run(2);
  game.Picture("SlimeHub");
  EXPECT_FALSE(game.Find("BtnTrial/ImgLock") || game.Find("BtnShowdown/ImgLock"));
  EXPECT_TRUE(HasDot("BtnReward"));
  for (const auto& [module, panel] :
       {std::pair{"ModuleGrid/BtnTrial", "PnlSlimeTrial"}, {"BtnShowdown", "PnlSlimeShowdown"}}) {
    EXPECT_TRUE(HasDot(module));
    Press(module);
    Press(std::string(panel) + "/TitleBar/BtnClose");
    // Opening a module once is enough to clear its dot, whether or not a challenge was taken.
    EXPECT_FALSE(HasDot(module));
  }
}

TEST_F(SlimeHubJourney, RosterAndEnhancementsOpenOverTheHub) {
  SkipIntroduction();
  Enter();
  Press("ModuleGrid/BtnCharacter");
  Press("PnlSlimeCharacter/BtnClose");
  Press("BtnEnhance");
  Press("PnlSlimeEnhance/TitleBar/BtnClose");
  Press("PnlActivitySlime/BtnClose");
}

TEST_F(SlimeHubJourney, TheChosenSkillsFormationAndEnhancementsGoIntoTheNextRun) {
  SkipIntroduction();
  Data().UnlockSkill("MouseBite");
  Data().AddPoints(50);
  // The height of a map before the upgrade, to compare with the run's map at the end.
  const int rows = Slimes::GenerateMap().height;
  Enter();
  Press("ModuleGrid/BtnCharacter");
  Press("BtnRight");
  Press("Slot3/BtnSkill");
  game.Press(game.Find("PickerRoot/Window/ScrollView/Content")->Child(0));
  Press("PnlSlimeCharacter/BtnClose");
  Press("BtnEnhance");
  game.Press(game.Find("RowContainer")->Child(int(SlimeEnhanceType::MapSize))->Find("BtnUpgrade"));
  Press("PnlSlimeEnhance/TitleBar/BtnClose");

  Press("BtnAdventure");
  // Finds a slime in the roster by the key of its guide target, which contains its id, so the test
  // does not depend on the order of the cells.
  const auto tapSlime = [&](const std::string& id) {
    for (GuideTarget* cell : game.Find("PnlFormation")->GetAllBelow<GuideTarget>())
      if (cell->Key() == "Roster_" + id) game.Press(&cell->GetNode());
  };
  // A tap on a slime that is in the team takes it out. Removing the whole front row must keep the
  // formation from being confirmed.
  for (const std::string& id : Slimes::FirstRunFrontIds()) tapSlime(id);
  Press("BtnConfirm");
  EXPECT_EQ(Toast(), "前排不能没有角色");
  tapSlime("BlackSlime");
  Press("Slots/Slot2");
  tapSlime("RedSlime");
  // BlackSlime was tapped first and RedSlime second. Moving between the slots reverses them, and
  // the front row read after the start must be RedSlime, then BlackSlime.
  Press("Slots/Slot0");
  game.Picture("SlimeFormationEdited");
  game.Press("BtnConfirm");
  game.Arrive("Explore");
  EXPECT_THAT(Data().FormationFront(), testing::ElementsAre("RedSlime", "BlackSlime"));
  EXPECT_THAT(DataManager::GetExploreData().GetSlots()[0]->SkillIds(), testing::Contains("MouseBite"));
  EXPECT_EQ(Data().CurrentRun()->Map->height, rows + 5);
}

TEST(SlimeHub, WatchingLocksAndDotsAllocatesNothing) {
  TestGame game(TestGame::Start::Empty);
  SlimeAdventureData& data = DataManager::GetSlimeAdventureData();
  MarkStoriesSeen();
  for (const AttributeKey key : kPrimaryKeys) data.SetTrialClearedTier(key, 0);
  // With the trials cleared this achievement could be claimed. Marking it as claimed leaves the
  // hub with nothing new to announce while it is measured.
  data.MarkAchievementClaimed(SlimeAchievementId::TrialAllEasy);
  SlimePanels::Hub(ActivityPhase::Active);
  // The first second lets the panel open and settle, so that its own construction is not counted.
  game.Run(1);
  for (const char* video : {"RawBgVideo", "RawIntroVideo"}) Destroy(game.Find(video));  // video players do allocate
  game.Run(1);
  // The count is read before and after one second of frames. Any allocation in the repeated checks
  // of locks and dots makes the two differ.
  const int64_t before = AllocationsOnThisThread();
  game.Run(1);
  EXPECT_EQ(AllocationsOnThisThread(), before);
}

// --- Trials and the showdown

TEST_F(SlimeHubJourney, ATrialLostOrWonEndsAtItsOwnPage) {
  SkipIntroduction();
  Data().MarkClearedAndCheckFirstTime();
  // A single Slime without bonuses is meant to lose the first fight. The tiers leave Agility with
  // its last difficulty open and Luck with none.
  Data().SetFormation({"Slime"}, {});
  Data().SetTrialClearedTier(AttributeKey::Agility, 2);
  Data().SetTrialClearedTier(AttributeKey::Luck, 3);
  Enter();
  Press("ModuleGrid/BtnTrial");
  game.Picture("SlimeTrial");
  EXPECT_EQ(game.TextOf("PnlSlimeTrial/TitleBar/TxtTitle"), "力之考验");
  EXPECT_EQ(game.TextOf("TxtStage"), "当前难度 简单 · 司仪 Lv.5");
  EXPECT_FALSE(game.Find("BtnPrev"));
  Press("BtnFormation");
  Press("PnlFormation/Window/BtnClose");

  // Five steps lead from the first of the six trials to the last, Luck, where nothing is left to
  // challenge.
  for (int i = 0; i < 5; ++i) game.Press("BtnNext");
  game.Run(0.5);
  game.Picture("SlimeTrialCleared");
  EXPECT_EQ(game.TextOf("TxtStage"), "四项难度已全部通关");
  EXPECT_EQ(game.TextOf("BtnChallenge"), "已全部通关");
  EXPECT_FALSE(game.Find("BtnNext") || game.Find("RewardGroup") || IsEnabled("BtnChallenge"));

  Press("BtnPrev");
  EXPECT_EQ(game.Find("RewardContainer")->Children().size(), 1u);
  EXPECT_THAT(game.TextOf("RewardContainer/CelLoot/TxtCount"), HasSubstr("750"));
  Fight();
  game.Picture("SlimeTrialLost");
  EXPECT_EQ(game.TextOf("PnlSlimeTrial/TitleBar/TxtTitle"), "敏之考验");
  EXPECT_EQ(game.TextOf("TxtStage"), "当前难度 硬核 · 司仪 Lv.20");

  // One more step back leads to Constitution, still untouched, where an empty formation is refused
  // before the fight that will be won.
  Press("BtnPrev");
  Data().SetFormation({}, {});
  Press("BtnChallenge");
  EXPECT_THAT(Toast(), HasSubstr("尚未编队"));
  SkipIntroduction();
  for (const AttributeKey key : kPrimaryKeys) Strengthen(key, 60);
  Fight();
  EXPECT_EQ(game.TextOf("PnlSlimeTrial/TitleBar/TxtTitle"), "韧之考验");
  EXPECT_EQ(game.TextOf("TxtStage"), "当前难度 普通 · 司仪 Lv.10");
  // The points come from the victory alone, since the lost fight paid nothing. The page now shows
  // the same trial at its next difficulty.
  EXPECT_EQ(Data().Points(), 80);
  Press("PnlSlimeTrial/TitleBar/BtnClose");
  Press("PnlActivitySlime/BtnClose");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Town));
}

TEST_F(SlimeHubJourney, TheShowdownLostOrSurvivedPaysTheDaysBestOnce) {
  SkipIntroduction();
  ClearTrials(0);
  Enter();
  Press("BtnShowdown");
  game.Picture("SlimeShowdownEmpty");
  EXPECT_EQ(game.TextOf("TxtStage"), "今日尚无挑战纪录");
  EXPECT_FALSE(IsEnabled("BtnClaim") || game.Find("RewardGroup"));

  Data().SetFormation({"Slime"}, {});
  Fight();
  EXPECT_TRUE(game.Find("PnlSlimeShowdown"));
  // Even a quick defeat earns a few points and counts as a result for the day.
  EXPECT_EQ(Data().Points(), 10);

  SkipIntroduction();
  Strengthen(AttributeKey::Constitution, 900);
  Strengthen(AttributeKey::Strength, 100);
  Fight();
  game.Run(2);
  game.Picture("SlimeShowdown");
  EXPECT_EQ(game.TextOf("TxtStage"), "今日最高评级：SSS");
  Press("BtnClaim");
  EXPECT_EQ(game.TextOf("TxtMessage"), "按今日最高评级 SSS 领取今日奖励，获得活动积分 ×1000，确定吗？");
  // Declining must not use up the day's claim, so the same question can be answered again.
  Press("BtnNo");
  Press("BtnClaim");
  game.Press("BtnYes");
  EXPECT_EQ(TakeGains().size(), 1u);
  EXPECT_EQ(Toast(), "领取成功！按今日评级SSS发放奖励");
  // The two fights paid 10 and 150 at once, and the claim added the 1000 of the best grade.
  EXPECT_EQ(Data().Points(), 10 + 150 + 1000);
  EXPECT_EQ(game.TextOf("BtnClaim"), "今日已领取");
  EXPECT_FALSE(IsEnabled("BtnClaim") || game.Find("RewardGroup"));
  // A day later the grade and the claim start afresh. One frame has to be enough for the open
  // panel to notice.
  time.Sleep(24);
  game.Frame();
  EXPECT_EQ(game.TextOf("TxtStage"), "今日尚无挑战纪录");
  EXPECT_EQ(game.TextOf("BtnClaim"), "领取今日奖励");
}

TEST_F(SlimeHubJourney, LockedPanelsShowOnlyHowToUnlockThem) {
  // The panels are opened directly, without a hub under them and with no progress made, because
  // the hub would refuse to open them.
  SlimePanels::Trial({}, std::nullopt);
  EXPECT_EQ(game.TextOf("TxtLockedTip"), "通关大地图冒险后解锁考验");
  SlimePanels::Showdown({});
  EXPECT_EQ(game.TextOf("TxtLockedTip"), "通关全部6项考验（任意难度）后解锁决战");
  EXPECT_FALSE(game.Find("ContentContainer"));
}

// --- Rewards

TEST_F(SlimeHubJourney, TheLastAchievementBringsTheRainbowSlime) {
  SkipIntroduction();
  ClearTrials(0);
  Enter();
  Press("BtnReward");
  EXPECT_EQ(TextIn(Row(1), "BtnClaim"), "未达成");
  EXPECT_EQ(PressInRow(4, "BtnClaim").size(), 1u);
  EXPECT_EQ(TextIn(Row(4), "BtnClaim"), "已领取");
  EXPECT_EQ(game.TextOf("PointsGroup"), "200");
  Row(0);
  game.Picture("SlimeAchievements");
  Row(-1);
  game.Picture("SlimeAchievementsEnd");

  // All but the first achievement are marked as claimed in the data, so the first becomes the last
  // one missing. Its claim shows three gains, the completion reward being the third.
  for (const SlimeAchievementId id : SlimeAchievementSystem::AllIds().subspan(1)) Data().MarkAchievementClaimed(id);
  const std::vector<std::string> gains = PressInRow(0, "BtnClaim");
  ASSERT_EQ(gains.size(), 3u);
  EXPECT_THAT(gains[2], HasSubstr("彩虹史莱姆"));
  Press("BtnTabShop");
  // The second row from the end now offers the skin of the slime just won.
  EXPECT_EQ(TextIn(Row(-2), "TxtName"), SlimeShopSystem::GetSkinDisplayName("RainbowSlime"));
}

TEST_F(SlimeHubJourney, ACompletionRewardThatWasMissedComesWithTheList) {
  SkipIntroduction();
  // This state has no achievement left to claim and the completion reward still outstanding.
  // Opening the list pays it, and switching tabs must not pay it again.
  for (const SlimeAchievementId id : SlimeAchievementSystem::AllIds()) Data().MarkAchievementClaimed(id);
  Enter();
  Press("BtnReward");
  EXPECT_THAT(TakeGains(), testing::ElementsAre(HasSubstr("彩虹史莱姆")));
  Press("BtnTabShop");
  Press("BtnTabAchievement");
  EXPECT_FALSE(game.Find("PnlItemGain"));
}

TEST_F(SlimeHubJourney, GoodsAreBoughtUntilTheyRunOut) {
  SkipIntroduction();
  Data().AddPoints(900);
  // With 19 of 20 bought, one purchase empties the stock. It costs 500, so 400 of the 900 points
  // remain.
  Data().AddShopPurchaseCount(SlimeShopLimitedItem::Crystal, 19);
  Enter();
  Press("BtnReward");
  Press("BtnTabShop");
  const int crystals = Player().crystal;
  EXPECT_EQ(PressInRow(0, "BtnExchange").size(), 1u);
  game.Picture("SlimeShop");
  EXPECT_EQ(Player().crystal, crystals + 100);
  EXPECT_EQ(game.TextOf("PointsGroup"), "400");
  EXPECT_EQ(TextIn(Row(0), "TxtInfo"), "×100\n剩余 0/20 次");
  EXPECT_EQ(TextIn(Row(0), "BtnExchange"), "已兑换");
  // With 400 points left, row 3 at 100 can be paid and row 4 cannot, which the colour of the price
  // has to show.
  EXPECT_NE(Row(3).Find("PriceRow/TxtPrice")->Get<Text>()->GetColor(), GameColors::Lack);
  EXPECT_EQ(Row(4).Find("PriceRow/TxtPrice")->Get<Text>()->GetColor(), GameColors::Lack);
  game.Press(Row(4).Find("BtnExchange"));
  EXPECT_EQ(Toast(), "活动积分不足");

  game.Press(Row(3).Find("BtnExchange"));
  // The popup covers the button, so the second click is raised directly. It must buy nothing: 400
  // - 100 = 300, not 200.
  Row(3).Find("BtnExchange")->Get<Button>()->Click();  // while the popup shows
  TakeGains();
  EXPECT_EQ(Data().Points(), 300);

  // Row 4 is bought twice, first the skin and then the laurel that takes over the same row.
  // Together they cost exactly these 15000, so 300 remain.
  Data().AddPoints(15000);
  Data().RecordShowdownGradeEver(0);
  PressInRow(4, "BtnExchange");
  EXPECT_TRUE(SlimeShopSystem::IsSkinUnlocked("Slime"));
  EXPECT_EQ(TextIn(Row(4), "TxtName"), "史莱姆桂冠");
  PressInRow(4, "BtnExchange");
  EXPECT_EQ(TextIn(Row(4), "BtnExchange"), "已兑换");
  EXPECT_EQ(Data().Points(), 300);
  Row(-1);
  game.Picture("SlimeShopEnd");
}

TEST_F(SlimeHubJourney, ACloneIsPickedShownAndThenAnnounced) {
  SkipIntroduction();
  Data().AddPoints(2500);
  Enter();
  Press("BtnReward");
  Press("BtnTabShop");
  // The list of slimes opens whether or not the points suffice. The price is checked on the
  // choice, so the second call gets as far as picking and returns no gains.
  const auto pick = [&] {
    PressInRow(-1, "BtnExchange");
    game.Press(game.Find("MemberList")->Child(1));
    return TakeGains();
  };
  const std::string name = Slimes::NameOf("RedSlime");
  EXPECT_THAT(pick(), testing::ElementsAre(HasSubstr(name)));
  // The message comes after the popup with the reward has been tapped away, which is why it is
  // read after pick has returned.
  EXPECT_EQ(Toast(), "分身成功！" + name + "加入了你的随从队伍！");
  EXPECT_EQ(game.TextOf("PointsGroup"), "0");
  EXPECT_THAT(pick(), testing::IsEmpty());
  EXPECT_EQ(Toast(), "活动积分不足");
}

}  // namespace
}  // namespace sixfold
