// The game's two typefaces. A character that one lacks is taken from the other.
#pragma once
#include <string>
#include <string_view>

namespace sixfold {

enum class FontFamily : unsigned char { Text, Title };

// Adds a folder that is searched before the system's fonts, for phones that lack ours. Call it before the first text is
// laid out.
void AddFontFolder(std::string folder);

// The characters that no font can show, each once.
std::string MissingGlyphs(std::string_view text);

}  // namespace sixfold
