// What items do, and that one is consumed only when it does something.
#include <gtest/gtest.h>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "explore/ExploreData.h"
#include "explore/ItemEffect.h"
#include "explore/ItemEffectController.h"
#include "explore/ItemUsage.h"

namespace sixfold {
namespace {

constexpr const char* kItems = R"([
  {"itemId": "Heal", "effectType": "HealHp", "effectParam": "30%"},
  {"itemId": "Revive", "effectType": "Revive", "effectParam": "10"},
  {"itemId": "Sp", "effectType": "RestoreSp", "effectParam": "50%"},
  {"itemId": "Broken", "effectType": "HealHp", "effectParam": "much"},
  {"itemId": "Torch", "effectType": "Torch", "effectParam": " 7 ", "requireTarget": false},
  {"itemId": "PlainTorch", "effectType": "Torch", "effectParam": "-3", "requireTarget": false},
  {"itemId": "Reveal", "effectType": "RevealMap", "requireTarget": false}])";

struct ItemUsageTest : testing::Test {
  ItemUsageTest() {
    for (const char* item : {"Heal", "Revive", "Sp", "Broken", "Torch", "PlainTorch", "Reveal"})
      player.TryAddToBackpack(item, 5);
    // Below full health and without SP, so that healing and restoring have something to do.
    Set(40, 0);
  }
  void Set(int hp, int sp) {
    // Sets the battle values; what an item writes to the lasting ones is checked separately.
    member->battleAttributes.SetHp(hp);
    member->battleAttributes.SetSp(sp);
  }
  // Success and amount in one number; −1 for a refusal, which must cost nothing.
  int Use(const char* item, bool onMember = true) {
    const int before = player.GetBackpackCount(item);
    const ItemUsage::Result used = ItemUsage::Use(item, onMember ? member : nullptr);
    // Success counts as 1 or 0 here, so each use must take exactly one item or none.
    EXPECT_EQ(player.GetBackpackCount(item), before - used.Success) << item;
    return used.Success ? used.Amount : -1;
  }

  ConfigOverride configs{
      {{"Assets/Configs/ItemConfigs/Test.json", kItems}, {"Assets/Configs/CharacterConfigs/Test.json", R"([
      {"characterId": "InternMage", "initAttributes": {"Constitution": 20}},
      {"characterId": "FemaleGuardian", "initAttributes": {"Constitution": 20}}])"}}};
  // Needs the tables above it, as members are built in this order.
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
  ExploreData& explore = DataManager::GetExploreData();
  ExploreData::Member member = explore.GetMembers().front();
  // Read before any test changes HP or SP.
  const int maxHp = member->battleAttributes.MaxHp(), maxSp = member->battleAttributes.MaxSp();
};

TEST_F(ItemUsageTest, HealsAndRevives) {
  Set(1, 0);
  // Worked out by the same parser that the item uses, so the test does not depend on the maximum
  // that the attributes lead to.
  const int share = ItemEffect::ParseAmount("30%", maxHp, "");
  EXPECT_EQ(Use("Heal"), share);
  EXPECT_EQ(member->attributes.Hp(), 1 + share) << "it must outlast a battle that is left";
  EXPECT_EQ(Use("Heal", false), -1) << "for no one";
  Set(maxHp, 0);
  EXPECT_EQ(Use("Heal"), 0) << "consumed all the same";
  // At 0 HP the member is dead, and healing and SP are refused until the revival, whose parameter
  // 10 is a plain number and not a share.
  Set(0, 0);
  EXPECT_EQ(Use("Heal"), -1);
  EXPECT_EQ(Use("Sp"), -1);
  EXPECT_EQ(Use("Revive"), 10);
  EXPECT_FALSE(member->IsDead());
  EXPECT_EQ(Use("Sp"), maxSp / 2);
  // A parameter that cannot be read counts as 0; the item is still used up and the log tells why.
  EXPECT_EQ(Use("Broken"), 0);
  EXPECT_TRUE(Log::Has("无法解析回血参数: much"));
  EXPECT_EQ(Use("Nothing"), -1);
}

TEST_F(ItemUsageTest, LightsTorchesByNightAndRevealsTheMapOnce) {
  explore.LoadLevel("1");
  // By day vision is not limited, so a torch is refused and kept.
  EXPECT_EQ(Use("Torch", false), -1);
  explore.LoadLevel("1N");
  // The blanks around the 7 are ignored.
  EXPECT_EQ(Use("Torch", false), 7);
  EXPECT_EQ(explore.TorchStepsRemaining(), 7);
  // A number of steps below zero is not taken; the torch burns for 15 steps instead.
  EXPECT_EQ(Use("PlainTorch", false), 15);
  EXPECT_EQ(Use("Reveal", false), 0);
  EXPECT_EQ(explore.GetExploreRatio(), 1);
  // With the whole map seen there is nothing left to reveal, so the item is kept.
  EXPECT_EQ(Use("Reveal", false), -1);
}

TEST(ItemEffect, ReadsAmountsAndAddresses) {
  // 30% of 55 is 16.5 and gives 16, 25% of 10 is 2.5 and gives 2. A plain 12 is not held to the
  // maximum of 5, and 1.5 is no whole number and gives 0.
  const struct {
    const char* param;
    int maximum, amount;
  } cases[] = {{"30%", 55, 16}, {"25%", 10, 2}, {" 12 ", 5, 12}, {"", 50, 0}, {"%", 50, 0}, {"1.5", 50, 0}};
  for (const auto& [param, maximum, amount] : cases)
    EXPECT_EQ(ItemEffect::ParseAmount(param, maximum, "回能"), amount) << param;
  // The cast makes a value that no effect is registered for.
  EXPECT_THROW(ItemEffect::Of(ItemEffectType(9)), std::invalid_argument);

  // A bare name is trimmed and gets folder and extension, while a path that already starts at
  // Assets just has its backslashes turned.
  EXPECT_EQ(ItemEffectController::NormalizePath(" Healing "), "Assets/Prefabs/Effect/Healing.prefab");
  EXPECT_EQ(ItemEffectController::NormalizePath("Assets\\Other/X.prefab"), "Assets/Other/X.prefab");
}

}  // namespace
}  // namespace sixfold
