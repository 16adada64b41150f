// What bounties, arenas, lords and trials share: the party comes fresh, and leaves as it came.
#pragma once
#include "battle/BattleKind.h"

namespace sixfold {

class ChallengeBattle : public BattleKind {
 public:
  bool IsAnyChallenge() const override { return true; }
  bool IsOnMap() const override { return false; }
  bool IsStaged() const override { return true; }
  void Lose() override;
  void Retreat() override;

 protected:
  virtual void SettleLostChallenge() = 0;
  virtual const char* LostText() const { return "挑战失败，队伍已恢复，随时可再次出战"; }
  static const Sprite* ArenaBackground();
  void FinishChallengeBattle();  // the party is as it went in, and the battle counts for codex and blessings
  void FightNextChallenge(const std::string& refusal);  // of its start; with one, back to the town
};

}  // namespace sixfold
