#include "engine/platform/SecretStore.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/PerRun.h"
#include "engine/platform/Files.h"
#include "engine/platform/Keyring.h"
#include "engine/platform/Module.h"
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

// What this run knows of the keyring. Frames wait for it, so it is asked once, and no more after it gave no answer.
struct Known {
  bool silent = false;
  std::map<std::filesystem::path, std::string> values;  // by the file that would hold them
};

Known& ThisRun() {
  static PerRun<Known> known;
  return *known;
}

Keyring* Service() {
  static const auto open = reinterpret_cast<OpenKeyringFunction*>(FindInModule("keyring", "OpenKeyring"));
  static const std::unique_ptr<Keyring> keyring(open ? open(Log::Warning) : nullptr);
  return keyring.get();
}

Keyring::Entry EntryFor(const std::filesystem::path& file) {
  std::error_code error;
  return {std::filesystem::weakly_canonical(file.parent_path(), error), file.stem()};
}

std::string FindInKeyring(const std::filesystem::path& file) {
  Known& known = ThisRun();
  const auto found = known.values.find(file);
  if (found != known.values.end() || known.silent) return found == known.values.end() ? "" : found->second;
  const std::optional<std::string> value = Service() ? Service()->Find(EntryFor(file)) : std::nullopt;
  known.silent = !value;
  return value ? known.values[file] = *value : "";
}

bool KeepInKeyring(const std::filesystem::path& file, const std::string& value) {
  Known& known = ThisRun();
  known.values.erase(file);
  if (known.silent) return false;
  known.silent = !Service() || !Service()->Keep(EntryFor(file), value);
  if (!known.silent) known.values[file] = value;
  return !known.silent;
}

class StoredSecrets : public SecretStore {
 public:
  std::string Read(std::string_view name) override {
    std::string value;
    Try(name, [&](const auto& file) {
      const std::optional<Bytes> newer = Files::Find(file);
      value = newer ? AsText(*newer) : FindInKeyring(file);
    });
    return value;
  }

  // A file that is there counts more than the keyring, so it changes first and goes last.
  bool Write(std::string_view name, std::string_view value) override {
    return Try(name, [&](const auto& file) {
      const bool inFile = Files::Exists(file);
      if (inFile) Files::Replace(file, AsBytes(value));
      if (!inFile && !KeepInKeyring(file, std::string(value))) Files::Replace(file, AsBytes(value));
      if (inFile) HandOver(name);
    });
  }

  // An empty file stays behind when the keyring gives no answer, so that its entry doesn't come back.
  bool Remove(std::string_view name) override { return Write(name, {}); }

  void HandOver(std::string_view name) override {
    if (ThisRun().silent) return;
    Try(name, [](const auto& file) {
      if (const auto newer = Files::Find(file); newer && KeepInKeyring(file, AsText(*newer))) Files::Delete(file);
    });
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
  static StoredSecrets secrets;
  return secrets;
}

}  // namespace sixfold
