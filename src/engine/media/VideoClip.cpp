#include "engine/media/VideoClip.h"

#include <cstdint>
#include <fstream>
#include <string_view>

namespace sixfold {
namespace {

// An MP4 file consists of boxes within boxes: the size, four letters, then the contents. Numbers begin with the highest
// byte. What is cut off or nonsense reads as 0 or as no box.
uint64_t Number(std::string_view bytes, size_t at, size_t count) {
  uint64_t number = 0;
  if (at + count > bytes.size()) return 0;
  for (size_t i = 0; i < count; ++i) number = number << 8 | uint8_t(bytes[at + i]);
  return number;
}

// Takes the first box off `rest`. False when there is none.
bool NextBox(std::string_view& rest, std::string_view& kind, std::string_view& contents) {
  uint64_t size = Number(rest, 0, 4), head = 8;
  if (size == 1) size = Number(rest, 8, 8), head = 16;
  if (size < head || size > rest.size()) return false;
  kind = rest.substr(4, 4);
  contents = rest.substr(head, size - head);
  rest.remove_prefix(size);
  return true;
}

std::string_view FindBox(std::string_view in, std::string_view wanted) {
  for (std::string_view kind, contents; NextBox(in, kind, contents);)
    if (kind == wanted) return contents;
  return {};
}

// The box that describes the whole file stands before or after the pictures and sounds.
std::string ReadDescription(const std::string& path) {
  constexpr uint64_t kMost = 64 << 20;
  std::ifstream file(path, std::ios::binary);
  for (std::string head(16, 0); file.read(head.data(), 8);) {
    uint64_t size = Number(head, 0, 4), read = 8;
    if (size == 1) {
      file.read(head.data() + 8, 8);
      size = Number(head, 8, 8), read = 16;
    }
    if (size < read) break;
    if (std::string_view(head).substr(4, 4) != "moov") {
      file.seekg(int64_t(size - read), std::ios::cur);
      continue;
    }
    if (size > kMost) break;
    std::string description(size - read, 0);
    if (file.read(description.data(), std::streamsize(description.size()))) return description;
  }
  return {};
}

}  // namespace

template <>
std::unique_ptr<VideoClip> Assets::Make<VideoClip>(const std::string&, const std::string& path) {
  const std::string description = ReadDescription(path);
  const std::string_view film = FindBox(description, "mvhd");
  const uint64_t unitsPerSecond = Number(film, !film.empty() && film[0] ? 20 : 12, 4);
  std::string_view rest = description;
  for (std::string_view kind, track; unitsPerSecond && NextBox(rest, kind, track);) {
    if (kind != "trak") continue;
    const std::string_view handler = FindBox(FindBox(track, "mdia"), "hdlr");
    if (handler.size() < 12 || handler.substr(8, 4) != "vide") continue;
    const std::string_view head = FindBox(track, "tkhd");
    const bool wide = !head.empty() && head[0];  // 64 bits for times
    auto clip = std::make_unique<VideoClip>();
    clip->length = float(double(Number(head, wide ? 28 : 20, wide ? 8 : 4)) / double(unitsPerSecond));
    clip->width = int(Number(head, wide ? 88 : 76, 2));
    clip->height = int(Number(head, wide ? 92 : 80, 2));
    clip->path = path;
    if (clip->length > 0 && clip->width > 0 && clip->height > 0) return clip;
  }
  return nullptr;
}

}  // namespace sixfold
