#include "engine/platform/SecretStore.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"

namespace sixfold {
namespace {

bool IsName(std::string_view name) {
  const auto allowed = [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_' ||
           c == '.';
  };
  return !name.empty() && std::ranges::all_of(name, allowed);
}

// One file for each, "<name>.secret" in the data folder.
class SecretFiles : public SecretStore {
 public:
  std::string Read(std::string_view name) override {
    std::string value;
    Try(name, [&](const auto& path) { value = AsText(Files::Find(path).value_or(Bytes())); });
    return value;
  }
  bool Write(std::string_view name, std::string_view value) override {
    return Try(name, [&](const auto& path) { Files::Replace(path, AsBytes(value)); });
  }
  bool Remove(std::string_view name) override {
    return Try(name, [](const auto& path) { Files::Delete(path); });
  }

 private:
  template <class F>
  bool Try(std::string_view name, F step) {
    if (!IsName(name)) {
      Log::Error("凭据名称无效");
      return false;
    }
    try {
      step(Paths::Data() / (std::string(name) + ".secret"));
      return true;
    } catch (const FileError& error) {
      Log::Error(std::string("凭据存取失败: ") + error.what());
      return false;
    }
  }
};

}  // namespace

SecretStore& SecretStore::Real() {
  static SecretFiles files;
  return files;
}

}  // namespace sixfold
