// Assets: pictures, sounds, videos, templates and texts, by address.
//
// An address is a path from the repository's root with its extension: "Assets/Sprites/UI/Icon_RedDot.png". Loads finish
// at once, and what was loaded stays for the whole run, so plain pointers to assets may be kept anywhere.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Object.h"

namespace sixfold {

struct Asset : Permanent {
  std::string address;
  virtual ~Asset() = default;
  // The file's name without folder and extension.
  std::string_view Name() const;
};

struct TextAsset : Asset {
  std::string text;
};

class Assets {
 public:
  // Creates an asset from a file; null if the file is not of that type. Sprite, AudioClip, VideoClip, Template and
  // TextAsset specialise it in their own .cpp files.
  template <class T>
  static std::unique_ptr<T> Make(const std::string& address, const std::string& path);

  // Returns the asset. On failure it logs "加载资源失败：" with the address and returns null; failures are not cached.
  // An address that was loaded as another type also returns null.
  template <class T>
  static const T* Load(const std::string& address) {
    if (const Asset* known = Known(address)) return dynamic_cast<const T*>(known);
    const std::string path = Path(address);
    std::unique_ptr<T> made = path.empty() ? nullptr : Make<T>(address, path);
    if (!made) return Missing(address), nullptr;
    const T* asset = made.get();
    Keep(address, std::move(made));
    return asset;
  }

  static bool Exists(const std::string& address) { return !Path(address).empty(); }
  // The file's path in one of the asset roots, or "" if it doesn't exist. For a ".png" address it is that of the packed
  // picture, where there is one: the installed game has no other.
  static std::string Path(const std::string& address);
  static void AddRoot(std::string folder);  // adds a folder that contains "Assets/…"; for tests
  static std::optional<std::string> ReadText(const std::string& address);
  // The addresses of all files below a folder ("Assets/Configs/ItemConfigs"), in the order of their names.
  static std::vector<std::string> List(const std::string& folder, std::string_view extension = "");
  // The addresses that have this label in "Assets/labels.json".
  static std::vector<std::string> Labelled(const std::string& label);

 private:
  static const Asset* Known(const std::string& address);
  static void Keep(const std::string& address, std::unique_ptr<Asset> asset);
  static void Missing(const std::string& address);
};

// A reference to an asset in data. It holds the address and loads on first use. An empty address is null.
template <class T>
class AssetRef {
 public:
  AssetRef() = default;
  AssetRef(std::string address) : address_(std::move(address)) {}
  AssetRef(const char* address) : address_(address) {}
  explicit AssetRef(const T* asset) : asset_(asset) {
    if (asset) address_ = asset->address;
  }
  const std::string& Address() const { return address_; }
  const T* Get() const {
    if (!asset_ && !address_.empty()) asset_ = Assets::Load<T>(address_);
    return asset_;
  }
  explicit operator bool() const { return Get() != nullptr; }
  const T* operator->() const { return Get(); }
  bool operator==(const AssetRef& other) const { return address_ == other.address_; }
  void ReadValue(JsonReader& from) { address_ = from.ReadText(), asset_ = nullptr; }
  void WriteValue(JsonWriter& to) const { to.Text(address_); }

 private:
  std::string address_;
  mutable const T* asset_ = nullptr;
};

struct Sprite;
struct AudioClip;
struct VideoClip;
using SpriteRef = AssetRef<Sprite>;
using AudioClipRef = AssetRef<AudioClip>;
using VideoClipRef = AssetRef<VideoClip>;

}  // namespace sixfold
