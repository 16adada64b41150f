// Reusable copies of one template, for what comes and goes often.
#pragma once
#include <deque>
#include <vector>

#include "engine/core/Node.h"

namespace sixfold {

class InstancePool {
 public:
  explicit InstancePool(Node* original, int initialSize = 5, Node* parent = nullptr);
  Node* Fetch();             // active; a new copy when none is free
  void Recycle(Node* copy);  // only what this pool gave out, once each
  void RecycleAll();
  void Dispose();  // destroys all copies

 private:
  void AddCopy();
  Ref<Node> template_, parent_;
  std::deque<Ref<Node>> pool;
  std::vector<Ref<Node>> activeList;
};

}  // namespace sixfold
