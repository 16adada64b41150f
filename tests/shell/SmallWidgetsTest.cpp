/*
 * Checks small shell widgets one at a time in a bare World, without starting the game. Time passes
 * only when a test steps the world, so results can be given frame by frame. The fixture's node
 * carries the widget under test, and tests that run several cases put a new node in its place for
 * each.
 */
#include <gtest/gtest.h>

#include "data/GameColors.h"
#include "engine/core/World.h"
#include "shell/UnScaledTime.h"
#include "shell/ui/FlatWhite.h"
#include "shell/ui/InstancePool.h"
#include "shell/ui/SelfRotateEffect.h"
#include "shell/ui/SpriteAnimation.h"
#include "shell/ui/UIBase.h"
#include "shell/ui/VenueBackground.h"
#include "shell/ui/VenueBackgroundHost.h"
#include "shell/ui/VenueHold.h"

namespace sixfold {
namespace {

class SmallWidgetsTest : public testing::Test {
 protected:
  SmallWidgetsTest() {
    Tweens::Install(world);
    node = Node::Create("Node");
  }
  // Wakes with its fields set, as from a template.
  template <class T>
  T* Add(const std::function<void(T&)>& set) {
    // A component added to an inactive node does not wake yet, so the fields are set first and
    // waking, on reactivation, already sees them.
    node->SetActive(false);
    T* added = node->Add<T>();
    set(*added);
    node->SetActive(true);
    return added;
  }
  void Step(int frames) {
    while (frames-- > 0) world.Step();
  }
  World world;
  Node* node;
  Sprite shop, church;
};

TEST_F(SmallWidgetsTest, TheVenueStaysUntilItsLastUserLeaves) {
  Image* image = node->Add<Image>();
  VenueBackground::Enter(&shop);  // nobody shows it yet
  node->Add<VenueBackgroundHost>();
  EXPECT_FALSE(image->Enabled());

  const auto shows = [&](const Sprite* sprite, int holds) {
    EXPECT_EQ(image->GetSprite(), sprite);
    EXPECT_EQ(image->Enabled(), sprite != nullptr);
    EXPECT_EQ(VenueBackground::HoldCount(), holds);
  };
  // Only this call and the next one count. The Enter made before there was a host left no hold
  // behind, so the number is 2 and not 3.
  VenueBackground::Enter(&shop);
  VenueBackground::EnterCurrent();
  shows(&shop, 2);
  // Changes the picture for everyone who holds the venue and leaves the number of holds alone.
  VenueBackground::SetCurrent(&church);
  shows(&church, 2);
  VenueBackground::Leave();
  shows(&church, 1);
  VenueBackground::Leave();
  shows(nullptr, 0);
  // One Leave too many stops at 0; if it went to -1, the Enter after it would give 0 and not 1. A
  // hold without a picture counts too, though the image stays disabled.
  VenueBackground::Leave();
  VenueBackground::Enter(nullptr);
  shows(nullptr, 1);

  VenueBackground::Enter(&shop);
  // An image that is not the registered one must not take the venue away from the one that is.
  VenueBackground::Unregister(Node::Create("Other")->Add<Image>());
  shows(&shop, 2);
  // Two holds are still open here. When the host goes, they and the picture go with it, so nothing
  // points to the sprite of a venue that is gone.
  Destroy(node);
  Step(1);
  EXPECT_EQ(VenueBackground::Current(), nullptr);
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

// The using declarations make fields of the base class public, so a test can set them as a
// template would.
struct Frames : SpriteAnimation {
  using SpriteAnimation::hasEnd, SpriteAnimation::hitFrame, SpriteAnimation::isLoop, SpriteAnimation::playSpeed,
      SpriteAnimation::sprites;
};

TEST_F(SmallWidgetsTest, SpritesPlayAtTheirSpeedAndTellHitAndEnd) {
  const Sprite pictures[3];
  for (const bool loop : {false, true}) {
    SCOPED_TRACE(loop);
    node = Node::Create("Effect");
    std::string heard;
    // Three pictures in 0.1 s are two frames each. Without a loop the hit is heard on reaching
    // picture 1, the end after six frames, and picture 2 stays. With a loop and hitFrame 0, the
    // end and then the hit are heard each time it wraps, but no hit at the very start.
    Frames* frames = Add<Frames>([&](Frames& f) {
      for (const Sprite& picture : pictures) f.sprites.emplace_back(&picture);
      f.isLoop = loop, f.hasEnd = true, f.hitFrame = loop ? 0 : 1;
      f.onHit = [&] { heard += "h"; };
      f.onEnd = [&] { heard += "e"; };
    });
    EXPECT_FLOAT_EQ(frames->GetDuration(), 0.1f);
    const SpriteRenderer* shown = node->Get<SpriteRenderer>();
    for (int i = 0; i < 13; ++i) {
      // The distance from the start of the array is the picture's number, written down before each
      // step.
      heard += char('0' + (shown->GetSprite() - pictures));
      Step(1);
    }
    EXPECT_EQ(heard, loop ? "001122eh001122eh0" : "00h1122e2222222");
    if (loop) continue;
    frames->Play();
    Step(1);
    EXPECT_EQ(shown->GetSprite(), &pictures[2]) << "not rewound";
    frames->Reset();
    EXPECT_EQ(shown->GetSprite(), &pictures[0]);
    // A speed of 0 does not stop the animation or make its duration infinite: the three pictures
    // take 5 s, or 100 frames each. After 100 steps the first one is therefore still showing.
    frames->SetPlaySpeed(0);
    EXPECT_FLOAT_EQ(frames->GetDuration(), 3 / 0.6f);
    frames->Play();
    Step(100);
    EXPECT_EQ(shown->GetSprite(), &pictures[0]);
  }
  EXPECT_EQ(Node::Create("Empty")->Add<SpriteAnimation>()->GetDuration(), 0);
}

struct Effect : SelfRotateEffect {
  using SelfRotateEffect::duration;
};

TEST_F(SmallWidgetsTest, TurningEffectsGrowStayAndShrink) {
  // The effect grows for 0.3 s, fast at first: half way it has 75 % of the full scale 2, which is
  // 1.5. It shrinks during the last 0.3 s, slowly at first: with a duration of 1 it has 1.944 at
  // 0.75 s and 1.111 at 0.9 s. With 0.5 there is no room for both, so shrinking starts when
  // growing is done and ends at 0.6 s.
  const struct {
    float duration;
    std::vector<float> scales;  // every 0.15 s
  } cases[] = {{1, {1.5f, 2, 2, 2, 1.944f, 1.111f, 0}}, {0.5f, {1.5f, 2, 1.5f, 0, 0}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.duration);
    node = Node::Create("Effect");
    node->SetScale(2);
    SpriteRenderer* sprite = node->Add<SpriteRenderer>();
    Add<Effect>([&](Effect& effect) { effect.duration = c.duration; });
    Step(1);
    EXPECT_EQ(node->Scale(), Vec2());
    EXPECT_EQ(sprite->color.a, 0);
    for (const float scale : c.scales) {
      Step(9);
      EXPECT_NEAR(node->Scale().x, scale, 0.01f);
    }
    EXPECT_EQ(sprite->color.a, 0);
    const float before = node->Rotation();
    // Six frames are 0.1 s, so it turns by 120 degrees a second, and goes on turning when nothing
    // of it can be seen.
    Step(6);
    EXPECT_NEAR(node->Rotation() - before, -12, 0.01f);
  }
}

TEST_F(SmallWidgetsTest, RealTimeIgnoresTheGamesSpeed) {
  UnScaledTime::Spawn();
  Time::SetScale(0.5f);
  world.Step(0.25);
  world.Step(0.25);
  EXPECT_FLOAT_EQ(UnScaledTime::deltaTime(), 0.25f);
  // A single step counts for at most 1 in deltaTime, while time takes it in full: 0.25 + 0.25 +
  // 100 = 100.5.
  world.Step(100);
  EXPECT_FLOAT_EQ(UnScaledTime::deltaTime(), 1) << "a stall";
  EXPECT_FLOAT_EQ(UnScaledTime::time(), 100.5f);
}

TEST_F(SmallWidgetsTest, CopiesAreUsedAgain) {
  InstancePool pool(node, 1);
  Node* first = pool.Fetch();
  Node* second = pool.Fetch();
  EXPECT_TRUE(first->Active() && second->Active() && first != second);
  pool.Recycle(first);
  EXPECT_FALSE(first->Active());
  EXPECT_EQ(pool.Fetch(), first);
  // This copy was never given back, and Dispose has to destroy it all the same. The reference
  // turns empty once the world has stepped.
  const Ref<Node> left = second;
  pool.Dispose();
  world.Step();
  EXPECT_FALSE(left);
}

TEST_F(SmallWidgetsTest, ColoursAreFoundByWhatTheyStandFor) {
  EXPECT_EQ(GameColors::ForElement(ElementType::None), kWhite);
  EXPECT_EQ(GameColors::ForElement(ElementType::Dark), GameColors::FromHex(0x673DFF));
  EXPECT_EQ(GameColors::ForElement(ElementType::Light), GameColors::FromHex(0xFEFFC3));
  EXPECT_EQ(GameColors::ForSkillType(SkillType::Passive), GameColors::FromHex(0xF5CE55));
  // A value outside the enum still gets a colour.
  EXPECT_EQ(GameColors::ForSkillType(SkillType(99)), GameColors::FromHex(0xA8B2C8));
  EXPECT_EQ(GameColors::ForRarity(SoulGemRarity::White), kWhite);
  EXPECT_EQ(GameColors::ForRarity(SoulGemRarity::Red), GameColors::FromHex(0xFF2E2E));

  Image* image = node->Add<Image>();
  FlatWhite::Apply(image);
  EXPECT_TRUE(image->FlatWhite());
  FlatWhite::Clear(image);
  FlatWhite::Clear(nullptr);
  EXPECT_FALSE(image->FlatWhite());
}

TEST_F(SmallWidgetsTest, AVenueIsHeldUntilItsPanelHasClosed) {
  UIBase* panel = node->Add<UIBase>();
  // The panel now owns the hold and releases it when it is destroyed, whereas the one in the block
  // below is released at the end of its scope.
  VenueHold::Enter(nullptr).GiveTo(*panel);
  {
    const VenueHold another = VenueHold::EnterCurrent();
    EXPECT_EQ(VenueBackground::HoldCount(), 2);
  }
  EXPECT_EQ(VenueBackground::HoldCount(), 1);
  // An empty hold adds nothing to the count, and giving it away must not replace the hold the
  // panel already has.
  VenueHold().GiveTo(*panel);  // of a venue without a picture
  Destroy(node);
  Step(1);
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

}  // namespace
}  // namespace sixfold
