#include "soulgem/RegisterSoulGem.h"

namespace sixfold {

void RegisterSoulGemClasses() {}

}  // namespace sixfold
