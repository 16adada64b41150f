/*
 * Shows a notice and completes with an empty reference, no panel.
 */
#include "shell/ui/OpenedPanel.h"

#include "shell/UIManager.h"

namespace sixfold {

OpenedPanel UnbuiltPanel() {
  UIManager::TellMe("敬请期待");
  co_return Ref<UIBase>();
}

}  // namespace sixfold
