#pragma once
#include "engine/core/Node.h"

namespace sixfold {

// Its node stays when the scene goes.
class DontDestroy : public Component {
 protected:
  void Awake() override { GetNode().SurviveScenes(); }
};

}  // namespace sixfold
