/*
 * Turns the JSON text of a save into a sealed envelope and back. Encrypt packs the text, encrypts
 * it, lays it behind a fixed header and computes the tag last, over everything but the tag itself.
 * TryDecrypt goes the other way and checks the tag before it decrypts or unpacks anything. Both
 * derive their keys from 32 bytes, taken from the settings if possible and otherwise from a file
 * on the device.
 */
#include "data/SaveEnvelope.h"

#include <algorithm>
#include <cstring>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Base64.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/Gzip.h"
#include "engine/platform/Paths.h"
#include "engine/platform/Settings.h"

namespace sixfold {
namespace {

constexpr uint8_t kMagic[] = {'Q', 'V', 'L', 'T'};
constexpr uint8_t kPlainVersion = 1, kCurrentVersion = 2;  // 1 is not compressed, and only read
// The layout: bytes 0 to 3 the mark, 4 the version, 5 to 20 the vector, 21 to 52 the tag, and the
// encrypted text from 53. Existing saves depend on these offsets.
constexpr size_t kVersionAt = 4, kVectorAt = 5, kTagAt = 21, kTextAt = 53;

using Material = std::array<uint8_t, 32>;

// Encryption and tag each get their own key, hashed from the same material with a different last
// byte. Changing a label makes existing saves unreadable.
struct Keys {
  Crypto::Digest cipher, tag;
  explicit Keys(const Material& material) : cipher(Derive(material, 'E')), tag(Derive(material, 'M')) {}

 private:
  static Crypto::Digest Derive(const Material& material, uint8_t label) {
    std::array<uint8_t, 33> labelled;
    std::ranges::copy(material, labelled.begin());
    labelled.back() = label;
    return Crypto::Sha256(labelled);
  }
};

std::optional<Material> ToMaterial(ByteView bytes) {
  Material material;
  if (bytes.size() != material.size()) return std::nullopt;
  std::ranges::copy(bytes, material.begin());
  return material;
}

// An invalid setting is logged and then treated like an absent one, so saving goes on with the
// device's key.
std::optional<Material> PublisherKey() {
  const std::string text = Settings::Text("save.key");
  if (text.empty()) return std::nullopt;
  const std::optional<Bytes> bytes = Base64::Decode(text);
  const std::optional<Material> material = bytes ? ToMaterial(*bytes) : std::nullopt;
  if (!material) Log::Error("设置 save.key 无效：需要 32 字节的 Base64");
  return material;
}

std::filesystem::path DeviceKeyPath() { return Paths::Data() / "save.key"; }

std::optional<Material> DeviceKey() {
  const std::optional<Bytes> bytes = Files::Find(DeviceKeyPath());
  return bytes ? ToMaterial(*bytes) : std::nullopt;
}

// On the disk before anything is sealed with it.
Material NewDeviceKey() {
  const Material material = Crypto::RandomBytes<32>();
  Files::Replace(DeviceKeyPath(), material);
  return material;
}

Material CurrentKey() {
  if (const auto key = PublisherKey()) return *key;
  if (const auto key = DeviceKey()) return *key;
  return NewDeviceKey();
}

// Leaves out the tag's own 32 bytes, so the result is the same before and after the tag is
// written.
Crypto::Digest ComputeTag(ByteView envelope, const Keys& keys) {
  return Crypto::HmacSha256(keys.tag, {envelope.first(kTagAt), envelope.subspan(kTextAt)});
}

std::optional<std::string> Open(ByteView envelope, const Keys& keys) {
  if (!Crypto::Equal(ComputeTag(envelope, keys), envelope.subspan(kTagAt, 32))) return std::nullopt;
  std::optional<Bytes> text =
      Crypto::Decrypt(envelope.subspan(kTextAt), keys.cipher, envelope.subspan(kVectorAt).first<16>());
  // Version 1 holds the text uncompressed. The limit keeps a small packed text from unpacking to
  // any size.
  if (text && envelope[kVersionAt] == kCurrentVersion) text = Gzip::Unpack(*text, SaveCrypto::kMaxText);
  if (!text) return std::nullopt;
  return std::string(AsText(*text));
}

}  // namespace

// The length is checked first. It also guarantees that the fixed offsets can be read.
bool SaveCrypto::IsEncrypted(ByteView bytes) {
  return bytes.size() >= kTextAt && std::memcmp(bytes.data(), kMagic, sizeof kMagic) == 0;
}

bool SaveCrypto::IsCurrentFormat(ByteView bytes) { return IsEncrypted(bytes) && bytes[kVersionAt] == kCurrentVersion; }

Bytes SaveCrypto::Encrypt(std::string_view json) {
  if (json.size() > kMaxText) throw SaveTooLong(Format("{0} bytes of text", json.size()));
  const Keys keys(CurrentKey());
  const auto vector = Crypto::RandomBytes<16>();
  const Bytes text = Crypto::Encrypt(Gzip::Pack(AsBytes(json)), keys.cipher, vector);

  Bytes envelope(kTextAt + text.size());
  std::ranges::copy(kMagic, envelope.begin());
  envelope[kVersionAt] = kCurrentVersion;
  std::ranges::copy(vector, envelope.begin() + kVectorAt);
  std::ranges::copy(text, envelope.begin() + kTextAt);
  // Must come last, as the tag covers the version, the vector and the encrypted text.
  std::ranges::copy(ComputeTag(envelope, keys), envelope.begin() + kTagAt);
  return envelope;
}

std::optional<SaveCrypto::Opened> SaveCrypto::TryDecrypt(ByteView bytes) {
  if (!IsEncrypted(bytes)) return std::nullopt;
  const uint8_t version = bytes[kVersionAt];
  if (version != kPlainVersion && version != kCurrentVersion) return std::nullopt;
  const bool current = version == kCurrentVersion;

  const std::optional<Material> publisher = PublisherKey();
  if (publisher)
    if (auto json = Open(bytes, Keys(*publisher))) return Opened{std::move(*json), current};
  // A save sealed before a publisher's key was set still opens with the device's key, but is
  // reported as not current.
  if (const auto device = DeviceKey())
    if (auto json = Open(bytes, Keys(*device))) return Opened{std::move(*json), current && !publisher};
  return std::nullopt;
}

bool SaveCrypto::HasPublisherKey() { return PublisherKey().has_value(); }

}  // namespace sixfold
