// Purification.
#include <algorithm>
#include <numeric>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

constexpr size_t kMaxBatchSacrifices = 99;
constexpr size_t kNoChange = 0;  // its place in the table
// ScalePurifyWeights treats this entry apart from the others, so a reordered table must fail to
// compile.
static_assert(FusionSystem::kPurifyTable[kNoChange].Delta == 0);

float PurifyScale(const Servant* main, const Servant* sacrifice, AttributeKey key) {
  return FusionSystem::GetFusionEfficiency(main, sacrifice) * FusionSystem::GetShapeFactor(main, key);
}

// The start value is a float on purpose: with an integer 0, accumulate would cut off the fraction
// at each step.
float Total(const FusionSystem::PurifyWeights& weights) { return std::accumulate(weights.begin(), weights.end(), 0.f); }

}  // namespace

std::string FusionSystem::GetPurifyError(const Servant* main, const Servant* sacrifice) {
  if (std::string error = GetPairError(main, sacrifice); !error.empty()) return error;
  if (main->characterId != sacrifice->characterId) return "提纯需要两只相同种类的魔物";
  return GetMainPendingPromoteError(main);
}

// Every change is scaled, the loss too; "no change" takes up the difference while it can.
FusionSystem::PurifyWeights FusionSystem::ScalePurifyWeights(float scale) {
  PurifyWeights weights{};
  float lost = 0;
  // At scale 0.5 a weight of 10 becomes 5, and the other 5 go to "no change". At 1.5 it becomes 15
  // and takes 5 from there.
  for (size_t i = kNoChange + 1; i < weights.size(); ++i) {
    weights[i] = float(kPurifyTable[i].Weight) * scale;
    lost += float(kPurifyTable[i].Weight) - weights[i];
  }
  // Until this reaches 0 the total stays the same whatever the scale; beyond that it grows. Users
  // of the weights therefore have to divide by the total or draw up to it.
  weights[kNoChange] = std::max(0.f, float(kPurifyTable[kNoChange].Weight) + lost);
  return weights;
}

// The average change for one aptitude, weighted by the same scaled table that RollPurifyDelta
// draws from.
float FusionSystem::GetPurifyExpectedDelta(const Servant* main, const Servant* sacrifice, AttributeKey key) {
  const PurifyWeights weights = ScalePurifyWeights(PurifyScale(main, sacrifice, key));
  float sum = 0;
  for (size_t i = 0; i < weights.size(); ++i) sum += weights[i] * float(kPurifyTable[i].Delta);
  const float total = Total(weights);
  return total > 0 ? sum / total : 0;
}

int FusionSystem::RollPurifyDelta(float scale, CommittedRng& rng) {
  const PurifyWeights weights = ScalePurifyWeights(scale);
  const float total = Total(weights);
  if (total <= 0) return 0;
  float roll = rng.Range(0.f, total);
  // Each weight is a stretch of the range up to the total. With weights 60, 30 and 10, a roll of
  // 75 passes the first, leaving 15, and lands in the second.
  for (size_t i = 0; i < weights.size(); ++i) {
    if (roll < weights[i]) return kPurifyTable[i].Delta;
    roll -= weights[i];
  }
  // Reached when the roll lies at the very end or rounding leaves a remainder after the last
  // weight.
  return 0;
}

FusionResult FusionSystem::Purify(Servant* main, const Servant* sacrifice) {
  FusionResult result;
  if (!PrepareSettle(result, GetPurifyError(main, sacrifice), GetPurifyCost(main))) return result;
  result.EligibleBefore = RankSystem::GetMonsterEligibleRank(main);

  CommittedRng rng = DataManager::GetPlayerData().GetRng("Fusion");
  const float efficiency = GetFusionEfficiency(main, sacrifice);  // before the aptitudes change
  for (const AttributeKey key : kPrimaryKeys) {
    const int before = main->GetAptitude(key);
    // Each aptitude gets a roll of its own, so one may fall while another rises.
    main->SetAptitude(key, AddSaturated(before, RollPurifyDelta(efficiency * GetShapeFactor(main, key), rng)));
    // The value is read back, so the result shows what the servant really holds after the setter.
    result.Changes.push_back({key, before, main->GetAptitude(key)});
  }
  FinishSettle(main, sacrifice, result);
  return result;
}

std::vector<std::shared_ptr<Servant>> FusionSystem::CollectBatchPurifySacrifices(const Servant* main,
                                                                                 const Servant* exclude,
                                                                                 bool& trimmed) {
  trimmed = false;
  std::vector<std::shared_ptr<Servant>> spares;
  if (!main) return spares;
  for (const std::shared_ptr<Servant>& servant : DataManager::GetPlayerData().servants) {
    // Compared by address, so other monsters of the same species stay eligible; a null `exclude`
    // leaves out nobody more.
    if (servant->characterId != main->characterId || servant.get() == main || servant.get() == exclude) continue;
    if (GetParticipateError(servant.get()).empty() && RankSystem::IsBatchReleasable(servant.get()))
      spares.push_back(servant);
  }
  // Sorting has to come before the cut, so that what is dropped beyond 99 is the trained and the
  // higher in level.
  SortSparesFirst(spares);
  trimmed = spares.size() > kMaxBatchSacrifices;
  if (trimmed) spares.resize(kMaxBatchSacrifices);
  return spares;
}

}  // namespace sixfold
