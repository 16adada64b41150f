#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Puts on his armour first. Both forms send a wave at a crowd and slash a lone opponent.
class DemonForgedFighterBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* wave = turn.Find("DemonWave");
    const bool isDemon = turn.Knows("DemonPierceCannon");
    if (!isDemon) turn.UseOn(turn.Find("DemonArmor"), turn.Self());
    turn.UseOnAll(turn.FindSp(), turn.Opponents());
    if (turn.Opponents().Count() > 1) turn.UseOnAll(wave, turn.Opponents());
    turn.UseOn(turn.Find("DemonSlash"), turn.Targets().MostHurtBy(ElementType::Dark));
    turn.UseOnAll(wave, turn.Opponents());
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<DemonForgedFighterBattleAI>();

}  // namespace sixfold
