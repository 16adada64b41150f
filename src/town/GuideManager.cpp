#include "town/GuideManager.h"

namespace sixfold {

Signal<GuideEventType, const std::string&>& GuideManager::Heard() {
  static auto* heard = new Signal<GuideEventType, const std::string&>;
  return *heard;
}

void GuideManager::TryTrigger(GuideEventType evt, const std::string& param) {
  if (!IsGameQuitting()) Heard().Fire(evt, param);
}
void GuideManager::TryTriggerAfterGuide(GuideEventType evt, std::string param) { TryTrigger(evt, param); }

void GuideManager::PlayBubbleOnce(std::vector<std::string>, std::function<void()> onComplete) {
  if (onComplete) onComplete();
}

}  // namespace sixfold
