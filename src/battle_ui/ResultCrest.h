// The emblem over a result: it springs up, and after a victory rays turn behind it.
#pragma once
#include "engine/core/Node.h"

namespace sixfold {

class ResultCrest : public Component {
 public:
  enum class Look { Victory, RaysOnly, Defeat };
  void Show(Look look);
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  Ref<Node> cheer, imgRays, imgCrest, imgDefeat;
  bool isDefeat = false;  // what it shows until it is told
};

}  // namespace sixfold
