// Spawns visual effects from templates at a fighter's position, and destroys them when they have played.
#pragma once
#include "battle/EffectRenderContext.h"
#include "engine/assets/Template.h"

namespace sixfold {

class EffectRenderUtil {
 public:
  static EffectRenderContext CreateUIContext(Vec2 worldPosition, int sortingOrder);  // above all canvases
};

class EffectSpawner {
 public:
  // Returns the duration in seconds, or 0 if `effect` is null. Without a lifetime the effect's own duration is used.
  static float Spawn(const Template* effect, const EffectRenderContext& context, Vec2 offset = {}, float lifeTime = 0,
                     float scale = 1);
  // Stays until its owner destroys it.
  static Node* SpawnPersistent(const Template* effect, const EffectRenderContext& context, Node* parent,
                               Vec2 offset = {}, float scale = 1);
  static void ApplyRenderContext(Node& effect, const EffectRenderContext& context);
  static float GetEffectDuration(const Node& effect);
};

}  // namespace sixfold
