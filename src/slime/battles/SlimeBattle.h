// What the slimes' battles share: they are fought on a map of their own, without blessings.
#pragma once
#include "battle/BattleKind.h"

namespace sixfold {

class SlimeBattle : public BattleKind {
 public:
  SlimeBattle();
  bool IsSlimeAdventure() const override { return true; }
  bool HasBlessings() const override { return false; }
  const RegionConfig* StageRegion() const override;
  void PromoteBoss(Enemy* enemy, int index) override;
  bool LeadsBackToMap() const override { return !isFinalBoss; }

 protected:
  const bool isFinalBoss;
};

}  // namespace sixfold
