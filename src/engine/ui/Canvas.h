// Canvases, canvas groups, and conversions between canvas, world and window coordinates.
#pragma once
#include "engine/core/Node.h"

namespace sixfold {

inline constexpr Vec2 kCanvasSize{1260, 2800};
inline constexpr float kUnitsPerWorldUnit = 100;  // the canvas's centre is the world's origin

// Sprites and canvases share one drawing order: layer, then order, then tree order.
// TopUI holds the effects on panels: floating texts, tips and dialogs stay above them.
SIXFOLD_ENUM(SortingLayer, Default, MainCanvas, NormalCanvas, TopUI, TopCanvas)

// The root of a UI tree. Its node has the canvas's size and scale (see MakeCanvas).
class Canvas : public Component {
 public:
  Canvas() : Component(Role::Canvas) {}
  SortingLayer Layer() const { return layer_; }
  void SetLayer(SortingLayer layer) { layer_ = layer; }
  bool HitTests() const { return hitTests_; }  // off: nothing on it can be touched
  void SetHitTests(bool on) { hitTests_ = on; }
  void Describe(Fields& fields) override;

 private:
  SortingLayer layer_ = SortingLayer::MainCanvas;
  bool hitTests_ = true;
};
Canvas* MakeCanvas(const std::string& name, SortingLayer layer, Node* parent = nullptr);

// Applies to a node and its subtree: multiplies the alpha, and can disable input or let taps through.
class CanvasGroup : public Component {
 public:
  CanvasGroup() : Component(Role::CanvasGroup) {}
  float Alpha() const { return alpha_; }
  void SetAlpha(float alpha) { alpha_ = alpha; }
  bool Interactable() const { return interactable_; }  // off: buttons and the like below do nothing
  void SetInteractable(bool interactable) { interactable_ = interactable; }
  bool BlocksTaps() const { return blocksTaps_; }  // off: taps go through to what lies under it
  void SetBlocksTaps(bool blocks) { blocksTaps_ = blocks; }
  static bool Accepts(const Node& node);  // whether all groups above let it react to input
  void Describe(Fields& fields) override;

 private:
  float alpha_ = 1;
  bool interactable_ = true, blocksTaps_ = true;
};

// Screen points are canvas units from the canvas's centre, at every window size. Both cameras map alike.
class Screen {
 public:
  static constexpr Vec2 FromWorld(Vec2 world) { return world * kUnitsPerWorldUnit; }
  static constexpr Vec2 ToWorld(Vec2 screen) { return screen / kUnitsPerWorldUnit; }
  static Vec2 ToLocal(const Node& node, Vec2 screen) { return node.ToLocal(ToWorld(screen)); }
  static Vec2 FromLocal(const Node& node, Vec2 local) { return FromWorld(node.WorldTransform().Apply(local)); }
  static Rect Bounds(const Node& node);  // of its corners
};

}  // namespace sixfold
