// Finds the folders that hold "Assets/…". The program itself contains no path.
#pragma once
#include <string>
#include <vector>

namespace sixfold {

// The first of these that exists:
//   - the folder named by the environment variable SIXFOLD_ASSETS;
//   - in a build tree, the folders listed in "asset_roots.txt" beside the program: the sources and what the build made;
//   - in an installation, "../share/sixfold" from the program.
std::vector<std::string> FindAssetRoots();

}  // namespace sixfold
