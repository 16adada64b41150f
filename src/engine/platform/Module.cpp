/*
 * Opens a shared library with its symbols resolved at once and looks one function up; the library
 * is never closed, so the pointer stays valid.
 */
#include "engine/platform/Module.h"

#include <dlfcn.h>

#include <string>

#include "engine/core/Log.h"

namespace sixfold {

void* FindInModule(const char* module, const char* function) {
  const std::string file = std::string("sixfold_") + module + ".so";  // looked for beside the program
  void* loaded = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
  void* found = loaded ? dlsym(loaded, function) : nullptr;
  if (!found) Log::Warning(dlerror());
  return found;
}

}  // namespace sixfold
