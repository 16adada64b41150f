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

// A text that somebody typed, or a file's name: tags in it are shown as they stand.
inline std::string AsTyped(std::string_view text) {
  return Replace(text, "<", "<<b></b>");  // no tag begins with "<<"
}

inline std::string Colored(Color color, std::string_view text) { return Colored("#" + GameColors::ToHex(color), text); }

}  // namespace sixfold
