// The effects of items. ItemUsage checks and applies them.
#pragma once
#include <memory>
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

class CharacterData;
class PlayerData;
struct ItemConfig;

struct ItemEffectContext {
  std::shared_ptr<CharacterData> Target;  // the chosen party member, or null
  PlayerData* Player = nullptr;
};

class ItemEffect {
 public:
  virtual ~ItemEffect() = default;
  virtual int Apply(const ItemConfig& config, const ItemEffectContext& context) const = 0;  // returns the amount gained
  virtual bool CanApply(const ItemConfig& config, const ItemEffectContext& context) const;
  // Throws for an unknown type.
  static const ItemEffect& Of(ItemEffectType type);
  // "30%" of the maximum, or an amount; 0 with a warning when it is neither.
  static int ParseAmount(std::string_view param, int maximum, std::string_view what);
};

}  // namespace sixfold
