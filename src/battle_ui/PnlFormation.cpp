/*
 * Edits one of two parties: the active formation held by ExploreData, or a slime party that the
 * panel keeps in slimeSlots and writes back to SlimeAdventureData. GetDisplayedSlots picks between
 * them, so drawing and lookup work the same for both. Taps become either a selection or a change;
 * a change is saved first, then the slots and roster marks are redrawn from the party. The context
 * flags must be set before OpenInternal, because texts, buttons, race rule and roster all follow
 * from them. Leaving by either button goes through ValidateFrontRow.
 */
#include "battle_ui/PnlFormation.h"

#include <algorithm>

#include "battle_ui/FormationSlot.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/SlimeAdventureData.h"
#include "engine/core/PerRun.h"
#include "explore/PartyRows.h"
#include "roster/CharacterFilterState.h"
#include "roster/screens/FilterButton.h"
#include "shell/ResourceManager.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/PanelEffects.h"
#include "slime/SlimeAdventureSystem.h"
#include "town/GuideManager.h"

namespace sixfold {

// An unset race admits everyone. autoFill only decides whether the auto-fill button is shown.
struct PnlFormation::Context {
  const char* title;
  const char* require;  // whom the venue lets in
  std::optional<Race> race;
  bool autoFill;
};

namespace {

constexpr Color kFrameRest = kWhite, kFrameSelect{1, 0.85f, 0.3f, 1};
constexpr Color kCandFree{0.35f, 0.8f, 0.42f, 1}, kCandCross{0.95f, 0.78f, 0.3f, 1};  // a swap within the row, across
constexpr Color kCandPlace{0.4f, 0.7f, 1, 1};
// In an empty roster
constexpr char kNobodyText[] = "没有符合条件的角色";
constexpr char kAllFallenText[] = "同伴们都倒下了\n去教堂的墓园，花金币就能唤醒他们";

}  // namespace

const PnlFormation::Context& PnlFormation::GetContext() const {
  // Indexed by the numeric value of FormationKey, so the rows must stay in the order of the enum.
  // The assert below checks their number, not their order.
  static constexpr Context kContexts[] = {
      {"阵型调整", "", {}, false},
      {"人类竞技场", "只有全人类的队伍才能进入人类竞技场", Race::Human, true},
      {"魔物斗兽场", "只有全魔物的队伍才能进入魔物斗兽场", Race::Monster, true},
      {"混沌修炼场", "只有全混沌的队伍才能进入混沌修炼场", Race::Chaos, true},
      {"魔神试炼编队", "", {}, true},
  };
  static_assert(std::size(kContexts) == EnumCount<FormationKey>());
  // Kept out of the table because the slime adventure has no FormationKey; the flag selects it and
  // contextKey is then ignored.
  static constexpr Context kSlimes{"史莱姆冒险编队", "选择最多3只前排出战史莱姆与3只后排援助史莱姆", {}, false};
  return isSlimeAdventureContext ? kSlimes : kContexts[int(contextKey)];
}

void PnlFormation::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("slots", slots, "Window/Slots/*")("rootGroup", rootGroup, ".");
  fields("scrollRoster", scrollRoster, "Window/ImgRoster/ScrollGrid");
  fields("btnFilter", btnFilter)("btnClose", btnClose)("btnConfirm", btnConfirm)("btnAutoFill", btnAutoFill);
  fields("txtEmptyRoster", txtEmptyRoster);
  fields("txtTitle", txtTitle)("txtRequire", txtRequire)("fadeDuration", fadeDuration);
  fields.On<&PnlFormation::OnBtnAutoFillClick>().On<&PnlFormation::OnBtnCloseClick>();
  fields.On<&PnlFormation::OnBtnConfirmClick>();
}

void PnlFormation::BindComponents() {
  for (int i = 0; i < SlotCount(); ++i) {
    Bind(slots[size_t(i)]->GetButton(), [this, i] { OnSlotClicked(i); });
    GuideTarget::Bind(&slots[size_t(i)]->GetNode(), Format("FormationSlot_{0}", i));
  }
  GuideTarget::Bind(&btnClose->GetNode(), "BtnFormationClose");
  GuideTarget::Bind(&btnConfirm->GetNode(), "BtnSlimeFormationConfirm");
  rosterCells.Bind(scrollRoster.Get(), scrollRoster->Content(), "CelCharacter", this);
}

// --- Opening

void PnlFormation::OpenWithContext(FormationKey key) {
  // Drops what an earlier slime opening set. A leftover flag would send edits to slimeSlots, and a
  // leftover force would hide the close button.
  isSlimeAdventureContext = forceSlimeConfirmation = false;
  slimeConfirmAction = nullptr;
  contextKey = key;
  OpenInternal();
}

void PnlFormation::OpenForSlimeAdventure(bool forceConfirmation, std::function<void()> onConfirm) {
  isSlimeAdventureContext = true;
  forceSlimeConfirmation = forceConfirmation;
  slimeConfirmAction = std::move(onConfirm);
  // Must run before OpenInternal, which draws the slots and checks the roster's members from
  // slimeSlots.
  LoadSlimeFormation();
  OpenInternal();
  if (forceConfirmation) GuideManager::TryTrigger(GuideEventType::SlimeAdventureFormationOpened, "");
}

bool PnlFormation::IsSlimeAdventureContextOpen() {
  const PnlFormation* panel = UIManager::FetchPanel<PnlFormation>();
  return panel && panel->isSlimeAdventureContext;
}

void PnlFormation::OpenInternal() {
  RefreshContextUI();
  RefreshAllSlots();
  btnFilter->Setup(this, &FilterState(), [this] { ApplyFilterChangeAndRebuild(); });
  FillRoster();
  effects::FadeIn(rootGroup, fadeDuration);
}

void PnlFormation::RefreshContextUI() {
  const Context& context = GetContext();
  txtTitle->SetText(context.title);
  txtRequire->SetText(context.require);
  btnAutoFill->SetActive(context.autoFill);
  btnFilter->SetActive(!isSlimeAdventureContext);
  btnConfirm->SetActive(isSlimeAdventureContext);
  // With a forced confirmation the confirm button is the only one of the two left to leave by.
  btnClose->SetActive(!forceSlimeConfirmation);
}

// --- Roster

void PnlFormation::FillRoster() {
  rosterData.clear();
  if (isSlimeAdventureContext) {
    for (const std::string& id : SlimeAdventureSystem::AllSlimeIds())
      rosterData.push_back(
          SlimeAdventureSystem::BuildCharacterData(DataManager::GetSlimeAdventureData().GetCommittedSlime(id)));
  } else {
    const ExploreData& explore = DataManager::GetExploreData();
    OrderedSet<std::string> placed;
    for (const Member& member : explore.GetMembers()) placed.Add(member->UID());
    const std::vector<Member> owned = explore.GetServantsData();
    rosterData = FilterState().BuildFilteredSorted(owned, explore, placed);
    // Judged by everyone owned, not by the filtered list, so a filter that hides the living does
    // not claim that all have fallen.
    txtEmptyRoster->SetText(std::ranges::all_of(owned, &CharacterData::IsFallen) ? kAllFallenText : kNobodyText);
  }
  txtEmptyRoster->SetActive(rosterData.empty());
  // The list gets only a count and asks for cells by index, so rosterData has to be complete
  // before this call and keep its order until the next fill.
  rosterCells.SetItems(int(rosterData.size()), [this](CelCharacter& cell, int i) { FillCell(cell, i); });
}

void PnlFormation::FillCell(CelCharacter& cell, int i) {
  const CharacterData& data = *rosterData[size_t(i)];
  cell.SetData(i, data, [this](int index) { OnRosterClicked(index); });
  cell.SetStarred(!isSlimeAdventureContext && data.IsStarred());
  cell.SetDead(!isSlimeAdventureContext && data.IsFallen());
  cell.BindGuideKey("Roster_" + data.CharacterId());
  // ShowPicked reaches only a cell that exists at that moment, so the mark is set again whenever
  // the picked character's cell is filled.
  if (i == pickedRoster) cell.SetPicked(true);
  ShowMembership(cell);
}

// A party member is dimmed and checked, a character of the wrong race only dimmed. Kept apart from
// FillCell so that a party change can update the visible cells without refilling them.
void PnlFormation::ShowMembership(CelCharacter& cell) {
  const CharacterData& data = *rosterData[size_t(cell.Index())];
  const bool isMember = FindAssignedSlot(data.UID()) >= 0;
  cell.SetDim(isMember || !IsRaceAllowed(data));
  cell.SetChecked(isMember);
}

void PnlFormation::RefreshRosterState() {
  rosterCells.ForEachVisible([this](CelCharacter& cell) { ShowMembership(cell); });
}

void PnlFormation::ShowPicked(bool picked) {
  const auto isIt = [this](const CelCharacter& cell) { return cell.Index() == pickedRoster; };
  if (CelCharacter* cell = rosterCells.FindCell(isIt)) cell->SetPicked(picked);
}

bool PnlFormation::IsRaceAllowed(const CharacterData& data) const {
  const std::optional<Race> race = GetContext().race;
  return !race || data.GetRace() == *race;
}

CharacterFilterState& PnlFormation::FilterState() {
  static PerRun state{CharacterFilterState(true)};
  return *state;
}

void PnlFormation::ApplyFilterChangeAndRebuild() {
  // pickedRoster is an index into the list that is about to be replaced; kept, it would point at
  // somebody else.
  ClearSelection();
  FillRoster();
}

// --- Slots

ExploreData::Party& PnlFormation::GetDisplayedSlots() {
  return isSlimeAdventureContext ? slimeSlots : DataManager::GetExploreData().GetSlots();
}

// Returns the first slot holding this UID, or -1. Empty slots are null and passed over. It
// compares UIDs, not pointers, because the slime roster and the slime party are built by separate
// BuildCharacterData calls.
int PnlFormation::FindAssignedSlot(std::string_view uid) {
  const ExploreData::Party& party = GetDisplayedSlots();
  const auto found = std::ranges::find_if(party, [&](const Member& member) { return member && member->UID() == uid; });
  return found == party.end() ? -1 : int(found - party.begin());
}

void PnlFormation::RefreshSlot(int i) {
  // FindAssignedSlot searches the whole party, so i may lie beyond the slots the layout has.
  if (i >= SlotCount()) return;
  FormationSlot& slot = *slots[size_t(i)];
  if (const Member member = GetDisplayedSlots()[size_t(i)]) {
    // The star is read from the player's servant with the same UID, which may not be found; slimes
    // show none.
    const auto servant = DataManager::GetPlayerData().GetServantByUID(member->UID());
    LoadSlotHead(i, member->HeadPath());
    slot.SetInfo(member->GetBattleDisplayName(), member->Level(),
                 !isSlimeAdventureContext && servant && servant->starred);
  } else {
    LoadSlotHead(i, "");
    slot.SetInfo("", 0, false);
  }
  slot.SetFrameColor(SlotColor(i));
}

void PnlFormation::RefreshAllSlots() {
  for (int i = 0; i < SlotCount(); ++i) RefreshSlot(i);
}

// Takes the path by value, since the coroutine can outlive the caller's string while it waits.
Task<> PnlFormation::LoadSlotHead(int i, std::string path) {
  // Only the latest request for a slot may set its picture. If request 1 is still loading when a
  // swap starts request 2, the first comes back with token 1, finds 2 and is dropped. An empty
  // path raises the token too, so a late picture cannot appear in a slot emptied meanwhile.
  const int token = ++headTokens[size_t(i)];
  const Sprite* head = path.empty() ? nullptr : co_await ResourceManager::LoadResource<Sprite>(path);
  if (token == headTokens[size_t(i)] && slots[size_t(i)]) slots[size_t(i)]->SetHead(head);
}

// With the selected place. Two empty ones have nobody to swap.
bool PnlFormation::IsSwapCandidate(int i) {
  const ExploreData::Party& party = GetDisplayedSlots();
  // The test for -1 has to come first, because selectedSlot is used as an index right after it.
  return selectedSlot >= 0 && selectedSlot != i && (party[size_t(selectedSlot)] || party[size_t(i)]);
}

Color PnlFormation::SlotColor(int i) {
  // A picked roster character can go to any slot, so all of them get this colour and no swap is
  // considered.
  if (pickedRoster >= 0) return kCandPlace;
  if (selectedSlot == i) return kFrameSelect;
  if (!IsSwapCandidate(i)) return kFrameRest;
  return IsCrossRow(selectedSlot, i) ? kCandCross : kCandFree;
}

void PnlFormation::RefreshAllSlotColors() {
  for (int i = 0; i < SlotCount(); ++i) slots[size_t(i)]->SetFrameColor(SlotColor(i));
}

void PnlFormation::PlaySlotEnter(int i) {
  Node* slot = &slots[size_t(i)]->GetNode();
  // A running tween on the same node would fight the new one over the scale, so it is stopped
  // before the start scale is set.
  Tweens::Kill(slot);
  slot->SetScale(0.7f);
  Tweens::ScaleTo(slot, 1, 0.28f).SetEase(Ease::OutBack);
}

void PnlFormation::PlaySlotPunch(int i) {
  Node* slot = &slots[size_t(i)]->GetNode();
  Tweens::Kill(slot);
  // A tween stopped halfway leaves an odd scale, and the punch would start from it.
  slot->SetScale(1);
  Tweens::PunchScale(slot, {0.18f, 0.18f}, 0.3f);
}

void PnlFormation::ShowAdjustFloat(int i) {
  UIManager::ShowFloatingText(slots[size_t(i)]->GetNode().WorldPosition(), "调整出战", kBlack, {0, 120});
}

// --- Changes

void PnlFormation::OnSlotClicked(int i) {
  // Both values and the swap test are taken before ClearSelection, which resets what they read. A
  // second tap on the selected slot thus ends with nothing selected, while going from one empty
  // slot to another moves the selection there.
  const int picked = pickedRoster, selected = selectedSlot;
  const bool swaps = IsSwapCandidate(i);
  ClearSelection();
  if (picked >= 0) return AssignRosterToSlot(picked, i);
  if (swaps) return SwapSlots(selected, i);
  if (selected == i) return;
  selectedSlot = i;  // an empty one too: it waits for whoever is tapped next
  RefreshAllSlotColors();
}

void PnlFormation::OnRosterClicked(int i) {
  const Member data = rosterData[size_t(i)];
  // Membership is checked before the refusals below, so a member who has fallen or is of the wrong
  // race can still be taken out.
  if (const int slot = FindAssignedSlot(data->UID()); slot >= 0) {
    ClearSelection();
    return RemoveFromSlot(slot);
  }
  // Both refusals return before ClearSelection, so a slot selected earlier goes on waiting for
  // another character.
  if (data->IsFallen()) return UIManager::TellMe("阴亡角色无法参战，可前往墓园复活");
  if (!IsRaceAllowed(*data)) return UIManager::TellMe("该角色不符合当前场馆的种族要求");

  const int picked = pickedRoster, selected = selectedSlot;
  ClearSelection();
  if (selected >= 0) return AssignRosterToSlot(i, selected);
  if (picked == i) return;
  // Set before ShowPicked, which finds the cell by this index.
  pickedRoster = i;
  ShowPicked(true);
  RefreshAllSlotColors();
}

void PnlFormation::ClearSelection() {
  // Has to precede the reset, because ShowPicked looks for the cell by pickedRoster and would no
  // longer find it.
  ShowPicked(false);
  selectedSlot = pickedRoster = -1;
  RefreshAllSlotColors();
}

void PnlFormation::SwapSlots(int from, int to) {
  if (isSlimeAdventureContext)
    std::swap(slimeSlots[size_t(from)], slimeSlots[size_t(to)]);
  else
    DataManager::GetExploreData().SwapSlots(from, to);
  Save();
  for (const int i : {from, to}) {
    RefreshSlot(i);
    IsCrossRow(from, to) ? PlaySlotEnter(i) : PlaySlotPunch(i);
  }
  RefreshRosterState();
  // If the slot tapped first was empty, the emptiness is now at "to" and the character stands at
  // "from". IsSwapCandidate has made sure that one of the two is filled.
  if (IsCrossRow(from, to)) ShowAdjustFloat(GetDisplayedSlots()[size_t(to)] ? to : from);
}

void PnlFormation::AssignRosterToSlot(int rosterIndex, int slot) {
  const Member data = rosterData[size_t(rosterIndex)];
  if (isSlimeAdventureContext) {
    // Leaves the old slot first, so that a slime never stands in two places. Whoever was in the
    // target slot is replaced, not moved to the old one.
    if (const int before = FindAssignedSlot(data->UID()); before >= 0) slimeSlots[size_t(before)] = nullptr;
    slimeSlots[size_t(slot)] = data;
  } else {
    DataManager::GetExploreData().AssignSlot(slot, data->UID());
  }
  Save();
  // Placing somebody can change more than the target slot, so all are redrawn.
  RefreshAllSlots();
  RefreshRosterState();
  PlaySlotEnter(slot);
  if (slot < ExploreData::FrontCount) ShowAdjustFloat(slot);
}

// May leave the front row empty; that is only checked on leaving, so the player can rearrange
// freely.
void PnlFormation::RemoveFromSlot(int slot) {
  if (isSlimeAdventureContext)
    slimeSlots[size_t(slot)] = nullptr;
  else
    DataManager::GetExploreData().ClearSlot(slot);
  Save();
  RefreshSlot(slot);
  RefreshRosterState();
}

void PnlFormation::OnBtnAutoFillClick() {
  PlayClickSound();
  // Works on ExploreData only. This fits because the slime context has autoFill off and never
  // shows the button.
  const int count = DataManager::GetExploreData().FillFormationAuto(GetContext().race);
  ClearSelection();
  RefreshAllSlots();
  FillRoster();  // members are listed whatever the filter hides
  UIManager::TellMe(count > 0 ? "已按场馆要求自动上阵" : "没有符合条件的角色可上阵");
}

void PnlFormation::Save() {
  // Edits to the explore party are made in ExploreData itself, but slimeSlots is the panel's own
  // and must be copied out before the save is marked.
  if (isSlimeAdventureContext) SaveSlimeFormation();
  SaveManager::MarkDirty();
}

// The slimes of a row close up.
void PnlFormation::SaveSlimeFormation() {
  // Only the stored lists lose their gaps; slimeSlots keeps them until the next load. A front row
  // of A, empty, B is stored as A, B and comes back in slots 0 and 1.
  std::vector<std::string> front, back;
  for (int i = 0; i < ExploreData::PartySize; ++i)
    if (const Member& slime = slimeSlots[size_t(i)])
      (i < ExploreData::FrontCount ? front : back).push_back(slime->CharacterId());
  DataManager::GetSlimeAdventureData().SetFormation(std::move(front), std::move(back));
}

void PnlFormation::LoadSlimeFormation() {
  // The stored lists can be shorter than a row, and slimes from an earlier opening would stay in
  // the slots they do not reach.
  slimeSlots.fill(nullptr);
  SlimeAdventureData& slimes = DataManager::GetSlimeAdventureData();
  // Fills one row from its first slot. The cap keeps a long front list from running into the back
  // row, and an empty id leaves its place free: with three places in a row, front A, "", B fills
  // slots 0 and 2, and back C fills slot 3.
  const auto load = [&](const std::vector<std::string>& ids, int first) {
    for (size_t k = 0; k < std::min<size_t>(ids.size(), ExploreData::FrontCount); ++k)
      if (!ids[k].empty())
        slimeSlots[size_t(first) + k] = SlimeAdventureSystem::BuildCharacterData(slimes.GetCommittedSlime(ids[k]));
  };
  load(slimes.FormationFront(), 0);
  load(slimes.FormationBack(), ExploreData::FrontCount);
}

// --- Leaving

bool PnlFormation::ValidateFrontRow() {
  const ExploreData::Party& party = GetDisplayedSlots();
  if (std::any_of(party.begin(), party.begin() + ExploreData::FrontCount, [](const Member& m) { return m != nullptr; }))
    return true;
  // An empty front row passes when nobody in the roster list could fill it; otherwise the player
  // could not leave.
  const bool someoneCould =
      std::ranges::any_of(rosterData, [&](const Member& data) { return !data->IsFallen() && IsRaceAllowed(*data); });
  if (someoneCould) UIManager::TellMe("前排不能没有角色");
  return !someoneCould;
}

void PnlFormation::OnBtnCloseClick() {
  PlayClickSound();
  // Tests the force flag again, since this method is public and hiding the button does not stop
  // other callers.
  if (!forceSlimeConfirmation && ValidateFrontRow()) Close();
}

void PnlFormation::OnBtnConfirmClick() {
  PlayClickSound();
  if (!isSlimeAdventureContext || !ValidateFrontRow()) return;
  Save();
  // Moved to a local so that it runs at most once, and after Close, when the callback finds the
  // panel already closed.
  const auto action = std::exchange(slimeConfirmAction, nullptr);
  Close();
  if (action) action();
}

}  // namespace sixfold
