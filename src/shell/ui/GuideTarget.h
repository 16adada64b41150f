// A place on the screen that a tutorial step can point at, by its key.
#pragma once
#include <string>

#include "engine/core/Node.h"

namespace sixfold {

class GuideTarget : public Component {
 public:
  static GuideTarget* Bind(Node* node, std::string key);  // reuses the one on the node; none without a node
  const std::string& Key() const { return key_; }
  void Describe(Fields& fields) override;

 private:
  std::string key_;
};

}  // namespace sixfold
