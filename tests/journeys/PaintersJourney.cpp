// The graphics chip's painter against the processor's, on real screens. The window is on a virtual display (Xvfb), and
// Mesa stands in for the chip.
#include <SDL.h>
#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "engine/draw/Painter.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Renderer.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"
#include "support/VirtualDisplay.h"

namespace sixfold {
namespace {

class PaintersJourney : public testing::Test {
 protected:
  void Arrive(const std::string& scene) {
    ASSERT_TRUE(game.Arrive(scene));
    game.Run(1);
  }

  void ExpectTheSamePicture(const std::string& name) {
    // Twice, so that what has jumped to its place is at rest for both painters.
    game.GetEngine().DrawNow();
    const Bitmap& chip = game.GetEngine().DrawNow();
    Bitmap processor(chip.Width(), chip.Height());
    Painter painter;
    painter.Begin(processor, game.GetEngine().GetWindow().CanvasToPixels());
    painter.Clear(kBlack);
    game.GetEngine().GetRenderer().Draw(World::Get(), painter);
    painter.End();

    int64_t sum = 0, far = 0;
    for (int y = 0; y < chip.Height(); ++y)
      for (int x = 0; x < chip.Width(); ++x) {
        int most = 0;
        for (const int shift : {0, 8, 16})
          most = std::max(most, std::abs(int(chip.Row(y)[x] >> shift & 255) - int(processor.Row(y)[x] >> shift & 255)));
        sum += most, far += most > 32;
      }
    const double pixels = chip.Width() * chip.Height();
    EXPECT_LT(double(sum) / pixels, 2.5) << name << ": mean difference, of 255";
    EXPECT_LT(double(far) / pixels, 0.001) << name << ": share of pixels that differ visibly";
    if (const char* folder = std::getenv("SIXFOLD_PICTURES")) {
      chip.SavePng(Format("{0}/Painter{1}Gpu.png", folder, name));
      processor.SavePng(Format("{0}/Painter{1}Cpu.png", folder, name));
    }
  }

  TemporaryData data;
  VirtualDisplay display;
  TestGame game{WindowOptions{.painter = PainterChoice::Gpu}};
};

TEST_F(PaintersJourney, BothPaintTheSameScreens) {
  ASSERT_TRUE(game.GetEngine().GetWindow().Device());
  Arrive("Title");
  ExpectTheSamePicture("Title");

  game.Press("BtnStart");
  Arrive("Town");
  const RawImage& video = *game.Find("RawBgVideo")->Get<RawImage>();
  ASSERT_TRUE(game.WaitForOthers([&] { return game.Frame(), video.Alpha() == 1; }));
  ExpectTheSamePicture("Town");

  game.Press("BtnFormation");
  game.Run(0.5);
  ExpectTheSamePicture("Formation");
  UIManager::FetchPanel<UIBase>("PnlFormation")->Close();

  DataManager::GetExploreData().LoadLevel("1");
  GameManager::SwitchScene("Explore");
  Arrive("Explore");
  ExpectTheSamePicture("Map");
  GameManager::SwitchScene("Battle");
  Arrive("Battle");
  game.Run(2);
  ExpectTheSamePicture("Battle");

  // What no screen shows at rest: a white silhouette, turned, filled like a clock, within a turned mask.
  Node* mask = Node::Create("Mask", UIManager::CanvasOf(CanvasEnum::Top));
  mask->SetSize({700, 800});
  mask->SetRotation(20);
  mask->Add<Image>()->SetColor({0.2f, 0.4f, 0.8f, 0.7f});
  mask->Add<Mask>();
  Image* figure = Node::Create("Figure", mask)->Add<Image>();
  figure->SetSprite("Assets/Sprites/Character/Human_Monster/InternMage.png");
  figure->SetNativeSize();
  figure->SetFlatWhite(true);
  figure->SetFillFrom(FillFrom::Radial);
  figure->SetFillAmount(0.7f);
  ExpectTheSamePicture("Shapes");

  SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
  SDL_PushEvent(&lost);
  game.Frame();
  EXPECT_FALSE(game.GetEngine().GetWindow().ShowsLastFrame());
  ExpectTheSamePicture("AfterTheLoss");
  game.AllowUnsaved("");
}

TEST(DefaultPainter, OpenGlInSoftwareIsNotTakenForAChip) {
  const VirtualDisplay display;
  EXPECT_FALSE(Window({}).Device());
}

}  // namespace
}  // namespace sixfold
