// From scene to scene: who takes down the loading screen and the black, also when something goes wrong on the way.
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/ui/Graphic.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/LoadingUI.h"
#include "support/Brightness.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Opens its panel after a second, or fails.
struct SlowScene : SceneBase {
  // The second of waiting gives the tests time to switch again or to look while the scene is still
  // getting ready. The active scene is read only after the wait, so it is the name at that moment
  // which decides about the failure.
  Task<> CreateSceneUI() override {
    co_await Seconds(1);
    if (World::Get().ActiveScene() == "Broken") throw std::runtime_error("this scene is broken");
    sceneUI = co_await UIManager::OpenPanel<PnlItemGain>();
  }
};

// A type of its own, so that a wait for StoryScene cannot be met by the SlowScene of the other
// scenes.
struct StoryScene : SlowScene {};

class SceneSwitchTest : public testing::Test {
 protected:
  SceneSwitchTest() {
    // Every scene is built as a single root. Only Story and Broken get a StoryScene; all others,
    // Title included, get a plain SlowScene.
    game.GetEngine().GetWorld().buildScene = [](const std::string& name, Node& top) {
      Node* root = Node::Create("Root");
      root->SetParent(&top);
      if (name == "Story" || name == "Broken")
        root->Add<StoryScene>();
      else
        root->Add<SlowScene>();
      return true;
    };
    GameManager::Instance();  // goes on to the title by itself
    game.WaitFor([] { return World::Get().ActiveScene() == "Title"; });
    // The title's panel needs one second to open, so after three each test starts with a
    // PnlItemGain on the screen.
    game.Run(3);
  }
  static bool Covered() { return UIManager::GetLoadingUI()->ActiveInTree(); }
  static std::string Scene() { return World::Get().ActiveScene(); }
  static void SwitchWithoutCover(const char* scene) {
    GameManager::SwitchScene(scene, SceneMode::Single, nullptr, false);
  }
  // Copies the frame row by row, so that the picture can still be compared after the next one has
  // been drawn.
  std::vector<uint32_t> Pixels() {
    const Bitmap& frame = game.GetEngine().LastFrame();
    std::vector<uint32_t> pixels;
    for (int y = 0; y < frame.Height(); ++y) pixels.insert(pixels.end(), frame.Row(y), frame.Row(y) + frame.Width());
    return pixels;
  }
  TestGame game{TestGame::Start::Empty};
};

TEST_F(SceneSwitchTest, TheLoadingScreenHidesTheSwitchAndIsGoneWithinSevenTenthsOfASecond) {
  ASSERT_FALSE(Covered());
  int loaded = 0;
  GameManager::SwitchScene("Town", SceneMode::Single, [&] { ++loaded; });
  const Image* cover = UIManager::GetLoadingUI()->Get<Image>();
  int frames = 0;
  // The alpha is read before the frame, since the scene changes inside Frame() and what counts is
  // what the player saw just before. The cap of 600 frames ends the loop after ten seconds if the
  // cover never goes; the limit of 0.7 s allows 42 frames.
  for (; Covered() && frames < 600; ++frames) {
    const float alphaBefore = cover->Alpha();
    const std::string before = Scene();
    game.Frame();
    if (Scene() != before) EXPECT_EQ(alphaBefore, 1) << "the scene changes in plain sight";
  }
  EXPECT_LE(frames / 60.0, 0.7);
  EXPECT_EQ(Scene(), "Town");
  EXPECT_EQ(loaded, 1);
  EXPECT_TRUE(GameManager::GetCurScene<SlowScene>());
}

TEST_F(SceneSwitchTest, TheBrightSceneDoesNotFlashWhenADarkPanelLeadsToAnother) {
  // This bright image hangs on the main canvas and not under a scene's root, so it is there in
  // both passes and shows through as soon as nothing dark lies over it.
  Node* scenery = Node::Create("Scenery", UIManager::CanvasOf(CanvasEnum::Main));
  scenery->Stretch();
  scenery->Add<Image>();
  game.GetEngine().SetDrawing(true);
  for (const bool showsLoading : {true, false}) {
    SCOPED_TRACE(showsLoading);
    // Longer than the second a scene needs for its panel, so FetchPanel below has one to close in
    // each pass.
    game.Run(1.5);
    const std::string before = Scene();
    double last = Brightness(game.GetEngine().LastFrame());
    UIManager::FetchPanel<PnlItemGain>()->Close();
    GameManager::SwitchScene(showsLoading ? "Town" : "Battle", SceneMode::Single, nullptr, showsLoading);
    int frames = 0;
    // Runs up to the frame in which the scene changes and leaves that one out. Each frame is
    // compared with the one before it, so a slow drift is allowed but a jump of 2 or more is not.
    // The count of frames afterwards proves that at least one was compared.
    for (game.Frame(); Scene() == before; game.Frame(), ++frames) {
      const double now = Brightness(game.GetEngine().LastFrame());
      EXPECT_LT(now, last + 2) << "frame " << frames;
      last = now;
    }
    EXPECT_GT(frames, 0);
    EXPECT_FALSE(game.Find("HeldPicture"));
  }
}

TEST_F(SceneSwitchTest, TheLastPictureStaysWhereItWasInAWindowOfAnyShape) {
  Image* scenery = Node::Create("Scenery", UIManager::CanvasOf(CanvasEnum::Top))->Add<Image>();
  scenery->GetNode().Stretch();
  scenery->SetSprite("Assets/Sprites/Background/Bg_Town.png");
  game.GetEngine().SetDrawing(true);
  for (const auto& [width, height] : {std::pair(504, 1120), {488, 1033}, {400, 1000}, {1080, 2340}, {900, 700}}) {
    game.GetEngine().GetWindow().Resize(width, height);
    // One frame is drawn in the new window size before the pixels are taken; otherwise the
    // comparison would be with a picture of the old shape.
    game.Frame();
    const std::vector<uint32_t> last = Pixels();
    SwitchWithoutCover("Town");
    game.Frame();
    // The held picture must exist at this point, or equal pixels could simply mean that the old
    // scene was still being drawn.
    ASSERT_TRUE(game.Find("HeldPicture"));
    EXPECT_TRUE(Pixels() == last) << width << " x " << height;
    game.Run(0.5);
  }
}

TEST_F(SceneSwitchTest, TheNewestSwitchTakesTheCoverDown) {
  int first = 0, second = 0;
  GameManager::SwitchScene("Town", SceneMode::Single, [&] { ++first; });
  // The second switch starts 0.35 s into the first. At 0.7 s the first would have uncovered the
  // screen by itself, but the cover now belongs to the second and has to stay, although Town has
  // become the active scene meanwhile.
  game.Run(0.35);
  GameManager::SwitchScene("Explore", SceneMode::Single, [&] { ++second; });
  game.Run(0.35);  // the first one's loop would be over
  EXPECT_TRUE(Covered());
  EXPECT_EQ(Scene(), "Town") << "nothing holds it back any more";
  game.Run(1.5);
  EXPECT_EQ(Scene(), "Explore");
  EXPECT_FALSE(Covered());
  // Exactly one of the two callbacks runs, however the switches overlap; the sum leaves open
  // which.
  EXPECT_EQ(first + second, 1);

  GameManager::SwitchScene("Town");
  game.Run(0.2);
  // The covered switch is only 0.2 s old here. The newer one shows no loading screen itself but
  // still has to take down the one it finds.
  SwitchWithoutCover("Battle");
  game.Run(1);
  EXPECT_EQ(Scene(), "Battle");
  EXPECT_FALSE(Covered()) << "also one that shows none";
}

TEST_F(SceneSwitchTest, TheBlackGoesWhenTheSceneIsReadyOrBroken) {
  for (const char* scene : {"Story", "Broken"}) {
    SCOPED_TRACE(scene);
    UIManager::FadeToBlack(0.5f);
    // The fade takes 0.5 s, so the black is complete before the switch begins.
    game.Run(0.6);
    ASSERT_TRUE(game.Find("ImgBlackFade"));
    SwitchWithoutCover(scene);
    UIManager::FadeFromBlackWhenSceneReady<StoryScene>();
    // The scene needs one second to get ready or to fail. At 0.9 s the black must still be there,
    // at 1.6 s it must be gone, and in both cases alike, or a broken scene would leave the player
    // in the dark.
    game.Run(0.9);
    EXPECT_TRUE(game.Find("ImgBlackFade"));
    game.Run(0.7);
    EXPECT_FALSE(game.Find("ImgBlackFade"));
    // Town has no StoryScene, so the next pass cannot take the one of this pass for its own.
    SwitchWithoutCover("Town");
    game.Run(0.1);
  }
  game.ExpectError("this scene is broken");
}

TEST_F(SceneSwitchTest, APanelThatOpensTooLateIsClosed) {
  SwitchWithoutCover("Town");
  game.Run(0.5);
  SwitchWithoutCover("Battle");
  // Town's panel is due at 1 s and Battle's at 1.5 s, counted from the first switch. At 1.3 s only
  // Town's could be there, and it must not be, as its scene is gone; at 1.8 s the one found is
  // Battle's.
  game.Run(0.8);  // the first root's panel would be there
  EXPECT_FALSE(UIManager::FetchPanel<PnlItemGain>());
  game.Run(0.5);
  EXPECT_TRUE(UIManager::FetchPanel<PnlItemGain>());
}

TEST_F(SceneSwitchTest, AToastStaysWhereItIsWhenTheNextScenesPanelOpens) {
  UIManager::TellMe("提示");
  const float y = UIManager::ShowingToast()->AnchoredPosition().y;
  GameManager::SwitchScene("Battle");
  // Two seconds include the opening of Battle's panel after one. The toast on show keeps its
  // height, and only the next message takes the place that suits the new panel.
  game.Run(2);
  ASSERT_TRUE(UIManager::FetchPanel<PnlItemGain>());
  EXPECT_EQ(UIManager::ShowingToast()->AnchoredPosition().y, y);
  UIManager::TellMe("战斗中的提示");
  EXPECT_NE(UIManager::ShowingToast()->AnchoredPosition().y, y);
}

TEST_F(SceneSwitchTest, TheLoadingScreenCoversDialogsButNotToasts) {
  // The hit test names the front node at a point, so the loading screen being hit means that it
  // lies over the dialog there.
  const auto isCovered = [&] { return game.GetEngine().Pointers().HitTest({0, 700}) == game.Find("ImgLoading"); };
  RecCommon::Confirm("先打开的", nullptr);
  UIManager::TellMe("提示");
  GameManager::SwitchScene("Town");
  game.Frame();
  EXPECT_TRUE(isCovered());
  // A dialog opened after the loading screen must go behind it as well, so the order cannot simply
  // follow the time of opening.
  RecCommon::Confirm("后打开的", nullptr);
  game.Frame();
  EXPECT_TRUE(isCovered());
  EXPECT_GT(game.Find("Toast")->SiblingIndex(), game.Find("ImgLoading")->SiblingIndex());
}

TEST_F(SceneSwitchTest, TheBlackFadesInFrontOfWhatOpenedMeanwhile) {
  UIManager::FadeToBlack(0.1f);
  game.Run(0.2);
  RecCommon::Confirm("黑屏时打开的", nullptr);
  UIManager::FadeFromBlack(1);
  // The fade back lasts a second, so after one frame the black is still there and must be in front
  // of the dialog that opened while the screen was dark.
  game.Frame();
  EXPECT_EQ(game.GetEngine().Pointers().HitTest({0, 0}), game.Find("ImgBlackFade"));
}

}  // namespace
}  // namespace sixfold
