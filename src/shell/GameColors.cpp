/*
 * Turns elements, skill types and rarities into colours through tables indexed by the
 * enumeration's value, with a fallback colour for values that have no entry.
 */
#include "shell/GameColors.h"

namespace sixfold {
namespace {

// Tables in the order of the enumerations.
template <class E, size_t N>
Color Pick(const Color (&colors)[N], E value, Color other) {
  // A negative value becomes a huge size_t, so this one comparison covers both ends. The rarity
  // table has seven entries, so value 7 gives RarityWhite.
  return size_t(value) < N ? colors[size_t(value)] : other;
}

}  // namespace

Color GameColors::ForElement(ElementType element) {
  static constexpr Color kColors[] = {ElementNone,     ElementFire,  ElementIce,  ElementWood,
                                      ElementElectric, ElementLight, ElementDark, ElementReality};
  return Pick(kColors, element, ElementNone);
}

Color GameColors::ForSkillType(SkillType skillType) {
  static constexpr Color kColors[] = {SkillTypePhysical, SkillTypeMagic, SkillTypeBuff, SkillTypeDebuff,
                                      SkillTypePassive};
  return Pick(kColors, skillType, SkillTypeOther);
}

Color GameColors::ForRarity(SoulGemRarity rarity) {
  static constexpr Color kColors[] = {RarityWhite, RarityGreen,  RarityBlue, RarityPurple,
                                      RarityGold,  RarityOrange, RarityRed};
  return Pick(kColors, rarity, RarityWhite);
}

}  // namespace sixfold
