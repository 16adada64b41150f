// The formation editor: who fights in front, who assists from behind. Every change counts at once.
//
// A slot and then another swaps them; a character of the roster and then a slot, or the other way round, places it; a
// member tapped in the roster leaves.
#pragma once
#include <functional>
#include <vector>

#include "data/Enums.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "explore/ExploreData.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelCharacter;
class FilterButton;
class CharacterFilterState;
class FormationSlot;

class PnlFormation : public UIBase {
 public:
  Task<> Open() { return OpenWithContext(FormationKey::Explore); }
  // Shows the active formation: whoever opens the editor for another one switches to it first.
  Task<> OpenWithContext(FormationKey key);
  Task<> OpenForSlimeAdventure(bool forceConfirmation, std::function<void()> onConfirm = nullptr);
  static bool IsSlimeAdventureContextOpen();

  void OnBtnAutoFillClick();
  void OnBtnCloseClick();
  void OnBtnConfirmClick();
  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override;

 private:
  using Member = ExploreData::Member;
  struct Context;
  const Context& GetContext() const;
  Task<> OpenInternal();
  void RefreshContextUI();

  // --- Roster
  Task<> FillRoster();
  void ApplyFilterChangeAndRebuild();
  void RefreshRosterState();
  bool IsRaceAllowed(const CharacterData& data) const;
  static CharacterFilterState& FilterState();  // kept from opening to opening

  // --- Slots
  int SlotCount() const { return std::min(int(slots.size()), ExploreData::PartySize); }
  ExploreData::Party& GetDisplayedSlots();
  int FindAssignedSlot(std::string_view uid);
  void RefreshSlot(int i);
  void RefreshAllSlots();
  Task<> LoadSlotHead(int i, std::string path);
  Color SlotColor(int i) const;
  void RefreshAllSlotColors();
  void PlaySlotEnter(int i);
  void PlaySlotPunch(int i);
  void ShowAdjustFloat(int i);

  // --- Changes
  void OnSlotClicked(int i);
  void OnRosterClicked(int i);
  void SwapSlots(int from, int to);
  void AssignRosterToSlot(int rosterIndex, int slot);
  void RemoveFromSlot(int slot);
  void ClearSelection();
  bool ValidateFrontRow();
  void Save();
  void LoadSlimeFormation();
  void SaveSlimeFormation();

  std::vector<Ref<FormationSlot>> slots;
  Ref<Node> content;
  Ref<FilterButton> btnFilter;
  Ref<Button> btnClose, btnConfirm;
  Ref<Node> btnAutoFill;
  Ref<Text> txtEmptyRoster, txtTitle, txtRequire;
  Ref<CanvasGroup> rootGroup;
  float fadeDuration = 0.3f;

  int selectedSlot = -1, pickedRoster = -1;  // −1: none; never both
  std::array<int, ExploreData::PartySize> headTokens{};
  std::vector<Member> rosterData;
  std::vector<Ref<CelCharacter>> rosterCells;
  FormationKey contextKey = FormationKey::Explore;
  ExploreData::Party slimeSlots;
  bool isSlimeAdventureContext = false, forceSlimeConfirmation = false;
  std::function<void()> slimeConfirmAction;
};

}  // namespace sixfold
