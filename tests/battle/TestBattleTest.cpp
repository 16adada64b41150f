#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

TEST(TestBattle, IsOverWithinOneCall) {
  TestBattle battle;
  const auto outcome = battle.Fight({{.level = 30}}, {{}, {}});
  EXPECT_TRUE(outcome.win);
  EXPECT_FALSE(outcome.capped);
  EXPECT_GE(outcome.rounds, 1);
}

TEST(TestBattle, FindsNobodyWhoCanWinBeforeTheCap) {
  TestBattle battle;
  const auto outcome = battle.Fight({{.skills = {{}}}}, {{.skills = {{}}}}, 3);
  EXPECT_FALSE(outcome.win);
  EXPECT_TRUE(outcome.capped);
  EXPECT_EQ(outcome.rounds, 3);
}

// Buffs are found by their kind, so a class must be listed with the family that it belongs to.
}  // namespace
}  // namespace sixfold
