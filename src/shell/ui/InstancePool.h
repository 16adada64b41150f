// An object pool for the copies of one template.
#pragma once
#include <deque>
#include <vector>

#include "engine/core/Node.h"

namespace sixfold {

class InstancePool {
 public:
  explicit InstancePool(Node* original, int initialSize = 5, Node* parent = nullptr);
  Node* Fetch();             // returns an active copy, creating one if necessary
  void Recycle(Node* copy);  // only copies from this pool, and each only once
  void RecycleAll();
  void Dispose();  // destroys all copies

 private:
  void AddCopy();
  Ref<Node> template_, parent_;
  std::deque<Ref<Node>> pool;
  std::vector<Ref<Node>> activeList;
};

}  // namespace sixfold
