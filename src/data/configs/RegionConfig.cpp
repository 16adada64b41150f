#include "data/configs/RegionConfig.h"

#include <algorithm>

namespace sixfold {
namespace {

std::string_view LabelOf(AttributeKey key) {
  switch (key) {
    case AttributeKey::MaxHp:
      return "生命";
    case AttributeKey::Speed:
      return "速度";
    case AttributeKey::Defense:
      return "防御";
    case AttributeKey::Crit:
      return "暴击率";
    case AttributeKey::PhysicalAttack:
      return "物攻";
    case AttributeKey::MagicAttack:
      return "魔攻";
    case AttributeKey::Strength:
      return "力量";
    case AttributeKey::Intelligence:
      return "智力";
    case AttributeKey::Constitution:
      return "体质";
    case AttributeKey::Tenacity:
      return "韧性";
    case AttributeKey::Agility:
      return "敏捷";
    case AttributeKey::Luck:
      return "幸运";
    default:
      return ToName(key);
  }
}

bool Near(float a, float b) {
  const float magnitude = std::max(std::abs(a), std::abs(b));
  return std::abs(a - b) < std::max(1e-6f * magnitude, 8 * std::numeric_limits<float>::denorm_min());
}

}  // namespace

std::string RegionConfig::FormatPercent(float percent) {
  const float whole = std::nearbyint(percent);
  return Near(percent, whole) ? ToText(ToInt(whole)) : ToTextRounded(percent, 1);
}

std::string RegionConfig::BuildEnemyBonusBuffParam() const {
  std::vector<std::string> pieces;
  for (const auto& [attribute, percent] : enemyAttributeBonuses)
    pieces.push_back(Format("{0}:{1}", ToName(attribute), percent));
  return Join(pieces, ",");
}

std::string RegionConfig::EnemyBonusDisplayText() const {
  if (enemyAttributeBonuses.empty()) return "";
  const float first = enemyAttributeBonuses[0].percent;
  const auto alike = [&](AttributeKey key) {
    return std::ranges::any_of(enemyAttributeBonuses, [&](const RegionAttributeBonus& bonus) {
      return bonus.attribute == key && Near(bonus.percent, first);
    });
  };
  if (enemyAttributeBonuses.size() == 6 && std::ranges::all_of(kPrimaryKeys, alike))
    return "全属性+" + FormatPercent(first) + "%";

  std::vector<std::string> pieces;
  for (const auto& [attribute, percent] : enemyAttributeBonuses)
    pieces.push_back(Format("{0}+{1}%", LabelOf(attribute), FormatPercent(percent)));
  return Join(pieces, " ");
}

}  // namespace sixfold
