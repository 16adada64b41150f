// The rules of the slime adventure's runs. The bodies:
//   SlimeAdventureSystem.cpp          a run from its start to its end, and the enhancements
//   SlimeAdventureSystem_map.cpp      the generated map and its enemies
//   SlimeAdventureSystem_growth.cpp   aptitude, battle data, experience and level-up cards
//   SlimeAdventureSystem_skills.cpp   absorbing and the skill vault
//   SlimeAdventureSystem_tiles.cpp    chests, springs, points and the final boss
//   SlimeAdventureSystem_events.cpp   the eight map events
// What only these files use is in SlimeRunRules.h or local to one of them.
//
// Slime states are stored by value, so the operations that wait for the player take ids and work on the current run.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "battle/ExpSystem.h"
#include "data/CommittedRng.h"
#include "data/LootEntry.h"
#include "data/SlimeAdventureData.h"
#include "engine/core/Flow.h"
#include "engine/core/PerRun.h"
#include "explore/ExploreData.h"

namespace sixfold {

class Character;
class RandomSource;

SIXFOLD_ENUM(SlimeEventType, RandomTeleport, MemberLevelUp, MemberLevelDown, PartyDamage, FreeSkillLearn,
             MysteryMerchant, Gamble, PoisonedSpring)

// One card of a level-up.
struct LevelUpChoice {
  AttributeKey Key = AttributeKey::Strength;
  SoulGemRarity Rarity = SoulGemRarity::White;
  int Value = 0;
};

struct SlimeExpGainResult {
  std::string CharacterId;
  int StartLevel = 0, EndLevel = 0, StartExp = 0, GainedExp = 0;
  bool IsMaxLevel = false;
  std::vector<ExpLevelStep> Steps;
  std::vector<std::vector<LevelUpChoice>> PendingChoices;  // the cards of each level gained
  std::vector<int> PendingChoiceLevels;                    // the level that each of them reached
};

struct SkillLearnResult {
  bool NewSkillLearned = false;
  bool AutoEquipped = false;  // it also went into a free skill slot
  std::string SkillId;
};

struct SlimeEventOutcome {
  std::string Text;
  std::string LearnedSkillId;  // shown as a reward after the text
};

struct ChestResult {
  SoulGemRarity Tier = SoulGemRarity::White;
  LootEntry Reward;
};

class SlimeAdventureSystem {
 public:
  using Ids = std::vector<std::string>;
  using Party = ExploreData::Party;
  static constexpr int kMaxEnhanceLevel = 10;

  static const Ids& AllSlimeIds();
  static bool IsSlime(std::string_view characterId);
  static std::string NameOf(std::string_view characterId);  // the id when there is no configuration

  // --- A run
  static Ids FirstRunFrontIds() { return {"GreenSlime", "RedSlime", "BlueSlime"}; }
  static Ids FirstRunBackIds() { return {"LightSlime", "Slime", "PurpleSlime"}; }
  static void StartNewRunAndEnter();
  static void EnterRunSession(const SlimeRunState& run, bool freshMap);
  static bool HasResumableRun();
  static bool ShouldResumeDirectly();
  static void ResumeRunAndEnter();
  static void ReturnToAdventureMap();
  static Task<> FinishRunInteractive(bool won);    // asks what the slimes keep, then goes to the town
  static void EndRunAndReturnToTown(bool commit);  // does not switch the scene
  static void SetReopenPanelPending() { *reopenPanelPending = true; }
  static bool ConsumeReopenPanel() { return std::exchange(*reopenPanelPending, false); }

  // --- Between the run's record and the live party
  static SlimeRunState* LiveRun();     // the run that is being played; null in the town, a trial or the showdown
  static void SyncRunFromLiveState();  // before every save
  static void HoldSave(bool hold);     // nothing is written meanwhile: a save would lose the cards yet to be picked
  static void SyncRunFormationFromSlots(SlimeRunState& run, const Party& slots);
  static void SyncTeamStatesFromSlots(SlimeRunState& run, const Party& slots);  // HP, SP and the formation
  static void RebuildTeamSlots(const SlimeRunState& run, Party& slots);         // replaces the slots' objects
  static void RebuildLiveParty();  // the same for the run that is being played, if there is one

  // --- Enhancements
  static int GetEnhanceUpgradeCost(int currentLevel);
  static bool TryUpgradeEnhance(SlimeEnhanceType type);

  // --- The map
  static ExploreMapData GenerateMap();

  // --- Aptitude and battle data
  static int GetBaseAptitude(std::string_view characterId, AttributeKey key);
  static int GetTotalAptitude(const SlimeState& state, AttributeKey key);
  static int GetAptitudeBaselineSum(std::string_view characterId);
  static int GetAptitudeSum(const SlimeState& state);
  static int GetCertifiedRank(const SlimeState& state);
  static std::string AttributeName(AttributeKey key);
  static Ids BuildBattleSkillIds(const SlimeState& state);  // SP skills, then the slots
  // Its uid is the slime's id unless another is given. Null for an unknown character.
  static std::shared_ptr<CharacterData> BuildCharacterData(const SlimeState& state, std::string_view uidOverride = {});
  static std::optional<Party> BuildFormationTeamSnapshot();  // of the committed slimes; none without a formation

  // --- Experience and level-up cards
  static float ExpMultiplierAt(int enhanceLevel);
  // Raises the levels and rolls the cards; their bonuses come when the player picks.
  static std::vector<SlimeExpGainResult> ApplyExpToTeam(SlimeRunState& run, const std::vector<EnemyExpDrop>& drops);
  static float GetRarityChanceAtLeast(SoulGemRarity from, int rareLevel);
  static void RefreshStateAfterLevelUp(SlimeState& state);  // a living slime gets full HP
  // For a member of the current run. The caller asks for the save.
  static Task<> ShowLevelUpChoiceAndApply(std::string characterId, int displayLevel,
                                          std::vector<LevelUpChoice> choices);

  // --- Absorbing and the skill vault
  static int CalcAbsorbRate(const CharacterData& target, const CharacterData* absorber);  // percent
  static SkillLearnResult TryLearnSkillFromAbsorb(std::string_view targetCharacterId, std::string_view absorbingSlimeId,
                                                  SlimeRunState* run);
  static std::optional<LootEntry> BuildSkillLootEntry(std::string_view skillId, std::string_view learnedByFreeNote,
                                                      std::string_view absorbedFromId, const SlimeRunState* run);
  static void EnsureDefaultVaultSkills();
  static Ids LearnableSkillsOf(std::string_view characterId);  // neither SP nor assist skills

  // --- Chests, springs, points and the final boss
  static ChestResult OpenChest(int row);
  static std::string ApplySpring(SlimeRunState* run, const Party& slots, ExploreEffectType effect);  // its text
  static int CalcBattlePoints(const std::vector<EnemyExpDrop>& drops);
  static int AwardClearPoints();
  static void PromoteFinalBoss(Character* boss);

  // --- Map events
  static CommittedRng GetEventRng();
  static SlimeEventType RollEventType(CommittedRng rng);  // also rolls the merchant's price
  static Task<SlimeEventOutcome> PlayAndSaveEvent(SlimeEventType type, CommittedRng rng);  // in the live run
  static bool IsPositiveEvent(SlimeEventType type);
  static bool IsNegativeEvent(SlimeEventType type);

 private:
  static SlimeAdventureData& Data();
  static Task<bool> AskWhetherToCommit(bool won);  // warns of what either answer would lose
  // A line for each slime that is weaker if the run's results replace those of before, or else if they don't.
  static std::string DescribeLosses(bool commit);

  static inline PerRun<bool> reopenPanelPending;
};

}  // namespace sixfold
