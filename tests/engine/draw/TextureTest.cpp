/*
 * Checks that pictures survive saving and loading, and that textures made from them, or from
 * video, are drawn with the right pixels. Bitmaps are written into a folder that lives as long as
 * one test, then read back directly or through a texture. Drawing goes through a real Painter into
 * a bitmap, and the tests compare single pixels of it, so no display is needed. The source files
 * are given different plain colours, so that the colour drawn tells which file it came from.
 */
#include "engine/draw/Texture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"
#include "engine/draw/Painter.h"

namespace sixfold {
namespace {

// The process number in the name keeps test programs that run at the same time out of each other's
// folders. Each test gets a new fixture, so the folder is made before its body and removed with
// all its files after it.
struct TextureFiles : testing::Test {
  std::string folder = testing::TempDir() + "sixfold-textures-" + std::to_string(getpid());
  TextureFiles() { std::filesystem::create_directories(folder); }
  ~TextureFiles() override { std::filesystem::remove_all(folder); }

  // Writes a square of one colour and returns its full path, ready for Texture::FromFile. A failed
  // write is noted as a test failure, but the path is returned all the same.
  std::string Save(const std::string& name, int size, Color color) {
    Bitmap pixels(size, size);
    for (int y = 0; y < size; ++y) std::fill_n(pixels.Row(y), size, ToPixel(color));
    EXPECT_TRUE(pixels.SavePng(folder + "/" + name));
    return folder + "/" + name;
  }
};

// The colour in the middle of the picture, drawn at that scale.
uint32_t Seen(const Texture& texture, float scale = 1) {
  Bitmap target(64, 64);
  Painter painter(2);
  // Turns y upward: a point (x, y) lands at column scale * x and row 64 - scale * y, so the
  // picture stands on the lower edge of the target.
  painter.Begin(target, {scale, 0, 0, -scale, 0, 64});
  painter.Clear(kBlack);
  painter.DrawTexture(texture, {}, {0, 0, texture.Size().x, texture.Size().y});
  painter.End();
  // A 40 by 40 picture at scale 0.4 covers 16 by 16 pixels, so row 63 - 8 = 55 and column 8 are
  // read. The mask drops alpha and leaves red, green and blue as 0xRRGGBB.
  return target.Row(63 - int(texture.Size().y * scale / 2))[int(texture.Size().x * scale / 2)] & 0xFFFFFF;
}

// Large ones lie in memory of another kind, which is given back and taken again.
TEST(Bitmap, StartsTransparentWhateverItsSize) {
  // Every bitmap is filled with ones before it goes, so memory that comes back uncleared in a
  // later round or for a later size would show.
  for (int round = 0; round < 3; ++round) {
    for (const int side : {1, 300, 512, 1500}) {
      Bitmap pixels(side, side);
      for (int y = 0; y < side; ++y) {
        ASSERT_TRUE(std::all_of(pixels.Row(y), pixels.Row(y) + side, [](uint32_t p) { return p == 0; })) << side;
        std::fill_n(pixels.Row(y), side, 0xFFFFFFFF);
      }
    }
  }
}

// What the tests below need to know of a format in order to save in it and to damage its files in
// chosen places.
struct FileFormat {
  const char* extension;
  bool (Bitmap::*save)(const std::string&) const;
  size_t widthAt;  // its highest byte
  size_t mayLack;  // bytes at the end that say nothing about the picture
};
// PNG keeps the width with its highest byte first, at offset 16, and ends with an IEND chunk of 12
// bytes.
constexpr FileFormat kFormats[] = {{".png", &Bitmap::SavePng, 16, 12}, {".pixels", &Bitmap::SavePacked, 11, 0}};

// Gives neighbouring pixels different values and many degrees of transparency. Alpha is x * y
// modulo 256: row 0 and column 0 are fully transparent, and the last corner has 36 * 10 = 360,
// which wraps to 104.
Bitmap Colorful() {
  Bitmap pixels(37, 11);
  for (int y = 0; y < 11; ++y)
    for (int x = 0; x < 37; ++x)
      pixels.Row(y)[x] = ToPixel({float(x) / 37, float(y) / 11, 0.5f, float(x * y % 256) / 255});
  return pixels;
}

TEST_F(TextureFiles, EachFormatKeepsEachPixel) {
  Bitmap whole = Colorful();
  // Takes 30 of the 37 columns, so the rows lie farther apart than the picture is wide. A writer
  // that stepped by the width instead of the stride would save shifted rows.
  const Bitmap pixels = Bitmap::Over(whole.Row(0), 30, 11, whole.Stride());
  for (const FileFormat& format : kFormats) {
    SCOPED_TRACE(format.extension);
    ASSERT_TRUE((pixels.*format.save)(folder + "/a" + format.extension));
    const Bitmap read = Bitmap::Load(folder + "/a" + format.extension);
    ASSERT_EQ(read.Width(), 30);
    ASSERT_EQ(read.Height(), 11);
    for (int y = 0; y < 11; ++y) EXPECT_TRUE(std::equal(pixels.Row(y), pixels.Row(y) + 30, read.Row(y))) << y;
    // The folder "none" does not exist, and saving must say so by its result.
    EXPECT_FALSE((pixels.*format.save)(folder + "/none/a" + format.extension));
  }
}

TEST_F(TextureFiles, BrokenFilesAreEmpty) {
  const auto decode = [](std::string_view bytes) { return Bitmap::Decode(std::as_bytes(std::span(bytes))); };
  for (const FileFormat& format : kFormats) {
    SCOPED_TRACE(format.extension);
    const std::string path = folder + "/a" + format.extension;
    ASSERT_TRUE((Colorful().*format.save)(path));
    std::ifstream file(path, std::ios::binary);
    const std::string whole((std::istreambuf_iterator<char>(file)), {});
    // The undamaged file has to decode, or the empty results below would prove nothing.
    ASSERT_FALSE(decode(whole).Empty());
    // Tries every shorter beginning of the file. For PNG it stops before the length at which just
    // the closing chunk is gone, because all the pixels are there by then.
    for (size_t length = 0; length < whole.size() - format.mayLack; ++length)
      ASSERT_TRUE(decode(whole.substr(0, length)).Empty()) << length;
    // Two thousand million pixels wide, a negative width, another size, and damaged pixels.
    for (const auto [at, bits] : {std::pair<size_t, int>{format.widthAt, 0x7F},
                                  {format.widthAt, 0x80},
                                  {format.widthAt + 1, 1},
                                  {whole.size() / 2, 1}}) {
      // Flips bits in a fresh copy each time, so the damages do not add up. The width 37 has a
      // highest byte of 0: 0x7F makes it 0x7F000025, or 2130706469, and 0x80 sets the sign bit.
      std::string changed = whole;
      changed[at] = char(changed[at] ^ bits);
      EXPECT_TRUE(decode(changed).Empty()) << at;
    }
  }
  EXPECT_TRUE(decode("no picture at all").Empty());
}

TEST_F(TextureFiles, SmallPicturesComeFromTheHalfSizeFile) {
  const std::string path = Save("a.png", 40, {1, 0, 0, 1});
  Save("a@half.png", 20, {0, 0, 1, 1});
  // The size is that of the full file, whichever of the two is drawn, so layout does not depend on
  // the half file.
  EXPECT_EQ(Texture::FromFile(path)->Size(), Vec2(40, 40));
  EXPECT_EQ(Seen(*Texture::FromFile(path), 0.4f), 0x0000FFu);
  EXPECT_EQ(Seen(*Texture::FromFile(path), 0.5f), 0x0000FFu);
  EXPECT_EQ(Seen(*Texture::FromFile(path), 0.8f), 0xFF0000u);
  // One texture is kept for both draws: having shown the half file must not tie it to that file
  // when it is drawn larger.
  const auto resized = Texture::FromFile(path);  // the window grows
  EXPECT_EQ(Seen(*resized, 0.4f), 0x0000FFu);
  EXPECT_EQ(Seen(*resized, 1), 0xFF0000u);
  // With no half file beside it, the full one serves at small scales too.
  EXPECT_EQ(Seen(*Texture::FromFile(Save("alone.png", 40, {0, 1, 0, 1})), 0.4f), 0x00FF00u);
}

// Files are loaded on other threads while the frame is still being recorded.
TEST_F(TextureFiles, ManyNewPicturesAllAppearInTheirFirstFrame) {
  constexpr int kCount = 40, kSide = 16;
  // Red carries the number of the picture and blue tells the half file from the full one. The
  // largest number gives 39 * 6 = 234, which still fits into one byte.
  const auto colorOf = [](int i, bool half) { return Color::FromHex(uint32_t(i * 6 << 16 | (half ? 255 : 0))); };
  for (const int threads : {1, 4}) {
    std::vector<std::shared_ptr<Texture>> textures;
    for (int i = 0; i < kCount; ++i) {
      textures.push_back(Texture::FromFile(Save(std::to_string(i) + ".png", kSide, colorOf(i, false))));
      // Odd pictures get a half-size file, even ones have to make do with the full one.
      if (i % 2) Save(std::to_string(i) + "@half.png", kSide / 2, colorOf(i, true));
    }
    Bitmap target(kCount * kSide, 2 * kSide);
    Painter painter(threads);
    painter.Begin(target, {1, 0, 0, -1, 0, 2 * kSide});
    for (int i = 0; i < kCount; ++i) {
      // Eight pixels wide, half the full size, so the half file is wanted wherever there is one.
      painter.DrawTexture(*textures[size_t(i)], {}, {float(i * kSide), 0, kSide / 2, kSide / 2});
      // Two of three pictures are also drawn at full size above the small one. Number 1 thus needs
      // both its files in one frame, number 3 just the half file, and number 2 the full file for
      // both draws.
      if (i % 3) painter.DrawTexture(*textures[size_t(i)], {}, {float(i * kSide), kSide, kSide, kSide});
    }
    painter.End();
    for (int i = 0; i < kCount; ++i) {
      // The target is 32 rows high with y upward, so row 28 runs through the middle of the small
      // pictures and row 4 through the large ones.
      EXPECT_EQ(target.Row(2 * kSide - 4)[i * kSide + 4], ToPixel(colorOf(i, i % 2))) << i;
      // Nothing clears the target, so where no large picture was drawn the new bitmap's zeros must
      // still be there.
      EXPECT_EQ(target.Row(4)[i * kSide + 4], i % 3 ? ToPixel(colorOf(i, false)) : 0) << i;
    }
  }
}

TEST_F(TextureFiles, AMissingPictureIsReportedAndNotDrawn) {
  // The log is shared by the whole program. It is emptied first so that the count below is this
  // test's own, and emptied again at the end for the tests that follow.
  Log::Clear();
  Log::SetQuiet(true);
  // The size given here stands in for the one the file cannot supply; Seen() works out from it
  // which pixel to read.
  const auto missing = Texture::FromFile(folder + "/none.png", {40, 40});
  for (int frame = 0; frame < 3; ++frame) EXPECT_EQ(Seen(*missing), 0u);
  // Three frames drew the picture, yet the error is counted once.
  EXPECT_EQ(Log::ErrorCount(), 1);
  EXPECT_TRUE(Log::Has("none.png"));
  Log::SetQuiet(false);
  Log::Clear();
}

// Places are given as fractions with y upward: (0.9, 0.9) is column 3 of 4 in the top row, which
// is row 0 of the bitmap. Beyond the edge, as at 1.2, alpha is 0 instead of repeating or clamping.
TEST(Texture, KnowsItsShape) {
  Bitmap pixels(4, 4);
  pixels.Row(0)[3] = ToPixel(kWhite);  // upper right
  const auto texture = Texture::FromBitmap(std::move(pixels));
  EXPECT_EQ(texture->AlphaAt({0.9f, 0.9f}), 1);
  EXPECT_EQ(texture->AlphaAt({0.9f, 0.1f}), 0);
  EXPECT_EQ(texture->AlphaAt({1.2f, 0.9f}), 0);
}

TEST(Texture, ShowsTheNewestVideoPicture) {
  struct Case {
    uint8_t y, u, v;
    uint32_t seen;
  };
  const auto texture = Texture::Dynamic({32, 32});
  EXPECT_EQ(Seen(*texture), 0u);
  // Black, white, red, green and blue in BT.709 video levels, where brightness runs from 16 to 235
  // and 128 means no colour.
  for (const Case& c : {Case{16, 128, 128, 0x000000}, Case{235, 128, 128, 0xFFFFFF}, Case{63, 102, 240, 0xFF0000},
                        Case{173, 42, 26, 0x00FF00}, Case{32, 240, 118, 0x0000FF}}) {
    // The three planes lie in one buffer: 2500 bytes of brightness, then twice 625 of colour at
    // half the resolution, hence the offsets 2500 and 3125. The picture has bare pointers into it,
    // so it is also given the buffer as its owner, which keeps the bytes alive after this round.
    auto planes = std::make_shared<std::vector<uint8_t>>();
    planes->insert(planes->end(), 50 * 50, c.y);
    planes->insert(planes->end(), 25 * 25, c.u);
    planes->insert(planes->end(), 25 * 25, c.v);
    const uint8_t* all = planes->data();
    texture->SetPicture(VideoPicture{.y = all,
                                     .u = all + 2500,
                                     .v = all + 3125,
                                     .yStride = 50,
                                     .uvStride = 25,
                                     .width = 50,
                                     .height = 50,
                                     .owner = planes});
    const uint32_t seen = Seen(*texture);
    // Compares red, green and blue one by one, with room for the rounding in the conversion.
    for (int shift = 0; shift < 24; shift += 8)
      EXPECT_NEAR(double(seen >> shift & 255), double(c.seen >> shift & 255), 3) << std::hex << c.seen;
  }
  Bitmap red(8, 8);
  for (int y = 0; y < 8; ++y) std::fill_n(red.Row(y), 8, ToPixel({1, 0, 0, 1}));
  // A bitmap must take the place of the last video picture in the same texture.
  texture->SetPicture(std::move(red));
  EXPECT_EQ(Seen(*texture), 0xFF0000u);
}

}  // namespace
}  // namespace sixfold
