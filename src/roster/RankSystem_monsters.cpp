/*
 * Ranks monsters by how far their aptitude sum exceeds a baseline: rank 0 stands at 100% of it,
 * and each further rank asks for another 20%. AutoCertifyMonsterRank raises a rank without
 * payment, while PromoteMonster takes material for a single step, and both end in RaiseRank.
 * Suppression is separate: it turns the player's progress into a ratio and leaves the rank itself
 * alone. The promotion check and the payment get their price from the same method, so they agree
 * as long as the rank has not changed in between.
 */
#include <algorithm>

#include "collection/CodexSystem.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "explore/ExploreData.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

// Both ways of gaining a rank pass through here, so that the red dot and the codex keep up with
// it. It does not compare ranks; the callers make sure that the new one is higher.
void RaiseRank(Servant& servant, int rank) {
  servant.SetRank(rank);
  RedDotSystem::ResetMonsterPromoteSeen(&servant);
  CodexSystem::RecordMaxRank(servant.characterId, rank);
}

constexpr const char* kNoBlood = "魔神之血不足";
constexpr const char* kNoCores = "Boss核心不足";

}  // namespace

// --- The rank that the aptitude allows

int RankSystem::GetMonsterAptitudeBaseline(const Servant* servant) {
  // A positive configured baseline wins over the servant's own initial sum. The result can still
  // be zero, so callers test for that before they divide.
  if (!servant) return 0;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(servant->characterId);
  return config && config->rankBaselineAptSum > 0 ? config->rankBaselineAptSum : servant->initialAptSum;
}

int RankSystem::GetMonsterRankThresholdPercent(int rank) { return Saturate(100 + 20 * int64_t(std::max(0, rank))); }

int RankSystem::GetMonsterRankThresholdSum(const Servant* servant, int rank) {
  const int baseline = GetMonsterAptitudeBaseline(servant);
  // The +99 rounds up, which keeps this in step with GetMonsterEligibleRank. With a baseline of
  // 33, rank 1 needs 39.6 and so 40: a sum of 40 gives 35 / 33 = rank 1, a sum of 39 gives 30 / 33
  // = rank 0.
  return baseline <= 0 ? 0 : Saturate((int64_t(baseline) * GetMonsterRankThresholdPercent(rank) + 99) / 100);
}

// The last rank whose percentage of the baseline is reached.
int RankSystem::GetMonsterEligibleRank(int aptitudeSum, int baselineSum) {
  if (baselineSum <= 0 || aptitudeSum <= baselineSum) return 0;
  // One rank per fifth of the baseline, rounded down: a sum of 290 over a baseline of 200 gives 90
  // * 5 / 200 = 2. The 64-bit product keeps large sums from overflowing.
  return Saturate((int64_t(aptitudeSum) - baselineSum) * 5 / baselineSum);
}

int RankSystem::GetMonsterEligibleRank(const Servant* servant) {
  return GetMonsterEligibleRank(FusionSystem::GetAptitudeSum(servant), GetMonsterAptitudeBaseline(servant));
}

// A hybrid gets all it is worth at once, the others no more than their sacrifice had.
int RankSystem::AutoCertifyMonsterRank(Servant* servant, int sacrificeRank) {
  if (!servant) return 0;
  int rank = GetMonsterEligibleRank(servant);
  // With 5 eligible, 2 held and a sacrifice of rank 3, the monster gets 3. Its own rank is part of
  // the limit, and the test below keeps a lower result from demoting it.
  if (!FusionSystem::IsHybrid(servant)) rank = std::min(rank, std::max(servant->rank, sacrificeRank));
  if (rank > servant->rank) RaiseRank(*servant, rank);
  return servant->rank;
}

// --- Held down to the player's progress

int RankSystem::GetMonsterRankSuppressionCap(int highestClearedLevel) {
  if (highestClearedLevel < 19) return 3;
  // Levels 19 to 28 give 6, and every ten more add 3, up to 30 at level 99. Level 100 jumps to 36.
  return highestClearedLevel < 100 ? 6 + 3 * ((highestClearedLevel - 19) / 10) : 36;
}

float RankSystem::GetMonsterSuppressionRatio(const Servant* servant) {
  const int baseline = GetMonsterAptitudeBaseline(servant), sum = FusionSystem::GetAptitudeSum(servant);
  if (baseline <= 0) return 1;
  const int cap = GetMonsterRankSuppressionCap(DataManager::GetPlayerData().highestClearedLevel);
  // With a baseline of 200 and a cap of 3, 160% or 320 is allowed, so a sum of 400 gives a ratio
  // of 0.8. A sum within the allowance gives 1.
  const int64_t allowed = int64_t(baseline) * GetMonsterRankThresholdPercent(cap) / 100;
  return allowed < sum ? float(allowed) / float(sum) : 1;
}

// --- Promotion

int RankSystem::GetMonsterPromoteTargetRank(const Servant* servant) {
  return servant ? AddSaturated(servant->rank, 1) : 0;
}

CoreType RankSystem::GetMonsterPromoteCoreType(const Servant* servant) {
  if (!servant) return CoreType::CrimsonEye;
  const auto pair = [&](AttributeKey a, AttributeKey b) {
    // Reads the character's configured aptitudes, not the servant's own, so all servants of one
    // character need the same core.
    return FusionSystem::GetConfigAptitude(servant->characterId, a) +
           FusionSystem::GetConfigAptitude(servant->characterId, b);
  };
  const int offence = pair(AttributeKey::Strength, AttributeKey::Intelligence);
  const int defence = pair(AttributeKey::Constitution, AttributeKey::Tenacity);
  const int agility = pair(AttributeKey::Agility, AttributeKey::Luck);
  // Ties go to offence first, then to defence.
  if (offence >= std::max(defence, agility)) return CoreType::CrimsonEye;
  return defence >= agility ? CoreType::HardShell : CoreType::LightFeather;
}

RankSystem::PromoteMaterial RankSystem::GetMonsterPromoteMaterial(const Servant* servant) {
  const int target = GetMonsterPromoteTargetRank(servant);
  if (IsMonsterPromoteBloodTier(target)) return {true, CoreType::None, target};
  // The price grows with the rank aimed at: rank 4 costs 12 cores outside the blood tier, or 4
  // demon blood within it.
  return {false, GetMonsterPromoteCoreType(servant), MultiplySaturated(3, target)};
}

// An empty string means that promotion is possible. The first failed check decides the message, so
// material is looked at only once the monster itself qualifies.
std::string RankSystem::GetMonsterPromoteError(const Servant* servant) {
  if (!servant) return "无效的角色";
  if (servant->race != Race::Monster) return "只有魔物可以参与合成";
  if (servant->dead) return "阵亡的魔物无法参与合成";
  if (GetMonsterEligibleRank(servant) <= servant->rank) return "资质尚未达到进阶要求";
  const PlayerData& player = DataManager::GetPlayerData();
  const PromoteMaterial material = GetMonsterPromoteMaterial(servant);
  if (material.IsDemonBlood) return player.demonBlood < material.Count ? kNoBlood : "";
  return player.GetBossCoreCount(material.Core) < material.Count ? kNoCores : "";
}

RankUpResult RankSystem::PromoteMonster(Servant* servant) {
  if (std::string error = GetMonsterPromoteError(servant); !error.empty()) return {false, std::move(error)};
  PlayerData& player = DataManager::GetPlayerData();
  // Must be read before the rank rises, because the price follows from the current rank plus one.
  const PromoteMaterial material = GetMonsterPromoteMaterial(servant);
  if (material.IsDemonBlood && !player.SpendDemonBlood(material.Count)) return {false, kNoBlood};
  if (!material.IsDemonBlood && !player.SpendBossCore(material.Core, material.Count)) return {false, kNoCores};

  // One step per call, even if the aptitude would allow several. It comes after the payment, so a
  // failed payment leaves the rank as it was.
  RaiseRank(*servant, servant->rank + 1);
  DataManager::GetExploreData().RefreshMember(servant->uid);
  SaveManager::MarkDirty();
  return {true, {}, servant->rank};
}

}  // namespace sixfold
