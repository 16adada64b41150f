/*
 * Holds the preferences as an ordered map of numbers and texts, loaded from a JSON file in the
 * data folder on first access. Getters and setters go through Loaded(), which also notices when
 * the data folder has changed. Setters touch only memory and mark the store as changed; Save()
 * writes the whole map if there is something to write, and SaveAgain() repeats a write that
 * failed. The store has no lock, so calls from several threads must not overlap.
 */
#include "engine/platform/Preferences.h"

#include <cmath>
#include <variant>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/OrderedMap.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"

namespace sixfold {
namespace {

using Value = std::variant<double, std::string>;

// "changed" means that memory is ahead of the file, "failed" that the last attempt to write it
// went wrong.
struct Store {
  std::filesystem::path file;
  OrderedMap<std::string, Value> values;
  bool changed = false, failed = false;
};

OrderedMap<std::string, Value> Parse(const std::string& text) {
  OrderedMap<std::string, Value> values;
  JsonReader reader(text);
  std::string key;
  for (reader.BeginObject(); reader.NextMember(key);) {
    if (reader.Peek() == JsonReader::Kind::Text)
      values.Set(key, reader.ReadText());
    else
      values.Set(key, reader.ReadDouble());
  }
  reader.Finish();
  // One problem rejects the whole text, so no half-read set of values gets into the store.
  if (!reader.Problems().empty()) throw JsonError(reader.Problems().front());
  return values;
}

std::string Write(const OrderedMap<std::string, Value>& values) {
  std::string text;
  JsonWriter writer(text, true);
  writer.BeginObject();
  for (const auto& [key, value] : values) {
    writer.Name(key);
    if (const double* number = std::get_if<double>(&value))
      writer.Double(*number);
    else
      writer.Text(std::get<std::string>(value));
  }
  writer.EndObject();
  return text;
}

// Without a file the store stays empty. After an error it stays empty too, because Parse() throws
// before the assignment, and the file is moved away so that the next Save() doesn't overwrite it.
void Load(Store& store) {
  try {
    if (const std::optional<Bytes> bytes = Files::Find(store.file)) store.values = Parse(AsText(*bytes));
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
    // Replaces the whole store, so unsaved changes and both flags of the previous folder are
    // dropped.
    store = {file};
    Load(store);
  }
  return store;
}

bool& ReadOnly() {
  static bool readOnly = false;
  return readOnly;
}

// Null for an absent key and for a value of the other type: after SetInt("a", 1), GetText("a")
// gives its default although Has("a") is true.
template <class T>
const T* Find(std::string_view key) {
  const Value* value = Loaded().values.Find(key);
  return value ? std::get_if<T>(value) : nullptr;
}

void Set(std::string_view key, Value value) {
  Store& store = Loaded();
  // Setting an equal value doesn't mark the store, which spares Save() a write.
  if (const Value* known = store.values.Find(key); known && *known == value) return;
  store.values.Set(std::string(key), std::move(value));
  store.changed = true;
}

}  // namespace

int Preferences::GetInt(std::string_view key, int otherwise) {
  const double* value = Find<double>(key);
  return value ? ToInt(*value) : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
  const double* value = Find<double>(key);
  return value ? float(*value) : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
  const std::string* value = Find<std::string>(key);
  return value ? *value : std::string(otherwise);
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, double(value)); }
// JSON has no notation for infinity or NaN, so these are kept as 0.
void Preferences::SetFloat(std::string_view key, float value) { Set(key, std::isfinite(value) ? double(value) : 0.0); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
bool Preferences::Has(std::string_view key) { return Loaded().values.Contains(key); }

void Preferences::Delete(std::string_view key) {
  Store& store = Loaded();
  if (store.values.Remove(key)) store.changed = true;
}

void Preferences::SetReadOnly(bool readOnly) { ReadOnly() = readOnly; }

bool Preferences::Save() {
  Store& store = Loaded();
  // Also true in read-only mode, where "changed" stays set and the changes can still be written
  // once the mode ends.
  if (!store.changed || ReadOnly()) return true;
  try {
    Files::Replace(store.file, AsBytes(Write(store.values)));
  } catch (const FileError& error) {
    Log::Error(std::string("保存偏好设置失败: ") + error.what());
    // "changed" stays set as well; otherwise the repeated Save() would return early without
    // writing.
    store.failed = true;
    return false;
  }
  store.changed = store.failed = false;
  return true;
}

void Preferences::SaveAgain() {
  if (Loaded().failed) Save();
}

}  // namespace sixfold
