// Where assets lie: the repository's own and those made from drawings by the build.
#pragma once

namespace sixfold {

const char* SourceAssetRoot();  // holds "Assets/…"
const char* MadeAssetRoot();    // holds "Assets/…" too

}  // namespace sixfold
