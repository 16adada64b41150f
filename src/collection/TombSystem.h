// Fallen servants stay in the roster, marked dead, until they are revived here or released (RankSystem::Release).
#pragma once
#include <memory>
#include <vector>

namespace sixfold {

class Servant;

class TombSystem {
 public:
  static std::vector<std::shared_ptr<Servant>> GetFallen();  // in roster order
  // False if the servant is alive or the gold does not cover it. The servant rejoins no formation.
  static bool TryRevive(Servant& servant);
};

}  // namespace sixfold
