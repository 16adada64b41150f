// The monster lords: fought at the player's level for a ticket, or swept once they are in the codex.
#include <algorithm>

#include "challenges/ArenaSystem.h"
#include "challenges/PendingChallenge.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "explore/ExploreData.h"
#include "soulgem/SoulGemSystem.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

// Used only while no arena config is available.
constexpr int kFallbackTicketCost = 20;

ExploreData& Explore() { return DataManager::GetExploreData(); }

// Gives the first match in list order, or null when nothing matches or the config is missing. The
// pointer leads into the config's own list, not into the local span, so it stays usable after the
// return.
template <class Predicate>
const LordChallengeEntry* FindLord(Predicate matches) {
  const auto entries = ArenaSystem::GetLordEntries();
  const auto found = std::ranges::find_if(entries, matches);
  return found == entries.end() ? nullptr : &*found;
}

const LordChallengeEntry* LordById(const std::string& characterId) {
  return FindLord([&](const LordChallengeEntry& entry) { return entry.characterId == characterId; });
}

// Id and unlock level are tested on the same entry. If an id were listed twice, a locked first
// entry would not hide an unlocked second one, whereas LordById simply takes the first.
const LordChallengeEntry* UnlockedLordById(const std::string& characterId) {
  return FindLord([&](const LordChallengeEntry& entry) {
    return entry.characterId == characterId && ArenaSystem::IsLordUnlocked(&entry);
  });
}

// The day's first win against a lord gives the highest star cap of the player's level.
void GrantGem(const CharacterConfig& lord, std::vector<LootEntry>& rewards) {
  // Read once, so that the check and the mark below use the same day.
  const int today = RedDotSystem::TodayQuoteDay();
  const bool isFirstWin = !Player().IsLordFirstWinUsedToday(lord.characterId, today);
  const SoulGemPtr gem = SoulGemSystem::RollGuaranteedDrop(ArenaSystem::GetLordEnemyLevel(), lord.element, isFirstWin);
  // Leaving before the mark keeps the day's first win available when no gem was rolled.
  if (!gem) return;
  Player().AddSoulGem(gem);
  if (isFirstWin) Player().MarkLordFirstWinUsed(lord.characterId, today);
  rewards.push_back(LootEntry::SoulGem(gem->UID));
}

}  // namespace

// --- The list

std::span<const LordChallengeEntry> ArenaSystem::GetLordEntries() {
  const ArenaConfig* config = ConfigManager::GetArenaConfig();
  if (!config) return {};
  return config->lordChallenges;
}

// Null counts as locked, so callers may pass on a failed lookup unchecked. The bound is inclusive:
// an entry with unlock level 10 opens once level 10 is cleared.
bool ArenaSystem::IsLordUnlocked(const LordChallengeEntry* entry) {
  return entry && Player().HighestClearedLevel() >= entry->unlockClearedLevel;
}

// The pointers lead into the config's list, in its order.
std::vector<const LordChallengeEntry*> ArenaSystem::GetUnlockedLordEntries() {
  std::vector<const LordChallengeEntry*> unlocked;
  for (const LordChallengeEntry& entry : GetLordEntries())
    if (IsLordUnlocked(&entry)) unlocked.push_back(&entry);
  return unlocked;
}

// The stored selection is tested again on each call. One that is no longer listed or not unlocked
// is passed over without being erased, and null comes back only when no lord is unlocked.
const LordChallengeEntry* ArenaSystem::GetCurrentLordEntry() {
  if (const LordChallengeEntry* selected = UnlockedLordById(Player().LordSelectedCharacterId())) return selected;
  return FindLord([](const LordChallengeEntry& entry) { return IsLordUnlocked(&entry); });
}

// A refusal leaves the earlier selection as it was.
bool ArenaSystem::SetCurrentLord(const std::string& characterId) {
  if (!UnlockedLordById(characterId)) return false;
  Player().SetLordSelected(characterId);
  SaveManager::MarkDirty();
  return true;
}

int ArenaSystem::GetLordTicketCost() {
  const ArenaConfig* config = ConfigManager::GetArenaConfig();
  return config ? config->lordTicketCost : kFallbackTicketCost;
}

int ArenaSystem::GetLordEnemyLevel() { return Player().PlayerLevel(); }
// The enemy level stands in for the stage number, so lords share the rank rule of the ladders.
int ArenaSystem::GetLordEnemyRank() { return GetRankForStage(GetLordEnemyLevel()); }

// Those who stand beside it on the boss tile of the level that unlocks it.
std::vector<std::string> ArenaSystem::GetLordMinionIds(const LordChallengeEntry* entry) {
  // The unlock level also names the map to look in: 12 is looked up as the text "12".
  const LevelConfig* level = entry ? LevelUtil::ResolveLevelConfig(ToText(entry->unlockClearedLevel)) : nullptr;
  if (!level || !level->map) return {};
  std::vector<std::string> minions;
  for (const ExploreTileData& tile : level->map->tiles) {
    // The check for empty enemies must come before subspan(1), which needs at least one element.
    // The first enemy of the tile is skipped and blank ids are dropped: A, B, "", C gives B and C.
    // Only the first boss tile with enemies counts, even if it yields no minions.
    if (tile.type != ExploreTileType::Boss || tile.enemies.empty()) continue;
    for (const EnemySpawn& enemy : std::span(tile.enemies).subspan(1))
      if (!enemy.enemyId.empty()) minions.push_back(enemy.enemyId);
    break;
  }
  return minions;
}

bool ArenaSystem::IsLordFirstWinAvailableToday(const std::string& characterId) {
  return !characterId.empty() && !Player().IsLordFirstWinUsedToday(characterId, RedDotSystem::TodayQuoteDay());
}

// Nothing is rolled here: the gem appears as a kind, by the lord's element.
std::vector<LootEntry> ArenaSystem::GetLordPreviewRewards(const LordChallengeEntry* entry) {
  const CharacterConfig* lord = entry ? ConfigManager::FindCharacterConfig(entry->characterId) : nullptr;
  if (!lord) return {};
  return {LootEntry::Character(lord->characterId), LootEntry::SoulGemKind(lord->element)};
}

// --- The battle

std::string ArenaSystem::TryStartLordChallenge(const std::string& characterId) {
  // Comes before the front row is read below, so that the check sees the ensured formation.
  Explore().EnsureExploreFormation();
  if (PendingChallenge::IsBountyArenaOrLord()) return PendingChallenge::kBusyMessage;
  if (!UnlockedLordById(characterId) || !ConfigManager::HasCharacterConfig(characterId))
    return PendingChallenge::kFinishedMessage;
  if (Explore().GetFrontMembers().empty()) return PendingChallenge::kNoFrontMessage;
  // Paying is the last check, so that no other refusal costs the player crystals.
  if (!Player().SpendCrystal(GetLordTicketCost())) return "水晶不足";

  Player().SetLordPendingChallenge(characterId);
  SaveManager::MarkDirty();
  return {};
}

std::string ArenaSystem::GetPendingLordCharacterId() { return Player().LordPendingChallenge(); }
bool ArenaSystem::IsPendingLordBattle() { return !Player().LordPendingChallenge().empty(); }

std::vector<EnemySpawn> ArenaSystem::BuildPendingLordEnemy() {
  const std::string lordId = GetPendingLordCharacterId();
  // Without a character config for the lord there is no battle, so its minions are not built alone
  // either.
  if (!ConfigManager::HasCharacterConfig(lordId)) return {};
  // LordById may give null when the id is no longer listed. GetLordMinionIds accepts that, and the
  // lord then fights alone.
  std::vector<std::string> ids = GetLordMinionIds(LordById(lordId));
  ids.insert(ids.begin(), lordId);
  return Spawn(ids, GetLordEnemyLevel());
}

// The lord is looked up before the pending id is cleared, because that id is the only record of
// who was fought. A loss clears it too and returns an empty list.
std::vector<LootEntry> ArenaSystem::SettleLordChallenge(bool win) {
  const CharacterConfig* lord = ConfigManager::FindCharacterConfig(GetPendingLordCharacterId());
  Player().SetLordPendingChallenge({});
  Explore().EnsureExploreFormation();
  std::vector<LootEntry> rewards;
  if (win && lord) GrantGem(*lord, rewards);
  return rewards;
}

// The unit joins at the player's level at the time of the call, the same rule that sets the lord's
// level in battle.
void ArenaSystem::RecruitLord(const std::string& characterId) {
  Explore().AddCapturedUnit(characterId, GetLordEnemyLevel());
  Explore().SettleCapturedUnits();
}

// --- Sweeps

bool ArenaSystem::HasDefeatedLord(const std::string& characterId) {
  const CodexSave* record = Player().codexStats.Find(characterId);  // IsCodexUnlocked would insert one
  return record && record->unlocked;
}

// The unlock test also rejects null, so it has to stand before the entry is read.
bool ArenaSystem::CanSweepLord(const LordChallengeEntry* entry) {
  return IsLordUnlocked(entry) && HasDefeatedLord(entry->characterId);
}

std::vector<LootEntry> ArenaSystem::SweepLord(const std::string& characterId) {
  const CharacterConfig* lord = ConfigManager::FindCharacterConfig(characterId);
  // The ticket is spent by the last condition. An unknown, locked or undefeated lord therefore
  // ends the sweep before anything is paid.
  if (!CanSweepLord(LordById(characterId)) || !lord || !Player().SpendSweepTicket(1)) return {};

  Explore().EnsureExploreFormation();
  RecruitLord(characterId);
  std::vector rewards{LootEntry::Character(characterId)};
  // Shares the daily mark with battles: a sweep that yields a gem uses up the day's first win
  // against this lord.
  GrantGem(*lord, rewards);
  SaveManager::MarkDirty();
  return rewards;
}

}  // namespace sixfold
