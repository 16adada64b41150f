// What the player hears of a save that cannot be read, in the whole game.
#include <gmock/gmock.h>

#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/LoadingUI.h"
#include "soulgem/screens/PnlSoulGem.h"
#include "support/CrashDisk.h"
#include "support/Gems.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// The new game begins with the prologue, and the way to the cloud's copy is on the title.
TEST(SaveNotice, AMissingSaveOfABoundDeviceIsToldOverThePrologue) {
  Preferences::SetInt("CloudSave_Enabled", 1);
  TestGame game(TestGame::Start::Launched, TestGame::Tutorial::Pending);
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("PnlPrologue") && game.Find("BtnYes"); }));
  game.Run(1);
  game.Picture("SaveNoticeCloud");
  EXPECT_TRUE(game.Press("BtnYes"));
  game.Run(1);
  EXPECT_FALSE(game.Find("BtnYes"));
}

// As after a run as another user, or when the save is a link to itself.
TEST(SaveNotice, TheTitleHasItsButtonsWhenTheFolderCannotBeUsed) {
  for (const bool locked : {false, true}) {
    const TemporaryData data;
    if (locked) std::filesystem::create_directory(data.folder / "lock");
    std::filesystem::create_symlink("save.json", data.folder / "save.json");
    TestGame game;
    game.ExpectError("读档失败");
    game.AllowUnsaved("");
    ASSERT_TRUE(game.WaitForScene("Title"));
    ASSERT_TRUE(game.WaitFor([&] { return game.Find("BtnYes"); }));
    game.Run(1);
    game.Picture(locked ? "SaveNoticeLocked" : "SaveNoticeDisk");
    EXPECT_TRUE(game.Press("BtnYes"));
    game.Run(1);
    EXPECT_TRUE(game.Press("BtnStart"));
    EXPECT_TRUE(game.WaitForScene("Town"));
    EXPECT_EQ(SaveManager::MayWrite(), !locked);
  }
}

// The way out that the notice names must lead out: the game is saved as soon as the gems are gone.
TEST(SaveNotice, AFullSaveNamesTheSoulGemsAndTheirCleanup) {
  TestGame game(TestGame::Start::Empty);
  game.ExpectError("存档失败");
  DataManager::InitData();
  TestGame::MarkTutorialDone();
  Player().SetLordSelected(std::string(SaveCrypto::kMaxText - 20'000, 'x'));
  Player().highestClearedLevel = 30;  // the panel can fuse and clean up
  GiveGems(200);
  SaveManager::MarkDirty("Town");
  game.Run(0.3);
  game.Picture("SaveNoticeFull");
  EXPECT_THAT(game.TextOf("TxtMessage"), testing::HasSubstr("魂晶界面的「融合」中\n用「一键清理」"));
  EXPECT_FALSE(SaveManager::HasSave());

  EXPECT_TRUE(game.Press("BtnYes"));
  static_cast<PnlSoulGem*>(UIManager::OpenNow("PnlSoulGem"))->Open(Player().servants[0]->uid, 0);
  for (const char* button : {"BtnTabFuse", "BtnFuseCleanup", "BtnCleanup", "BtnYes"}) {
    game.Run(0.4);
    EXPECT_TRUE(game.Press(button)) << button;
  }
  game.Frame();
  DataManager::InitData();
  EXPECT_TRUE(SaveManager::Load());
  EXPECT_EQ(Player().LordSelectedCharacterId().size(), SaveCrypto::kMaxText - 20'000);
}

TEST(SaveNotice, OfAFailureIsNotShownOnceTheSaveHasWorked) {
  TestGame game(TestGame::Start::Empty);
  game.ExpectError("存档失败");
  CrashDisk disk;
  const StandIn<FileSystem> in(disk);
  for (const bool worksInTheEnd : {true, false}) {
    UIManager::ShowLoading();
    disk.Arm(CrashDisk::Trouble::Halts, 0);
    SaveManager::MarkDirty("Town");
    game.Frame();
    if (worksInTheEnd) disk.Arm(CrashDisk::Trouble::None, 0);
    SaveManager::MarkDirty("Town");
    game.Run(1);
    EXPECT_FALSE(game.Find("BtnYes"));
    UIManager::GetLoadingUI()->StartFadeOut();
    game.Run(1);
    EXPECT_EQ(bool(game.Find("BtnYes")), !worksInTheEnd);
  }
}

// It comes up at any time, also while the player taps where something else is about to appear.
TEST(SaveNotice, IsNotTappedAwayUnread) {
  TestGame game(TestGame::Start::Empty);
  game.ExpectError("存档失败");
  RecCommon::ConfirmSingle("the same dialog");
  game.Run(1);
  const Vec2 whereYesWillBe = Screen::Bounds(*game.Find("BtnYes")).Center();
  EXPECT_TRUE(game.Press("BtnYes"));
  game.Run(1);

  game.Tap({0, 900});
  const auto tap = [&] { game.Tap(whereYesWillBe), game.Run(0.2); };
  tap();
  Player().SetLordSelected(std::string(SaveCrypto::kMaxText, 'x'));
  SaveManager::MarkDirty("Town");
  for (int taps = 0; taps < 3; ++taps) tap();
  EXPECT_TRUE(game.Find("BtnYes"));
  game.Run(0.3);
  tap();
  EXPECT_FALSE(game.Find("BtnYes"));
}

// The mask would lie over its button, and the dialog over the button that the guide asks for.
TEST(SaveNotice, WaitsForTheEndOfAGuide) {
  TestGame game(TestGame::Start::Launched, TestGame::Tutorial::Pending);
  game.AllowUnsaved("player.completedGuides");
  game.ExpectError("存档失败");
  Player().MarkPrologueSeen(CrystalChoice::Light);
  Player().MarkPrologueTrialDone();
  Player().MarkPrologueAwakeningDone();
  CrashDisk disk;
  const StandIn<FileSystem> in(disk);
  game.StartFromTitle();
  ASSERT_TRUE(game.TapThroughBubble());
  game.Run(1);
  disk.Arm(CrashDisk::Trouble::Halts, 0);
  SaveManager::MarkDirty();
  game.Run(1);
  EXPECT_FALSE(game.Find("BtnYes"));
  game.Press("BtnSkip");
  game.Run(1);
  EXPECT_TRUE(game.Press("BtnYes"));
}

TEST(SaveNotice, StandsOnTheTitleAndTheGameGoesOn) {
  const std::filesystem::path before = Paths::Data();
  Paths::UseData(before / "notice");
  Files::WriteSynced(SaveFile::Main(), AsBytes("no save at all"));
  Preferences::SetInt("CloudSave_Enabled", 1);  // and there is no code: a toast has to wait for the dialog
  {
    TestGame game;
    game.ExpectError("读档失败");
    ASSERT_TRUE(game.WaitForScene("Title"));
    ASSERT_TRUE(game.WaitFor([&] { return game.Find("BtnYes"); }));
    game.Run(1);
    game.Picture("SaveNotice");
    EXPECT_EQ(game.TextOf("TxtTellMe"), "");
    EXPECT_TRUE(game.Press("BtnYes"));
    game.Run(1);
    EXPECT_THAT(game.TextOf("TxtTellMe"), testing::StartsWith("云存档已停止备份"));
    EXPECT_TRUE(game.Press("BtnStart"));
    EXPECT_TRUE(game.WaitForScene("Town"));
    EXPECT_FALSE(game.Find("BtnYes")) << "told once, though the title loads twice";
  }
  Paths::UseData(before);
}

}  // namespace
}  // namespace sixfold
