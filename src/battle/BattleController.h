// The turns of one battle: rounds, the order by speed, several actions in a row, and the end when one side is down.
//
// It knows only the fighters' data, reports through events and has no clock: the scene makes the fighters act and sets
// the pace. In a synchronous battle each turn would start inside the previous one, so the next turn is deferred until
// the current call has returned.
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
  void SetTurnActionsResolver(std::function<int(const ICharacterData& actor)> resolver);  // default: 1 action
  // Makes the fighter act. Called once every listener has heard TurnStart, as some buffs act before their owner.
  void SetTurnStartDelegate(std::function<void(const std::string& actorUid)> takeTurn);
  void SetTurnEndDelegate(std::function<void(std::string actorUid)> turnEnded);  // must call NextTurn later

  void Start();
  void NextTurn();
  bool TryGrantCurrentActorAction(std::string_view actorUid);       // works only during the actor's own turn
  bool IsChainingSameActor() const { return isChainingSameActor; }  // the same fighter acts again
  int RoundCount() const { return roundCount; }
  bool IsActive() const { return isBattleActive; }

  // An added fighter acts from the next round on. A removed one loses its remaining turns at once.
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
  std::string curActorUid;   // owner of remainingActions; empty at the start of a round
  int remainingActions = 0;  // including the current one
  bool isChainingSameActor = false;
  int roundCount = 0;
  bool isBattleActive = false, isBattleWin = false;
  std::function<void(const std::string&)> onTurnStartDelegate;
  std::function<void(std::string)> onTurnEndDelegate;
  std::function<int(const ICharacterData&)> turnActionsResolver;
  bool isGivingTurns = false, isNextTurnDue = false;  // prevent recursion in a synchronous battle
};

}  // namespace sixfold
