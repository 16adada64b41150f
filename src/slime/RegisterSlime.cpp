#include "slime/RegisterSlime.h"

namespace sixfold {

void RegisterSlimeClasses() {}

}  // namespace sixfold
