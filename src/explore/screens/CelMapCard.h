#pragma once
#include "data/configs/ExploreMapData.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// One tile of the map ahead, as a card.
class CelMapCard : public UIBase {
 public:
  void SetTile(const ExploreTileData* tileData, bool isFog);  // null shows an empty card
  void PlaceCaption(float x, float width);                    // from the card's middle; a longer one shrinks
  Node* Caption() const;
  void Describe(Fields& fields) override;

 private:
  void ShowPicture(const Sprite* picture);
  void ShowPortrait(const Sprite* portrait);

  Ref<Image> imgCardFrame, imgCard, imgEnemy;
  Ref<Text> txtMapTile;
  Ref<Node> imgVeil;           // over a card whose content was used up
  Ref<Node> imgFog;            // the card's back; of the black frame it leaves an outline
  float referenceWidth = 760;  // a portrait this wide fills the card
  Color triggeredDimColor{0.42f, 0.42f, 0.46f, 1};
};

}  // namespace sixfold
