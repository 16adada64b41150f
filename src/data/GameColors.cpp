/*
 * Maps element, skill type and rarity values to the named colours of GameColors, and turns a
 * colour into hex digits. Each lookup passes its own table and fallback to Pick, so reordering an
 * enumeration means reordering its table here too.
 */
#include "data/GameColors.h"

#include <cmath>

namespace sixfold {
namespace {

// Tables in the order of the enumerations.
template <class E, size_t N>
Color Pick(const Color (&colors)[N], E value, Color other) {
  // A negative value becomes a huge size_t, so this one comparison catches both ends of the range.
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

std::string GameColors::ToHex(Color color) {
  std::string hex;
  for (const float part : {color.r, color.g, color.b}) {
    // Without the clamp, a part above 1 would index past the sixteen digits. For example, 137/255
    // gives 137, which is written as "89".
    const int value = int(std::lround(std::clamp(part, 0.f, 1.f) * 255));
    (hex += "0123456789ABCDEF"[value >> 4]) += "0123456789ABCDEF"[value & 15];
  }
  return hex;
}

}  // namespace sixfold
