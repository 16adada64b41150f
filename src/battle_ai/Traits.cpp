/*
 * Reads a fighter's state in battle and offers it as keys and tests for Candidates. Plain
 * functions serve directly, while those with a parameter return a lambda that keeps it and runs
 * later on each fighter. Questions about a BuffKind all go through Matches, so id and source mean
 * the same in each; they differ in whether they look at the first buff, at any that fits, or at
 * the sum.
 */
#include "battle_ai/Traits.h"

#include <algorithm>

#include "battle/BattleTargetSelector.h"
#include "battle/Character.h"
#include "battle/ElementUtil.h"
#include "battle/buffs/StatusBuff.h"

namespace sixfold::ai {
namespace {

bool Matches(BuffKind kind, const Buff& buff) {
  if (buff.GetBuffId() != kind.id) return false;
  // Without a source, a buff from anybody matches. With one, byUid leaves the comparison to the
  // buff, while otherwise the buff's source must be that very Character.
  return !kind.source || (kind.byUid ? buff.IsSameSource(kind.source) : buff.Source() == kind.source);
}

// Goes on past buffs of the right kind that fail `which`, and gives null if none passes. The
// pointer doesn't own the buff, so it is good only while the buff exists.
template <class Which>
const Buff* FindBuff(const Character& fighter, BuffKind kind, Which which) {
  for (const Shared<Buff>& buff : fighter.GetBuffController().GetAll())
    if (Matches(kind, *buff) && which(*buff)) return buff.Get();
  return nullptr;
}

const Buff* FirstBuff(const Character& fighter, BuffKind kind) {
  return FindBuff(fighter, kind, [](const Buff&) { return true; });
}

ElementRelation Relation(ElementType attack, const Character& fighter) {
  return ElementUtil::GetRelation(attack, fighter.Data()->GetElement());
}

}  // namespace

// --- Attributes

int Hp(const Character& fighter) { return fighter.BattleAttributes().Hp(); }
int MaxHp(const Character& fighter) { return fighter.BattleAttributes().MaxHp(); }
float HpRate(const Character& fighter) { return BattleTargetSelector::GetHpRate(&fighter); }
int Sp(const Character& fighter) { return fighter.BattleAttributes().Sp(); }
int MaxSp(const Character& fighter) { return fighter.BattleAttributes().MaxSp(); }
int Speed(const Character& fighter) { return fighter.BattleAttributes().Speed(); }
int Defense(const Character& fighter) { return fighter.BattleAttributes().Defense(); }
int PhysicalAttack(const Character& fighter) { return fighter.BattleAttributes().PhysicalAttack(); }
int MagicAttack(const Character& fighter) { return fighter.BattleAttributes().MagicAttack(); }
int BestAttack(const Character& fighter) { return std::max(PhysicalAttack(fighter), MagicAttack(fighter)); }
// The sum is made in `double`, so two large attacks can't overflow an int.
double AttackSum(const Character& fighter) { return double(PhysicalAttack(fighter)) + MagicAttack(fighter); }

Test HpRateBelow(float rate) {
  return [rate](const Character& fighter) { return HpRate(fighter) < rate; };
}

Test HpBelow(float share) {
  // Multiplies instead of dividing, so a MaxHp of 0 does no harm: nobody has less than 0 * share
  // unless HP is negative. With 100 MaxHp and a share of 0.5, 49 HP passes and 50 doesn't.
  return [share](const Character& fighter) { return float(Hp(fighter)) < float(MaxHp(fighter)) * share; };
}

bool IsInFront(const Character& fighter) { return fighter.Row() == BattleRow::Front; }
bool IsBoss(const Character& fighter) { return fighter.Data()->IsBoss(); }
bool HasShield(const Character& fighter) { return fighter.BattleAttributes().Shield() > 0; }

bool IsStunned(const Character& fighter) {
  // A spent stun doesn't hide a second one that still blocks, because the search continues after
  // it.
  return FindBuff(fighter, BuffId::Stun, [](const Buff& stun) { return stun.BlocksAction(); }) != nullptr;
}

Test Is(const Character* other) {
  // Compares addresses, so null matches nobody.
  return [other](const Character& fighter) { return &fighter == other; };
}

Test IsAsFastAs(const Character& other) {
  // The speed is read when the test is made. Later changes to `other` don't count, and it needn't
  // outlive the test.
  return [speed = Speed(other)](const Character& fighter) { return Speed(fighter) >= speed; };
}

// --- Elements

Key Factor(ElementType attack) {
  return [attack](const Character& fighter) { return ElementUtil::GetDamageMultiplier(Relation(attack, fighter)); };
}

Test HasElement(ElementType element) {
  return [element](const Character& fighter) { return fighter.Data()->GetElement() == element; };
}

Test IsWeakTo(ElementType attack) {
  return [attack](const Character& fighter) { return Relation(attack, fighter) == ElementRelation::Strong; };
}

Test IsOpenTo(ElementType attack) {
  return [attack](const Character& fighter) {
    const ElementRelation relation = Relation(attack, fighter);
    return relation == ElementRelation::Normal || relation == ElementRelation::Strong;
  };
}

Key StatusStacks(ElementType element) {
  return [element](const Character& fighter) {
    const StatusBuff* status = fighter.GetBuffController().FindStatus(element);
    return status ? status->StackCount() : 0;
  };
}

bool CanTakeIce(const Character& fighter) {
  constexpr int kStiff = 2, kFrozen = 3;
  // Asks whether one more stack fits: a boss passes with 1 stack but not with 2, anybody else with
  // 2 but not with 3.
  return !HasElement(ElementType::Ice)(fighter) &&
         StatusStacks(ElementType::Ice)(fighter) < (IsBoss(fighter) ? kStiff : kFrozen);
}

// The status turns its carrier into wood on the way, so the element only matters for the first stack.
Test CanTakeWood(int maxStacks) {
  return [maxStacks](const Character& fighter) {
    const StatusBuff* status = fighter.GetBuffController().FindStatus(ElementType::Wood);
    // With a limit of 7, a carrier of 6 stacks passes and one of 7 doesn't, whatever its element.
    return status ? status->StackCount() < maxStacks : IsOpenTo(ElementType::Wood)(fighter);
  };
}

// --- Buffs

Test Carries(BuffKind kind) {
  return [kind](const Character& fighter) { return FirstBuff(fighter, kind) != nullptr; };
}

Key Stacks(BuffKind kind) {
  return [kind](const Character& fighter) {
    int stacks = 0;
    // One kind may be there as several buffs, each with its own stacks: one of 2 and one of 3 give
    // 5.
    for (const Shared<Buff>& buff : fighter.GetBuffController().GetAll())
      if (Matches(kind, *buff)) stacks += buff->StackCount();
    return stacks;
  };
}

bool CanTakePoison(const Character& fighter) {
  constexpr int kMaxStacks = 9;
  // No source is given, so poison from everybody counts towards the limit: 8 stacks in all pass, 9
  // don't.
  return Stacks(BuffId::Poison)(fighter) < kMaxStacks;
}

Test HasLasting(BuffKind kind) {
  return [kind](const Character& fighter) {
    // A negative Remaining marks a permanent buff. Any buff of the kind will do: if the first has
    // 1 round left and the second 3, this is true, yet RunsOut is true as well, as it looks only
    // at the first.
    return FindBuff(fighter, kind, [](const Buff& buff) { return buff.Remaining() >= 2 || buff.Remaining() < 0; });
  };
}

Test HasRoundsLeft(BuffKind kind) {
  return [kind](const Character& fighter) {
    return FindBuff(fighter, kind, [](const Buff& buff) { return buff.Remaining() >= 2; });
  };
}

Test RunsOut(BuffKind kind) {
  return [kind](const Character& fighter) {
    const Buff* first = FirstBuff(fighter, kind);
    // Permanent buffs land here too, since their negative value is below 2.
    return !first || first->Remaining() < 2;
  };
}

Test WasGivenLong(BuffKind kind) {
  return [kind](const Character& fighter) {
    const Buff* first = FirstBuff(fighter, kind);
    // A buff given for 3 rounds passes even in its last one, where HasRoundsLeft would turn it
    // down.
    return first && first->Duration() >= 2;
  };
}

}  // namespace sixfold::ai
