/*
 * Draws small worlds into a bitmap of 126 by 280 pixels and compares single pixels with the node
 * that a tap at the same point would hit. Tests change nodes, call Draw and then read the frame
 * through At, while Touched asks the live tree and needs no drawing first. Other tests count mesh
 * builds, logged errors and allocations, read components from JSON, or feed a Motion by hand
 * without a world.
 */
#include "engine/ui/Renderer.h"

#include "UiTest.h"
#include "engine/ui/Layout.h"
#include "engine/ui/SpriteRenderer.h"
#include "support/Allocations.h"

namespace sixfold {
namespace {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

class RendererTest : public UiTest {
 protected:
  // One pixel for ten units.
  void Draw() {
    // The origin lies in the middle of the frame and y points up: {25, 0} falls on column 65, row
    // 140, and the frame spans x from -630 to 630. At repeats this mapping, so the two must change
    // together.
    painter.Begin(frame, {0.1f, 0, 0, -0.1f, 63, 140});
    painter.Clear(kBlack);
    renderer.Draw(world, painter);
    painter.End();
  }
  Color At(Vec2 screen) const { return frame.At(int(63 + screen.x / 10), int(140 - screen.y / 10)); }
  std::string Touched(Vec2 screen) const {
    const Node* node = HitTest(world, screen);
    return node ? node->name : "";
  }
  // A picture of 100 × 100 units whose left half is transparent.
  const Sprite* HalfSprite() {
    Bitmap pixels(10, 10);
    for (int y = 0; y < 10; ++y)
      for (int x = 5; x < 10; ++x) pixels.Row(y)[x] = ToPixel(kWhite);
    // The pointers handed out all lead to this one member, so they hold as long as the fixture,
    // and a later call replaces the texture for earlier users too, with the same picture.
    half.size = {100, 100};
    half.texture = Texture::FromBitmap(std::move(pixels), half.size);
    return &half;
  }
  SpriteRenderer* Put(Color color, SortingLayer layer, int order) {
    auto* sprite = Node::Create("sprite")->Add<SpriteRenderer>();
    sprite->SetSprite(HalfSprite());
    sprite->color = color, sprite->layer = layer, sprite->order = order;
    return sprite;
  }
  Sprite half;
  Bitmap frame{126, 280};
  Painter painter;
  Renderer renderer;
};

TEST_F(RendererTest, LayersThenOrderThenTheTree) {
  const Vec2 here{25, 0};
  Put(kRed, SortingLayer::Default, 7);
  Put(kGreen, SortingLayer::Default, -1);
  SpriteRenderer* below = Put(kBlue, SortingLayer::Default, 7);
  Draw();
  EXPECT_EQ(At(here), kBlue) << "the later one of two with the same order";
  EXPECT_EQ(At({-25, 0}), kBlack);
  // Mirrored, the blue half covers x from -50 to 0, so the red one shows at 25.
  below->flipX = true;
  Draw();
  EXPECT_EQ(At(here), kRed);
  EXPECT_EQ(At({-25, 0}), kBlue);

  Node* top = &MakeCanvas("Top", SortingLayer::TopCanvas)->GetNode();
  // First in the tree, it would lie below Main if the tree decided; its layer has to bring it on
  // top.
  top->MoveToFirst();
  Paint(canvas, {}, {60, 60}, kGreen, "on Main");
  Draw();
  EXPECT_EQ(At(here), kGreen) << "canvases lie above the sprites of the default layer";
  Paint(top, {}, {60, 60}, kRed, "on Top");
  Draw();
  EXPECT_EQ(At(here), kRed) << "whatever the order in the tree";
  EXPECT_EQ(Touched(here), "on Top");
  Put(kBlue, SortingLayer::TopUI, 100);
  Draw();
  EXPECT_EQ(At(here), kRed) << "effects on panels lie below the top canvas";
  Put(kBlue, SortingLayer::TopCanvas, 1);
  Draw();
  EXPECT_EQ(At(here), kBlue);
  EXPECT_EQ(Touched(here), "on Top");
  top->Get<Canvas>()->SetHitTests(false);
  EXPECT_EQ(Touched(here), "on Main");
}

TEST_F(RendererTest, GroupsFadeAndLetTapsThrough) {
  Paint(canvas, {}, {200, 200}, kBlue, "under");
  Node* panel = Box(canvas, {}, {200, 200}, "panel");
  auto* outer = panel->Add<CanvasGroup>();
  Image* image = Paint(panel, {}, {100, 100}, kRed, "over");
  auto* inner = image->GetNode().Add<CanvasGroup>();
  // Nested alphas multiply: 0.5 × 0.5 leaves a quarter of red over three quarters of blue.
  outer->SetAlpha(0.5f);
  inner->SetAlpha(0.5f);
  Draw();
  EXPECT_NEAR(At({}).r, 0.25f, 0.01f);
  EXPECT_NEAR(At({}).b, 0.75f, 0.01f);
  outer->SetAlpha(0);
  image->SetAlpha(0);
  Draw();
  EXPECT_EQ(At({}), kBlue);
  EXPECT_EQ(Touched({}), "over") << "what can't be seen still takes taps";
  inner->SetInteractable(false);
  EXPECT_TRUE(CanvasGroup::Accepts(*panel));
  EXPECT_FALSE(CanvasGroup::Accepts(image->GetNode()));
  outer->SetBlocksTaps(false);
  EXPECT_EQ(Touched({}), "under");
  // The panel has no graphic of its own, so once the image declines taps nothing in the group is
  // hit, though the group blocks again.
  image->SetTapTarget(false);
  outer->SetBlocksTaps(true);
  EXPECT_EQ(Touched({}), "under");
}

TEST_F(RendererTest, MasksCutForTheEyeAndForTaps) {
  Paint(canvas, {}, {1000, 1000}, kBlue, "ground");
  Node* window = Box(canvas, {0, 0}, {100, 100}, "window");
  window->Add<Mask>();
  Image* big = Paint(window, {}, {400, 400}, kRed, "big");
  SpriteRenderer* inside = Put(kGreen, SortingLayer::Default, 0);  // sorted to another place, cut all the same
  inside->GetNode().SetParent(&big->GetNode());
  inside->GetNode().SetScale(1000);
  Paint(canvas, {300, 0}, {100, 100}, kGreen, "beside");
  Draw();
  EXPECT_EQ(At({40, 0}), kRed);
  EXPECT_EQ(At({60, 0}), kBlue);
  EXPECT_EQ(At({300, 0}), kGreen) << "a mask ends with its node";
  EXPECT_EQ(Touched({40, 0}), "big");
  EXPECT_EQ(Touched({60, 0}), "ground");

  Image* shape = window->Add<Image>();
  shape->SetSprite(HalfSprite());
  // The opaque right half of the window's own image is now the mask, and the image itself isn't
  // painted, so the ground shows at -30. The window still takes the tap there until SetShapeOnly
  // limits its hits to the opaque part.
  window->Get<Mask>()->SetByShape(true);
  window->Get<Mask>()->SetShowGraphic(false);
  Draw();
  EXPECT_EQ(At({30, 0}), kRed);
  EXPECT_EQ(At({-30, 0}), kBlue);
  EXPECT_EQ(Touched({30, 0}), "big");
  EXPECT_EQ(Touched({-30, 0}), "window");
  shape->SetShapeOnly(true);
  EXPECT_EQ(Touched({-30, 0}), "ground");

  // Scaled to nothing, big has no area to paint or hit, so the tap falls to the window, whose
  // shape is opaque at 30.
  big->GetNode().SetScale(0);
  Draw();
  EXPECT_EQ(At({30, 0}), kBlue);
  EXPECT_EQ(Touched({30, 0}), "window");
}

TEST_F(RendererTest, TurnedAndStretchedThingsAreTouchedWhereTheyAreSeen) {
  // Turned by 90 degrees, the box covers x from 150 to 250 and y from 100 to 500. The child keeps
  // local x from 100 to 200, which becomes y from 400 to 500; {245, 405} lies on its corner pixel,
  // column 87 and row 99.
  Node* turned = Box(canvas, {200, 300}, {400, 100});
  turned->SetRotation(90);
  Image* child = Paint(turned, {}, {}, kRed, "child");
  child->GetNode().Stretch(300, 0, 0, 0);  // the right quarter, which points up
  Draw();
  for (const Vec2 at : {Vec2{200, 450}, {200, 350}, {200, 250}, {300, 450}, {245, 405}}) {
    const bool seen = At(at) == kRed;
    EXPECT_EQ(seen, at.y > 400 && at.x < 250) << at.x << " " << at.y;
    EXPECT_EQ(Touched(at), seen ? "child" : "");
  }
}

// Paints the left half of a centred box and takes taps there alone, so both methods must name the
// same half. It counts its builds to show when the mesh is made again.
struct Hole : CustomGraphic {
  int built = 0;
  void BuildMesh(const Rect& rect) override {
    ++built;
    AddQuad({rect.x, rect.y}, {rect.x, rect.Top()}, {0, rect.Top()}, {0, rect.y}, GetColor());
  }
  bool TakesPointer(Vec2 local) const override { return local.x < 0; }
};

TEST_F(RendererTest, CustomGraphicsAreRebuiltOnlyWhenTheyMustAndAnswerForTheirPoints) {
  Hole* hole = Box(canvas, {}, {200, 200}, "hole")->Add<Hole>();
  hole->SetColor(kRed);
  hole->GetNode().Add<CanvasGroup>()->SetAlpha(0.5f);
  Draw(), Draw();
  EXPECT_EQ(hole->built, 1);
  EXPECT_NEAR(At({-50, 0}).r, 0.5f, 0.01f);
  EXPECT_EQ(At({50, 0}), kBlack);
  EXPECT_EQ(Touched({-50, 0}) + "|" + Touched({50, 0}), "hole|");
  // BuildMesh bakes the colour into the corners, so a new colour needs a new mesh; changed
  // together with the alpha before one Draw, it costs a single build.
  hole->SetColor(kGreen);
  hole->GetNode().Get<CanvasGroup>()->SetAlpha(1);
  Draw();
  EXPECT_EQ(At({-50, 0}), kGreen);
  EXPECT_EQ(hole->built, 2);
}

TEST_F(RendererTest, ATextThatLeavesItsBoxIsNotCutWithIt) {
  Text* text = Box(canvas, {-700, 0}, {100, 100})->Add<Text>();  // the box is outside of the canvas
  TextStyle style = text->Style();
  style.wrap = false, style.size = 100;
  text->SetStyle(style);
  text->SetText("■■■■■■");
  Draw();
  float light = 0;
  // The box ends at x = -650, left of the frame's edge at -630, so light found here comes from
  // letters beyond the box. The sum is over 42 samples, and asking for 5 leaves room for gaps
  // between letters.
  for (float x = -620; x < -200; x += 10) light += At({x, 0}).r;
  EXPECT_GT(light, 5);
}

TEST_F(RendererTest, AShrinkingTextKeepsToItsWidthAndItsSide) {
  const struct {
    Align align;
    // The box spans -200 to 200 and a letter of size 80 is about 80 wide, so a centred one covers
    // -40 to 40.
    float left, right;  // of the short text
  } kCases[] = {{Align::MiddleLeft, -200, -120}, {Align::MiddleCenter, -40, 40}, {Align::MiddleRight, 120, 200}};
  for (const auto& [align, left, right] : kCases) {
    Text* text = Box(canvas, {}, {400, 100})->Add<Text>();
    TextStyle style;
    style.size = 80, style.wrap = false;
    text->SetStyle(style);
    text->SetAlign(align);
    text->SetShrink(true);
    const auto edges = [&] {
      Draw();
      // Both start at the far edge, so a frame with nothing drawn gives 630 and -630 and fails the
      // checks.
      float first = 630, last = -630;
      for (float x = -620; x < 620; x += 10)
        for (float y = -60; y < 60; y += 10)
          if (!(At({x, y}) == kBlack)) first = std::min(first, x), last = std::max(last, x);
      return Vec2{first, last};
    };
    text->SetText("国");
    EXPECT_NEAR(edges().x, left, 20) << int(align);
    EXPECT_NEAR(edges().y, right, 20) << int(align);
    // Ten letters of 80 would need 800 units; shrunk to the box's 400 they reach both sides,
    // whatever the alignment.
    text->SetText("国国国国国国国国国国");
    EXPECT_NEAR(edges().x, -200, 20) << int(align);
    EXPECT_NEAR(edges().y, 200, 20) << int(align);
    // Hidden, or its pixels would count among the next case's edges.
    text->GetNode().SetActive(false);
  }
}

TEST_F(RendererTest, AMissingSpriteIsReportedOnceAndLeavesAPlainRectangle) {
  Image* image = Paint(canvas, {}, {100, 100}, kGreen);
  image->SetSprite("Assets/Sprites/UI/None.png");
  Draw(), Draw();
  EXPECT_EQ(Log::ErrorCount(), 1);
  EXPECT_EQ(At({}), kGreen);
}

TEST_F(RendererTest, AFrameWithoutChangesAllocatesNothingNorDoesMotion) {
  Node* list = Box(canvas, {}, {1000, 2000});
  list->Add<VerticalLayout>();
  list->Add<Mask>();
  for (int i = 0; i < 50; ++i) {
    Text* text = Box(list, {}, {400, 40})->Add<Text>();
    text->SetText("一二三四五六七八九十");
    Put(kRed, SortingLayer::Default, i % 3);
  }
  world.AddStep(FrameStep::Layout, [] { RunMarkedLayout(); });
  world.AddStep(FrameStep::Draw, [&] { Draw(); });
  for (int i = 0; i < 130; ++i) world.Step();  // until all lists are tidied
  int64_t before = Allocations();
  world.Step();
  EXPECT_EQ(Allocations() - before, 0);
  const auto move = [&](int i) { list->SetAnchoredPosition({float(i), 0.5f * float(i)}); };
  // These moves come before the count, so that memory which motion needs for the first time isn't
  // held against it.
  for (int i = 0; i < 10; ++i) move(i), world.Step();
  before = Allocations();
  move(11), world.Step();
  EXPECT_EQ(Allocations() - before, 0);
}

TEST_F(RendererTest, TemplatesNameWhatWidgetsAre) {
  const auto read = []<class T>(T* component, std::string_view json) {
    JsonReader reader(json);
    reader.strict = true;
    MemberReaders values;
    for (const ClassInfo::Value& value : component->Class().values)
      values.push_back({value.name, value.offset, value.read});
    ReadMembers(reader, static_cast<Component*>(component), values);
    EXPECT_EQ(reader.Problems(), std::vector<std::string>());
    return component;
  };
  Node* node = Box(canvas, {}, {200, 200});
  const TextStyle style = read(node->Add<Text>(), R"({"text": "字", "font": "Title", "size": 40, "bold": true,
      "color": "#00FF0000", "align": "LowerCenter", "outline": "#0000FF", "outlineWidth": 4, "wrap": false,
      "lineSpacing": 1.5, "markup": false, "tapTarget": false})")
                              ->Style();
  // Eight digits carry the alpha last, so #00FF0000 is green with alpha 0, while six give an alpha
  // of 1; LowerCenter splits into two alignments.
  const TextStyle wanted{
      FontFamily::Title,    40, {0, 1, 0, 0}, true, false, false, kBlue, 4, 1.5f, HorizontalAlign::Center,
      VerticalAlign::Bottom};
  EXPECT_EQ(style, wanted);
  read(node->Add<Image>(), R"({"sprite": "", "type": "Simple", "keepAspect": true, "fill": 0.25, "fillFrom": "Top",
      "flatWhite": true, "shapeOnly": true, "color": "#FF0000"})");
  // Filled by 0.25 from the top, the image of 200 units paints y from 50 to 100. It is drawn
  // before the group with its alpha of 0.5 is added, which would dim the red.
  Draw();
  EXPECT_EQ(At({0, 60}), kRed);
  EXPECT_EQ(At({0, 40}), kBlack);
  read(node->Add<Canvas>(), R"({"layer": "TopUI", "hitTests": false})");
  read(node->Add<CanvasGroup>(), R"({"alpha": 0.5, "interactable": false, "blocksTaps": false})");
  read(node->Add<Mask>(), R"({"byShape": true, "showGraphic": false})");
  read(node->Add<SpriteRenderer>(), R"({"sprite": "", "color": "#FF0000", "flipX": true, "flatWhite": true,
      "layer": "TopUI", "order": 3})");
  const struct {
    const char* json;
    Padding padding;
  } paddings[] = {{"7", {7, 7, 7, 7}}, {"[1, 2, 3, 4]", {1, 3, 4, 2}}, {R"({"left": 5, "top": 6})", {5, 0, 6, 0}}};
  // A lone number fills all four members. A list goes to the first, fourth, second and third, so
  // [1, 2, 3, 4] becomes {1, 3, 4, 2}; members that the object doesn't name are 0.
  for (const auto& [json, padding] : paddings) {
    const Padding got =
        read(node->Add<VerticalLayout>(), Format(R"({"padding": {0}, "align": "MiddleLeft"})", json))->padding;
    EXPECT_EQ(WriteJson(got), WriteJson(padding));
  }
}

// What moves keeps fractions of a pixel, what rests lies on whole ones.
TEST(MotionTest, TellsMovingFromResting) {
  Motion motion;
  uint32_t frame = 10;
  // Each call stands for the next frame, since Follow judges by the frame number as well as by the
  // place.
  const auto follow = [&](float x) { return motion.Follow(Transform2D::Shift({x, 0}), {0, 0, 10, 10}, ++frame); };
  EXPECT_FALSE(follow(0));
  EXPECT_FALSE(follow(5)) << "one jump is no motion";
  EXPECT_TRUE(follow(6));
  EXPECT_TRUE(follow(6)) << "a slow one pauses now and then";
  EXPECT_TRUE(follow(7));
  for (int i = 0; i < 10; ++i) follow(7);
  EXPECT_FALSE(follow(7));
  // After the gap the history begins anew: 50 is a first sight and 51 a single jump, like 0 and 5
  // above.
  frame += 100;  // hidden meanwhile
  EXPECT_FALSE(follow(50));
  EXPECT_FALSE(follow(51));
}

}  // namespace
}  // namespace sixfold
