#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {

using namespace scripted;

// Gathers power when the burst is near; a cold wind for many, a fireball for few.
Decision InternMageBattleAI::Decide(Character* actor, BattleScene* scene) {
  const Skills usable = actor->GetUsableSkills();
  const auto attempt = [&](std::string_view skillId) { return Tools::TrySkill(actor, scene, usable, skillId); };
  const int sp = actor->BattleAttributes().Sp(), maxSp = actor->BattleAttributes().MaxSp();
  const bool isBurstNear = maxSp > 0 && sp < maxSp && float(sp) / float(maxSp) >= 0.5f;
  const bool areMany = BattleTargetSelector::GetAliveOpponents(actor, scene, true).size() > 2;

  Decision decision = attempt("ElementBurst");
  if (!decision && isBurstNear) decision = attempt("ElementChant");
  if (!decision && areMany) decision = attempt("FrostWind");
  if (!decision) decision = attempt("Fireball");
  if (!decision) decision = attempt("FrostWind");
  if (!decision) decision = Tools::SelectFirstValid(actor, scene, Tools::Only(usable, IsOrdinary));
  return decision ? decision : Tools::SelectFirstValid(actor, scene, usable);
}

}  // namespace sixfold
