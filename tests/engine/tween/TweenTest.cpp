/*
 * Tests the easing curves and the tweens that move nodes and their components over time. A test
 * makes tweens, steps a world of its own by whole frames and compares the values with what the
 * curve gives for that moment. Callbacks append to one shared string, whose final text proves both
 * which of them ran and in what order. Sequences, loops, early ends, dying targets and waiting
 * coroutines are each checked this way.
 */
#include "engine/tween/Tween.h"

#include <gmock/gmock.h>

#include "engine/tween/Easing.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "support/Allocations.h"

namespace sixfold {
namespace {

using testing::FloatNear;
using testing::Pointwise;

// Shared by callbacks, coroutines and tests, so it must be cleared before each use.
std::string heard;

// Writes down when it runs.
std::function<void()> Note(std::string what) {
  // Holds its own copy of the text, since the tween calls it long after Note() has returned.
  return [what] { heard += what; };
}

class TweenTest : public testing::Test {
 protected:
  TweenTest() {
    heard.clear();
    Log::SetQuiet(true);
    Log::Clear();
    Tweens::Install(world);
    node = Node::Create("Node");
  }
  // Rounds to whole frames: 0.35 seconds are 21 frames even if the product falls just short of 21.
  void Run(float seconds) {
    for (int frames = int(std::lround(seconds * 60)); frames > 0; --frames) world.Step();
  }
  float X() const { return node->AnchoredPosition().x; }
  World world;
  Node* node;
};

TEST(EasingTest, CurvesStartAtZeroAndSettleOnOne) {
  // Values a quarter and half of the way along. OutCubic, for one, gives 1 - 0.75^3 = 0.578125 at
  // a quarter. OutBack without overshoot is the same curve, and OutFlash with an overshoot below 2
  // matches OutQuad.
  const struct {
    Ease ease;
    float overshoot, quarter, half;
  } cases[] = {
      {Ease::Linear, 0, 0.25f, 0.5f},
      {Ease::InQuad, 0, 0.0625f, 0.25f},
      {Ease::OutQuad, 0, 0.4375f, 0.75f},
      {Ease::InOutQuad, 0, 0.125f, 0.5f},
      {Ease::InCubic, 0, 0.015625f, 0.125f},
      {Ease::OutCubic, 0, 0.578125f, 0.875f},
      {Ease::InOutCubic, 0, 0.0625f, 0.5f},
      {Ease::InSine, 0, 0.0761205f, 0.2928932f},
      {Ease::OutSine, 0, 0.3826834f, 0.7071068f},
      {Ease::InOutSine, 0, 0.1464466f, 0.5f},
      {Ease::InBack, 1.70158f, -0.0641366f, -0.0876975f},
      {Ease::OutBack, 1.70158f, 0.8174097f, 1.0876975f},
      {Ease::OutBack, 0, 0.578125f, 0.875f},
      {Ease::OutFlash, 1.70158f, 0.4375f, 0.75f},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(ToName(c.ease));
    // Both ends are compared exactly, so that a finished tween leaves precisely its end value.
    EXPECT_EQ(Eased(c.ease, c.overshoot, 0), 0);
    EXPECT_NEAR(Eased(c.ease, c.overshoot, 0.25f), c.quarter, 1e-5f);
    EXPECT_NEAR(Eased(c.ease, c.overshoot, 0.5f), c.half, 1e-5f);
    EXPECT_EQ(Eased(c.ease, c.overshoot, 1), 1);
  }
}

TEST(EasingTest, FlashesAreCountedAndFallLessFarEachTime) {
  std::vector<float> peaks, lows;
  float before = 0, last = 0;
  for (int i = 1; i <= 1000; ++i) {
    // With 3 the curve rises three times and falls twice in between.
    const float now = Eased(Ease::OutFlash, 3, float(i) / 1000);
    // The sample before is a peak once the present one no longer exceeds it, so a peak on the very
    // last sample is not found.
    if (before < last && last >= now) peaks.push_back(last);
    if (before > last && last <= now) lows.push_back(last);
    before = last, last = now;
  }
  EXPECT_THAT(peaks, Pointwise(FloatNear(0.01f), {1.f, 1.f}));  // and the third is the end
  EXPECT_THAT(lows, Pointwise(FloatNear(0.01f), {1 / 3.f, 2 / 3.f}));
}

TEST_F(TweenTest, MovesFromWhereItsTargetStandsWhenItBegins) {
  Tweens::MoveX(node, 100, 0.5f).SetDelay(0.2f).SetEase(Ease::Linear);
  // Set after the tween was made and again during its delay: the start is read when the delay is
  // over. At 0.45 seconds it is halfway from 50 to 100, hence 75.
  node->SetAnchoredPosition({-50, 7});
  Run(0.1f);
  node->SetAnchoredPosition({50, 7});
  Run(0.35f);
  EXPECT_NEAR(X(), 75, 0.1f);
  Run(0.25f);
  EXPECT_EQ(node->AnchoredPosition(), Vec2(100, 7)) << "only x, and to the last bit";
}

TEST_F(TweenTest, EveryPropertyReachesItsEnd) {
  Node* parent = Node::Create("Parent");
  // Offset and scale of the parent make world and local positions differ, so mixing them up would
  // show.
  parent->SetAnchoredPosition({30, 40});
  parent->SetScale(2);
  node->SetParent(parent);
  Image* image = node->Add<Image>();
  CanvasGroup* group = node->Add<CanvasGroup>();
  Tweens::Alpha(image, 0.3f, 0.1f);
  Tweens::Alpha(group, 0.4f, 0.1f);
  Tweens::Fill(image, 0.7f, 0.1f);
  Tweens::MoveWorld(node, {10, 20}, 0.1f);
  Tweens::SizeTo(node, {5, 6}, 0.1f);
  Tweens::ScaleTo(node, 3, 0.1f);
  // More than a full turn must arrive as 400 and not as 40.
  Tweens::RotateTo(node, 400, 0.1f);
  Run(0.1f);
  EXPECT_EQ(image->GetColor(), Color(1, 1, 1, 0.3f));
  EXPECT_EQ(group->Alpha(), 0.4f);
  EXPECT_EQ(image->FillAmount(), 0.7f);
  EXPECT_EQ(node->WorldPosition(), Vec2(10, 20));
  EXPECT_EQ(node->SizeDelta(), Vec2(5, 6));
  EXPECT_EQ(node->Scale(), Vec2(3, 3));
  EXPECT_EQ(node->Rotation(), 400);
  // Without a duration the end is reached in the next step.
  Tweens::ColorTo(image, {0, 0.1f, 0.2f, 0.3f}, 0);
  Tweens::MoveLocal(node, {1, 2}, 0);
  world.Step();
  EXPECT_EQ(image->GetColor(), Color(0, 0.1f, 0.2f, 0.3f));
  EXPECT_EQ(node->LocalPosition(), Vec2(1, 2));
}

TEST_F(TweenTest, KeepsTheTimeThatItIsGiven) {
  // Made inside a frame, its time begins there: a slow frame before does not swallow its first part.
  struct Maker : Component {
    std::function<void()> make;
    // Runs within world.Step(), so the tween is made in the middle of the slow frame.
    void Start() override { make(); }
  };
  Tween tween;
  node->Add<Maker>()->make = [&] { tween = Tweens::MoveX(node, 60, 0.3f).SetEase(Ease::Linear); };
  world.Step(0.25);
  EXPECT_EQ(X(), 0);
  Run(0.15f);
  EXPECT_NEAR(X(), 30, 0.01f);
  tween.Pause();
  // Paused time does not count: the 0.15 seconds that were left still are left afterwards.
  Run(1);
  EXPECT_NEAR(X(), 30, 0.01f);
  tween.Play();
  Run(0.15f);
  EXPECT_FALSE(tween.Active());

  // In 0.25 seconds the game's time advances by 0.5, so x is halfway from 60 to 0. The tween in
  // real time has done a quarter of its 60, which is 15.
  world.timeScale = 2;
  Tween game = Tweens::MoveX(node, 0, 1).SetEase(Ease::Linear);
  Tween real = Tweens::MoveY(node, 60, 1).SetEase(Ease::Linear).SetRealTime();
  Run(0.25f);
  EXPECT_NEAR(X(), 30, 0.01f);
  EXPECT_NEAR(node->AnchoredPosition().y, 15, 0.01f);
}

TEST_F(TweenTest, LoopsStartAgainTurnBackOrGoFurther) {
  // No ease is set, and the numbers are those of OutQuad: 10 * 0.4375 = 4.375 after a quarter.
  // Yoyo runs the same curve backwards in time, so a quarter into its second leg it stands where
  // the first stood at three quarters: 9.375. Incremental adds 10 for each finished leg.
  const struct {
    LoopType type;
    float second, third, end;  // a quarter into the second and the third leg, and after three
  } cases[] = {{LoopType::Restart, 4.375f, 4.375f, 10},
               {LoopType::Yoyo, 9.375f, 4.375f, 10},
               {LoopType::Incremental, 14.375f, 24.375f, 30}};
  for (const auto& c : cases) {
    SCOPED_TRACE(int(c.type));
    heard.clear();
    node->SetAnchoredPosition({});
    const Tween tween = Tweens::MoveX(node, 10, 0.4f)
                            .SetLoops(3, c.type)
                            .OnStart(Note("a"))
                            .OnStep(Note("|"))
                            .OnComplete(Note("z"))
                            .OnEnd(Note("."));
    Run(0.5f);
    EXPECT_NEAR(X(), c.second, 0.01f);
    Run(0.4f);
    EXPECT_NEAR(X(), c.third, 0.01f);
    EXPECT_TRUE(tween.Active());
    Run(0.3f);
    EXPECT_EQ(X(), c.end);
    EXPECT_FALSE(tween.Active());
    // The start is told once and the step after each leg, the last included; then come completion
    // and end.
    EXPECT_EQ(heard, "a|||z.");
  }
}

TEST_F(TweenTest, SpinsForHoursWithoutLosingDegrees) {
  Tweens::RotateBy(node, -360, 0.7f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Incremental);
  for (int i = 0; i < 4 * 3600 * 3; ++i) world.Step(1.0 / 3);  // four hours
  const float before = node->Rotation();
  world.Step(0.007);
  // 0.007 of 0.7 seconds is a hundredth of a turn, -3.6 degrees. The remainder makes it irrelevant
  // whether whole turns are kept in the rotation.
  EXPECT_NEAR(std::remainder(node->Rotation() - before, 360), -3.6f, 0.01f);
  // After the program slept, nobody waits for the loops that were missed.
  int steps = 0;
  Tweens::Delayed(0.1f, [&] { ++steps; }).SetLoops(-1).SetRealTime();
  // A million loops of 0.1 seconds would fit into this one step.
  world.Step(100'000);
  EXPECT_LE(steps, 2);
}

// --- Sequences

TEST_F(TweenTest, SequencesPlayTheirStepsInTime) {
  Node* other = Node::Create("Other");
  Tween step = Tweens::MoveX(node, 40, 0.2f).SetEase(Ease::Linear);
  // Append starts at the present end, Join together with the step before it. The steps run from
  // 0.1 to 0.3, the joined one from 0.1 to 0.5, the callback comes at 0.5 and the next step lasts
  // until 0.7. The inserted tween runs from 0.6 to 0.8 and so sets the duration.
  const Tween all = Sequence()
                        .AppendInterval(0.1f)
                        .Append(step)
                        .Join(Tweens::MoveY(other, 80, 0.4f).SetEase(Ease::Linear))
                        .AppendCallback(Note("c"))
                        .Append(Tweens::MoveX(node, 0, 0.2f).SetEase(Ease::Linear).OnStart(Note("s")))
                        .Insert(0.6f, Tweens::MoveX(other, 10, 0.2f))
                        .InsertCallback(0.05f, Note("i"))
                        .OnComplete(Note("z"));
  EXPECT_NEAR(all.Duration(), 0.8f, 1e-5f);
  Run(0.2f);
  // Halfway through its own 0.2 seconds, while the joined tween has done a quarter of its 0.4.
  EXPECT_NEAR(X(), 20, 0.01f);
  EXPECT_NEAR(other->AnchoredPosition().y, 20, 0.01f);
  EXPECT_EQ(heard, "i");
  Run(0.2f);
  EXPECT_EQ(X(), 40);
  // A step that has finished is over, even though its sequence goes on.
  EXPECT_FALSE(step.Active());
  Run(0.2f);
  EXPECT_NEAR(X(), 20, 0.01f) << "starts at what the first step left";
  EXPECT_EQ(heard, "ics");
  Run(0.2f);
  EXPECT_EQ(heard, "icsz");
  EXPECT_EQ(other->AnchoredPosition(), Vec2(10, 80));
}

TEST_F(TweenTest, SequencesLoopFromTheirFirstStartValues) {
  // Values after each tenth of a second, with loops of 0.2 seconds. Restart stands at 0 again at
  // each turn but stays at 20 after the last loop. On Yoyo's way back "a" is passed again, but "b"
  // lies on the turning point itself and is not called twice. Incremental moves each loop 20
  // further.
  const struct {
    LoopType type;
    std::vector<float> ways;
    const char* calls;
  } cases[] = {{LoopType::Restart, {10, 0, 10, 0, 10, 20}, "ab|ab|ab|"},  // at the turn the next loop has begun
               {LoopType::Yoyo, {10, 20, 10, 0, 10, 20}, "ab|a|ab|"},
               {LoopType::Incremental, {10, 20, 30, 40, 50, 60}, "ab|ab|ab|"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(int(c.type));
    heard.clear();
    node->SetAnchoredPosition({});
    Sequence()
        .Append(Tweens::MoveX(node, 10, 0.1f))
        .AppendCallback(Note("a"))
        .Append(Tweens::MoveX(node, 20, 0.1f))
        .AppendCallback(Note("b"))
        .SetLoops(3, c.type)
        .OnStep(Note("|"));
    std::vector<float> ways;
    for (int i = 0; i < 6; ++i) {
      Run(0.1f);
      ways.push_back(X());
    }
    EXPECT_THAT(ways, Pointwise(FloatNear(0.01f), c.ways));
    EXPECT_EQ(heard, c.calls);
  }
}

TEST_F(TweenTest, EndlessSequencesTurnBackWhole) {
  // A pulse of two values together, and a sequence within one.
  Image* image = node->Add<Image>();
  // One way takes 0.2 seconds: the scale goes from 1 to 2, while the alpha goes from 1 to 0 and
  // then up to 0.5.
  Tween pulse = Sequence()
                    .Append(Tweens::ScaleTo(node, 2, 0.2f).SetEase(Ease::Linear))
                    .Join(Sequence().Append(Tweens::Alpha(image, 0, 0.1f)).Append(Tweens::Alpha(image, 0.5f, 0.1f)))
                    .SetLoops(-1, LoopType::Yoyo);
  Run(0.1f);
  EXPECT_NEAR(node->Scale().x, 1.5f, 0.01f);
  EXPECT_NEAR(image->Alpha(), 0, 0.01f);
  // Each pass is a full period of 0.4 seconds, from the middle of the way out to the same place
  // again: first the far turn, then the start.
  for (int i = 0; i < 3; ++i) {
    Run(0.1f);
    EXPECT_NEAR(image->Alpha(), 0.5f, 0.01f);
    Run(0.2f);
    EXPECT_NEAR(node->Scale().x, 1, 0.01f);
    EXPECT_NEAR(image->Alpha(), 1, 0.01f);
    Run(0.1f);
  }
  // An endless tween has no last value, so completing it only stops it where it is.
  pulse.Complete();
  EXPECT_FALSE(pulse.Active());
  EXPECT_NEAR(node->Scale().x, 1.5f, 0.01f) << "no end to jump to";
}

// --- Ways

TEST_F(TweenTest, PunchesAndShakesLeaveNothingBehind) {
  // Punches and shakes are kept in the node's wobble, apart from its real position, scale and
  // rotation. Several can therefore run together with no change to what AnchoredPosition() gives.
  node->SetAnchoredPosition({5, 6});
  Tweens::PunchPosition(node, {-33.3f, 0.1f}, 0.35f, 1, 0.5f);
  Tweens::PunchScale(node, {0.18f, 0.18f}, 0.3f);
  Tweens::PunchRotation(node, 4, 0.45f, 8, 0.6f);
  Tweens::ShakeRotation(node, 0.5f, 7, 24, 90, false);
  Tweens::ShakeScale(node, 1, {0.1f, 0.3f});
  Tween killed = Tweens::ShakePosition(node, 9, {24, 17}, 20);
  Run(0.1f);
  // The punch is 33.3 long and the shake at most 29.4, together about 63.
  EXPECT_LT(node->wobble.position.Length(), 70);
  EXPECT_NE(node->wobble.position, Vec2());
  EXPECT_NE(node->wobble.scale, Vec2());
  EXPECT_NE(node->wobble.rotation, 0);
  EXPECT_EQ(node->AnchoredPosition(), Vec2(5, 6)) << "reading gives it without them";
  Run(0.5f);
  // This one has seconds left, so killing it must take its share out of the wobble. The others
  // have run out by 1.1 seconds.
  killed.Kill();
  Run(0.5f);
  EXPECT_EQ(node->wobble.position, Vec2());
  EXPECT_EQ(node->wobble.scale, Vec2());
  EXPECT_EQ(node->wobble.rotation, 0);
}

TEST_F(TweenTest, PunchesSwingOutAndBackShakesAlongTheirAxis) {
  // Gives the least x in x and the greatest in y, both starting from 0. A swing to one side only
  // therefore leaves the other at exactly 0.
  const auto reach = [&](int frames) {  // how far it swings to both sides
    Vec2 sides;
    while (frames-- > 0) {
      world.Step();
      sides = {std::min(sides.x, node->wobble.position.x), std::max(sides.y, node->wobble.position.x)};
      EXPECT_NEAR(node->wobble.position.y, 0, 0.001f);
    }
    return sides;
  };
  Tweens::PunchPosition(node, {-30, 0}, 0.6f, 1, 0.5f);
  Vec2 sides = reach(36);
  EXPECT_NEAR(sides.x, -30, 0.5f);
  EXPECT_EQ(sides.y, 0) << "one swing out and one home";
  // The last argument, 0, keeps the shake on the line of its strength, so y does not move.
  Tweens::ShakePosition(node, 0.4f, {28, 0}, 24, 0);
  sides = reach(24);
  EXPECT_LT(sides.x, -20);
  EXPECT_GT(sides.y, 20);
}

TEST_F(TweenTest, JumpsHopOnTheirWay) {
  Tweens::Jump(node, {100, 50}, 30, 2, 1).SetEase(Ease::Linear);
  Run(0.25f);
  EXPECT_NEAR(X(), 25, 0.01f);
  // Two hops in one second put the top of the first at 0.25: a quarter of the 50 plus the height
  // of 30. At 0.5 the node is down between the hops, on the straight line.
  EXPECT_NEAR(node->AnchoredPosition().y, 12.5f + 30, 0.01f);
  Run(0.25f);
  EXPECT_NEAR(node->AnchoredPosition().y, 25, 0.01f);
  Run(0.5f);
  EXPECT_EQ(node->AnchoredPosition(), Vec2(100, 50));
}

TEST_F(TweenTest, PathsRunThroughTheirPointsAtEvenSpeed) {
  node->SetAnchoredPosition({0, 100});
  // The straight distances are about 141, 202 and 270. If each part took the same time, the last
  // would run nearly twice as fast as the first, and the check of the slowest frame would fail.
  const std::vector<Vec2> points{{100, 200}, {130, 0}, {400, 0}};
  Tweens::Path(node, points, 2).SetEase(Ease::Linear);
  std::vector<float> nearest(points.size(), 1e9f);
  Vec2 last = node->AnchoredPosition();
  float slowest = 1e9f, fastest = 0;
  for (int i = 0; i < 120; ++i) {
    world.Step();
    const Vec2 at = node->AnchoredPosition();
    for (size_t p = 0; p < points.size(); ++p) nearest[p] = std::min(nearest[p], (at - points[p]).Length());
    slowest = std::min(slowest, (at - last).Length()), fastest = std::max(fastest, (at - last).Length());
    last = at;
  }
  EXPECT_EQ(last, points.back());
  // Frames rarely fall exactly on a point, but none may be missed by more than one frame's way.
  for (float distance : nearest) EXPECT_LT(distance, fastest);
  EXPECT_GT(slowest, fastest * 0.8f);
}

// --- Ends

TEST_F(TweenTest, KillStopsAndCompleteJumpsToTheEnd) {
  Tween tween = Tweens::MoveX(node, 10, 1).SetEase(Ease::Linear).OnComplete(Note("z")).OnEnd(Note("."));
  Run(0.5f);
  tween.Kill();
  // The tween is over by now, so asking for its end neither moves the node nor calls OnEnd again.
  tween.Kill(true);
  Run(1);
  EXPECT_NEAR(X(), 5, 0.01f);
  EXPECT_EQ(heard, ".");

  heard.clear();
  tween = Sequence()
              .Append(Tweens::MoveX(node, 20, 1).OnComplete(Note("x")))
              .AppendCallback(Note("c"))
              .Append(Tweens::MoveY(node, 30, 1).OnStart(Note("s")))
              .SetDelay(3)
              .OnComplete(Note("z"))
              .OnEnd(Note("."));
  // Skips the delay and plays the steps in their order. The calls within them come first, then
  // completion and end of the whole.
  tween.Complete();
  EXPECT_EQ(node->AnchoredPosition(), Vec2(20, 30));
  EXPECT_EQ(heard, "xcsz.");
}

TEST_F(TweenTest, TargetsAreToldApart) {
  Image* image = node->Add<Image>();
  CanvasGroup* group = node->Add<CanvasGroup>();
  Tweens::MoveX(node, 10, 1);
  Tweens::PunchScale(node, {1, 1}, 1);
  Tweens::Alpha(image, 0, 1);
  Tweens::Alpha(group, 0, 1);
  Run(0.1f);
  // Counts the move and the punch. The image and the group on the same node are targets of their
  // own and keep running.
  EXPECT_EQ(Tweens::Kill(node), 2);
  EXPECT_EQ(node->wobble.scale, Vec2());
  EXPECT_FALSE(Tweens::Moving(node));
  EXPECT_TRUE(Tweens::Moving(image));
  EXPECT_EQ(Tweens::Complete(image), 1);
  EXPECT_EQ(image->Alpha(), 0);
  EXPECT_GT(group->Alpha(), 0.5f);
  EXPECT_EQ(Tweens::Kill(nullptr), 0);
}

TEST_F(TweenTest, StoppingATargetReachesIntoSequences) {
  Image* flash = node->Add<Image>();
  const auto play = [&] {
    Tweens::Kill(flash);
    flash->SetEnabled(true);
    flash->SetAlpha(0);
    Sequence().Append(Tweens::Alpha(flash, 1, 0.1f)).Append(Tweens::Alpha(flash, 0, 0.3f)).AppendCallback([flash] {
      flash->SetEnabled(false);
    });
  };
  play();
  Run(0.3f);
  // The first sequence would hide the image at 0.4 seconds. The second is 0.15 seconds old at the
  // check and has just begun to fade, so it must still be seen.
  play();
  Run(0.15f);
  EXPECT_TRUE(flash->Enabled()) << "hidden by the first one";
  EXPECT_GT(flash->Alpha(), 0.5f);

  Tweens::Kill(flash);
  Tween both = Sequence()
                   .Append(Tweens::Alpha(flash, 0, 0.1f))
                   .Join(Tweens::MoveX(node, 10, 0.2f))
                   .Append(Tweens::Alpha(flash, 1, 0.2f))
                   .SetLoops(2)
                   .OnComplete(Note("z"));
  Run(0.05f);
  // Counts both alpha tweens, also the one that has not begun. The move and the timing of the
  // sequence stay: two loops of 0.4 seconds end at 0.05 + 0.75.
  EXPECT_EQ(Tweens::Kill(flash), 2);
  const float alpha = flash->Alpha();
  Run(0.75f);
  EXPECT_EQ(flash->Alpha(), alpha) << "neither later steps nor later loops move it";
  EXPECT_EQ(X(), 10);
  EXPECT_EQ(heard, "z") << "the rest went on";
}

TEST_F(TweenTest, DiesSilentlyWithItsTarget) {
  Image* image = node->Add<Image>();
  Node* panel = Node::Create("Panel");
  // Each of these hangs on the node, its image or the panel. A digit in the text would betray a
  // callback that ran after its target had died.
  const Tween tweens[] = {
      Tweens::MoveX(node, 10, 1).OnComplete(Note("1")),
      Tweens::Alpha(image, 0, 1).SetDelay(0.5f).OnStart(Note("2")),
      Sequence()
          .Append(Tweens::MoveX(node, 5, 0.1f))
          .Join(Tweens::Alpha(image, 0, 0.1f))
          .AppendInterval(1)
          .AppendCallback(Note("3")),
      Tweens::Delayed(0.3f, Note("4")).BindTo(panel),
      Tweens::Value(0, 1, 1, [](float) { heard += heard.empty() ? "" : "5"; }).BindTo(image),
  };
  // Its first step is done when the node dies and its second moves another target, so it goes on
  // to its callback.
  const Tween lives = Sequence()
                          .Append(Tweens::MoveX(node, 5, 0.2f))
                          .Append(Tweens::MoveX(panel->Parent() ? panel : Node::Create("Other"), 5, 0.2f))
                          .AppendCallback(Note("6"));
  Run(0.2f);
  Destroy(node);
  Destroy(panel);
  world.Step();
  for (const Tween& tween : tweens) EXPECT_FALSE(tween.Active());
  EXPECT_TRUE(lives.Active());
  Run(1);
  EXPECT_EQ(heard, "6");
  EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(TweenTest, WithoutATargetItIsOverAtOnce) {
  // With nothing to move, neither the delay nor the endless loops hold it up, but its completion
  // is still told. A path without points is over in the same way.
  const Tween tween = Tweens::Alpha(static_cast<Image*>(nullptr), 1, 5).SetDelay(5).SetLoops(-1).OnComplete(Note("z"));
  Sequence().Append(Tweens::Path(node, {}, 5)).AppendCallback(Note("c"));
  world.Step();
  EXPECT_FALSE(tween.Active());
  EXPECT_EQ(heard, "zc");
}

TEST_F(TweenTest, CallbacksMayDoAnything) {
  // The handles are captured by reference, as the callbacks need what is assigned to them only
  // after the lambdas are made.
  Tween self, steps, other = Tweens::MoveY(node, 10, 9).OnEnd(Note("o"));
  self = Tweens::MoveX(node, 10, 0.1f).OnComplete([&] {
    other.Kill();
    self.Kill(true);
    // Replaces the function that is being called at this moment; its captures must live until it
    // returns, as the next lines use them.
    self.OnComplete(nullptr);  // while it runs
    self = Tweens::MoveX(node, 0, 0.1f).OnComplete(Note("again"));
    // So many new tweens may make their storage grow while one of them is still in its callback.
    for (int i = 0; i < 100; ++i) Tweens::Delayed(0, Note(i ? "" : "+"));
  });
  steps = Tweens::Delayed(0.05f, [&] {
            heard += "t";
            // Completes the tween from its own callback: "t" comes once and not three times.
            steps.Complete();
          }).SetLoops(3);
  Node* doomed = Node::Create("Doomed");
  // The target goes before the first move, so the tween ends without completing.
  Tweens::MoveX(doomed, 5, 1).OnStart([=] { Destroy(doomed); }).OnComplete(Note("!"));
  Sequence sequence;
  // A sequence that kills itself in its first callback must run none of its later steps.
  sequence.AppendCallback([&] { sequence.Kill(); })
      .AppendCallback(Note("!"))
      .Append(Tweens::MoveY(doomed, 1, 1))
      .OnComplete(Note("!"));
  // Kills all tweens from within one of them, a second before the last "!" would come.
  Tweens::Delayed(0, [] { Tweens::KillAll(); }).SetDelay(1);
  Tweens::Delayed(2, Note("!"));
  Run(0.5f);
  EXPECT_EQ(heard, "to+again");
  Run(2);
  EXPECT_EQ(heard, "to+again");
  EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(TweenTest, ErrorsAreLoggedAndTheOthersGoOn) {
  const Ref<Node> missing;
  node->Add<Image>();
  // An error in a callback is logged but does not stop the tween, which still completes.
  Tweens::MoveX(node, 10, 0.1f).OnStart([=] { missing->SetActive(false); }).OnComplete(Note("z"));
  // An error while setting the value ends the tween; otherwise it would be logged again in each
  // frame.
  const Tween value = Tweens::Value(0, 1, 1, [=](float v) { missing->SetRotation(v); });
  Run(0.5f);
  EXPECT_EQ(heard, "z");
  EXPECT_FALSE(value.Active());
  EXPECT_EQ(Log::ErrorCount(), 2) << "the value's only once";
  EXPECT_TRUE(Log::Has("Node tween: missing reference"));
}

// --- Waiting

TEST_F(TweenTest, WhoWaitsGoesOnAfterAnyEnd) {
  // Takes both arguments by value, because the coroutine keeps them while it is suspended, long
  // after the call.
  const auto wait = [](Tween tween, std::string what) -> Task<> {
    co_await tween;
    heard += what;
  };
  Node* doomed = Node::Create("Doomed");
  Tween killed = Tweens::MoveX(node, 1, 9);
  wait(Tweens::MoveX(node, 1, 0.1f), "completed ");
  wait(Tweens::MoveX(doomed, 1, 9), "died ");
  wait(killed, "killed ");
  wait(killed, "twice ");
  wait({}, "none ");
  wait(Tweens::MoveX(nullptr, 1, 9), "empty ");
  // An empty handle and a tween without a target do not suspend at all, so these are heard before
  // the first step.
  EXPECT_EQ(heard, "none empty ");
  Run(0.1f);
  Destroy(doomed);
  world.Step();
  killed.Kill();
  world.Step();
  EXPECT_EQ(heard, "none empty completed died killed twice ");
  // Waiting for a tween that is already over goes on at once.
  wait(killed, "late ");
  EXPECT_TRUE(heard.ends_with("late "));
}

TEST_F(TweenTest, InASynchronousScopeWaitsLeaveThemAtTheirEnd) {
  const auto play = [](Ref<Node> node) -> Task<> {
    co_await Tweens::MoveX(node.Get(), 10, 3).SetDelay(2);
    co_await Sequence().Append(Tweens::MoveY(node.Get(), 20, 1)).AppendCallback(Note("c")).SetLoops(2);
    co_await Tweens::RotateBy(node.Get(), 360, 1).SetLoops(-1);
    heard += "over";
  };
  {
    // Within this scope a wait takes the tween straight to its end, past delay and loops. The spin
    // has no end and yet must not hold the coroutine, which finishes without a single step of the
    // world.
    const SynchronousScope scope;
    play(node);
    EXPECT_EQ(heard, "ccover");
    EXPECT_EQ(node->AnchoredPosition(), Vec2(10, 20));
  }
  Run(1);
  // The endless spin must be gone as well, not just left waiting.
  EXPECT_FALSE(Tweens::Moving(node));
}

TEST_F(TweenTest, AsksForNoMemoryWhileTheyRun) {
  for (int i = 0; i < 300; ++i) {
    Node* own = Node::Create("Own");
    Tweens::MoveX(own, 10, 1);
    Tweens::ShakePosition(own, 1, {5, 5});
    Tweens::Path(own, {{1, 2}, {3, 4}}, 1).SetDelay(0.1f);
    // The text has at most one character, which fits into the string itself, so the callback asks
    // for no memory of its own.
    Tweens::Value(0, 1, 1, [own, i](float) { heard.resize(own ? size_t(i % 2) : 0); }).OnStart([own, i] {
      heard.resize(own ? size_t(i % 2) : 0);
    });
    Sequence().Append(Tweens::ScaleTo(own, 2, 0.1f)).Append(Tweens::ScaleTo(own, 1, 0.1f)).SetLoops(-1, LoopType::Yoyo);
  }
  // The first step stays outside the count, which is about tweens that are already running.
  Tweens::Step();
  const int64_t before = Allocations();
  for (int i = 0; i < 50; ++i) {
    // Moves the clock by hand and steps the tweens alone, so that nothing else in the world is
    // counted. 50 frames stay below one second, so the long tweens do not end meanwhile.
    world.time += world.delta = 1.0 / 60;
    ++world.frame;
    Tweens::Step();
  }
  EXPECT_EQ(Allocations(), before);
}

TEST(TweenWorldTest, TheWorldsEndForgetsThem) {
  const auto held = std::make_shared<int>();
  heard.clear();
  Tween kept;
  {
    World world;
    Tweens::Install(world);
    // Both callbacks share ownership of held, so its use count tells whether they were freed.
    kept = Sequence().AppendInterval(1).AppendCallback([held] {}).OnEnd([held] { heard += "!"; });
    world.Step();
  }
  // The handle outlives the world and must still give an answer. The callbacks are freed with the
  // world, but OnEnd is not called.
  EXPECT_FALSE(kept.Active());
  EXPECT_EQ(held.use_count(), 1);
  EXPECT_EQ(heard, "");
}

}  // namespace
}  // namespace sixfold
