#pragma once
#include "battle/ExpSystem.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// A party member's experience after a won battle, as a bar that fills level by level.
class CelExpBar : public UIBase {
 public:
  void Setup(MemberExpResult newResult);
  Routine PlayAnim();
  void CompleteInstant();  // stop PlayAnim first
  void Describe(Fields& fields) override;

 private:
  float StartFillAmount() const;
  const char* CapText() const { return result.IsMaxLevel ? "已满级" : "已达上限"; }
  void SetLevel(int level);
  void SetFill(float amount);
  void PlayFlash();

  Ref<Text> txtName, txtLevel, txtGained;
  Ref<Image> imgHead, imgFill, imgFlash;
  Ref<Node> imgDead;
  float baseStepDuration = 0.6f, minStepDuration = 0.12f;
  MemberExpResult result;
};

}  // namespace sixfold
