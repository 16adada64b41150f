/*
 * Buys one mixed cart with three different purses and checks that it is paid and delivered as a
 * whole. The shop's goods are replaced by a small table for the length of a test.
 */
#include "summon_shop/ChaosShopSystem.h"

#include <gtest/gtest.h>

#include "data/CurrentPlayer.h"
#include "data/configs/ConfigTables.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class ChaosShop : public testing::Test {
 protected:
  static ItemCounts Cart(std::initializer_list<std::pair<const char*, int>> goods) {
    ItemCounts cart;
    for (const auto& [id, qty] : goods) cart.Set(id, qty);
    return cart;
  }
  TestGame game{TestGame::Start::Empty};
  // The second torches take the place of the first.
  const ConfigOverride goods{{{"Assets/Configs/ChaosShopConfigs/Test.json", R"({"goods": [
      {"goodsType": "Item", "itemId": "Torch", "price": 1},
      {"goodsType": "Item", "itemId": "Torch", "price": 20, "count": 5},
      {"goodsType": "IdleTicket", "price": 7, "useCrystal": true}, {"goodsType": "BossCore"}]})"}}};
};

TEST_F(ChaosShop, ACartIsPaidAndDeliveredWholeOrNotAtAll) {
  const ItemCounts cart = Cart({{"Torch", 3}, {"IdleTicket", 2}, {"BossCore", 1}, {"Nothing", 9}});
  const auto balances = [] {
    return std::tuple(Player().ChaosCrystal(), Player().Crystal(), Player().GetWarehouseCount("Torch"),
                      Player().IdleTicket());
  };
  // Three torches at 20 cost 60 chaos crystals and two tickets at 7 cost 14 crystals. The first
  // two purses are each one short in one currency. The unknown goods in the cart don't stop the
  // sale.
  for (const auto& [chaosCrystal, crystal, refusal] :
       {std::tuple(59, 14, "混沌水晶不足"), {60, 13, "水晶不足"}, {60, 14, ""}}) {
    Player().chaosCrystal = chaosCrystal;
    Player().crystal = crystal;
    const auto before = balances();
    EXPECT_EQ(ChaosShopSystem::Buy(cart), refusal);
    // A refusal leaves all four balances alone. A sale empties both purses and brings 3 * 5 = 15
    // torches and 2 tickets.
    EXPECT_EQ(balances(), *refusal ? before : std::tuple(0, 0, 15, 2));
  }
}

}  // namespace
}  // namespace sixfold
