/*
 * Gathers what a fighter can do on its turn and turns the first rule that applies into a decision.
 * The constructor takes a snapshot of the usable skills, the visible opponents and the taunter,
 * while allies and the targets of a skill are asked of BattleTargetSelector when they are needed.
 * The Find methods and the candidate lists feed the Use methods, which all end in Decide, where
 * the first decision stays. The snapshot is not refreshed, so each decision needs a new object.
 */
#include "battle_ai/AITurn.h"

#include <algorithm>

#include "battle/BattleTargetSelector.h"
#include "battle/Character.h"
#include "battle/SkillTypeUtil.h"
#include "battle_ai/LearntSkills.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {
namespace {

// SP skills are no such attacks: they do more than damage.
bool IsElementlessAttack(const SkillConfig& skill) {
  using enum SkillActionType;
  // An action can bring in an element although the skill itself has none, so both places are
  // looked at.
  const auto hasElement = [](const SkillActionConfig& action) {
    return action.type == CastSkill || action.type == CauseDamageOwnerElement ||
           action.type == CauseDamageRandomElement;
  };
  return ai::IsOrdinaryAttack(skill) && skill.element == ElementType::None &&
         std::ranges::none_of(skill.skillActions, hasElement);
}

// Some bosses of trials can only be hurt by one kind of attack. Whoever has one of that kind leaves out the others.
std::vector<const SkillConfig*> LeaveOutFutile(std::vector<const SkillConfig*> skills, const Candidates& opponents) {
  // A skill is futile only if it fails against every opponent; a single one whom it can hurt keeps
  // it in. With no opponents All is true for each skill, so rest comes out empty and the full list
  // is returned below.
  const auto isFutile = [&](const SkillConfig* skill) {
    const SkillType type = SkillTypeUtil::Classify(skill);
    return opponents.All([&](const Character& opponent) {
      const std::optional<AttributeKey> rule = opponent.Data()->SlimeTrialRule();
      return (rule == AttributeKey::Strength && type == SkillType::Magic) ||
             (rule == AttributeKey::Intelligence && type == SkillType::Physical) ||
             (opponent.Data()->ImmuneToElementless() && IsElementlessAttack(*skill));
    });
  };
  std::vector<const SkillConfig*> rest = skills;
  std::erase_if(rest, isFutile);
  // What is left must still hold an ordinary attack. A fighter with nothing but magic attacks
  // against a Strength rule gets its whole list back, rather than a turn with no attack to choose.
  const bool hasAttack = std::ranges::any_of(rest, [](const auto* skill) { return ai::IsOrdinaryAttack(*skill); });
  return hasAttack ? rest : skills;
}

}  // namespace

// The class must declare opponents before usable, because members are initialised in that order
// and LeaveOutFutile reads the opponents. The acting fighter must not be null.
AITurn::AITurn(Character* acting, BattleScene* battleScene)
    : actor(acting),
      scene(battleScene),
      opponents(BattleTargetSelector::GetAliveOpponents(acting, battleScene, false)),
      usable(LeaveOutFutile(acting->GetUsableSkills(), opponents)),
      hasLearnt(ai::HasLearnt(*acting->Data())) {
  if (actor->IsTaunted() && BattleTargetSelector::IsAlive(actor->GetTaunter())) taunter = actor->GetTaunter();
}

// --- Skills

const SkillConfig* AITurn::FindFirst(const SkillTest& test) const {
  const auto found = std::ranges::find_if(usable, [&](const SkillConfig* skill) { return test(*skill); });
  return found == usable.end() ? nullptr : *found;
}

// Stricter than FindFirst, which does not ask IsWorthUsing.
std::vector<const SkillConfig*> AITurn::FindAll(const SkillTest& test) const {
  std::vector<const SkillConfig*> found = usable;
  std::erase_if(found, [&](const SkillConfig* skill) { return !test(*skill) || !IsWorthUsing(*skill); });
  return found;
}

const SkillConfig* AITurn::FindSpOrNot(std::string_view skillId) const {
  return FindFirst([&](const SkillConfig& skill) { return skill.skillId == skillId; });
}

// The kind is tested after the search, so the result is null if the first skill with this id is an
// SP skill.
const SkillConfig* AITurn::Find(std::string_view skillId) const {
  const SkillConfig* skill = FindSpOrNot(skillId);
  return skill && !skill->isSpSkill ? skill : nullptr;
}

const SkillConfig* AITurn::FindSp(std::string_view skillId) const {
  const SkillConfig* skill = FindSpOrNot(skillId);
  return skill && skill->isSpSkill ? skill : nullptr;
}

const SkillConfig* AITurn::FindSp() const { return FindFirst(ai::IsSpSkill); }
bool AITurn::Knows(std::string_view skillId) const {
  return std::ranges::count(actor->Data()->SkillIds(), skillId) > 0;
}

// --- Fighters

Candidates AITurn::Allies() const { return Candidates(BattleTargetSelector::GetAliveAllies(actor, scene)); }

Candidates AITurn::OpponentsWithHidden() const {
  return Candidates(BattleTargetSelector::GetAliveOpponents(actor, scene, true));
}

Candidates AITurn::AutomaticTargets(const SkillConfig* skill) const {
  return Candidates(BattleTargetSelector::SelectTargets(actor, skill, scene));
}

Candidates AITurn::Selectable(const SkillConfig* skill) const {
  return Candidates(BattleTargetSelector::GetSelectableTargets(actor, skill, scene));
}

Candidates AITurn::SelectableTaunterFirst(const SkillConfig* skill) const {
  return Selectable(skill).Preferring(ai::Is(taunter));
}

// Where has no way back to the full list as Preferring has, so the case of no taunter is dealt
// with first.
Candidates AITurn::SelectableTaunterOnly(const SkillConfig* skill) const {
  return taunter ? Selectable(skill).Where(ai::Is(taunter)) : Selectable(skill);
}

// --- Rules

void AITurn::Decide(BattleDecision decided) {
  // A later decision is dropped without a word. This is what makes the order of the rules their
  // priority.
  if (!decision) decision = std::move(decided);
}

void AITurn::UseOn(const SkillConfig* skill, const Candidates& candidates) {
  if (skill && !decision && !candidates.Empty()) Decide({skill->skillId, {candidates.First()}});
}

void AITurn::UseOnAll(const SkillConfig* skill, const Candidates& targets) {
  if (skill && !decision && !targets.Empty()) Decide({skill->skillId, targets.ToList()});
}

void AITurn::Use(const SkillConfig* skill) {
  // Leaving here once a decision stands also spares the selection of targets.
  if (!skill || decision) return;
  CharacterList targets = BattleTargetSelector::SelectTargets(actor, skill, scene);
  if (!targets.empty()) Decide({skill->skillId, std::move(targets)});
}

// The decision may carry an empty target list, which Use would have refused.
void AITurn::UseEvenWithoutTargets(const SkillConfig* skill) {
  if (skill && !decision) Decide({skill->skillId, BattleTargetSelector::SelectTargets(actor, skill, scene)});
}

void AITurn::UseAimed(const SkillConfig* skill, const Candidates& preferred) {
  if (!skill || decision) return;
  Use(skill);
  // The decision can only be the one that Use has just made, since an earlier one returned above;
  // otherwise this would redirect another skill. Preferred targets do not rescue a skill without
  // automatic targets, because then there is no decision to change.
  if (decision && ai::IsSingleTarget(*skill) && !preferred.Empty()) decision->Targets = {preferred.First()};
}

void AITurn::UseOnTauntedOrWeakest(const SkillConfig* skill) { UseAimed(skill, Selectable(skill).TauntedOrWeakest()); }

void AITurn::UseFirstValid(const SkillTest& test) {
  // Use leaves the decision empty when a skill has no targets, so the loop goes on to the next one
  // that passes.
  for (const SkillConfig* skill : usable)
    if (!decision && test(*skill) && IsWorthUsing(*skill)) Use(skill);
}

// Only ordinary skills of a fighter that has learnt some are put to WouldHelp; SP skills pass
// unasked.
bool AITurn::IsWorthUsing(const SkillConfig& skill) const {
  return !hasLearnt || skill.isSpSkill || ai::WouldHelp(*this, skill);
}

void AITurn::UseForSp() {
  std::vector<const SkillConfig*> skills = usable;
  std::erase_if(skills, std::mem_fn(&SkillConfig::isSpSkill));
  // The highest gain comes first and equals keep their order: gains of 10, 20 and 20 are tried as
  // second, third, first. IsWorthUsing is left out on purpose here, as the gain itself is the use.
  std::ranges::stable_sort(skills, std::greater(), &SkillConfig::spGain);
  for (const SkillConfig* skill : skills) Use(skill);
}

// The second pass meets the ordinary skills again, but they have just failed, so in effect it adds
// the SP skills.
void AITurn::UseAnything() {
  UseFirstValid(ai::IsOrdinary);
  UseFirstValid(ai::IsAnySkill);
}

namespace ai {

bool IsAnySkill(const SkillConfig&) { return true; }
bool IsSpSkill(const SkillConfig& skill) { return skill.isSpSkill; }
bool IsOrdinary(const SkillConfig& skill) { return !skill.isSpSkill; }
bool IsAttack(const SkillConfig& skill) { return skill.intent == SkillIntent::Attack; }
bool IsOrdinaryAttack(const SkillConfig& skill) { return IsOrdinary(skill) && IsAttack(skill); }
bool IsSingleTarget(const SkillConfig& skill) { return BattleTargetSelector::IsSingleTarget(skill.skillTargetType); }

}  // namespace ai
}  // namespace sixfold
