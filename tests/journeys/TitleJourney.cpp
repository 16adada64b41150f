/*
 * Follows the title screen from loading into the game and back, and checks what its buttons do.
 * Sounds go to a recorder in place of the device, and each Take() yields what was heard since the
 * last one. Most tests wait for the scene and then for the loading picture to vanish before they
 * press anything.
 */
#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/Settings.h"
#include "engine/ui/Graphic.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlTitle.h"
#include "support/Allocations.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class TitleJourney : public testing::Test {
 protected:
  bool Loading() { return game.Find("ImgLoading") != nullptr; }
  HeardSounds heard;
  // Stands between the other two on purpose: it needs the recorder, and it has to be in place
  // before the game makes its first sound.
  StandIn<SoundOutput> device{heard};
  TestGame game;
};

TEST_F(TitleJourney, FromTheStartIntoTheTown) {
  game.Run(0.3);
  game.Picture("Loading");
  ASSERT_TRUE(game.WaitForScene("Title"));
  EXPECT_EQ(heard.Take(), "Title") << "its music";
  ASSERT_TRUE(game.WaitFor([&] { return !Loading(); }));
  game.Picture("Title");

  game.Press("BtnStart");
  EXPECT_EQ(heard.Take(), "Click");
  EXPECT_FALSE(UIManager::FetchPanel<PnlTitle>());
  game.Run(0.05);
  game.Picture("TitleLeaving");
  ASSERT_TRUE(game.WaitForScene("Town"));
  ASSERT_TRUE(game.WaitFor([&] { return !Loading(); }));

  // Title comes last, so the round also proves that its panel opens a second time.
  for (const char* scene : {"Explore", "Battle", "Town", "Title"}) {
    GameManager::SwitchScene(scene);
    ASSERT_TRUE(game.WaitForScene(scene)) << scene;
    EXPECT_TRUE(game.WaitFor([&] { return !Loading(); })) << scene;
    game.Picture(scene);
  }
  EXPECT_TRUE(game.Find("PnlTitle"));
}

TEST_F(TitleJourney, GoesOnWhereTheSaveWasMade) {
  ASSERT_TRUE(game.WaitForScene("Title"));
  DataManager::GetPlayerData().AddGold(77);
  // Names the scene to go on in. The frame after it lets the save happen, before the gold changes
  // again.
  SaveManager::MarkDirty("Explore");
  game.Frame();
  DataManager::GetPlayerData().AddGold(5);  // never saved
  ASSERT_TRUE(game.WaitFor([&] { return !Loading(); }));
  game.Press("BtnStart");
  ASSERT_TRUE(game.WaitForScene("Explore"));
  // Compares the last two digits only, as the player starts with some gold: 77 means the saved
  // state was loaded, 82 would be the unsaved one.
  EXPECT_EQ(DataManager::GetPlayerData().Gold() % 100, 77);
}

TEST_F(TitleJourney, WaitsForTheScene) {
  ASSERT_TRUE(game.WaitFor([] { return UIManager::FetchPanel<PnlTitle>(); }));
  SceneBase* title = GameManager::GetCurScene();
  // Without a current scene both clicks have to be ignored, leaving the panel open. Once the scene
  // is back, the same click works.
  GameManager::SetCurScene(nullptr);  // as long as it has not finished its start
  UIManager::FetchPanel<PnlTitle>()->OnBtnStartClick();
  UIManager::FetchPanel<PnlTitle>()->OnBtnCloudSaveClick();
  EXPECT_TRUE(UIManager::FetchPanel<PnlTitle>());
  GameManager::SetCurScene(title);
  UIManager::FetchPanel<PnlTitle>()->OnBtnStartClick();
  EXPECT_TRUE(game.WaitForScene("Town"));
}

TEST_F(TitleJourney, AQuietScreenTakesNoMemory) {
  ASSERT_TRUE(game.WaitForScene("Title"));
  ASSERT_TRUE(game.WaitFor([&] { return !Loading(); }));
  // Lets everything that follows the loading settle, so that the second measured holds nothing but
  // idle frames.
  game.Run(3);
  const int64_t before = Allocations();
  game.Run(1);
  EXPECT_EQ(Allocations() - before, 0);
}

TEST_F(TitleJourney, FeedbackCopiesTheNumbers) {
  Settings::Set("contact.feedback", "12345");
  Settings::Set("contact.group", "67890");
  ASSERT_TRUE(game.WaitForScene("Title"));
  ASSERT_TRUE(game.WaitFor([&] { return !Loading(); }));
  // Discards the title music, so that only the click is left to compare.
  heard.Take();
  game.Press("BtnFeedback");
  EXPECT_EQ(heard.Take(), "Click");
  game.Run(0.3);
  game.Picture("Feedback");
  game.Press("BtnYes");
  EXPECT_EQ(Clipboard::Text(), "12345");
  EXPECT_EQ(game.TextOf("TxtTellMe"), "客服QQ号已复制：12345");
  game.Run(0.3);
  game.Picture("FeedbackCopied");
  game.Press("BtnFeedback");
  game.Press("BtnNo");
  EXPECT_EQ(Clipboard::Text(), "67890");
  EXPECT_EQ(game.TextOf("TxtTellMe"), "群号已复制：67890");
  EXPECT_TRUE(game.Find("PnlTitle"));
  // Drops the two numbers set above, so later tests do not see them.
  Settings::Reload();
}

}  // namespace
}  // namespace sixfold
