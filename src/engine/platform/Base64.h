// Bytes as text, in the usual alphabet and padded.
#pragma once
#include <optional>
#include <string>

#include "engine/platform/Bytes.h"

namespace sixfold {

class Base64 {
 public:
  static std::string Encode(ByteView bytes);
  // None for anything that Encode does not write: white space, missing padding, stray bits.
  static std::optional<Bytes> Decode(std::string_view text);
};

}  // namespace sixfold
