// Fusion of monsters. So far: the questions about aptitude that every rule of the roster asks.
#pragma once
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

class Servant;

class FusionSystem {
 public:
  static int GetAptitudeSum(const Servant* servant);
  static int GetConfigAptitude(std::string_view characterId, AttributeKey key);  // the character's initial one
  static bool IsHybrid(const Servant* servant);
  static bool IsUndeveloped(const Servant* servant);  // as it was acquired: rank, aptitude, skills, no devoured gem
};

}  // namespace sixfold
