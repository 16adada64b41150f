// The game's named colours.
#pragma once
#include <string>

#include "data/Enums.h"
#include "engine/core/Geometry.h"

namespace sixfold {

// Holds the palette as compile-time constants, and picks from it by element, skill type or rarity.
// The constants can be used directly, while the For... lookups go through tables in the source
// file, so a new enumerator needs both a constant here and a table entry there. Until it has one,
// its lookup returns the group's fallback colour.
class GameColors {
 public:
  static constexpr Color Crit = Color::FromHex(0xCB0202);  // critical hits
  static constexpr Color Sp = Color::FromHex(0xFFE564);
  static constexpr Color Heal = Color::FromHex(0x2AFF49);
  static constexpr Color Lack = Color::FromHex(0xFF4646);  // prices that the player cannot pay

  // Also the fallback for element values beyond the table.
  static constexpr Color ElementNone = Color::FromHex(0xFFFFFF);
  static constexpr Color ElementFire = Color::FromHex(0xFF8943);
  static constexpr Color ElementIce = Color::FromHex(0x83DFFF);
  static constexpr Color ElementWood = Color::FromHex(0x97FF95);
  static constexpr Color ElementElectric = Color::FromHex(0xFA73FF);
  // Dark stands before Light here, but the table in ForElement has Light first. The table's order
  // decides the lookup, not this one.
  static constexpr Color ElementDark = Color::FromHex(0x673DFF);
  static constexpr Color ElementLight = Color::FromHex(0xFEFFC3);
  static constexpr Color ElementReality = Color::FromHex(0xD8D8D8);

  static constexpr Color SkillTypePhysical = Color::FromHex(0x8FB8E8);
  static constexpr Color SkillTypeMagic = Color::FromHex(0xC08CF0);
  static constexpr Color SkillTypeBuff = Color::FromHex(0x6FE07B);
  static constexpr Color SkillTypeDebuff = Color::FromHex(0xFF7B6B);
  static constexpr Color SkillTypePassive = Color::FromHex(0xF5CE55);
  // Not in the table: ForSkillType returns it for values past the fifth entry.
  static constexpr Color SkillTypeOther = Color::FromHex(0xA8B2C8);

  // Also what ForRarity returns for a value outside its seven entries.
  static constexpr Color RarityWhite = Color::FromHex(0xFFFFFF);
  static constexpr Color RarityGreen = Color::FromHex(0x4CFF4C);
  static constexpr Color RarityBlue = Color::FromHex(0x4C9CFF);
  static constexpr Color RarityPurple = Color::FromHex(0xC44CFF);
  static constexpr Color RarityGold = Color::FromHex(0xFFD700);
  static constexpr Color RarityOrange = Color::FromHex(0xFF8C1A);
  static constexpr Color RarityRed = Color::FromHex(0xFF2E2E);

  static Color ForElement(ElementType element);
  static Color ForSkillType(SkillType skillType);
  static Color ForRarity(SoulGemRarity rarity);
  static constexpr Color FromHex(int rgb) { return Color::FromHex(uint32_t(rgb)); }
  static std::string ToHex(Color color);  // "FF8943", for rich texts
};

}  // namespace sixfold
