/*
 * Makes a node from a template, puts it at the context's position plus an offset and moves its
 * sprites to the context's layer. Spawn and SpawnPersistent share these steps in Place and differ
 * in who ends the effect: Spawn schedules the destruction itself, while SpawnPersistent attaches
 * the node to a parent and returns it.
 */
#include "battle/EffectSpawner.h"

#include "engine/ui/SpriteRenderer.h"
#include "shell/ui/SelfRotateEffect.h"
#include "shell/ui/SpriteAnimation.h"

namespace sixfold {
namespace {

Node* Place(const Template* effect, const EffectRenderContext& context, Vec2 offset, float scale) {
  Node* node = Instantiate(effect);
  node->SetWorldPosition(context.Position + offset);
  // Multiplies the template's own scale; 0 or less leaves it as it is.
  if (scale > 0) node->SetScale(node->Scale() * scale);
  EffectSpawner::ApplyRenderContext(*node, context);
  return node;
}

}  // namespace

EffectRenderContext EffectRenderUtil::CreateUIContext(Vec2 worldPosition, int sortingOrder) {
  return {worldPosition, SortingLayer::TopUI, sortingOrder};
}

float EffectSpawner::Spawn(const Template* effect, const EffectRenderContext& context, Vec2 offset, float lifeTime,
                           float scale) {
  if (!effect) return 0;
  Node* node = Place(effect, context, offset, scale);
  if (lifeTime <= 0) lifeTime = GetEffectDuration(*node);
  Destroy(node, lifeTime);
  return lifeTime;
}

Node* EffectSpawner::SpawnPersistent(const Template* effect, const EffectRenderContext& context, Node* parent,
                                     Vec2 offset, float scale) {
  if (!effect) return nullptr;
  Node* node = Place(effect, context, offset, scale);
  node->SetParent(parent, Node::Keep::World);  // as large as other effects, whatever the size of its fighter
  return node;
}

void EffectSpawner::ApplyRenderContext(Node& effect, const EffectRenderContext& context) {
  for (SpriteRenderer* sprite : effect.GetAllBelow<SpriteRenderer>()) {
    sprite->layer = context.Layer;
    // Adding keeps the sprites' order among themselves, but a second call on the same node adds
    // the order again.
    sprite->order += context.SortingOrder;
  }
}

float EffectSpawner::GetEffectDuration(const Node& effect) {
  const auto* animation = effect.Get<SpriteAnimation>();
  // A duration of 0 falls through to the spin, and without one to a single second.
  if (const float duration = animation ? animation->GetDuration() : 0; duration > 0) return duration;
  const auto* spin = effect.Get<SelfRotateEffect>();
  return spin ? spin->Duration() : 1;
}

}  // namespace sixfold
