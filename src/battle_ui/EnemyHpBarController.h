// The health bar over each enemy.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "battle/Character.h"
#include "shell/ui/InstancePool.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelEnemyHp;
class Slider;

class EnemyHpBarController : public Component {
 public:
  void ShowHpBar(Character* target);
  void HideHpBar(Character* target);
  void ClearAll();
  void Describe(Fields& fields) override;

 protected:
  void LateUpdate() override;

 private:
  struct Bar {
    Ref<Character> target;
    Ref<CelEnemyHp> cell;
    ElementType shownElement = {};
  };
  std::vector<Bar>::iterator FindBar(Character* target);
  void Recycle(const Bar& bar);
  static void ShowInfo(Bar& bar);
  void Follow(Bar& bar);
  void Place(const Bar& bar);

  std::string celEnemyHpPrefabPath = "Assets/Prefabs/UI/CelEnemyHp.prefab";
  Vec2 offset{0, 24};         // from the top of the sprite
  float infoOffset = 32;      // from the bar to the line above it
  float infoTextHeight = 72;  // height reserved for that line at the top of the screen
  float topSafeMargin = 30;
  float sideSafeMargin = 16;  // of that line
  float lerpSpeed = 4;        // bar lengths a second
  std::vector<Bar> bars;
  std::optional<InstancePool> barPool;
};

class CelEnemyHp : public UIBase {
 public:
  void SetInfo(const std::string& enemyName, int level, ElementType element);
  void SetInfoPhase(const std::string& enemyName, int phase, ElementType element);  // for the trial boss
  void SetRatio(float ratio);
  void SetSpRatio(float ratio);
  void LerpRatio(float ratio, float speed);  // `speed` is in bar lengths per second
  void LerpSpRatio(float ratio, float speed);
  void SetShieldVisible(bool hasShield);
  void SetBoss(bool isBoss);  // a wider bar with a mark
  Node* InfoTransform() const;
  void Describe(Fields& fields) override;

 private:
  Ref<Slider> hpBar, spBar, shieldBar;
  Ref<Text> txtInfo;
  Ref<Node> bossMark;
  float width = 320, bossWidth = 420;
};

}  // namespace sixfold
