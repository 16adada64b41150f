// Choosing a level: what the wheel offers, what the panel tells about it, and the ways to leave.
#include "explore/PnlLevelSelect.h"

#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct PnlLevelSelectTest : testing::Test {
  void Open() {
    panel = static_cast<PnlLevelSelect*>(UIManager::OpenNow("PnlLevelSelect"));
    panel->Open();
    game.Run(0.6);
  }
  TestGame game{TestGame::Start::Empty};
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
  Ref<PnlLevelSelect> panel;
};

TEST_F(PnlLevelSelectTest, Looks) {
  Open();
  game.Picture("LevelSelectNew");
  panel->Close();
  for (int level = 0; level < 6; ++level) player.MarkLevelCleared(ToText(level));
  player.RecordLevelStars("3", 7);
  player.RecordLevelStars("5", 3);
  Open();
  game.Picture("LevelSelect");
}

}  // namespace
}  // namespace sixfold
