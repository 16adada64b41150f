// A group of slimes on a wheel, and the three skill slots of the selected one, which are filled from the skill vault.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "data/Enums.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelCharacter;
class CharacterBackdrop;
class CharacterData;
class CharacterWheel;
class NamePlate;
class StatusPlate;
struct SlimeState;

class PnlSlimeCharacter : public UIBase {
 public:
  // Finds a slime's state, or null. States are stored by value and may move, so the panel looks them up for each use.
  using StateSource = std::function<SlimeState*(const std::string& id)>;

  // Edits the states in place. `whenClosed` is called once, after the close button has closed the panel.
  void Open(std::vector<std::string> ids, StateSource states, std::function<void()> whenClosed);
  void OpenPickerForSlot(int index);
  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override;
  void BeforeDestroy() override;

 private:
  // --- PnlSlimeCharacter.cpp: the wheel and the preview
  SlimeState* CurrentState() const;
  void SetMarks(CelCharacter& cell, const CharacterData& member) const;
  void RefreshPreview();
  void RefreshOwnSkills(const CharacterData& preview);
  void RevealMainUi();
  void UpdateNavButtons();
  void Page(int steps);
  void OnBtnCloseClick();

  // --- PnlSlimeCharacter_skills.cpp: the slots and the picker
  static std::string ResolveSkillName(const std::string& skillId);  // the id when there is no configuration
  void BindSkillButtons();
  void RefreshSkillSlots();
  void OnSkillSlotClicked(int index);
  void ShowPicker();
  void HidePicker();
  void ApplyFilters();
  void RefreshFilterChips();
  void RefreshSkillGrid();
  std::string SlotLabelOf(const std::string& skillId) const;
  Task<> AssignSkill(std::string skillId);  // an empty id empties the slot

  Ref<CanvasGroup> group;
  Ref<CharacterBackdrop> backdrop;
  Ref<CharacterWheel> wheel;
  Ref<Node> infoPanel;
  Ref<NamePlate> namePlate;
  Ref<StatusPlate> statusPlate;
  Ref<Text> txtSpSkill, txtAssistSkill;
  std::vector<Ref<Node>> skillSlots;
  Ref<Button> btnLeft, btnRight;
  Ref<Node> pickerRoot, skillListContainer;
  Ref<ScrollView> skillScrollRoot;
  Ref<Text> txtPickerTitle, txtPickerEmpty;
  Ref<Button> btnClosePicker, btnClearSlot;
  std::vector<Ref<Button>> typeChips, elementChips;
  float fadeDuration = 0.35f;

  StateSource source;
  std::function<void()> onClosed;
  bool bgLoaded = false;  // the information and the arrows wait for the first landscape
  int selectedSlot = 0;   // the one that the picker fills
  std::optional<SkillType> filterType;
  std::optional<ElementType> filterElement;  // None lists the skills without an element
};

}  // namespace sixfold
