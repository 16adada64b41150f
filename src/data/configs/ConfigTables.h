// All loaded records, by kind. Game code uses ConfigManager; this is for iterating over everything.
#pragma once
#include <deque>
#include <unordered_map>

#include "data/configs/ActivityConfig.h"
#include "data/configs/ArenaConfig.h"
#include "data/configs/BountyConfig.h"
#include "data/configs/BuffConfig.h"
#include "data/configs/ChaosShopConfig.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CharacterSkinConfig.h"
#include "data/configs/CodexConfig.h"
#include "data/configs/DialogueConfig.h"
#include "data/configs/GuideConfig.h"
#include "data/configs/ItemConfig.h"
#include "data/configs/KnowledgeConfig.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/LevelExpConfig.h"
#include "data/configs/Lucky666Config.h"
#include "data/configs/MonsterTrialConfig.h"
#include "data/configs/RegionConfig.h"
#include "data/configs/SkillConfig.h"
#include "data/configs/SkinGiftConfig.h"
#include "data/configs/SummonPoolConfig.h"
#include "data/configs/TrinketConfig.h"
#include "data/configs/UIConfig.h"
#include "data/configs/VipConfig.h"

namespace sixfold {

struct ConfigFile {
  std::string address;  // "Assets/Configs/<Kind>/….json"
  std::string text;     // a record or a list of them
};

struct ConfigError : std::runtime_error {
  using runtime_error::runtime_error;
};

enum class ConfigIds {
  Unique,  // a second record of one id is an error
  Latest,  // the record loaded last counts
  None,    // looked up in other ways
};

// One kind of record.
template <class T>
struct ConfigTable {
  const char* kind;  // its folder below "Assets/Configs"
  ConfigIds ids = ConfigIds::None;
  std::string T::* id = nullptr;
  const char* className = nullptr;  // set if the folder also holds records of another class
  std::vector<const T*> list{};     // in the order of loading
  std::unordered_map<std::string_view, const T*> byId{};

  const T* Find(std::string_view key) const {
    const auto found = byId.find(key);
    return found == byId.end() ? nullptr : found->second;
  }
  const T* First() const { return list.empty() ? nullptr : list[0]; }
  std::string_view IdOf(const T& record) const {
    if constexpr (std::same_as<T, BuffConfig>)
      return ToName(record.BuffId);
    else
      return id ? std::string_view(record.*id) : std::string_view();
  }
  // Replaces the table's records and appends errors to `problems`. A duplicate id also throws ConfigError.
  void Load(const std::vector<ConfigFile>& files, std::vector<std::string>& problems);
};

struct ConfigTables {
  ConfigTable<UIConfig> ui{"UIConfigs", ConfigIds::Unique, &UIConfig::UIName};
  ConfigTable<CharacterConfig> characters{"CharacterConfigs", ConfigIds::Unique, &CharacterConfig::characterId};
  ConfigTable<SkillConfig> skills{"SkillConfigs", ConfigIds::Unique, &SkillConfig::skillId};
  ConfigTable<BuffConfig> buffs{"BuffConfigs", ConfigIds::Unique};
  ConfigTable<ItemConfig> items{"ItemConfigs", ConfigIds::Unique, &ItemConfig::itemId};
  ConfigTable<TrinketConfig> trinkets{"TrinketConfigs", ConfigIds::Unique, &TrinketConfig::trinketId};
  ConfigTable<DialogueConfig> dialogues{"DialogueConfigs", ConfigIds::Unique, &DialogueConfig::dialogueId};
  ConfigTable<GuideConfig> guides{"GuideConfigs", ConfigIds::None, &GuideConfig::guideId};
  ConfigTable<KnowledgeConfig> knowledge{"KnowledgeConfigs", ConfigIds::Unique, &KnowledgeConfig::knowledgeId};
  ConfigTable<LevelConfig> levels{"LevelConfigs", ConfigIds::Latest, &LevelConfig::levelId};
  ConfigTable<RegionConfig> regions{"RegionConfigs", ConfigIds::Latest, &RegionConfig::regionId};
  ConfigTable<SummonPoolConfig> summonPools{"SummonPoolConfigs", ConfigIds::Latest, &SummonPoolConfig::poolId};
  ConfigTable<CharacterSkinConfig> skins{"SkinConfigs", ConfigIds::None, &CharacterSkinConfig::skinId};
  ConfigTable<SkinGiftConfig> skinGifts{"SkinGiftConfigs", ConfigIds::Latest, &SkinGiftConfig::giftId};
  ConfigTable<ActivityConfig> activities{"ActivityConfigs", ConfigIds::Latest, &ActivityConfig::activityId};
  // Of these the first record counts.
  ConfigTable<LevelExpConfig> levelExp{"LevelExpConfigs"};
  ConfigTable<ChaosShopConfig> chaosShop{"ChaosShopConfigs"};
  ConfigTable<BountyConfig> bounty{"BountyConfigs"};
  ConfigTable<ArenaConfig> arena{"ArenaConfigs"};
  ConfigTable<MonsterTrialConfig> monsterTrial{"MonsterTrialConfigs"};
  ConfigTable<Lucky666Config> lucky666{"Lucky666Configs"};
  ConfigTable<VipConfig> vip{"VipConfigs"};
  ConfigTable<CodexConfig> codex{"CodexConfigs", ConfigIds::None, nullptr, "CodexConfig"};
  ConfigTable<CodexOrderConfig> codexOrder{"CodexConfigs", ConfigIds::None, nullptr, "CodexOrderConfig"};

  std::unordered_map<std::string_view, std::vector<const CharacterSkinConfig*>> skinsOf;  // by character, sorted
  std::vector<std::string> problems;  // loading errors, each with its file and record

  // Every table, in the order of loading.
  template <class Visit>
  void Each(Visit&& visit) {
    visit(ui), visit(characters), visit(skills), visit(buffs), visit(items), visit(trinkets), visit(dialogues);
    visit(guides), visit(knowledge), visit(levels), visit(regions), visit(summonPools), visit(skins);
    visit(skinGifts), visit(activities), visit(levelExp), visit(chaosShop), visit(bounty), visit(arena);
    visit(monsterTrial), visit(lucky666), visit(vip), visit(codex), visit(codexOrder);
  }
  template <class Visit>
  void Each(Visit&& visit) const {
    const_cast<ConfigTables*>(this)->Each([&](const auto& table) { visit(table); });
  }

  void LoadAll();
  void Replace(const std::vector<ConfigFile>& files);  // replaces all records of the kinds in these files

 private:
  template <class FilesOf>
  void Load(FilesOf filesOf);
};

// For tests: while it exists, these files replace all records of their kinds.
//   ConfigOverride configs({{"Assets/Configs/SkillConfigs/Test.json", R"({"skillId": "Slam"})"}});
class ConfigOverride {
 public:
  explicit ConfigOverride(const std::vector<ConfigFile>& files);
  ~ConfigOverride();
  ConfigOverride(const ConfigOverride&) = delete;
  ConfigOverride& operator=(const ConfigOverride&) = delete;

 private:
  std::unique_ptr<ConfigTables> before_;
};

}  // namespace sixfold
