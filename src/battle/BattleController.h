// The turns of one battle: rounds, the order by speed, several actions in a row, and the end when one side is down.
//
// It knows the fighters by their data only, tells everything by events and has no clock: the scene makes the fighters
// act and sets the pace. A battle in one call would nest each turn in the end of the one before; there the next turn
// waits until the running one has unwound.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/ICharacterData.h"
#include "engine/core/Object.h"
#include "shell/EventManager.h"

namespace sixfold {

class BattleController final : public Object {
 public:
  using Fighter = std::shared_ptr<ICharacterData>;
  using Fighters = std::vector<Fighter>;

  void SetData(Fighters allies, Fighters enemies);
  void SetTurnActionsResolver(std::function<int(const ICharacterData& actor)> resolver);  // 1 without one
  void SetTurnEndDelegate(std::function<void(std::string actorUid)> turnEnded);  // calls NextTurn when it is time

  void Start();
  void NextTurn();
  bool TryGrantCurrentActorAction(std::string_view actorUid);       // one more, only in its own turn
  bool IsChainingSameActor() const { return isChainingSameActor; }  // the turn that ended leaves it further actions
  int RoundCount() const { return roundCount; }
  bool IsActive() const { return isBattleActive; }

  // Who joins gets turns from the next round on; who leaves has none any more.
  void AddAllyData(const Fighter& data);
  void AddEnemyData(const Fighter& data);
  void RemoveAllyData(const ICharacterData* data);
  void RemoveEnemyData(const ICharacterData* data);

  void ForceEnd(bool win);
  void Stop();  // without an outcome

 private:
  void StartNewRound();
  void SortCharacters();
  void GiveTurn();
  void EndRound();
  void OnTurnEnd(const EventParam& actorUid);
  bool CheckBattleEnd();
  void End();
  void Leave(Fighters& side, const ICharacterData* data);
  EventListener TurnEndListener() { return {this, &BattleController::OnTurnEnd}; }

  Fighters allyDataList, enemyDataList, turnOrderList;
  size_t curTurnIndex = 0;
  std::string curActorUid;   // whose actions are counted; empty at the start of a round
  int remainingActions = 0;  // the running one included
  bool isChainingSameActor = false;
  int roundCount = 0;
  bool isBattleActive = false, isBattleWin = false;
  std::function<void(std::string)> onTurnEndDelegate;
  std::function<int(const ICharacterData&)> turnActionsResolver;
  bool isGivingTurns = false, isNextTurnDue = false;  // in a battle within one call
};

}  // namespace sixfold
