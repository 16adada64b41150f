/*
 * Draws a window of the map with the party in the middle, and the explored share as a percentage.
 * Render makes sure the squares exist, then goes through the window row by row and lets ShowTile
 * colour, mark or hide each one. Squares are reused between calls, so ShowTile has to set the
 * marks on every path, or those of an earlier position would remain.
 */
#include "explore/screens/ExploreMinimap.h"

#include "engine/assets/Template.h"
#include "engine/core/Numbers.h"
#include "engine/ui/Layout.h"
#include "explore/ExploreData.h"
#include "explore/screens/CelMiniMap.h"

namespace sixfold {

void ExploreMinimap::Describe(Fields& fields) {
  fields("gridContainer", gridContainer)("ratioText", ratioText)("viewCols", viewCols)("viewRows", viewRows);
  fields("roadColor", roadColor)("enemyColor", enemyColor)("bossColor", bossColor)("rewardColor", rewardColor);
  fields("effectColor", effectColor)("obstacleColor", obstacleColor)("eventColor", eventColor);
  fields("altarColor", altarColor)("unexploredColor", unexploredColor);
}

// Squares are made once and only recoloured afterwards.
void ExploreMinimap::EnsureCells() {
  const size_t count = size_t(viewCols) * size_t(viewRows);
  if (cells.size() == count) return;
  // Empties the container completely, including children not held in `cells`, so that a square's
  // index matches its place in the grid.
  const Template* square = Assets::Load<Template>("Assets/Prefabs/Explore/CelMiniMap.prefab");
  while (Node* child = gridContainer->Child(0)) Destroy(child);
  cells.clear();
  gridContainer->Get<GridLayout>()->columns = viewCols;
  for (size_t i = 0; i < count; ++i) cells.push_back(Instantiate(square, gridContainer.Get())->Get<CelMiniMap>());
}

void ExploreMinimap::Render(ExploreData& data) {
  EnsureCells();
  const ExploreMapData& map = data.GetMap();
  const GridPos party = data.GetPlayerPos();
  for (int row = 0; row < viewRows; ++row) {
    for (int column = 0; column < viewCols; ++column) {
      const int x = party.x + column - viewCols / 2;
      // Map y grows upwards while rows count downwards. With 11 rows and the party at y = 10, row
      // 0 shows y = 15, row 5 the party's own and row 10 shows y = 5.
      const int y = party.y + viewRows - 1 - row - viewRows / 2;
      ShowTile(*cells[size_t(row * viewCols + column)], map.GetTileData(x, y), data.IsTileExplored(x, y));
    }
  }
  ratioText->SetText(Format("探索度：{0}%", RoundToInt(data.GetMinimapExploreRatio() * 100)));
}

void ExploreMinimap::ShowTile(CelMiniMap& cell, const ExploreTileData* tile, bool explored) const {
  using Overlay = CelMiniMap::CellOverlay;
  // Near the map's edge the window reaches past it; such squares are hidden rather than left out,
  // which would shift the others.
  if (!tile || tile->type == ExploreTileType::Empty) return cell.Hide();
  cell.SetColor(explored ? ColorOf(tile->type) : unexploredColor);
  // An obstacle keeps its cross even when triggered.
  const Overlay known = tile->type == ExploreTileType::Obstacle ? Overlay::Blocked
                        : tile->isTriggered                     ? Overlay::Triggered
                                                                : Overlay::None;
  // An unexplored tile gives away neither its type nor its state.
  cell.SetOverlay(explored ? known : Overlay::None);
}

Color ExploreMinimap::ColorOf(ExploreTileType type) const {
  switch (type) {
    case ExploreTileType::Road:
      return roadColor;
    case ExploreTileType::Enemy:
      return enemyColor;
    case ExploreTileType::Boss:
      return bossColor;
    case ExploreTileType::Reward:
      return rewardColor;
    case ExploreTileType::Effect:
      return effectColor;
    case ExploreTileType::Obstacle:
      return obstacleColor;
    case ExploreTileType::Event:
      return eventColor;
    case ExploreTileType::Altar:
      return altarColor;
    default:
      return unexploredColor;
  }
}

}  // namespace sixfold
