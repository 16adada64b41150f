// Acquisition, and the ranks of humans and chaos beings. Monsters: RankSystem_monsters.cpp.
#include "roster/RankSystem.h"

#include <algorithm>
#include <numeric>

#include "collection/CodexSystem.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "engine/core/Log.h"
#include "explore/ExploreData.h"
#include "roster/FusionSystem.h"

namespace sixfold {
namespace {

constexpr int kLevelRankThresholds[] = {10, 20, 40, 60, 80, 100};
// Indexed by the current rank: the first entry pays for the step from 0 to 1. The table needs
// kMaxRank entries.
constexpr int kHumanRankUpCosts[] = {100, 300, 700, 1500, 3100, 6300};
constexpr int kMostCopiesOfAHuman = 6;

constexpr const char* kNoCharacter = "无效的角色";
constexpr const char* kNoCrystal = "水晶不足";
constexpr const char* kNoShadow = "混沌之影不足";
constexpr const char* kNoEssence = "混沌本源不足";
constexpr const char* kNoRefundStone = "本源回溯石不足";

AcquireResult AcquireNew(std::string_view characterId, int level) {
  return {AcquireOutcome::Acquired, DataManager::GetPlayerData().AddServant(std::string(characterId), level)};
}

// The first copy joins the roster. A later one becomes a shadow while rank and held shadows
// together stay below the highest rank: at rank 4 with one shadow, 5 is below 6 and a shadow is
// added; with two, the copy turns into essence.
AcquireResult AcquireChaos(std::string_view characterId, int level) {
  PlayerData& player = DataManager::GetPlayerData();
  const std::shared_ptr<Servant> owned = player.GetServantByCharacter(characterId);
  if (!owned) return AcquireNew(characterId, level);
  // A shadow that could never be used becomes essence instead.
  if (AddSaturated(owned->Rank(), player.GetChaosShadowCount(characterId)) < RankSystem::kMaxRank) {
    player.AddChaosShadow(characterId, 1);
    return {AcquireOutcome::ChaosShadowGained, nullptr, 0, player.GetChaosShadowCount(characterId)};
  }
  player.AddChaosEssence(1);
  return {AcquireOutcome::DuplicateChaos, nullptr, 1};
}

AcquireResult AcquireHuman(std::string_view characterId, int level) {
  // The sixth copy still joins; from the seventh on, crystal is paid instead.
  if (RankSystem::HasRoomForHuman(characterId)) return AcquireNew(characterId, level);
  DataManager::GetPlayerData().AddCrystal(RankSystem::kDuplicateHumanCrystal);
  return {AcquireOutcome::DuplicateHuman, nullptr, RankSystem::kDuplicateHumanCrystal};
}

}  // namespace

AcquireResult RankSystem::TryAcquire(std::string_view characterId, int level) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  // An id without configuration is handled like a human, so the limit on copies applies to it too.
  switch (config ? config->race : Race::Human) {
    case Race::Chaos:
      return AcquireChaos(characterId, level);
    case Race::Monster:
      return AcquireNew(characterId, level);
    default:
      return AcquireHuman(characterId, level);
  }
}

bool RankSystem::HasRoomForHuman(std::string_view characterId) {
  return DataManager::GetPlayerData().CountServantsByCharacter(characterId) < kMostCopiesOfAHuman;
}

int RankSystem::GetRank(const Servant* servant) { return servant ? servant->rank : 0; }

int RankSystem::GetRankForLevel(int level) {
  // Counts the thresholds that are not above the level: 9 gives 0, 10 gives 1, and 100 or more
  // gives 6. The thresholds must stay in ascending order for the binary search.
  return int(std::ranges::upper_bound(kLevelRankThresholds, level) - kLevelRankThresholds);
}

int RankSystem::GetEffectiveAptitude(const Servant* servant, AttributeKey key, bool suppress) {
  if (!servant) return 0;
  const int aptitude = servant->GetAptitude(key);
  // Each rank adds a fifth of the base: rank 3 turns an aptitude of 50 into 1.6 * 50 = 80. The
  // stored aptitude is not touched.
  if (servant->race != Race::Monster) return RoundToInt((1 + 0.2f * float(servant->rank)) * float(aptitude));
  const float ratio = suppress ? GetMonsterSuppressionRatio(servant) : 1;
  // A monster's rank gives no bonus here. The ratio can only lower the aptitude; at 1 or above it
  // is returned as it is.
  return ratio < 1 ? RoundToInt(ratio * float(aptitude)) : aptitude;
}

// --- Rank-ups

int RankSystem::GetHumanRankUpCost(const Servant* servant) {
  // A negative rank is priced as rank 0, which keeps the index inside the table.
  return servant && servant->rank < kMaxRank ? kHumanRankUpCosts[std::max(0, servant->rank)] : 0;
}

int RankSystem::GetHumanRankUpTotalCost(int rank) {
  // The sum of the steps from 0 up to this rank: rank 3 gives 100 + 300 + 700 = 1100. Ranks
  // outside 0 to 6 are clamped.
  return std::accumulate(kHumanRankUpCosts, kHumanRankUpCosts + std::clamp(rank, 0, kMaxRank), 0);
}

std::string RankSystem::GetRankUpError(const Servant* servant) {
  const PlayerData& player = DataManager::GetPlayerData();
  if (!servant) return kNoCharacter;
  if (servant->race == Race::Monster) return "魔物的阶级由总资质认证，无法直接升阶";
  if (servant->dead) return "阵亡的角色无法升阶";
  if (servant->rank >= kMaxRank) return "已达到最高阶级";
  // The price depends on the race, and a human without enough crystal gets a different message
  // from a chaos being without a shadow.
  if (servant->race == Race::Human && player.crystal < GetHumanRankUpCost(servant)) return kNoCrystal;
  if (servant->race == Race::Chaos && player.GetChaosShadowCount(servant->characterId) <= 0) return kNoShadow;
  return {};
}

RankUpResult RankSystem::RankUp(Servant* servant) {
  if (std::string error = GetRankUpError(servant); !error.empty()) return {false, std::move(error)};
  PlayerData& player = DataManager::GetPlayerData();
  // A chaos being pays no crystal, so its cost is 0 here and in the result; its price is the
  // shadow taken below.
  const int cost = servant->race == Race::Human ? GetHumanRankUpCost(servant) : 0;
  if (!player.SpendCrystal(cost)) return {false, kNoCrystal};
  if (servant->race == Race::Chaos && !player.ConsumeChaosShadow(servant->characterId)) return {false, kNoShadow};

  // The rank rises only after payment has succeeded. The codex and the result read it afterwards,
  // so this has to come before them.
  servant->SetRank(servant->rank + 1);
  CodexSystem::RecordMaxRank(servant->characterId, servant->rank);
  DataManager::GetExploreData().RefreshMember(servant->uid);
  SaveManager::MarkDirty();
  return {true, {}, servant->rank, cost};
}

// --- Chaos essence

std::string RankSystem::GetUseEssenceError(const Servant* servant) {
  if (!servant) return kNoCharacter;
  if (servant->race == Race::Monster) return "魔物无法使用混沌本源";
  if (servant->dead) return "阵亡的角色无法使用混沌本源";
  if (DataManager::GetPlayerData().chaosEssence <= 0) return kNoEssence;
  return {};
}

// The points fall on the six aptitudes in proportion to the character's initial ones.
EssenceResult RankSystem::UseChaosEssence(Servant* servant) {
  if (std::string error = GetUseEssenceError(servant); !error.empty()) return {false, std::move(error)};
  PlayerData& player = DataManager::GetPlayerData();
  if (!player.SpendChaosEssence(1)) return {false, kNoEssence};

  EssenceResult result{.Success = true};
  // The weights come from the configuration and not from the present aptitudes, so essence used
  // earlier does not shift the odds. Negative values count as 0.
  std::array<int, 6> weights;
  for (size_t i = 0; i < weights.size(); ++i)
    weights[i] = std::max(0, FusionSystem::GetConfigAptitude(servant->characterId, kPrimaryKeys[i]));
  const int total = std::accumulate(weights.begin(), weights.end(), 0, AddSaturated);
  CommittedRng rng = player.GetRng("Essence");
  for (int point = 0; point < kEssencePoints; ++point) {
    // If no weight is positive, the points are dealt in turn: of 20, the first two aptitudes get 4
    // each and the other four get 3.
    size_t place = size_t(point) % weights.size();
    if (total > 0) {
      // A weighted draw for each point: with weights 10 and 30 in front, a draw of 15 passes the
      // first, leaving 5, and lands on the second. The loop stops at the last place at the latest.
      int at = rng.Range(0, total);
      for (place = 0; place + 1 < weights.size() && at >= weights[place]; ++place) at -= weights[place];
    }
    ++result.Gains[place];
  }
  for (size_t i = 0; i < weights.size(); ++i)
    servant->SetAptitude(kPrimaryKeys[i], AddSaturated(servant->GetAptitude(kPrimaryKeys[i]), result.Gains[i]));
  DataManager::GetExploreData().RefreshMember(servant->uid);
  SaveManager::MarkDirtyAndUploadCloud();
  return result;
}

// Nothing is stored about essence used; the count is worked out from how far the aptitudes exceed
// the configured ones. Monsters are left out, as fusion and purification alter theirs.
int RankSystem::GetEssenceInjectedCount(const Servant* servant) {
  if (!servant || servant->race == Race::Monster) return 0;
  int excess = 0;
  for (const AttributeKey key : kPrimaryKeys)
    excess += servant->GetAptitude(key) - FusionSystem::GetConfigAptitude(servant->characterId, key);
  // Taken over the sum, because the spread of the points is random and only their total tells the
  // number: 40 points above the initial values mean 2.
  if (excess <= 0) return 0;
  if (excess % kEssencePoints != 0)
    Log::Warning(Format("[RankSystem] {0} 资质差额 {1} 无法被 {2} 整除，本源注入数按向下取整估算", servant->characterId,
                        excess, kEssencePoints));
  return excess / kEssencePoints;
}

std::string RankSystem::GetRefundEssenceError(const Servant* servant) {
  if (!servant) return kNoCharacter;
  if (GetEssenceInjectedCount(servant) <= 0) return "该角色尚未注入混沌本源";
  if (DataManager::GetPlayerData().essenceRefundStone <= 0) return kNoRefundStone;
  return {};
}

EssenceResult RankSystem::RefundChaosEssence(Servant* servant) {
  if (std::string error = GetRefundEssenceError(servant); !error.empty()) return {false, std::move(error)};
  PlayerData& player = DataManager::GetPlayerData();
  // Has to be counted before the loop below, which removes the very excess that the count is
  // derived from.
  EssenceResult result{.Success = true, .RefundedEssence = GetEssenceInjectedCount(servant)};
  if (!player.SpendEssenceRefundStone(1)) return {false, kNoRefundStone};

  for (size_t i = 0; i < result.Gains.size(); ++i) {
    const int initial = FusionSystem::GetConfigAptitude(servant->characterId, kPrimaryKeys[i]);
    // The difference is initial minus present, so a removed gain shows as a negative number.
    result.Gains[i] = initial - servant->GetAptitude(kPrimaryKeys[i]);
    servant->SetAptitude(kPrimaryKeys[i], initial);
  }
  // One stone returns the whole count at once, however many essences went in.
  player.AddChaosEssence(result.RefundedEssence);
  DataManager::GetExploreData().RefreshMember(servant->uid);
  SaveManager::MarkDirtyAndUploadCloud();
  return result;
}

}  // namespace sixfold
