/*
 * Passes the collection's panels and their cells to RegisterClasses, in one call per group: codex,
 * library, trinkets, and blessings with donations and the tomb.
 */
#include "collection/RegisterCollection.h"

#include "collection/screens/CelBlessing.h"
#include "collection/screens/CelCodex.h"
#include "collection/screens/CelKnowledgeEntry.h"
#include "collection/screens/CelTomb.h"
#include "collection/screens/CelTrinket.h"
#include "collection/screens/CodexGoalRow.h"
#include "collection/screens/PnlBlessing.h"
#include "collection/screens/PnlCodex.h"
#include "collection/screens/PnlCodexDetail.h"
#include "collection/screens/PnlDonate.h"
#include "collection/screens/PnlKnowledge.h"
#include "collection/screens/PnlLibrary.h"
#include "collection/screens/PnlTomb.h"
#include "collection/screens/PnlTrinket.h"
#include "collection/screens/PnlTrinketPick.h"

namespace sixfold {

// The classes are template arguments, so each one named here also needs its header included above.
// The function keeps no state of its own.
void RegisterCollectionClasses() {
  RegisterClasses<PnlCodex, CelCodex, PnlCodexDetail, CodexGoalRow>();
  RegisterClasses<PnlLibrary, CelKnowledgeEntry, PnlKnowledge>();
  RegisterClasses<PnlTrinket, PnlTrinketPick, CelTrinket>();
  RegisterClasses<PnlBlessing, CelBlessing, PnlDonate, PnlTomb, CelTomb>();
}

}  // namespace sixfold
