// The bytes of the save file: the JSON text compressed, encrypted and authenticated. The cloud backup takes them as
// they are.
//
// The publisher's key ("save.key" in the settings, 32 bytes as Base64) is the same on all devices. Without it each
// device draws its own into its data folder, and what is sealed there opens nowhere else.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/Bytes.h"

namespace sixfold {

class SaveCrypto {
 public:
  static bool IsEncrypted(ByteView bytes);  // looks like an envelope
  static bool IsCurrentFormat(ByteView bytes);

  static Bytes Encrypt(std::string_view json);  // raises when the device's key cannot be kept

  struct Opened {
    std::string json;
    bool asNow;  // in the format and with the key that Encrypt uses now
  };
  static std::optional<Opened> TryDecrypt(ByteView bytes);  // none when damaged, tampered with or sealed elsewhere

  static bool HasPublisherKey();  // without it a backup would open on this device alone
};

}  // namespace sixfold
