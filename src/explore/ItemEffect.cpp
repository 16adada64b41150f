#include "explore/ItemEffect.h"

#include <stdexcept>

#include "engine/core/Text.h"

namespace sixfold {

bool ItemEffect::CanApply(const ItemConfig&, const ItemEffectContext&) const { return false; }
const ItemEffect& ItemEffect::Of(ItemEffectType type) {
  throw std::invalid_argument(Format("无效的道具效果类型: {0}", int(type)));
}
int ItemEffect::ParseAmount(std::string_view, int, std::string_view) { return 0; }

}  // namespace sixfold
