// The formation editor: who fights in front and who assists from behind. Changes apply immediately.
//
// Tapping two slots swaps them. Tapping a roster character and a slot, in either order, places the character. Tapping a
// party member in the roster removes it.
#pragma once
#include <functional>
#include <vector>

#include "data/Enums.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "explore/ExploreData.h"
#include "roster/screens/CelCharacter.h"
#include "shell/ui/VirtualGridList.h"

namespace sixfold {

class FilterButton;
class CharacterFilterState;
class FormationSlot;

class PnlFormation : public UIBase {
 public:
  void Open() { OpenWithContext(FormationKey::Explore); }
  // Shows the active formation. To edit another one, switch to it first.
  void OpenWithContext(FormationKey key);
  void OpenForSlimeAdventure(bool forceConfirmation, std::function<void()> onConfirm = nullptr);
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
  void OpenInternal();
  void RefreshContextUI();

  // --- Roster
  void FillRoster();
  void FillCell(CelCharacter& cell, int i);
  void ShowMembership(CelCharacter& cell);
  void ShowPicked(bool picked);
  void RefreshRosterState();
  void ApplyFilterChangeAndRebuild();
  bool IsRaceAllowed(const CharacterData& data) const;
  static CharacterFilterState& FilterState();  // persists after the panel closes

  // --- Slots
  int SlotCount() const { return std::min(int(slots.size()), ExploreData::PartySize); }
  ExploreData::Party& GetDisplayedSlots();
  int FindAssignedSlot(std::string_view uid);
  void RefreshSlot(int i);
  void RefreshAllSlots();
  Task<> LoadSlotHead(int i, std::string path);
  bool IsSwapCandidate(int i);
  Color SlotColor(int i);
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
  Ref<ScrollView> scrollRoster;
  Ref<FilterButton> btnFilter;
  Ref<Button> btnClose, btnConfirm;
  Ref<Node> btnAutoFill;
  Ref<Text> txtEmptyRoster, txtTitle, txtRequire;
  Ref<CanvasGroup> rootGroup;
  float fadeDuration = 0.3f;

  int selectedSlot = -1, pickedRoster = -1;  // -1: none; at most one of them is set
  std::array<int, ExploreData::PartySize> headTokens{};
  std::vector<Member> rosterData;
  VirtualGridList<CelCharacter> rosterCells;
  FormationKey contextKey = FormationKey::Explore;
  ExploreData::Party slimeSlots;
  bool isSlimeAdventureContext = false, forceSlimeConfirmation = false;
  std::function<void()> slimeConfirmAction;
};

}  // namespace sixfold
