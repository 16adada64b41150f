// The selected slime's skill slots, and the picker that fills them from the vault.
#include <algorithm>

#include "battle/SkillTypeUtil.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/SaveManager.h"
#include "data/SlimeAdventureData.h"
#include "data/configs/SkillConfig.h"
#include "engine/assets/Assets.h"
#include "roster/screens/CharacterWheel.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/LootDisplayUtil.h"
#include "slime/screens/CelSlimeSkill.h"
#include "slime/screens/PnlSlimeCharacter.h"

namespace sixfold {
namespace {

// What each chip filters by, in the order of the template. The first chip of a row lets everything pass.
constexpr std::optional<SkillType> kTypeChips[] = {std::nullopt,    SkillType::Physical, SkillType::Magic,
                                                   SkillType::Buff, SkillType::Debuff,   SkillType::Passive,
                                                   SkillType::Other};
constexpr std::optional<ElementType> kElementChips[] = {std::nullopt,      ElementType::Fire,     ElementType::Ice,
                                                        ElementType::Wood, ElementType::Electric, ElementType::Light,
                                                        ElementType::Dark, ElementType::None};
constexpr Color kChipAllColor{1, 0.897f, 0.627f, 1}, kChipDimColor{0.55f, 0.55f, 0.55f, 1};

// An unknown or empty id counts as having no element. Such skills therefore pass the None chip,
// and an empty slot gets the colour of None.
ElementType ElementOf(const std::string& skillId) {
  const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
  return skill ? skill->element : ElementType::None;
}

void ShowChip(Button& chip, bool lit, Color litColor) {
  chip.GetNode().Find("TxtChip")->Get<Text>()->SetColor(lit ? litColor : kChipDimColor);
  chip.GetNode().Find("ImgSelected")->SetActive(lit);
}

}  // namespace

std::string PnlSlimeCharacter::ResolveSkillName(const std::string& skillId) {
  const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
  return skill ? skill->skillName : skillId;
}

void PnlSlimeCharacter::BindSkillButtons() {
  for (int i = 0; i < int(skillSlots.size()); ++i) {
    Node& slot = *skillSlots[size_t(i)];
    // The index is captured by value, since the loop variable is gone when the tap comes.
    Bind(slot.Find("BtnSkill")->Get<Button>(), [this, i] { OnSkillSlotClicked(i); });
    Bind(slot.Find("BtnReplace")->Get<Button>(), [this, i] { OpenPickerForSlot(i); });
  }
  Bind(btnClosePicker.Get(), [this] { HidePicker(); });
  Bind(btnClearSlot.Get(), [this] { AssignSkill({}); });

  // Serves both chip rows, with T deduced from the filter. `filter` is a member of the panel, so
  // the captured reference stays valid as long as `this` does.
  const auto bindChip = [this]<class T>(const Ref<Button>& chip, T& filter, T value) {
    Bind(chip.Get(), [this, &filter, value] {
      // The exchange stores the new value and returns the old one. With Fire active, a tap on Ice
      // stores Ice and refreshes; a second tap on Ice finds no difference and does nothing.
      if (std::exchange(filter, value) != value) ApplyFilters();
    });
  };
  // `at` throws here if the template has fewer chips than the table. RefreshFilterChips relies on
  // this check and indexes without one.
  for (size_t i = 0; i < std::size(kTypeChips); ++i) bindChip(typeChips.at(i), filterType, kTypeChips[i]);
  for (size_t i = 0; i < std::size(kElementChips); ++i) bindChip(elementChips.at(i), filterElement, kElementChips[i]);
}

// --- The slots

void PnlSlimeCharacter::RefreshSkillSlots() {
  const SlimeState* state = CurrentState();
  for (int i = 0; i < int(skillSlots.size()); ++i) {
    // Without a selected slime each slot is drawn as empty.
    const std::string id = state ? state->GetSkillSlot(i) : "";
    Node& slot = *skillSlots[size_t(i)];
    Text& label = *slot.Find("BtnSkill/TxtSkill")->Get<Text>();
    label.SetText(id.empty() ? "（空）" : ResolveSkillName(id));
    label.SetColor(GameColors::ForElement(ElementOf(id)));
    Image& icon = *slot.Find("BtnSkill/ImgIcon")->Get<Image>();
    icon.SetSprite(id.empty() ? "Assets/Sprites/UI/Icon_Plus.png" : LootDisplayUtil::GetSkillIconPath(id));
    // An empty slot needs no replace button, because tapping the slot itself opens the picker.
    slot.Find("BtnReplace")->SetActive(!id.empty());
  }
}

// A filled slot shows its skill's tip and an empty one goes straight to the picker.
void PnlSlimeCharacter::OnSkillSlotClicked(int index) {
  const SlimeState* state = CurrentState();
  if (!state) return;
  if (const std::string id = state->GetSkillSlot(index); !id.empty())
    UIManager::ShowSkillTip(id, skillSlots[size_t(index)].Get());
  else
    OpenPickerForSlot(index);
}

// --- The picker

void PnlSlimeCharacter::OpenPickerForSlot(int index) {
  // Keeps the index within the slots: with three of them, -1 becomes 0 and 5 becomes 2.
  selectedSlot = std::clamp(index, 0, SlimeState::MaxSkillSlots - 1);
  ShowPicker();
}

void PnlSlimeCharacter::ShowPicker() {
  wheel->Settle();  // a wheel that kept turning behind the picker would give the skill to another slime
  UIManager::HideSkillTip();
  // Must precede UpdateNavButtons, which reads whether the picker is active. HidePicker keeps the
  // same order.
  pickerRoot->SetActive(true);
  UpdateNavButtons();
  txtPickerTitle->SetText(Format("替换目标：技能槽{0}", selectedSlot + 1));
  // Each opening starts unfiltered. The filters are cleared directly, so ApplyFilters has to be
  // called to bring chips and grid into line.
  filterType.reset();
  filterElement.reset();
  ApplyFilters();
}

void PnlSlimeCharacter::HidePicker() {
  pickerRoot->SetActive(false);
  UpdateNavButtons();
  while (Node* cell = skillListContainer->Child(0)) Destroy(cell);
}

void PnlSlimeCharacter::ApplyFilters() {
  RefreshFilterChips();
  RefreshSkillGrid();
  // Back to the top, as an offset kept from a longer list could lie beyond the end of a shorter
  // one.
  skillScrollRoot->SetPosition({});
}

void PnlSlimeCharacter::RefreshFilterChips() {
  for (size_t i = 0; i < std::size(kTypeChips); ++i) {
    const std::optional<SkillType> type = kTypeChips[i];
    // Two empty optionals compare equal, so the first chip is lit exactly when no filter is set.
    ShowChip(*typeChips[i], type == filterType, type ? GameColors::ForSkillType(*type) : kChipAllColor);
  }
  for (size_t i = 0; i < std::size(kElementChips); ++i) {
    const std::optional<ElementType> element = kElementChips[i];
    ShowChip(*elementChips[i], element == filterElement, element ? GameColors::ForElement(*element) : kChipAllColor);
  }
}

// In the order in which the skills were learned.
void PnlSlimeCharacter::RefreshSkillGrid() {
  const OrderedSet<std::string>& vault = DataManager::GetSlimeAdventureData().UnlockedSkillIds();
  std::vector<std::string> listed;
  // Both filters must match when both are set: Magic with Fire lists only skills that are both.
  for (const std::string& id : vault) {
    if (filterType && SkillTypeUtil::Classify(ConfigManager::FindSkillConfig(id)) != filterType) continue;
    if (filterElement && ElementOf(id) != filterElement) continue;
    if (!id.empty()) listed.push_back(id);
  }

  // Tells an empty vault from a filter without matches. That is why it tests the vault and not the
  // filtered list.
  txtPickerEmpty->SetText(vault.Empty() ? "技能祭坛还是空的，先去战斗中吸收魔物学会技能吧"
                                        : "没有符合筛选条件的技能，换个条件试试");
  // These two lines need `listed` before it is moved into RebuildList below.
  txtPickerEmpty->SetActive(listed.empty());
  skillScrollRoot->SetActive(!listed.empty());
  RebuildList<CelSlimeSkill>(skillListContainer, std::move(listed), [this](CelSlimeSkill& cell, const std::string& id) {
    const Sprite* typeIcon = Assets::Load<Sprite>(LootDisplayUtil::GetSkillIconPath(id));
    // The tap handler copies the id, because it runs long after the list is gone.
    cell.SetData(id, ResolveSkillName(id), ElementOf(id), typeIcon, SlotLabelOf(id), [this, id] { AssignSkill(id); });
  });
}

// Names the first other slot that holds the skill. It can be placed again all the same.
std::string PnlSlimeCharacter::SlotLabelOf(const std::string& skillId) const {
  // The slot being filled is skipped. If slot 0 holds the skill and slot 1 is being filled, the
  // label is "槽1", counted from 1 for the player. Without a selected slime the loop does not run
  // and the label is empty.
  const SlimeState* state = CurrentState();
  for (int slot = 0; state && slot < SlimeState::MaxSkillSlots; ++slot)
    if (slot != selectedSlot && state->GetSkillSlot(slot) == skillId) return Format("槽{0}", slot + 1);
  return {};
}

// The id is taken by value because the coroutine may wait for an answer, and the cell that
// supplied the id can be destroyed meanwhile.
Task<> PnlSlimeCharacter::AssignSkill(std::string skillId) {
  if (!CurrentState()) co_return HidePicker();
  // A copy, not a reference: it is still needed for the question, and states may move.
  const std::string current = CurrentState()->GetSkillSlot(selectedSlot);
  // Choosing the skill already in place, or clearing an empty slot, changes nothing and so only
  // closes the picker without marking the save.
  if (current == skillId) co_return HidePicker();
  // Only a filled slot asks first; an empty one is filled at once.
  if (!current.empty()) {
    const char* question = skillId.empty() ? "技能槽{0}已装配「{1}」，确定要清空该槽位吗？"
                                           : "技能槽{0}已装配「{1}」，确定替换为「{2}」吗？";
    // The arguments serve both questions. The one for clearing has no {2}, so the name resolved
    // from the empty id is not shown.
    const bool confirmed = co_await RecCommon::Ask(
        {Format(question, selectedSlot + 1, ResolveSkillName(current), ResolveSkillName(skillId)), this});
    // Must come first after the wait, since everything below uses members of the panel.
    if (Destroyed()) co_return;
    // A refusal leaves the picker open with its filters, so another skill can be chosen.
    if (!confirmed) co_return RefreshSkillGrid();
  }

  // Looked up again, not kept from before the question: the state may have moved or disappeared
  // while the player was answering.
  SlimeState* state = CurrentState();
  if (!state) co_return HidePicker();
  if (skillId.empty())
    state->ClearSkillSlot(selectedSlot);
  else
    state->SetSkillSlot(selectedSlot, skillId);
  SaveManager::MarkDirty();
  HidePicker();
  // Only the slots depend on the change, so the rest of the preview is not rebuilt.
  RefreshSkillSlots();
}

}  // namespace sixfold
