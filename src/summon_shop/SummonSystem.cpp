/*
 * Runs character summons, from checking the pool to saving the results. TrySummon and
 * TryFreeSummon refuse first, then pay or use up the free pull, and then go through RollAndSave to
 * RollBatch, where a Roller decides each pull and AcquireOne gives the character to the player.
 * Pity, featured misses and first-time marks live in the player data and change while the pulls
 * are drawn, so a batch cannot be rolled as a mere preview. Other methods supply prices, unlock
 * checks and the timed activation of a pool.
 */
#include "summon_shop/SummonSystem.h"

#include <algorithm>

#include "challenges/RankPrivileges.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"
#include "data/configs/SummonPoolConfig.h"
#include "engine/core/Numbers.h"

namespace sixfold {
namespace {

using Characters = SummonSystem::Characters;

constexpr std::string_view kTavernPoolId = "Human", kFirstSingleCharacterId = "Fairy";
constexpr std::string_view kLimitedPoolId = "SeravineLimited";
constexpr int kDaySeconds = 86400, kLimitedPoolSeconds = 7 * kDaySeconds;

SummonBatch Refuse(std::string reason) { return {.FailReason = std::move(reason)}; }

// Entries that resolve to no character are left out, so the pointers returned are not null.
// Duplicates stay: a character listed twice is twice as likely in Pick.
Characters FilterValid(const std::vector<ConfigRef<CharacterConfig>>& entries) {
  Characters valid;
  for (const auto& entry : entries)
    if (const CharacterConfig* character = entry.Get()) valid.push_back(character);
  return valid;
}

SummonResult AcquireOne(const CharacterConfig& character) {
  const AcquireResult acquired = RankSystem::TryAcquire(character.characterId, 1);
  return {character.characterId, character.race, acquired.Outcome, acquired.Refund, acquired.ShadowCount};
}

// The player's very first chaos ten is nine humans and then a chaos being.
enum class Chaos { ByChance, Suppressed, Forced };

// The pulls of one summon. The order of the draws is part of the rules.
struct Roller {
  const SummonPoolConfig& pool;
  const CharacterConfig* directed;
  // These initialisers read pool, so pool has to be declared before them.
  Characters humans = FilterValid(pool.humanPool), chaosBeings = FilterValid(pool.chaosPool);
  CommittedRng rng = Player().GetRng("Summon:" + pool.poolId);

  bool IsChaosPossible() const {
    // An empty chaos list is enough while a featured character is active, because DecideUp then
    // takes that one.
    return pool.chaosRate > 0 && (!chaosBeings.empty() || SummonSystem::IsUpActive(pool));
  }

  // The list must not be empty. ValidatePool has refused pools without humans, and RollOne gets to
  // the chaos list only after IsChaosPossible and DecideUp have ruled out an empty one.
  const CharacterConfig& Pick(const Characters& from) { return *from[size_t(rng.Range(0, int(from.size())))]; }

  bool DecideChaos(Chaos chaos) {
    const int pity = Player().GetSummonPity(pool.poolId);
    // Pity counts the misses since the last chaos result. With a pityCount of 10, nine misses make
    // it 9, and the tenth pull is certain.
    const bool pityHit = pool.pityCount > 0 && pity >= pool.pityCount - 1;
    // A pity hit, like a forced or suppressed pull, takes no number from rng. Drawing one anyway
    // would shift the results that follow.
    const bool isChaos = chaos == Chaos::ByChance ? pityHit || rng.Value() < pool.chaosRate : chaos == Chaos::Forced;
    if (pool.pityCount > 0) Player().SetSummonPity(pool.poolId, isChaos ? 0 : AddSaturated(pity, 1));
    return isChaos;
  }

  // The featured character is a pool's first chaos result, and the next one after each miss.
  bool DecideUp() {
    PlayerData& player = Player();
    // With nobody else to give, the featured character is taken and the marks below stay as they
    // are.
    if (chaosBeings.empty()) return true;
    if (!player.IsSummonUpFirstChaosDone(pool.poolId)) {
      player.MarkSummonUpFirstChaosDone(pool.poolId);
      return true;
    }
    // A miss sets the flag, so the next decision is taken without a draw and clears it again. Two
    // misses therefore never follow each other.
    const bool taken = player.GetSummonUpMissed(pool.poolId) || rng.Value() < pool.upRate;
    player.SetSummonUpMissed(pool.poolId, !taken);
    return taken;
  }

  const CharacterConfig& RollOne(Chaos chaos) {
    // If chaos is impossible, DecideChaos is not called and pity does not move.
    if (!IsChaosPossible() || !DecideChaos(chaos)) return Pick(humans);
    // A directed character replaces the chaos result before DecideUp, so the featured marks are
    // not touched.
    if (directed) return *directed;
    if (SummonSystem::IsUpActive(pool) && DecideUp()) return *pool.upCharacter.Get();
    return Pick(chaosBeings);
  }
};

std::vector<SummonResult> RollBatch(const SummonPoolConfig& pool, int count, const CharacterConfig* directed) {
  PlayerData& player = Player();
  // A free single gets here too and can use up this fixed first result. If the character is not in
  // the config, the mark stays unset and the pull is rolled normally.
  if (count == 1 && pool.poolId == kTavernPoolId && !player.TavernFirstSingleDone())
    if (const CharacterConfig* first = ConfigManager::FindCharacterConfig(kFirstSingleCharacterId)) {
      player.SetTavernFirstSingleDone(true);
      return {AcquireOne(*first)};
    }

  Roller roller{pool, directed};
  // Where chaos is impossible the mark is not spent, since the forced pull could not be honoured.
  const bool firstTen =
      count == SummonSystem::kTen && pool.useChaosCrystal && !player.AstralFirstTenDone() && roller.IsChaosPossible();
  if (firstTen) player.SetAstralFirstTenDone(true);
  std::vector<SummonResult> results;
  for (int pull = 1; pull <= count; ++pull) {
    // In the first ten, pulls 1 to 9 are suppressed and pull 10 is forced.
    const Chaos chaos = !firstTen ? Chaos::ByChance : pull == count ? Chaos::Forced : Chaos::Suppressed;
    results.push_back(AcquireOne(roller.RollOne(chaos)));
  }
  return results;
}

SummonBatch RollAndSave(const SummonPoolConfig& pool, int count, const CharacterConfig* directed) {
  SummonBatch batch{.Success = true, .Results = RollBatch(pool, count, directed)};
  // Marks the save once the pulls are done, which also covers the payment or free-pull mark made
  // by the caller.
  SaveManager::MarkDirtyAndUploadCloud();
  return batch;
}

}  // namespace

// --- Summons

SummonBatch SummonSystem::TrySummon(const SummonPoolConfig* pool, int count, const CharacterConfig* directed) {
  if (const std::string error = ValidatePool(pool, count); !error.empty()) return Refuse(error);
  if (const std::string error = ValidateDirected(pool, directed); !error.empty()) return Refuse(error);
  // Any count but ten is sold at the single price, so 3 pulls at 100 cost 300, and a pool without
  // that price sells tens only.
  if (count != kTen && pool->costSingle <= 0) return Refuse("该卡池未开放单抽");

  const TenCost cost = count == kTen ? GetTenCost(pool, directed) : TenCost{MultiplySaturated(pool->costSingle, count)};
  PlayerData& player = Player();
  const bool paid = pool->useChaosCrystal ? player.SpendChaosCrystal(cost.Price) : player.SpendCrystal(cost.Price);
  if (!paid) return Refuse(GetLackMessage(*pool));
  // Marked only after the payment, so a refusal for lack of crystals keeps the discount.
  if (cost.FirstDiscount) player.MarkSummonFirstTenUsed(pool->poolId);
  return RollAndSave(*pool, count, directed);
}

SummonBatch SummonSystem::TrySummonTen(const SummonPoolConfig* pool, const CharacterConfig* directed) {
  return TrySummon(pool, kTen, directed);
}

SummonBatch SummonSystem::TryFreeSummon(const SummonPoolConfig* pool) {
  if (const std::string error = ValidatePool(pool, 1); !error.empty()) return Refuse(error);
  if (!pool->dailyFreeSummon) return Refuse("该卡池未开放免费单抽");
  // The day comes from network time; without it the free pull is refused.
  const std::optional<int> today = NetworkTimeService::TryGetSessionDayStamp();
  if (!today) return Refuse("免费单抽需联网校时，请检查网络");
  if (Player().IsFreeSummonUsedToday(*today)) return Refuse("今日免费次数已用完");

  // Only the day is passed, not the pool, so pools with a free pull share one a day.
  Player().MarkFreeSummonUsed(*today);
  return RollAndSave(*pool, 1, nullptr);
}

bool SummonSystem::HasFreeSummonAvailable(const SummonPoolConfig* pool) {
  if (!pool || !pool->dailyFreeSummon) return false;
  const std::optional<int> today = NetworkTimeService::TryGetSessionDayStamp();
  return today && !Player().IsFreeSummonUsedToday(*today);
}

// --- Prices

SummonSystem::TenCost SummonSystem::GetTenCost(const SummonPoolConfig* pool, const CharacterConfig* directed) {
  if (!pool) return {};
  // Comes before the first-ten price, so a directed ten neither gets that discount nor uses it up.
  if (directed && IsDirectedEnabled(pool)) return {pool->directedCostTen};
  if (pool->costTenFirst > 0 && !Player().IsSummonFirstTenUsed(pool->poolId)) return {pool->costTenFirst, true};
  return {pool->costTen};
}

int SummonSystem::GetBalance(const SummonPoolConfig& pool) {
  return pool.useChaosCrystal ? Player().ChaosCrystal() : Player().Crystal();
}

std::string SummonSystem::GetLackMessage(const SummonPoolConfig& pool) {
  return pool.useChaosCrystal ? "混沌水晶不足" : "水晶不足";
}

// --- Pools

bool SummonSystem::IsDirectedEnabled(const SummonPoolConfig* pool) {
  // A directed character only replaces chaos results, so a pool with no chaos rate cannot offer
  // one.
  return pool && pool->directedEnabled && pool->chaosRate > 0 && !GetDirectedCandidates(pool).empty();
}

Characters SummonSystem::GetDirectedCandidates(const SummonPoolConfig* pool) {
  return pool ? FilterValid(pool->chaosPool) : Characters();
}

bool SummonSystem::IsUpActive(const SummonPoolConfig& pool) { return pool.upCharacter && pool.upRate > 0; }

std::string SummonSystem::ValidatePool(const SummonPoolConfig* pool, int count) {
  if (!pool || count <= 0 || FilterValid(pool->humanPool).empty()) return "卡池尚未配置";
  if (!IsUnlocked(*pool)) return "该卡池尚未解锁";
  return {};
}

std::string SummonSystem::ValidateDirected(const SummonPoolConfig* pool, const CharacterConfig* directed) {
  if (!directed) return {};
  if (!IsDirectedEnabled(pool)) return "该卡池未开放定向招募";
  // Compares pointers: directed has to be the config object the pool refers to, not a copy.
  if (std::ranges::count(GetDirectedCandidates(pool), directed) == 0) return "该角色不在当前卡池中";
  return {};
}

bool SummonSystem::IsUnlocked(const SummonPoolConfig& pool) {
  // This privilege skips the level check as well as the expiry.
  if (pool.requiresTimedActivation && RankPrivileges::KeepTimedPoolsOpen()) return true;
  return pool.IsUnlocked(Player().HighestClearedLevel(), Player().GetSummonPoolExpiry(pool.poolId),
                         NetworkTimeService::TryGetSessionUnixTime());
}

std::vector<const SummonPoolConfig*> SummonSystem::GetUnlockedChaosPools() {
  std::vector<const SummonPoolConfig*> pools;
  for (const SummonPoolConfig* pool : ConfigManager::GetAllSummonPoolConfigs())
    if (!pool->poolId.empty() && pool->useChaosCrystal && IsUnlocked(*pool)) pools.push_back(pool);
  // Highest sortOrder first; pools with equal values keep their config order.
  std::ranges::stable_sort(pools, std::greater(), &SummonPoolConfig::sortOrder);
  return pools;
}

std::string SummonSystem::FindRevealVideoPath(const CharacterConfig* character) {
  if (!character) return {};
  // The first pass looks for a video among the SP skills, the second among the rest. Skills
  // without a video are passed over in both.
  for (const bool wantsSpSkill : {true, false})
    for (const std::string& skillId : character->SkillIds()) {
      const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
      if (skill && skill->isSpSkill == wantsSpSkill && !skill->spVideoPath.empty()) return skill->spVideoPath;
    }
  return {};
}

int SummonSystem::ActivateSeravinePool(int64_t nowUnix) {
  const int64_t expiry = Player().ActivateSummonPool(kLimitedPoolId, nowUnix, kLimitedPoolSeconds);
  if (expiry == 0) return 0;
  SaveManager::MarkDirty();
  // A day that has begun counts in full: 90000 seconds left are 1.04 days and give 2.
  return CeilToInt(float(expiry - nowUnix) / kDaySeconds);
}

}  // namespace sixfold
