// The health bar over each enemy.
#pragma once
#include "engine/core/Node.h"

namespace sixfold {

class Character;

class EnemyHpBarController : public Component {
 public:
  void ShowHpBar(Character* target);
  void HideHpBar(Character* target);
  void ClearAll();
};

}  // namespace sixfold
