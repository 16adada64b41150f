/*
 * Offers a random choice of element, from the caller's pool or from a default one.
 */
#pragma once
#include <span>

#include "data/Enums.h"

namespace sixfold {

class RandomElementUtil {
 public:
  // None and Reality are left out of the default pool.
  static constexpr ElementType kElements[] = {ElementType::Fire,     ElementType::Ice,   ElementType::Wood,
                                              ElementType::Electric, ElementType::Light, ElementType::Dark};
  static ElementType Roll(std::span<const ElementType> pool = kElements);  // None for an empty pool
};

}  // namespace sixfold
