/*
 * Shows the unlocked trinkets in a grid and changes what one servant wears as soon as a cell is
 * tapped. Open stores the servant's uid and starts BuildGrid; each cell reports its tap to
 * OnCellClick, which takes the trinket off or puts it on. Both ways end in Commit, which toasts,
 * refreshes the servant's explore data, marks the save dirty and relabels the cells. The cells
 * aren't rebuilt after a change, as the set of owned trinkets stays the same.
 */
#include "collection/screens/PnlTrinketPick.h"

#include "collection/TrinketSystem.h"
#include "collection/screens/CelTrinket.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/TrinketConfig.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"

namespace sixfold {
namespace {

std::string NameOf(std::string_view uid) {
  const auto servant = Player().GetServantByUID(uid);
  return servant ? servant->DisplayName() : "";
}

}  // namespace

void PnlTrinketPick::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("grid", grid)("txtDetail", txtDetail)("txtHint", txtHint);
  fields.On<&PnlTrinketPick::OnBtnCloseClick>();
}

void PnlTrinketPick::Open(std::string uid) {
  servantUid = std::move(uid);
  ShowDetail({});
  // Not awaited, so Open can return before the grid is complete.
  BuildGrid();
}

Task<> PnlTrinketPick::BuildGrid() {
  auto owned = ConfigManager::GetAllTrinketConfigs();
  std::erase_if(owned, [](const TrinketConfig* config) { return !Player().IsTrinketUnlocked(config->trinketId); });
  // RefreshCells walks this list, so cells of an earlier grid must not stay in it.
  cells.clear();
  try {
    co_await RebuildList<CelTrinket>(grid, owned, [this](CelTrinket& cell, const TrinketConfig* config) {
      cell.SetData(config, [this](const TrinketConfig* picked) { OnCellClick(picked); });
      cells.push_back(&cell);
    });
  } catch (const std::exception& error) {
    Log::Error(Format("[PnlTrinketPick] 列表构建失败：{0}", error.what()));
  }
  if (owned.empty()) ShowDetail("尚未合成任何饰品");
  RefreshCells();
}

void PnlTrinketPick::RefreshCells() {
  for (const Ref<CelTrinket>& cell : cells) {
    const std::string wearer = Player().GetTrinketWearer(cell->Config()->trinketId);
    // An empty wearer means nobody. Without the first test, an empty servantUid would match every
    // unworn trinket.
    const bool isOwn = !wearer.empty() && wearer == servantUid;
    cell->ShowRankInCorner();
    cell->SetHighlight(isOwn);
    cell->SetPrice(isOwn ? "佩戴中" : wearer.empty() ? "未穿戴" : Format("{0} 佩戴中", NameOf(wearer)));
  }
}

Task<> PnlTrinketPick::OnCellClick(const TrinketConfig* config) {
  // Past this point an empty uid would equal the empty wearer of an unworn trinket and lead to the
  // unequip branch.
  if (servantUid.empty()) co_return;
  const std::string wearer = Player().GetTrinketWearer(config->trinketId);
  if (wearer == servantUid) {
    Player().UnequipTrinket(config->trinketId);
    co_return Commit(*config, "已卸下 {0}");
  }
  if (!wearer.empty()) {
    const std::string question = Format("该饰品正由 {0} 佩戴，装备后将自动为其卸下，确定装备吗？", NameOf(wearer));
    // A refusal leaves both servants as they were.
    if (!co_await RecCommon::Ask({question, this})) co_return;
  }
  Equip(*config, wearer);
}

void PnlTrinketPick::Equip(const TrinketConfig& config, const std::string& previousWearer) {
  if (!Player().EquipTrinket(config.trinketId, servantUid)) return;
  // The trinket has left this servant too, and Commit refreshes just the new wearer.
  if (!previousWearer.empty()) DataManager::GetExploreData().RefreshMember(previousWearer);
  Commit(config, "已装备 {0}");
}

// After this servant's trinket has changed.
void PnlTrinketPick::Commit(const TrinketConfig& config, std::string_view toastFormat) {
  UIManager::TellMe(Format(toastFormat, config.trinketName));
  DataManager::GetExploreData().RefreshMember(servantUid);
  SaveManager::MarkDirty();
  RefreshCells();
  const int rank = Player().GetTrinketRank(config.trinketId);
  ShowDetail(config.trinketName + "：" + TrinketSystem::FormatDescription(&config, rank));
}

void PnlTrinketPick::ShowDetail(std::string detail) {
  txtHint->SetActive(detail.empty());
  txtDetail->SetText(std::move(detail));
}

void PnlTrinketPick::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
