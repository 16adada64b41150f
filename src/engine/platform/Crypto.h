// Ciphers, digests and secure random bytes.
#pragma once
#include <array>
#include <initializer_list>
#include <optional>
#include <string>

#include "engine/platform/Bytes.h"

namespace sixfold {

class Crypto {
 public:
  using Key = std::span<const uint8_t, 32>;
  using Vector = std::span<const uint8_t, 16>;
  using Digest = std::array<uint8_t, 32>;

  // AES with a 256-bit key in CBC mode, padded as PKCS7 says.
  static Bytes Encrypt(ByteView plain, Key key, Vector vector);
  // Empty if the length or the padding is wrong. Neither the result nor the timing reveals which.
  static std::optional<Bytes> Decrypt(ByteView cipher, Key key, Vector vector);

  static Digest Sha256(ByteView bytes);
  static Digest HmacSha256(ByteView key, std::initializer_list<ByteView> pieces);  // of the concatenated pieces
  static bool Equal(ByteView a, ByteView b);                                       // constant-time comparison
  static std::string Hex(ByteView bytes);                                          // lower-case

  static void FillRandom(std::span<uint8_t> bytes);
  template <size_t N>
  static std::array<uint8_t, N> RandomBytes() {
    std::array<uint8_t, N> bytes;
    FillRandom(bytes);
    return bytes;
  }
};

}  // namespace sixfold
