// Compression as one gzip member.
#pragma once
#include <optional>

#include "engine/platform/Bytes.h"

namespace sixfold {

class Gzip {
 public:
  // The default level is the fastest, because a frame waits for the save: 4 takes half as long again for 8 % less.
  static Bytes Pack(ByteView plain, int level = 1);
  // Empty unless the input is exactly one valid member of at most `maxBytes` unpacked.
  static std::optional<Bytes> Unpack(ByteView packed, size_t maxBytes);
  // False unless the input is exactly one valid member that fills `plain`.
  static bool UnpackInto(ByteView packed, std::span<uint8_t> plain);
};

}  // namespace sixfold
