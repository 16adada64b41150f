#pragma once

namespace sixfold {

void RegisterRosterClasses();

}  // namespace sixfold
