// Effects on fighters: made from templates, drawn where the fighter is drawn, gone when they have played.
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
  // The seconds that it will last; 0 without an effect. No life time: as long as the effect itself takes.
  static float Spawn(const Template* effect, const EffectRenderContext& context, Vec2 offset = {}, float lifeTime = 0,
                     float scale = 1);
  // Stays until its owner destroys it.
  static Node* SpawnPersistent(const Template* effect, const EffectRenderContext& context, Node* parent,
                               Vec2 offset = {}, float scale = 1);
  static void ApplyRenderContext(Node& effect, const EffectRenderContext& context);
  static float GetEffectDuration(const Node& effect);
};

}  // namespace sixfold
