#pragma once
#include <functional>
#include <string>

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// The level-up banner. It plays, calls back once and closes itself.
class PnlLevelUp : public UIBase {
 public:
  void Show(std::string name, int oldLevel, int newLevel, std::function<void()> done = nullptr);
  void SkipNow();
  void Describe(Fields& fields) override;

 private:
  Routine PlayRoutine();

  Ref<CanvasGroup> group;
  Ref<Text> txtName, txtOldLevel, txtNewLevel;
  Ref<Node> banner;
  float fadeDuration = 0.25f, holdDuration = 0.9f;
  std::function<void()> onDone;
  bool finished = false;
};

}  // namespace sixfold
