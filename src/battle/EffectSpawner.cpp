#include "battle/EffectSpawner.h"

namespace sixfold {

EffectRenderContext EffectRenderUtil::CreateUIContext(Vec2 worldPosition, int sortingOrder) {
  return {worldPosition, SortingLayer::TopUI, sortingOrder};
}

float EffectSpawner::Spawn(const Template*, const EffectRenderContext&, Vec2, float, float) { return 0; }
Node* EffectSpawner::SpawnPersistent(const Template*, const EffectRenderContext&, Node*, Vec2, float) {
  return nullptr;
}
void EffectSpawner::ApplyRenderContext(Node&, const EffectRenderContext&) {}
float EffectSpawner::GetEffectDuration(const Node&) { return 1; }

}  // namespace sixfold
