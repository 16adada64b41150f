/*
 * Fills the config tables from JSON texts, which come either from the asset folders or from a
 * given list of files. Both ways go through the private Load, which asks a callback for the files
 * of each kind and then rebuilds the skin lists from the skins table.
 */
#include "data/configs/ConfigTables.h"

#include <algorithm>

namespace sixfold {
namespace {

constexpr std::string_view kFolder = "Assets/Configs/";

// Gives the folder below kFolder: "Assets/Configs/SkillConfigs/Test.json" yields "SkillConfigs",
// and an address elsewhere yields an empty view.
std::string_view KindOf(std::string_view address) {
  if (!address.starts_with(kFolder)) return {};
  address.remove_prefix(kFolder.size());
  return address.substr(0, address.find('/'));
}

}  // namespace

template <class FilesOf>
void ConfigTables::Load(FilesOf filesOf) {
  Each([&](auto& table) {
    // With nullopt a table keeps its records, whereas an empty list of files would clear it.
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
