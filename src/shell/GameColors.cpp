#include "shell/GameColors.h"

#include <cmath>

namespace sixfold {

Color GameColors::ForElement(ElementType element) {
  switch (element) {
    case ElementType::Fire: return ElementFire;
    case ElementType::Ice: return ElementIce;
    case ElementType::Wood: return ElementWood;
    case ElementType::Electric: return ElementElectric;
    case ElementType::Light: return ElementLight;
    case ElementType::Dark: return ElementDark;
    case ElementType::Reality: return ElementReality;
    default: return ElementNone;
  }
}

Color GameColors::ForSkillType(SkillType skillType) {
  switch (skillType) {
    case SkillType::Physical: return SkillTypePhysical;
    case SkillType::Magic: return SkillTypeMagic;
    case SkillType::Buff: return SkillTypeBuff;
    case SkillType::Debuff: return SkillTypeDebuff;
    case SkillType::Passive: return SkillTypePassive;
    default: return SkillTypeOther;
  }
}

Color GameColors::ForRarity(SoulGemRarity rarity) {
  switch (rarity) {
    case SoulGemRarity::Green: return RarityGreen;
    case SoulGemRarity::Blue: return RarityBlue;
    case SoulGemRarity::Purple: return RarityPurple;
    case SoulGemRarity::Gold: return RarityGold;
    case SoulGemRarity::Orange: return RarityOrange;
    case SoulGemRarity::Red: return RarityRed;
    default: return RarityWhite;
  }
}

std::string GameColors::ToHex(Color color) {
  std::string hex;
  for (const float part : {color.r, color.g, color.b}) {
    const int value = int(std::lround(std::clamp(part, 0.f, 1.f) * 255));
    (hex += "0123456789ABCDEF"[value >> 4]) += "0123456789ABCDEF"[value & 15];
  }
  return hex;
}

}  // namespace sixfold
