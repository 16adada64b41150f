/*
 * Draws the exploration from ExploreData and carries each step from the press to the settled tile.
 * A press goes through OnStepClick to Step, where TryStep accepts or refuses it; an accepted one
 * plays its movement and then passes to ResolveStep. From acceptance to the end isStepping is set,
 * and further steps are turned away. RefreshMap is the common redraw, which also brings back the
 * move buttons that a step hides. Update drives idle runs through the same Step.
 */
#include "explore/screens/PnlExplore.h"

#include "battle_ui/Parts.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/SaveManager.h"
#include "data/configs/LevelConfig.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "explore/screens/CelExplore.h"
#include "explore/screens/ExploreMapCardLayout.h"
#include "explore/screens/ExploreMinimap.h"
#include "explore/screens/ExploreScene.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"

namespace sixfold {

void PnlExplore::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgBg", imgBg)("cellContainer", cellContainer)("mapCardLayout", mapCardLayout, "?MapView");
  fields("minimap", minimap, "?Minimap")("selectTargetHint", selectTargetHint)("moveButtonsRoot", moveButtonsRoot);
  fields("btnLeft", btnLeft)("btnAhead", btnAhead)("btnRight", btnRight)("btnQuit", btnQuit)("btnBag", btnBag);
  fields("selectTargetMask", selectTargetMask)("formationMask", formationMask);
  fields("txtFormationHint", txtFormationHint)("txtCancelSelect", txtCancelSelect)("btnFormation", btnFormation);
  fields("torchRoot", torchRoot)("txtTorchSteps", txtTorchSteps)("imgGuide", imgGuide);
  fields("btnIdleSwitch", btnIdleSwitch)("imgIdleSwitchMark", imgIdleSwitchMark);
  fields.On<&PnlExplore::OnBtnLeftClick>().On<&PnlExplore::OnBtnAheadClick>().On<&PnlExplore::OnBtnRightClick>();
  fields.On<&PnlExplore::OnBtnBagClick>().On<&PnlExplore::OnBtnFormationClick>().On<&PnlExplore::OnBtnQuitClick>();
  fields.On<&PnlExplore::OnBtnSelectCancelClick>().On<&PnlExplore::OnBtnIdleSwitchClick>();
}

void PnlExplore::Awake() {
  ShowModeBanner(false);
  GuideTarget::Bind(btnBag.Get(), "BtnBag");
  GuideTarget::Bind(btnFormation.Get(), "BtnExploreFormation");
  if (minimap) GuideTarget::Bind(&minimap->GetNode(), "ExploreMinimap");
  GuideTarget::Bind(txtCancelSelect->GetNode().Parent(), "BtnFormationConfirm");
  SetFormationButtonVisible(true);
  btnQuit->SetActive(IsQuitUnlocked());
}

void PnlExplore::Update() {
  // Asked every frame because the unlock depends on the guide's progress, which can change while
  // the panel is open.
  SyncFormationButtonLock();
  DriveIdle();
}

void PnlExplore::SetBackground(const Sprite* sprite) {
  if (sprite && imgBg) imgBg->SetSprite(sprite);
}

// --- The party

void PnlExplore::ShowMembers(const ExploreData::Party& slots) {
  RebuildList<CelExplore>(cellContainer, std::vector(slots.begin(), slots.end()), &SetSlotCharacter);
}

void PnlExplore::SetSlotCharacter(CelExplore& cell, const ExploreData::Member& member) {
  cell.SetCharacter(member);
  // The guide id names the character and not the place: a characterId of "x" gives
  // "ExploreRoster_x". An empty slot passes an empty id instead of the bare prefix.
  const std::string id = member ? member->characterId : std::string();
  GuideTarget::Bind(&cell.GetNode(), id.empty() ? id : "ExploreRoster_" + id);
}

void PnlExplore::RefreshMembers() {
  const ExploreData::Party& slots = DataManager::GetExploreData().GetSlots();
  for (CelExplore* cell : Cells()) {
    const size_t slot = size_t(cell->GetNode().SiblingIndex());
    // The cell's place among its siblings is its slot. Only a cell whose member has changed is
    // filled anew, while the status is refreshed in each.
    if (slot < slots.size() && cell->Data() != slots[slot]) cell->SetCharacter(slots[slot]);
    cell->RefreshStatus();
  }
}

std::vector<CelExplore*> PnlExplore::Cells() const { return cellContainer->GetAllBelow<CelExplore>(); }

CelExplore* PnlExplore::GetSlotCell(int index) const {
  const Node* child = cellContainer->Child(index);
  return child ? child->Get<CelExplore>() : nullptr;
}

CelExplore* PnlExplore::FindCell(std::string_view uid) const {
  // Without this an empty uid could match a cell that has no member.
  if (uid.empty()) return nullptr;
  for (CelExplore* cell : Cells())
    if (cell->UID() == uid) return cell;
  return nullptr;
}

// --- What depends on the run

void PnlExplore::RefreshMap() {
  if (!mapCardLayout) return Log::Error("PnlExplore缺少ExploreMapCardLayout引用");
  ExploreData& explore = DataManager::GetExploreData();
  mapCardLayout->Render(explore);
  const ExploreMapCardLayout::Vision vision = mapCardLayout->GetExploreVision(explore);
  // Must come before the minimap is drawn, so that the tiles just come into view are already
  // marked on it.
  explore.MarkExploredFront(vision.columns, vision.rows);
  if (minimap) minimap->Render(explore);
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(explore.CurrentLevelId());
  // A level without a config shows the guide too.
  Show(imgGuide, !level || level->showGuide);
  RefreshTorch();
  RefreshIdleUI();
  SaveManager::MarkDirty();
}

void PnlExplore::HideGuide() { Show(imgGuide, false); }

void PnlExplore::RefreshTorch() {
  ExploreData& explore = DataManager::GetExploreData();
  Show(torchRoot, explore.IsTorchLit());
  if (explore.IsTorchLit()) txtTorchSteps->SetText(Format("火把还能燃烧{0}步", explore.TorchStepsRemaining()));
  if (explore.ConsumeTorchExpiredTip()) UIManager::TellMe("火把燃尽了，黑暗再次笼罩四周");
}

void PnlExplore::UpdateMoveButtons() {
  constexpr float kNoRoadAlpha = 0.4f;
  ExploreData& explore = DataManager::GetExploreData();
  const bool walksAlone = explore.IsIdleWalking();
  Show(moveButtonsRoot, !walksAlone);
  if (walksAlone) return;
  // A side that cannot be stepped to loses its button altogether. The button ahead stays and is
  // only dimmed.
  Show(btnLeft, explore.CanStep(-1));
  Show(btnRight, explore.CanStep(1));
  const GridPos at = explore.GetPlayerPos();
  const int columns = mapCardLayout ? mapCardLayout->GetExploreVision(explore).columns : 0;
  for (const auto& [button, x] : {std::pair{btnLeft, -1}, {btnAhead, 0}, {btnRight, 1}}) {
    const ExploreTileData* tile = explore.GetTileData(at.x + x, at.y + 1);
    // An obstacle dims its button only if its column is in view. With 3 columns, 3 / 2 is 1, so
    // both sides count; with 1 column it is 0, and only the tile ahead does. An obstacle out of
    // view is thus not given away by its button.
    const bool isSeenBlocked = tile && tile->type == ExploreTileType::Obstacle && std::abs(x) <= columns / 2;
    if (button) button->SetAlpha(explore.CanStep(x) && !isSeenBlocked ? 1 : kNoRoadAlpha);  // a press tells why
  }
}

// --- Steps

void PnlExplore::OnStepClick(int xOffset) {
  AudioManager::PlayFootstepSound();
  Step(xOffset);
}

Task<> PnlExplore::Step(int xOffset) {
  const ExploreScene* scene = GameManager::GetCurScene<ExploreScene>();
  if (isStepping || !scene || !scene->IsInitOver()) co_return;
  ExploreData& explore = DataManager::GetExploreData();
  // In a paused idle run the player may step by hand, but only along the route. If the route's
  // next step is 0 and the player presses 1, the run ends. If no next step is known, value_or
  // gives back xOffset itself and nothing is left.
  if (explore.IsIdleActive() && explore.IsIdlePaused() && explore.TryPeekIdleStep().value_or(xOffset) != xOffset)
    LeaveIdleRoute();

  ExploreStepResult stepResult;
  if (!explore.TryStep(xOffset, stepResult)) {
    if (idleDriving) co_return LeaveIdleRoute();  // it would be tried for ever
    // A refused step still fills in the tile type, which picks between the obstacle's shake and
    // the plain message.
    if (stepResult.TileType() == ExploreTileType::Obstacle) co_return PlayObstacleBlocked();
    co_return UIManager::TellMe("前方没有道路");
  }
  // Set before the first wait, so a second press or the idle timer finds it and returns at once.
  isStepping = true;
  Show(moveButtonsRoot, false);
  try {
    co_await mapCardLayout->PlayStepForward(xOffset);
    if (!Destroyed()) co_await ResolveStep(stepResult);
  } catch (...) {
    Log::Error("a step failed: " + DescribeError(std::current_exception()));
    // The move buttons were hidden above, and a step that failed halfway may not have reached its
    // own redraw. Without this one they could stay hidden.
    if (!Destroyed()) RefreshMap();
  }
  // Reached after a failure as well, since the exception ends in the handler above; otherwise no
  // later step would be accepted.
  isStepping = false;
}

void PnlExplore::PlayObstacleBlocked() {
  UIManager::TellMe("此路不通");
  // Ends a shake still running, so that the new one starts from the resting place and quick
  // presses do not shift the party's cells.
  Tweens::Complete(cellContainer.Get());
  Tweens::ShakePosition(cellContainer.Get(), 0.4f, {28, 0}, 24, 0);
}

}  // namespace sixfold
