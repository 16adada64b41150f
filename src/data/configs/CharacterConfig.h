#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct SkillConfig;

// Aptitude: the base values from which a character's attributes grow.
struct CharacterAttributesConfig {
  int Strength = 0, Intelligence = 0, Constitution = 0, Tenacity = 0, Agility = 0, Luck = 0;
  int MaxSp = 100;
  int DamageBonus = 0, DamageReduction = 0;  // percent
  int InitialSp = 0;
  SIXFOLD_RECORD(Strength, Intelligence, Constitution, Tenacity, Agility, Luck, MaxSp, DamageBonus, DamageReduction,
                 InitialSp)

  int Get(AttributeKey primary) const;  // 0 for any other key
};

struct VariantTintOverride {
  ElementType element = {};
  float targetHue = 0, satBoost = 1, valBoost = 1;
  SIXFOLD_RECORD(element, targetHue, satBoost, valBoost)
};

// A character, enemy or boss.
struct CharacterConfig : Config {
  std::string characterId = "XXX";
  std::string characterName = "中文名";
  Race race = Race::Human;
  Gender gender = Gender::None;
  std::string spritePath = "Assets/Sprites/Character/Human_Monster/XXX.png";
  std::string headPath = "Assets/Sprites/Head/Human_Monster/Head_XXX.png";
  std::string lightPath;  // shown behind the character in fusion; empty: the portrait in flat white
  std::string videoPath;
  std::optional<CharacterAttributesConfig> initAttributes;
  std::string aiId = "Default";
  ElementType element = ElementType::None;
  bool isBoss = false;
  bool nightOnly = false;
  std::string transformSourceId;  // for a transformed form: the original character
  bool hiddenInCodexUntilUnlocked = false;
  int actionCount = 1;  // per turn
  int dropExp = 0, dropGold = 0;
  std::vector<ConfigRef<SkillConfig>> skills;
  ConfigRef<SkillConfig> assistSkill;
  AudioClipRef battleCrySound;
  int rankBaselineAptSum = 0;  // baseline for monster ranks; 0: the sum at acquisition
  float variantSrcHue = -1, variantHueTolerance = 0.1f, variantSatMin = 0.15f;  // for the art of element variants
  std::vector<VariantTintOverride> variantTintOverrides;
  SIXFOLD_CONFIG((characterId, CharacterId), (characterName, Name), (race, GetRace), (gender, GetGender),
                 (spritePath, SpritePath), (headPath, HeadPath), (lightPath, LightPath), (videoPath, VideoPath),
                 (initAttributes), (aiId, AiId), (element, GetElement), (isBoss, IsBoss), (nightOnly, NightOnly),
                 (transformSourceId, TransformSourceId), (hiddenInCodexUntilUnlocked, HiddenInCodexUntilUnlocked),
                 (actionCount), (dropExp, DropExp), (dropGold, DropGold), (skills), (assistSkill),
                 (battleCrySound, BattleCrySound), (rankBaselineAptSum, RankBaselineAptSum),
                 (variantSrcHue, VariantSrcHue), (variantHueTolerance, VariantHueTolerance),
                 (variantSatMin, VariantSatMin), (variantTintOverrides, VariantTintOverrides))

  const CharacterAttributesConfig* Aptitude() const { return initAttributes ? &*initAttributes : nullptr; }
  int ActionCount() const { return std::max(1, actionCount); }
  std::vector<std::string> SkillIds() const;
  std::string AssistSkillId() const;          // empty unless the skill is an assist skill
  std::vector<std::string> Problems() const;  // messages for the data check
};

}  // namespace sixfold
