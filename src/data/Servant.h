// A character that the player owns.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"
#include "data/Limits.h"
#include "engine/core/OrderedMap.h"

namespace sixfold {

inline constexpr int kGemPresets = 3;

// The affix of a soul gem that a monster has devoured.
struct DevouredGem {
  int Slot = 0;
  SoulGemAffixType Type = {};
  float Value = 0;
  SoulGemRarity Rarity = {};
  ElementType Element = {};
  int Star = 0;
  bool operator==(const DevouredGem&) const = default;
};

class Servant {
 public:
  static constexpr const auto& PrimaryKeys = kPrimaryKeys;

  // Race, aptitude and skills come from the character's configuration, and stay empty if it has none.
  static std::shared_ptr<Servant> Create(std::string characterId, int level);
  static std::shared_ptr<Servant> CreateWithUid(std::string uid, std::string characterId, int level, int exp);

  const std::string& UID() const { return uid; }
  const std::string& CharacterId() const { return characterId; }
  int Level() const { return level; }
  int Exp() const { return exp; }
  bool Dead() const { return dead; }
  bool Starred() const { return starred; }
  Race GetRace() const { return race; }
  int StoredRank() const { return rank; }
  int InitialAptSum() const { return initialAptSum; }
  const std::vector<std::string>& SkillIds() const { return skillIds; }

  int Rank() const;                 // as the rank rules report it
  std::string DisplayName() const;  // "Name+3" with a rank
  int GetAptitude(AttributeKey key) const { return aptitude.Get(key); }
  int GetEffectiveAptitude(AttributeKey key, bool suppress) const;  // as battles use it

  void SetAptitude(AttributeKey key, int value);
  void SetRank(int value);
  void SetInitialAptSum(int value);  // ignores values of 0 or less
  void SetSkills(std::vector<std::string> skills) { skillIds = std::move(skills); }
  void SetLevelAndExp(int newLevel, int newExp) { level = newLevel, exp = newExp; }
  void SetDead(bool value) { dead = value; }
  void SetStarred(bool value) { starred = value; }

  // Devoured gems, by slot 0 to 5. A filled slot can be overwritten but never emptied.
  std::optional<DevouredGem> GetDevoured(int slot) const;
  void SetDevoured(int slot, const DevouredGem& gem);
  std::vector<DevouredGem> GetAllDevoured() const;
  int DevouredCount() const;

  // Three presets of soul gems. An empty string means no name or no gem.
  const std::string& GetPresetName(int presetIndex) const;
  void SetPresetName(int presetIndex, std::string name);
  const std::string& GetPresetSlotUid(int presetIndex, int slot) const;
  void SetPresetSlotUid(int presetIndex, int slot, std::string gemUid);

  std::string uid, characterId;
  int level = 0, exp = 0;
  bool dead = false;     // fallen, and in the tomb until revived
  bool starred = false;  // the player's favourite
  Race race = Race::Human;
  int rank = 0;
  int initialAptSum = 0;  // the sum of its aptitudes at creation
  OrderedMap<AttributeKey, int> aptitude;
  std::vector<std::string> skillIds;
  std::array<std::optional<DevouredGem>, kSoulGemSlots> devouredSlots;
  std::array<std::string, kGemPresets> gemPresetNames;
  std::array<std::array<std::string, kSoulGemSlots>, kGemPresets> gemPresetUids;

 private:
  void InitFromConfig();
};

}  // namespace sixfold
