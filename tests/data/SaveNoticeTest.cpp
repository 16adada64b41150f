// What the player hears of a save that cannot be read, in the whole game.
#include <gtest/gtest.h>

#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/TemporaryData.h"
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

TEST(SaveNotice, StandsOnTheTitleAndTheGameGoesOn) {
  const std::filesystem::path before = Paths::Data();
  Paths::UseData(before / "notice");
  Files::WriteSynced(SaveFile::Main(), AsBytes("no save at all"));
  {
    TestGame game;
    game.ExpectError("读档失败");
    ASSERT_TRUE(game.WaitForScene("Title"));
    ASSERT_TRUE(game.WaitFor([&] { return game.Find("BtnYes"); }));
    game.Run(1);
    game.Picture("SaveNotice");
    EXPECT_TRUE(game.Press("BtnYes"));
    game.Run(1);
    EXPECT_TRUE(game.Press("BtnStart"));
    EXPECT_TRUE(game.WaitForScene("Town"));
    EXPECT_FALSE(game.Find("BtnYes")) << "told once, though the title loads twice";
  }
  Paths::UseData(before);
}

}  // namespace
}  // namespace sixfold
