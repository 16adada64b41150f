// The five permanent enhancements of the slime adventure, which are bought with activity points.
#pragma once
#include <string>
#include <vector>

#include "data/SlimeAdventureData.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelSlimeEnhance;

class PnlSlimeEnhance : public UIBase {
 public:
  void Open();
  static std::string NameOf(SlimeEnhanceType type);
  static std::string DescOf(SlimeEnhanceType type, int level);
  void Describe(Fields& fields) override;

 private:
  void RefreshPoints();
  void ApplyCell(CelSlimeEnhance& cell, SlimeEnhanceType type);
  void OnUpgradeClicked(SlimeEnhanceType type);
  void OnBtnCloseClick();

  Ref<Text> txtPoints;
  Ref<Node> rowContainer;
  std::vector<Ref<CelSlimeEnhance>> cells;
};

}  // namespace sixfold
