#include "battle_ui/PnlWin.h"

namespace sixfold {

void PnlWin::Play(std::vector<MemberExpResult>, std::optional<LevelSettleResult>, bool, std::vector<LootEntry>,
                  std::function<Task<>()>) {}

}  // namespace sixfold
