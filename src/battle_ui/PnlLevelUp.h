#pragma once
#include <functional>
#include <string>

#include "shell/UIBase.h"

namespace sixfold {

// A banner for somebody's new level. It goes by itself, calls back once, and closes.
class PnlLevelUp : public UIBase {
 public:
  void Show(std::string name, int oldLevel, int newLevel, std::function<void()> done);
  void SkipNow();
};

}  // namespace sixfold
