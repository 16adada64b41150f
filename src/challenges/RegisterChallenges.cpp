#include "challenges/RegisterChallenges.h"

namespace sixfold {

void RegisterChallengesClasses() {}

}  // namespace sixfold
