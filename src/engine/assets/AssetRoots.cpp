/*
 * Works out where to look for assets, without checking that the folders exist.
 */
#include "engine/assets/AssetRoots.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace sixfold {

std::vector<std::string> FindAssetRoots() {
  // An empty variable counts as unset.
  if (const char* named = std::getenv("SIXFOLD_ASSETS"); named && *named) return {named};
  std::error_code error;
  const std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
  std::vector<std::string> roots;
  std::ifstream list(folder / "asset_roots.txt");
  for (std::string line; std::getline(list, line);) roots.push_back(line);
  // Reached if the list is missing or empty: a program in /usr/bin gets /usr/share/sixfold.
  if (roots.empty()) roots.push_back(folder.parent_path() / "share/sixfold");
  return roots;
}

}  // namespace sixfold
