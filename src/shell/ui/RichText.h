// Tags for the texts of labels.
#pragma once
#include <string>
#include <string_view>

#include "data/GameColors.h"
#include "engine/core/Text.h"

namespace sixfold {

// `color` is written as "#FFD633".
inline std::string Colored(std::string_view color, std::string_view text) {
  return Format("<color={0}>{1}</color>", color, text);
}

inline std::string Colored(Color color, std::string_view text) { return Colored("#" + GameColors::ToHex(color), text); }

}  // namespace sixfold
