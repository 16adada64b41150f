/*
 * Picks an element by random index, once an empty pool has been ruled out.
 */
#include "battle/RandomElementUtil.h"

#include "engine/platform/Random.h"

namespace sixfold {

ElementType RandomElementUtil::Roll(std::span<const ElementType> pool) {
  return pool.empty() ? ElementType::None : pool[size_t(Random::Range(0, int(pool.size())))];
}

}  // namespace sixfold
