#pragma once
#include <string_view>

#include "engine/core/Numbers.h"

namespace sixfold {

// An amount in configuration: "12.5", or "12.5%" of something.
struct ModifierAmount {
  bool IsPercent = false;
  float Value = 0;

  static bool TryParse(std::string_view raw, ModifierAmount& amount);
  static ModifierAmount Parse(std::string_view raw);  // 0, with a warning, if the text is invalid
  int ComputeAmount(int baseValue) const { return RoundToInt(IsPercent ? Value * float(baseValue) / 100 : Value); }
};

}  // namespace sixfold
