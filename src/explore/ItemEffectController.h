#pragma once
#include <string>
#include <string_view>

#include "engine/core/Geometry.h"

namespace sixfold {

// Shows an item's effect on the interface.
class ItemEffectController {
 public:
  static void Play(Vec2 worldPosition, std::string_view effectName);  // nothing for a blank name
  static std::string NormalizePath(std::string_view pathOrName);  // "Healing" → "Assets/Prefabs/Effect/Healing.prefab"
};

}  // namespace sixfold
