#pragma once
#include <cstdint>

#include "data/Enums.h"

namespace sixfold {

// What a buff, a soul gem or the like adds to one attribute. The code that added it keeps it, to remove it later. A
// copy of an attribute set has the same modifiers, with the same handles.
struct AttributeModifier {
  int64_t Handle = 0;  // unique in the process; 0: none
  AttributeKey Key = {};
  ModifierSource Source = {};
  float Flat = 0;
  float Percent = 0;  // a fraction: 0.2 is +20 %

  explicit operator bool() const { return Handle != 0; }
  bool operator==(const AttributeModifier& other) const { return Handle == other.Handle; }
};

// The same for the damage and healing of one element.
struct ElementBonus {
  int64_t Handle = 0;  // unique in the process; 0: none
  ElementType Element = {};
  ModifierSource Source = {};
  float Percent = 0;
  bool operator==(const ElementBonus& other) const { return Handle == other.Handle; }
};

}  // namespace sixfold
