#include "collection/RegisterCollection.h"

namespace sixfold {

void RegisterCollectionClasses() {}

}  // namespace sixfold
