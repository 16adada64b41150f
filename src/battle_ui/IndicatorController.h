// Marks over the fighters that the player may pick.
#pragma once
#include <functional>
#include <optional>

#include "battle/Character.h"
#include "battle_ui/PickMark.h"
#include "shell/ui/InstancePool.h"

namespace sixfold {

class Indicator;
class SpriteRenderer;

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
  using Marked = std::pair<Ref<Character>, Indicator*>;
  void CoverBodies(std::vector<Marked> enemies);
  void SelectOne(Ref<Character> target);
  Ref<Node> indicatorPrefab, bodyPrefab, txtHint;
  std::optional<InstancePool> indicatorPool, bodyPool;
  std::function<void(Character*)> pickCallback;
  bool isShowing = false;
};

// Lies over an enemy's drawing, invisible, so that all of it can be tapped.
class TargetBody : public PickMark {
 public:
  void Cover(const SpriteRenderer& drawing, Indicator& itsMark);
  void Highlight() override;
  void UnHighlight() override;
  void Describe(Fields& fields) override;

 private:
  Ref<Image> image;
  Ref<Indicator> mark;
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
