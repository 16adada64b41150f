#pragma once

namespace sixfold {
void RegisterSummonShopClasses();
}  // namespace sixfold
