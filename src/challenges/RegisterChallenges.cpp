#include "challenges/RegisterChallenges.h"

#include "challenges/RankPrivileges.h"

namespace sixfold {

void RegisterChallengesClasses() { RankPrivileges::Listen(); }

}  // namespace sixfold
