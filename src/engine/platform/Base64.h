// Standard Base64, with padding.
#pragma once
#include <optional>
#include <string>

#include "engine/platform/Bytes.h"

namespace sixfold {

class Base64 {
 public:
  static std::string Encode(ByteView bytes);
  // Strict: empty for white space, missing padding or stray bits.
  static std::optional<Bytes> Decode(std::string_view text);
};

}  // namespace sixfold
