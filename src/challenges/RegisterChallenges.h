#pragma once

namespace sixfold {
void RegisterChallengesClasses();
}  // namespace sixfold
