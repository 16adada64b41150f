/*
 * Keeps a node registered with the guides under its key, following the component's enabling and
 * disabling.
 */
#include "shell/ui/GuideTarget.h"

#include "town/GuideManager.h"

namespace sixfold {

void GuideTarget::Describe(Fields& fields) { fields("targetKey", targetKey); }

GuideTarget* GuideTarget::Bind(Node* node, std::string key) {
  if (!node) return nullptr;
  GuideTarget* target = node->GetOrAdd<GuideTarget>();
  target->SetKey(std::move(key));
  return target;
}

void GuideTarget::SetKey(std::string key) {
  // The old key must be unregistered before it is overwritten; the new one is registered at once
  // only if the component is live.
  OnDisable();
  targetKey = std::move(key);
  if (Live()) OnEnable();
}

void GuideTarget::OnEnable() { GuideManager::RegisterTarget(targetKey, &GetNode()); }
void GuideTarget::OnDisable() { GuideManager::UnregisterTarget(targetKey, &GetNode()); }

}  // namespace sixfold
