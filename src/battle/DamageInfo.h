#pragma once
#include "data/Enums.h"

namespace sixfold {

class Character;

// One hit. It lives as long as the hit is dealt, never across a wait.
struct DamageInfo {
  Character* Attacker = nullptr;  // none for what a fighter pays or suffers by itself
  Character* Target = nullptr;    // set by whoever takes the damage
  int BaseDamage = 0;
  ElementType Element = ElementType::None;
  bool IsAttributeAttack = false;  // of an element that may leave its status
  bool IgnoreDefense = false;
  bool CanCrit = true;  // hits that can't are side effects too: nobody reacts to them
  bool IsCounter = false;
  bool IsPhysical = false, IsSpeed = false, IsMagic = false;  // what the damage grows with
  bool IsEffectDamage = false;                                // of a buff or status

  // What buffs and statuses deal: no critical hit, no defence.
  static DamageInfo OfEffect(Character* attacker, int damage, ElementType element = ElementType::None) {
    return {.Attacker = attacker,
            .BaseDamage = damage,
            .Element = element,
            .IgnoreDefense = true,
            .CanCrit = false,
            .IsEffectDamage = true};
  }
  // True damage: nothing but a block or a shield lowers it.
  static DamageInfo OfReality(Character* attacker, int damage) {
    return {.Attacker = attacker, .BaseDamage = damage, .Element = ElementType::Reality, .CanCrit = false};
  }
};

struct DamageResult {
  int FinalDamage = 0;
  ElementRelation Relation = ElementRelation::Normal;
  bool CanApplyStatus = false;
  bool IsCrit = false;
};

}  // namespace sixfold
