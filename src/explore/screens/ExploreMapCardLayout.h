// The way ahead: rows of cards, the nearest large and low, the others ever smaller and higher. It reads the run and
// changes nothing.
#pragma once
#include <vector>

#include "data/configs/ExploreMapData.h"
#include "engine/core/World.h"

namespace sixfold {

class ExploreData;
class RewardChest;
struct Sprite;

class ExploreMapCardLayout : public Component {
 public:
  void Render(ExploreData& exploreData);
  // How much lies open: columns around the party's, and rows ahead.
  struct Vision {
    int columns = 5, rows = 3;
  };
  Vision GetExploreVision(const ExploreData& exploreData) const;

  // Where a card of a row (1: the first one ahead) and a column (0: the party's) stands, from the view's middle.
  struct Place {
    Vec2 position;
    float scale = 1;
  };
  Place GetDepthLayout(int depth, int offset) const;

  Task<> PlayStepForward(int xOffset);  // the cards come one row nearer
  Task<> PlayTileTriggerFeedback(ExploreTileData tileData, bool deniedShake);
  // A chest opens over everything below `overlayParent`; the open chest stays until it is faded out.
  Task<> PlayRewardOpenSequence(Ref<Node> overlayParent, const Sprite* rewardIcon);
  void FadeOutRewardOverlay(float duration);
  void CleanupRewardOverlay();
  void Describe(Fields& fields) override;

 protected:
  void OnDestroy() override { CleanupRewardOverlay(); }

 private:
  struct Card {
    Ref<Node> node;
    int depth, offset;
  };
  void AddRow(ExploreData& exploreData, int depth);
  Node* AddCard(const ExploreTileData& tileData, bool isFog, std::string name);
  float GetDepthScale(int depth) const;
  float GetDepthY(int depth) const;

  Vec2 baseCardSize{360, 500};
  float depthScaleFactor = 0.78f;
  float firstRowY = 0;
  float baseRowSpacingY = 230;
  float baseCardSpacingX = 380;
  int firstRowCards = 5, maxRowCards = 5;
  int previewDepth = 3, fogDepth = 2;                     // rows face up, and those behind them
  int limitedFirstRowCards = 3, limitedPreviewDepth = 1;  // by night without a torch
  float stepDuration = 0.25f;
  std::vector<Card> cards;
  Ref<RewardChest> rewardChest;
};

}  // namespace sixfold
