// The equip mode: putting gems on and taking them off, and the three presets.
#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "engine/core/PerRun.h"
#include "shell/UIManager.h"
#include "shell/screens/RecInput.h"
#include "shell/ui/RichText.h"
#include "soulgem/SoulGemSetSystem.h"
#include "soulgem/screens/PnlSoulGem.h"

namespace sixfold {
namespace {

// A gem with six subs puts four on the left and two on the right, below the main affix.
constexpr size_t kSubsInLeftColumn = 4;
constexpr int kPresetNameLimit = 6;  // characters

}  // namespace

void PnlSoulGem::DescribeEquip(Fields& fields) {
  fields("presetRoot", equip.presetRoot)("btnPresets", equip.btnPresets, "PresetRoot/Presets/*");
  fields("btnPresetPastes", equip.btnPresetPastes, "PresetRoot/Pastes/*");
  fields("btnPresetSave", equip.btnPresetSave)("btnPresetRename", equip.btnPresetRename);
  fields("btnPresetCopy", equip.btnPresetCopy);
}

// Looks the servant up by servantUid and stops if there is none, leaving the buttons unbound. The
// preset handlers capture the index by value, because they run after the loop has ended.
void PnlSoulGem::InitEquipUi() {
  equip.servant = Player().GetServantByUID(servantUid);
  if (!equip.servant) return;
  for (int i = 0; i < kGemPresets; ++i) {
    BindIdle(equip.btnPresets[size_t(i)].Get(), [this, i] { OnPresetClicked(i); });
    BindIdle(equip.btnPresetPastes[size_t(i)].Get(), [this, i] { OnPresetPasteClicked(i); });
  }
  BindIdle(equip.btnPresetSave.Get(), [this] { OnPresetSaveClicked(); });
  BindIdle(equip.btnPresetRename.Get(), [this] { OnPresetRenameClicked(); });
  BindIdle(equip.btnPresetCopy.Get(), [this] { OnPresetCopyClicked(); });
}

// --- What is worn

void PnlSoulGem::RefreshAll() {
  hexView.Refresh(servantUid);
  hexView.SetSelected(selectedSlot);
  RefreshSlotInfo();
  RefreshSets();
  RefreshList();
}

// Both columns are written in either case, so an empty slot also wipes the right column left over
// from a gem shown before.
void PnlSoulGem::RefreshSlotInfo() {
  const std::string slotName = SoulGemSystem::GetSlotName(selectedSlot);
  const SoulGemPtr gem = Player().GetSoulGemInSlot(servantUid, selectedSlot);
  if (!gem) {
    txtSlotInfoLeft->SetText(slotName + "  " + Greyed("未镶嵌"));
    txtSlotInfoRight->SetText("");
    return;
  }
  std::string left = Format("{0}·{1}  {2}★  Lv.{3}/{4}", SoulGemSystem::GetElementDisplayName(gem->Element), slotName,
                            gem->StarCap, gem->Level, SoulGemSystem::GetLevelCap(gem.get()));
  std::string right = "主：" + SoulGemSystem::FormatAffix(gem->MainAffix, SoulGemSystem::GetMainAffixValue(gem.get()));
  for (size_t i = 0; i < gem->Subs().size(); ++i) {
    const SoulGemSubAffix& sub = gem->Subs()[i];
    (i < kSubsInLeftColumn ? left : right) += "\n副：" + SoulGemSystem::FormatAffix(sub.Type, float(sub.Value));
  }
  txtSlotInfoLeft->SetText(std::move(left));
  txtSlotInfoRight->SetText(std::move(right));
}

void PnlSoulGem::RefreshSets() {
  std::vector<std::string> entries;
  for (const auto& [element, count] : SoulGemSystem::RankElements(Player().GetEquippedSoulGems(servantUid)))
    entries.push_back(BuildSetEntry(element, count));
  txtSets->SetText(entries.empty() ? "" : "套装：" + Join(entries, "  "));
}

// Bonuses add up by count: one gem gives a grey label, two or three the pair effect, four or five
// add the element bonus, and six also the name of the six-gem set. An element without a pair
// effect skips that entry.
std::string PnlSoulGem::BuildSetEntry(ElementType element, int count) {
  const std::string label = Format("{0}×{1}", SoulGemSystem::GetElementDisplayName(element), count);
  if (count < 2) return Greyed(label);
  std::vector<std::string> effects;
  SoulGemAffixType type{};
  float value = 0;
  if (SoulGemSystem::TryGetSet2Effect(element, type, value)) effects.push_back(SoulGemSystem::FormatAffix(type, value));
  if (count >= 4)
    effects.push_back(
        SoulGemSystem::FormatAffix(SoulGemSystem::ElementToAffix(element), SoulGemSystem::kSet4ElementBonus));
  if (count >= 6) effects.push_back(SoulGemSetSystem::GetSixSetName(element));
  return Colored(GameColors::ForElement(element), Format("{0}（{1}）", label, Join(effects, " ")));
}

void PnlSoulGem::RefreshList() {
  const auto fill = [this](CelSoulGem& cell, const SoulGemPtr& gem) {
    // Toggling a lock can change which gems belong in the list when it is filtered by lock;
    // otherwise the list is left alone.
    const auto onLockToggled = [this](const SoulGemPtr&) {
      if (list.stateFilter.Has(GemStateFilter::Locked)) RefreshList();
    };
    const auto [state, color] = GetGemState(*gem);
    cell.SetData(gem, state, color, gem->EquippedServantUid == servantUid,
                 std::bind_front(&PnlSoulGem::OnGemClicked, this), onLockToggled);
  };
  // Group 0 is the gem this servant wears, 1 the free gems and 2 those worn by others.
  const auto groupOf = [this](const SoulGem& gem) {
    if (!gem.IsEquipped()) return 1;
    return gem.EquippedServantUid == servantUid ? 0 : 2;
  };
  ShowList({.includes = [this](const SoulGemPtr& gem) { return gem->Slot == selectedSlot; },
            .groupOf = groupOf,
            .fill = fill,
            .guideKey = "GemCellFirst",
            .suitsGuide = [](const SoulGem& gem) { return !gem.IsEquipped(); }});
}

// --- Putting on and taking off

void PnlSoulGem::OnGemClicked(const SoulGemPtr& gem) {
  if (performing) return;
  // A free gem goes on at once, a gem worn by another servant goes on after a question, and one
  // worn by this servant comes off.
  if (!gem->IsEquipped()) return EquipGem(gem);
  if (gem->EquippedServantUid != servantUid) {
    const std::string wearer = SoulGemSystem::GetWearerName(*gem);
    return Ask(Format("该魂晶已镶嵌在 {0} 身上，替换后将自动为其卸下，确定镶嵌吗？", wearer),
               [this, gem] { EquipGem(gem); });
  }
  if (SoulGemSystem::Unequip(gem.get()))
    UIManager::TellMe(Format("已卸下：{0}", SoulGemSystem::GetShortDesc(gem.get())));
  // Runs even if nothing came off, so the panel is redrawn from the real state either way.
  OnEquipmentChanged();
}

void PnlSoulGem::EquipGem(const SoulGemPtr& gem) {
  if (SoulGemSystem::Equip(gem.get(), servantUid))
    UIManager::TellMe(Format("已镶嵌：{0}", SoulGemSystem::GetShortDesc(gem.get())));
  OnEquipmentChanged();
}

void PnlSoulGem::OnUnequipAllClicked() {
  const SoulGemList worn = Player().GetEquippedSoulGems(servantUid);
  if (worn.empty()) return UIManager::TellMe("当前没有已镶嵌的魂晶");
  // The lambda keeps its own list of the gems worn when the question was asked, so taking gems off
  // cannot disturb the loop. Adding up the results counts the successes: five of six gives 5.
  const auto unequipAll = [this, worn] {
    int count = 0;
    for (const SoulGemPtr& gem : worn) count += SoulGemSystem::Unequip(gem.get());
    UIManager::TellMe(Format("已卸下 {0} 颗魂晶", count));
    OnEquipmentChanged();
  };
  Ask("确定卸下当前角色全部已镶嵌的魂晶吗？", unequipAll);
}

// The preset row is part of this because a gem put on or taken off can change which preset counts
// as worn.
void PnlSoulGem::OnEquipmentChanged() {
  RefreshAll();
  RefreshPresetRow();
}

// --- Presets

std::optional<PnlSoulGem::CopiedPreset>& PnlSoulGem::Clipboard() {
  // One value is shared by all panels, so a preset copied from one servant can be pasted to
  // another.
  static PerRun<std::optional<CopiedPreset>> copied;
  return *copied;
}

// The empty test comes first so that an empty preset never counts as worn, whatever IsPresetActive
// says of it.
bool PnlSoulGem::IsPresetWorn(const Servant& servant, int index) {
  return !SoulGemSystem::IsPresetEmpty(&servant, index) && SoulGemSystem::IsPresetActive(&servant, index);
}

// If two presets count as worn, the lower index wins; -1 means that none does.
int PnlSoulGem::GetActivePresetIndex(const Servant& servant) {
  for (int i = 0; i < kGemPresets; ++i)
    if (IsPresetWorn(servant, i)) return i;
  return -1;
}

// Gives the raw name, which the rename field and the clipboard need; text for labels and messages
// goes through AsTyped. An unnamed preset at index 0 is called 方案1.
std::string PnlSoulGem::GetPresetName(const Servant& servant, int index) {
  const std::string& name = servant.GetPresetName(index);
  return name.empty() ? Format("方案{0}", index + 1) : name;
}

std::string PnlSoulGem::GetPresetDisplayName(const Servant& servant, int index) {
  return AsTyped(GetPresetName(servant, index));
}

void PnlSoulGem::RefreshPresetRow() {
  equip.presetRoot->SetActive(mode == GemPanelMode::Equip);
  // Other modes just hide the row. The servant is tested before the loop because the helpers below
  // take it by reference.
  if (mode != GemPanelMode::Equip || !equip.servant) return;
  for (int i = 0; i < kGemPresets; ++i) {
    const bool worn = IsPresetWorn(*equip.servant, i), selected = i == equip.selectedPresetIndex;
    const Node& button = equip.btnPresets[size_t(i)]->GetNode();
    Text& label = *button.GetBelow<Text>();
    label.SetText(GetPresetDisplayName(*equip.servant, i));
    // Worn beats selected: a preset that is both is gold, not white.
    label.SetColor(worn ? kGoldColor : selected ? kWhite : kQuietColor);
    SetBold(label, worn);
    button.Find("ImgSelected")->SetActive(selected);  // which one saving and renaming act on
    equip.btnPresetPastes[size_t(i)]->SetActive(HasPresetClipboard());
  }
  // Copying takes the worn preset, not the selected one, so without a worn preset there is nothing
  // to copy.
  equip.btnPresetCopy->SetActive(GetActivePresetIndex(*equip.servant) >= 0);
}

void PnlSoulGem::OnPresetClicked(int index) {
  // The preset becomes the selected one before any question, so saving and renaming act on it even
  // if the player then declines.
  equip.selectedPresetIndex = index;
  RefreshPresetRow();
  if (SoulGemSystem::IsPresetEmpty(equip.servant.get(), index))
    return AskToSavePreset("{0} 为空，是否保存当前配置？", index);
  const std::vector<std::string> owners = SoulGemSystem::GetPresetForeignOwners(equip.servant.get(), index);
  if (owners.empty()) return DoApplyPreset(index);
  Ask(Format("该方案含 {0} 佩戴中的魂晶，应用后将自动为其卸下，确定应用吗？", Join(owners, "、")),
      [this, index] { DoApplyPreset(index); });
}

void PnlSoulGem::DoApplyPreset(int index) {
  const auto [applied, skipped] = SoulGemSystem::ApplyPreset(equip.servant.get(), index);
  std::string report = Format("已应用 {0}：镶嵌 {1} 处", GetPresetDisplayName(*equip.servant, index), applied);
  if (skipped > 0) report += Format("，跳过 {0} 处（魂晶已不存在）", skipped);
  UIManager::TellMe(report);
  OnEquipmentChanged();
}

// The name is fixed when the question is asked, so the question and the report agree.
// questionFormat is a view and is used up before this returns; the lambda must not capture it, as
// its text may be gone by the time of the answer.
void PnlSoulGem::AskToSavePreset(std::string_view questionFormat, int index) {
  const std::string name = GetPresetDisplayName(*equip.servant, index);
  const auto save = [this, index, name] {
    const bool locksAny = SoulGemSystem::SavePreset(equip.servant.get(), index);
    UIManager::TellMe(Format("已保存到 {0}", name) + (locksAny ? "，魂晶已锁定" : ""));
    OnEquipmentChanged();
  };
  Ask(Format(questionFormat, name), save);
}

void PnlSoulGem::OnPresetSaveClicked() { AskToSavePreset("将当前镶嵌配置覆盖保存到 {0}？", equip.selectedPresetIndex); }

void PnlSoulGem::OnPresetRenameClicked() {
  const int index = equip.selectedPresetIndex;
  // Servant and index are captured at opening, so a selection made while the field is open cannot
  // send the name to a different preset.
  const auto rename = [this, servant = equip.servant, index](std::string name) {
    servant->SetPresetName(index, std::move(name));
    SaveManager::MarkDirty();
    RefreshPresetRow();
  };
  RecInput::Show("重命名方案", GetPresetName(*equip.servant, index), rename, nullptr, kPresetNameLimit, this);
}

void PnlSoulGem::OnPresetCopyClicked() {
  const Servant& servant = *equip.servant;
  const int index = GetActivePresetIndex(servant);
  if (index < 0) return;
  Clipboard() =
      CopiedPreset{servant.gemPresetUids[size_t(index)], GetPresetName(servant, index), servant.DisplayName()};
  UIManager::TellMe(Format("已复制「{0}·{1}」", Clipboard()->sourceName, AsTyped(Clipboard()->presetName)));
  RefreshPresetRow();
}

void PnlSoulGem::OnPresetPasteClicked(int dstIndex) {
  if (!HasPresetClipboard()) return;
  // A copy of the clipboard is taken here, so what gets pasted is what the question named, even if
  // something else is copied before the answer.
  const CopiedPreset copied = *Clipboard();
  const auto paste = [this, copied, dstIndex] {
    const bool locksAny = SoulGemSystem::WritePreset(equip.servant.get(), dstIndex, copied.uids, copied.presetName);
    UIManager::TellMe(Format("已粘贴到「{0}」，{1}点击方案穿戴", GetPresetDisplayName(*equip.servant, dstIndex),
                             locksAny ? "魂晶已锁定，" : ""));
    OnEquipmentChanged();
  };
  // There is nothing to overwrite in an empty preset, so the question is left out.
  if (SoulGemSystem::IsPresetEmpty(equip.servant.get(), dstIndex)) return paste();
  Ask(Format("将「{0}·{1}」粘贴到「{2}」？原内容将被覆盖", copied.sourceName, AsTyped(copied.presetName),
             GetPresetDisplayName(*equip.servant, dstIndex)),
      paste);
}

}  // namespace sixfold
