// A control that a tutorial step can point at. It is registered under its key for as long as it is enabled.
#pragma once
#include <string>

#include "engine/core/Node.h"

namespace sixfold {

class GuideTarget : public Component {
 public:
  static GuideTarget* Bind(Node* node, std::string key);  // reuses the node's component; null for a null node
  const std::string& Key() const { return targetKey; }
  void SetKey(std::string key);  // an empty key detaches the control from the guides
  void Describe(Fields& fields) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::string targetKey;
};

}  // namespace sixfold
