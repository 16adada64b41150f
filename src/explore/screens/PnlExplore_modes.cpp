// Modes of interaction, the party's places, idle walking and quitting.
#include "battle_ui/Parts.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "engine/ui/Graphic.h"
#include "explore/IdleSettings.h"
#include "explore/ItemEffectController.h"
#include "explore/PartyRows.h"
#include "explore/screens/CelExplore.h"
#include "explore/screens/ExploreMapCardLayout.h"
#include "explore/screens/PnlBag.h"
#include "explore/screens/PnlExplore.h"
#include "explore/screens/PnlResultIdle.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "slime/SlimeAdventureSystem.h"
#include "town/GuideManager.h"

namespace sixfold {

// --- What is open to the player

bool PnlExplore::IsQuitUnlocked() { return DataManager::GetPlayerData().HighestClearedLevel() > 0; }

// Cleared levels open the formation for good. Before the first clear the guide can open it: while
// it runs, or once either of its two records is set.
bool PnlExplore::IsFormationUnlocked() {
  const PlayerData& player = DataManager::GetPlayerData();
  return player.HighestClearedLevel() > 0 || player.IsGuideCompleted("FormationAssistStarted") ||
         player.IsGuideCompleted("FormationAssist") || GuideManager::RunningGuideId() == "FormationAssist";
}

// Stores only the wish. The button shows when the wish and the unlock agree, and Update repeats
// that test, so a later unlock takes effect without another call here.
void PnlExplore::SetFormationButtonVisible(bool show) {
  formationBtnWantShow = show;
  SyncFormationButtonLock();
}

void PnlExplore::SyncFormationButtonLock() { Show(btnFormation, formationBtnWantShow && IsFormationUnlocked()); }

void PnlExplore::SetExploreControlsVisible(bool visible) {
  Show(moveButtonsRoot, visible);
  Show(mapCardLayout, visible);
  Show(btnBag, visible);
  Show(btnQuit, visible && IsQuitUnlocked());
}

void PnlExplore::ShowModeBanner(bool show, const char* hint, const char* buttonText) {
  for (const Ref<Node>& part : {selectTargetMask, formationMask, selectTargetHint}) Show(part, show);
  // A null text keeps the one already there, and hiding leaves both texts alone.
  if (show && hint) txtFormationHint->SetText(hint);
  if (show && buttonText) txtCancelSelect->SetText(buttonText);
}

// --- Modes

void PnlExplore::SetInteractMode(InteractMode next) {
  // Everything below first undoes the old mode's marks on the cells and then sets up the new one.
  // Asking for the current mode again changes nothing, not even the target callbacks.
  if (next == interactMode) return;
  if (interactMode == InteractMode::Formation) {
    swapPick.Clear(cellContainer);
    for (CelExplore* cell : Cells()) cell->SetSwapSelectable(false);
  } else if (interactMode == InteractMode::SelectTarget) {
    for (CelExplore* cell : Cells()) cell->SetSelectable(false);
    // Whoever ends the selection and still wants to call one of these must copy it before the
    // change of mode.
    onTargetPicked = nullptr;
    onTargetCancel = nullptr;
  }
  interactMode = next;
  const bool isNormal = next == InteractMode::Normal;
  SetExploreControlsVisible(isNormal);
  SetFormationButtonVisible(isNormal);
  if (isNormal) {
    ShowModeBanner(false);
    // Has to follow the change of interactMode, as it touches the move buttons in normal mode
    // only. It also hides them again for a walking idle run, after SetExploreControlsVisible has
    // just shown them.
    RefreshIdleUI();
  } else if (next == InteractMode::SelectTarget) {
    for (CelExplore* cell : Cells())
      cell->SetSelectable(true, [this](const std::string& uid) { OnMemberClicked(uid); });
    ShowModeBanner(true, "选择道具目标", "取消");
  } else {
    for (CelExplore* cell : Cells()) cell->SetSwapSelectable(true, [this](int slot) { OnSwapSlotClicked(slot); });
    ShowModeBanner(true, "阵型调整中", "完成");
  }
}

void PnlExplore::OnBtnSelectCancelClick() {
  PlayClickSound();
  // Copied because SetInteractMode clears it. The same button also ends the formation mode, where
  // no callback is set and leaving the mode is all that happens.
  const std::function<void()> onCancel = onTargetCancel;
  SetInteractMode(InteractMode::Normal);
  if (onCancel) onCancel();
}

// --- An item's target

void PnlExplore::BeginSelectTarget(Picked onPicked, std::function<void()> onCancel) {
  SetInteractMode(InteractMode::SelectTarget);
  onTargetPicked = std::move(onPicked);
  onTargetCancel = std::move(onCancel);
}

void PnlExplore::OnMemberClicked(const std::string& uid) {
  const ExploreData& explore = DataManager::GetExploreData();
  const int slot = explore.SlotIndexOf(uid);
  // A uid that is in no slot gives a null member, so the receiver of the pick has to accept null.
  const ExploreData::Member member = slot < 0 ? nullptr : explore.GetSlots()[size_t(slot)];
  const Picked onPicked = onTargetPicked;
  // Normal mode returns before the callback runs, so the caller finds the controls back and may
  // start another selection.
  SetInteractMode(InteractMode::Normal);
  if (onPicked) onPicked(member);
}

std::optional<Vec2> PnlExplore::TryGetMemberCellPosition(std::string_view uid) const {
  const CelExplore* cell = FindCell(uid);
  return cell ? std::optional(cell->EffectAnchorPosition()) : std::nullopt;
}

void PnlExplore::PlayItemEffect(std::string_view uid, const std::string& effectName) {
  if (const std::optional<Vec2> place = TryGetMemberCellPosition(uid)) ItemEffectController::Play(*place, effectName);
}

// --- The party's places

void PnlExplore::OnBtnFormationClick() {
  PlayClickSound();
  // Closed while a step is being settled, so the party does not change places in the middle of it.
  if (IsFormationUnlocked() && !isStepping)
    SetInteractMode(InFormation() ? InteractMode::Normal : InteractMode::Formation);
}

void PnlExplore::OnSwapSlotClicked(int index) {
  const ExploreData::Party& slots = DataManager::GetExploreData().GetSlots();
  // Tells Tap what kind of exchange a pair of places would be, and is asked again below for the
  // final decision. Within a row every exchange is allowed; across rows IsValidCrossSwap decides
  // from the slots as they are now.
  const auto changeBy = [&slots](int from, int to) {
    if (!IsCrossRow(from, to)) return SwapPick::Change::WithinRow;
    return IsValidCrossSwap(slots, from, to) ? SwapPick::Change::AcrossRows : SwapPick::Change::None;
  };
  const std::optional<int> first = swapPick.Tap(index, cellContainer, changeBy);
  // Nothing to exchange until Tap hands back the other place of the pair.
  if (!first) return;
  if (changeBy(*first, index) != SwapPick::Change::None) return SwapSlots(*first, index);
  // A refused pair gets the message only if somebody stands in one of the two places; two empty
  // ones pass without a word.
  if (slots[size_t(*first)] || slots[size_t(index)]) UIManager::TellMe("前排不能没有角色");
}

void PnlExplore::SwapSlots(int first, int second) {
  ExploreData& explore = DataManager::GetExploreData();
  explore.SwapSlots(first, second);
  // A live slime run keeps its own formation, so it is brought in line right after the slots
  // change and before a save is requested.
  if (SlimeRunState* run = SlimeAdventureSystem::LiveRun())
    SlimeAdventureSystem::SyncRunFormationFromSlots(*run, explore.GetSlots());
  SaveManager::MarkDirty();
  const bool crossRow = IsCrossRow(first, second);
  for (const int slot : {first, second}) {
    CelExplore* cell = GetSlotCell(slot);
    if (!cell) continue;
    // The cells stay where they are, since their index is the slot; only the characters in them
    // trade places.
    SetSlotCharacter(*cell, explore.GetSlots()[size_t(slot)]);
    crossRow ? cell->PlayEnterEffect() : cell->PlaySwapEffect();
    // Of the two places in an exchange across rows, only the one in front gets the text.
    if (crossRow && IsFront(slot))
      UIManager::ShowFloatingText(cell->EffectAnchorPosition(), "调整出战", kBlack, {0, 120});
  }
}

// --- The bag. It pauses an idle run.

void PnlExplore::OnBtnBagClick() {
  PlayClickSound();
  AudioManager::PlayBagSound();
  // The bag stays shut until the step is settled, because using an item redraws the map and can
  // change the members.
  if (isStepping) return;
  // Closing the bag does not set the run going again; the player does that with the idle switch.
  if (DataManager::GetExploreData().IsIdleWalking()) SetIdlePaused(true);
  OpenBag();
}

Task<> PnlExplore::OpenBag() {
  // The function is static and touches only the opened bag after the wait, so it does not depend
  // on this panel still being there.
  const Ref<PnlBag> bag = co_await UIManager::OpenPanel<PnlBag>();
  bag->Open();
}

// --- Idle runs: the route walks itself, each step a moment after the last one is settled

void PnlExplore::RefreshIdleUI() {
  const ExploreData& explore = DataManager::GetExploreData();
  Show(btnIdleSwitch, explore.IsIdleActive());
  Show(imgIdleSwitchMark, explore.IsIdleWalking());
  // In the other modes the move buttons are hidden, and updating them here would bring them back
  // over the choice of a member.
  if (interactMode == InteractMode::Normal) UpdateMoveButtons();
}

void PnlExplore::DriveIdle() {
  ExploreData& explore = DataManager::GetExploreData();
  // Anything that holds the run back also sets the timer to zero, so the full delay passes again
  // afterwards: a pause late in the interval does not lead to a step right after it ends.
  if (!explore.IsIdleWalking() || explore.IsIdlePendingNextRound() || isStepping || idleDriving || isAskedToQuit) {
    idleDriveTimer = 0;
    return;
  }
  idleDriveTimer += Time::Delta();
  if (idleDriveTimer < (explore.IsAtIdleStart() ? IdleSettings::EnterDelay : IdleSettings::StepInterval)) return;
  idleDriveTimer = 0;
  const std::optional<int> step = explore.TryPeekIdleStep();
  // With no step to take from here the route cannot go on, so the idle run ends instead of asking
  // again every frame.
  if (!step) return LeaveIdleRoute();
  DriveStep(*step);
}

Task<> PnlExplore::DriveStep(int xOffset) {
  // While this is set, DriveIdle starts no other step, and a refused step ends the route instead
  // of only showing a message. Step catches failures of the movement and the tile, so the flag
  // falls after those as well.
  idleDriving = true;
  co_await Step(xOffset);
  idleDriving = false;
}

void PnlExplore::LeaveIdleRoute() {
  DataManager::GetExploreData().InvalidateIdle();
  SaveManager::MarkDirty();
  UIManager::TellMe("已偏离挂机路线，挂机结束");
  RefreshIdleUI();
}

void PnlExplore::OnBtnIdleSwitchClick() {
  PlayClickSound();
  SetIdlePaused(!DataManager::GetExploreData().IsIdlePaused());
}

void PnlExplore::SetIdlePaused(bool paused) {
  DataManager::GetExploreData().SetIdlePaused(paused);
  SaveManager::MarkDirty();
  RefreshIdleUI();
}

// --- Quitting

void PnlExplore::OnBtnQuitClick() {
  PlayClickSound();
  if (isStepping) return;
  // A slime run has its own ending and its own question, and may be given up even before quitting
  // is unlocked.
  if (DataManager::GetExploreData().IsSlimeAdventureActive())
    return RecCommon::Confirm(
        {"确定要放弃本次冒险吗？\n地图进度将会结束，已获得的资源不会退还", this},
        [] { SlimeAdventureSystem::FinishRunInteractive(false); }, nullptr, {}, {}, RecCommon::Deed::Final);
  if (IsQuitUnlocked()) AskToQuit();
}

// An idle run waits for the answer: it would walk into a battle behind the question.
Task<> PnlExplore::AskToQuit() {
  isAskedToQuit = true;
  const bool quits =
      co_await RecCommon::Ask({"确定要撤退回城吗？\n本次探索进度将丢失", this}, {}, {}, RecCommon::Deed::Final);
  isAskedToQuit = false;
  if (quits) co_await QuitExplore();
}

Task<> PnlExplore::QuitExplore() {
  ExploreData& explore = DataManager::GetExploreData();
  if (explore.IsIdleActive()) {
    // The unfinished run is added as a round before the idle run is ended, so that it belongs to
    // the rounds when the result panel opens. This path neither resets the members nor changes the
    // scene here.
    explore.AppendCurrentRunAsIdleRound();
    explore.EndIdleRun();
    co_return co_await OpenIdleResultOnQuit();
  }
  explore.ResetMembers();
  Close();
  GameManager::SwitchScene("Town");
}

Task<> PnlExplore::OpenIdleResultOnQuit() {
  SaveManager::MarkDirty("Town");
  const Ref<PnlResultIdle> summary = co_await UIManager::OpenPanel<PnlResultIdle>();
  summary->Play();
}

}  // namespace sixfold
