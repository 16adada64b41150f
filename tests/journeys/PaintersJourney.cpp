// The graphics chip's painter against the processor's, on real screens. The window is on a virtual display (Xvfb), and
// Mesa stands in for the chip.
#include <SDL.h>
#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "engine/core/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Renderer.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"
#include "support/VirtualDisplay.h"

namespace sixfold {
namespace {

// What the display really shows in the game's window.
Bitmap Screenshot(const std::filesystem::path& folder) {
  SDL_Window* window = nullptr;
  // SDL gives null for an id it does not know, so the first id that answers is taken as the game's
  // window.
  for (Uint32 id = 1; !window && id < 1000; ++id) window = SDL_GetWindowFromID(id);
  SDL_Rect area;
  SDL_GetWindowPosition(window, &area.x, &area.y);
  SDL_GetWindowSize(window, &area.w, &area.h);
  const std::string file = folder / "screen.png";
  // The shell started below fills in $DISPLAY, and the offset behind it cuts out the window: for
  // one of 540x960 at 10,20 the input is $DISPLAY+10,20 with a size of 540x960.
  const std::string command =
      Format("ffmpeg -v error -y -f x11grab -draw_mouse 0 -video_size {0}x{1} -i $DISPLAY+{2},{3} -frames:v 1 '{4}'",
             area.w, area.h, area.x, area.y, file);
  // On failure the bitmap is empty, which the comparison refuses at its first line, so a missing
  // ffmpeg fails the test instead of passing for a picture.
  return std::system(command.c_str()) == 0 ? Bitmap::Load(file) : Bitmap();
}

class PaintersJourney : public testing::Test {
 protected:
  void Arrive(const std::string& scene) {
    ASSERT_TRUE(game.Arrive(scene));
    game.Run(1);
  }

  void ExpectTheSamePicture(const std::string& name) {
    // Twice, so that what has jumped to its place is at rest for both painters.
    game.GetEngine().DrawNow();
    ExpectTheProcessorsPicture(game.GetEngine().DrawNow(), name);
  }

  void ExpectTheProcessorsPicture(const Bitmap& chip, const std::string& name) {
    ASSERT_FALSE(chip.Empty());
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
        // Only the three lowest bytes are compared, and the worst of them counts for the pixel:
        // 0x102030 against 0x10284F differs by 0, 8 and 31, so the sum grows by 31 and the pixel
        // is not yet counted as far off.
        for (const int shift : {0, 8, 16})
          most = std::max(most, std::abs(int(chip.Row(y)[x] >> shift & 255) - int(processor.Row(y)[x] >> shift & 255)));
        sum += most, far += most > 32;
      }
    const double pixels = chip.Width() * chip.Height();
    // The mean catches a slight shift of everything, the share catches a small thing that is
    // wholly wrong: of a million pixels, fewer than 1000 may be more than 32 off.
    EXPECT_LT(double(sum) / pixels, 2.5) << name << ": mean difference, of 255";
    EXPECT_LT(double(far) / pixels, 0.001) << name << ": share of pixels that differ visibly";
    if (const char* folder = std::getenv("SIXFOLD_PICTURES")) {
      chip.SavePng(Format("{0}/Painter{1}Gpu.png", folder, name));
      processor.SavePng(Format("{0}/Painter{1}Cpu.png", folder, name));
    }
  }

  // Built from top to bottom and destroyed in reverse: the display has to be there before the game
  // opens its window, and must outlast it.
  TemporaryData data;
  VirtualDisplay display;
  TestGame game{WindowOptions{.painter = PainterChoice::Gpu}};
};

TEST_F(PaintersJourney, BothPaintTheSameScreens) {
  // Without a device the processor would be compared with itself, and the test would pass for
  // nothing.
  ASSERT_TRUE(game.GetEngine().GetWindow().Device());
  Arrive("Title");
  ExpectTheSamePicture("Title");

  game.Press("BtnStart");
  Arrive("Town");
  const RawImage& video = *game.Find("RawBgVideo")->Get<RawImage>();
  ASSERT_TRUE(game.WaitForOthers([&] { return game.Frame(), video.Alpha() == 1; }));
  ExpectTheSamePicture("Town");
  game.GetEngine().SetDrawing(true);
  game.Frame();
  ExpectTheProcessorsPicture(game.GetEngine().GetWindow().CopyShownCanvas(), "HeldTown");
  game.GetEngine().SetDrawing(false);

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

  // With this event SDL says that the device was reset and its textures are gone. The next frame
  // is lost, and the picture after it must be whole again.
  SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
  SDL_PushEvent(&lost);
  game.Frame();
  EXPECT_FALSE(game.GetEngine().GetWindow().ShowsLastFrame());
  ExpectTheSamePicture("AfterTheLoss");
  game.AllowUnsaved("");
}

TEST_F(PaintersJourney, TheProcessorTakesOverFromAChipThatKeepsFailing) {
  Arrive("Title");
  Window& window = game.GetEngine().GetWindow();
  ASSERT_TRUE(window.Device());
  game.GetEngine().SetDrawing(true);

  // No chip has textures as wide as this video, so every frame that shows it fails.
  constexpr int kWidth = 40000;
  // All three planes point into this one block, so it has the size of the largest: 40000 bytes a
  // row, 2 rows. The picture gets the shared pointer too, so that the bytes can outlive this
  // function's own hold on them.
  const auto planes = std::make_shared<std::vector<uint8_t>>(2 * kWidth, 128);
  const uint8_t* grey = planes->data();
  const auto texture = Texture::Dynamic({200, 200});
  texture->SetPicture(VideoPicture{grey, grey, grey, kWidth, kWidth / 2, kWidth, 2, false, true, planes});
  Node* obstacle = Node::Create("Obstacle", UIManager::CanvasOf(CanvasEnum::Top));
  obstacle->SetSize({200, 200});
  obstacle->Add<RawImage>()->SetTexture(texture);

  for (int mishap = 0; mishap < 4; ++mishap) {  // single failures cost a frame each, and do not add up
    obstacle->SetActive(true);
    game.Frame();
    EXPECT_FALSE(window.ShowsLastFrame());
    obstacle->SetActive(false);
    game.Frame();
    EXPECT_TRUE(window.ShowsLastFrame());
  }
  ASSERT_TRUE(window.Device());
  ExpectTheSamePicture("AfterAMishap");

  obstacle->SetActive(true);
  // About six frames fail in a row here, with no good one between them, and that is what makes the
  // window give up its device.
  game.Run(0.1);
  EXPECT_FALSE(window.Device());
  EXPECT_TRUE(Log::Has("the processor paints from now on", LogLevel::Warning));
  Destroy(obstacle);
  game.Press("BtnStart");
  Arrive("Town");
  // Taken from the display itself, as DrawNow would not prove that the processor's picture reaches
  // the window.
  ExpectTheProcessorsPicture(Screenshot(data.folder), "TakenOver");
}

// SDL's own software renderer starts, but lacks what the chip's painter needs.
struct UselessRenderer {
  // The override priority wins over a driver named in the environment. SDL reads the hint when a
  // renderer is created, so it must be set before the window opens.
  UselessRenderer() { SDL_SetHintWithPriority(SDL_HINT_RENDER_DRIVER, "software", SDL_HINT_OVERRIDE); }
  ~UselessRenderer() { SDL_ResetHint(SDL_HINT_RENDER_DRIVER); }
};
// The base with the hint comes first, so it is constructed before the game inside PaintersJourney
// and destroyed after it; swapped, the window would open with the usual driver.
class UselessChipJourney : UselessRenderer, public PaintersJourney {};

TEST_F(UselessChipJourney, TheProcessorPaintsFromTheStart) {
  EXPECT_FALSE(game.GetEngine().GetWindow().Device());
  EXPECT_TRUE(Log::Has("The graphics chip cannot be used", LogLevel::Warning));
  game.GetEngine().SetDrawing(true);
  Arrive("Title");
  ExpectTheProcessorsPicture(Screenshot(data.folder), "NeverStarted");
  ExpectTheProcessorsPicture(game.GetEngine().GetWindow().CopyShownCanvas(), "NeverStartedHeld");
}

TEST(DefaultPainter, IsTheProcessorAlsoWhereOpenGlWorks) {
  const VirtualDisplay display;
  EXPECT_FALSE(Window({}).Device());
}

}  // namespace
}  // namespace sixfold
