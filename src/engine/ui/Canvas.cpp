/*
 * Builds canvases, finds out whether canvas groups let a node react to input, and measures nodes
 * in canvas units.
 */
#include "engine/ui/Canvas.h"

namespace sixfold {

void Canvas::Describe(Fields& fields) { fields("layer", layer_)("hitTests", hitTests_); }

Canvas* MakeCanvas(const std::string& name, SortingLayer layer, Node* parent) {
  Node* node = Node::Create(name, parent);
  node->SetSizeDelta(kCanvasSize);
  // At 100 units per world unit the scale is 0.01, so without a parent 1260 by 2800 units span
  // 12.6 by 28.
  node->SetScale(1 / kUnitsPerWorldUnit);
  Canvas* canvas = node->Add<Canvas>();
  canvas->SetLayer(layer);
  return canvas;
}

// One live group that is not interactable, on the node or above it, is enough to refuse.
bool CanvasGroup::Accepts(const Node& node) {
  for (const Node* at = &node; at; at = at->Parent())
    for (const Component* c : at->Components())
      if (c->GetRole() == Role::CanvasGroup && c->Live() && !static_cast<const CanvasGroup*>(c)->interactable_)
        return false;
  return true;
}

void CanvasGroup::Describe(Fields& fields) {
  fields("alpha", alpha_)("interactable", interactable_)("blocksTaps", blocksTaps_);
}

Rect Screen::Bounds(const Node& node) {
  const Rect world = node.WorldTransform().Bounds(node.LocalRect());
  return {world.x * kUnitsPerWorldUnit, world.y * kUnitsPerWorldUnit, world.width * kUnitsPerWorldUnit,
          world.height * kUnitsPerWorldUnit};
}

}  // namespace sixfold
