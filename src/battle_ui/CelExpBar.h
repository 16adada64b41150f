#pragma once
#include "battle/ExpSystem.h"
#include "shell/UIBase.h"

namespace sixfold {

// A party member's experience after a won battle, as a bar that fills level by level.
class CelExpBar : public UIBase {
 public:
  void Setup(MemberExpResult result);
  Routine PlayAnim();
  void CompleteInstant();  // whoever calls it has ended PlayAnim before
};

}  // namespace sixfold
