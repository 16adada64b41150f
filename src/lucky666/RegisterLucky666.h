#pragma once

namespace sixfold {
void RegisterLucky666Classes();
}  // namespace sixfold
