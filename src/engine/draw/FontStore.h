// The font files and the glyphs drawn from them. For the drawing code only.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/Font.h"
#include "engine/platform/SideThread.h"

typedef struct FT_LibraryRec_* FT_Library;
typedef struct FT_FaceRec_* FT_Face;

namespace sixfold::raster {

// A glyph's coverage, row by row without gaps, placed from the pen on the baseline, y down.
struct GlyphShape {
  const uint8_t* coverage = nullptr;
  int16_t x = 0, y = 0;
  uint16_t width = 0, height = 0;
};

// The face and glyph of a character. Widths are fractions of the font size.
struct Character {
  uint16_t glyph = 0;
  uint8_t face = 0;
  bool known = false, missing = false;
  float advance = 0;
};

struct GlyphKey {
  uint8_t face = 0;
  uint16_t glyph = 0;
  uint16_t size = 0;    // pixels, in 16ths
  uint8_t part = 0;     // how far right of a whole pixel, in quarters
  uint8_t outline = 0;  // pixels, in 16ths; 0: the glyph itself
  uint64_t Number() const {
    return uint64_t(face) | uint64_t(part) << 4 | uint64_t(outline) << 8 | uint64_t(glyph) << 16 | uint64_t(size) << 32;
  }
};

class FontStore {
 public:
  static FontStore& Get();

  void AddFolder(std::string folder) { folders_.insert(folders_.begin(), std::move(folder)); }
  const Character& Find(FontFamily family, bool bold, char32_t code);
  float LineHeight(FontFamily family);  // of size 1
  const GlyphShape& Shape(const GlyphKey& key);

  // Call once a frame. It may start a new generation, which invalidates all older glyphs.
  void NextFrame();
  uint32_t Generation() const { return generation_; }

 private:
  struct Face {
    bool tried = false;
    FT_Face body = nullptr;
    uint16_t size = 0;
    float lineHeight = 1.2f;
  };
  FontStore();
  Face& Open(int face);
  bool OpenFile(Face& face, const std::string& path, const char* family);
  GlyphShape Draw(const GlyphKey& key);
  GlyphShape Surround(const GlyphShape& glyph, float width);
  uint8_t* Room(size_t bytes);

  FT_Library library_ = nullptr;
  std::vector<std::string> folders_;
  Face faces_[4];                                       // by family, then weight
  std::vector<std::unique_ptr<Character[]>> pages_[4];  // of 256 characters each
  std::unordered_map<uint64_t, GlyphShape> shapes_;
  std::vector<std::unique_ptr<uint8_t[]>> blocks_;
  size_t used_ = 0;  // of the last block
  uint32_t generation_ = 1;
  SideThread readAhead_;
};

}  // namespace sixfold::raster
