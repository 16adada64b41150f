#pragma once
#include "data/Enums.h"

namespace sixfold {

class Character;

// Describes one hit. It holds raw pointers, so never keep it across a wait.
struct DamageInfo {
  Character* Attacker = nullptr;  // null for costs and self-inflicted damage
  Character* Target = nullptr;    // set by TakeDamage
  int BaseDamage = 0;
  ElementType Element = ElementType::None;
  bool IsAttributeAttack = false;  // elemental; may apply the element's status
  bool IgnoreDefense = false;
  bool CanCrit = true;  // false also suppresses hit reactions
  bool IsCounter = false;
  bool IsPhysical = false, IsSpeed = false, IsMagic = false;  // the attributes that the damage scales with
  bool IsEffectDamage = false;                                // dealt by a buff or status

  // Damage from a buff or status: it can't crit and ignores defence.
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
