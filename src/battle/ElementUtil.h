#pragma once
#include "data/Enums.h"

namespace sixfold {

// Fire over wood, wood over electricity, electricity over ice, ice over fire; light and dark over each other.
class ElementUtil {
 public:
  static constexpr bool IsRestrainable(ElementType e) { return e != ElementType::None && e != ElementType::Reality; }
  static bool Restrains(ElementType attacker, ElementType defender);
  static ElementRelation GetRelation(ElementType attack, ElementType target);
  static float GetDamageMultiplier(ElementRelation relation);
};

}  // namespace sixfold
