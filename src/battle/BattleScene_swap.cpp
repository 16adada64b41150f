// Rearranging the party in mid-battle: free within a row, the price of a turn across the rows.
#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/buffs/Controls.h"
#include "battle_ui/PnlBattle.h"
#include "explore/PartyRows.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

// Moves party members between places during a fight and keeps three things in step: the slots in
// the explore data, the figures in frontSlotAllies and the cells of the panel. SwapInBattle asks
// GetSwapHint, which changes nothing, then swaps the slots and follows the path for one row or for
// two. The slots must change first, because both paths read the new occupants from them. Either
// way the rear assists are refreshed, and only a swap across the rows goes on to end the turn.
bool ArePlaces(int i, int j) { return std::min(i, j) >= 0 && std::max(i, j) < ExploreData::PartySize && i != j; }

void ReleaseStrangle(Character* character) {
  // Either place of a swap within the front row may be empty.
  if (!character) return;
  for (const auto& strangle : character->GetBuffController().GetBuffsByType<buff::Strangle>())
    character->GetBuffController().RemoveBuff(strangle.Get());
}

}  // namespace

bool BattleScene::IsSummonSlot(int index) const {
  // A summon has a figure in the front row but no member in the party slot behind it, since
  // TrySummon fills only frontSlotAllies.
  return IsFront(index) && frontSlotAllies[size_t(index)] && !Explore().GetSlots()[size_t(index)];
}

BattleScene::SwapHint BattleScene::GetSwapHint(int from, int to) const {
  if (!ArePlaces(from, to) || IsSummonSlot(from) || IsSummonSlot(to)) return SwapHint::Invalid;
  if (!IsCrossRow(from, to)) return SwapHint::SameRowFree;
  return IsValidCrossSwap(Explore().GetSlots(), from, to) ? SwapHint::CrossRowConsume : SwapHint::Invalid;
}

BattleScene::SwapResult BattleScene::SwapInBattle(int i, int j) {
  if (!ArePlaces(i, j)) return SwapResult::Invalid;
  const SwapHint hint = GetSwapHint(i, j);
  if (hint == SwapHint::Invalid) {
    // Only explains the refusal; when both places are empty nothing is said.
    const ExploreData::Party& party = Explore().GetSlots();
    if (IsSummonSlot(i) || IsSummonSlot(j))
      UIManager::TellMe("召唤单位无法调整位置");
    else if (party[size_t(i)] || party[size_t(j)])
      UIManager::TellMe("前排不能没有角色");
    return SwapResult::Invalid;
  }
  Explore().SwapSlots(i, j);
  if (hint == SwapHint::SameRowFree) {
    ApplySameRowSwap(i, j);
    RefreshRearAssist();
    return SwapResult::SameRowFree;
  }
  // Front places have the lower indexes, so the smaller one is the front whichever way the player
  // dragged.
  ApplyCrossRowSwap(std::min(i, j), std::max(i, j));
  // Refreshed before the turn passes on, so the next to act already has the new assists.
  RefreshRearAssist();
  AdvanceAfterCrossSwap();
  return SwapResult::CrossRowConsumed;
}

void BattleScene::ApplySameRowSwap(int i, int j) {
  // Testing one index is enough, as both lie in the same row. Rear members have no figure to
  // exchange, only cells to redraw.
  if (IsFront(i)) {
    Ref<Ally>&first = frontSlotAllies[size_t(i)], &second = frontSlotAllies[size_t(j)];
    ReleaseStrangle(first.Get());
    ReleaseStrangle(second.Get());
    std::swap(first, second);
  }
  for (const int index : {i, j}) {
    RefreshSlotCell(index);
    if (PnlBattle* panel = Panel()) panel->PlaySlotSwapEffect(index);
  }
  if (!IsFront(i)) return;
  // Lasting effects are placed again once the figures have changed places, otherwise they would
  // stay where their bearer stood.
  for (const int index : {i, j})
    if (const Ally* ally = frontSlotAllies[size_t(index)].Get())
      for (const Shared<Buff>& buff : ally->GetBuffController().GetAll()) buff->PlacePersistentEffect();
}

// Who goes to the rear keeps HP and SP and loses all buffs; who comes forward acts from the next round on.
void BattleScene::ApplyCrossRowSwap(int front, int rear) {
  Ref<Ally>& place = frontSlotAllies[size_t(front)];
  if (Ally* leaving = place.Get()) {
    // Emptied before the figure is removed, so the array never points to an ally that is gone.
    place = nullptr;
    ReleaseStrangle(leaving);
    if (battleController) battleController->RemoveAllyData(leaving->Data().get());
    RemoveAlly(leaving);
  }
  // The slots are already swapped, so this is the member who came forward. If there is none, the
  // place stays empty.
  if (const Data& member = Explore().GetSlots()[size_t(front)]) place = AddAlly(member, true);
  RefreshSlotCell(front);
  RefreshSlotCell(rear);
  if (PnlBattle* panel = Panel()) panel->PlayCrossSwapEffect(front, rear);
}

void BattleScene::AdvanceAfterCrossSwap() {
  // The acting ally may be the one who just went to the rear; its figure is then gone and cannot
  // end its own turn, so the controller is moved on directly.
  if (currentAlly && !currentAlly->Destroyed()) return currentAlly->EndTurn();
  if (const Shared<BattleController> controller = battleController) controller->NextTurn();
}

void BattleScene::RefreshSlotCell(int index) {
  if (PnlBattle* panel = Panel()) panel->SetSlotCharacter(index, Explore().GetSlots()[size_t(index)]);
}

}  // namespace sixfold
