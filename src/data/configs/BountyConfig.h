#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

// What a collecting task asks for.
struct BountyCollectSpec {
  BountyCollectType collectType = BountyCollectType::Item;
  std::string collectItemId;
  CoreType collectCoreType = CoreType::CrimsonEye;
  int collectGemStars = 1;  // minimum stars of the soul gem
  SIXFOLD_CONFIG((collectType, CollectType), (collectItemId, CollectItemId), (collectCoreType, CollectCoreType),
                 (collectGemStars, CollectGemStars))
};

struct BountyEnemyUnit {
  std::string enemyId;
  int level = 1;
  SIXFOLD_CONFIG((enemyId, EnemyId), (level))

  int Level() const { return std::max(1, level); }
};

struct BountyFlavor {
  std::string npcName;  // who gives the task
  std::string text;     // "{count}" and "{collect}" are filled in
  SIXFOLD_CONFIG((npcName, NpcName), (text, Text))
};

// One possible task.
struct BountyEntry {
  BountyTaskType taskType = BountyTaskType::Hunt;
  BountyDifficulty difficulty = BountyDifficulty::Low;
  int requiredCount = 1;
  std::string huntEnemyId;
  bool huntAnyBoss = false;
  BountyCollectType collectType = BountyCollectType::Item;
  std::string collectItemId;
  CoreType collectCoreType = CoreType::CrimsonEye;
  int collectGemStars = 1;
  std::vector<BountyCollectSpec> collectCandidates;  // if not empty, a random one replaces the four members above
  std::vector<BountyEnemyUnit> challengeEnemies;
  bool isWanted = false;
  std::string wantedName;
  std::vector<BountyFlavor> flavors;  // one is drawn
  SIXFOLD_CONFIG((taskType, TaskType), (difficulty, Difficulty), (requiredCount, RequiredCount),
                 (huntEnemyId, HuntEnemyId), (huntAnyBoss, HuntAnyBoss), (collectType, CollectType),
                 (collectItemId, CollectItemId), (collectCoreType, CollectCoreType), (collectGemStars, CollectGemStars),
                 (collectCandidates, CollectCandidates), (challengeEnemies, ChallengeEnemies), (isWanted, IsWanted),
                 (wantedName, WantedName), (flavors, Flavors))
};

struct BountyRankPool {
  std::vector<BountyEntry> entries;
  SIXFOLD_CONFIG((entries, Entries))
};

struct BountyRewardTier {
  int gold = 500, crystal = 15;
  SIXFOLD_CONFIG((gold, Gold), (crystal, Crystal))
};

struct BountySpecialGoods {
  BountyDifficulty difficulty = BountyDifficulty::Low;
  ChaosGoodsType goodsType = ChaosGoodsType::SweepTicket;
  std::string itemId;
  CoreType specialCoreType = CoreType::CrimsonEye;
  int count = 1;
  SIXFOLD_CONFIG((difficulty, Difficulty), (goodsType, GoodsType), (itemId, ItemId), (specialCoreType, SpecialCoreType),
                 (count, Count))
};

struct BountyConfig : Config {
  std::vector<BountyRankPool> rankPools;            // adventure rank 0 first
  std::vector<BountyRewardTier> difficultyRewards;  // in the order of BountyDifficulty
  std::vector<BountySpecialGoods> specialGoods;
  int goldWeight = 45, crystalWeight = 45, specialWeight = 10;  // of the kinds of reward
  int rareChance = 2;                                           // percent; a rare task pays double
  int wantedChance = 10;                                        // percent
  float rankRewardStep = 0.5f, crystalRankStep = 0.15f;         // growth of gold and crystals for each rank
  SIXFOLD_CONFIG((rankPools, RankPools), (difficultyRewards, DifficultyRewards), (specialGoods, SpecialGoods),
                 (goldWeight, GoldWeight), (crystalWeight, CrystalWeight), (specialWeight, SpecialWeight),
                 (rareChance, RareChance), (wantedChance, WantedChance), (rankRewardStep, RankRewardStep),
                 (crystalRankStep, CrystalRankStep))

  // Returns null if out of range.
  const BountyRankPool* GetPool(int rank) const {
    return rank >= 0 && size_t(rank) < rankPools.size() ? &rankPools[size_t(rank)] : nullptr;
  }
  const BountyRewardTier* GetRewardTier(BountyDifficulty difficulty) const {
    return size_t(difficulty) < difficultyRewards.size() ? &difficultyRewards[size_t(difficulty)] : nullptr;
  }
};

}  // namespace sixfold
