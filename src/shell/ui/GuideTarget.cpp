#include "shell/ui/GuideTarget.h"

namespace sixfold {

void GuideTarget::Describe(Fields& fields) { fields("key", key_); }

GuideTarget* GuideTarget::Bind(Node* node, std::string key) {
  if (!node) return nullptr;
  GuideTarget* target = node->GetOrAdd<GuideTarget>();
  target->key_ = std::move(key);
  return target;
}

}  // namespace sixfold
