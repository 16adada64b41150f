/*
 * Splits the text of an enumerator list at its commas into trimmed names, which point into that
 * text without owning it.
 */
#include "engine/core/Enum.h"

namespace sixfold {

std::vector<std::string_view> SplitEnumText(std::string_view text) {
  std::vector<std::string_view> names;
  while (true) {
    const size_t comma = text.find(',');
    names.push_back(Trim(text.substr(0, comma)));
    if (comma == text.npos) break;
    text.remove_prefix(comma + 1);
  }
  if (names.back().empty()) names.pop_back();  // a comma after the last name
  return names;
}

}  // namespace sixfold
