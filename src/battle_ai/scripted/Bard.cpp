#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Keeps both songs up on the whole side, and attacks in between.
class BardBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates allies = turn.Allies();
    const auto allHave = [&](BuffId buff) { return allies.All(HasLasting(turn.Own(buff))); };
    turn.Use(turn.FindSp());
    if (!allHave(BuffId::AddAttack) || !allHave(BuffId::AddMagicAttack)) turn.Use(turn.Find("BardHeroicSong"));
    if (!allHave(BuffId::AddDefense) || !allHave(BuffId::AddMaxHp)) turn.Use(turn.Find("BardFearlessSong"));
    turn.Use(turn.Find("BardLuckyStrike"));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<BardBattleAI>();

}  // namespace sixfold
