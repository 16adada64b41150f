/*
 * Picks a formation by the number of enemies or for a boss, copies its places onto the spots,
 * sorts the spots for drawing and then fits each enemy's sprite to its size limit. The enemies are
 * children of their spots, so Arrange moves them by moving the spots.
 */
#include "battle/EnemyStage.h"

#include <algorithm>

#include "battle/Enemy.h"
#include "engine/ui/SpriteRenderer.h"

namespace sixfold {

void EnemyStage::Describe(Fields& fields) {
  fields("court", court)("pair", pair)("trio", trio)("crowd", crowd)("bossSize", bossSize);
  fields("maxBossScale", maxBossScale)("maxSize", maxSize);
}

void EnemyStage::Arrange(const std::vector<Ref<Node>>& spots, const CharacterList& enemies) const {
  const auto boss = std::ranges::find_if(enemies, [](const auto& enemy) { return enemy->AsEnemy()->HasBossLook(); });
  const bool hasBoss = boss != enemies.end();
  const Ref<Node> byCount[] = {court, court, pair, trio, crowd};
  // None or one enemy gets court, two get pair, three trio, and four or more crowd: a count of 6
  // is limited to index 4.
  const Ref<Node>& formation = hasBoss ? court : byCount[std::min(enemies.size(), std::size(byCount) - 1)];

  // The boss takes the middle, and so does the third of three.
  std::vector<Ref<Node>> placed = spots;
  const Character* middle = hasBoss ? boss->Get() : enemies.size() == 3 ? enemies[2].Get() : nullptr;
  for (Ref<Node>& spot : placed)
    if (middle && middle->GetNode().Parent() == spot.Get()) std::swap(spot, placed.back());

  size_t next = 0;
  for (const Node* place : formation->Children()) {
    if (next == placed.size()) break;
    placed[next]->SetLocalPosition(place->LocalPosition());
    placed[next++]->SetScale(place->Scale());
  }

  // Who stands nearer is drawn later.
  std::ranges::stable_sort(placed, std::greater(), [](const Ref<Node>& spot) { return spot->LocalPosition().y; });
  for (const Ref<Node>& spot : placed) spot->MoveToLast();
  // Has to come after the formation's scales are set, since Fit multiplies the spot's scale.
  for (const Ref<Character>& enemy : enemies) Fit(*enemy->AsEnemy());
}

// A catch animates the enemy's own scale, so for all but a boss it is the spot that shrinks.
void EnemyStage::Fit(Enemy& enemy) const {
  const SpriteRenderer* sprite = enemy.GetSpriteRenderer();
  if (!sprite || !sprite->GetSprite()) return;
  if (enemy.HasBossLook()) {
    const Vec2 size = sprite->Bounds().Size();
    // A boss of 6 by 5 units gets the least of 1.5, 1.8 and 1.6, so 1.5; one of 3 by 3 stops at
    // 1.6.
    enemy.GetNode().SetScale(std::min({bossSize.x / size.x, bossSize.y / size.y, maxBossScale}));
  } else {
    Node* spot = enemy.GetNode().Parent();
    const Vec2 size = sprite->LocalBounds().Size();
    // A drawing 17.2 wide and 9.5 high halves the spot's scale. The limit of 1 keeps small
    // drawings from growing.
    spot->SetScale(spot->Scale() * std::min({maxSize.x / size.x, maxSize.y / size.y, 1.f}));
  }
}

}  // namespace sixfold
