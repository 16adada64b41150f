// Acquiring characters, and ranks: how they are reached and how they affect aptitude.
//
// Humans buy each rank with crystal and chaos beings with a chaos shadow, up to rank 6. A monster's rank has no limit:
// it follows from its aptitude, relative to a baseline of its species.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

class Servant;

SIXFOLD_ENUM(AcquireOutcome, Acquired, DuplicateHuman, ChaosShadowGained, DuplicateChaos)

struct AcquireResult {
  AcquireOutcome Outcome = AcquireOutcome::Acquired;
  std::shared_ptr<sixfold::Servant> Servant;  // the new one, when there is one
  int Refund = 0;                             // crystal for a surplus human, chaos essence for a chaos being
  int ShadowCount = 0;                        // chaos shadows of this character now held
};

struct RankUpResult {
  bool Success = false;
  std::string FailReason;
  int NewRank = 0;
  int CostCrystal = 0;
};

struct EssenceResult {
  bool Success = false;
  std::string FailReason;
  std::array<int, 6> Gains{};  // in the order of kPrimaryKeys; negative for a refund
  int RefundedEssence = 0;
};

struct ReleaseResult {
  bool Success = false;
  std::string FailReason;
  sixfold::Race Race = {};
  int RefundCrystal = 0;  // only for a human
};

class RankSystem {
 public:
  static constexpr int kMaxRank = 6;  // of humans and chaos beings

  // Every new character is acquired through this. The caller requests the save.
  static AcquireResult TryAcquire(std::string_view characterId, int level);
  static constexpr int kDuplicateHumanCrystal = 50;  // for a human that there is no room for
  static bool HasRoomForHuman(std::string_view characterId);

  static int GetRank(const Servant* servant);  // 0 for null
  static int GetRankForLevel(int level);       // of an enemy: 0 to 6
  // The aptitude that attributes and battles use. `suppress` caps a monster according to the player's progress.
  static int GetEffectiveAptitude(const Servant* servant, AttributeKey key, bool suppress);

  // --- Rank-ups of humans and chaos beings. An error is a message for the player, empty when there is none.
  static int GetHumanRankUpCost(const Servant* servant);  // 0 at the highest rank
  static int GetHumanRankUpTotalCost(int rank);
  static std::string GetRankUpError(const Servant* servant);
  static bool CanRankUp(const Servant* servant) { return GetRankUpError(servant).empty(); }
  static RankUpResult RankUp(Servant* servant);

  // --- Chaos essence adds points of aptitude; one refund stone takes them all back
  static constexpr int kEssencePoints = 20;
  static std::string GetUseEssenceError(const Servant* servant);
  static EssenceResult UseChaosEssence(Servant* servant);
  static int GetEssenceInjectedCount(const Servant* servant);
  static std::string GetRefundEssenceError(const Servant* servant);
  static EssenceResult RefundChaosEssence(Servant* servant);

  // --- Monsters: the rank that the aptitude allows
  static int GetMonsterAptitudeBaseline(const Servant* servant);
  static int GetMonsterRankThresholdPercent(int rank);  // of the baseline
  static int GetMonsterRankThresholdSum(const Servant* servant, int rank);
  static int GetMonsterEligibleRank(int aptitudeSum, int baselineSum);
  static int GetMonsterEligibleRank(const Servant* servant);
  static int AutoCertifyMonsterRank(Servant* servant, int sacrificeRank);  // after fusion; returns the new rank

  // --- Monsters: the cap by the player's progress, in battles that use it
  static int GetMonsterRankSuppressionCap(int highestClearedLevel);
  static float GetMonsterSuppressionRatio(const Servant* servant);  // 1 means not capped

  // --- Monsters: promotion by one rank, for boss cores or demon blood
  struct PromoteMaterial {
    bool IsDemonBlood = false;
    CoreType Core = CoreType::None;
    int Count = 0;
    bool operator==(const PromoteMaterial&) const = default;
  };
  static int GetMonsterPromoteTargetRank(const Servant* servant);
  static bool IsMonsterPromoteBloodTier(int targetRank) { return targetRank > 5 && targetRank % 3 == 0; }
  static CoreType GetMonsterPromoteCoreType(const Servant* servant);
  static PromoteMaterial GetMonsterPromoteMaterial(const Servant* servant);
  static std::string GetMonsterPromoteError(const Servant* servant);
  static bool CanPromoteMonster(const Servant* servant) { return GetMonsterPromoteError(servant).empty(); }
  static RankUpResult PromoteMonster(Servant* servant);

  // --- Release: the character leaves the roster for good
  static int GetHumanReleaseRefund(int rank);
  static ReleaseResult Release(std::string_view uid, bool force);  // a chaos being only with `force`
  static bool IsBatchReleasable(const Servant* servant);           // a spare monster that was never developed
  using Releasables = std::map<std::string, std::vector<std::shared_ptr<Servant>>, std::less<>>;
  static Releasables CollectBatchReleasables();                              // by character id, the weakest first
  static int ReleaseMonstersBatch(std::string_view characterId, int count);  // how many were released
};

}  // namespace sixfold
