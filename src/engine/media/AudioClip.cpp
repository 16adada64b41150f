#include "engine/media/AudioClip.h"

#include <algorithm>
#include <cstdint>
#include <fstream>

namespace sixfold {
namespace {

uint64_t Number(std::string_view bytes) {  // the lowest byte first
  uint64_t number = 0;
  for (size_t i = bytes.size(); i > 0; --i) number = number << 8 | uint8_t(bytes[i - 1]);
  return number;
}

// An Ogg file consists of pages. The first one tells the rate; the last one, how many samples there are by its end.
double ReadLength(const std::string& path) {
  constexpr size_t kHead = 44, kLongestPage = 65307;
  std::ifstream file(path, std::ios::binary);
  std::string head(kHead, 0);
  if (!file.read(head.data(), kHead) || !head.starts_with("OggS") || head.compare(28, 7, "\x01vorbis") != 0) return 0;
  const uint64_t rate = Number(std::string_view(head).substr(40, 4));

  const int64_t size = file.seekg(0, std::ios::end).tellg();
  std::string tail(size_t(std::min<int64_t>(size, kLongestPage)), 0);
  file.seekg(size - int64_t(tail.size())).read(tail.data(), std::streamsize(tail.size()));
  const size_t page = tail.rfind("OggS");
  if (!file || rate == 0 || page == tail.npos || page + 14 > tail.size()) return 0;
  return double(Number(std::string_view(tail).substr(page + 6, 8))) / double(rate);
}

}  // namespace

template <>
std::unique_ptr<AudioClip> Assets::Make<AudioClip>(const std::string&, const std::string& path) {
  const double length = ReadLength(path);
  if (length <= 0) return nullptr;
  auto clip = std::make_unique<AudioClip>();
  clip->length = float(length);
  clip->path = path;
  return clip;
}

}  // namespace sixfold
