/*
 * Plays a whole game in a fixed order and keeps its measurements in the diary. PlayTo takes the
 * levels in turn and splits them into days of ten; PlayLevel walks one level until it is cleared,
 * with town visits and repeats after defeats, and then turns to the night and the challenges. The
 * game's state lives in the shared records behind Player() and Explore(), so the steps affect one
 * another through these. A player who is stuck ends in GiveUp, and false travels up to the caller.
 */
#include "player/SimulatedPlayer.h"

#include <fstream>

#include "challenges/AdventureRankSystem.h"
#include "challenges/BountySystem.h"
#include "collection/MonthlyCardSystem.h"
#include "collection/TombSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/LevelUtil.h"
#include "data/SaveManager.h"
#include "data/SlimeAdventureData.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "data/saves/GameSave.h"
#include "engine/core/Log.h"
#include "engine/platform/Guid.h"
#include "player/SimulatedSlimePlayer.h"
#include "slime/SlimeAchievementSystem.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

constexpr int kLevelsADay = 10;
constexpr int kSecondsADay = 86400;
// The first day does not move the clock, so day 28 is the last one before kNoon.
constexpr int64_t kFirstNoon = TestTime::kNoon - 28 * kSecondsADay;
constexpr int kSlimeRunsADay = 3;

// Beyond these the player counts as stuck.
constexpr int kMostTries = 12, kMostRepeats = 60, kMostSlimeRuns = 120;

// The level needs a boss tile with at least one enemy, as neither is checked.
Foe BossOf(const std::string& levelId) {
  const auto& tiles = ConfigManager::GetLevelConfig(levelId)->Map()->tiles;
  const std::string& id = std::ranges::find(tiles, ExploreTileType::Boss, &ExploreTileData::type)->enemies[0].enemyId;
  return {ConfigManager::GetCharacterConfig(id).element, id};
}

}  // namespace

SimulatedPlayer::SimulatedPlayer(Options options) : options(options), random(options.seed), time(kFirstNoon) {
  clock.startUtc = kFirstNoon;
  SeedEverything();
}

SimulatedPlayer::~SimulatedPlayer() { CommittedRng::SeedNewStreams({}); }

// The order of these draws decides who gets which seed, so a swap changes the game of every seed.
// InitData comes after them, so that the new game is already made with seeded numbers.
void SimulatedPlayer::SeedEverything() {
  Random::Seed(random.Next());
  Guid::Seed(random.Next());
  BountySystem::Rng().Seed(random.Next());
  CommittedRng::SeedNewStreams(random.Next());
  BattleScene::ResetRally();
  DataManager::InitData();
  TestGame::MarkTutorialDone();
}

// --- The course of the game

bool SimulatedPlayer::PlayTo(int level) {
  if (diary.days == 0) StartDay();
  // Continues after the highest cleared level. PlayTo(25) on a new game starts days at the outset
  // and before levels 11 and 21, and ends them after 10 and 20; a later call goes on in the open
  // third day.
  for (int next = Cleared() + 1; next <= std::min(level, kLastLevel); ++next) {
    if (next > 1 && next % kLevelsADay == 1) StartDay();
    if (!PlayLevel(next)) return false;
    if (next > 0 && next % kLevelsADay == 0) EndDay();
    NoteErrors();
  }
  return true;
}

bool SimulatedPlayer::PlayLevel(int level) {
  const std::string id = ToText(level);
  Diary::Level& notes = diary.levels[size_t(level)];
  while (!TombSystem::GetFallen().empty() && notes.repeats < kMostRepeats) ++notes.repeats, Repeat();
  notes.rehearsedDay = Rehearse(id);
  while (true) {
    const std::vector<ExploreData::Member> front = Explore().GetFrontMembers();
    if ((notes.day += Walk(id)).cleared > 0) break;
    for (const ExploreData::Member& member : front) beaten.push_back(member->UID());
    if (++defeats == kMostTries)
      return GiveUp(Format("lost level {0} {1} times, at first with {2}", level, defeats, notes.party));
    feared = BossOf(id);
    Revive();
    if (defeats >= 2) DoubtSomebody();
    VisitTown();
    // For the gold that revives the fallen, and now and then for gems.
    for (bool needsGems = defeats >= 3; std::exchange(needsGems, false) || !TombSystem::GetFallen().empty();) {
      // From the third defeat on, one repeat is played even if nobody has fallen. Repeats before
      // the first walk count towards the same limit.
      if (++notes.repeats > kMostRepeats) return GiveUp(Format("cannot earn enough before level {0}", level));
      Repeat();
    }
  }
  // These belong to the tries at one level. They are reset before the town visit, so that the
  // party is no longer formed against the beaten boss.
  defeats = 0;
  feared = {};
  beaten.clear();
  VisitTown();

  if (level > 0) {
    notes.rehearsedNight = Rehearse(LevelUtil::NightIdOf(id));
    // There is one walk by night, and losing it does not hold the player back.
    notes.night = Walk(LevelUtil::NightIdOf(id));
    VisitTown();
  }
  TakeBounties();
  FightNewLords();
  ClimbLadders();
  if (diary.trialPhases.empty()) FightTrial();
  VisitTown();
  notes.gold = Player().gold, notes.crystal = Player().crystal, notes.chaosCrystal = Player().chaosCrystal;
  return true;
}

bool SimulatedPlayer::PlayToTheEnd() {
  if (!PlayTo(kLastLevel)) return false;
  while (!AdventureRankSystem::IsMaxRank()) {
    if (diary.repeatsAfterLastLevel == kMostRepeats) {
      std::string missing;
      for (const AdventureCondition& condition : AdventureRankSystem::GetConditions())
        if (!condition.Achieved) missing += " " + condition.Description;
      return GiveUp("no last adventure rank, for want of" + missing);
    }
    // A new day passes before repeats 1, 11, 21 and so on.
    if (diary.repeatsAfterLastLevel++ % kLevelsADay == 0) StartDay(), EndDay();
    Repeat();
    TakeBounties();
  }
  while (diary.slimeAllAchievements == 0) {
    if (diary.slimeRuns == kMostSlimeRuns) {
      std::string missing;
      for (const SlimeAchievementId id : SlimeAchievementSystem::AllIds())
        if (!SlimeAchievementSystem::IsClaimed(id)) missing += " " + SlimeAchievementSystem::GetInfo(id).Name;
      return GiveUp("out of reach in the slime adventure:" + missing);
    }
    PlaySlimeRun();
  }
  NoteErrors();
  return true;
}

void SimulatedPlayer::StartDay() {
  if (diary.days++ > 0) {
    clock.Advance(kSecondsADay);
    time.AddDays(1);
  }
  NetworkTimeService::GetUnixTimeAsync();
  // Lets the time request finish, since value() below throws if there is no day stamp yet.
  battle.Run(0);
  MonthlyCardSystem::CollectForDay(Player(), NetworkTimeService::TryGetSessionDayStamp().value());
}

void SimulatedPlayer::EndDay() {
  FightDailyLords();
  for (int i = 0; i < kSlimeRunsADay; ++i) PlaySlimeRun();
  Sweep();
  VisitTown();
  FightTrial();
  PlaySlot();
  VisitTown();
}

// Gems are returned before the roster changes and managed once the party stands. The second Claim
// takes what the visit itself has earned, and Donate comes last so that the other errands can
// spend first.
void SimulatedPlayer::VisitTown() {
  Explore().ConsumeFallenTip();
  Revive();
  ReturnGems();
  Claim();
  Summon();
  DevelopRoster();
  ForgeTrinkets();
  FormParty();
  ManageGems();
  if (feared) FormPartyAgainst(*feared);
  Claim();
  Donate();
}

// --- Problems

bool SimulatedPlayer::GiveUp(const std::string& why) {
  // Logged errors go first, so that the reason is the last problem, which WriteSaveAt throws.
  NoteErrors();
  diary.problems.push_back("stuck: " + why);
  return false;
}

void SimulatedPlayer::NoteErrors() {
  for (const LogEntry& entry : Log::Entries())
    if (entry.level == LogLevel::Error) diary.problems.push_back(Format("level {0}: {1}", Cleared(), entry.text));
  // Without this the same errors would be noted again next time.
  Log::Clear();
}

// --- The save

void SimulatedPlayer::WriteSave(const std::filesystem::path& folder) const {
  const GameSave save{SaveManager::kSaveVersion, "Town", Player().ToSnapshot(), Explore().ToSnapshot(),
                      DataManager::GetSlimeAdventureData().ToSnapshot()};
  std::string json;
  JsonWriter writer(json);
  WriteValue(writer, save);
  std::filesystem::create_directories(folder);
  std::ofstream file(folder / SaveManager::kSaveFileName);
  // The flush belongs to the check, as a full disk may only show when the buffer is written. A
  // file that failed to open is caught here too.
  if (!(file << json << std::flush)) throw std::runtime_error("cannot write a save in " + folder.string());
}

void SimulatedPlayer::WriteSaveAt(int level, const std::filesystem::path& folder, uint64_t seed) {
  SimulatedPlayer player({.seed = seed});
  if (!player.PlayTo(level)) throw std::runtime_error(player.diary.problems.back());
  player.WriteSave(folder);
}

}  // namespace sixfold
