// The map from above, with the party in its middle.
#pragma once
#include "engine/core/World.h"

namespace sixfold {

class ExploreData;

class ExploreMinimap : public Component {
 public:
  void Render(ExploreData& data);
};

}  // namespace sixfold
