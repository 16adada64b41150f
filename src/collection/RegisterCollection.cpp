#include "collection/RegisterCollection.h"

#include "collection/screens/PnlKnowledge.h"

namespace sixfold {

void RegisterCollectionClasses() { RegisterClasses<PnlKnowledge>(); }

}  // namespace sixfold
