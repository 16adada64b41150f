/*
 * Lends out copies of a template and takes them back inactive, so that they can be used again. A
 * copy moves between the queue of free ones and the list of active ones, and a new one is made
 * only when the queue is empty.
 */
#include "shell/ui/InstancePool.h"

namespace sixfold {

InstancePool::InstancePool(Node* original, int initialSize, Node* parent) : template_(original), parent_(parent) {
  for (int i = 0; i < initialSize; ++i) AddCopy();
}

void InstancePool::AddCopy() {
  Node* copy = Instantiate(*template_, parent_.Get());
  copy->SetActive(false);
  pool.push_back(copy);
}

Node* InstancePool::Fetch() {
  while (!pool.empty() && !pool.front()) pool.pop_front();  // destroyed with its parent
  if (pool.empty()) AddCopy();
  Node* copy = pool.front().Get();
  pool.pop_front();
  copy->SetActive(true);
  activeList.push_back(copy);
  return copy;
}

void InstancePool::Recycle(Node* copy) {
  if (!copy) return;
  copy->SetActive(false);
  std::erase(activeList, Ref<Node>(copy));
  pool.push_back(copy);
}

void InstancePool::RecycleAll() {
  // Recycle erases from activeList, so the loop runs over a copy of it.
  for (const Ref<Node>& copy : std::vector(activeList)) Recycle(copy.Get());
  activeList.clear();
}

void InstancePool::Dispose() {
  RecycleAll();
  for (const Ref<Node>& copy : pool) Destroy(copy.Get());
  pool.clear();
}

}  // namespace sixfold
