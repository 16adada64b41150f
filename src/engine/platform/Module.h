// Code that needs large libraries is built as modules beside the program, which are loaded on first use. A module can't
// call the game's functions, only what it is given.
#pragma once

namespace sixfold {

// A function of the module "sixfold_NAME.so". None, with a warning, when it can't be loaded.
void* FindInModule(const char* module, const char* function);

}  // namespace sixfold
