#include <gtest/gtest.h>

#include "shell/GameManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

TEST(TownTest, Opens) {
  TestGame game;
  ASSERT_TRUE(game.WaitForScene("Title"));
  GameManager::SwitchScene("Town");
  ASSERT_TRUE(game.WaitForScene("Town"));
  game.Run(2);
  game.Picture("Town");
}

}  // namespace
}  // namespace sixfold
