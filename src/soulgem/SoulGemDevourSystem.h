// Monsters devour soul gems and keep one affix of each.
//
// It takes two steps. RollDevour destroys the gem and saves before the player sees the choices, so that reloading
// cannot roll again; CommitDevour stores the chosen affix. Quitting in between loses the gem.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

class CharacterAttributes;
class CommittedRng;
class Servant;
class SoulGem;

struct DevourChoice {
  SoulGemAffixType Type = {};
  float Value = 0;
  SoulGemRarity Rarity = {};
  bool operator==(const DevourChoice&) const = default;
};

struct DevourRollResult {
  int Slot = 0;  // this, the element and the star cap are the devoured gem's
  ElementType Element = {};
  int Star = 0;
  std::vector<DevourChoice> Choices;
};

class SoulGemDevourSystem {
 public:
  static constexpr int kChoiceCount = 3;

  static int GetMaxStar(const Servant* servant);                                  // 0 unless it is a monster
  static std::string GetDevourError(const Servant* servant, const SoulGem* gem);  // empty: it may
  static std::optional<DevourRollResult> RollDevour(const Servant* servant, const SoulGem* gem);
  static void CommitDevour(Servant* servant, const DevourRollResult& roll, int choiceIndex);  // negative: given up

  static std::vector<DevourChoice> RollChoices(ElementType element, int star, CommittedRng& rng);
  static SoulGemRarity RollRarity(int star, CommittedRng& rng);
  static float GetBaseValue(SoulGemAffixType type);  // for one star, of the lowest rarity
  static bool IsAptitudePercent(SoulGemAffixType type);

  static void ApplyToAttributes(CharacterAttributes* attributes, std::string_view servantUid);
  static void ApplyDevourAffix(CharacterAttributes& attributes, const Servant* servant, SoulGemAffixType type,
                               float value);
};

}  // namespace sixfold
