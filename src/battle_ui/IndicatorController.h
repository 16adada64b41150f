// Marks over the fighters that the player may pick.
#pragma once
#include <functional>
#include <optional>

#include "battle/Character.h"
#include "battle_ui/PickMark.h"
#include "shell/ui/InstancePool.h"

namespace sixfold {

class IndicatorController : public Component {
 public:
  // The pick goes to the callback if there is one; otherwise SelectTarget is fired.
  void ShowIndicators(const CharacterList& targets, std::function<void(Character*)> onPick = nullptr);
  void HideIndicators();
  bool IsShowing() const { return isShowing; }
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  Vec2 MarkSize(Character& target) const;
  void SelectOne(Ref<Character> target);
  Ref<Node> indicatorPrefab;
  std::optional<InstancePool> indicatorPool;
  std::function<void(Character*)> pickCallback;
  bool isShowing = false;
};

class Indicator : public PickMark {
 public:
  void Highlight() override;
  void UnHighlight() override;
  void Describe(Fields& fields) override;

 private:
  Ref<Image> image;
};

}  // namespace sixfold
