// The bytes of the save file: the JSON text compressed, encrypted and authenticated. The cloud backup takes them as
// they are.
//
// The publisher's key ("save.key" in the settings, 32 bytes as Base64) is the same on all devices. Without it, each
// device generates a key in its data folder, and its saves can't be opened elsewhere.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/Bytes.h"

namespace sixfold {

class SaveCrypto {
 public:
  // Of a save's text, packed or not: many times the largest that was ever played, and read in a few seconds.
  static constexpr size_t kMaxText = 8u << 20;

  static bool IsEncrypted(ByteView bytes);  // looks like an envelope
  static bool IsCurrentFormat(ByteView bytes);

  static Bytes Encrypt(std::string_view json);  // throws if the device's key can't be stored

  struct Opened {
    std::string json;
    bool asNow;  // true if it has the format and key that Encrypt uses now
  };
  // Empty if damaged, tampered with or encrypted with another key.
  static std::optional<Opened> TryDecrypt(ByteView bytes);

  static bool HasPublisherKey();  // without it a backup would open on this device alone
};

}  // namespace sixfold
