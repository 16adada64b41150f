/*
 * Sizes the reward list's node to its number of rows, up to a limit; an empty list still gets one
 * row's height.
 */
#include "battle_ui/RewardWell.h"

#include <algorithm>

#include "shell/ui/EmptySlots.h"

namespace sixfold {

constexpr float kRim = 20;

void RewardWell::Describe(Fields& fields) { fields("content", content, "ScrollGrid/Content")("maxRows", maxRows); }

void RewardWell::FitTo(size_t rewardCount) {
  const GridLayout& grid = *content->Get<GridLayout>();
  // Rounds up: with 4 columns, 9 rewards give (9 + 3) / 4 = 3 rows.
  const int rows = std::max(1, (int(rewardCount) + grid.columns - 1) / grid.columns);
  const float shown = rows > maxRows ? float(maxRows) + 0.4f : float(rows);  // a cut row shows that there is more
  const float height = shown * (grid.cellSize.y + grid.spacing.y) - grid.spacing.y + 2 * kRim;
  GetNode().SetSize({GetNode().Size().x, height});
  content->Get<EmptySlots>()->SetEnabled(rewardCount > 0);
}

}  // namespace sixfold
