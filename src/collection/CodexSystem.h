// The codex counts whom the player has fought beside and caught.
#pragma once
#include <memory>
#include <vector>

namespace sixfold {

class CharacterData;

class CodexSystem {
 public:
  static void RecordBattle(const std::vector<std::shared_ptr<CharacterData>>& members);  // summons don't count
};

}  // namespace sixfold
