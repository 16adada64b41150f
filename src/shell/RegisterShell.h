#pragma once

namespace sixfold {

void RegisterShellClasses();  // the classes that templates and scenes can use

}  // namespace sixfold
