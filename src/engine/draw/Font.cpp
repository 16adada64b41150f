/*
 * Finds a glyph for each character in four font faces, draws it as a coverage mask with FreeType
 * and keeps the results. Find leads from a character to its face, glyph and advance; Shape turns a
 * GlyphKey into coverage, through Draw for the glyph itself and Surround for an outline. Faces are
 * opened on first use. Coverage lies in large blocks that NextFrame drops all at once, and a new
 * generation number then tells users that their pointers are stale.
 */
#include "engine/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/FontStore.h"

namespace sixfold::raster {
namespace {

struct FontFile {
  const char *name, *family;
};
// The rows follow FaceOf: regular and bold text, then regular and bold titles. An empty family
// takes the first face of the file, whatever its name.
constexpr FontFile kFiles[4][2] = {
    {{"NotoSansCJK-Regular.ttc", "Noto Sans CJK SC"}, {"NotoSansSC-Regular.otf", ""}},
    {{"NotoSansCJK-Bold.ttc", "Noto Sans CJK SC"}, {"NotoSansSC-Bold.otf", ""}},
    {{"LXGWWenKai-Regular.ttf", ""}, {"LXGWWenKai-Light.ttf", ""}},
    {{"LXGWWenKai-Bold.ttf", ""}, {"LXGWWenKai-Medium.ttf", ""}},
};
constexpr int kSimplifiedChinese = 2;  // its usual place in the collection
// Together 12 MB of coverage, after which NextFrame starts over.
constexpr size_t kBlockBytes = 256 << 10, kMostBlocks = 48;

// Bold is the lowest bit, so that number ^ 2 is the other family in the same weight.
int FaceOf(FontFamily family, bool bold) { return int(family) * 2 + int(bold); }

// A page fault for each new glyph costs as much as drawing it, so a thread touches all pages in advance.
void TouchPages(const volatile char* bytes, size_t size) {
  constexpr size_t kPage = 4 << 10;
  // The reads have no use for their values; volatile keeps the compiler from dropping them.
  for (size_t at = 0; at < size; at += kPage) (void)bytes[at];
}

}  // namespace

FontStore& FontStore::Get() {
  static auto* store = new FontStore;  // texts may outlive everything else
  return *store;
}

FontStore::FontStore() : folders_{"/usr/share/fonts/opentype/noto", "/usr/share/fonts/truetype/lxgw-wenkai"} {
  FT_Init_FreeType(&library_);
  // One slot for every 256 codes of Unicode, 4352 for each face. Find makes the pages themselves.
  for (auto& pages : pages_) pages.resize(0x110000 >> 8);
}

FontStore::Face& FontStore::Open(int number) {
  Face& face = faces_[number];
  if (face.tried) return face;
  // Set before the search, so that a missing font is looked for and logged only once.
  face.tried = true;
  // A name is looked for in all folders before the next name gets its turn.
  for (const FontFile& file : kFiles[number])
    for (const std::string& folder : folders_)
      if (OpenFile(face, folder + "/" + file.name, file.family)) return face;
  Log::Error(std::string("Font not found: ") + kFiles[number][0].name);
  return face;
}

// Mapped, not read: the first text does not wait for all 20 MB. The mapping stays for the whole run.
bool FontStore::OpenFile(Face& face, const std::string& path, const char* family) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return false;
  struct stat about;
  void* bytes = MAP_FAILED;
  if (fstat(file, &about) == 0 && about.st_size > 0)
    bytes = mmap(nullptr, size_t(about.st_size), PROT_READ, MAP_PRIVATE, file, 0);
  // The mapping stays valid without the descriptor.
  close(file);
  if (bytes == MAP_FAILED) return false;

  const auto try_ = [&](int index) {
    // FreeType returns zero on success. It reads from these bytes as long as the face is open, so
    // they must stay mapped.
    if (FT_New_Memory_Face(library_, static_cast<FT_Byte*>(bytes), about.st_size, index, &face.body)) return false;
    if (!*family || std::strcmp(face.body->family_name, family) == 0) return true;
    FT_Done_Face(face.body);
    return false;
  };
  bool found = try_(*family ? kSimplifiedChinese : 0);
  for (int index = 0; !found && *family && index < 16; ++index) found = try_(index);
  if (!found) {
    // A face of the wrong family has been closed by now, but body still points to it.
    face.body = nullptr;
    munmap(bytes, size_t(about.st_size));
    return false;
  }
  readAhead_.Run([bytes, size = size_t(about.st_size)] { TouchPages(static_cast<char*>(bytes), size); });
  face.lineHeight = float(face.body->height) / float(face.body->units_per_EM);
  return true;
}

float FontStore::LineHeight(FontFamily family) { return Open(FaceOf(family, false)).lineHeight; }

const Character& FontStore::Find(FontFamily family, bool bold, char32_t code) {
  // Anything beyond Unicode becomes the replacement character, which keeps the page index in
  // range.
  if (code >= 0x110000) code = 0xFFFD;
  const int first = FaceOf(family, bold);
  auto& page = pages_[first][code >> 8];
  // Pages are kept for the whole run, so the references that Find returns stay valid. Code 0x4E2D
  // is entry 0x2D of page 0x4E.
  if (!page) page.reset(new Character[256]);
  Character& character = page[code & 255];
  if (character.known) return character;

  // A character that no face has still gets an entry, as wide as the font size, and is not
  // searched for again.
  character = {.face = uint8_t(first), .known = true, .missing = true, .advance = 1};
  for (const int face : {first, first ^ 2}) {  // the other family, in the same weight
    FT_Face body = Open(face).body;
    const FT_UInt glyph = body ? FT_Get_Char_Index(body, code) : 0;
    if (glyph == 0) continue;
    FT_Fixed advance = 0;
    // Unscaled advances are in font units and do not depend on the size that Draw last set: 500 of
    // 1000 units give 0.5.
    FT_Get_Advance(body, glyph, FT_LOAD_NO_SCALE, &advance);
    character.glyph = uint16_t(glyph), character.face = uint8_t(face), character.missing = false;
    character.advance = float(advance) / float(body->units_per_EM);
    break;
  }
  return character;
}

void FontStore::NextFrame() {
  if (blocks_.size() < kMostBlocks) return;
  // The shapes point into the blocks, so both must go together.
  shapes_.clear(), blocks_.clear();
  ++generation_;
}

uint8_t* FontStore::Room(size_t bytes) {
  bytes += 4;  // rows are read a little too far
  if (blocks_.empty() || used_ + bytes > kBlockBytes) {
    // A glyph larger than a block gets one of its own size. used_ is then beyond kBlockBytes, so
    // the next call starts another block.
    blocks_.emplace_back(new uint8_t[std::max(kBlockBytes, bytes)]());
    used_ = 0;
  }
  uint8_t* room = blocks_.back().get() + used_;
  used_ += bytes;
  return room;
}

const GlyphShape& FontStore::Shape(const GlyphKey& key) {
  const auto found = shapes_.find(key.Number());
  if (found != shapes_.end()) return found->second;
  GlyphShape shape;
  if (key.outline) {
    GlyphKey inner = key;
    inner.outline = 0;
    // The plain glyph is cached under its own key. An outline of 24 is 1.5 pixels wide.
    shape = Surround(Shape(inner), float(key.outline) / 16);
  } else {
    shape = Draw(key);
  }
  // Empty shapes are kept too, so a glyph that cannot be drawn is not tried again in this
  // generation.
  return shapes_.emplace(key.Number(), shape).first->second;
}

GlyphShape FontStore::Draw(const GlyphKey& key) {
  Face& face = Open(key.face);
  if (!face.body) return {};
  if (face.size != key.size) {
    // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel: 24 pixels are 384 in
    // the key and 1536 here.
    FT_Set_Char_Size(face.body, 0, key.size * 4, 72, 72);
    face.size = key.size;
  }
  // The text font's own hints set horizontal strokes on whole pixels and leave widths alone.
  const bool hinted = key.face < 2;
  if (FT_Load_Glyph(face.body, key.glyph, hinted ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
    return {};
  FT_GlyphSlot slot = face.body->glyph;
  // Quarters of a pixel become 64ths: part 3 moves the outline by 48, or 0.75 pixels.
  if (key.part) FT_Outline_Translate(&slot->outline, key.part * 16, 0);
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};
  const FT_Bitmap& bitmap = slot->bitmap;
  uint8_t* coverage = Room(size_t(bitmap.width) * bitmap.rows);
  // The slot is used again for the next glyph, so its rows are copied, without the padding that
  // the pitch may include.
  for (unsigned y = 0; y < bitmap.rows; ++y)
    std::copy_n(bitmap.buffer + ptrdiff_t(y) * bitmap.pitch, bitmap.width, coverage + size_t(y) * bitmap.width);
  // FreeType measures the top upwards from the baseline, hence the minus.
  return {coverage, int16_t(slot->bitmap_left), int16_t(-slot->bitmap_top), uint16_t(bitmap.width),
          uint16_t(bitmap.rows)};
}

// Everything within `width` of the glyph. A pixel's coverage tells how far the edge reaches into it, so that distances
// count fractions of pixels.
GlyphShape FontStore::Surround(const GlyphShape& glyph, float width) {
  if (!glyph.coverage || glyph.width == 0) return {};
  const int reach = int(std::ceil(width)), wide = glyph.width + 2 * reach, high = glyph.height + 2 * reach;
  uint8_t* result = Room(size_t(wide) * high);
  std::fill_n(result, size_t(wide) * high, uint8_t(0));
  for (int dy = -reach; dy <= reach; ++dy)
    for (int dx = -reach; dx <= reach; ++dx) {
      // How much a copy of the glyph, shifted by dx and dy, gains or loses in coverage. For a
      // width of 1.5, one pixel to the side adds 128, and two pixels take 128 away, so that full
      // coverage becomes 127.
      const int more = int(std::lround((width - std::hypot(float(dx), float(dy))) * 255));
      if (more <= -255) continue;
      for (int y = 0; y < glyph.height; ++y) {
        const uint8_t* from = glyph.coverage + ptrdiff_t(y) * glyph.width;
        uint8_t* to = result + ptrdiff_t(y + reach + dy) * wide + reach + dx;
        for (int x = 0; x < glyph.width; ++x) {
          // Uncovered pixels must stay at 0, or a positive `more` would turn the glyph's whole box
          // solid.
          const int value = from[x] ? std::clamp(from[x] + more, 0, 255) : 0;
          // The strongest copy counts; a sum would make overlapping soft edges too dark.
          to[x] = uint8_t(std::max<int>(to[x], value));
        }
      }
    }
  return {result, int16_t(glyph.x - reach), int16_t(glyph.y - reach), uint16_t(wide), uint16_t(high)};
}

}  // namespace sixfold::raster

namespace sixfold {

void AddFontFolder(std::string folder) { raster::FontStore::Get().AddFolder(std::move(folder)); }

std::string MissingGlyphs(std::string_view text) {
  std::u32string missing;
  // Find tries the title font by itself, so one family is enough here. Control characters such as
  // line breaks are passed over.
  for (const char32_t code : ToCodepoints(text))
    if (code >= ' ' && raster::FontStore::Get().Find(FontFamily::Text, false, code).missing &&
        missing.find(code) == missing.npos)
      missing += code;
  return ToUtf8(missing);
}

}  // namespace sixfold
