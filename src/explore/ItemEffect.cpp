/*
 * Decides whether an item may be used and carries out what it does, with one stateless class for
 * each effect type. ItemEffect::Of turns the type from the item's record into a shared instance.
 * The caller asks CanApply first and calls Apply only if it agrees, because Apply dereferences the
 * target without a check of its own. Amounts come from the record's text parameter through
 * ParseAmount, and Apply returns what was gained.
 */
#include "explore/ItemEffect.h"

#include <stdexcept>

#include "battle/SpUtil.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/configs/ItemConfig.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "explore/ExploreData.h"

namespace sixfold {
namespace {

// A parameter that is not a number, is 0 or is negative leads here too.
constexpr int kTorchSteps = 15;  // of a torch whose record does not say

bool IsTargetAlive(const ItemEffectContext& context) { return context.Target && !context.Target->IsDead(); }

class HealHp : public ItemEffect {
 public:
  bool CanApply(const ItemConfig& config, const ItemEffectContext& context) const override {
    return ItemEffect::CanApply(config, context) && IsTargetAlive(context);
  }
  // The gain is measured as the difference in HP, so whatever limit SetHp applies shows in the
  // result. With 180 of 200 HP and "30%" the amount is 60; if HP stops at 200, the method returns
  // 20. AddSaturated keeps a huge amount from overflowing the sum.
  int Apply(const ItemConfig& config, const ItemEffectContext& context) const override {
    CharacterAttributes& now = context.Target->battleAttributes;
    const int amount = ParseAmount(config.EffectParam(), now.MaxHp(), "回血"), before = now.Hp();
    if (amount <= 0) return 0;
    now.SetHp(AddSaturated(before, amount));
    return now.Hp() - before;
  }
};

// The fallen rise; the living are healed.
class Revive : public HealHp {
 public:
  // Skips the test for life that HealHp makes, and insists on a target whatever the record says,
  // since the inherited Apply needs one. A member at 0 of 200 HP with "50%" rises to 100.
  bool CanApply(const ItemConfig&, const ItemEffectContext& context) const override {
    return context.Target != nullptr;
  }
};

class RestoreSp : public ItemEffect {
 public:
  bool CanApply(const ItemConfig& config, const ItemEffectContext& context) const override {
    return ItemEffect::CanApply(config, context) && IsTargetAlive(context);
  }
  int Apply(const ItemConfig& config, const ItemEffectContext& context) const override {
    CharacterData* target = context.Target.get();
    return SpUtil::GainSp(target, ParseAmount(config.EffectParam(), target->battleAttributes.MaxSp(), "回能"));
  }
};

class Torch : public ItemEffect {
 public:
  // Refusing by day matters because ItemUsage consumes the item once this returns true.
  bool CanApply(const ItemConfig& config, const ItemEffectContext& context) const override {
    return ItemEffect::CanApply(config, context) && DataManager::GetExploreData().IsNightLevel();
  }
  int Apply(const ItemConfig& config, const ItemEffectContext&) const override {
    const int written = ParseInt(config.EffectParam()).value_or(0), steps = written > 0 ? written : kTorchSteps;
    DataManager::GetExploreData().LightTorch(steps);
    return steps;
  }
};

class RevealMap : public ItemEffect {
 public:
  bool CanApply(const ItemConfig& config, const ItemEffectContext& context) const override {
    return ItemEffect::CanApply(config, context) && DataManager::GetExploreData().GetExploreRatio() < 1;
  }
  // There is no amount to report; the 0 does not mean failure.
  int Apply(const ItemConfig&, const ItemEffectContext&) const override {
    DataManager::GetExploreData().MarkAllExplored();
    return 0;
  }
};

}  // namespace

// The common condition: a missing target is a hindrance only if the record requires one.
// Subclasses add theirs to it, except Revive, which replaces it.
bool ItemEffect::CanApply(const ItemConfig& config, const ItemEffectContext& context) const {
  return !config.RequireTarget() || context.Target;
}

// The instances are built once, on the first call, and live until the program ends, so the
// reference may be kept.
const ItemEffect& ItemEffect::Of(ItemEffectType type) {
  static const HealHp healHp;
  static const Revive revive;
  static const RestoreSp restoreSp;
  static const Torch torch;
  static const RevealMap revealMap;
  switch (type) {
    case ItemEffectType::HealHp:
      return healHp;
    case ItemEffectType::Revive:
      return revive;
    case ItemEffectType::RestoreSp:
      return restoreSp;
    case ItemEffectType::Torch:
      return torch;
    case ItemEffectType::RevealMap:
      return revealMap;
  }
  throw std::invalid_argument(Format("无效的道具效果类型: {0}", int(type)));
}

// Blank text gives 0 without a warning, as an item may have no amount. A negative number is passed
// on, so callers have to cope with it.
int ItemEffect::ParseAmount(std::string_view param, int maximum, std::string_view what) {
  param = Trim(param);
  if (param.empty()) return 0;
  const bool isShare = param.ends_with('%');
  const std::optional<int> number = ParseInt(isShare ? param.substr(0, param.size() - 1) : param);
  if (!number) {
    Log::Warning(Format(isShare ? "无法解析{0}百分比参数: {1}" : "无法解析{0}参数: {1}", what, param));
    return 0;
  }
  // 30% of 250 is 7500 / 100 = 75. The product is formed in 64 bits, because a large maximum times
  // the percentage could overflow an int.
  return isShare ? RoundToInt(float(int64_t(maximum) * *number) / 100) : *number;
}

}  // namespace sixfold
