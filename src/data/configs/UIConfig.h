#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

// A panel, cell, dialog or tip: its template and the canvas it opens on.
struct UIConfig : Config {
  std::string UIName = "PnlXXX";  // the class name
  std::string PrefabPath = "Assets/Prefabs/UI/PnlXXX.prefab";
  CanvasEnum CanvasType = CanvasEnum::Main;  // a cell opens wherever its list is
  SIXFOLD_RECORD(UIName, PrefabPath, CanvasType)
};

}  // namespace sixfold
