#include "battle/buffs/Regeneration.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {

using namespace scripted;

// Cares for its own side: wounds first, then lasting help, then their SP.
Decision FairyBattleAI::Decide(Character* actor, BattleScene* scene) {
  const Skills usable = actor->GetUsableSkills();
  const CharacterList allies = BattleTargetSelector::GetAliveAllies(actor, scene);
  const auto choose = [&](auto which) { return Tools::SelectFirstValid(actor, scene, Tools::Only(usable, which)); };
  const auto count = [&](auto which) { return Only(allies, which).size(); };
  const auto isHurt = [](const Character& ally) {
    return ally.BattleAttributes().MaxHp() > 0 && Tools::HpRate(ally) < 0.6f;
  };
  const auto doesNotRegenerate = [](const Character& ally) {
    return !ally.GetBuffController().Has<buff::Regeneration>();
  };
  const auto lacksSp = [](const Character& ally) {
    return ally.BattleAttributes().Sp() < ally.BattleAttributes().MaxSp();
  };

  Decision decision = choose(IsSpSkill);
  if (!decision && count(isHurt) > 0) decision = choose(HasId("Heal"));
  if (!decision && count(doesNotRegenerate) >= 2) decision = choose(HasId("GroupRegen"));
  if (!decision && count(lacksSp) > 0) decision = choose(HasId("GroupInspire"));
  if (!decision) decision = choose(HasId("Heal"));
  return decision ? decision : choose(IsOrdinary);
}

}  // namespace sixfold
