// What the player has put into a monster.
#include <algorithm>

#include "challenges/ArenaSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/ArenaConfig.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "roster/FusionSystem.h"

namespace sixfold {
namespace {

bool HasInitialAptitude(const Servant& servant) {
  return std::ranges::all_of(kPrimaryKeys, [&](AttributeKey key) {
    return servant.GetAptitude(key) == FusionSystem::GetConfigAptitude(servant.characterId, key);
  });
}

bool HasInitialSkills(const Servant& servant) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(servant.characterId);
  return config && servant.skillIds == config->SkillIds();
}

bool LivesOn(const LevelConfig* level, const Servant& monster) {
  if (!level || !level->Map()) return false;
  return std::ranges::any_of(level->Map()->tiles, [&](const ExploreTileData& tile) {
    return tile.type == ExploreTileType::Enemy && std::ranges::any_of(tile.enemies, [&](const EnemySpawn& enemy) {
             return enemy.level >= monster.level && enemy.enemyId == monster.characterId;
           });
  });
}

// Whether the maps that the player has cleared hold such a monster. Only on the first two has anybody a higher level
// than the map's number.
bool LivesInTheWild(const Servant& monster) {
  for (int number = monster.level - 1; number <= Player().HighestClearedLevel(); ++number)
    if (LivesOn(LevelUtil::ResolveLevelConfig(ToText(number)), monster)) return true;
  return false;
}

// The arena's lords join at the level cap, as often as the player likes.
bool ComesFromTheArena(const Servant& monster) {
  return monster.level <= ArenaSystem::GetLordEnemyLevel() &&
         std::ranges::any_of(ArenaSystem::GetUnlockedLordEntries(),
                             [&](const LordChallengeEntry* lord) { return lord->characterId == monster.characterId; });
}

// At the level cap nobody has any experience, so there a trained monster looks like one that was caught today. What
// tells them apart is a level that nobody of its kind can be caught at. Those of a kind that has never fought beside
// the player are only catches.
bool HasRareLevel(const Servant& monster) {
  const CodexSave* kind = Player().codexStats.Find(monster.characterId);
  return kind && kind->battleCount > 0 && !ComesFromTheArena(monster) && !LivesInTheWild(monster);
}

}  // namespace

bool FusionSystem::IsUndeveloped(const Servant* servant) {
  return servant && servant->StoredRank() == 0 && servant->DevouredCount() == 0 && HasInitialAptitude(*servant) &&
         HasInitialSkills(*servant);
}

std::string FusionSystem::DescribeTraining(const Servant* servant) {
  if (!servant) return {};
  if (servant->DevouredCount() > 0) return "吞噬过魂晶";
  if (servant->StoredRank() > 0) return "进阶过";
  if (!HasInitialSkills(*servant)) return "学过新技能";
  if (!HasInitialAptitude(*servant)) return "培养过资质";
  if (servant->dead || servant->exp > 0) return "历练过";
  return HasRareLevel(*servant) ? "不易再得" : "";
}

void FusionSystem::SortSparesFirst(std::vector<std::shared_ptr<Servant>>& monsters) {
  std::ranges::stable_sort(monsters, {}, &Servant::level);
  std::ranges::stable_partition(monsters, [](const auto& monster) { return !IsTrained(monster.get()); });
}

}  // namespace sixfold
