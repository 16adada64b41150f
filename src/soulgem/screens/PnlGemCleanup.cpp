/*
 * Lets the player tick star caps, elements and slots, and destroys the gems that match and may be
 * destroyed. Each press on a chip toggles a value in a filter, then redraws the chips and the
 * summary from the filters, which alone hold the selection. The cleanup button collects the
 * matching gems, asks, and hands exactly that list to the soul gem system. After a cleanup the
 * summary is counted anew and the owner is told.
 */
#include "soulgem/screens/PnlGemCleanup.h"

#include <map>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {
namespace {

constexpr const char* kNothingToClean = "当前筛选条件下没有可清理的魂晶";

// "1★×3 2★×1". The stars are coloured, because a count and the next star would read as one number.
std::string BuildStarBreakdown(const SoulGemList& gems, std::string_view starColor) {
  // The map is sorted by its key, so low stars come first whatever the order of the gems.
  std::map<int, int> counts;
  for (const SoulGemPtr& gem : gems) ++counts[gem->StarCap];
  std::vector<std::string> parts;
  for (const auto& [star, count] : counts)
    parts.push_back(Format("<color={0}>{1}★</color>×{2}", starColor, star, count));
  return Join(parts, " ");
}

}  // namespace

void PnlGemCleanup::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("introDuration", introDuration)("txtSummary", txtSummary);
  fields("starFilterRoot", starFilterRoot)("elementFilterRoot", elementFilterRoot)("slotFilterRoot", slotFilterRoot);
  fields("btnCleanup", btnCleanup)("btnClose", btnClose);
}

void PnlGemCleanup::Show(std::function<void()> onCleanedCallback) {
  onCleaned = std::move(onCleanedCallback);
  Bind(btnClose.Get(), [this] { Close(); });
  Bind(btnCleanup.Get(), [this] { OnCleanupClicked(); });
  BuildChips();
  RefreshChipVisuals();
  RefreshSummary();
  effects::FadeIn(group, introDuration);
}

// --- Chips

void PnlGemCleanup::BuildChips() {
  // The chips are built once. Showing the panel again keeps them, and the ticks too.
  if (!starChips.empty()) return;
  std::vector<std::string> stars, elements, slots;
  // These are the names of the nodes. RefreshChipVisuals sets the captions that the player reads.
  for (int star = 1; star <= kMaxStarCap; ++star) stars.push_back(Format("ChipStar{0}", star));
  for (const ElementType element : kFilterElements) elements.push_back(Format("ChipElement{0}", ToName(element)));
  for (int slot = 0; slot < kSoulGemSlots; ++slot) slots.push_back(Format("ChipSlot{0}", slot + 1));
  // Chip 0 stands for one star, so the index is moved by one. Slots need no such step, as they
  // count from 0 themselves.
  starChips = BuildRow(*starFilterRoot, stars, [this](int index) { starFilter.Toggle(index + 1); });
  elementChips =
      BuildRow(*elementFilterRoot, elements, [this](int index) { elementFilter.Toggle(kFilterElements[index]); });
  slotChips = BuildRow(*slotFilterRoot, slots, [this](int index) { slotFilter.Toggle(index); });
}

GemChip::List PnlGemCleanup::BuildRow(Node& row, const std::vector<std::string>& names,
                                      std::function<void(int index)> toggle) {
  // As many columns as names makes a single row, and with the row's own height as the step, Build
  // leaves that height as it was.
  const GemChip::Grid grid{.columns = int(names.size()), .rowHeight = row.Size().y, .fontSize = 44};
  return GemChip::Build(row, names, grid, [this, toggle](int index) {
    PlayClickSound();
    toggle(index);
    RefreshChipVisuals();
    RefreshSummary();
  });
}

void PnlGemCleanup::RefreshChipVisuals() {
  for (int star = 1; star <= kMaxStarCap; ++star)
    starChips[size_t(star - 1)]->ShowTicked(Format("{0}★", star), starFilter.Has(star));
  for (size_t i = 0; i < elementChips.size(); ++i)
    elementChips[i]->ShowTicked(SoulGemSystem::GetElementDisplayName(kFilterElements[i]),
                                elementFilter.Has(kFilterElements[i]));
  for (int slot = 0; slot < kSoulGemSlots; ++slot)
    slotChips[size_t(slot)]->ShowTicked(SoulGemSystem::GetSlotName(slot), slotFilter.Has(slot));
}

// --- What would go

bool PnlGemCleanup::PassesFilter(const SoulGem& gem) const {
  // The three rows must all agree, while ticks within a row are alternatives. With 1★, 2★ and fire
  // ticked, a fire gem of either star cap passes in any slot, but an ice gem doesn't.
  return starFilter.Passes(gem.StarCap) && elementFilter.Passes(gem.Element) && slotFilter.Passes(gem.Slot);
}

SoulGemList PnlGemCleanup::CollectEligible() const {
  SoulGemList eligible;
  for (const SoulGemPtr& gem : DataManager::GetPlayerData().soulGems)
    if (PassesFilter(*gem) && SoulGemSystem::CanCleanup(gem.get())) eligible.push_back(gem);
  return eligible;
}

// A spared gem counts once, under its first reason.
void PnlGemCleanup::RefreshSummary() {
  int equipped = 0, fed = 0, locked = 0;
  for (const SoulGemPtr& gem : DataManager::GetPlayerData().soulGems) {
    if (!PassesFilter(*gem)) continue;
    // The order of these checks decides the reason: a gem that is worn, upgraded and locked counts
    // only as worn. Gems outside the filter are not counted at all.
    if (gem->IsEquipped())
      ++equipped;
    else if (SoulGemSystem::IsUpgraded(*gem))
      ++fed;
    else if (gem->Locked)
      ++locked;
  }
  const SoulGemList eligible = CollectEligible();
  txtSummary->SetText(
      Format("可清理：<color=#FFE564>{0}</color> 颗　{1}\n", eligible.size(), BuildStarBreakdown(eligible, "#FFB95A")) +
      Format("已自动排除：装备中×{0}　强化过×{1}　已锁定×{2}", equipped, fed, locked));
}

// --- Cleaning up

void PnlGemCleanup::OnCleanupClicked() {
  // Collected at the press, and the same list goes into the question and into the cleanup. What is
  // destroyed can't exceed what the player was asked about.
  const SoulGemList eligible = CollectEligible();
  if (eligible.empty()) return UIManager::TellMe(kNothingToClean);
  const std::string question = Format("即将销毁 {0} 颗魂晶（{1}）\n<color=#FF6B6B>销毁后无法找回！</color>确定清理吗？",
                                      eligible.size(), BuildStarBreakdown(eligible, "#A83A55"));
  RecCommon::Confirm(
      {question, this}, [this, eligible] { DoCleanup(eligible); }, nullptr, {}, {}, RecCommon::Deed::Final);
}

void PnlGemCleanup::DoCleanup(const SoulGemList& eligible) {
  // The message uses the number that was really destroyed, not the length of the list. If it is 0,
  // the panel only says that there is nothing to clean, without the sound and the callback.
  const int destroyed = SoulGemSystem::CleanupGems(eligible);
  if (destroyed <= 0) return UIManager::TellMe(kNothingToClean);
  AudioManager::PlaySoulGemSound();
  UIManager::TellMe(Format("已清理 {0} 颗魂晶", destroyed));
  // The destroyed gems have to leave the counts before the owner reacts.
  RefreshSummary();
  if (onCleaned) onCleaned();
}

}  // namespace sixfold
