// The tutorial guide. No guide exists yet, so none runs: events are heard and nothing follows.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "data/Enums.h"
#include "engine/core/ManagerSingleton.h"

namespace sixfold {

class GuideManager : public ManagerSingleton<GuideManager> {
 public:
  static void TryTrigger(GuideEventType evt, const std::string& param);
  static void TryTriggerAfterGuide(GuideEventType evt, std::string param);
  static std::string_view RunningGuideId() { return {}; }  // empty while none runs
  // Speaks the lines in the guide's bubble, then calls back; at once while that can't be shown.
  static void PlayBubbleOnce(std::vector<std::string> lines, std::function<void()> onComplete);
  // Whatever the game announces to the guide, in order.
  static Signal<GuideEventType, const std::string&>& Heard();
};

}  // namespace sixfold
