// The party's slots form two rows: the front fights and the back assists.
#pragma once
#include "explore/ExploreData.h"

namespace sixfold {

inline bool IsFront(int slot) { return slot < ExploreData::FrontCount; }
inline bool IsCrossRow(int a, int b) { return IsFront(a) != IsFront(b); }

}  // namespace sixfold
