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

constexpr double kSecondsUntilRest = 2;

// Members that need no save of their own.
constexpr std::string_view kExemptMembers[] = {
    // A getter fills these in on demand, with the same result after a restart.
    "player.bountyFreeRefreshDayStamp", "player.demonTrialTicketDayStamp", "player.lordDailyDayStamp",
    "player.lucky666StatDay", "slimeAdventure.committedSlimes", "slimeAdventure.dailyCapDayStamp",
    "slimeAdventure.dailyShowdownDayStamp",
    // Set while the bag is open; a restart closes the bag.
    "explore.idlePaused"};

std::map<std::string, std::string> MembersOf(const GameSave& save) {
  std::map<std::string, std::string> members;
  const auto add = [&](const std::string& prefix, const auto& record) {
    record.EachMember([&](const char* name, const auto& value) { members[prefix + name] = WriteJson(value); });
  };
  add("player.", save.player);
  add("explore.", save.explore);
  add("slimeAdventure.", save.slimeAdventure);
  return members;
}

GameSave LiveRecords() {
  return {.player = DataManager::GetPlayerData().ToSnapshot(),
          .explore = DataManager::GetExploreData().ToSnapshot(),
          .slimeAdventure = DataManager::GetSlimeAdventureData().ToSnapshot()};
}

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
  return (scene == "Town" || scene == "Explore") && !DataManager::GetExploreData().isPrologueActive;
}

// These are saved as a whole when they end: a scene switch, a step on the map, editing the formation.
bool IsInTransaction() {
  const LoadingUI* loading = UIManager::GetLoadingUI();
  const PnlExplore* map = UIManager::FetchPanel<PnlExplore>();
  return (loading && loading->ActiveInTree()) || (map && map->IsStepping()) ||
         UIManager::FetchPanel<UIBase>("PnlFormation");
}

}  // namespace

SaveWatch::Frames::Frames(std::shared_ptr<SaveWatch> watch) : watch_(std::move(watch)) {
  if (watch_ && watch_->depth_++ == 0) watch_->BeforeFrames();
}

SaveWatch::Frames::~Frames() {
  if (watch_ && --watch_->depth_ == 0 && !watch_->ended_) watch_->AfterFrames();
}

void SaveWatch::BeforeFrames() {
  if (IsInBattle()) return;
  if (!IsSaving()) return seen_.clear(), changedByGame_.clear();
  Members now = MembersOf(LiveRecords());
  std::erase_if(changedByGame_, [&](const std::string& member) { return now[member] != seen_[member]; });
  seen_ = std::move(now);
}

void SaveWatch::AfterFrames() {
  if (IsInBattle()) return;
  if (!IsSaving()) return seen_.clear(), changedByGame_.clear();
  Members now = MembersOf(LiveRecords());
  for (const auto& [member, before] : seen_) {
    if (now[member] == before || IsAllowed(member)) continue;
    changedByGame_.insert(member);
    changedAt_ = Time::Now();
  }
  seen_ = std::move(now);
  if (!UIManager::IsOpeningUI() || Time::Now() - changedAt_ >= kSecondsUntilRest) CompareWithFile();
}

void SaveWatch::AtEndOfTest() {
  ended_ = true;
  BeforeFrames();
  if (!IsInBattle()) CompareWithFile();
}

void SaveWatch::CompareWithFile() {
  constexpr size_t kShown = 300;
  if (changedByGame_.empty() || IsInTransaction()) return;
  Members saved = MembersOf(SavedRecords());
  for (const std::string& member : std::exchange(changedByGame_, {})) {
    if (saved[member] == seen_[member]) continue;
    ADD_FAILURE() << "The game changed " << member << " and came to rest without saving it. Call "
                  << "SaveManager::MarkDirty after the change, or TestGame::AllowUnsaved if that is intended.\n"
                  << "  records: " << seen_[member].substr(0, kShown) << "\n"
                  << "  file:    " << saved[member].substr(0, kShown);
  }
}

bool SaveWatch::IsAllowed(const std::string& member) const {
  const auto matches = [&](std::string_view prefix) { return member.starts_with(prefix); };
  return std::ranges::any_of(kExemptMembers, matches) || std::ranges::any_of(allowed_, matches);
}
