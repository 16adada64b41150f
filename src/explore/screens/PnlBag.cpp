/*
 * Lists the backpack as cells, remembers which item is selected, and uses that item when the
 * player presses the button. An item that needs no target goes straight to ItemUsage. Otherwise
 * this panel hides itself, lets the exploration panel ask for a member, and comes back when a
 * member is picked or the choice is cancelled. After a successful use without a target, and after
 * every pick, the list is rebuilt, which also drops the selection.
 */
#include "explore/screens/PnlBag.h"

#include "battle/BattleScene.h"
#include "battle/SpUtil.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/ItemConfig.h"
#include "explore/ItemUsage.h"
#include "explore/screens/CelItem.h"
#include "explore/screens/PnlExplore.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"

namespace sixfold {

void PnlBag::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("itemContainer", itemContainer)("txtEmpty", txtEmpty)("btnUse", btnUse);
  fields.On<&PnlBag::OnBtnUseClick>().On<&PnlBag::OnBtnCloseClick>();
}

void PnlBag::Awake() { GuideTarget::Bind(btnUse.Get(), "BtnBagUse"); }

void PnlBag::Open() { RefreshItems(); }

Task<> PnlBag::RefreshItems() {
  cells.clear();
  // The selection goes together with the old cells, so after a refresh the use button stays hidden
  // until an item is picked again.
  selectedItemId.clear();
  UpdateUseButton();
  UIManager::HideItemTip();
  const auto& backpack = DataManager::GetPlayerData().GetBackpackItems();
  txtEmpty->SetActive(backpack.Empty());
  std::vector<std::pair<const ItemConfig*, int>> items;
  // An id without a config has nothing to draw and gets no cell.
  for (const auto& [itemId, count] : backpack)
    if (const ItemConfig* config = ConfigManager::FindItemConfig(itemId)) items.push_back({config, count});
  co_await RebuildList<CelItem>(itemContainer, std::move(items), [this](CelItem& cell, const auto& item) {
    cell.SetData(item.first, item.second, [this](const std::string& itemId) { OnItemSelected(itemId); });
    cells.push_back(&cell);
    GuideTarget::Bind(&cell.GetNode(), "BagItem_" + item.first->ItemId());
  });
}

void PnlBag::UpdateUseButton() { btnUse->SetActive(!selectedItemId.empty()); }

void PnlBag::OnItemSelected(const std::string& itemId) {
  if (itemId.empty()) return;
  selectedItemId = itemId;
  UpdateUseButton();
  for (const Ref<CelItem>& cell : cells) {
    const bool isSelected = cell->ItemId() == itemId;
    cell->SetHighlight(isSelected);
    if (isSelected) UIManager::ShowItemTip(itemId, &cell->GetNode());
  }
}

void PnlBag::OnBtnCloseClick() {
  PlayClickSound();
  UIManager::HideItemTip();
  Close();
}

// --- Using the selected item

void PnlBag::OnBtnUseClick() {
  PlayClickSound();
  if (GameManager::GetCurScene<BattleScene>()) return UIManager::TellMe("战斗中无法使用道具");
  auto* pnlExplore = UIManager::FetchPanel<PnlExplore>();
  if (selectedItemId.empty() || !pnlExplore) return;
  const ItemConfig* config = ConfigManager::FindItemConfig(selectedItemId);
  if (config && !config->RequireTarget()) return UseWithoutTarget(*config, *pnlExplore);
  UIManager::HideItemTip();
  // Hidden and not closed: selectedItemId has to last until the pick. A cancelled choice leaves it
  // in place, so the same item can be used again at once.
  ShowSwitch(false);
  pnlExplore->BeginSelectTarget(
      [self = Ref(this)](const std::shared_ptr<CharacterData>& target) {
        // The answer comes much later than the press, so the panel is held by a Ref and tested
        // before it is called.
        if (self) self->OnTargetPicked(target);
      },
      [self = Ref(this)] {
        if (self) self->OnSelectCancelled();
      });
}

void PnlBag::UseWithoutTarget(const ItemConfig& config, PnlExplore& pnlExplore) {
  // Read before the item is used: afterwards the torch burns in either case, and a fresh one could
  // not be told from a prolonged one.
  const bool wasLit = DataManager::GetExploreData().IsTorchLit();
  if (!ItemUsage::Use(config.ItemId(), nullptr).Success) return UIManager::TellMe("现在使用没有效果");
  if (config.EffectType() == ItemEffectType::Torch)
    UIManager::TellMe(wasLit ? "火把继续燃烧，时长已刷新" : "火把点燃了，视野恢复了正常");
  else if (config.EffectType() == ItemEffectType::RevealMap)
    UIManager::TellMe("迷障洞穿，地图全部显现了");
  pnlExplore.RefreshMap();
  RefreshItems();
}

void PnlBag::OnTargetPicked(const std::shared_ptr<CharacterData>& target) {
  // Takes the id out of the field, which leaves a copy that outlives the clearing in RefreshItems.
  // The battle is checked again below, because time has passed since the button was pressed.
  const std::string itemId = std::exchange(selectedItemId, {});
  if (target && !itemId.empty() && !GameManager::GetCurScene<BattleScene>()) UseOn(itemId, target);
  ShowSwitch(true);
  RefreshItems();
}

void PnlBag::UseOn(const std::string& itemId, const std::shared_ptr<CharacterData>& target) {
  const ItemUsage::Result used = ItemUsage::Use(itemId, target);
  if (!used.Success) return UIManager::TellMe("无法对该角色使用此道具");
  auto* pnlExplore = UIManager::FetchPanel<PnlExplore>();
  const ItemConfig* config = ConfigManager::FindItemConfig(itemId);
  if (!pnlExplore || !config) return;
  pnlExplore->RefreshMembers();
  const std::optional<Vec2> place = pnlExplore->TryGetMemberCellPosition(target->uid);
  // An amount below 1 gives no floating text, but the item's effect still plays. A RestoreSp item
  // with an amount of 20 shows the sp text, and any other type with 20 shows "+20".
  if (place && used.Amount >= 1) {
    if (config->EffectType() == ItemEffectType::RestoreSp)
      SpUtil::ShowSpGainText(*place, used.Amount);
    else
      UIManager::ShowHealFloatingText(*place, Format("+{0}", used.Amount), {0, 50});
  }
  pnlExplore->PlayItemEffect(target->uid, config->EffectName());
}

}  // namespace sixfold
