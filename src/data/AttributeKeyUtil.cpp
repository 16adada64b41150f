/*
 * Turns text into attribute keys and keys into the names shown to the player.
 */
#include "data/AttributeKeyUtil.h"

namespace sixfold {

bool AttributeKeyUtil::TryParse(std::string_view raw, AttributeKey& key) {
  const auto parsed = ParseEnum<AttributeKey>(raw);
  // A failed parse still overwrites the key, with the enum's zero value, so the return value is
  // what tells success.
  key = parsed.value_or(AttributeKey{});
  return parsed.has_value();
}

std::string_view AttributeKeyUtil::GetName(AttributeKey key) {
  switch (key) {
    case AttributeKey::MaxHp:
      return "生命";
    case AttributeKey::Speed:
      return "速度";
    case AttributeKey::Defense:
      return "防御";
    case AttributeKey::Crit:
      return "暴击";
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
      // Keys without a display name, such as Hp or CritDamage, end up here.
      return ToName(key);
  }
}

}  // namespace sixfold
