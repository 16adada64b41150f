// Compression as one gzip member.
#pragma once
#include <optional>

#include "engine/platform/Bytes.h"

namespace sixfold {

class Gzip {
 public:
  static Bytes Pack(ByteView plain);
  // None for anything but one sound member, and for content longer than allowed.
  static std::optional<Bytes> Unpack(ByteView packed, size_t maxBytes);
};

}  // namespace sixfold
