#pragma once

namespace sixfold {
void RegisterSlimeClasses();
}  // namespace sixfold
