/*
 * Drives a battle from round to round by events. Each round sorts the fighters by speed, then
 * NextTurn announces the fighter at curTurnIndex and lets the delegate make it act. Its TurnEnd
 * event comes back to OnTurnEnd, which repeats the fighter or moves on, and then calls the
 * turn-end delegate or NextTurn. Listeners may end the battle or drop the controller in the middle
 * of a call, so the code checks isBattleActive again after firing and holds a reference to itself.
 * The fighters must be set before Start.
 */
#include "battle/BattleController.h"

#include <algorithm>

#include "battle/BattleEvents.h"
#include "battle/Skill.h"

namespace sixfold {
namespace {

bool AllDead(const BattleController::Fighters& side) {
  // Also true for a side with no fighters, so an empty side counts as beaten.
  return std::ranges::all_of(side, [](const auto& fighter) { return fighter->IsDead(); });
}

}  // namespace

void BattleController::SetData(Fighters allies, Fighters enemies) {
  allyDataList = std::move(allies);
  enemyDataList = std::move(enemies);
}
void BattleController::SetTurnActionsResolver(std::function<int(const ICharacterData&)> resolver) {
  turnActionsResolver = std::move(resolver);
}
void BattleController::SetTurnStartDelegate(std::function<void(const std::string&)> takeTurn) {
  onTurnStartDelegate = std::move(takeTurn);
}
void BattleController::SetTurnEndDelegate(std::function<void(std::string)> turnEnded) {
  onTurnEndDelegate = std::move(turnEnded);
}

void BattleController::Start() {
  if (isBattleActive) return;
  const Shared<BattleController> keep(this);
  isBattleActive = true;
  roundCount = 1;
  EventManager::AddListener(BattleEvents::TurnEnd, TurnEndListener());
  StartNewRound();
}

// --- Rounds

void BattleController::StartNewRound() {
  if (!isBattleActive) return;
  EventManager::FireEvent(BattleEvents::RoundStart, roundCount);
  if (!isBattleActive) return;
  if (CheckBattleEnd()) return End();  // damage over time may have decided it
  // Sorted anew each round, which is when changed speeds and added fighters take effect.
  SortCharacters();
  curTurnIndex = 0;
  // Makes GiveTurn count actions afresh, even if the round opens with the fighter that closed the
  // last one.
  curActorUid.clear();
  NextTurn();
}

void BattleController::SortCharacters() {
  std::vector<std::pair<int, Fighter>> bySpeed;
  bySpeed.reserve(allyDataList.size() + enemyDataList.size());
  for (const Fighters* side : {&allyDataList, &enemyDataList})
    for (const Fighter& fighter : *side) bySpeed.emplace_back(fighter->BattleAttributes().Speed(), fighter);
  // Stable, and allies were entered first, so they win ties: allies with speeds 30 and 20 against
  // an enemy with 30 act in the order ally 30, enemy 30, ally 20.
  std::ranges::stable_sort(bySpeed, std::greater<>(), [](const auto& entry) { return entry.first; });
  turnOrderList.clear();
  for (auto& [speed, fighter] : bySpeed) turnOrderList.push_back(std::move(fighter));
}

void BattleController::EndRound() {
  EventManager::FireEvent(BattleEvents::RoundEnd, roundCount);
  ++roundCount;
  StartNewRound();
}

// --- Turns

void BattleController::NextTurn() {
  // A synchronous turn ends inside GiveTurn and asks for the next one from there. Only noting the
  // request lets the outer loop serve it, so the stack doesn't grow with every turn.
  if (isGivingTurns && Skill::TestModeSynchronous) {
    isNextTurnDue = true;
    return;
  }
  const Shared<BattleController> keep(this);
  const bool wasGivingTurns = std::exchange(isGivingTurns, true);
  do {
    // Cleared before the turn, because the turn itself may set it again.
    isNextTurnDue = false;
    GiveTurn();
  } while (isNextTurnDue);
  isGivingTurns = wasGivingTurns;
}

void BattleController::GiveTurn() {
  if (!isBattleActive) return;
  while (curTurnIndex < turnOrderList.size() && turnOrderList[curTurnIndex]->IsDead()) ++curTurnIndex;
  if (curTurnIndex >= turnOrderList.size()) return EndRound();
  // A copy of the pointer, since a listener may remove the fighter from the list while its turn is
  // being announced.
  const Fighter actor = turnOrderList[curTurnIndex];
  // The resolver is asked only when the actor changes; a repeated turn goes on with the actions
  // left. A result below 1 still gives one action.
  if (actor->UID() != curActorUid) {
    curActorUid = actor->UID();
    remainingActions = turnActionsResolver ? std::max(1, turnActionsResolver(*actor)) : 1;
  }
  EventManager::FireEvent(BattleEvents::TurnStart, actor->UID());
  if (!isBattleActive) return;
  if (CheckBattleEnd()) return End();  // a buff that acts at the start of the turn may have decided it
  if (onTurnStartDelegate) onTurnStartDelegate(actor->UID());
}

void BattleController::OnTurnEnd(const EventParam& actorUid) {
  if (!isBattleActive) return;
  const Shared<BattleController> keep(this);
  if (CheckBattleEnd()) return End();

  const std::string uid = std::any_cast<std::string>(actorUid);
  const ICharacterData* current = curTurnIndex < turnOrderList.size() ? turnOrderList[curTurnIndex].get() : nullptr;
  // With 2 actions, the first TurnEnd lowers the count to 1 and keeps the index, so the same
  // fighter acts again; the second finds 1 and moves on.
  isChainingSameActor =
      remainingActions > 1 && current && current->UID() == uid && uid == curActorUid && !current->IsDead();
  if (isChainingSameActor)
    --remainingActions;
  else
    ++curTurnIndex;

  // Copied, so the running function survives if the delegate is replaced during the call.
  if (const auto turnEnded = onTurnEndDelegate)
    turnEnded(uid);
  else
    NextTurn();
}

bool BattleController::TryGrantCurrentActorAction(std::string_view actorUid) {
  // After a fighter's last action the index has moved on while curActorUid still names it, so the
  // place in the order is compared too.
  if (!isBattleActive || actorUid.empty() || actorUid != curActorUid || curTurnIndex >= turnOrderList.size() ||
      turnOrderList[curTurnIndex]->UID() != actorUid)
    return false;
  ++remainingActions;
  return true;
}

// --- Coming and going

void BattleController::AddAllyData(const Fighter& data) {
  if (data) allyDataList.push_back(data);
}
void BattleController::AddEnemyData(const Fighter& data) {
  if (data) enemyDataList.push_back(data);
}
void BattleController::RemoveAllyData(const ICharacterData* data) { Leave(allyDataList, data); }
void BattleController::RemoveEnemyData(const ICharacterData* data) { Leave(enemyDataList, data); }

void BattleController::Leave(Fighters& side, const ICharacterData* data) {
  const auto isData = [&](const Fighter& fighter) { return fighter.get() == data; };
  const auto place = std::ranges::find_if(turnOrderList, isData);
  if (place != turnOrderList.end()) {
    // Keeps the index on the same fighter: in the order A, B, C with index 2, removing A moves C
    // to 1.
    if (size_t(place - turnOrderList.begin()) < curTurnIndex) --curTurnIndex;
    turnOrderList.erase(place);
  }
  std::erase_if(side, isData);
}

// --- The end

bool BattleController::CheckBattleEnd() {
  // Checked first, so the battle is lost when both sides fall together.
  const bool lost = AllDead(allyDataList);
  if (!lost && !AllDead(enemyDataList)) return false;
  isBattleWin = !lost;
  return true;
}

void BattleController::ForceEnd(bool win) {
  if (!isBattleActive) return;
  isBattleWin = win;
  End();
}

void BattleController::End() {
  const Shared<BattleController> keep(this);
  // Stopped before the event, so its listeners find an inactive battle with empty lists. The
  // outcome outlasts the stop.
  Stop();
  EventManager::FireEvent(BattleEvents::BattleEnd, isBattleWin);
}

void BattleController::Stop() {
  EventManager::RemoveListener(BattleEvents::TurnEnd, TurnEndListener());
  isBattleActive = false;
  allyDataList.clear();
  enemyDataList.clear();
  turnOrderList.clear();
}

}  // namespace sixfold
