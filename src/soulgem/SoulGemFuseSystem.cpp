/*
 * Turns six gems into one, singly or in batches. FuseCore does the work for both: it validates all
 * the materials, rolls the star and the element, removes the six and adds the new gem, while its
 * callers save. GetMaterialError is the common gate for single fusions and batch plans, and it
 * limits the stars by the player's progress. Preview and the real roll both use GetStarRoll, so
 * the shown chance and the actual one come from the same formula.
 */
#include "soulgem/SoulGemFuseSystem.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/LevelConfig.h"
#include "engine/core/Numbers.h"

namespace sixfold {
namespace {

constexpr float kStarBonus = 0.2f;

// Looks only at enemy and boss tiles. A level without a config or a map counts as 0 and so never
// raises the maximum.
int StrongestEnemyLevel(int levelNumber) {
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(ToText(levelNumber));
  if (!level || !level->Map()) return 0;
  int strongest = 0;
  for (const ExploreTileData& tile : level->Map()->tiles) {
    if (tile.type != ExploreTileType::Enemy && tile.type != ExploreTileType::Boss) continue;
    for (const EnemySpawn& enemy : tile.enemies) strongest = std::max(strongest, enemy.level);
  }
  return strongest;
}

// The enemies of a level can be weaker than those before it, and what the player may fuse he keeps.
int StrongestEnemyLevelUpTo(int clearedLevel) {
  int strongest = 0;
  for (int number = 1; number <= clearedLevel; ++number) strongest = std::max(strongest, StrongestEnemyLevel(number));
  return strongest;
}

// Divides by the number of gems, so the list must not be empty.
float AverageStar(const SoulGemList& gems) {
  int sum = 0;
  for (const SoulGemPtr& gem : gems) sum += gem->StarCap;
  return float(sum) / float(gems.size());
}

// Gems are compared by address: comparing uids with thousands of gems would take most of a batch's time.
bool Contains(const SoulGemList& gems, const SoulGemPtr& gem) { return std::ranges::find(gems, gem) != gems.end(); }

// Stable, so gems of equal stars keep the order they came in.
void SortByStar(SoulGemList& gems) { std::ranges::stable_sort(gems, {}, &SoulGem::StarCap); }

// Adds full groups to the plan, lowest stars first. Returns what is left.
SoulGemList CutIntoGroups(SoulGemList gems, FusePlan& plan) {
  SortByStar(gems);
  auto next = gems.begin();
  // 14 gems give two groups and leave the two with the most stars.
  for (; gems.end() - next >= SoulGemFuseSystem::kMaterialCount; next += SoulGemFuseSystem::kMaterialCount)
    plan.emplace_back(next, next + SoulGemFuseSystem::kMaterialCount);
  return {next, gems.end()};
}

}  // namespace

bool SoulGemFuseSystem::IsUnlocked() { return DataManager::GetPlayerData().HighestClearedLevel() > 1; }

int SoulGemFuseSystem::GetMaterialStarCap() {
  const int cleared = DataManager::GetPlayerData().HighestClearedLevel();
  // Finding the strongest enemy walks the maps of all cleared levels, so the result is kept until
  // the cleared level changes. The initial -1 forces the first calculation.
  if (cleared != *cachedClearedLevel || *cachedStarCap <= 0) {
    *cachedStarCap = std::clamp(SoulGemSystem::GetMaxStarCap(StrongestEnemyLevelUpTo(cleared)) - 1, 1, kMaxStarCap - 1);
    *cachedClearedLevel = cleared;
  }
  return *cachedStarCap;
}

std::string SoulGemFuseSystem::GetMaterialError(const SoulGem* gem) {
  if (!gem) return "无效的魂晶";
  if (gem->IsEquipped()) return "先卸下要融合的魂晶";
  if (gem->Locked) return "已锁定，无法融合";
  // Tested before the progress limit, which is always below kMaxStarCap; otherwise these gems
  // would be refused for lack of progress.
  if (gem->StarCap == kMaxStarCap) return Format("{0}★已是最高星级，无法融合", kMaxStarCap);
  if (const int cap = GetMaterialStarCap(); gem->StarCap > cap)
    return Format("主线进度不足，当前最多用{0}★魂晶融合", cap);
  return {};
}

SoulGemFuseSystem::StarRoll SoulGemFuseSystem::GetStarRoll(float averageStar) {
  // An average of 2.5 becomes 2.7: two stars, with a 70 % chance of three. Six three-star gems
  // become 3.2, so even equal materials have a 20 % chance of a fourth star.
  const float raised = averageStar + kStarBonus;
  const int base = FloorToInt(raised);
  return base < kMaxStarCap ? StarRoll{base, raised - float(base)} : StarRoll{kMaxStarCap, 0};
}

int SoulGemFuseSystem::RollResultStar(float averageStar, CommittedRng& rng) {
  const auto [base, fraction] = GetStarRoll(averageStar);
  return std::clamp(rng.Value() < fraction ? base + 1 : base, 1, kMaxStarCap);
}

FusePreview SoulGemFuseSystem::Preview(const SoulGemList& materials) {
  if (materials.empty()) return {};
  const float average = AverageStar(materials);
  const auto [base, fraction] = GetStarRoll(average);
  FusePreview preview{.AverageStar = average, .BaseStar = base, .UpChancePercent = RoundToInt(fraction * 100)};
  // Each share is rounded by itself, so they need not add up to 100: six different elements show
  // 17 % each, 102 in all.
  for (const auto& [element, count] : SoulGemSystem::RankElements(materials))
    preview.ElementPercents.emplace_back(element, RoundToInt(float(count) * 100 / float(materials.size())));
  return preview;
}

std::optional<FuseResult> SoulGemFuseSystem::Fuse(const SoulGemList& materials) {
  const std::optional<FuseResult> result = FuseCore(materials);
  if (result) SaveManager::MarkDirtyAndUploadCloud();
  return result;
}

std::optional<FuseResult> SoulGemFuseSystem::FuseCore(const SoulGemList& materials) {
  if (materials.size() != kMaterialCount) return {};
  PlayerData& player = DataManager::GetPlayerData();
  SoulGemList checked;  // a copy, too: `materials` may be the player's own list
  for (const SoulGemPtr& gem : materials) {
    // Everything is checked before anything changes: each gem must be allowed, owned and listed
    // once. A single failure leaves the player's gems untouched.
    if (!GetMaterialError(gem.get()).empty() || !Contains(player.soulGems, gem) || Contains(checked, gem)) return {};
    checked.push_back(gem);
  }

  CommittedRng rng = player.GetRng("SoulGem:Fuse");
  const float average = AverageStar(checked);
  const int star = RollResultStar(average, rng);
  // Picks one of the materials, so an element held by four of the six has four chances in six.
  const ElementType element = checked[size_t(rng.Range(0, kMaterialCount))]->Element;
  std::erase_if(player.soulGems, [&](const SoulGemPtr& gem) { return Contains(checked, gem); });
  const SoulGemPtr made = SoulGemSystem::CreateForFuse(star, element, rng);
  player.AddSoulGem(made);
  // Compares with the average rounded down. An average of 2.83 becomes 3.03, so even its base
  // result of three stars counts as upgraded.
  return FuseResult{made, FloorToInt(average) < star};
}

FusePlan SoulGemFuseSystem::BuildBatchPlan(const SoulGemList& pool) {
  SoulGemList candidates;
  // Upgraded gems are left out of batches, though GetMaterialError does not refuse them for that
  // and they can still be fused singly.
  for (const SoulGemPtr& gem : pool)
    if (gem && !SoulGemSystem::IsUpgraded(*gem) && GetMaterialError(gem.get()).empty()) candidates.push_back(gem);
  // Beyond the limit the gems with the fewest stars are kept. 1000 candidates make 166 groups and
  // leave four gems over.
  if (candidates.size() > kMaxBatchMaterials) {
    SortByStar(candidates);
    candidates.resize(kMaxBatchMaterials);
  }
  OrderedMap<ElementType, SoulGemList> byElement;
  for (const SoulGemPtr& gem : candidates) byElement[gem->Element].push_back(gem);

  FusePlan plan;
  SoulGemList leftovers;
  for (auto& [element, gems] : byElement)
    std::ranges::move(CutIntoGroups(std::move(gems), plan), std::back_inserter(leftovers));
  // What is still left after the mixed groups, at most five gems, is dropped from the plan and
  // stays with the player.
  CutIntoGroups(std::move(leftovers), plan);
  return plan;
}

std::vector<FuseResult> SoulGemFuseSystem::FuseBatch(const FusePlan& plan) {
  std::vector<FuseResult> results;
  // FuseCore checks each group again, since the player's gems may have changed after the plan was
  // built.
  for (const SoulGemList& group : plan)
    if (const std::optional<FuseResult> result = FuseCore(group)) results.push_back(*result);
  // One save for the whole batch, and none if no group was fused.
  if (!results.empty()) SaveManager::MarkDirtyAndUploadCloud();
  return results;
}

}  // namespace sixfold
