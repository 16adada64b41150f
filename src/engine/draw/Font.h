// The game's two typefaces. A character that one lacks is taken from the other.
#pragma once
#include <string>
#include <string_view>

namespace sixfold {

enum class FontFamily : unsigned char { Text, Title };

// Fonts in this folder go before those of the system, where phones have none of ours. Call it before the first text.
void AddFontFolder(std::string folder);

// The characters that no font can show, each once.
std::string MissingGlyphs(std::string_view text);

}  // namespace sixfold
