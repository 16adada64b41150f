/*
 * Finds record members that the game changed but that the save file does not have. Records are
 * flattened into a map from member name to JSON text. BeforeFrames takes the state that the test
 * left, AfterFrames notes which members changed since, and CompareWithFile checks the noted ones
 * against the file. Noted members stay pending while a transaction runs, and a battle leaves all
 * state untouched. In other places where nothing is saved, the state is dropped.
 */
#include "support/SaveWatch.h"

#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/SlimeAdventureData.h"
#include "data/saves/GameSave.h"
#include "engine/platform/Files.h"
#include "explore/ExploreData.h"
#include "explore/screens/PnlExplore.h"
#include "shell/UIManager.h"
#include "shell/ui/LoadingUI.h"

using namespace sixfold;

namespace {

using Members = std::map<std::string, std::string>;

// Members that need no save of their own.
constexpr std::string_view kExemptMembers[] = {
    // A getter fills these in on demand, with the same result after a restart.
    "player.bountyFreeRefreshDayStamp",
    "player.demonTrialTicketDayStamp",
    "player.lordDailyDayStamp",
    "player.lucky666StatDay",
    "slimeAdventure.committedSlimes",
    "slimeAdventure.dailyCapDayStamp",
    "slimeAdventure.dailyShowdownDayStamp"};

// On a new day those getters also reset the day's counters. While the file has the old day, a restart does the same.
constexpr std::pair<const char*, const char*> kDailyCounters[] = {
    {"player.bountyFreeRefreshUsedToday", "player.bountyFreeRefreshDayStamp"},
    {"player.demonTrialUsedToday", "player.demonTrialTicketDayStamp"},
    {"player.demonTrialFreeUsedToday", "player.demonTrialTicketDayStamp"},
    {"player.lordDailyFirstWinIds", "player.lordDailyDayStamp"},
    {"player.lucky666Day", "player.lucky666StatDay"},
    {"slimeAdventure.dailyGoldGained", "slimeAdventure.dailyCapDayStamp"},
    {"slimeAdventure.dailyCrystalGained", "slimeAdventure.dailyCapDayStamp"},
    {"slimeAdventure.dailyChaosCrystalGained", "slimeAdventure.dailyCapDayStamp"},
    {"slimeAdventure.dailyShowdown", "slimeAdventure.dailyShowdownDayStamp"}};

// Takes a copy because it prunes and sorts the codex: neither blank entries nor the order of
// entries shall count as a difference. A list is one member with one text, so a change to any
// element marks the whole list.
Members MembersOf(GameSave save) {
  // Looking a character up in the codex creates a blank entry.
  std::erase_if(save.player.codexStats, [](const CodexSave& entry) {
    return !entry.unlocked && !entry.battleCount && !entry.captureCount && !entry.maxRank && !entry.claimedMask;
  });
  std::ranges::sort(save.player.codexStats, {}, &CodexSave::characterId);
  Members members;
  const auto add = [&](const std::string& prefix, const auto& record) {
    record.EachMember([&](const char* name, const auto& value) { members[prefix + name] = WriteJson(value); });
  };
  add("player.", save.player);
  add("explore.", save.explore);
  add("slimeAdventure.", save.slimeAdventure);
  return members;
}

// Both maps must hold the member, or at() throws; maps from MembersOf do for the same prefixes and
// records. A daily counter of 2 against 0 differs if both sides have the same day stamp, but not
// if the stamps differ.
bool Differs(const std::string& member, const Members& one, const Members& other) {
  if (one.at(member) == other.at(member) || std::ranges::count(kExemptMembers, member)) return false;
  return std::ranges::none_of(kDailyCounters, [&](const auto& counter) {
    return member.starts_with(counter.first) && one.at(counter.second) != other.at(counter.second);
  });
}

// Shows up to 120 characters before the first difference and 120 from there on. A difference at
// 500 shows 380 to 620, one at 50 shows 0 to 240. Taking the minimum first keeps the unsigned
// subtraction from wrapping.
std::string Describe(const std::string& member, const std::string& one, const std::string& other) {
  constexpr size_t kContext = 120;
  const size_t at = size_t(std::ranges::mismatch(one, other).in1 - one.begin());
  const size_t from = at - std::min(at, kContext);
  return member + ":\n  " + one.substr(from, 2 * kContext) + "\n  " + other.substr(from, 2 * kContext);
}

GameSave LiveRecords() {
  return {.player = DataManager::GetPlayerData().ToSnapshot(),
          .explore = DataManager::GetExploreData().ToSnapshot(),
          .slimeAdventure = DataManager::GetSlimeAdventureData().ToSnapshot()};
}

// Without a file, or with one that cannot be opened, this gives a default save, so pending changes
// are then compared with default values.
GameSave SavedRecords() {
  GameSave save;
  if (const std::optional<Bytes> bytes = Files::Find(SaveFile::Main()))
    if (const auto opened = SaveCrypto::TryDecrypt(*bytes)) ReadJson(opened->json, save);
  return save;
}

// A battle is saved only at its start and its end, and tests count its allocations.
bool IsInBattle() { return World::Get().ActiveScene() == "Battle"; }

// The title loads the save, and the prologue is never saved.
bool IsSaving() {
  const std::string& scene = World::Get().ActiveScene();
  return (scene == "Town" || scene == "Explore") && !DataManager::GetExploreData().IsPrologueActive();
}

// These are saved as a whole when they end.
bool IsInTransaction() {
  // While one of these is going on, the file may lag behind the records. Pending members are kept
  // and compared after it.
  const LoadingUI* loading = UIManager::GetLoadingUI();
  const PnlExplore* map = UIManager::FetchPanel<PnlExplore>();
  return (loading && loading->ActiveInTree()) || (map && map->IsStepping()) ||
         UIManager::FetchPanel<UIBase>("PnlFormation");
}

}  // namespace

void SaveWatch::BeforeFrames() {
  if (IsInBattle()) return;
  if (!IsSaving()) return seen_.clear(), changedByGame_.clear();
  Members now = MembersOf(LiveRecords());
  // What changed since the last stretch was changed by the test, so the game is no longer blamed
  // for that member. This needs the old seen_, and so must come before it is replaced.
  std::erase_if(changedByGame_, [&](const std::string& member) { return now[member] != seen_[member]; });
  seen_ = std::move(now);
}

void SaveWatch::AfterFrames() {
  if (IsInBattle()) return;
  if (!IsSaving()) return seen_.clear(), changedByGame_.clear();
  Members now = MembersOf(LiveRecords());
  // If saving began only during these frames, seen_ is empty and nothing is blamed.
  for (const auto& [member, before] : seen_)
    if (now[member] != before && !IsAllowed(member)) changedByGame_.insert(member);
  seen_ = std::move(now);
  CompareWithFile();
}

void SaveWatch::AtEndOfTest() {
  // Drops the members that the test changed after the last frames, so that they are not held
  // against the game.
  BeforeFrames();
  if (!IsInBattle()) CompareWithFile();
}

void SaveWatch::CompareWithFile() {
  if (changedByGame_.empty() || IsInTransaction()) return;
  Members saved = MembersOf(SavedRecords());
  // The set is emptied before the loop, so each change is reported once and not again after every
  // later stretch. A member that is back at its saved value passes.
  for (const std::string& member : std::exchange(changedByGame_, {})) {
    if (!Differs(member, seen_, saved)) continue;
    ADD_FAILURE() << "The game changed a record without saving it. Call SaveManager::MarkDirty "
                  << "after the change, or TestGame::AllowUnsaved if that is intended. Records and file differ in "
                  << Describe(member, seen_[member], saved[member]);
  }
}

// Goes through the members in order of their names, so the same two saves give the same answer
// each time.
std::string SaveWatch::Difference(const GameSave& one, const GameSave& other) {
  const Members ones = MembersOf(one), others = MembersOf(other);
  for (const auto& [member, value] : ones)
    if (Differs(member, ones, others)) return Describe(member, value, others.at(member));
  return "";
}

bool SaveWatch::IsAllowed(const std::string& member) const {
  // Entries are prefixes: allowing "player." covers all of the player's members, and allowing
  // "player.gold" also covers any longer name that starts with it.
  const auto matches = [&](std::string_view prefix) { return member.starts_with(prefix); };
  return std::ranges::any_of(kExemptMembers, matches) || std::ranges::any_of(allowed_, matches);
}
