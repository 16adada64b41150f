// Gives objects of the interface their touch callbacks:
//   UIEventManager::GetListener(imgMask->GetNode())->onClick = [this](Node*, const PointerEvent*) { Advance(); };
#pragma once
#include "shell/ui/UIEvent.h"

namespace sixfold {

class UIEventManager {
 public:
  static UIEvent* AddListener(Node& go) { return go.Add<UIEvent>(); }       // always adds a new one
  static UIEvent* GetListener(Node& go) { return go.GetOrAdd<UIEvent>(); }  // the one it has, else a new one
};

}  // namespace sixfold
