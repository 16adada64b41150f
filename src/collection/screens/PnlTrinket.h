// The blacksmith's workshop. It stays in one mode for the whole visit; each mode has a body of its own:
// PnlTrinket_craft.cpp, PnlTrinket_upgrade.cpp and PnlTrinket_exchange.cpp.
#pragma once
#include <optional>

#include "collection/screens/CollectionPanels.h"
#include "engine/ui/Controls.h"

namespace sixfold {

class CelTrinket;
struct TrinketConfig;

class PnlTrinket : public UIBase {
 public:
  void Open(TrinketMode trinketMode);
  void OnBtnCraftClick();
  Task<> OnBtnUpgradeClick();
  void OnBtnExchangeClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  // What crafting and upgrading have in common: a grid of trinkets, and the selected one below it.
  struct Bench {
    Ref<Node> grid, imgNoTrinket, costHeading;
    Ref<Image> imgIcon;
    Ref<Text> txtName, txtEffect, txtCost;
    Ref<Button> button;
    std::vector<Ref<CelTrinket>> cells;
    const TrinketConfig* selected = nullptr;
    const char* prompt = "选择一件饰品";  // shown, and toasted by the button, while nothing is selected
    void FindParts(const Node& area);
    void ShowSelected();  // highlight, icon and name; clears the other texts
    void ShowCost(std::string cost);
  };
  // The cores to give, or those to get.
  struct ExchangeSide {
    std::vector<Ref<Button>> buttons;  // by CoreType
    std::optional<CoreType> chosen;
  };
  using Trinkets = std::vector<const TrinketConfig*>;

  static Trinkets SortedTrinkets();
  static std::string CoreCostText(const TrinketConfig& config);
  Color PriceColor(bool affordable) const { return affordable ? priceOkColor : priceLackColor; }
  void RefreshCoreCounts();
  Task<> BuildBench(Bench PnlTrinket::* which, Trinkets trinkets, void (PnlTrinket::*onSelect)(const TrinketConfig*),
                    std::string failureFormat);

  Task<> OpenCraft();
  void SelectRecipe(const TrinketConfig* config);
  void RefreshCraft();
  void RefreshRecipeCell(CelTrinket& cell) const;

  Task<> OpenUpgrade();
  void SelectForUpgrade(const TrinketConfig* config);
  void RefreshUpgrade();
  void ShowUpgradeCost(const TrinketConfig& config, int targetRank);
  void PlayUpgradeFeedback();

  void OpenExchange();
  void RefreshExchange();

  Ref<Text> txtTitle;
  std::vector<Ref<Node>> coreCounts;  // by CoreType
  Ref<Node> craftRoot, upgradeRoot, exchangeRoot;
  Color priceOkColor = kWhite, priceLackColor{1, 0.3f, 0.3f, 1};

  Bench craft, upgrade;
  Ref<Text> txtUpgradeGate;
  Color effectOriginalColor;

  ExchangeSide exchangeSrc, exchangeDst;
  Ref<Text> txtExchangeRule;
  Ref<Button> btnExchange;
};

}  // namespace sixfold
