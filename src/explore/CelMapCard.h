#pragma once
#include "data/configs/ExploreMapData.h"
#include "shell/UIBase.h"

namespace sixfold {

// One tile of the way ahead, as a card.
class CelMapCard : public UIBase {
 public:
  void SetTile(const ExploreTileData* tileData, bool isFog);  // none: nothing there
};

}  // namespace sixfold
