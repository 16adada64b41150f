// What is not painted again, because it has not changed.
#include <gtest/gtest.h>

#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

namespace sixfold {
namespace {

constexpr int kSide = 200;
// Scales 200 units to the 160 pixels of the targets and turns y over.
constexpr Transform2D kToPixels{0.8f, 0, 0, -0.8f, 0, 160};

// Grey, with one bright pixel.
VideoPicture SpotAt(int x, int y) {
  // The first kSide · kSide bytes are brightness, the rest colour. 128 is neutral there, so both
  // colour planes can be the same bytes. The picture takes the pointer along to keep them alive.
  const auto planes = std::make_shared<std::vector<uint8_t>>(kSide * kSide * 2, 128);
  (*planes)[size_t(y * kSide + x)] = 235;
  const uint8_t* chroma = planes->data() + kSide * kSide;
  return {planes->data(), chroma, chroma, kSide, kSide / 2, kSide, kSide, false, true, planes};
}

// Returns what End(true) reports: whether the frame was painted or skipped as equal to the one
// before.
bool Draw(Painter& painter, Bitmap& target, const Texture& texture, float x = 0) {
  painter.Begin(target, kToPixels);
  painter.Clear(kBlack);
  painter.DrawTexture(texture, {}, {x, 0, kSide, kSide});
  return painter.End(true);
}

TEST(Repaint, AFrameIsSkippedUntilSomethingMovesOrAPictureChanges) {
  Painter painter;
  Bitmap target(160, 160);
  const auto video = Texture::Dynamic({kSide, kSide});
  video->SetPicture(SpotAt(1, 1));
  EXPECT_TRUE(Draw(painter, target, *video));
  EXPECT_FALSE(Draw(painter, target, *video));
  EXPECT_TRUE(Draw(painter, target, *video, 5));
  video->SetPicture(SpotAt(2, 2));
  EXPECT_TRUE(Draw(painter, target, *video, 5));
  EXPECT_FALSE(Draw(painter, target, *video, 5));
}

TEST(Repaint, AVideoThatChangesInOnePixelEqualsAFreshOne) {
  Painter painter;
  Bitmap running(160, 160), fresh(160, 160);
  const auto video = Texture::Dynamic({kSide, kSide});
  // The spot runs along a diagonal. In the running target the old spot must vanish as the new one
  // appears, while the fresh texture has no earlier picture to leave traces.
  for (int at = 0; at < kSide; ++at) {  // across every border between tiles
    video->SetPicture(SpotAt(at, kSide - 1 - at));
    Draw(painter, running, *video);
    const auto once = Texture::Dynamic({kSide, kSide});
    once->SetPicture(SpotAt(at, kSide - 1 - at));
    Draw(painter, fresh, *once);
    ASSERT_TRUE(std::equal(running.Row(0), running.Row(160), fresh.Row(0))) << at;
  }
}

}  // namespace
}  // namespace sixfold
