// Six soul gems become one, of about their average star cap and the element of one of them.
#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/PerRun.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {

struct FusePreview {
  float AverageStar = 0;
  int BaseStar = 0;
  int UpChancePercent = 0;                                   // of one star more
  std::vector<std::pair<ElementType, int>> ElementPercents;  // the likeliest first
};

struct FuseResult {
  SoulGemPtr Gem;  // owned already
  bool StarUpgraded = false;
};

using FusePlan = std::vector<SoulGemList>;  // groups of six

class SoulGemFuseSystem {
 public:
  static constexpr int kMaterialCount = 6;
  static constexpr int kMaxBatchMaterials = 1000;

  static bool IsUnlocked();
  static int GetMaterialStarCap();                          // one below the best drop of the cleared levels
  static std::string GetMaterialError(const SoulGem* gem);  // empty: it may be fused

  struct StarRoll {
    int BaseStar = 0;
    float Fraction = 0;  // the chance of one star more
  };
  static StarRoll GetStarRoll(float averageStar);
  static int RollResultStar(float averageStar, CommittedRng& rng);
  static FusePreview Preview(const SoulGemList& materials);

  // No result: nothing has changed.
  static std::optional<FuseResult> Fuse(const SoulGemList& materials);
  static std::optional<FuseResult> FuseCore(const SoulGemList& materials);  // does not save

  static FusePlan BuildBatchPlan(const SoulGemList& pool);         // groups of one element first, then mixed ones
  static std::vector<FuseResult> FuseBatch(const FusePlan& plan);  // skips groups that can no longer be fused

 private:
  static inline PerRun<int> cachedClearedLevel{-1}, cachedStarCap{-1};
};

}  // namespace sixfold
