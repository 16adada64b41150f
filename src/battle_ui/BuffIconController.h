// The row of buff icons at each fighter.
#pragma once
#include <vector>

#include "battle/buffs/Buff.h"
#include "shell/UIBase.h"

namespace sixfold {

class BuffIconController : public Component {
 public:
  void RefreshBuffIcons(Character* target, const std::vector<Ref<Buff>>& buffs);  // those that have an icon, in order
  void ClearBuffIcons(Character* target);
  void ClearAll();
};

class CelBuff : public UIBase {
 public:
  void SetData(const Sprite* icon, int stackCount);  // no number for 0
};

}  // namespace sixfold
