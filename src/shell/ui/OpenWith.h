#pragma once
#include "shell/UIManager.h"
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

// Opens a panel and passes the arguments to its `Open`.
template <class Panel, class... Args>
OpenedPanel OpenWith(Args... args) {
  const Ref<Panel> panel = co_await UIManager::OpenPanel<Panel>();
  panel->Open(std::move(args)...);
  co_return Ref<UIBase>(panel);
}

}  // namespace sixfold
