/*
 * Computes where nodes stand and how big they are. Nothing is cached: sizes, positions and
 * transforms are worked out from place_ up through the parents on each call. A changed size marks
 * the node and its ancestors for layout, while a new position marks nothing.
 */
#include "engine/core/Node.h"

namespace sixfold {

void Node::MarkLayout() {
  // Stops at the first marked node, relying on its ancestors being marked too.
  for (Node* n = this; n && !n->layoutMarked_; n = n->parent_) n->layoutMarked_ = true;
}

void Node::SetPlacement(const Placement& placement) {
  const bool resized = place_.anchorMin != placement.anchorMin || place_.anchorMax != placement.anchorMax ||
                       place_.sizeDelta != placement.sizeDelta;
  place_ = placement;
  if (resized) MarkResized();
}

void Node::SetAnchors(Vec2 min, Vec2 max) {
  if (place_.anchorMin == min && place_.anchorMax == max) return;
  place_.anchorMin = min, place_.anchorMax = max;
  MarkResized();
}

void Node::SetPivot(Vec2 pivot) {
  if (place_.pivot == pivot) return;
  place_.pivot = pivot;
  MarkLayout();
}

void Node::SetSizeDelta(Vec2 delta) {
  if (place_.sizeDelta == delta) return;
  place_.sizeDelta = delta;
  MarkResized();
}

Vec2 Node::Size() const {
  const Vec2 span = place_.anchorMax - place_.anchorMin;
  // With anchors 0.25 and 0.75 in a parent 400 wide, a size delta of -20 gives 400 * 0.5 - 20 =
  // 180. Equal anchors need no look at the parent.
  return span == Vec2() || !parent_ ? place_.sizeDelta : parent_->Size() * span + place_.sizeDelta;
}

void Node::SetSize(Vec2 size) {
  const Vec2 span = place_.anchorMax - place_.anchorMin;
  SetSizeDelta(span == Vec2() || !parent_ ? size : size - parent_->Size() * span);
}

void Node::Stretch(float left, float bottom, float right, float top) {
  SetAnchors({0, 0}, {1, 1});
  SetOffsets({left, bottom}, {-right, -top});
}

void Node::SetOffsets(Vec2 min, Vec2 max) {
  SetSizeDelta(max - min);
  // Margins of 10 left and 30 right give min 10, max -30 and a size delta of -40; with pivot 0.5
  // the position is 10 - 20 = -10.
  place_.position = min + (max - min) * place_.pivot;
}

Vec2 Node::AnchorPoint() const {
  if (!parent_) return {};
  const Vec2 at = place_.anchorMin + (place_.anchorMax - place_.anchorMin) * place_.pivot;
  const Vec2 pivot = parent_->place_.pivot;
  // Skips the walk up for the parent's size when the factor would be zero.
  return at == pivot ? Vec2() : parent_->Size() * (at - pivot);
}

Vec2 Node::LocalPosition() const { return AnchorPoint() + place_.position; }
void Node::SetLocalPosition(Vec2 position) { place_.position = position - AnchorPoint(); }

// This node's own wobble is left out; those of its ancestors come in through WorldTransform.
Vec2 Node::WorldPosition() const {
  return parent_ ? parent_->WorldTransform().Apply(LocalPosition()) : LocalPosition();
}
void Node::SetWorldPosition(Vec2 position) {
  SetLocalPosition(parent_ ? parent_->WorldTransform().Inverse().Apply(position) : position);
}

Rect Node::LocalRect() const {
  const Vec2 size = Size();
  return {-size.x * place_.pivot.x, -size.y * place_.pivot.y, size.x, size.y};
}

Transform2D Node::LocalTransform() const { return LocalTransform(parent_ ? parent_->Size() : Vec2()); }

Transform2D Node::LocalTransform(Vec2 parentSize) const {
  Vec2 at = place_.position + wobble.position;
  if (parent_)
    at +=
        parentSize * (place_.anchorMin + (place_.anchorMax - place_.anchorMin) * place_.pivot - parent_->place_.pivot);
  // The scale's wobble is added, not multiplied, so zero means no effect.
  return Transform2D::Place(at, place_.rotation + wobble.rotation, place_.scale + wobble.scale);
}

Transform2D Node::WorldTransform() const {
  return parent_ ? parent_->WorldTransform() * LocalTransform() : LocalTransform();
}

std::array<Vec2, 4> Node::WorldCorners() const {
  const Rect rect = LocalRect();
  const Transform2D world = WorldTransform();
  return {world.Apply({rect.x, rect.y}), world.Apply({rect.x, rect.Top()}), world.Apply({rect.Right(), rect.Top()}),
          world.Apply({rect.Right(), rect.y})};
}

}  // namespace sixfold
