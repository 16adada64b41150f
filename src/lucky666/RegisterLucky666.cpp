#include "lucky666/RegisterLucky666.h"

namespace sixfold {

void RegisterLucky666Classes() {}

}  // namespace sixfold
