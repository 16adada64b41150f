// The victory panel: the experience bars one after another, then the loot. A tap skips the animations.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "battle/ExpSystem.h"
#include "data/LootEntry.h"
#include "engine/ui/Controls.h"
#include "explore/LevelSettleResult.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelExpBar;
class CelLoot;
class RewardWell;

class PnlWin : public UIBase {
 public:
  // The confirm button opens the level's result after a boss, and otherwise returns to the map.
  void Play(std::vector<MemberExpResult> expResults, std::optional<LevelSettleResult> settleResult, bool isBossWin,
            std::vector<LootEntry> battleLoot, std::function<Task<>()> onConfirm = nullptr);
  void OnBtnWinClick();
  void Describe(Fields& fields) override;

 private:
  Routine PlayRoutine(std::vector<MemberExpResult> expResults);
  Routine PlayExpCellSkippable(Ref<CelExpBar> cell);
  Routine ShowLevelUpBannerSkippable(std::string name, int oldLevel, int newLevel);
  bool HearsSkip();
  Task<> OpenResult();

  Ref<Node> rowContainer, lootRoot, lootHeading;
  Ref<RewardWell> rewards;
  Ref<Button> btnConfirm;
  float lootPopInterval = 0.08f;
  std::vector<Ref<CelExpBar>> cells;
  std::vector<Ref<CelLoot>> lootCells;
  bool isReady = false, hasConfirmed = false;
  bool isBossWin = false;
  std::optional<LevelSettleResult> settleResult;
  std::function<Task<>()> resultConfirmedCallback;
  bool skipAllRequested = false;
  bool suppressSkip = false;  // level-ups that ask the player something can't be skipped
};

}  // namespace sixfold
