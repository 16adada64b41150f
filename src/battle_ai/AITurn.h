#pragma once
#include <optional>
#include <string_view>

#include "battle_ai/IBattleAI.h"
#include "battle_ai/Traits.h"

namespace sixfold {

struct SkillConfig;

// One decision in the making: what the actor can use, whom it can aim at, and the rules tried so far.
//
// Each Use… call is a rule. It does nothing when its skill is null or it has no target, and nothing once an earlier
// rule has decided, so an AI lists its rules by priority:
//   turn.UseOnAll(turn.FindSp(), turn.Opponents());
//   turn.UseOn(turn.Find("TreeSlam"), turn.FrontTargets().Lowest(Defense));
class AITurn {
 public:
  using SkillTest = std::function<bool(const SkillConfig&)>;

  AITurn(Character* acting, BattleScene* battleScene);
  Character& Actor() const { return *actor; }
  BattleScene& Scene() const { return *scene; }

  // --- The skills that the actor may use now. Null when there is no such skill.
  const SkillConfig* Find(std::string_view skillId) const;  // never an SP skill
  const SkillConfig* FindSpOrNot(std::string_view skillId) const;
  const SkillConfig* FindSp(std::string_view skillId) const;
  const SkillConfig* FindSp() const;  // the first, whether it has targets or not
  const SkillConfig* FindFirst(const SkillTest& test) const;
  std::vector<const SkillConfig*> FindAll(const SkillTest& test) const;
  bool HasLearnt() const { return hasLearnt; }  // skills of another kind
  bool Knows(std::string_view skillId) const;   // usable now or not: this tells the forms of a fighter apart

  // --- The living. Hidden opponents are left out, unless a name says otherwise.
  Candidates Self() const { return Candidates(actor); }
  Candidates Allies() const;  // with the actor
  const Candidates& Opponents() const { return opponents; }
  Candidates OpponentsWithHidden() const;
  Candidates Taunter() const { return Candidates(taunter); }
  Candidates Targets() const { return Taunter().Or(opponents); }
  Candidates FrontTargets() const { return Taunter().Or(opponents.FrontRow()); }
  Candidates AutomaticTargets(const SkillConfig* skill) const;  // as the battle would pick them

  // What a player could pick for the skill, and the two ways in which a taunt narrows that.
  Candidates Selectable(const SkillConfig* skill) const;
  Candidates SelectableTaunterFirst(const SkillConfig* skill) const;  // the others when the taunter is out of reach
  Candidates SelectableTaunterOnly(const SkillConfig* skill) const;   // nobody when the taunter is out of reach

  // Buffs that the actor has given: this very object, or any fighter with its uid.
  ai::BuffKind Own(BuffId id) const { return {id, actor, false}; }
  ai::BuffKind OwnByUid(BuffId id) const { return {id, actor, true}; }

  // --- Rules
  void UseOn(const SkillConfig* skill, const Candidates& candidates);  // on the first of them
  void UseOnAll(const SkillConfig* skill, const Candidates& targets);
  void Use(const SkillConfig* skill);  // on its automatic targets
  void UseEvenWithoutTargets(const SkillConfig* skill);
  // On its automatic targets; a single-target skill goes to the first of the preferred instead, if there is one.
  void UseAimed(const SkillConfig* skill, const Candidates& preferred);
  void UseOnTauntedOrWeakest(const SkillConfig* skill);  // UseAimed at that one of its selectable targets
  void UseFirstValid(const SkillTest& test);             // the first such skill that has automatic targets
  void UseAnything();                                    // the same, of the ordinary skills and then of all
  void UseForSp();                                       // an ordinary skill, even if it has no other use now
  void Decide(BattleDecision decided);                   // unchecked

  bool IsDecided() const { return decision.has_value(); }
  std::optional<BattleDecision> TakeDecision() { return std::move(decision); }

 private:
  // FindAll and UseFirstValid pass over the others. Always true for a fighter that has learnt nothing.
  bool IsWorthUsing(const SkillConfig& skill) const;

  Character* actor;
  BattleScene* scene;
  Candidates opponents;
  std::vector<const SkillConfig*> usable;
  Character* taunter = nullptr;  // alive and visible
  bool hasLearnt;
  std::optional<BattleDecision> decision;
};

namespace ai {

bool IsAnySkill(const SkillConfig& skill);
bool IsSpSkill(const SkillConfig& skill);
bool IsOrdinary(const SkillConfig& skill);  // no SP skill
bool IsAttack(const SkillConfig& skill);    // by its intent
bool IsOrdinaryAttack(const SkillConfig& skill);
bool IsSingleTarget(const SkillConfig& skill);

}  // namespace ai
}  // namespace sixfold
