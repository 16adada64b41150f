// The way ahead: rows of cards, the nearest large and low, the others ever smaller and higher. It reads the run and
// changes nothing.
#pragma once
#include "data/configs/ExploreMapData.h"
#include "engine/core/World.h"

namespace sixfold {

class ExploreData;
struct Sprite;

class ExploreMapCardLayout : public Component {
 public:
  void Render(ExploreData& exploreData);  // the newest drawing wins
  // How much lies open: columns around the party's, and rows ahead.
  struct Vision {
    int columns = 5, rows = 3;
  };
  Vision GetExploreVision(const ExploreData& exploreData) const;

  Task<> PlayStepForward(int xOffset);  // the cards come one row nearer
  Task<> PlayTileTriggerFeedback(ExploreTileData tileData, bool deniedShake);
  // A chest opens over everything below `overlayParent`; the open chest stays until it is faded out.
  Task<> PlayRewardOpenSequence(Ref<Node> overlayParent, const Sprite* rewardIcon);
  void FadeOutRewardOverlay(float duration);
  void CleanupRewardOverlay();
};

}  // namespace sixfold
