// The bytes of the save file: the JSON text compressed, encrypted and authenticated. The cloud backup takes them as
// they are.
//
// The publisher's key ("save.key" in the settings, 32 bytes as Base64) is the same on all devices. Without it, each
// device generates a key in its data folder, and its saves can't be opened elsewhere.
#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/platform/Bytes.h"

namespace sixfold {

struct SaveTooLong : std::runtime_error {
  using runtime_error::runtime_error;
};

class SaveCrypto {
 public:
  // The longest text that is read, and therefore written: about 300,000 soul gems. Text from the cloud may be
  // anybody's, and must not keep the game busy for long.
  static constexpr size_t kMaxText = 64u << 20, kMaxCloudText = 8u << 20;

  static bool IsEncrypted(ByteView bytes);  // looks like an envelope
  static bool IsCurrentFormat(ByteView bytes);

  // Throws SaveTooLong for a text that could not be read again, and a FileError if the device's key can't be stored.
  static Bytes Encrypt(std::string_view json);

  struct Opened {
    std::string json;
    bool asNow;  // true if it has the format and key that Encrypt uses now
  };
  // Empty if damaged, tampered with or encrypted with another key.
  static std::optional<Opened> TryDecrypt(ByteView bytes);

  static bool HasPublisherKey();  // without it a backup would open on this device alone
};

}  // namespace sixfold
