// Where texts may break into lines.
#pragma once
#include <string_view>

namespace sixfold {

// Words that no line break should divide, separated by white space. Set them before any text is laid out. A word that
// is missing may be divided, as Chinese allows.
void SetUndividedWords(std::string_view words);

}  // namespace sixfold
