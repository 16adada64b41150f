// Shows the map ahead as rows of cards in perspective: the nearest are large and low. It only reads the run.
#pragma once
#include <set>
#include <vector>

#include "data/configs/ExploreMapData.h"
#include "engine/core/World.h"

namespace sixfold {

class CelMapCard;
class ExploreData;
class RewardChest;
struct Sprite;

class ExploreMapCardLayout : public Component {
 public:
  void Render(ExploreData& exploreData);
  // How far the party can see: columns around its own, and rows ahead.
  struct Vision {
    int columns = 5, rows = 3;
  };
  Vision GetExploreVision(const ExploreData& exploreData) const;

  // A card's position from the view's centre, and its scale. Row 1 is the first one ahead; column 0 is the party's.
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
  void HideCaption(CelMapCard& card, int offset, const std::set<int>& nearerRow) const;
  Node* AddCard(const ExploreTileData& tileData, bool isFog, std::string name);
  float GetDepthScale(int depth) const;
  float GetDepthY(int depth) const;

  Vec2 baseCardSize{360, 500};
  float depthScaleFactor = 0.78f;
  float firstRowY = 0;
  float baseRowSpacingY = 230;
  float baseCardSpacingX = 380;
  int firstRowCards = 5, maxRowCards = 5;
  int previewDepth = 3, fogDepth = 2;                     // rows shown face up, and rows in fog behind them
  int limitedFirstRowCards = 3, limitedPreviewDepth = 1;  // by night without a torch
  float stepDuration = 0.25f;
  std::vector<Card> cards;
  Ref<RewardChest> rewardChest;
};

}  // namespace sixfold
