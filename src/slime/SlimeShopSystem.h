// The shop for activity points. Each purchase returns a refusal for the player, or an empty text when it succeeds.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/SlimeAdventureData.h"

namespace sixfold {

class SlimeShopSystem {
 public:
  static constexpr int GoldCost = 100, GoldAmount = 200;
  static constexpr int SkinCost = 5000, CloneCost = 2500, SlimeLaurelCost = 10000;
  static constexpr const char* kLaurelId = "SlimeLaurel";
  static constexpr const char* kRainbowSlimeId = "RainbowSlime";

  // --- Currencies
  static int GetLimitedItemCost(SlimeShopLimitedItem item);
  static int GetLimitedItemAmount(SlimeShopLimitedItem item);
  static int GetLimitedItemMaxCount(SlimeShopLimitedItem item);
  static int GetLimitedItemRemaining(SlimeShopLimitedItem item);
  static std::string TryPurchaseLimitedItem(SlimeShopLimitedItem item);
  static std::string TryPurchaseGold();

  // --- Skins
  static std::string GetSkinId(std::string_view characterId);
  static bool IsSkinUnlocked(std::string_view characterId);
  static bool IsSkinAvailable(std::string_view characterId);  // the rainbow slime's only once it has been obtained
  static std::vector<std::string> GetSkinCharacterIds();
  static std::string GetSkinDisplayName(std::string_view characterId);
  static std::string TryPurchaseSkin(std::string_view characterId);

  // A new servant of level 1 with the committed slime's aptitude and skills.
  static std::string TryPurchaseSlimeClone(std::string_view characterId);

  // --- The laurel, on offer from the first showdown on
  static bool IsSlimeLaurelAvailable();
  static bool IsSlimeLaurelOwned();
  static bool HasLaurelUnlockRedDot();
  static void MarkLaurelUnlockSeen();  // does nothing before it is on offer
  static std::string TryPurchaseSlimeLaurel();
};

}  // namespace sixfold
