#include "engine/platform/Preferences.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"

namespace sixfold {
namespace {

using Json = nlohmann::ordered_json;

struct Store {
  std::filesystem::path file;
  Json values = Json::object();
  bool changed = false;
};

void Load(Store& store) {
  try {
    const std::optional<Bytes> bytes = Files::Find(store.file);
    if (!bytes) return;
    Json values = Json::parse(*bytes);
    if (!values.is_object()) throw std::runtime_error("not an object");
    store.values = std::move(values);
  } catch (const std::exception& error) {
    Log::Error(std::string("偏好设置已损坏，重新开始: ") + error.what());
    try {
      Files::PutAside(store.file);
    } catch (const FileError& failure) {
      Log::Error(std::string("无法移开损坏的偏好设置: ") + failure.what());
    }
  }
}

// Follows the data folder, so that a test in a folder of its own starts without any.
Store& Loaded() {
  static Store store;
  const std::filesystem::path file = Paths::Data() / "preferences.json";
  if (store.file != file) {
    store = {file};
    Load(store);
  }
  return store;
}

const Json* Find(std::string_view key) {
  const Json& values = Loaded().values;
  const auto found = values.find(key);
  return found == values.end() ? nullptr : &*found;
}

void Set(std::string_view key, Json value) {
  Store& store = Loaded();
  Json& place = store.values[std::string(key)];
  if (place.type() == value.type() && place == value) return;
  place = std::move(value);
  store.changed = true;
}

}  // namespace

int Preferences::GetInt(std::string_view key, int otherwise) {
  const Json* value = Find(key);
  return value && value->is_number_integer() ? Saturate(value->get<int64_t>()) : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
  const Json* value = Find(key);
  return value && value->is_number_float() ? value->get<float>() : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
  const Json* value = Find(key);
  return value && value->is_string() ? value->get<std::string>() : std::string(otherwise);
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, std::isfinite(value) ? value : 0.0f); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
bool Preferences::Has(std::string_view key) { return Find(key) != nullptr; }

void Preferences::Delete(std::string_view key) {
  Store& store = Loaded();
  if (store.values.erase(std::string(key)) > 0) store.changed = true;
}

bool Preferences::Save() {
  Store& store = Loaded();
  if (!store.changed) return true;
  try {
    Files::Replace(store.file, AsBytes(store.values.dump(2, ' ', false, Json::error_handler_t::replace)));
    store.changed = false;
    return true;
  } catch (const FileError& error) {
    Log::Error(std::string("保存偏好设置失败: ") + error.what());
    return false;
  }
}

}  // namespace sixfold
