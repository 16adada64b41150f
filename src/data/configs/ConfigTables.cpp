#include "data/configs/ConfigTables.h"

#include <algorithm>
#include <set>

#include "data/ConfigManager.h"
#include "engine/core/Log.h"

namespace sixfold {
namespace {

constexpr std::string_view kFolder = "Assets/Configs/";

// Records stay for the whole run, also those that an override brought, and so do the names of their files.
template <class T> T* Keep(T record) {
  static auto* kept = new std::deque<T>;
  return &kept->emplace_back(std::move(record));
}
std::string_view KeepAddress(const std::string& address) {
  static auto* kept = new std::set<std::string>;
  return *kept->insert(address).first;
}

struct ClassName {
  std::string name;
  template <class Visit> void EachMember(Visit&& visit) { visit("class", name); }
};

bool IsOfClass(std::string_view record, const char* className) {
  ClassName found;
  ReadJson(record, found);
  return found.name == className;
}

std::vector<ConfigFile> FilesOf(std::string_view kind) {
  std::vector<ConfigFile> files;
  for (std::string& address : Assets::List(std::string(kFolder) + std::string(kind), ".json"))
    if (auto text = Assets::ReadText(address)) files.push_back({std::move(address), std::move(*text)});
  return files;
}

bool IsOfKind(const ConfigFile& file, std::string_view kind) {
  std::string_view below = file.address;
  if (!below.starts_with(kFolder)) return false;
  below.remove_prefix(kFolder.size());
  return below.substr(0, below.find('/')) == kind;
}

}  // namespace

template <class T> void ConfigTable<T>::Load(const std::vector<ConfigFile>& files) {
  list.clear(), byId.clear();
  for (const ConfigFile& file : files) try {
      std::vector<T*> read;
      JsonReader reader(file.text);
      const auto readOne = [&] {
        T record;
        if (className) {
          const std::string_view text = reader.ReadRaw();
          if (!IsOfClass(text, className)) return;
          JsonReader own(text);
          ReadValue(own, record);
          for (const std::string& problem : own.Problems()) reader.Problem(problem);
        } else {
          const size_t before = reader.Problems().size();
          ReadValue(reader, record);
          for (size_t i = before; i < reader.Problems().size(); ++i)
            Log::Error(Format("{0}: {1}: {2}", file.address, IdOf(record), reader.Problems()[i]));
        }
        record.file = KeepAddress(file.address);
        read.push_back(Keep(std::move(record)));
      };
      if (reader.Peek() == JsonReader::Kind::List) for (reader.BeginList(); reader.NextItem();) readOne();
      else readOne();
      reader.Finish();
      list.insert(list.end(), read.begin(), read.end());
    } catch (const JsonError& error) {
      Log::Error(Format("{0}: {1}", file.address, error.what()));
    }
  if (ids == ConfigIds::None) return;

  std::vector<std::string> repeated;
  for (const T* record : list) {
    const std::string_view key = IdOf(*record);
    if (ids == ConfigIds::Latest) {
      if (!key.empty()) byId[key] = record;
    } else if (const auto [at, added] = byId.emplace(key, record); !added) {
      repeated.push_back(Format("{0}: \"{1}\" is already in {2}", record->file, key, at->second->file));
    }
  }
  if (!repeated.empty()) throw ConfigError(Join(repeated, "\n"));
}

void ConfigTables::LoadAll() {
  Each([](auto& table) { table.Load(FilesOf(table.kind)); });
  SortSkins();
}

void ConfigTables::Replace(const std::vector<ConfigFile>& files) {
  Each([&](auto& table) {
    std::vector<ConfigFile> own;
    std::ranges::copy_if(files, std::back_inserter(own), [&](const ConfigFile& file) { return IsOfKind(file, table.kind); });
    if (!own.empty()) table.Load(own);
  });
  SortSkins();
}

void ConfigTables::SortSkins() {
  skinsOf.clear();
  for (const CharacterSkinConfig* skin : skins.list)
    if (!skin->characterId.empty() && !skin->skinId.empty()) skinsOf[skin->characterId].push_back(skin);
  for (auto& [character, own] : skinsOf)
    std::ranges::stable_sort(own, {}, [](const CharacterSkinConfig* skin) { return std::pair(skin->order, std::string_view(skin->skinId)); });
}

}  // namespace sixfold
