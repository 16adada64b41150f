/*
 * Checks the order in which events reach their listeners, what happens when listeners are added,
 * removed or destroyed meanwhile, and the packing of parameters into a string. Listeners write
 * letters into a shared string, which Fire empties before each event, so the string shows who was
 * called and in which order.
 */
#include "shell/EventManager.h"

#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "shell/GameManager.h"
#include "shell/ParamUtil.h"

namespace sixfold {
namespace {

const EventType *const kA = BattleEvents::RoundStart, *const kB = BattleEvents::RoundEnd;

// Adds up what it hears: the number itself for an int, 100 for anything else.
struct Listener : Component {
  void Hear(const EventParam& param) { heard += param.type() == typeid(int) ? std::any_cast<int>(param) : 100; }
  int heard = 0;
};

class EventManagerTest : public testing::Test {
 protected:
  // The flag is global and one test sets it, so it is reset for the tests that follow.
  ~EventManagerTest() override { GameManager::SetQuitting(false); }
  // Writes its letter.
  EventListener Write(char letter) {
    return EventListener([this, letter](const EventParam&) { heard += letter; });
  }
  std::string Fire(const EventType* type) {
    heard.clear();
    EventManager::FireEvent(type);
    return heard;
  }
  World world;
  std::string heard;
};

TEST_F(EventManagerTest, CallsInTheirOrderThoseWhoListenedBefore) {
  const EventListener a = Write('a'), late = Write('l');
  const EventListener b([&](const EventParam& param) {
    heard += std::any_cast<const EventType*>(param) == kA ? 'b' : '?';  // without a payload, the token
    EventManager::RemoveListener(kA, a);
    EventManager::AddListener(kA, late);
  });
  // The first event still calls all three, though b removes an a and adds l on the way. The list
  // is then a, b, l, which gives "abl", and after that b, l, l.
  for (const EventListener& listener : {a, b, a}) EventManager::AddListener(kA, listener);
  EXPECT_EQ(Fire(kA), "aba");
  EXPECT_EQ(Fire(kA), "abl") << "the last of two equal ones went first";
  EXPECT_EQ(Fire(kB), "");

  // While quitting, both calls must do nothing. Had only the removal worked, the result would be
  // "ll"; had both, "llb".
  GameManager::SetQuitting(true);
  EventManager::RemoveListener(kA, b);
  EventManager::AddListener(kA, b);
  EXPECT_EQ(Fire(kA), "bll");
}

TEST_F(EventManagerTest, ADestroyedListenerIsSilent) {
  Listener* listener = Node::Create("Listener")->Add<Listener>();
  EventManager::AddListener(kA, {listener, &Listener::Hear});
  EventManager::FireEvent(kA, 3);
  // It never listened to kB, so this must leave its place at kA alone: 3 and 100 make 103.
  EventManager::RemoveListener(kB, {listener, &Listener::Hear});
  EventManager::FireEvent(kA);
  EXPECT_EQ(listener->heard, 103);
  Destroy(&listener->GetNode());
  world.Step();
  // The component is gone, so there is no sum left to compare. The event just must not run into
  // it.
  EventManager::FireEvent(kA, 3);
}

TEST_F(EventManagerTest, WaitsForAllOfThemAndMayFireThemAgain) {
  const EventListener all([&](const EventParam& param) {
    heard += std::any_cast<const EventType*>(param) == kA ? 'A' : 'B';
    // The limit of nine letters ends the recursion if the inner event should ever call this same
    // callback again, so the test fails instead of hanging.
    if (heard.size() < 9) EventManager::FireEvent(kA);  // begins the next round, not this one again
  });
  EventManager::AddListeners({kA, kB}, all);
  // The repeated kA counts once, and kB completes the round. The callback's own kA then opens the
  // next one, which a single kB completes.
  EXPECT_EQ(Fire(kA) + Fire(kA) + Fire(kB), "B");
  EXPECT_EQ(Fire(kB), "B") << "the callback's own event counts";
  EventManager::RemoveListeners({kA, kB}, all);
  EXPECT_EQ(Fire(kA) + Fire(kB), "");
}

TEST_F(EventManagerTest, ASecondManagerRemovesOnlyItself) {
  EventManager::AddListener(kA, Write('a'));
  const Ref<EventManager> second = Node::Create("Second")->Add<EventManager>();
  world.Step();
  EXPECT_FALSE(second);
  EXPECT_EQ(Fire(kA), "a");
}

TEST(ParamUtil, GivesBackWhatWasPacked) {
  const auto values = ParamUtil::Unpack(ParamUtil::Pack(5, 0.15f, true, "uid", nullptr));
  ASSERT_EQ(values.size(), 5u);
  EXPECT_EQ(ParamUtil::Get<int>(values, 0), 5);
  EXPECT_EQ(ParamUtil::Get<float>(values, 1), 0.15f);
  EXPECT_TRUE(ParamUtil::Get<bool>(values, 2));
  EXPECT_EQ(ParamUtil::Get<std::string>(values, 3), "uid");
  EXPECT_FALSE(values[4].has_value());

  EXPECT_EQ(ParamUtil::Pack(), "");
  // A bad or missing count gives an empty list. The literal is split because \x1F5 would be read
  // as one escape.
  for (const char* broken : {"", "x",
                             "-1\x1Fi\x1F"
                             "5",
                             "0"})
    EXPECT_TRUE(ParamUtil::Unpack(broken).empty()) << broken;
  // Announces three values but carries two, so the third comes back empty.
  const auto cut = ParamUtil::Unpack("3\x1Fi\x1Fx\x1Fs\x1Fy");
  ASSERT_EQ(cut.size(), 3u);
  EXPECT_EQ(ParamUtil::Get<std::string>(cut, 0), "x") << "no number: the text itself";
  EXPECT_FALSE(cut[2].has_value());
}

}  // namespace
}  // namespace sixfold
