/*
 * Decides which help entries can be read: an entry is open if its config says so from the start or
 * if its id is recorded in the player data. Unlock writes that record, and IsUnlocked and
 * GetUnlocked read it back against the configs, so entries open by default need no record at all.
 */
#include "collection/KnowledgeSystem.h"

#include <algorithm>
#include <tuple>

#include "collection/screens/PnlKnowledge.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/KnowledgeConfig.h"
#include "shell/UIManager.h"

namespace sixfold {

void KnowledgeSystem::Unlock(std::string_view knowledgeId) {
  PlayerData& player = DataManager::GetPlayerData();
  // An empty or already recorded id ends here, so repeated unlocks don't request a save.
  if (knowledgeId.empty() || player.IsKnowledgeUnlocked(knowledgeId)) return;
  player.UnlockKnowledge(knowledgeId);
  SaveManager::MarkDirty();
}

bool KnowledgeSystem::IsUnlocked(const KnowledgeConfig& config) {
  return config.defaultUnlocked || DataManager::GetPlayerData().IsKnowledgeUnlocked(config.knowledgeId);
}

std::vector<const KnowledgeConfig*> KnowledgeSystem::GetUnlocked() {
  std::vector<const KnowledgeConfig*> entries;
  for (const KnowledgeConfig* config : ConfigManager::GetAllKnowledgeConfigs())
    if (IsUnlocked(*config)) entries.push_back(config);
  // The key ties references to the config's own fields, so sorting copies no ids.
  std::ranges::sort(entries, {}, [](const KnowledgeConfig* config) {
    return std::tie(config->category, config->sortOrder, config->knowledgeId);
  });
  return entries;
}

std::string KnowledgeSystem::GetCategoryName(KnowledgeCategory category) {
  switch (category) {
    case KnowledgeCategory::Explore:
      return "探索";
    case KnowledgeCategory::Battle:
      return "战斗";
    case KnowledgeCategory::Growth:
      return "养成";
    case KnowledgeCategory::Town:
      return "城镇";
  }
  // Reached only by a value outside the named categories, which then shows as its number.
  return ToText(int(category));
}

Task<Ref<PnlKnowledge>> KnowledgeSystem::Show(std::string knowledgeId) {
  const KnowledgeConfig* config = ConfigManager::GetKnowledgeConfig(knowledgeId);
  // An unknown id ends before a panel is opened.
  if (!config) co_return Ref<PnlKnowledge>();
  const Ref<PnlKnowledge> panel = co_await UIManager::OpenPanel<PnlKnowledge>();
  panel->Show(config);
  co_return panel;
}

}  // namespace sixfold
