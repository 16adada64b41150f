#pragma once

namespace sixfold {
void RegisterCollectionClasses();
}  // namespace sixfold
