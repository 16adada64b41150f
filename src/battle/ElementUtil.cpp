/*
 * Looks up which element beats which, derives the relation of attack and target by asking in both
 * directions, and turns it into a damage factor.
 */
#include "battle/ElementUtil.h"

namespace sixfold {

bool ElementUtil::Restrains(ElementType attacker, ElementType defender) {
  using enum ElementType;
  switch (attacker) {
    case Fire:
      return defender == Wood;
    case Wood:
      return defender == Electric;
    case Electric:
      return defender == Ice;
    case Ice:
      return defender == Fire;
    case Light:
      return defender == Dark;
    case Dark:
      return defender == Light;
    default:
      return false;
  }
}

ElementRelation ElementUtil::GetRelation(ElementType attack, ElementType target) {
  // Runs before the equality test, so None against None is Normal and not Same, which would deal
  // 0.
  if (!IsRestrainable(attack) || !IsRestrainable(target)) return ElementRelation::Normal;
  if (attack == target) return ElementRelation::Same;
  if (Restrains(attack, target)) return ElementRelation::Strong;
  // Wood against Fire is Weak; Fire against Electric is Normal, as neither beats the other.
  return Restrains(target, attack) ? ElementRelation::Weak : ElementRelation::Normal;
}

float ElementUtil::GetDamageMultiplier(ElementRelation relation) {
  switch (relation) {
    case ElementRelation::Strong:
      return 2;
    case ElementRelation::Weak:
      return 0.5f;
    case ElementRelation::Same:
      return 0;
    default:
      return 1;
  }
}

}  // namespace sixfold
