// The three altar operations that consume a sacrifice: fusion, purification and inheritance.
//
// An error is a message for the player, empty when there is none. A successful operation removes the sacrifice from the
// roster, so a caller that still shows it must hold its shared_ptr.
#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

class CommittedRng;
class Servant;

struct AptitudeChange {
  AttributeKey Key = {};
  int Before = 0, After = 0;
  bool Changed() const { return Before != After; }
  int Delta() const { return After - Before; }
};

struct FusionResult {
  bool Success = false;
  std::string FailReason;
  std::vector<AptitudeChange> Changes;  // in the order of kPrimaryKeys; empty for inheritance
  bool HybridAwarded = false, RainbowSlimeAwarded = false;
  int EligibleBefore = 0, EligibleAfter = 0;
  int RankBefore = 0, RankAfter = 0;  // fusion only
};

class FusionSystem {
 public:
  static constexpr bool kEfficiencyEnabled = false;  // when on, a weak sacrifice purifies less

  // --- Aptitude
  static int GetAptitudeSum(const Servant* servant);
  static int GetConfigAptitude(std::string_view characterId, AttributeKey key);  // the character's initial one
  static bool IsHybrid(const Servant* servant);
  // How strong the species is in one aptitude, against its average: 0 to 3.
  static float GetShapeFactor(const Servant* servant, AttributeKey key);
  static float GetFusionEfficiency(const Servant* main, const Servant* sacrifice);  // 0 to 1

  // --- What the player has put into a monster
  static bool IsUndeveloped(const Servant* servant);  // as it was acquired: rank, aptitude, skills, no devoured gem
  // Why it is worth something, for a question: "进阶过". Empty for a mere catch, which is what an automatic choice
  // takes first. Whatever destroys any other monster asks the player.
  static std::string DescribeTraining(const Servant* servant);
  static bool IsTrained(const Servant* servant) { return !DescribeTraining(servant).empty(); }
  static void SortSparesFirst(std::vector<std::shared_ptr<Servant>>& monsters);  // and among equals the lowest levels

  // --- Checks that the operations share
  static std::string GetParticipateError(const Servant* servant);
  static std::string GetPairError(const Servant* main, const Servant* sacrifice);
  static std::string GetMainPendingPromoteError(const Servant* main);

  // --- Fusion: the main absorbs part of every gap to a sacrifice of another species
  static std::string GetFusePendingPromoteError(const Servant* main, const Servant* sacrifice);
  static bool HasAbsorbableAptitude(const Servant* main, const Servant* sacrifice);
  static std::string GetFuseError(const Servant* main, const Servant* sacrifice);
  static int GetFuseCost(const Servant* sacrifice);
  static void GetFuseAbsorbPercentRange(const Servant* main, const Servant* sacrifice, AttributeKey key,
                                        float& minPercent, float& maxPercent);
  static int GetFuseAbsorbAmount(int diff, float percent);
  static FusionResult Fuse(Servant* main, const Servant* sacrifice);

  // --- What a fusion may award: a Hybrid by chance, the rainbow slime for an unbroken chain of all seven slimes
  static constexpr int kChainNeutral = -2, kChainBroken = -1;
  static bool RollAndAwardHybrid();
  static ElementType GetCharacterElement(std::string_view characterId);
  static int ClassifySlimeChainParticipant(std::string_view characterId, ElementType element);  // or its bit, 0 to 6
  static int AdvanceSlimeChain(int mask, int mainBit, int sacrificeBit, bool& awarded);         // the new mask
  static bool AdvanceSlimeChainForFuse(const Servant* main, const Servant* sacrifice);

  // --- Purification: a sacrifice of the same species rolls a small change for every aptitude
  struct PurifyOutcome {
    int Weight, Delta;
  };
  static constexpr std::array<PurifyOutcome, 5> kPurifyTable{{{30, 0}, {15, -1}, {45, 1}, {8, 2}, {2, 3}}};
  static constexpr const auto& PurifyTable() { return kPurifyTable; }
  using PurifyWeights = std::array<float, kPurifyTable.size()>;
  static std::string GetPurifyError(const Servant* main, const Servant* sacrifice);
  static int GetPurifyCost(const Servant* main) { return GetAptitudeSum(main); }
  static PurifyWeights ScalePurifyWeights(float scale);
  static float GetPurifyExpectedDelta(const Servant* main, const Servant* sacrifice, AttributeKey key);
  static int RollPurifyDelta(float scale, CommittedRng& rng);
  static FusionResult Purify(Servant* main, const Servant* sacrifice);
  // The spare, undeveloped copies of the main's species; `trimmed` tells that there were more than 99.
  static std::vector<std::shared_ptr<Servant>> CollectBatchPurifySacrifices(const Servant* main, const Servant* exclude,
                                                                            bool& trimmed);

  // --- Inheritance: the main learns one of the sacrifice's skills
  static constexpr int kNormalSkillPlaces = 3;  // from this many on, a learned skill replaces one
  static bool ContainsSkill(const Servant* servant, std::string_view skillId);
  static int CountNormalSkills(const Servant* servant);
  static bool IsLearnableSkill(const Servant* sacrifice, std::string_view skillId);
  static bool IsReplaceableSkill(const Servant* main, std::string_view skillId);
  static std::vector<std::string> GetLearnableSkills(const Servant* main, const Servant* sacrifice);
  static std::string GetInheritError(const Servant* main, const Servant* sacrifice, std::string_view learnSkillId,
                                     std::string_view replaceSkillId);
  static int GetInheritCost(const Servant* main) { return GetAptitudeSum(main); }
  static FusionResult Inherit(Servant* main, const Servant* sacrifice, std::string_view learnSkillId,
                              std::string_view replaceSkillId);

 private:
  static bool PrepareSettle(FusionResult& result, std::string error, int cost);  // pays, or says why not
  static void FinishSettle(const Servant* main, const Servant* sacrifice, FusionResult& result);
};

}  // namespace sixfold
