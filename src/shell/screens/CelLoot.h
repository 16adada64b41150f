#pragma once
#include <functional>

#include "data/LootEntry.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// One reward as a tile in a list.
class CelLoot : public UIBase {
 public:
  using Clicked = std::function<void(const LootEntry& entry, Node* cell)>;  // for example UIManager::ShowLootTip
  Task<> SetData(LootEntry newEntry, Clicked onClick = nullptr);
  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override;

 private:
  void ShowCount(bool hasLabel);

  Ref<Image> imgBg, imgIcon;
  Ref<Text> txtCount, txtCorner, txtLabel;
  Ref<Button> btnSelect;
  float bgTint = 0.32f;     // how much of the reward's colour the background shows
  float countFontSize = 0;  // as the template has them
  Vec2 countPosition;
  LootEntry entry;
  int iconToken = 0;  // discards an icon that loads after the cell was reused
};

}  // namespace sixfold
