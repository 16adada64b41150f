/*
 * Shows a group of slimes on a wheel with a preview of the selected one. Open turns ids into
 * previews and hands them to the wheel, which calls back into SetMarks for a cell and
 * RefreshPreview for the selection. The previews are built for display, while edits go to the
 * states that `source` finds. Information and arrows stay hidden until the backdrop reports its
 * first background through RevealMainUi.
 */
#include "slime/screens/PnlSlimeCharacter.h"

#include <algorithm>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"
#include "roster/SkinSystem.h"
#include "roster/screens/CelCharacter.h"
#include "roster/screens/CharacterBackdrop.h"
#include "roster/screens/CharacterPlates.h"
#include "roster/screens/CharacterWheel.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/UIEventManager.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {
namespace {

bool IsInFormation(const std::string& id) {
  const SlimeAdventureData& data = DataManager::GetSlimeAdventureData();
  return std::ranges::count(data.FormationFront(), id) + std::ranges::count(data.FormationBack(), id) > 0;
}

// Returns the first SP skill in the character's order. Ids without a configuration are passed
// over, and an empty result is shown as "无".
std::string FindSpSkillId(const CharacterConfig& config) {
  for (const std::string& id : config.SkillIds())
    if (const SkillConfig* skill = ConfigManager::FindSkillConfig(id); skill && skill->isSpSkill) return id;
  return {};
}

void HideTips() {
  UIManager::HideSkillTip();
  UIManager::HideAttributeTip();
}

}  // namespace

void PnlSlimeCharacter::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("backdrop", backdrop)("wheel", wheel)("btnLeft", btnLeft)("btnRight", btnRight);
  fields("infoPanel", infoPanel)("namePlate", namePlate, "InfoPanel/ImgNamePlate");
  fields("statusPlate", statusPlate, "InfoPanel/ImgStatusBg");
  fields("txtSpSkill", txtSpSkill)("txtAssistSkill", txtAssistSkill);
  // A node's position in this list is the slot index that the skill code passes to GetSkillSlot.
  fields("skillSlots", skillSlots, "InfoPanel/ImgSkillBg/Slots/*");
  fields("pickerRoot", pickerRoot)("txtPickerTitle", txtPickerTitle)("txtPickerEmpty", txtPickerEmpty);
  fields("skillScrollRoot", skillScrollRoot, "PickerRoot/Window/ScrollView");
  fields("skillListContainer", skillListContainer, "PickerRoot/Window/ScrollView/Content");
  fields("btnClosePicker", btnClosePicker)("btnClearSlot", btnClearSlot);
  fields("typeChips", typeChips, "PickerRoot/Window/TypeChips/*");
  fields("elementChips", elementChips, "PickerRoot/Window/ElementChips/*");
  fields("fadeDuration", fadeDuration);
  fields.On<&PnlSlimeCharacter::OnBtnCloseClick>();
}

void PnlSlimeCharacter::BindComponents() {
  Bind(btnLeft.Get(), [this] { Page(-1); });
  Bind(btnRight.Get(), [this] { Page(1); });
  // Bound once for all slimes: the handler asks the wheel for the selection at the moment of the
  // tap.
  UIEventManager::GetListener(statusPlate->GetNode())->onClick = [this](Node* plate, const PointerEvent*) {
    PlayClickSound();
    UIManager::ShowAttributeTip(&wheel->Selected()->Attributes(), plate);
  };
  BindSkillButtons();
  backdrop->backgroundShown.Add(this, [this] { RevealMainUi(); });
  wheel->Setup(this, std::bind_front(&PnlSlimeCharacter::SetMarks, this), [this] { RefreshPreview(); });
}

void PnlSlimeCharacter::Open(std::vector<std::string> ids, StateSource states, std::function<void()> whenClosed) {
  SlimeAdventureSystem::EnsureDefaultVaultSkills();
  // Must be set before the wheel is rebuilt, because SetMarks and CurrentState call it.
  source = std::move(states);
  onClosed = std::move(whenClosed);
  // Empty ids, ids without a state and states that yield no preview are dropped, so the wheel may
  // hold fewer members than `ids` or none.
  CharacterWheel::Members previews;
  for (const std::string& id : ids) {
    const SlimeState* state = source && !id.empty() ? source(id) : nullptr;
    if (auto preview = state ? SlimeAdventureSystem::BuildCharacterData(*state, id) : nullptr)
      previews.push_back(std::move(preview));
  }

  HideTips();
  infoPanel->SetActive(false);
  wheel->Rebuild(std::move(previews), {});
  effects::FadeIn(group, fadeDuration);
  wheel->PlayIntro(fadeDuration);
}

void PnlSlimeCharacter::OnBtnCloseClick() {
  PlayClickSound();
  // The slots were edited in place in the caller's states, so closing only has to mark the save as
  // changed.
  SaveManager::MarkDirty();
  HideTips();
  // Moved into a local before Close, so the call below does not depend on the panel still
  // existing, and a second close finds nothing to call.
  const auto callback = std::exchange(onClosed, nullptr);
  Close();
  if (callback) callback();
}

// Covers the ways of closing that bypass the close button; a tip would otherwise outlast the panel
// it is anchored to.
void PnlSlimeCharacter::BeforeDestroy() { HideTips(); }

// --- The wheel

SlimeState* PnlSlimeCharacter::CurrentState() const {
  return wheel->Selected() ? source(wheel->Selected()->UID()) : nullptr;
}

// The tick follows the activity's formation, also while the panel shows a run.
void PnlSlimeCharacter::SetMarks(CelCharacter& cell, const CharacterData& member) const {
  const SlimeState* state = source(member.UID());
  cell.SetHead(SkinSystem::ResolveHeadPath(member.CharacterId()));
  cell.SetChecked(IsInFormation(member.UID()));
  // A slime without a state is not marked dead; only a known Hp of 0 counts.
  cell.SetDead(state && state->Hp == 0);
}

void PnlSlimeCharacter::Page(int steps) {
  AudioManager::PlayPageSound();
  wheel->SnapBy(steps);
}

void PnlSlimeCharacter::UpdateNavButtons() {
  // The arrows also go away while the picker is open, since paging would change the slime whose
  // slot is being filled. Whoever shows or hides the picker must call this afterwards.
  const bool shown = bgLoaded && !pickerRoot->Active();
  btnLeft->SetActive(shown && wheel->HasPrevious());
  btnRight->SetActive(shown && wheel->HasNext());
}

// --- The preview

void PnlSlimeCharacter::RevealMainUi() {
  bgLoaded = true;
  // With an empty wheel the information stays hidden even after the background has appeared.
  infoPanel->SetActive(wheel->Selected() != nullptr);
  UpdateNavButtons();
}

void PnlSlimeCharacter::RefreshPreview() {
  UIManager::HideSkillTip();
  UpdateNavButtons();
  const CharacterData* preview = wheel->Selected();
  // Without a selection only the backdrop is cleared. The plates keep their old contents.
  if (!preview) return backdrop->Clear();
  backdrop->ShowStill(*preview);
  namePlate->Show(*preview);
  statusPlate->Show(*preview);
  RefreshOwnSkills(*preview);
  RefreshSkillSlots();
}

void PnlSlimeCharacter::RefreshOwnSkills(const CharacterData& preview) {
  const auto show = [](Text& label, std::string_view format, const std::string& skillId) {
    label.SetText(Format(format, skillId.empty() ? "无" : ResolveSkillName(skillId)));
    // Replaces the handler of the slime shown before. The id is captured by copy because the
    // argument may be a temporary, as with FindSpSkillId.
    UIEventManager::GetListener(label.GetNode())->onClick = [skillId](Node* anchor, const PointerEvent*) {
      if (skillId.empty()) return;
      PlayClickSound();
      UIManager::ShowSkillTip(skillId, anchor);
    };
  };
  const CharacterConfig& config = ConfigManager::GetCharacterConfig(preview.CharacterId());
  show(*txtSpSkill, "SP技能：{0}", FindSpSkillId(config));
  show(*txtAssistSkill, "援助技能：{0}", config.AssistSkillId());
}

}  // namespace sixfold
