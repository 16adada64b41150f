/*
 * Plays the slime adventure by calling the game's own systems directly, on the shared slime and
 * explore data of DataManager. PlayRun picks the aptitude to train, walks the map with ChooseStep
 * and TakeStep until the last row or a failed step, and then closes the run; the choices asked for
 * on the way are answered by the SlimePrompts overrides. Trials and the showdown load the
 * committed slimes' skills, start their challenge and go through the same Fight, which gathers
 * stalemates. ClaimAndEnhance buys the enhancements that AptitudeToTrain looks at.
 */
#include "player/SimulatedSlimePlayer.h"

#include <algorithm>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "player/AutoFight.h"
#include "slime/SlimeAchievementSystem.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;
constexpr int kFairAbsorbRate = 50;  // percent
constexpr int kRehearsals = 5;       // of each trial

SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }
ExploreData& Explore() { return DataManager::GetExploreData(); }

// The slime's own attacks, or the best physical one in the vault.
void LoadSkills(SlimeState& state, bool physical) {
  state.SkillIds = Slimes::LearnableSkillsOf(state.CharacterId);
  if (!physical) return;
  // The loop runs on after a match, so the last unlocked name wins: with SlimeBump and BearClaw
  // unlocked, the slime fights with BearClaw alone. With none unlocked it keeps its own attacks.
  for (const char* skill : {"SlimeBump", "WolfBite", "BearClaw", "MouseBite", "OwlPeck"})
    if (Data().IsSkillUnlocked(skill)) state.SkillIds = {skill};
}

bool IsStrongerThanClever(const SlimeState& state) {
  return Slimes::GetTotalAptitude(state, AttributeKey::Strength) >
         Slimes::GetTotalAptitude(state, AttributeKey::Intelligence);
}

// The first aptitude whose achievement is missing, once the enhancements that matter for it are bought; then that of
// the first trial that is left.
std::optional<AttributeKey> AptitudeToTrain() {
  using enum SlimeEnhanceType;
  // Without an answer PickCard goes by general use alone, since an empty optional equals no key.
  for (const SlimeEnhanceType type : {RareAptitude, ExpRate, MapSize})
    if (Data().GetEnhanceLevel(type) < Slimes::kMaxEnhanceLevel) return {};
  // Relies on the attribute achievements following AttributeStrength in the order of kPrimaryKeys.
  for (size_t i = 0; i < std::size(kPrimaryKeys); ++i)
    if (!Data().IsAchievementClaimed(SlimeAchievementId(size_t(SlimeAchievementId::AttributeStrength) + i)))
      return kPrimaryKeys[i];
  for (const AttributeKey trial : kPrimaryKeys)
    if (SlimeTrialSystem::GetNextDifficulty(trial) >= 0) return trial;
  return {};
}

template <class T>
Task<T> AtOnce(T answer) {
  co_return answer;
}
Task<> AtOnce() { co_return; }

void LoadCommittedSkills(bool physical) {
  for (const std::string& id : Slimes::AllSlimeIds()) LoadSkills(Data().GetCommittedSlime(id), physical);
}

// False for an enemy without learnable skills, since all_of holds for an empty list.
bool HasNewSkill(const CharacterData& enemy) {
  return !std::ranges::all_of(Slimes::LearnableSkillsOf(enemy.CharacterId()),
                              [](const std::string& skill) { return Data().IsSkillUnlocked(skill); });
}

// Fights while the party is fit, and makes for springs when it is not.
int ChooseStep() {
  float health = 0;
  for (const auto& member : Explore().GetMembers())
    health += float(member->attributes.Hp()) / float(member->attributes.MaxHp()) / ExploreData::PartySize;
  const GridPos from = Explore().GetPlayerPos();
  const auto worth = [&](int step) {
    const ExploreTileData* tile = Explore().GetTileData(from.x + step, from.y + 1);
    // Off the map, and worth less than any tile, so it is chosen only when all three tiles ahead
    // are missing.
    if (!tile) return -9;
    if (tile->isTriggered) return 0;
    switch (tile->type) {
      case ExploreTileType::Enemy:
        return health > 0.5f ? 3 : -1;
      case ExploreTileType::Effect:
        // Below 0.7 such a spring (4) beats an enemy (3), and from 0.5 down an enemy (-1) is worse
        // than an empty tile. At 0.6 the order is thus spring, enemy, reward, event.
        return tile->effectType != ExploreEffectType::FullPartySp && health < 0.7f ? 4 : 0;
      case ExploreTileType::Reward:
        return 2;
      case ExploreTileType::Event:
        return 1;
      default:
        return 0;
    }
  };
  // The first of equals wins, so a tie goes straight on if it can.
  return std::ranges::max({0, -1, 1}, {}, worth);
}

// A selection sort that stops after the front. It compares Hp in points, not as a share of MaxHp,
// and on a tie the member already in the slot stays.
void PutFittestInFront() {
  const ExploreData::Party& slots = Explore().GetSlots();
  for (int slot = 0; slot < ExploreData::FrontCount; ++slot) {
    const auto fittest = std::ranges::max_element(slots.begin() + slot, slots.end(), {},
                                                  [](const auto& member) { return member->attributes.Hp(); });
    Explore().SwapSlots(slot, int(fittest - slots.begin()));
  }
}

}  // namespace

SimulatedSlimePlayer::SimulatedSlimePlayer(TestBattle& battle) : battle(battle) {
  Data().SetFormation(Slimes::FirstRunFrontIds(), Slimes::FirstRunBackIds());
}

// --- A run

bool SimulatedSlimePlayer::PlayRun() {
  trained = AptitudeToTrain();
  LoadCommittedSkills(false);
  Slimes::StartNewRunAndEnter();
  bool alive = true;
  while (alive && Explore().GetPlayerPos().y < Explore().GetMap().height - 1) alive = TakeStep(ChooseStep());

  // Read while the run is live, before it is ended below. After a loss this one slime speaks for
  // the team: at level 7 against a committed 9 the argument is false, at 9 it is true.
  const SlimeState& anyone = Slimes::LiveRun()->TeamStates[Data().FormationFront()[0]];
  Slimes::EndRunAndReturnToTown(alive || anyone.Level >= Data().GetCommittedSlime(anyone.CharacterId).Level);
  Slimes::ConsumeReopenPanel();
  if (alive && notes.easyTrials.empty()) RehearseEasyTrials();
  return alive;
}

// With what PnlExplore does at each step.
bool SimulatedSlimePlayer::TakeStep(int step) {
  ExploreData& explore = Explore();
  PutFittestInFront();
  ExploreStepResult result;
  if (!explore.TryStep(step, result)) return false;
  if (!result.ShouldTrigger) return true;
  // A copy, so that the tile reads the same below whatever the fight or the commit does to the
  // map.
  const ExploreTileData tile = *result.TileData;
  if (!tile.enemies.empty()) {
    // Asked before the fight, so that a victory cannot change the answer.
    const bool isUnbeaten = tile.type == ExploreTileType::Boss && !Data().HasEverClearedRun();
    const FightOutcome outcome = FightOnMap();
    if (isUnbeaten) ++notes.boss.bosses, notes.boss.bossRounds += outcome.rounds, notes.boss.cleared += outcome.win;
    return outcome.win;
  }

  explore.CommitPendingStep();
  SlimeRunState& run = *Slimes::LiveRun();
  if (tile.type == ExploreTileType::Reward) Slimes::OpenChest(explore.GetPlayerPos().y);
  if (tile.type == ExploreTileType::Effect) Slimes::ApplySpring(&run, explore.GetSlots(), tile.effectType);
  if (tile.type == ExploreTileType::Event)
    Slimes::PlayAndSaveEvent(Slimes::RollEventType(Slimes::GetEventRng()), Slimes::GetEventRng());
  if (tile.type == ExploreTileType::Altar) {
    for (auto& [id, state] : run.TeamStates) LoadSkills(state, IsStrongerThanClever(state));
    Slimes::RebuildLiveParty();
  }
  return true;
}

FightOutcome SimulatedSlimePlayer::FightOnMap() {
  // The rate is worked out only for an enemy with something to teach, and for the ally whose turn
  // it is when the question comes. Exactly 50 is enough.
  const auto wantsToAbsorb = [&](const CharacterData& enemy) {
    return HasNewSkill(enemy) &&
           Slimes::CalcAbsorbRate(enemy, battle.Scene().CurrentAlly()->Data().get()) >= kFairAbsorbRate;
  };
  return Fight(wantsToAbsorb);
}

FightOutcome SimulatedSlimePlayer::Fight(const std::function<bool(const CharacterData&)>& wantsToAbsorb) {
  const FightOutcome outcome = AutoFight(battle, wantsToAbsorb);
  if (!outcome.stalemate.empty()) stalemates.push_back(outcome.stalemate);
  return outcome;
}

// --- Its answers

Task<bool> SimulatedSlimePlayer::Ask(std::string, std::string, std::string) { return AtOnce(false); }
Task<> SimulatedSlimePlayer::ShowMemberLevelUpIntro(std::string, std::string) { return AtOnce(); }

// A card for the trained aptitude counts 1000, the others their value times the use of their key:
// 3 points of the second key (30) beat 5 of the fifth (25). Keys must come from kPrimaryKeys, as
// their place there is the index into kUse. A tie goes to the earlier card.
Task<int> SimulatedSlimePlayer::PickCard(std::string, int, std::vector<LevelUpChoice> cards) {
  constexpr int kUse[] = {1, 10, 9, 6, 5, 3};  // in the order of kPrimaryKeys
  const auto worth = [&](const LevelUpChoice& card) {
    return card.Key == trained ? 1000 : card.Value * kUse[std::ranges::find(kPrimaryKeys, card.Key) - kPrimaryKeys];
  };
  return AtOnce(int(std::ranges::max_element(cards, {}, worth) - cards.begin()));
}

// --- Between runs

bool SimulatedSlimePlayer::FightTrial(AttributeKey type) {
  LoadCommittedSkills(type == AttributeKey::Strength);
  // An empty text means that the challenge has started; without that there is no fight.
  return SlimeTrialSystem::TryStartChallenge(type).empty() && Fight().win;
}

void SimulatedSlimePlayer::FightTrials() {
  for (const AttributeKey type : kPrimaryKeys)
    while (FightTrial(type)) continue;
  SlimeTrialSystem::ConsumeReopenPanel();
}

void SimulatedSlimePlayer::RehearseEasyTrials() {
  // The save goes back after each fight, so all rehearsals of a trial meet the same difficulty and
  // a win does not lead on to the next. The stalemates are put back at the end, while the notes
  // keep the counts.
  const SlimeAdventureSave before = Data().ToSnapshot();
  const std::vector<std::string> stalematesBefore = stalemates;
  for (const AttributeKey type : kPrimaryKeys)
    for (int i = 0; i < kRehearsals; ++i) {
      notes.easyTrials[type] += {.count = 1, .cleared = FightTrial(type)};
      Data().LoadSnapshot(before);
    }
  stalemates = stalematesBefore;
  SlimeTrialSystem::ConsumeReopenPanel();
}

void SimulatedSlimePlayer::FightShowdown() {
  LoadCommittedSkills(false);
  if (!SlimeShowdownSystem::TryStartChallenge().empty()) return;
  Fight();
  SlimeShowdownSystem::ConsumeReopenPanel();
  std::string message;
  SlimeShowdownSystem::ClaimDailyReward(message);
}

void SimulatedSlimePlayer::ClaimAndEnhance() {
  using enum SlimeEnhanceType;
  // The order is the priority: one enhancement is raised until it is refused before the next is
  // tried. Claims are repeated before each, so that what the last upgrades have earned can pay for
  // the next.
  for (const SlimeEnhanceType type : {ExpRate, MapSize, RareAptitude, PositiveEvent, ChestRate}) {
    bool gotAll = false;
    for (const SlimeAchievementId id : SlimeAchievementSystem::AllIds()) SlimeAchievementSystem::TryClaim(id, gotAll);
    while (Slimes::TryUpgradeEnhance(type)) continue;
  }
}

}  // namespace sixfold
