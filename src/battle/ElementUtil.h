#pragma once
#include "data/Enums.h"

namespace sixfold {

// Fire beats wood, wood beats electricity, electricity beats ice, ice beats fire. Light and dark beat each other.
class ElementUtil {
 public:
  static constexpr bool IsRestrainable(ElementType e) { return e != ElementType::None && e != ElementType::Reality; }
  static bool Restrains(ElementType attacker, ElementType defender);
  static ElementRelation GetRelation(ElementType attack, ElementType target);
  static float GetDamageMultiplier(ElementRelation relation);
};

}  // namespace sixfold
