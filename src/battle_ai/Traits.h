// What AIs ask about a fighter: keys to order Candidates by, and tests to filter them with.
#pragma once
#include "battle_ai/Candidates.h"

namespace sixfold::ai {

using Test = Candidates::Test;
using Key = Candidates::Key;

// --- Attributes, as they are in the battle now

int Hp(const Character& fighter);
int MaxHp(const Character& fighter);
float HpRate(const Character& fighter);
int Sp(const Character& fighter);
int MaxSp(const Character& fighter);
int Speed(const Character& fighter);
int Defense(const Character& fighter);
int PhysicalAttack(const Character& fighter);
int MagicAttack(const Character& fighter);
int BestAttack(const Character& fighter);  // the higher of the two attacks
double AttackSum(const Character& fighter);

// Both are strict. They round differently in `float`, so they can disagree exactly at the threshold.
Test HpRateBelow(float rate);  // HP / MaxHp < rate
Test HpBelow(float share);     // HP < MaxHp * share

bool IsInFront(const Character& fighter);
bool IsBoss(const Character& fighter);
bool HasShield(const Character& fighter);
bool IsStunned(const Character& fighter);  // by a stun that has not cost it an action yet
Test Is(const Character* other);
Test IsAsFastAs(const Character& other);  // or faster

// --- Elements and their statuses

Key Factor(ElementType attack);  // 2, 1, 0.5, or 0 for the fighter's own element
Test HasElement(ElementType element);
Test IsWeakTo(ElementType attack);
Test IsOpenTo(ElementType attack);  // neither of that element nor resistant to it: its status takes hold
Key StatusStacks(ElementType element);
bool CanTakeIce(const Character& fighter);  // bosses never freeze
Test CanTakeWood(int maxStacks = 7);

// --- Buffs

// The buffs of one id that a rule looks at: from anybody, or from one source (see AITurn::Own).
struct BuffKind {
  BuffKind(BuffId buffId) : id(buffId) {}
  BuffKind(BuffId buffId, const Character* from, bool compareUids) : id(buffId), byUid(compareUids), source(from) {}
  BuffId id;
  bool byUid = false;
  const Character* source = nullptr;
};

Test Carries(BuffKind kind);
Key Stacks(BuffKind kind);
bool CanTakePoison(const Character& fighter);

// The four ways in which AIs judge whether a buff needs renewing:
Test HasLasting(BuffKind kind);     // one with 2 or more rounds left, or a permanent one
Test HasRoundsLeft(BuffKind kind);  // one with 2 or more rounds left; permanent ones don't count
Test RunsOut(BuffKind kind);        // none, or the first has fewer than 2 rounds left or is permanent
Test WasGivenLong(BuffKind kind);   // the first was given for 2 or more rounds, however many are left

}  // namespace sixfold::ai
