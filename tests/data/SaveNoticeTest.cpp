// What the player hears of a save that cannot be read, in the whole game.
#include <gtest/gtest.h>

#include "data/SaveFile.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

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
