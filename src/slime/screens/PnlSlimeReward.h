#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "data/LootEntry.h"
#include "data/SlimeAdventureData.h"
#include "slime/screens/CelSlimeShopItem.h"

namespace sixfold {

// The slime adventure's achievements and its points shop, on two tabs.
class PnlSlimeReward : public UIBase {
 public:
  void Open();
  void OnBtnTabAchievementClick();
  void OnBtnTabShopClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  using Goods = CelSlimeShopItem::Goods;
  using Purchase = std::function<std::string()>;  // returns a refusal, or an empty text

  void ShowTab(bool shop);
  void RefreshPoints();
  Task<> RefreshAchievementList();
  Task<> RefreshShopList();
  std::vector<Goods> ListGoods();
  Goods LimitedGoods(SlimeShopLimitedItem item, std::string name, LootEntry gain);
  Goods SkinGoods(const std::string& characterId);
  std::function<void()> Buys(Purchase purchase, LootEntry gain);
  Task<> TryPurchase(Purchase purchase, LootEntry gain, std::string afterGainMessage);
  void OpenClonePicker();

  Ref<Text> txtPoints;
  Ref<Node> imgAchievementSelected, imgShopSelected;
  Ref<Node> achievementPage, achievementListContainer, shopPage, shopListContainer;
  bool showingShop = false;
  std::optional<Task<>> gainDisplay;  // of the last purchase; nothing else is sold until it ends
};

}  // namespace sixfold
