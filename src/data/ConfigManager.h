// The one access point to the game's static data: UI, characters, skills, items, levels and so on.
//
// Everything is loaded once, when the manager wakes or on the first lookup, and stays for the whole run. Records are
// read-only. For an unknown id, `Get…` throws or returns null, as noted below. `Find…` returns null silently, for
// callers that expect missing records.
#pragma once
#include <string_view>
#include <vector>

#include "data/Enums.h"
#include "engine/core/ManagerSingleton.h"

namespace sixfold {

struct ActivityConfig;
struct ArenaConfig;
struct BountyConfig;
struct BuffConfig;
struct ChaosShopConfig;
struct CharacterConfig;
struct CharacterSkinConfig;
struct CodexConfig;
struct CodexOrderConfig;
struct ConfigTables;
struct DialogueConfig;
struct GuideConfig;
struct ItemConfig;
struct KnowledgeConfig;
struct LevelConfig;
struct Lucky666Config;
struct MonsterTrialConfig;
struct RegionConfig;
struct SkillConfig;
struct SkinGiftConfig;
struct SummonPoolConfig;
struct TrinketConfig;
struct UIConfig;
struct VipConfig;

class ConfigManager : public ManagerSingleton<ConfigManager> {
 public:
  template <class T>
  using List = std::vector<const T*>;  // in the order of loading

  static void EnsureLoaded();

  // These throw for an unknown id. Use them only for ids that the data guarantees.
  static const UIConfig& GetUIConfig(std::string_view uiName);
  static const CharacterConfig& GetCharacterConfig(std::string_view characterId);
  static const BuffConfig& GetBuffConfig(BuffId buffId);
  static const ItemConfig& GetItemConfig(std::string_view itemId);

  static const UIConfig* FindUIConfig(std::string_view uiName);
  static const CharacterConfig* FindCharacterConfig(std::string_view characterId);
  static const BuffConfig* FindBuffConfig(BuffId buffId);
  static const ItemConfig* FindItemConfig(std::string_view itemId);
  static const SkillConfig* FindSkillConfig(std::string_view skillId);
  static bool HasCharacterConfig(std::string_view characterId);

  // These return null and log a warning for an unknown id.
  static const SkillConfig* GetSkillConfig(std::string_view skillId);
  static const TrinketConfig* GetTrinketConfig(std::string_view trinketId);
  static const DialogueConfig* GetDialogueConfig(std::string_view dialogueId);
  static const KnowledgeConfig* GetKnowledgeConfig(std::string_view knowledgeId);
  static const SummonPoolConfig* GetSummonPoolConfig(std::string_view poolId);

  // These return null silently.
  static const LevelConfig* GetLevelConfig(std::string_view levelId);
  static const RegionConfig* GetRegionConfig(std::string_view regionId);
  static const SkinGiftConfig* GetSkinGiftConfig(std::string_view giftId);
  static const ActivityConfig* GetActivityConfig(std::string_view activityId);
  static const CharacterSkinConfig* GetCharacterSkinConfig(std::string_view characterId, std::string_view skinId);

  static const List<CharacterConfig>& GetAllCharacterConfigs();
  static const List<SkillConfig>& GetAllSkillConfigs();
  static const List<ItemConfig>& GetAllItemConfigs();
  static const List<TrinketConfig>& GetAllTrinketConfigs();
  static const List<GuideConfig>& GetAllGuideConfigs();
  static const List<KnowledgeConfig>& GetAllKnowledgeConfigs();
  static const List<RegionConfig>& GetAllRegionConfigs();
  static const List<SummonPoolConfig>& GetAllSummonPoolConfigs();
  static const List<CharacterSkinConfig>& GetAllSkinConfigs();
  static const List<SkinGiftConfig>& GetSkinGiftConfigs();
  static const List<CharacterSkinConfig>& GetCharacterSkins(std::string_view characterId);  // by order, then id

  // Single records; null if missing.
  static const ChaosShopConfig* GetChaosShopConfig();
  static const BountyConfig* GetBountyConfig();
  static const ArenaConfig* GetArenaConfig();
  static const MonsterTrialConfig* GetMonsterTrialConfig();
  static const Lucky666Config* GetLucky666Config();
  static const VipConfig* GetVipConfig();
  static const CodexConfig* GetCodexConfig();
  static const CodexOrderConfig* GetCodexOrderConfig();

  static int GetExpToNext(int level);  // INT_MAX at the maximum level and above
  static int GetMaxLevel();

  static const ConfigTables& Tables();  // for iterating over all records

 protected:
  void OnAwake() override { EnsureLoaded(); }
};

}  // namespace sixfold
