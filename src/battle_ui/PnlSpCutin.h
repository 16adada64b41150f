// The full-screen picture or video of an SP skill, and of a summoned character.
#pragma once
#include <functional>
#include <string>

#include "shell/UIBase.h"

namespace sixfold {

class Character;

class PnlSpCutin : public UIBase {
 public:
  Routine Play(Ref<Character> owner, std::string skillName, std::string spSpritePath, std::string spVideoPath);
  Routine PlayReveal(std::string displayName, std::string spritePath, std::string videoPath,
                     std::function<void()> onSkipAll);
  void SkipCurrent();
};

}  // namespace sixfold
