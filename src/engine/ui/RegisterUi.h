#pragma once

namespace sixfold {

void RegisterUiClasses();  // what templates may name

}  // namespace sixfold
