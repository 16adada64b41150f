// The list of rewards on a result: as high as its rows, and it scrolls when there are too many.
#pragma once
#include "engine/core/Node.h"

namespace sixfold {

class RewardWell : public Component {
 public:
  void FitTo(size_t rewardCount);
  void Describe(Fields& fields) override;

 private:
  Ref<Node> content;
  int maxRows = 3;
};

}  // namespace sixfold
