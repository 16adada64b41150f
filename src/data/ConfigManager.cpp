/*
 * Answers config lookups from a single set of tables, loaded by the first call that needs it. The
 * accessors reach it through Tables(), which loads if necessary and returns the object behind
 * Current(). Two small helpers decide whether a missing id throws or is logged; the other lookups
 * pass the null on. ConfigOverride swaps the contents of that same object and puts them back when
 * it ends, so lookups in between see the changed data.
 */
#include "data/ConfigManager.h"

#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"

namespace sixfold {
namespace {

// Not in the manager: records outlive every scene and everything that points to them.
ConfigTables& Current() {
  // Never deleted, so that code which runs while the program exits can still read records.
  static auto* tables = new ConfigTables;
  return *tables;
}

// Turns a missing id into an exception that names the table and the id. That is why callers can
// take a reference and need no null check.
template <class T>
const T& Known(const ConfigTable<T>& table, std::string_view id) {
  if (const T* record = table.Find(id)) return *record;
  throw ConfigError(Format("{0} has no \"{1}\"", table.kind, id));
}

// Logs on each failed lookup, not just the first, and the caller must still handle null.
template <class T>
const T* KnownOrWarning(const ConfigTable<T>& table, std::string_view id, std::string_view warning) {
  const T* record = table.Find(id);
  if (!record) Log::Warning(std::string(warning) + std::string(id));
  return record;
}

}  // namespace

// Because the flag is set before loading, a call made from within LoadAll returns at once instead
// of recursing. If LoadAll throws, the exception reaches the first caller only; later lookups work
// with whatever the tables hold by then.
void ConfigManager::EnsureLoaded() {
  static bool loaded = false;
  if (std::exchange(loaded, true)) return;  // first of all: a failed load is not tried again
  Current().LoadAll();
}

const ConfigTables& ConfigManager::Tables() {
  EnsureLoaded();
  return Current();
}

const UIConfig& ConfigManager::GetUIConfig(std::string_view uiName) { return Known(Tables().ui, uiName); }
const CharacterConfig& ConfigManager::GetCharacterConfig(std::string_view characterId) {
  return Known(Tables().characters, characterId);
}
// Buff records are found by text, so the enum value is turned into its name first. The names in
// the enum and the ids in the data must therefore change together.
const BuffConfig& ConfigManager::GetBuffConfig(BuffId buffId) { return Known(Tables().buffs, ToName(buffId)); }
const ItemConfig& ConfigManager::GetItemConfig(std::string_view itemId) { return Known(Tables().items, itemId); }

const UIConfig* ConfigManager::FindUIConfig(std::string_view uiName) { return Tables().ui.Find(uiName); }
const CharacterConfig* ConfigManager::FindCharacterConfig(std::string_view characterId) {
  return Tables().characters.Find(characterId);
}
const BuffConfig* ConfigManager::FindBuffConfig(BuffId buffId) { return Tables().buffs.Find(ToName(buffId)); }
const ItemConfig* ConfigManager::FindItemConfig(std::string_view itemId) { return Tables().items.Find(itemId); }
const SkillConfig* ConfigManager::FindSkillConfig(std::string_view skillId) { return Tables().skills.Find(skillId); }
bool ConfigManager::HasCharacterConfig(std::string_view characterId) {
  return !characterId.empty() && FindCharacterConfig(characterId);
}

// Reads the same table as FindSkillConfig, which stays silent; use that one where a missing skill
// is normal, or the log fills up.
const SkillConfig* ConfigManager::GetSkillConfig(std::string_view skillId) {
  return KnownOrWarning(Tables().skills, skillId, "未找到技能配置: ");
}
const TrinketConfig* ConfigManager::GetTrinketConfig(std::string_view trinketId) {
  return KnownOrWarning(Tables().trinkets, trinketId, "未找到饰品配置: ");
}
const DialogueConfig* ConfigManager::GetDialogueConfig(std::string_view dialogueId) {
  return KnownOrWarning(Tables().dialogues, dialogueId, "未找到对话配置: ");
}
const KnowledgeConfig* ConfigManager::GetKnowledgeConfig(std::string_view knowledgeId) {
  return KnownOrWarning(Tables().knowledge, knowledgeId, "未找到知识配置: ");
}
const SummonPoolConfig* ConfigManager::GetSummonPoolConfig(std::string_view poolId) {
  return KnownOrWarning(Tables().summonPools, poolId, "未找到招募卡池配置: ");
}

const LevelConfig* ConfigManager::GetLevelConfig(std::string_view levelId) { return Tables().levels.Find(levelId); }
const RegionConfig* ConfigManager::GetRegionConfig(std::string_view regionId) {
  return Tables().regions.Find(regionId);
}
const SkinGiftConfig* ConfigManager::GetSkinGiftConfig(std::string_view giftId) {
  return Tables().skinGifts.Find(giftId);
}
const ActivityConfig* ConfigManager::GetActivityConfig(std::string_view activityId) {
  return Tables().activities.Find(activityId);
}
// Searches only the skins of this character, so a skin id that belongs to another character gives
// null. An unknown character has an empty list and ends the same way.
const CharacterSkinConfig* ConfigManager::GetCharacterSkinConfig(std::string_view characterId,
                                                                 std::string_view skinId) {
  if (skinId.empty()) return nullptr;
  for (const CharacterSkinConfig* skin : GetCharacterSkins(characterId))
    if (skin->skinId == skinId) return skin;
  return nullptr;
}

// These return the table's own list, not a copy. Don't create or end a ConfigOverride while
// looping over one, since that replaces the contents.
const ConfigManager::List<CharacterConfig>& ConfigManager::GetAllCharacterConfigs() { return Tables().characters.list; }
const ConfigManager::List<SkillConfig>& ConfigManager::GetAllSkillConfigs() { return Tables().skills.list; }
const ConfigManager::List<ItemConfig>& ConfigManager::GetAllItemConfigs() { return Tables().items.list; }
const ConfigManager::List<TrinketConfig>& ConfigManager::GetAllTrinketConfigs() { return Tables().trinkets.list; }
const ConfigManager::List<GuideConfig>& ConfigManager::GetAllGuideConfigs() { return Tables().guides.list; }
const ConfigManager::List<KnowledgeConfig>& ConfigManager::GetAllKnowledgeConfigs() { return Tables().knowledge.list; }
const ConfigManager::List<RegionConfig>& ConfigManager::GetAllRegionConfigs() { return Tables().regions.list; }
const ConfigManager::List<SummonPoolConfig>& ConfigManager::GetAllSummonPoolConfigs() {
  return Tables().summonPools.list;
}
const ConfigManager::List<CharacterSkinConfig>& ConfigManager::GetAllSkinConfigs() { return Tables().skins.list; }
const ConfigManager::List<SkinGiftConfig>& ConfigManager::GetSkinGiftConfigs() { return Tables().skinGifts.list; }
// A character without skins gets a shared empty list. It is static because the function returns a
// reference, which must stay valid after the call.
const ConfigManager::List<CharacterSkinConfig>& ConfigManager::GetCharacterSkins(std::string_view characterId) {
  static const List<CharacterSkinConfig> kEmptySkins;
  const auto& skins = Tables().skinsOf;
  const auto found = skins.find(characterId);
  return found == skins.end() ? kEmptySkins : found->second;
}

const ChaosShopConfig* ConfigManager::GetChaosShopConfig() { return Tables().chaosShop.First(); }
const BountyConfig* ConfigManager::GetBountyConfig() { return Tables().bounty.First(); }
const ArenaConfig* ConfigManager::GetArenaConfig() { return Tables().arena.First(); }
const MonsterTrialConfig* ConfigManager::GetMonsterTrialConfig() { return Tables().monsterTrial.First(); }
const Lucky666Config* ConfigManager::GetLucky666Config() { return Tables().lucky666.First(); }
const VipConfig* ConfigManager::GetVipConfig() { return Tables().vip.First(); }
const CodexConfig* ConfigManager::GetCodexConfig() { return Tables().codex.First(); }
const CodexOrderConfig* ConfigManager::GetCodexOrderConfig() { return Tables().codexOrder.First(); }

// Without a level table the cost is kUnreachable. A 0 here would look like a free level to code
// that compares experience with it.
int ConfigManager::GetExpToNext(int level) {
  const LevelExpConfig* config = Tables().levelExp.First();
  return config ? config->GetExpToNext(level) : LevelExpConfig::kUnreachable;
}
int ConfigManager::GetMaxLevel() {
  const LevelExpConfig* config = Tables().levelExp.First();
  return config ? config->maxLevel : 100;
}

template <>
const CharacterConfig* FindConfig(std::string_view id) {
  return ConfigManager::FindCharacterConfig(id);
}
template <>
const SkillConfig* FindConfig(std::string_view id) {
  return ConfigManager::FindSkillConfig(id);
}

// Copying through Tables() makes sure that the real data is loaded first; otherwise a later first
// lookup would load over the override. The files are applied to a second copy, so if Replace
// throws, the live tables are unchanged and nothing has to be restored.
ConfigOverride::ConfigOverride(const std::vector<ConfigFile>& files)
    : before_(std::make_unique<ConfigTables>(ConfigManager::Tables())) {
  ConfigTables changed = *before_;
  changed.Replace(files);
  Current() = std::move(changed);
}
// Restores what was live when this override began, so nested overrides must end in reverse order.
// If A starts, then B, and A ends first, B's end would bring A's changes back.
ConfigOverride::~ConfigOverride() { Current() = std::move(*before_); }

}  // namespace sixfold
