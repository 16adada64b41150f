// Parts of the program that need large libraries lie in modules beside it, which are loaded when they are first wanted.
#pragma once

namespace sixfold {

// A function of the module "sixfold_NAME.so". None, with a warning, when it can't be loaded.
void* FindInModule(const char* module, const char* function);

}  // namespace sixfold
