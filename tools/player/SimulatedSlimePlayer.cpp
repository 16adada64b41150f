#include "player/SimulatedSlimePlayer.h"

#include <algorithm>

#include "battle/BattleEvents.h"
#include "data/ConfigManager.h"
#include "player/Listening.h"
#include "slime/SlimeAchievementSystem.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "support/SlimeRolls.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;
constexpr int kRoundCap = 60;

SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

// The slime's own attacks, or the best physical one in the vault.
void LoadSkills(SlimeState& state, bool physical) {
  state.SkillIds = Slimes::LearnableSkillsOf(state.CharacterId);
  if (!physical) return;
  for (const char* skill : {"MouseBite", "WolfBite", "BearClaw", "OwlPeck"})
    if (Data().IsSkillUnlocked(skill)) state.SkillIds = {skill};
}

bool IsStrongerThanClever(const SlimeState& state) {
  return Slimes::GetTotalAptitude(state, AttributeKey::Strength) >
         Slimes::GetTotalAptitude(state, AttributeKey::Intelligence);
}

// The first aptitude whose achievement is missing, once the enhancements that matter for it are bought.
std::optional<AttributeKey> AptitudeToTrain() {
  using enum SlimeEnhanceType;
  for (const SlimeEnhanceType type : {RareAptitude, ExpRate, MapSize})
    if (Data().GetEnhanceLevel(type) < Slimes::kMaxEnhanceLevel) return {};
  for (size_t i = 0; i < std::size(kPrimaryKeys); ++i)
    if (!Data().IsAchievementClaimed(SlimeAchievementId(size_t(SlimeAchievementId::AttributeStrength) + i)))
      return kPrimaryKeys[i];
  return {};
}

}  // namespace

SimulatedSlimePlayer::SimulatedSlimePlayer(TestBattle& battle, uint64_t seed) : battle(battle), random(seed) {
  SeedSlimeStreams(seed * 10);
  Data().SetFormation(Slimes::FirstRunFrontIds(), Slimes::FirstRunBackIds());
  Slimes::EnsureDefaultVaultSkills();
}

// --- A run

bool SimulatedSlimePlayer::PlayRun() {
  trained = AptitudeToTrain();
  const int height = 50 + 5 * Data().GetEnhanceLevel(SlimeEnhanceType::MapSize);
  const int chestLevel = Data().GetEnhanceLevel(SlimeEnhanceType::ChestRate);
  run = &Data().StartNewRun(Slimes::BuildConeMap(21, height, random, Slimes::BuildEnemyPool(), chestLevel), {10, 0});
  party = Slimes::BuildFormationTeamSnapshot().value();
  for (auto& [id, state] : run->TeamStates) LoadSkills(state, false);
  Slimes::RebuildTeamSlots(*run, party);

  bool alive = true;
  while (alive && run->PlayerPos.y < height - 1) {
    run->PlayerPos = ChooseStep();
    alive = Resolve(*run->Map->GetTileData(run->PlayerPos.x, run->PlayerPos.y));
  }
  if (alive) Slimes::AwardClearPoints();
  const std::string anyone = run->FrontIds[0];
  Data().EndRun(alive || run->TeamStates[anyone].Level >= Data().GetCommittedSlime(anyone).Level);
  return alive;
}

// Fights while the party is fit, and makes for springs when it is not.
GridPos SimulatedSlimePlayer::ChooseStep() {
  float health = 0;
  for (const auto& member : party) health += float(member->attributes.Hp()) / float(member->attributes.MaxHp()) / 6;
  const auto worth = [&](GridPos at) {
    const ExploreTileData* tile = run->Map->GetTileData(at.x, at.y);
    if (!tile) return -9;
    if (tile->isTriggered) return 0;
    switch (tile->type) {
      case ExploreTileType::Enemy:
        return health > 0.5f ? 3 : -1;
      case ExploreTileType::Effect:
        return tile->effectType != ExploreEffectType::FullPartySp && health < 0.7f ? 4 : 0;
      case ExploreTileType::Reward:
        return 2;
      case ExploreTileType::Event:
        return 1;
      default:
        return 0;
    }
  };
  const auto [x, y] = run->PlayerPos;
  return std::ranges::max({GridPos{x, y + 1}, GridPos{x - 1, y + 1}, GridPos{x + 1, y + 1}}, {}, worth);
}

bool SimulatedSlimePlayer::Resolve(ExploreTileData& tile) {
  if (tile.type == ExploreTileType::Event) return MeetEvent(), true;
  if (tile.type == ExploreTileType::Altar) {
    for (auto& [id, state] : run->TeamStates) LoadSkills(state, IsStrongerThanClever(state));
    Slimes::RebuildTeamSlots(*run, party);
    return true;
  }
  if (std::exchange(tile.isTriggered, true)) return true;
  if (tile.type == ExploreTileType::Reward) Slimes::OpenChest(run->PlayerPos.y);
  if (tile.type == ExploreTileType::Effect) Slimes::ApplySpring(run, party, tile.effectType);
  return tile.enemies.empty() || FightOnMap(tile);
}

SimulatedSlimePlayer::Team SimulatedSlimePlayer::TakeFittest(Team members) {
  std::ranges::stable_sort(members, std::greater(), [](const auto& member) { return member->attributes.Hp(); });
  members.resize(ExploreData::FrontCount);
  return members;
}

bool SimulatedSlimePlayer::FightOnMap(const ExploreTileData& tile) {
  Team enemies;
  std::vector<EnemyExpDrop> drops;
  for (const EnemySpawn& spawn : tile.enemies) {
    enemies.push_back(CharacterData::Create(spawn.enemyId, spawn.level, Format("Enemy{0}", enemies.size())));
    drops.push_back({spawn.enemyId, spawn.level, ConfigManager::GetCharacterConfig(spawn.enemyId).dropExp});
  }
  if (tile.type == ExploreTileType::Boss) enemies[0]->PromoteToSlimeAdventureBoss();
  const Team front = TakeFittest({party.begin(), party.end()});
  const bool won = battle.FightAsInGame(front, enemies, kRoundCap).win;
  battle.Scene().EndTestBattle();
  battle.Run(0);
  if (!won) return false;

  for (const auto& member : front) member->SyncBattleState();
  Slimes::SyncTeamStatesFromSlots(*run, party);
  if (tile.type == ExploreTileType::Enemy) TryAbsorb(enemies);
  for (const SlimeExpGainResult& gain : Slimes::ApplyExpToTeam(*run, drops))
    for (const std::vector<LevelUpChoice>& cards : gain.PendingChoices) {
      Pick(run->TeamStates[gain.CharacterId], cards);
      Slimes::RefreshStateAfterLevelUp(run->TeamStates[gain.CharacterId]);
    }
  Slimes::RebuildTeamSlots(*run, party);
  Data().AddPoints(Slimes::CalcBattlePoints(drops));
  return true;
}

// Stands for one attempt in each battle, on an enemy at half HP.
void SimulatedSlimePlayer::TryAbsorb(const Team& enemies) {
  CharacterData& target = *enemies.back();
  target.battleAttributes.SetHp(target.battleAttributes.MaxHp() / 2);
  if (random.Range(0, 100) < Slimes::CalcAbsorbRate(target, party[0].get()))
    Slimes::TryLearnSkillFromAbsorb(target.characterId, {}, run);
}

void SimulatedSlimePlayer::MeetEvent() {
  const CommittedRng rng = Slimes::GetEventRng();
  const SlimeEventType type = Slimes::RollEventType(rng);
  if (type == SlimeEventType::RandomTeleport) Slimes::ApplyRandomTeleport(*run, rng);
  if (type == SlimeEventType::MemberLevelDown) Slimes::ApplyMemberLevelDown(*run, rng);
  if (type == SlimeEventType::PartyDamage) Slimes::ApplyPartyDamage(*run, party);
  if (type == SlimeEventType::FreeSkillLearn) Slimes::ApplyFreeSkillLearn(*run, rng);
  if (type == SlimeEventType::PoisonedSpring) Slimes::ApplyPoisonedSpring(*run);
  if (type == SlimeEventType::MemberLevelUp) {
    SlimeState& state = run->TeamStates[Slimes::RandomMemberId(*run, rng)];
    ++state.Level;
    Pick(state, Slimes::RollLevelUpChoices(Slimes::GetLevelUpRng()));
  }
  Slimes::RebuildTeamSlots(*run, party);
}

void SimulatedSlimePlayer::Pick(SlimeState& state, const std::vector<LevelUpChoice>& cards) {
  constexpr int kUse[] = {1, 10, 9, 6, 5, 3};  // in the order of kPrimaryKeys
  const auto worth = [&](const LevelUpChoice& card) {
    return card.Key == trained ? 1000 : card.Value * kUse[std::ranges::find(kPrimaryKeys, card.Key) - kPrimaryKeys];
  };
  Slimes::ApplyLevelUpChoice(state, std::ranges::max(cards, {}, worth));
}

// --- Between runs

bool SimulatedSlimePlayer::FightBoss(const std::string& bossId, int level, bool fullSp, bool physical,
                                     void (*promote)(Character*), int rounds) {
  for (const std::string& id : Slimes::AllSlimeIds()) LoadSkills(Data().GetCommittedSlime(id), physical);
  const ExploreData::Party committed = Slimes::BuildFormationTeamSnapshot().value();
  const Team front = TakeFittest({committed.begin(), committed.end()});
  if (fullSp)
    for (const auto& member : front) member->battleAttributes.SetSp(member->battleAttributes.MaxSp());
  const auto boss = CharacterData::Create(bossId, level, "Boss");
  boss->PromoteToSlimeAdventureBoss();
  const Listening firstRound(BattleEvents::RoundStart, [&](const EventParam&) {
    if (promote) std::exchange(promote, nullptr)(battle.Scene().GetEnemies()[0].Get());
  });
  const bool won = battle.FightAsInGame(front, {boss}, rounds).win;
  battle.Run(0);
  return won;
}

void SimulatedSlimePlayer::FightTrials() {
  if (!SlimeTrialSystem::IsUnlocked()) return;
  for (const AttributeKey type : kPrimaryKeys)
    while (!SlimeTrialSystem::IsFullyCleared(type)) {
      const int difficulty = SlimeTrialSystem::GetNextDifficulty(type);
      Data().SetPendingTrial(type, difficulty);
      if (!FightBoss(SlimeTrialSystem::GetBossCharacterId(type), SlimeTrialSystem::GetBossLevel(difficulty), false,
                     type == AttributeKey::Strength, SlimeTrialSystem::PromoteBoss, kRoundCap))
        break;
      Data().SetTrialClearedTier(type, difficulty);
      Data().AddPoints(SlimeTrialSystem::GetClearPoints(difficulty));
    }
  Data().ClearPendingTrial();
}

int SimulatedSlimePlayer::FightShowdown() {
  using Showdown = SlimeShowdownSystem;
  if (!Showdown::IsUnlocked()) return 0;
  int damage = 0;
  const auto bankAndGrow = [&] {
    Character* boss = battle.Scene().GetEnemies()[0].Get();
    damage += boss->BattleAttributes().MaxHp() - boss->BattleAttributes().Hp();
    Showdown::GrowBossPerRound(boss);
  };
  const Listening roundEnd(BattleEvents::RoundEnd, [&](const EventParam&) { bankAndGrow(); });
  FightBoss(Showdown::kBossId, Showdown::kBossLevel, true, false, Showdown::PromoteBoss, Showdown::kRounds);
  bankAndGrow();  // a round that a defeat has cut short

  const auto reached =
      std::ranges::count_if(Showdown::kGradeTiers, [&](auto tier) { return tier.minDamage <= damage; });
  Data().RecordShowdownGradeEver(int(reached) - 1);
  Data().AddPoints(Showdown::kGradeTiers[reached - 1].smallPoints);
  return damage;
}

void SimulatedSlimePlayer::ClaimAndEnhance() {
  using enum SlimeEnhanceType;
  for (const SlimeEnhanceType type : {ExpRate, MapSize, RareAptitude, PositiveEvent, ChestRate}) {
    bool gotAll = false;
    for (const SlimeAchievementId id : SlimeAchievementSystem::AllIds()) SlimeAchievementSystem::TryClaim(id, gotAll);
    while (Slimes::TryUpgradeEnhance(type)) continue;
  }
}

}  // namespace sixfold
