// The row of buff icons at each fighter.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "battle/buffs/Buff.h"
#include "shell/ui/InstancePool.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelBuff;

class BuffIconController : public Component {
 public:
  void RefreshBuffIcons(Character* target, const std::vector<Ref<Buff>>& buffs);  // those that have an icon, in order
  void ClearBuffIcons(Character* target);
  void ClearAll();
  void Describe(Fields& fields) override;

 protected:
  void LateUpdate() override;

 private:
  struct Row {
    Ref<Character> target;
    std::vector<Ref<CelBuff>> icons;
  };
  void Recycle(const Row& row);
  void Place(const Row& row);
  static bool IsMasked(const Row& row);
  static Vec2 AnchorOf(Character& target);  // in the world

  std::string celBuffPrefabPath = "Assets/Prefabs/UI/CelBuff.prefab";
  Vec2 offset{0, -60};  // from the anchor to the row's middle
  float spacing = 72;
  float maxWidth = 394;  // of a row, so that it does not reach a neighbour's: longer ones shrink, then overlap
  std::vector<Row> rows;
  std::optional<InstancePool> iconPool;
};

class CelBuff : public UIBase {
 public:
  void SetData(const Sprite* icon, int stackCount);  // no number for 0
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgBuff;
  Ref<Text> txtCount;
};

}  // namespace sixfold
