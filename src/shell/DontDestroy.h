#pragma once
#include "engine/core/Node.h"

namespace sixfold {

// Keeps its node across scene switches.
class DontDestroy : public Component {
 protected:
  void Awake() override { GetNode().SurviveScenes(); }
};

}  // namespace sixfold
