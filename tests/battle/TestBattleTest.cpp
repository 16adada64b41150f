#include <gtest/gtest.h>

#include "battle/buffs/AttributeBuffs.h"
#include "battle/buffs/BuffRegistry.h"
#include "battle/buffs/OnHitBuff.h"
#include "battle/buffs/StatusBuff.h"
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
TEST(BuffRegistry, KnowsTheFamilyOfEachKind) {
  TestBattle battle;
  for (int number = 0; number < EnumCount<BuffId>(); ++number) {
    const BuffId id = BuffId(number);
    const Shared<Buff> buff = BuffRegistry::Make(id);
    if (!buff) continue;
    EXPECT_EQ(buffIdsOf<OnHitBuff>.Contains(id), dynamic_cast<OnHitBuff*>(buff.Get()) != nullptr) << ToName(id);
    EXPECT_EQ(buffIdsOf<StatusBuff>.Contains(id), dynamic_cast<StatusBuff*>(buff.Get()) != nullptr) << ToName(id);
    EXPECT_EQ(buffIdsOf<AttributeModifierBuff>.Contains(id),
              dynamic_cast<AttributeModifierBuff*>(buff.Get()) != nullptr)
        << ToName(id);
  }
}

}  // namespace
}  // namespace sixfold
