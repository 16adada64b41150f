// The codex: one entry for each kind of character, with two tracks of milestones that pay chaos crystals once.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

class CharacterData;
struct CharacterConfig;
struct CodexMilestone;

class CodexSystem {
 public:
  enum class MilestoneState { NotReached, Claimable, Claimed };
  using Entries = std::vector<const CharacterConfig*>;

  // The tracks, passed as `target`. The first counts battles, or captures for a monster.
  static constexpr int kCountTrack = 0, kRankTrack = 1;

  static bool IsExcluded(std::string_view characterId);
  static bool IsCodexEntry(const CharacterConfig* config);
  static bool IsUnlocked(const CharacterConfig* config);
  static Entries GetEntries(Race race);  // in display order, without hidden ones that are still locked
  static Entries GetAllEntries();

  // --- Milestones. The queries neither allocate nor create codex records.
  static int GetProgress(std::string_view characterId, int target);
  static bool CountsCaptures(const CharacterConfig& config);  // on its first track; otherwise its battles
  static std::span<const CodexMilestone> GetMilestones(int target);
  static MilestoneState GetMilestoneState(std::string_view characterId, int target, int index);
  static bool HasClaimable(std::string_view characterId);
  static bool HasAnyClaimable();
  static std::string TryClaim(std::string_view characterId, int target, int index);  // a refusal, or empty

  // --- Progress. The caller asks for the save.
  static void RecordBattle(const std::vector<std::shared_ptr<CharacterData>>& members);  // summons don't count
  static void RecordCapture(std::string_view characterId);
  static void RecordMaxRank(std::string_view characterId, int rank);
  static void RefreshFromServants();
};

}  // namespace sixfold
