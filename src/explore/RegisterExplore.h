#pragma once

namespace sixfold {

void RegisterExploreClasses();

}  // namespace sixfold
