/*
 * Finds files by address below the asset roots and keeps what was loaded. Load, in the header,
 * asks Known first, then Path, Make and Keep. Path checks the address's form and the hidden set
 * before it tries the roots in order, and Exists and ReadText go through it as well. List searches
 * all roots itself. The loaded assets, the roots and the hidden addresses are shared by the whole
 * program.
 */
#include "engine/assets/Assets.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <unordered_map>

#include "engine/assets/AssetRoots.h"
#include "engine/assets/MissingAsset.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "engine/draw/Bitmap.h"

namespace sixfold {
namespace {

std::unordered_map<std::string, std::unique_ptr<Asset>>& Loaded() {
  // Never deleted, so asset pointers stay valid even while static objects are destroyed at exit.
  static auto* loaded = new std::unordered_map<std::string, std::unique_ptr<Asset>>;
  return *loaded;
}

std::vector<std::string>& Roots() {
  // Searched for once, on first use; a later change of the environment has no effect.
  static auto* roots = new std::vector<std::string>(FindAssetRoots());
  return *roots;
}

std::set<std::string>& Hidden() {
  static auto* hidden = new std::set<std::string>;
  return *hidden;
}

// An address stays below its root, whatever a file says.
bool Inside(const std::string& address) {
  // Refuses two dots anywhere, so a name such as "a..b.png" fails too.
  return address.starts_with("Assets/") && address.find("..") == address.npos && address.find('\\') == address.npos;
}

std::optional<std::string> ReadFile(const std::string& path) {
  // Opens at the end, so that tellg gives the size.
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return {};
  // A failed tellg gives -1, which would turn into a huge size.
  std::string text(size_t(std::max<std::streamoff>(file.tellg(), 0)), 0);
  // A short read also fails, so the result is the whole file or nothing.
  return file.seekg(0).read(text.data(), std::ssize(text)) ? std::optional(std::move(text)) : std::nullopt;
}

}  // namespace

// Hides the address for this object's lifetime. Known and Path both look at the set, so even an
// asset loaded earlier can't be found meanwhile.
MissingAsset::MissingAsset(std::string address) : address_(std::move(address)) { Hidden().insert(address_); }
MissingAsset::~MissingAsset() { Hidden().erase(address_); }

std::string_view Asset::Name() const {
  std::string_view name = address;
  // Without a slash rfind gives npos, and npos + 1 is 0, so nothing is removed.
  // "Assets/Sprites/UI/Icon_RedDot.png" becomes "Icon_RedDot". The view points into `address`.
  name.remove_prefix(name.rfind('/') + 1);
  return name.substr(0, name.rfind('.'));
}

const Asset* Assets::Known(const std::string& address) {
  const auto found = Loaded().find(address);
  return found == Loaded().end() || Hidden().contains(address) ? nullptr : found->second.get();
}

void Assets::Keep(const std::string& address, std::unique_ptr<Asset> asset) {
  asset->address = address;
  Loaded()[address] = std::move(asset);
}

void Assets::Missing(const std::string& address) { Log::Error("加载资源失败：" + address); }

void Assets::AddRoot(std::string folder) { Roots().push_back(std::move(folder)); }

std::string Assets::Path(const std::string& address) {
  if (!Inside(address) || Hidden().contains(address)) return {};
  std::vector names{address};
  // The packed name goes first and wins within a root. An earlier root still beats a later one,
  // even with a plain picture.
  if (address.ends_with(".png")) names.insert(names.begin(), address.substr(0, address.rfind('.')) += kPackedExtension);
  for (const std::string& root : Roots())
    for (const std::string& name : names) {
      const std::string path = root + "/" + name;
      std::error_code error;
      if (std::filesystem::is_regular_file(path, error)) return path;
    }
  return {};
}

std::optional<std::string> Assets::ReadText(const std::string& address) {
  const std::string path = Path(address);
  return path.empty() ? std::nullopt : ReadFile(path);
}

std::vector<std::string> Assets::List(const std::string& folder, std::string_view extension) {
  std::set<std::string> found;
  // The added slash lets "Assets" itself pass, as Inside wants "Assets/".
  if (!Inside(folder + "/")) return {};
  for (const std::string& root : Roots()) {
    std::error_code error;
    // The error code replaces exceptions: a root without this folder just ends the loop.
    for (std::filesystem::recursive_directory_iterator at(root + "/" + folder, error), end; !error && at != end;
         at.increment(error))
      if (at->is_regular_file(error) && at->path().native().ends_with(extension))
        found.insert(at->path().native().substr(root.size() + 1));
  }
  // The set has sorted the addresses and merged those found in several roots.
  return {found.begin(), found.end()};
}

std::vector<std::string> Assets::Labelled(const std::string& label) {
  OrderedMap<std::string, std::vector<std::string>> labels;
  // Parses the file again at each call.
  if (const auto text = ReadText("Assets/labels.json")) ReadJson(*text, labels);
  return labels.Get(label);
}

template <>
std::unique_ptr<TextAsset> Assets::Make<TextAsset>(const std::string&, const std::string& path) {
  auto text = ReadFile(path);
  // Null makes Load log the failure and cache nothing.
  if (!text) return nullptr;
  auto asset = std::make_unique<TextAsset>();
  asset->text = std::move(*text);
  return asset;
}

}  // namespace sixfold
