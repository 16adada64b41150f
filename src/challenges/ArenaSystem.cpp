/*
 * Runs the arena's ladders of stages, one per ArenaType, each with its own formation and, for
 * some, a required race. The player's data holds only the number of stages cleared on each ladder
 * and the type of the pending challenge; the stage itself is worked out from these.
 * TryStartChallenge switches to the ladder's team, checks it and records the type. The battle then
 * asks for the pending enemies and boss, and SettleChallenge clears the record, restores the
 * explore formation and pays for a win.
 */
#include "challenges/ArenaSystem.h"

#include <algorithm>

#include "challenges/PendingChallenge.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "explore/ExploreData.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

// Used by GetEmpowerParam when there is no arena config.
constexpr float kFallbackPercentPerStage = 2;

struct Ladder {
  ArenaType type;
  FormationKey formation;
  std::optional<Race> race;
  const char* rule;
};
// Each row ties a ladder to its team, its race and the message shown when the team breaks the
// rule. The first row also serves types that aren't listed.
constexpr Ladder kLadders[] = {
    {ArenaType::Tower, FormationKey::Explore, {}, "队伍编制无限制"},
    {ArenaType::Human, FormationKey::ArenaHuman, Race::Human, "只有全人类的队伍才能进入人类竞技场"},
    {ArenaType::Monster, FormationKey::ArenaMonster, Race::Monster, "只有全魔物的队伍才能进入魔物斗兽场"},
    {ArenaType::Chaos, FormationKey::ArenaChaos, Race::Chaos, "只有全混沌的队伍才能进入混沌修炼场"},
};

const Ladder& LadderOf(ArenaType type) {
  const auto found = std::ranges::find(kLadders, type, &Ladder::type);
  return found == std::end(kLadders) ? kLadders[0] : *found;
}

const ArenaStage* NextStage(std::optional<ArenaType> type) {
  const ArenaConfig* config = ConfigManager::GetArenaConfig();
  return config && type ? config->GetStage(*type, ArenaSystem::GetCurrentStage(*type)) : nullptr;
}

}  // namespace

bool ArenaSystem::IsUnlocked() {
  const ArenaConfig* config = ConfigManager::GetArenaConfig();
  return config && Player().HighestClearedLevel() >= config->unlockClearedLevel;
}

int ArenaSystem::GetCurrentStage(ArenaType type) {
  const ArenaConfig* config = ConfigManager::GetArenaConfig();
  const int cleared = Player().GetArenaCleared(type);
  // The next stage is one above the last cleared: with 3 of 10 cleared it is 4. With all 10
  // cleared, or without a config, it is -1.
  return config && cleared < config->GetMaxStage(type) ? cleared + 1 : -1;
}

int ArenaSystem::GetRankForStage(int stage) { return RankSystem::GetRankForLevel(stage); }

std::vector<LootEntry> ArenaSystem::GetStageRewards() {
  const ArenaConfig* config = ConfigManager::GetArenaConfig();
  if (!config) return {};
  std::vector rewards{LootEntry::Crystal(config->crystalPerWin), LootEntry::ChaosCrystal(config->chaosCrystalPerWin)};
  // A reward configured as zero or less is not listed.
  std::erase_if(rewards, [](const LootEntry& reward) { return reward.Count <= 0; });
  return rewards;
}

// --- Teams

FormationKey ArenaSystem::GetFormationKey(ArenaType type) { return LadderOf(type).formation; }
std::optional<Race> ArenaSystem::GetRequiredRace(ArenaType type) { return LadderOf(type).race; }
std::optional<Race> ArenaSystem::GetRequiredRace(FormationKey team) {
  const auto found = std::ranges::find(kLadders, team, &Ladder::formation);
  // An empty result means either that the team belongs to no ladder or that its ladder takes every
  // race.
  return found == std::end(kLadders) ? std::nullopt : found->race;
}
std::string ArenaSystem::GetTeamRule(ArenaType type) { return LadderOf(type).rule; }

// Checks the team that the explore data holds now, not the ladder's stored one, so the formation
// must be switched beforehand. An empty string means the team may enter.
std::string ArenaSystem::ValidateTeam(ArenaType type) {
  const ExploreData& explore = DataManager::GetExploreData();
  if (explore.GetFrontMembers().empty()) return PendingChallenge::kNoFrontMessage;
  const std::optional<Race> race = GetRequiredRace(type);
  if (!race) return {};
  for (const ExploreData::Member& member : explore.GetMembers()) {
    const CharacterConfig* config = ConfigManager::FindCharacterConfig(member->CharacterId());
    // A member whose config can't be found breaks the race rule as well.
    if (!config || config->race != *race) return GetTeamRule(type);
  }
  return {};
}

// --- A stage's battle

std::string ArenaSystem::TryStartChallenge(ArenaType type) {
  // Comes first because ValidateTeam looks at the current formation. The ladder's team stays
  // selected even if the challenge is refused.
  DataManager::GetExploreData().SwitchFormation(GetFormationKey(type));
  if (PendingChallenge::IsBountyArenaOrLord()) return PendingChallenge::kBusyMessage;
  const ArenaStage* stage = NextStage(type);
  if (!stage || stage->enemyIds.empty()) return PendingChallenge::kFinishedMessage;
  if (std::string refusal = ValidateTeam(type); !refusal.empty()) return refusal;

  // Only the type is recorded. The stage follows from the cleared count, which doesn't change
  // until SettleChallenge.
  Player().SetArenaPendingChallenge(int(type));
  SaveManager::MarkDirty();
  return {};
}

std::optional<ArenaType> ArenaSystem::GetPendingType() {
  return EnumFromNumber<ArenaType>(Player().ArenaPendingChallenge());
}

int ArenaSystem::GetPendingStage() {
  const std::optional<ArenaType> type = GetPendingType();
  return type ? GetCurrentStage(*type) : -1;
}

int ArenaSystem::GetPendingBossIndex() {
  const ArenaStage* stage = NextStage(GetPendingType());
  // On stages that IsBossStage doesn't accept, the configured index is ignored and -1 is returned.
  return stage && IsBossStage(GetPendingStage()) ? stage->bossIndex : -1;
}

std::vector<EnemySpawn> ArenaSystem::BuildPendingEnemies() {
  const ArenaStage* stage = NextStage(GetPendingType());
  return stage ? Spawn(stage->enemyIds, GetPendingStage()) : std::vector<EnemySpawn>();
}

std::vector<EnemySpawn> ArenaSystem::Spawn(const std::vector<std::string>& characterIds, int level) {
  std::vector<EnemySpawn> enemies;
  for (const std::string& id : characterIds)
    if (ConfigManager::HasCharacterConfig(id)) enemies.emplace_back(id, level, GetRankForStage(level));
  return enemies;
}

std::string ArenaSystem::GetEmpowerParam(int stage) {
  const ArenaConfig* config = ConfigManager::GetArenaConfig();
  // Grows in proportion to the stage: with the fallback of 2 per stage, stage 10 gives 20 percent.
  return Format("{0}%", (config ? config->aptitudePercentPerLevel : kFallbackPercentPerStage) * float(stage));
}

std::vector<LootEntry> ArenaSystem::SettleChallenge(bool win) {
  PlayerData& player = Player();
  const std::optional<ArenaType> type = GetPendingType();
  // Read before the pending type is reset to -1 below, since the stage can't be worked out
  // afterwards.
  const int stage = GetPendingStage();
  player.SetArenaPendingChallenge(-1);
  DataManager::GetExploreData().EnsureExploreFormation();
  // A positive stage implies that a type was pending and that the config exists, so both can be
  // dereferenced below. The pending record and the formation are already reset by now, after a
  // defeat too.
  if (!win || stage <= 0) return {};

  player.SetArenaCleared(*type, stage);
  const ArenaConfig& config = *ConfigManager::GetArenaConfig();
  player.AddCrystal(config.crystalPerWin);
  player.AddChaosCrystal(config.chaosCrystalPerWin);
  // These rewards have just been added to the player, so the caller must not grant them again.
  return GetStageRewards();
}

}  // namespace sixfold
