// The health bar over each enemy.
#pragma once
#include "battle/Character.h"
#include "shell/UIBase.h"

namespace sixfold {

class EnemyHpBarController : public Component {
 public:
  void ShowHpBar(Character* target);
  void HideHpBar(Character* target);
  void ClearAll();
};

class CelEnemyHp : public UIBase {
 public:
  void SetInfo(const std::string& enemyName, int level, ElementType element);
  void SetInfoPhase(const std::string& enemyName, int phase, ElementType element);  // of the trial's boss
  void SetRatio(float ratio);
  void SetSpRatio(float ratio);
  void LerpRatio(float ratio, float speed);  // towards it, in bar lengths a second
  void LerpSpRatio(float ratio, float speed);
  void SetShieldVisible(bool hasShield);
};

}  // namespace sixfold
