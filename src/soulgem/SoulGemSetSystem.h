// What several soul gems of one element give together.
#pragma once
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

struct DamageInfo;

class SoulGemSetSystem {
 public:
  static float GetConditionalMultiplier(const DamageInfo& info);  // 1 without a matching set
  static bool TryGetSixSet(std::string_view servantUid, ElementType& element);
};

}  // namespace sixfold
