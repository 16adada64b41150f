#pragma once

namespace sixfold {
void RegisterSoulGemClasses();
}  // namespace sixfold
