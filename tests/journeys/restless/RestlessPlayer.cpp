#include "journeys/restless/RestlessPlayer.h"

#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "challenges/BountySystem.h"
#include "data/CommittedRng.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "data/SlimeAdventureData.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/ItemConfig.h"
#include "data/configs/LevelConfig.h"
#include "engine/platform/Files.h"
#include "engine/platform/Guid.h"
#include "explore/ExploreData.h"
#include "roster/RankSystem.h"
#include "shell/GameManager.h"
#include "slime/SlimeAdventureSystem.h"
#include "support/SaveWatch.h"
#include "support/StalledVideo.h"
#include "town/StorySystem.h"

namespace sixfold {
namespace {

// The records as they are after loading, which mends some things.
GameSave Records() {
  PlayerData loaded;
  loaded.LoadSnapshot(DataManager::GetPlayerData().ToSnapshot());
  SlimeAdventureSave slimes = DataManager::GetSlimeAdventureData().ToSnapshot();
  slimes.currentRun = {};  // a step is saved when it is complete
  return {.player = loaded.ToSnapshot(), .slimeAdventure = slimes};
}

// What a slime absorbs is saved with the end of its battle. A restart before that brings the enemy back.
void ForgetAbsorbing(GameSave& save) {
  save.slimeAdventure.unlockedSkillIds.clear();
  std::erase_if(save.player.rngStates, [](const auto& stream) { return stream.key == "SlimeAdventure:Absorb"; });
}

// A way to the boss. Maps have no dead ends.
std::vector<int> WayThrough(const ExploreMapData& map) {
  std::vector<int> way;
  for (GridPos at{map.startX, map.startY}; at.y < map.height - 1; ++at.y) {
    const auto leadsOn = [&](int step) {
      const ExploreTileType tile = map.GetTile(at.x + step, at.y + 1);
      return tile != ExploreTileType::Empty && tile != ExploreTileType::Obstacle;
    };
    way.push_back(leadsOn(0) ? 0 : leadsOn(1) ? 1 : -1);
    at.x += way.back();
  }
  return way;
}

// The first member of the party, whom the character panel shows first, becomes one whose skin has a video. That sounds
// in place of the music.
void LeadWithMovingSkin(GameSave& save) {
  const std::string who = "Seravine", skin = "Seravine_Skin1";
  const auto isHers = [&](const auto& record) { return record.characterId == who; };
  PlayerSave& player = save.player;
  auto her = std::ranges::find_if(player.servants, isHers);
  if (her == player.servants.end())
    her = player.servants.insert(her, {.uid = who, .characterId = who, .level = player.servants.front().level});
  auto& party = save.explore.slots;
  if (std::ranges::find(party, her->uid, &SlotSave::uid) == party.end()) party.at(0).uid = her->uid;
  std::erase_if(player.unlockedSkins, isHers);
  std::erase_if(player.skinSelections, isHers);
  player.unlockedSkins.push_back({who, skin});
  player.skinSelections.push_back({who, skin, true});
}

void Put(const std::filesystem::path& path, const std::optional<Bytes>& bytes) {
  std::error_code ignored;
  if (bytes)
    Files::Replace(path, *bytes);
  else
    std::filesystem::remove(path, ignored);
}

}  // namespace

RestlessPlayer::RestlessPlayer(int seed, Coverage& coverage) : seed(seed), coverage(coverage) {
  Random::Seed(uint64_t(seed));
  Guid::Seed(~uint64_t(seed));  // unlike the seed that the saves were played with
  BountySystem::Rng().Seed(uint64_t(seed));
  CommittedRng::SeedNewStreams(uint64_t(seed));
  Settings::Set("cloud.host", "");
  if (origin != Origin::New && origin != Origin::Gifted) {
    GameSave save = PlayedSave(origin == Origin::Early    ? Progress::Early
                               : origin == Origin::Middle ? Progress::Middle
                                                          : Progress::Late);
    Rewind(save);
    WriteSave(hasSavings ? WithSavings(save) : save);
  }
  Start();
}

RestlessPlayer::~RestlessPlayer() {
  time.reset();
  game.reset();
  BattleSettings::SetAutoBattle(false);
  CommittedRng::SeedNewStreams(std::nullopt);
  Settings::Reload();
}

// The game compares its records with the save file around each wait. That is slow, so several acts share one.
void RestlessPlayer::Play(int wanted) {
  constexpr int kLongestBurst = 60;
  while (presses < wanted && !failed) {
    int acts = 1 + Roll(kLongestBurst);
    game->WaitFor([&] {
      for (; acts > 0 && !failed && !wantsRestart; --acts) Act();
      return true;
    });
    if (testing::Test::HasFailure()) Fail("see above");
    if (!failed && std::exchange(wantsRestart, false)) Restart();
  }
  if (!failed) CheckGrowth();
}

std::string RestlessPlayer::Summary() const {
  std::string fights;
  for (const std::string& kind : endedFights) fights += " " + kind;
  return Format("seed {0}: {1} presses, {2} starts, {3} towns, {4} battles, level {5}; town {6}; fought{7}", seed,
                presses, starts, allTowns, battles, highest, grown.second, fights);
}

// The simulated player has seen the stories and climbed each ladder until it lost. This leaves something to do.
void RestlessPlayer::Rewind(GameSave& save) {
  PlayerSave& player = save.player;
  for (int* stage :
       {&player.arenaHumanCleared, &player.arenaMonsterCleared, &player.arenaTowerCleared, &player.arenaChaosCleared})
    *stage = Roll(*stage + 1);
  for (int& tier : save.slimeAdventure.trialClearedTier) tier -= Roll(tier + 2);
  if (Roll(2)) player.bountySlots.clear();
  LeadWithMovingSkin(save);
  for (const auto story : {StorySystem::kStory8Mark, StorySystem::kStory20Mark})
    if (Roll(6) == 0) std::erase(player.completedGuides, story);
}

void RestlessPlayer::Start() {
  ++starts;
  game = std::make_unique<TestGame>(TestGame::Start::Launched,
                                    origin == Origin::Gifted ? TestGame::Tutorial::Done : TestGame::Tutorial::Pending);
  time.emplace(networkTime);
  time->SetOnline(isOnline);
  answersDue.reset();
  if (seed % 3 == 0) DelayVideos(0.4);
  towns.clear();
  controls.clear();
  lastSwitch = lastRound = -1;
  Wait(0.5);
}

// The program dies, or is closed; what was gained before is there afterwards.
void RestlessPlayer::Restart() {
  CheckGrowth();
  const bool dies = Roll(3) > 0;
  Note(dies ? "dies in " + Scene() : "quits in " + Scene());
  // A lost boss fight is saved after the coaching, and a slime's win or event after its last card. Until then a restart
  // goes back to before it.
  const BattleScene* battle = BattleScene::Current();
  const SlimeRunState* run = SlimeAdventureSystem::LiveRun();
  const bool isCoached = battle && battle->IsBossBattle() && !battle->IsFighting() && game->Find("TxtBubble");
  const bool holdsSave = isCoached || (run && run->HoldsSave && IsAPanelOpen());
  const bool compares = !holdsSave && IsPlaying() && GameManager::GetCurScene() &&
                        GameManager::GetCurScene()->IsInitOver() && !DataManager::GetExploreData().IsPrologueActive();
  // The story's battle is saved as fought with the end of the scene that follows it.
  const bool isInEpilogue = battle && battle->Kind().Class().name == "StoryBattle" && !battle->IsFighting();
  const bool mayAbsorb = battle && battle->IsSlimeAdventureBattle();
  GameSave before = Records();
  if (!battle) before.player.storyPendingBattle.clear();  // until it begins, the town tells its story again
  const std::optional<Bytes> saved = Files::Find(SaveFile::Main()), older = Files::Find(SaveFile::Backup());
  time.reset();
  game.reset();
  if (dies) {
    Put(SaveFile::Main(), saved);
    Put(SaveFile::Backup(), older);
  }
  Start();
  if (failed || !compares) return;  // the prologue begins again without a title
  if (!game->WaitForScene("Title")) return Fail("the title does not come");
  if (!SaveManager::Load()) return Fail("the save does not load");
  if (isInEpilogue && StorySystem::GetPendingBattle()) before.player.storyPendingBattle = StorySystem::kStory20Battle;
  GameSave after = Records();
  if (mayAbsorb) ForgetAbsorbing(before), ForgetAbsorbing(after);
  if (const std::string lost = SaveWatch::Difference(before, after); !lost.empty()) Fail("a restart changed " + lost);
}

void RestlessPlayer::ChangeNetwork() {
  constexpr int kHour = 3600;
  if (Roll(3) == 0) {
    isOnline = !isOnline;
    Note(isOnline ? "finds the network" : "loses the network");
    return time->SetOnline(isOnline);
  }
  const int hours = 1 + Roll(40), seconds = hours * kHour;
  networkTime += seconds;
  if (Roll(2)) {  // what is open turns to the new day
    Note("sleeps for hours");
    return time->Sleep(hours);
  }
  Note("comes back hours later");
  time->Set(networkTime);
  static_cast<ManualClock&>(SystemClock::Current()).startUtc += seconds;
}

// What was asked for in one place is answered in another.
void RestlessPlayer::DelayAnswers() {
  constexpr int kLongest = 15;  // seconds: three servers, five for each
  if (!answersDue && Roll(10) == 0) {
    Note("waits for the network");
    time->HoldAnswers();
    answersDue = Time::RealNow() + Roll(kLongest);
  } else if (answersDue && Time::RealNow() >= *answersDue) {
    Note("gets the network's answers");
    time->SendHeldAnswers();
    answersDue.reset();
  }
}

void RestlessPlayer::Gift() {
  Note("has played for long");
  isGifted = true;
  ledger = {};
  PlayerData& player = DataManager::GetPlayerData();
  const int levels = 1 + Roll(9);
  for (int level = 0; level <= levels; ++level)
    for (const std::string& id : {ToText(level), ToText(level) + "N"}) {
      if (!ConfigManager::GetLevelConfig(ToText(level)) || Roll(4) == 0) continue;
      player.MarkLevelCleared(id);
      player.RecordLevelStars(id, Roll(2) ? 7 : Roll(8));
      player.RecordIdleRoute(id, WayThrough(*ConfigManager::GetLevelConfig(ToText(level))->Map()));
    }
  const auto& fighters = ConfigManager::GetAllCharacterConfigs();
  for (int i = Roll(35); i > 0; --i)
    RankSystem::TryAcquire(fighters[size_t(Roll(int(fighters.size())))]->characterId, 1 + Roll(25));
  for (const ItemConfig* item : ConfigManager::GetAllItemConfigs()) {
    if (Roll(2)) player.TryAddToBackpack(item->itemId, 1 + Roll(5));
    if (Roll(2)) player.AddToWarehouse(item->itemId, 1 + Roll(50));
  }
  for (const char* guide : {"FormationAssist", "AutoBattle", "TombDeathIntro", "NightTorchIntro"})
    if (Roll(2)) player.completedGuides.Remove(guide);
  player.AddGold(Roll(100000));
  player.AddCrystal(Roll(1000));
  player.AddIdleTicket(Roll(5));
  player.AddSweepTicket(Roll(5));
  if (Roll(4)) DataManager::GetExploreData().FillFormationAuto();
  SaveManager::MarkDirty();
  Recount();
  Frames(1);
}

}  // namespace sixfold
