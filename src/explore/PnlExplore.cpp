/*
 * These bodies are empty: the panel stays as it is, and Step takes none.
 */
#include "explore/PnlExplore.h"

namespace sixfold {

void PnlExplore::ShowMembers(const ExploreData::Party&) {}
void PnlExplore::RefreshMembers() {}
void PnlExplore::RefreshMap() {}
void PnlExplore::SetBackground(const Sprite*) {}
Task<> PnlExplore::Step(int) { co_return; }

}  // namespace sixfold
