#include "shell/GameColors.h"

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

}  // namespace sixfold
