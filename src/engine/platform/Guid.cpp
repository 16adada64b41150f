#include "engine/platform/Guid.h"

#include <array>

#include "engine/platform/Crypto.h"
#include "engine/platform/Random.h"

namespace sixfold {
namespace {

// Not the game's common source: a new id must not change what is drawn next.
RandomSource& Source() {
  static RandomSource source;
  return source;
}

}  // namespace

std::string Guid::New() {
  std::array<uint8_t, 16> bytes;
  for (size_t half = 0; half < bytes.size(); half += 8) {
    const uint64_t bits = Source().Next();
    for (size_t i = 0; i < 8; ++i) bytes[half + i] = uint8_t(bits >> (8 * i));
  }
  bytes[6] = (bytes[6] & 0x0F) | 0x40;  // version 4: random
  bytes[8] = (bytes[8] & 0x3F) | 0x80;
  std::string text = Crypto::Hex(bytes);
  for (const size_t place : {8, 13, 18, 23}) text.insert(place, 1, '-');
  return text;
}

void Guid::Seed(uint64_t seed) { Source().Seed(seed); }

}  // namespace sixfold
