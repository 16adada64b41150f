/*
 * Paints small scenes into bitmaps in memory and compares single pixels, or the sum of red, with
 * values worked out by hand. The tests go through Sheet::Draw, which begins a frame, clears it to
 * black, hands the painter to a lambda and ends the frame; pixels are read after that, never from
 * within the lambda. Positions count upwards from the lower left corner while bitmap rows run
 * downwards, so the sheet's transform and Rgb both turn y over. Several tests repeat their cases
 * with the moving flag off and on, because it decides whether a place is rounded to whole pixels.
 */
#include "engine/draw/Painter.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <vector>

#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"

namespace sixfold {
namespace {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

// A target of one pixel for each unit, (0, 0) at its lower left corner, black at first.
struct Sheet {
  // A point (x, y) lands at (scale · x, height − scale · y): in a sheet 40 high at scale 1, y = 10
  // is 30 pixels below the top.
  explicit Sheet(int width = 40, int height = 40, float scale = 1, int threads = 1)
      : target(width, height), painter(threads), toPixels{scale, 0, 0, -scale, 0, float(height)} {}

  // The painter lives as long as the sheet, so drawing twice on one sheet also tests what it
  // carries from frame to frame.
  void Draw(const std::function<void(Painter&)>& draw) {
    painter.Begin(target, toPixels);
    painter.Clear(kBlack);
    draw(painter);
    painter.End();
  }
  // Leaves out the alpha byte, so that expected values read as RRGGBB. In a sheet 40 high, y = 14
  // is row 25.
  uint32_t Rgb(int x, int y) const { return target.Row(target.Height() - 1 - y)[x] & 0xFFFFFF; }  // y up
  // Black adds nothing and white counts as much as red, so for a shape in either colour this is
  // its area, with half covered pixels counting half.
  double Sum() const {  // of all red, in full pixels
    double sum = 0;
    for (int y = 0; y < target.Height(); ++y)
      for (int x = 0; x < target.Width(); ++x) sum += target.At(x, y).r;
    return sum;
  }
  // Compares alpha too. Both sheets must have the same size, since the other's rows are read with
  // this one's width and height.
  bool SameAs(const Sheet& other) const {
    for (int y = 0; y < target.Height(); ++y)
      if (!std::equal(target.Row(y), target.Row(y) + target.Width(), other.target.Row(y))) return false;
    return true;
  }

  Bitmap target;
  Painter painter;
  Transform2D toPixels;
};

std::shared_ptr<Texture> Plain(int width, int height, Color color) {
  Bitmap pixels(width, height);
  for (int y = 0; y < height; ++y) std::fill_n(pixels.Row(y), width, ToPixel(color));
  return Texture::FromBitmap(std::move(pixels));
}

// Four quarters: red and green above, blue and white below.
std::shared_ptr<Texture> Quarters(int size) {
  // Row 0 is the top of the picture, so the first half of the rows holds red and green.
  Bitmap pixels(size, size);
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x)
      pixels.Row(y)[x] = ToPixel(y < size / 2 ? x < size / 2 ? kRed : kGreen : x < size / 2 ? kBlue : kWhite);
  return Texture::FromBitmap(std::move(pixels));
}

std::shared_ptr<Texture> Disc(int size, Color color = kWhite) {
  Bitmap pixels(size, size);
  const float middle = float(size) / 2;
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      // Measured from the middle of the pixel. With size 20, a pixel 9.5 from the centre gets
      // alpha 0.5, one nearer than 9 is opaque and one beyond 10 is clear, which gives the rim a
      // soft edge one pixel wide.
      const float distance = std::hypot(float(x) + 0.5f - middle, float(y) + 0.5f - middle);
      pixels.Row(y)[x] = ToPixel(color.WithAlpha(std::clamp(middle - distance, 0.0f, 1.0f)));
    }
  return Texture::FromBitmap(std::move(pixels));
}

TEST(Painter, PicturesStandAsPlaced) {
  const auto quarters = Quarters(20);
  // The colours seen lower left, lower right, upper left, upper right in a square of 20 at (10, 10).
  struct Case {
    const char* name;
    Transform2D place;
    uint32_t seen[4];
  };
  // Positive angles turn to the left: at 90 degrees the red of the upper left comes to the lower
  // left. 540 degrees must look like 180.
  const Case cases[] = {
      {"upright", Transform2D::Shift({20, 20}), {0x0000FF, 0xFFFFFF, 0xFF0000, 0x00FF00}},
      {"mirrored", Transform2D::Place({20, 20}, 0, {-1, 1}), {0xFFFFFF, 0x0000FF, 0x00FF00, 0xFF0000}},
      {"upside down", Transform2D::Place({20, 20}, 0, {1, -1}), {0xFF0000, 0x00FF00, 0x0000FF, 0xFFFFFF}},
      {"turned left", Transform2D::Place({20, 20}, 90, {1, 1}), {0xFF0000, 0x0000FF, 0x00FF00, 0xFFFFFF}},
      {"turned round", Transform2D::Place({20, 20}, 540, {1, 1}), {0x00FF00, 0xFF0000, 0xFFFFFF, 0x0000FF}},
  };
  for (const Case& c : cases)
    for (const bool moving : {false, true}) {
      Sheet sheet;
      // The rectangle has its middle at the origin, so each turn or mirroring leaves it in the
      // same square from 10 to 30.
      sheet.Draw([&](Painter& p) { p.DrawTexture(*quarters, c.place, {-10, -10, 20, 20}, {.moving = moving}); });
      // Each point is four pixels inside the square and well away from the borders between the
      // colours, where blending would spoil an exact comparison.
      const uint32_t seen[4] = {sheet.Rgb(14, 14), sheet.Rgb(25, 14), sheet.Rgb(14, 25), sheet.Rgb(25, 25)};
      for (int i = 0; i < 4; ++i) EXPECT_EQ(seen[i], c.seen[i]) << c.name << " " << i << (moving ? " moving" : "");
      EXPECT_EQ(sheet.Rgb(8, 20), 0u) << c.name;
      EXPECT_EQ(sheet.Rgb(31, 20), 0u) << c.name;
    }
}

TEST(Painter, ColoursMultiplyAndBlend) {
  const auto grey = Plain(8, 8, {0.5f, 0.5f, 0.5f, 1});
  struct Case {
    Paint paint;
    uint32_t seen;
  };
  // The grey is 0x80. Halving green gives 0x40, and half alpha over black gives 0x40 in each
  // channel. A flat paint takes the shape from the picture but not its colour, so red stays full.
  const Case cases[] = {
      {{}, 0x808080},
      {{.color = {1, 0.5f, 0, 1}}, 0x804000},
      {{.color = {1, 1, 1, 0.5f}}, 0x404040},
      {{.color = {1, 0, 0, 1}, .flat = true}, 0xFF0000},
      {{.color = {1, 1, 1, 0}}, 0},
  };
  for (const Case& c : cases) {
    Sheet sheet;
    sheet.Draw([&](Painter& p) { p.DrawTexture(*grey, {}, {10, 10, 8, 8}, c.paint); });
    EXPECT_EQ(sheet.Rgb(14, 14), c.seen);
  }
  Sheet sheet;  // many thin layers of white neither darken white nor pass it
  sheet.Draw([&](Painter& p) {
    p.Clear(kWhite);
    // Alpha grows from 0 to 0.49. Blending white on white has to give exactly 255 in each round,
    // or the errors would add up over the layers.
    for (int i = 0; i < 50; ++i) p.FillRect({}, {0, 0, 40, 40}, {1, 1, 1, 0.01f * float(i)});
  });
  EXPECT_EQ(sheet.Rgb(20, 20), 0xFFFFFFu);
}

TEST(Painter, StretchesOnlyTheMiddleOfASlicedPicture) {
  Bitmap pixels(9, 9);  // red corners of 3, blue between
  for (int y = 0; y < 9; ++y)
    for (int x = 0; x < 9; ++x) pixels.Row(y)[x] = ToPixel((x < 3 || x >= 6) && (y < 3 || y >= 6) ? kRed : kBlue);
  const auto frame = Texture::FromBitmap(std::move(pixels));
  for (const bool moving : {false, true}) {
    Sheet sheet;
    sheet.Draw([&](Painter& p) { p.DrawSliced(*frame, {3, 3, 3, 3}, {}, {2, 2, 36, 20}, {.moving = moving}); });
    // Four corners of 3 by 3 make 36: they keep their size although the picture is stretched to 36
    // by 20, and blue adds nothing.
    EXPECT_EQ(sheet.Sum(), 36);
    // Red and blue points are neighbours on purpose: (4, 4) is the last pixel of the lower left
    // corner and (5, 5) the first of the middle.
    for (const auto& [x, y] : {std::pair{2, 2}, {4, 4}, {37, 2}, {2, 21}, {35, 19}})
      EXPECT_EQ(sheet.Rgb(x, y), 0xFF0000u);
    for (const auto& [x, y] : {std::pair{5, 5}, {5, 2}, {20, 12}, {34, 21}}) EXPECT_EQ(sheet.Rgb(x, y), 0x0000FFu);
  }
  Sheet narrow;  // smaller than its edges together
  // Two edges of 3 need 6 but have 4, so they shrink to 2 each and the middle vanishes; the whole
  // 4 by 4 is red.
  narrow.Draw([&](Painter& p) { p.DrawSliced(*frame, {3, 3, 3, 3}, {}, {2, 2, 4, 4}); });
  EXPECT_EQ(narrow.Sum(), 16);
}

TEST(Painter, FillsFromEachSide) {
  const auto white = Plain(20, 20, kWhite);
  // The area is the amount times the 400 pixels of the square. An x of −1 means that nothing is
  // covered and no pixel is looked at.
  struct Case {
    FillFrom from;
    float amount;
    double area;
    int x, y;  // covered
  };
  // A quarter of the radial fill is the upper right one, and three quarters reach the lower left.
  const Case cases[] = {{FillFrom::Left, 0.25f, 100, 11, 20},   {FillFrom::Right, 0.25f, 100, 28, 20},
                        {FillFrom::Bottom, 0.25f, 100, 20, 11}, {FillFrom::Top, 0.25f, 100, 20, 28},
                        {FillFrom::Radial, 0.25f, 100, 28, 28}, {FillFrom::Radial, 0.75f, 300, 11, 11},
                        {FillFrom::Radial, 0, 0, -1, 0},        {FillFrom::Radial, 1, 400, 11, 28}};
  for (const Case& c : cases) {
    Sheet sheet;
    sheet.Draw(
        [&](Painter& p) { p.DrawTexture(*white, {}, {10, 10, 20, 20}, {.fillFrom = c.from, .fillAmount = c.amount}); });
    EXPECT_NEAR(sheet.Sum(), c.area, 0.5) << int(c.from) << " " << c.amount;
    if (c.x >= 0) EXPECT_EQ(sheet.Rgb(c.x, c.y), 0xFFFFFFu) << int(c.from);
  }
}

TEST(Painter, WhatMovesKeepsFractionsOfAPixel) {
  const auto disc = Disc(20);
  // Finds the horizontal centre of gravity: each column's middle weighted by its red. The disc is
  // symmetrical, so this is its true centre, finer than one pixel could tell.
  const auto middle = [&](float x, bool moving) {
    Sheet sheet;
    sheet.Draw(
        [&](Painter& p) { p.DrawTexture(*disc, Transform2D::Shift({x, 10}), {0, 0, 20, 20}, {.moving = moving}); });
    double sum = 0;
    for (int y = 0; y < 40; ++y)
      for (int column = 0; column < 40; ++column) sum += (column + 0.5) * sheet.target.At(column, y).r;
    return sum / sheet.Sum();
  };
  // At 8.25 the moving disc has its centre at 18.25 and the resting one at 18; at 8.5 the resting
  // one is rounded up, to 19.
  for (const float x : {8.0f, 8.25f, 8.5f, 8.8125f}) {
    EXPECT_NEAR(middle(x, true), x + 10, 0.03);
    EXPECT_NEAR(middle(x, false), std::round(x) + 10, 0.001);
  }
}

TEST(Painter, ThinLinesNeverVanish) {
  // At this scale a line one unit high is 0.4 pixels, and its 100 units of length just fill the 40
  // columns. Each of the eight lines must still come out as one full row in full red, wherever its
  // fraction falls.
  Sheet sheet(40, 40, 0.4f);
  sheet.Draw([&](Painter& p) {
    for (int i = 0; i < 8; ++i) p.FillRect({}, {0, 11.3f * float(i), 100, 1}, kRed);
  });
  EXPECT_EQ(sheet.Sum(), 8 * 40);
}

TEST(Painter, MasksCutWhatIsInsideOnly) {
  const auto disc = Disc(20);
  Sheet sheet;
  sheet.Draw([&](Painter& p) {
    p.FillRect({}, {0, 0, 40, 40}, kBlue);
    p.PushMask(*disc, {}, {10, 10, 20, 20});
    p.FillRect({}, {0, 0, 40, 40}, kRed);  // opaque, and yet the blue shows around the disc
    // The clip lies inside the mask, so both hold for the green. Turned by 45 degrees, the
    // square's tips reach 4.24 from its centre. They are closed in the opposite order.
    p.PushClip(Transform2D::Place({20, 20}, 45, {1, 1}), {-3, -3, 6, 6});
    p.FillRect({}, {0, 0, 40, 40}, kGreen);
    p.PopClip();
    p.PopMask();
    p.FillRect({}, {0, 0, 5, 5}, kWhite);
  });
  // The middle of this pixel is 12 from the centre of the disc, whose radius is 10, so the mask
  // hides the red there.
  EXPECT_EQ(sheet.Rgb(11, 11), 0x0000FFu);
  EXPECT_EQ(sheet.Rgb(13, 20), 0xFF0000u);
  EXPECT_EQ(sheet.Rgb(20, 20), 0x00FF00u);
  EXPECT_EQ(sheet.Rgb(16, 16), 0xFF0000u);  // a corner outside the turned square
  EXPECT_EQ(sheet.Rgb(20, 22), 0x00FF00u);  // near its tip
  EXPECT_EQ(sheet.Rgb(2, 2), 0xFFFFFFu);

  sheet.Draw([&](Painter& p) {  // a mask out of sight hides all, and is closed by the end of the frame
    p.PushMask(*disc, {}, {100, 100, 20, 20});
    p.FillRect({}, {0, 0, 40, 40}, kRed);
  });
  EXPECT_EQ(sheet.Sum(), 0);
}

TEST(Painter, MeshesHaveNoSeams) {
  // Half transparent white over black gives 0x80. A pixel painted by two triangles would be near
  // 0xC0 and a gap would be darker, so either kind of seam shows.
  const Color half{1, 1, 1, 0.5f};
  const std::vector<MeshVertex> vertices{
      {{-10, -10}, half}, {{10, -10}, half}, {{10, 10}, half}, {{-10, 10}, half}, {{0, 1}, half}};
  // Four triangles share vertex 4, which is set off the middle so that the inner edges are not
  // plain diagonals.
  const std::vector<uint16_t> fan{0, 1, 4, 1, 2, 4, 2, 3, 4, 3, 0, 4};
  for (const float degrees : {0.0f, 17.0f, 45.0f, 100.0f}) {
    Sheet sheet;
    const Transform2D place = Transform2D::Place({20.3f, 19.6f}, degrees, {1, 1});
    sheet.Draw([&](Painter& p) { p.DrawMesh(place, vertices, fan); });
    // A square of 20 by 20 at half strength: 400 · 0.5. The tolerance is for the soft outer edges.
    EXPECT_NEAR(sheet.Sum(), 200, 2) << degrees;
    // These pixels lie less than 10 from the centre of the square, so they are inside at each
    // angle and must be even.
    for (int y = 14; y < 26; ++y)
      for (int x = 14; x < 26; ++x) ASSERT_EQ(sheet.Rgb(x, y), 0x808080u) << degrees << " at " << x << ", " << y;
  }

  // Upright quads border on one another wherever they meet: a dark screen with a hole.
  std::vector<MeshVertex> screen;
  std::vector<uint16_t> quads;
  // Adds one upright rectangle as two triangles that share a diagonal; the indices start at the
  // number of vertices already there.
  const auto add = [&](float left, float bottom, float right, float top) {
    const auto first = uint16_t(screen.size());
    for (const Vec2 corner : {Vec2(left, bottom), Vec2(left, top), Vec2(right, top), Vec2(right, bottom)})
      screen.push_back({corner, half});
    for (const int corner : {0, 1, 2, 0, 2, 3}) quads.push_back(uint16_t(first + corner));
  };
  add(0, 0, 40, 10.4f), add(0, 20.6f, 40, 40), add(0, 10.4f, 12.5f, 20.6f), add(25.5f, 10.4f, 40, 20.6f);
  Sheet sheet;
  sheet.Draw([&](Painter& p) { p.DrawMesh({}, screen, quads); });
  // The hole is 10.2 units high but 11 pixels are missing: the edges at 10.4 and 20.6 go to the
  // whole pixels 10 and 21. Were they softened instead, the rectangles would leave a faint line
  // where they meet.
  EXPECT_NEAR(sheet.Sum(), (1600 - 13 * 11) * 0x80 / 255.0, 0.1);
}

TEST(Painter, MeshesCarryPicturesInPerspective) {
  const auto quarters = Quarters(40);
  // Walks up column 5 while it is blue, the lower half of the picture, and stops at the red or at
  // the top of the sheet.
  const auto edge = [&](float farDepth) {  // how high the picture's middle line is seen
    const std::vector<MeshVertex> vertices{{{0, 0}, kWhite, {0, 0}, 1},
                                           {{40, 0}, kWhite, {1, 0}, 1},
                                           {{40, 40}, kWhite, {1, 1}, farDepth},
                                           {{0, 40}, kWhite, {0, 1}, farDepth}};
    Sheet sheet;
    sheet.Draw([&](Painter& p) { p.DrawMesh({}, vertices, std::vector<uint16_t>{0, 1, 2, 0, 2, 3}, quarters.get()); });
    EXPECT_EQ(sheet.Rgb(5, 2), 0x0000FFu);
    EXPECT_EQ(sheet.Rgb(35, 37), 0x00FF00u);
    int y = 0;
    while (y < 40 && sheet.Rgb(5, y) == 0x0000FF) ++y;
    return y;
  };
  EXPECT_NEAR(edge(1), 20, 1);
  // With depth 1 below and 3 above, the picture's middle lies at 3 / (1 + 3) of the height, which
  // is 30 of 40. Without perspective it would stay at 20.
  EXPECT_NEAR(edge(3), 30, 1);  // the far half is seen smaller
}

TEST(Painter, TextsAreTintedAndFade) {
  TextLayout text;
  text.Set("▲", {.size = 60, .color = kRed, .outlineColor = kBlue, .outlineWidth = 4}, {80, 80});
  Sheet sheet(80, 80);
  const auto seen = [&](Color tint, bool moving) {
    sheet.Draw([&](Painter& p) { p.DrawText(text, Transform2D::Shift({10, 10}), tint, moving); });
    return sheet.Rgb(40, 50);
  };
  for (const bool moving : {false, true}) {
    EXPECT_EQ(seen(kWhite, moving), 0xFF0000u);
    // Only the red of the tint matters here, as the glyph has no green or blue of its own.
    EXPECT_EQ(seen({0.5f, 1, 1, 1}, moving), 0x800000u);
    EXPECT_EQ(seen({1, 1, 1, 0.5f}, moving), 0x800000u);  // its outline doesn't shine through
    EXPECT_EQ(seen({1, 1, 1, 0}, moving), 0u);
  }
}

TEST(Painter, OnlyTheHaloColourGetsAHalo) {
  constexpr Color kInk = Color::FromHex(0x123456);
  // This is a static setting that stays after the test, so the ink is a colour that the other
  // tests here do not use.
  TextLayout::SetHalo(kInk, kRed);
  TextLayout text;
  const auto hasHalo = [&](const char* content, Color color) {
    text.Set(content, {.size = 60, .color = color}, {80, 80});
    Sheet sheet(80, 80);
    sheet.Draw([&](Painter& p) { p.DrawText(text, Transform2D::Shift({10, 10})); });
    bool hasCore = false, hasOutline = false;
    // With a halo, the glyph itself is painted in the halo colour and its rim in the text's own.
    // Finding one without the other would be half a halo, hence the comparison below.
    for (int x = 0; x < 80; ++x) hasCore |= sheet.Rgb(x, 50) == 0xFF0000, hasOutline |= sheet.Rgb(x, 50) == 0x123456;
    EXPECT_EQ(hasCore, hasOutline);
    return hasCore;
  };
  EXPECT_FALSE(hasHalo("▲", kBlue));
  EXPECT_TRUE(hasHalo("▲", kInk));  // though only the colour has changed
  EXPECT_FALSE(hasHalo("▲", kBlue));
  // The colour that counts is the one in the mark, not that of the style, in both directions.
  EXPECT_TRUE(hasHalo("<color=#123456>▲</color>", kBlue));
  EXPECT_FALSE(hasHalo("<color=#0000FF>▲</color>", kInk));
}

TEST(Painter, TextsMayChangeBeforeTheFrameIsPainted) {
  // The layout is set anew between the calls and is gone when this returns, before the frame ends.
  // The painter must therefore keep what it needs of a text at each call, not a reference to it.
  const auto draw = [](Painter& p, std::string_view second) {
    const TextStyle style{.size = 40, .color = kRed};
    TextLayout text;
    text.Set("■", style, {60, 60});
    p.DrawText(text, {});
    p.DrawText(text, Transform2D::Shift({60, 0}), kWhite, true);
    text.Set(second, style, {60, 60});
    p.DrawText(text, Transform2D::Shift({0.5f, 60}), kWhite, true);
  };
  Sheet sheet(120, 120), reference(120, 120);
  sheet.Draw([&](Painter& p) { draw(p, "—"); });
  reference.Draw([&](Painter& p) { draw(p, " "); });
  // Makes sure that the squares are seen at all; two empty sheets would pass the comparison below.
  EXPECT_GT(reference.Sum(), 100);
  // This row crosses the lower texts, which were drawn before the change, so the second text must
  // make no difference to it.
  for (int x = 0; x < 120; ++x) ASSERT_EQ(sheet.Rgb(x, 25), reference.Rgb(x, 25)) << x;
  EXPECT_GT(sheet.Sum(), reference.Sum());
}

TEST(Painter, SurvivesSenselessPlaces) {
  const auto disc = Disc(20);
  TextLayout text;
  text.Set("火", {}, {60, 60});
  Sheet sheet;
  // There are no expectations: the test passes if each frame ends without a crash or an endless
  // loop. One number of the place is odd at a time, the others stay sensible.
  for (const float odd : {NAN, INFINITY, -INFINITY, 1e30f, 1e9f, 1e-9f, 0.0f})
    for (int field = 0; field < 6; ++field)
      for (const bool moving : {false, true}) {
        Transform2D place{1, 0.5f, -0.5f, 1, 20, 20};
        (&place.a)[field] = odd;
        sheet.Draw([&](Painter& p) {
          p.PushClip(place, {-10, -10, 20, 20});
          p.PopClip();
          p.DrawTexture(*disc, place, {-10, -10, 20, 20},
                        {.moving = moving, .fillFrom = FillFrom::Radial, .fillAmount = 0.4f});
          p.DrawSliced(*disc, {5, 5, 5, 5}, place, {-10, -10, 20, 20}, {.moving = moving});
          p.FillRect(place, {-10, -10, 20, 20}, kRed, moving);
          p.DrawText(text, place, kWhite, moving);
          p.DrawMesh(place, std::vector<MeshVertex>{{{0, 0}}, {{9, 0}, kWhite, {1, 0}}, {{9, 9}, kWhite, {1, 1}}},
                     std::vector<uint16_t>{0, 1, 2}, disc.get());
        });
      }
}

TEST(Painter, ThreadsChangeNothing) {
  const auto disc = Disc(60), quarters = Quarters(30);
  TextLayout text;
  text.Set("六人行冒险团<b>今晚</b>集合", {.size = 30, .outlineWidth = 2}, {300, 200});
  const auto draw = [&](Painter& p) {
    for (int i = 0; i < 60; ++i) {
      const Transform2D place =
          Transform2D::Place({float(i * 37 % 300), float(i * 53 % 400)}, float(i % 4) * 20, {1, 1});
      // The mask is open while i % 10 runs from 0 to 5 and closed for 6 to 9, so pushes and pops
      // are balanced after 60 rounds.
      if (i % 10 == 0) p.PushMask(*disc, place, {-60, -60, 160, 160});
      // Being translucent, the layers give other colours in another order, so threads that mixed
      // up the order would be noticed.
      p.DrawTexture(i % 3 ? *disc : *quarters, place, {-20, -20, 60, 60},
                    {.color = {1, 1, 1, 0.7f}, .moving = i % 2 == 0});
      p.DrawText(text, place, kWhite, i % 5 == 0);
      if (i % 10 == 5) p.PopMask();
    }
  };
  Sheet one(300, 400, 1, 1), many(300, 400, 1, 7);
  one.Draw(draw);
  // An error in the timing of threads may show only now and then, so the same frame is painted
  // many times and compared bit for bit.
  for (int round = 0; round < 20; ++round) {
    many.Draw(draw);
    ASSERT_TRUE(many.SameAs(one)) << round;
  }
}

}  // namespace
}  // namespace sixfold
