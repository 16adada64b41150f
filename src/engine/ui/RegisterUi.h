#pragma once

namespace sixfold {

void RegisterUiClasses();  // the classes that templates can use

}  // namespace sixfold
