// The row of buff icons at each fighter.
#pragma once
#include <vector>

#include "engine/core/Node.h"

namespace sixfold {

class Buff;
class Character;

class BuffIconController : public Component {
 public:
  void RefreshBuffIcons(Character* target, const std::vector<Ref<Buff>>& buffs);
  void ClearBuffIcons(Character* target);
  void ClearAll();
};

}  // namespace sixfold
