// The map from above, with the party in its middle.
#pragma once
#include <vector>

#include "data/Enums.h"
#include "engine/core/World.h"

namespace sixfold {

class CelMiniMap;
class ExploreData;
class Text;
struct ExploreTileData;

class ExploreMinimap : public Component {
 public:
  void Render(ExploreData& data);
  void Describe(Fields& fields) override;

 private:
  void EnsureCells();
  void ShowTile(CelMiniMap& cell, const ExploreTileData* tile, bool explored) const;
  Color ColorOf(ExploreTileType type) const;

  Ref<Node> gridContainer;
  Ref<Text> ratioText;
  int viewCols = 11, viewRows = 11;
  Color roadColor, enemyColor{1, 0, 0, 1}, bossColor{0.6f, 0.2f, 0.85f, 1}, rewardColor{1, 0.83f, 0.2f, 1};
  Color effectColor{0.225f, 0.8f, 0.97f, 1}, obstacleColor{0.5f, 0.5f, 0.5f, 1}, eventColor{0.3f, 0.78f, 0.35f, 1};
  Color altarColor{0.62f, 0.45f, 0.85f, 1}, unexploredColor{0.2f, 0.45f, 0.95f, 1};
  std::vector<Ref<CelMiniMap>> cells;  // row by row, the upper left one first
};

}  // namespace sixfold
