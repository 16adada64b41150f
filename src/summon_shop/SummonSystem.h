// Summoning new characters from the pools.
//
// A summon spends, rolls, acquires and asks for the save in one call, before any animation. Its random numbers come
// from the pool's saved stream, so loading the game again cannot change a pull.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "roster/RankSystem.h"

namespace sixfold {

struct CharacterConfig;
struct SummonPoolConfig;

struct SummonResult {
  std::string CharacterId;
  sixfold::Race Race = {};
  AcquireOutcome Outcome = AcquireOutcome::Acquired;
  int Refund = 0;       // crystal for a duplicate human, chaos essence for a duplicate chaos being
  int ShadowCount = 0;  // held after a chaos shadow was gained
};

// A failed summon has changed nothing.
struct SummonBatch {
  bool Success = false;
  std::string FailReason;
  std::vector<SummonResult> Results;  // in pull order
};

class SummonSystem {
 public:
  using Characters = std::vector<const CharacterConfig*>;
  static constexpr int kTen = 10;

  // Every chaos result of a directed summon is the `directed` character.
  static SummonBatch TrySummon(const SummonPoolConfig* pool, int count, const CharacterConfig* directed = nullptr);
  static SummonBatch TrySummonTen(const SummonPoolConfig* pool, const CharacterConfig* directed = nullptr);
  static SummonBatch TryFreeSummon(const SummonPoolConfig* pool);  // one a day, shared by all pools
  static bool HasFreeSummonAvailable(const SummonPoolConfig* pool);

  struct TenCost {
    int Price = 0;
    bool FirstDiscount = false;
  };
  static TenCost GetTenCost(const SummonPoolConfig* pool, const CharacterConfig* directed = nullptr);
  static int GetBalance(const SummonPoolConfig& pool);  // of the pool's currency
  static std::string GetLackMessage(const SummonPoolConfig& pool);

  static bool IsDirectedEnabled(const SummonPoolConfig* pool);
  static Characters GetDirectedCandidates(const SummonPoolConfig* pool);
  static bool IsUpActive(const SummonPoolConfig& pool);  // it features a character that can come

  // Both return the message for the player, or an empty text when the summon is allowed.
  static std::string ValidatePool(const SummonPoolConfig* pool, int count);
  static std::string ValidateDirected(const SummonPoolConfig* pool, const CharacterConfig* directed);

  static bool IsUnlocked(const SummonPoolConfig& pool);
  static std::vector<const SummonPoolConfig*> GetUnlockedChaosPools();  // in page order
  static std::string FindRevealVideoPath(const CharacterConfig* character);

  // Opens the limited pool for 7 days, or extends it by as many. Returns the days that are left.
  static int ActivateSeravinePool(int64_t nowUnix);
};

}  // namespace sixfold
