// Opens panels of features that other folders lead to, so that nobody needs to know them. As long as one has no
// template its button says "敬请期待" and the answer is none.
//
//   const Ref<UIBase> shop = co_await OpenPanels::ChaosShop();
//   if (shop) shop->Closed.Add(this, [this] { RefreshTickets(); });
#pragma once
#include <optional>
#include <string>

#include "data/Enums.h"
#include "engine/core/Flow.h"

namespace sixfold {

class UIBase;

class OpenPanels {
 public:
  using Opened = Task<Ref<UIBase>>;
  static bool Exists(const std::string& uiName);  // has a template

  // --- From the town
  static Opened Characters();
  static Opened Setting();
  static Opened Arena();
  static Opened Trial();
  static Opened Bounty();
  static Opened TavernBounty();  // the same, before the tavern's backdrop
  static Opened SkinGift(std::string giftId);
  static Opened Dialogue(std::string dialogueId);  // a venue's, with its backdrop and its music

  // --- The slime activity
  static Opened SlimeActivity(ActivityPhase phase);
  static Opened SlimeTrial(Ref<UIBase> hub, std::optional<AttributeKey> focus);
  static Opened SlimeShowdown(Ref<UIBase> hub);

  // --- Shops and stores
  static Opened ChaosShop();
  static Opened WarehouseTransfer();  // between warehouse and backpack
};

}  // namespace sixfold
