// The loader of ConfigTable. It generates much code per kind, so it is instantiated in several source files.
#pragma once
#include <algorithm>

#include "data/configs/ConfigTables.h"

namespace sixfold {
namespace config {

std::string_view KeepAddress(const std::string& address);
// For a folder that two classes share: whether the record is {"class": className, …}. Reports a record of neither.
bool IsOfClass(std::string_view record, std::string_view className, const std::string& address,
               std::vector<std::string>& problems);
inline constexpr std::string_view kClassMemberProblem = "class: unknown member";  // no record declares it
void Report(std::string problem, std::vector<std::string>& problems);

}  // namespace config

// Storage for records. They are never freed, not even those of an override.
template <class T>
std::deque<T>& Kept() {
  static auto* kept = new std::deque<T>;
  return *kept;
}

template <class T>
void ConfigTable<T>::Load(const std::vector<ConfigFile>& files, std::vector<std::string>& problems) {
  list.clear(), byId.clear();
  for (const ConfigFile& file : files) {
    std::vector<T*> read;
    const auto readOne = [&](JsonReader& reader) {
      T& record = *read.emplace_back(&Kept<T>().emplace_back());
      const size_t before = reader.Problems().size();
      ReadValue(reader, record);
      for (size_t i = before; i < reader.Problems().size(); ++i)
        if (!className || reader.Problems()[i] != config::kClassMemberProblem)
          config::Report(Format("{0}: {1}: {2}", file.address, IdOf(record), reader.Problems()[i]), problems);
    };
    const auto readOwn = [&](JsonReader& reader) {
      if (!className) return readOne(reader);
      const std::string_view text = reader.ReadRaw();
      if (!config::IsOfClass(text, className, file.address, problems)) return;
      JsonReader own(text);
      own.strict = true;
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
      config::Report(Format("{0}: {1}", file.address, error.what()), problems);
      continue;
    }
    for (T* record : read) {
      record->file = config::KeepAddress(file.address);
      list.push_back(record);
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

}  // namespace sixfold
