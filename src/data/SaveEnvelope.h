// The bytes of the save file: the JSON text compressed, encrypted and authenticated. The cloud backup takes them as they are.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/Bytes.h"

namespace sixfold {

class SaveCrypto {
 public:
  static bool IsEncrypted(ByteView bytes);      // looks like an envelope
  static bool IsCurrentFormat(ByteView bytes);
  static Bytes Encrypt(std::string_view json);  // raises when there is no key and none can be kept
  static std::optional<std::string> TryDecrypt(ByteView bytes);  // none when damaged, tampered with or sealed elsewhere

  // The publisher's key ("save.key" in the settings, 64 hexadecimal digits) is the same on all devices. Without it each
  // device draws its own, and nothing sealed here opens anywhere else.
  static bool HasPublisherKey();
  static bool IsSealedForAll(ByteView bytes);  // with the publisher's key
  static void ForgetKeys();                    // settings or data folder have changed
};

}  // namespace sixfold
