#include "engine/platform/DeviceId.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"

namespace sixfold {
namespace {

constexpr size_t kLength = 32;

bool IsId(std::string_view text) {
  return text.size() == kLength && text.find_first_not_of("0123456789abcdef") == std::string_view::npos;
}

std::string FindOrDraw(const std::filesystem::path& file) {
  std::string id = Crypto::Hex(Crypto::RandomBytes<kLength / 2>());
  try {
    if (const std::optional<Bytes> kept = Files::Find(file)) {
      if (const std::string text = AsText(*kept); IsId(text)) return text;
      Log::Warning("设备标识已损坏，重新生成");
      Files::PutAside(file);
    }
    Files::Replace(file, AsBytes(id));
  } catch (const FileError& error) {  // this run goes on with an id of its own
    Log::Error(std::string("设备标识存取失败: ") + error.what());
  }
  return id;
}

class StoredId : public DeviceId {
 public:
  std::string Read() override {
    const std::filesystem::path file = Paths::Data() / "device-id";
    if (file != file_) {
      id_ = FindOrDraw(file);
      file_ = file;
    }
    return id_;
  }

 private:
  std::filesystem::path file_;
  std::string id_;
};

}  // namespace

DeviceId& DeviceId::Real() {
  static StoredId id;
  return id;
}

}  // namespace sixfold
