// The gem list that all modes share: element buttons, the filter panel, sorting.
#include <algorithm>

#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "engine/ui/Layout.h"
#include "shell/ui/GuideTarget.h"
#include "soulgem/screens/PnlSoulGem.h"

namespace sixfold {
namespace {

// Filters, sorts and shows the owned gems for whichever mode is open. A mode describes its needs
// in a Listing, and ShowList combines that with the shared filter and sort state in list before
// handing the result to recycled cells. Chips and buttons only change that state and then go
// through RefreshCurrentList, which returns to the mode's own refresh. The affix chips are built
// from the gems found on the way, so they appear with the first ShowList rather than in
// InitToolbarUi.
constexpr const char* kStateNames[] = {"未镶嵌", "他人镶嵌", "已锁定"};                  // by GemStateFilter
constexpr const char* kSortKeyNames[] = {"获得顺序", "星级上限", "等级", "主词条数值"};  // by GemSortKey
constexpr Color kWornColor{1, 0.9f, 0.4f, 1};
constexpr float kChipRowHeight = 104;
constexpr int kMostAffixColumns = 4;  // "√火元素伤害" needs a quarter of the row, and there can be 17 affixes

// Recycled cells must not keep the key of the gem that they showed before.
void BindCellGuide(const CelSoulGem& cell, const char* key) {
  Node& button = cell.SelectButton()->GetNode();
  // An empty key is bound only where a GuideTarget already exists, so ordinary cells do not each
  // gain one.
  if (*key || button.Get<GuideTarget>()) GuideTarget::Bind(&button, key);
}

}  // namespace

void PnlSoulGem::DescribeList(Fields& fields) {
  fields("listScrollRect", list.scroll, "List")("listGroup", list.group, "List")("listGrid", list.grid, "List/Content");
  fields("listReadFirst", list.readFirst, "List");
  fields("txtEmpty", list.txtEmpty);
  fields("equipListX", list.equipX)("equipListWidth", list.equipWidth);
  fields("upgradeListX", list.upgradeX)("upgradeListWidth", list.upgradeWidth);
  // Chip 0 means all elements and chip i + 1 stands for kFilterElements[i], so there must be at
  // least one more chip than elements.
  fields("elementChips", list.elementChips, "Elements/*");
  fields("btnFilter", list.btnFilter)("txtFilter", list.txtFilter)("btnFilterReset", list.btnFilterReset);
  fields("btnSort", list.btnSort)("txtSort", list.txtSort);
  fields("btnSortDir", list.btnSortDir)("txtSortDir", list.txtSortDir);
  fields("filterPanelRoot", list.filterPanelRoot)("starCapFilterRoot", list.starCapFilterRoot);
  fields("mainAffixFilterRoot", list.mainAffixFilterRoot)("stateFilterRoot", list.stateFilterRoot);
  fields.On<&PnlSoulGem::OnBtnFilterPanelScrimClick>();
}

void PnlSoulGem::InitToolbarUi() {
  for (size_t i = 0; i < list.elementChips.size(); ++i)
    Bind(list.elementChips[i]->Get<Button>(), [this, i] { OnFilterClicked(int(i)); });
  BuildStarCapChips();
  BuildStateChips();
  BindIdle(list.btnFilter.Get(), [this] { list.filterPanelRoot->SetActive(!list.filterPanelRoot->Active()); });
  // The reset covers the three filters of the panel; the element buttons outside it keep their
  // choice.
  BindIdle(list.btnFilterReset.Get(), [this] {
    list.starCapFilter.Clear();
    list.mainAffixFilter.Clear();
    list.stateFilter.Clear();
    OnFiltersChanged();
  });
  BindIdle(list.btnSort.Get(), [this] {
    // The key steps through the names and wraps round: with four names, index 3 goes to (3 + 1) %
    // 4 = 0. A new key therefore needs its name in kSortKeyNames.
    list.sortKey = GemSortKey((size_t(list.sortKey) + 1) % std::size(kSortKeyNames));
    RefreshSortLabel();
    RefreshCurrentList();
  });
  BindIdle(list.btnSortDir.Get(), [this] {
    list.sortDesc = !list.sortDesc;
    RefreshSortLabel();
    RefreshCurrentList();
  });
  // This must follow BuildStarCapChips, since it looks up a chip for every star. The affix chips
  // do not exist yet and their loop simply runs zero times.
  RefreshFilterVisuals();
  RefreshSortLabel();
  list.cells.Bind(list.scroll.Get(), list.scroll->Content(), "CelSoulGem", this);
}

// --- Filters

GemChip::List PnlSoulGem::BuildChips(Node& row, const std::vector<std::string>& names, int columns,
                                     std::function<void(int index)> toggle) {
  // The sound, the performing check and the refresh are added here, so a toggle passed in has only
  // to change its filter.
  return GemChip::Build(row, names, {.columns = columns, .rowHeight = kChipRowHeight}, [this, toggle](int index) {
    if (performing) return;
    PlayClickSound();
    toggle(index);
    OnFiltersChanged();
  });
}

void PnlSoulGem::BuildStarCapChips() {
  std::vector<std::string> names;
  for (int star = 1; star <= kMaxStarCap; ++star) names.push_back(Format("Chip{0}", star));
  list.starCapChips = BuildChips(*list.starCapFilterRoot, names, kMaxStarCap, [this](int index) {
    list.starCapFilter.Toggle(index + 1);
    // Ticking every star means the same as ticking none, so the filter is cleared and no longer
    // counts in the button's label.
    if (list.starCapFilter.Count() == kMaxStarCap) list.starCapFilter.Clear();
  });
}

void PnlSoulGem::BuildStateChips() {
  std::vector<std::string> names;
  // The array index is cast straight to GemStateFilter, so kStateNames and the enum must keep the
  // same order.
  for (size_t i = 0; i < std::size(kStateNames); ++i) names.push_back(Format("Chip{0}", ToName(GemStateFilter(i))));
  list.stateChips = BuildChips(*list.stateFilterRoot, names, int(names.size()),
                               [this](int index) { list.stateFilter.Toggle(GemStateFilter(index)); });
}

void PnlSoulGem::RefreshMainAffixChips(std::vector<SoulGemAffixType> options) {
  // ShowList comes here on each refresh, and unchanged options keep the existing chips instead of
  // building them again.
  if (options == list.mainAffixOptions) return;
  list.mainAffixOptions = std::move(options);
  std::vector<std::string> names;
  for (const SoulGemAffixType affix : list.mainAffixOptions) names.push_back(Format("Chip{0}", ToName(affix)));
  const int columns = std::min(int(names.size()), kMostAffixColumns);
  list.mainAffixChips = BuildChips(*list.mainAffixFilterRoot, names, columns, [this](int index) {
    // The index is looked up at the moment of the click. It fits because the options and the chips
    // are replaced together.
    list.mainAffixFilter.Toggle(list.mainAffixOptions[size_t(index)]);
  });
  // The new chips have only node names so far; this gives them their labels and ticks.
  RefreshFilterVisuals();
}

void PnlSoulGem::OnFilterClicked(int index) {
  if (performing) return;
  // Button 0 clears the filter, and button 3 toggles kFilterElements[2]. Once all elements are
  // ticked, the filter is cleared as well, which makes the first button light up instead.
  if (index > 0) list.elementFilter.Toggle(kFilterElements[index - 1]);
  if (index == 0 || list.elementFilter.Count() == std::ssize(kFilterElements)) list.elementFilter.Clear();
  OnFiltersChanged();
}

void PnlSoulGem::OnBtnFilterPanelScrimClick() { list.filterPanelRoot->SetActive(false); }

void PnlSoulGem::OnFiltersChanged() {
  RefreshFilterVisuals();
  RefreshCurrentList();
}

void PnlSoulGem::RefreshFilterVisuals() {
  list.elementChips[0]->ShowTicked("全部", list.elementFilter.Count() == 0);
  for (size_t i = 0; i < std::size(kFilterElements); ++i) {
    const ElementType element = kFilterElements[i];
    list.elementChips[i + 1]->ShowTicked(SoulGemSystem::GetElementDisplayName(element), list.elementFilter.Has(element),
                                         GameColors::ForElement(element));
  }
  for (int star = 1; star <= kMaxStarCap; ++star)
    list.starCapChips[size_t(star - 1)]->ShowTicked(Format("{0}★", star), list.starCapFilter.Has(star));
  for (size_t i = 0; i < list.stateChips.size(); ++i)
    list.stateChips[i]->ShowTicked(kStateNames[i], list.stateFilter.Has(GemStateFilter(i)));
  for (size_t i = 0; i < list.mainAffixChips.size(); ++i) {
    const SoulGemAffixType affix = list.mainAffixOptions[i];
    list.mainAffixChips[i]->ShowTicked(SoulGemSystem::GetAffixName(affix), list.mainAffixFilter.Has(affix));
  }
  // The element filter is left out because its buttons are in plain view. Two stars and one state
  // give 筛选·3.
  const int ticked = list.starCapFilter.Count() + list.mainAffixFilter.Count() + list.stateFilter.Count();
  list.txtFilter->SetText(ticked == 0 ? "筛选" : Format("筛选·{0}", ticked));
}

// The state chips are alternatives: one of them must match.
bool PnlSoulGem::PassesExtraFilter(const SoulGem& gem) const {
  // Star and main affix must both pass, and only then do the states count.
  if (!list.starCapFilter.Passes(gem.StarCap) || !list.mainAffixFilter.Passes(gem.MainAffix)) return false;
  const GemFilter<GemStateFilter>& states = list.stateFilter;
  // A locked gem passes under the locked chip whether it is worn or not, so this comes before the
  // tests of who wears it.
  if (states.Count() == 0 || (gem.Locked && states.Has(GemStateFilter::Locked))) return true;
  if (!gem.IsEquipped()) return states.Has(GemStateFilter::Unequipped);
  // A gem worn by the current servant matches neither of the two wearing states, so with a state
  // ticked it shows only if it is locked and that chip is on.
  return gem.EquippedServantUid != servantUid && states.Has(GemStateFilter::EquippedByOther);
}

// --- Sorting

void PnlSoulGem::RefreshSortLabel() {
  list.txtSort->SetText(Format("排序:{0}", kSortKeyNames[size_t(list.sortKey)]));
  list.txtSortDir->SetText(list.sortDesc ? "▼" : "▲");
}

float PnlSoulGem::SortValue(const SoulGem& gem, int acquireOrder) const {
  switch (list.sortKey) {
    case GemSortKey::StarCap:
      return float(gem.StarCap);
    case GemSortKey::Level:
      return float(gem.Level);
    case GemSortKey::MainValue:
      return SoulGemSystem::GetMainAffixValue(&gem);
    default:
      return float(acquireOrder);
  }
}

// --- The list

void PnlSoulGem::RefreshCurrentList() {
  // Each mode needs its case here, otherwise the filter and sort buttons would change their labels
  // but not its list.
  switch (mode) {
    case GemPanelMode::Equip:
      return RefreshList();
    case GemPanelMode::Upgrade:
      return RefreshUpgradeList();
    case GemPanelMode::Devour:
      return RefreshDevourList();
    case GemPanelMode::Fusion:
      return RefreshFusionList();
  }
}

void PnlSoulGem::ShowList(Listing listing) {
  // The default comparison follows the order of declaration: group, then value, then acquireOrder.
  // Moving a member changes the sorting.
  struct Place {
    int group;
    float value;
    int acquireOrder;  // ties stay oldest first, in either direction
    auto operator<=>(const Place&) const = default;
  };
  const SoulGemList& owned = Player().soulGems;
  std::set<SoulGemAffixType> mainAffixes;
  std::vector<Place> places;
  for (int order = 0; order < int(owned.size()); ++order) {
    const SoulGemPtr& gem = owned[size_t(order)];
    if (!list.elementFilter.Passes(gem->Element) || !listing.includes(gem)) continue;
    // The affix is noted before the panel's filters apply. Otherwise ticking one affix would
    // remove the chips of all the others, and they could not be ticked as well.
    mainAffixes.insert(gem->MainAffix);
    if (!PassesExtraFilter(*gem)) continue;
    const float value = SortValue(*gem, order);
    // Descending order negates the value instead of reversing the comparison, so groups and ties
    // keep their direction. Levels 5, 5, 9 at positions 0, 1, 2 become -5, -5, -9 and are shown as
    // 2, 0, 1.
    places.push_back({listing.groupOf ? listing.groupOf(*gem) : 0, list.sortDesc ? -value : value, order});
  }
  std::sort(places.begin(), places.end());
  // The set delivers the affixes sorted and without duplicates, so the comparison with the old
  // options does not depend on the order of the gems.
  RefreshMainAffixChips({mainAffixes.begin(), mainAffixes.end()});

  // The fill callback outlives this call, since cells are filled again as they are reused. Sharing
  // the list keeps its gems alive and makes copies of the callback cheap.
  const auto shown = std::make_shared<SoulGemList>();
  SoulGemPtr guided;
  for (const Place& place : places) {
    shown->push_back(owned[size_t(place.acquireOrder)]);
    // Only the first suitable gem in shown order gets the guide key. A listing without suitsGuide,
    // such as that of fusion, has none.
    if (!guided && listing.suitsGuide && listing.suitsGuide(*shown->back())) guided = shown->back();
  }
  list.txtEmpty->SetActive(shown->empty());
  const auto fill = [shown, guided, listing](CelSoulGem& cell, int index) {
    const SoulGemPtr& gem = (*shown)[size_t(index)];
    listing.fill(cell, gem);
    BindCellGuide(cell, gem == guided ? listing.guideKey : "");
  };
  list.cells.SetItems(int(shown->size()), fill, true);
}

void PnlSoulGem::FillMaterial(CelSoulGem& cell, const SoulGemPtr& gem,
                              std::function<const char*(const SoulGem& gem)> refusal, CelSoulGem::GemAction onClick) {
  // The refusal is worked out again when the cell calls back, so its text can follow a changed gem
  // without a new list. The cell is held by reference, so the callback must not outlive it.
  const auto showState = [&cell, refusal](const SoulGemPtr& gem) { cell.ShowState(refusal(*gem), kQuietColor); };
  cell.SetData(gem, refusal(*gem), kQuietColor, false, std::move(onClick), showState);
}

CelSoulGem* PnlSoulGem::FindCell(const SoulGemPtr& gem) const {
  // A gem that is filtered out or scrolled away may have no cell, so callers must expect null.
  return list.cells.FindCell([&](const CelSoulGem& cell) { return cell.Gem() == gem; });
}

std::pair<std::string, Color> PnlSoulGem::GetGemState(const SoulGem& gem) const {
  if (!gem.IsEquipped()) return {"", kWhite};
  return {gem.EquippedServantUid == servantUid ? "已镶嵌" : SoulGemSystem::GetWearerName(gem), kWornColor};
}

}  // namespace sixfold
