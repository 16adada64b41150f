/*
 * Flattens up to three JSON files into one map from dotted keys to lists of texts. Load() applies
 * them in order of rising precedence, so a later file replaces the keys it names and leaves the
 * rest. The map is built on first access and shared by all the accessors; Set() changes it in
 * memory only, until Reload() builds it anew. It has no lock, so Set() and Reload() must not
 * overlap with other calls.
 */
#include "engine/platform/Settings.h"

#include <cstdlib>
#include <map>

#include "engine/assets/Assets.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"

namespace sixfold {
namespace {

using Values = std::map<std::string, std::vector<std::string>, std::less<>>;

// Numbers and booleans are taken as raw text, so a port written as 443 becomes "443"; anything
// else is read as text.
std::string ReadValue(JsonReader& reader) {
  const JsonReader::Kind kind = reader.Peek();
  const bool written = kind == JsonReader::Kind::Number || kind == JsonReader::Kind::Bool;
  return written ? std::string(reader.ReadRaw()) : reader.ReadText();
}

// Members of members become "outer.inner"; a single value is a list of one.
void ReadMembers(JsonReader& reader, const std::string& path, Values& values) {
  // For {"cloud": {"host": "a"}} the outer call passes "cloud." down as the path, and the inner
  // one stores "cloud.host" with the list {"a"}.
  std::string name;
  for (reader.BeginObject(); reader.NextMember(name);) {
    const std::string key = path + name;
    if (reader.Peek() == JsonReader::Kind::Object) {
      ReadMembers(reader, key + ".", values);
      continue;
    }
    std::vector<std::string> texts;
    if (reader.Peek() == JsonReader::Kind::List)
      for (reader.BeginList(); reader.NextItem();) texts.push_back(ReadValue(reader));
    else
      texts.push_back(ReadValue(reader));
    // A list is replaced as a whole: {"c"} over {"a", "b"} leaves {"c"}.
    values.insert_or_assign(key, std::move(texts));
  }
}

// A damaged file changes nothing.
void Add(const std::string& name, std::string_view text, Values& values) {
  try {
    JsonReader reader(text);
    // Members are stored as they are read, so a copy takes them; it replaces the original only
    // after the whole text has proved sound.
    Values read = values;
    ReadMembers(reader, "", read);
    reader.Finish();
    if (!reader.Problems().empty()) throw JsonError(reader.Problems().front());
    values = std::move(read);
  } catch (const JsonError& error) {
    Log::Error("设置文件有误 " + name + ": " + error.what());
  }
}

void AddFile(const std::filesystem::path& file, bool required, Values& values) {
  try {
    if (const std::optional<Bytes> bytes = Files::Find(file))
      Add(file.string(), AsText(*bytes), values);
    else if (required)
      Log::Error("找不到设置文件 " + file.string());
  } catch (const FileError& error) {
    Log::Error(std::string("无法读取设置文件: ") + error.what());
  }
}

Values Load() {
  Values values;
  const std::string address = "Assets/Settings/game.json";
  if (const std::optional<std::string> text = Assets::ReadText(address))
    Add(address, *text, values);
  else
    Log::Error("找不到设置文件 " + address);
  AddFile(Paths::Data() / "settings.json", false, values);
  // An empty variable counts as unset. A file named here must exist, or an error is logged, while
  // the one in the data folder may be absent.
  if (const char* named = std::getenv("SIXFOLD_SETTINGS"); named && *named) AddFile(named, true, values);
  return values;
}

Values& Loaded() {
  static Values values = Load();
  return values;
}

}  // namespace

std::string Settings::Text(std::string_view key) {
  // Through Texts(), so an absent key warns here too; of a longer list only the first text is
  // returned.
  const std::vector<std::string> texts = Texts(key);
  return texts.empty() ? "" : texts.front();
}

std::vector<std::string> Settings::Texts(std::string_view key) {
  const auto found = Loaded().find(key);
  if (found != Loaded().end()) return found->second;
  Log::Warning("没有这项设置: " + std::string(key));
  return {};
}

void Settings::Set(std::string_view key, std::string_view value) { Set(key, std::vector{std::string(value)}); }

void Settings::Set(std::string_view key, const std::vector<std::string>& values) {
  Loaded().insert_or_assign(std::string(key), values);
}

void Settings::Reload() { Loaded() = Load(); }

}  // namespace sixfold
