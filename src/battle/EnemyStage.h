// Arranges the enemies' spots for the group that comes, so that few enemies fill the field as well as many.
#pragma once
#include <vector>

#include "battle/CharacterList.h"
#include "engine/core/Node.h"

namespace sixfold {

class Enemy;

// A formation is a node with one child for each spot, which gives its position and scale. The last is the middle.
class EnemyStage : public Component {
 public:
  // Each enemy stands at its spot already. The free spots get places too, for those that are summoned later.
  void Arrange(const std::vector<Ref<Node>>& spots, const CharacterList& enemies) const;
  void Describe(Fields& fields) override;

 private:
  void Fit(Enemy& enemy) const;

  Ref<Node> court;  // around a boss or a lone enemy
  Ref<Node> pair, trio, crowd;
  Vec2 bossSize{9, 9};  // world units that a boss fills, however small its drawing
  float maxBossScale = 1.6f;
  Vec2 maxSize{8.6f, 9.5f};  // of the others' drawings; larger ones are shrunk
};

}  // namespace sixfold
