#pragma once

namespace sixfold {

void RegisterTownClasses();

}  // namespace sixfold
