// Compression as one gzip member.
#pragma once
#include <optional>

#include "engine/platform/Bytes.h"

namespace sixfold {

class Gzip {
 public:
  static Bytes Pack(ByteView plain);
  // Empty unless the input is exactly one valid member of at most `maxBytes` unpacked.
  static std::optional<Bytes> Unpack(ByteView packed, size_t maxBytes);
};

}  // namespace sixfold
