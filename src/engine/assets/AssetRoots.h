// The two asset roots: the repository, and the folder of assets that the build generates.
#pragma once

namespace sixfold {

const char* SourceAssetRoot();  // holds "Assets/…"
const char* MadeAssetRoot();    // holds "Assets/…" too

}  // namespace sixfold
