/*
 * Render and the overlay calls return at once, and the tasks complete without waiting, so awaiting
 * them costs no time. GetExploreVision gives the defaults of Vision whatever the run: five columns
 * and three rows.
 */
#include "explore/ExploreMapCardLayout.h"

#include "engine/assets/Sprite.h"

namespace sixfold {

void ExploreMapCardLayout::Render(ExploreData&) {}
ExploreMapCardLayout::Vision ExploreMapCardLayout::GetExploreVision(const ExploreData&) const { return {}; }
Task<> ExploreMapCardLayout::PlayStepForward(int) { co_return; }
Task<> ExploreMapCardLayout::PlayTileTriggerFeedback(ExploreTileData, bool) { co_return; }
Task<> ExploreMapCardLayout::PlayRewardOpenSequence(Ref<Node>, const Sprite*) { co_return; }
void ExploreMapCardLayout::FadeOutRewardOverlay(float) {}
void ExploreMapCardLayout::CleanupRewardOverlay() {}

}  // namespace sixfold
