// Fusion, and the two monsters that it may award.
#include <algorithm>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

// The share of a gap that is absorbed: a draw from this range times the shape factor, up to the cap.
constexpr int kMinAbsorbPercent = 20, kMaxAbsorbPercent = 50;
// The cap binds only where the shape factor is high: a factor of 2 and a draw of 50 would give
// 100, which is cut to 85.
constexpr float kAbsorbPercentCap = 85;

constexpr float kHybridChance = 0.01f;
constexpr int kHybridPity = 100;

constexpr std::string_view kSlimeChainIds[] = {"Slime",       "RedSlime",   "BlueSlime", "GreenSlime",
                                               "PurpleSlime", "LightSlime", "BlackSlime"};
constexpr std::string_view kRainbowSlimeId = "RainbowSlime";
// Bits 0 to 6 give the mask 0x7F, so a change to one constant needs the other changed with it.
constexpr int kLastChainBit = 6, kFullChain = 0x7F;

float AbsorbPercent(const Servant* main, AttributeKey key, int draw) {
  return std::min(FusionSystem::GetShapeFactor(main, key) * float(draw), kAbsorbPercentCap);
}

}  // namespace

// A sacrifice of higher rank certifies the main upward, so the main need not be promoted first.
std::string FusionSystem::GetFusePendingPromoteError(const Servant* main, const Servant* sacrifice) {
  // A null argument yields an empty string, the same as "no error", so null has to be caught
  // elsewhere. GetFuseError does so by asking GetPairError first.
  return main && sacrifice && main->rank >= sacrifice->rank ? GetMainPendingPromoteError(main) : std::string();
}

// One aptitude in which the sacrifice is strictly higher is enough; equal values leave nothing to
// absorb.
bool FusionSystem::HasAbsorbableAptitude(const Servant* main, const Servant* sacrifice) {
  return main && sacrifice && std::ranges::any_of(kPrimaryKeys, [&](AttributeKey key) {
           return sacrifice->GetAptitude(key) > main->GetAptitude(key);
         });
}

std::string FusionSystem::GetFuseError(const Servant* main, const Servant* sacrifice) {
  // This check has to stay first, because the next line dereferences both pointers.
  if (std::string error = GetPairError(main, sacrifice); !error.empty()) return error;
  if (main->characterId == sacrifice->characterId) return "融合需要两只不同种类的魔物";
  if (!HasAbsorbableAptitude(main, sacrifice)) return "祭品没有可提升的资质";
  return GetFusePendingPromoteError(main, sacrifice);
}

int FusionSystem::GetFuseCost(const Servant* sacrifice) {
  // Half of the aptitude sum is added for each rank of the sacrifice, and a fraction is rounded
  // up: rank 1 with a sum of 301 costs 1.5 * 301 = 451.5, so 452.
  return CeilToInt((1 + 0.5f * float(RankSystem::GetRank(sacrifice))) * float(GetAptitudeSum(sacrifice)));
}

// Gives the bounds of the draw that Fuse makes, through the same AbsorbPercent, so a preview and
// the outcome agree. With a hybrid on either side there is no draw, and both bounds are 100.
void FusionSystem::GetFuseAbsorbPercentRange(const Servant* main, const Servant* sacrifice, AttributeKey key,
                                             float& minPercent, float& maxPercent) {
  const bool hybrid = IsHybrid(main) || IsHybrid(sacrifice);
  minPercent = hybrid ? 100 : AbsorbPercent(main, key, kMinAbsorbPercent);
  maxPercent = hybrid ? 100 : AbsorbPercent(main, key, kMaxAbsorbPercent);
}

int FusionSystem::GetFuseAbsorbAmount(int diff, float percent) {
  // A positive gap yields at least one point and never more than the gap: 3 at 20 percent floors
  // to 0 and is raised to 1, while 40 at 85 percent gives 34.
  return diff > 0 ? std::clamp(FloorToInt(float(diff) * percent / 100), 1, diff) : 0;
}

FusionResult FusionSystem::Fuse(Servant* main, const Servant* sacrifice) {
  FusionResult result;
  // Nothing of the main has changed yet when this returns, so a refused fusion leaves its
  // aptitudes and rank alone.
  if (!PrepareSettle(result, GetFuseError(main, sacrifice), GetFuseCost(sacrifice))) return result;
  // Both values have to be read before the loop, which raises the aptitudes that eligibility is
  // worked out from.
  result.EligibleBefore = RankSystem::GetMonsterEligibleRank(main);
  result.RankBefore = main->rank;

  const bool hybrid = IsHybrid(main) || IsHybrid(sacrifice);
  CommittedRng rng = DataManager::GetPlayerData().GetRng("Fusion");
  for (const AttributeKey key : kPrimaryKeys) {
    const int before = main->GetAptitude(key);
    int after = before;
    // An aptitude in which the main is equal or better keeps its value and uses no random number,
    // so the count of draws depends on the pair.
    if (const int gap = sacrifice->GetAptitude(key) - before; gap > 0) {
      const float percent =
          hybrid ? 100 : AbsorbPercent(main, key, rng.Range(kMinAbsorbPercent, kMaxAbsorbPercent + 1));
      after += GetFuseAbsorbAmount(gap, percent);
    }
    // Recorded for unchanged aptitudes too, with equal values before and after, so the result has
    // one entry for each primary key.
    result.Changes.push_back({key, before, after});
    main->SetAptitude(key, after);
  }

  // Certification has to follow the loop, since it works from the new aptitudes.
  result.RankAfter = RankSystem::AutoCertifyMonsterRank(main, sacrifice->rank);
  // The short circuit matters: a fusion that involves a hybrid neither rolls for another nor
  // counts towards the pity.
  result.HybridAwarded = !hybrid && RollAndAwardHybrid();
  result.RainbowSlimeAwarded = AdvanceSlimeChainForFuse(main, sacrifice);
  FinishSettle(main, sacrifice, result);
  return result;
}

bool FusionSystem::RollAndAwardHybrid() {
  PlayerData& player = DataManager::GetPlayerData();
  const bool lucky = player.GetRng("Fusion:Hybrid").Value() < kHybridChance;
  // The current fusion is counted before the comparison, so a stored count of 99 becomes 100 and
  // awards for certain. A lucky roll also sets the count back to 0.
  const int fusions = AddSaturated(player.HybridFusionPityCount(), 1);
  const bool awarded = lucky || fusions >= kHybridPity;
  player.SetHybridFusionPityCount(awarded ? 0 : fusions);
  if (awarded) RankSystem::TryAcquire("Hybrid", 1);
  return awarded;
}

// --- The slime chain: one bit for each element that has taken part since the chain was last broken

ElementType FusionSystem::GetCharacterElement(std::string_view characterId) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return config ? config->element : ElementType::None;
}

int FusionSystem::ClassifySlimeChainParticipant(std::string_view characterId, ElementType element) {
  // Tested first because this id is not in the chain list and would otherwise break the chain.
  if (characterId == kRainbowSlimeId) return kChainNeutral;
  if (std::ranges::count(kSlimeChainIds, characterId) == 0 || int(element) > kLastChainBit) return kChainBroken;
  // The bit is the number of the configured element, not the place of the id in the list, so
  // reordering the list changes nothing.
  return int(element);
}

int FusionSystem::AdvanceSlimeChain(int mask, int mainBit, int sacrificeBit, bool& awarded) {
  awarded = false;
  // One foreign participant clears all progress, and a slime fused with it is not counted either.
  if (mainBit == kChainBroken || sacrificeBit == kChainBroken) return 0;
  // Stray higher bits in a stored mask would keep it from ever equalling the full chain.
  mask &= kFullChain;
  for (const int bit : {mainBit, sacrificeBit})
    if (bit >= 0) mask |= 1 << bit;
  // Completing the chain starts it anew: mask 0x3F with a participant of bit 6 becomes 0x7F, which
  // awards and returns 0.
  awarded = mask == kFullChain;
  return awarded ? 0 : mask;
}

bool FusionSystem::AdvanceSlimeChainForFuse(const Servant* main, const Servant* sacrifice) {
  const auto bitOf = [](const Servant* servant) {
    return ClassifySlimeChainParticipant(servant->characterId, GetCharacterElement(servant->characterId));
  };
  PlayerData& player = DataManager::GetPlayerData();
  bool awarded = false;
  // The call in the argument also sets `awarded`, so the mask is stored before the award is handed
  // out.
  player.SetSlimeChainMask(AdvanceSlimeChain(player.SlimeChainMask(), bitOf(main), bitOf(sacrifice), awarded));
  if (awarded) RankSystem::TryAcquire(kRainbowSlimeId, 1);
  return awarded;
}

}  // namespace sixfold
