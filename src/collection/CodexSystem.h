// The codex counts whom the player has fought beside and caught.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

namespace sixfold {

class CharacterData;

class CodexSystem {
 public:
  static void RecordBattle(const std::vector<std::shared_ptr<CharacterData>>& members);  // summons don't count
  static void RecordCapture(std::string_view characterId);
  static void RecordMaxRank(std::string_view characterId, int rank);
  static bool HasAnyClaimable();
};

}  // namespace sixfold
