#include "data/configs/ConfigTables.h"

#include <algorithm>
#include <set>

#include "engine/core/Log.h"

namespace sixfold {
namespace {

constexpr std::string_view kFolder = "Assets/Configs/";

// Records stay for the whole run, also those that an override brought, and so do the names of their files.
template <class T>
const T* Keep(T record) {
  static auto* kept = new std::deque<T>;
  return &kept->emplace_back(std::move(record));
}
std::string_view KeepAddress(const std::string& address) {
  static auto* kept = new std::set<std::string>;
  return *kept->insert(address).first;
}

// {"class": "CodexConfig", …}: how files name the class of a record where a folder holds several.
struct ClassName {
  std::string name;
  template <class Visit>
  void EachMember(Visit&& visit) {
    visit("class", name);
  }
};

bool IsOfClass(std::string_view record, std::string_view className) {
  ClassName found;
  ReadJson(record, found);
  return found.name == className;
}

std::string_view KindOf(std::string_view address) {
  if (!address.starts_with(kFolder)) return {};
  address.remove_prefix(kFolder.size());
  return address.substr(0, address.find('/'));
}

void Report(std::string problem, std::vector<std::string>& problems) {
  Log::Error(problem);
  problems.push_back(std::move(problem));
}

}  // namespace

template <class T>
void ConfigTable<T>::Load(const std::vector<ConfigFile>& files, std::vector<std::string>& problems) {
  list.clear(), byId.clear();
  for (const ConfigFile& file : files) {
    std::vector<T> read;
    const auto readOne = [&](JsonReader& reader) {
      T& record = read.emplace_back();
      const size_t before = reader.Problems().size();
      ReadValue(reader, record);
      for (size_t i = before; i < reader.Problems().size(); ++i)
        Report(Format("{0}: {1}: {2}", file.address, IdOf(record), reader.Problems()[i]), problems);
    };
    const auto readOwn = [&](JsonReader& reader) {
      if (!className) return readOne(reader);
      const std::string_view text = reader.ReadRaw();
      if (!IsOfClass(text, className)) return;
      JsonReader own(text);
      readOne(own);
    };
    try {
      JsonReader reader(file.text);
      reader.strict = true;
      if (reader.Peek() == JsonReader::Kind::List)
        for (reader.BeginList(); reader.NextItem();) readOwn(reader);
      else
        readOwn(reader);
      reader.Finish();
    } catch (const JsonError& error) {
      Report(Format("{0}: {1}", file.address, error.what()), problems);
      continue;
    }
    for (T& record : read) {
      record.file = KeepAddress(file.address);
      list.push_back(Keep(std::move(record)));
    }
  }
  if (ids == ConfigIds::None) return;

  std::vector<std::string> repeated;
  for (const T* record : list) {
    const std::string_view key = IdOf(*record);
    if (ids == ConfigIds::Latest) {
      if (!key.empty()) byId[key] = record;
    } else if (const auto [at, added] = byId.emplace(key, record); !added) {
      repeated.push_back(Format("{0}: {1}: the id is already in {2}", record->file, key, at->second->file));
    }
  }
  if (repeated.empty()) return;
  problems.insert(problems.end(), repeated.begin(), repeated.end());
  throw ConfigError(Join(repeated, "\n"));
}

template <class FilesOf>
void ConfigTables::Load(FilesOf filesOf) {
  Each([&](auto& table) {
    if (const auto files = filesOf(table.kind)) table.Load(*files, problems);
  });

  skinsOf.clear();
  for (const CharacterSkinConfig* skin : skins.list)
    if (!skin->characterId.empty() && !skin->skinId.empty()) skinsOf[skin->characterId].push_back(skin);
  for (auto& [character, own] : skinsOf)
    std::ranges::stable_sort(own, {},
                             [](const auto* skin) { return std::pair(skin->order, std::string_view(skin->skinId)); });
}

void ConfigTables::LoadAll() {
  Load([](std::string_view kind) {
    std::vector<ConfigFile> files;
    for (const std::string& address : Assets::List(std::string(kFolder) + std::string(kind), ".json"))
      if (auto text = Assets::ReadText(address)) files.push_back({address, std::move(*text)});
    return std::optional(std::move(files));
  });
}

void ConfigTables::Replace(const std::vector<ConfigFile>& files) {
  problems.clear();
  Load([&](std::string_view kind) {
    std::vector<ConfigFile> own;
    std::ranges::copy_if(files, std::back_inserter(own),
                         [&](const ConfigFile& file) { return KindOf(file.address) == kind; });
    return own.empty() ? std::nullopt : std::optional(std::move(own));
  });
}

}  // namespace sixfold
