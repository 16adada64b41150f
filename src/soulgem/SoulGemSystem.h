// Soul gems: where they come from, how they grow, who wears them, and what they give.
//
//   SoulGemSystem.cpp             drops, affix pools, affixes of old saves
//   SoulGemSystem_texts.cpp       display texts
//   SoulGemSystem_levels.cpp      feeding and sub-affixes
//   SoulGemSystem_equipment.cpp   wearing, presets, cleanup
//   SoulGemSystem_attributes.cpp  attributes and set bonuses
#pragma once
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"
#include "data/Limits.h"
#include "data/SoulGem.h"
#include "engine/core/OrderedMap.h"

namespace sixfold {

class CharacterAttributes;
class CommittedRng;
class Servant;

// Shared, because panels still read gems that a rule has just consumed.
using SoulGemPtr = std::shared_ptr<SoulGem>;
using SoulGemList = std::vector<SoulGemPtr>;

struct SoulGemFeedResult {
  bool Success = false;
  std::string FailReason;
  int GainedExp = 0;
  int WastedExp = 0;  // left over at the level cap
  int OldLevel = 0, NewLevel = 0;
  std::vector<SoulGemSubAffix> UnlockedSubs;
};

struct SoulGemFeedPreview {
  int NewLevel = 0, NewExp = 0;
  int TotalGain = 0, WastedExp = 0;
  int UnlockCount = 0;
};

class SoulGemSystem {
 public:
  static constexpr int kLevelsPerStar = 5;  // each such step also gives a sub-affix
  static constexpr float kMainGrowthPerLevel = 0.2f;
  static constexpr float kSet4ElementBonus = 20;

  // --- Texts
  static std::string GetElementDisplayName(ElementType element);  // "火"
  static std::string GetRarityDisplayName(SoulGemRarity rarity);  // "史诗"
  static std::string GetSlotName(int slot);                       // "3号位" for slot 2
  static std::string GetAffixName(SoulGemAffixType type);         // "生命"
  static bool IsPercentAffix(SoulGemAffixType type);
  static std::string FormatAffixValue(SoulGemAffixType type, float value);  // "+9.6%"
  static std::string FormatAffix(SoulGemAffixType type, float value);       // "暴击伤害+9.6%"
  static std::string GetShortDesc(const SoulGem* gem);                      // "火·3号位 3★ 韧性"

  // --- New gems. Nobody owns them yet; a drop may be null.
  static SoulGemPtr RollBattleDrop(int enemyLevel, ElementType element, bool isBoss, bool isNight, bool forceDrop);
  static SoulGemPtr RollGuaranteedDrop(int enemyLevel, ElementType element, bool maxStar);
  static int RollStarCap(int enemyLevel);
  static int GetMaxStarCap(int enemyLevel);
  static SoulGemPtr CreateWithStar(int starCap, ElementType element, CommittedRng* rng);  // null: the common RNG
  static SoulGemPtr CreateForFuse(int starCap, ElementType element, CommittedRng& rng);

  // --- Affixes
  static std::vector<SoulGemAffixType> GetMainPool(int slot, ElementType element);
  static std::vector<SoulGemAffixType> GetSubPool(int slot, ElementType element);
  static SoulGemSubAffix RollSubAffix(const SoulGem& gem, CommittedRng& rng);
  static SoulGemAffixType ElementToAffix(ElementType element);
  static bool TryGetElement(SoulGemAffixType type, ElementType& element);
  // For saves from before the kinds and ranges of affixes changed.
  static SoulGemAffixType MigrateLegacyMainAffix(SoulGemAffixType type);
  static SoulGemSubAffix MigrateLegacySubAffix(SoulGemSubAffix sub);

  // --- What the player has put work into. Whatever picks gems by itself takes the others first, and whatever destroys
  // such a gem asks first, naming it. The gems of presets need no such care: they are locked.
  static bool IsUpgraded(const SoulGem& gem) { return gem.InvestedExp > 0; }
  static std::string NameUpgraded(const SoulGemList& gems);  // "火·3号位 3★ 韧性 Lv.12 等2颗"; empty without any

  // --- Levels. An error is a message for the player, empty when there is none.
  static int GetLevelCap(const SoulGem* gem) { return gem ? gem->StarCap * kLevelsPerStar : 0; }
  static bool IsAtLevelCap(const SoulGem& gem) { return gem.Level >= GetLevelCap(&gem); }
  static int GetExpToLevel(int level);  // from the level below
  static int GetFeedExp(const SoulGem* fodder);
  static std::string GetFeedError(const SoulGem* target, const SoulGem* fodder);
  static SoulGemFeedResult Feed(SoulGem* target, const SoulGem* fodder);  // the caller checks that the fodder is owned
  static SoulGemFeedPreview SimulateFeed(const SoulGem* target, const SoulGemList& fodders);
  static float GetMainAffixValue(const SoulGem* gem);

  // --- Wearing. False: nothing changed.
  static bool Equip(SoulGem* gem, std::string servantUid);
  static bool Unequip(SoulGem* gem);
  static void RefreshOwner(std::string_view servantUid);

  // --- Presets. Their gems would count as spare while another preset is worn, so saving and writing one locks them.
  struct PresetOutcome {
    int Applied = 0;
    int Skipped = 0;  // entries whose gem is gone
    bool operator==(const PresetOutcome&) const = default;
  };
  static bool SavePreset(Servant* servant, int presetIndex);  // true: some of its gems were not locked yet
  static PresetOutcome ApplyPreset(const Servant* servant, int presetIndex);
  static bool IsPresetActive(const Servant* servant, int presetIndex);
  static bool IsPresetEmpty(const Servant* servant, int presetIndex);
  static bool WritePreset(Servant* servant, int presetIndex, std::span<const std::string> uids, std::string name);
  static std::vector<std::string> GetPresetForeignOwners(const Servant* servant, int presetIndex);
  static std::string GetWearerName(const SoulGem& gem);  // empty when there is none

  // --- Cleanup
  static bool CanCleanup(const SoulGem* gem);
  static int CleanupGems(const SoulGemList& gems);  // how many were destroyed

  // --- Attributes. Worn gems use ModifierSource::Crystal; devoured affixes pass their own source.
  static void ApplyToAttributes(CharacterAttributes* attributes, std::string_view servantUid);
  static void ApplyAffix(CharacterAttributes& attributes, SoulGemAffixType type, float value, const Servant* servant,
                         ModifierSource source = ModifierSource::Crystal);
  static void AddAptitudePercent(CharacterAttributes& attributes, const Servant* servant, AttributeKey key,
                                 float percent, ModifierSource source = ModifierSource::Crystal);
  static OrderedMap<ElementType, int> GetEquippedSetCounts(std::string_view servantUid);
  static OrderedMap<ElementType, int> CountElements(const SoulGemList& gems);  // in order of first appearance
  static std::vector<std::pair<ElementType, int>> RankElements(const SoulGemList& gems);  // the most frequent first
  static void ApplySetBonuses(CharacterAttributes& attributes, const SoulGemList& worn);
  static bool TryGetSet2Effect(ElementType element, SoulGemAffixType& type, float& value);
};

}  // namespace sixfold
