/*
 * Turns a region's enemy bonuses into two texts, one for the bonus buff to parse and one for the
 * player to read. The first keeps enum names and unrounded percentages, the second uses labels and
 * rounded ones. An empty bonus list gives an empty text in both.
 */
#include "data/configs/RegionConfig.h"

#include <algorithm>

#include "data/AttributeKeyUtil.h"

namespace sixfold {
namespace {

std::string_view LabelOf(AttributeKey key) {
  return key == AttributeKey::Crit ? "暴击率" : AttributeKeyUtil::GetName(key);
}

// The tolerance grows with the values, and its tiny lower bound lets two zeros count as equal
// under "<".
bool Near(float a, float b) {
  const float magnitude = std::max(std::abs(a), std::abs(b));
  return std::abs(a - b) < std::max(1e-6f * magnitude, 8 * std::numeric_limits<float>::denorm_min());
}

}  // namespace

// 15 gives "15" and 12.34 gives "12.3".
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
  // Exactly six entries are required, since an extra bonus would vanish from the short text.
  if (enemyAttributeBonuses.size() == 6 && std::ranges::all_of(kPrimaryKeys, alike))
    return "全属性+" + FormatPercent(first) + "%";

  std::vector<std::string> pieces;
  for (const auto& [attribute, percent] : enemyAttributeBonuses)
    pieces.push_back(Format("{0}+{1}%", LabelOf(attribute), FormatPercent(percent)));
  return Join(pieces, " ");
}

}  // namespace sixfold
