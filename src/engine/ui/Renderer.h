// Puts the tree on the screen, and finds what lies under a finger: both in one order.
//
// Sorting layer, then order, then place in the tree: parents first, later siblings on top.
#pragma once
#include <memory>

#include "engine/core/Geometry.h"

namespace sixfold {

class Node;
class Painter;
class World;

class Renderer {
 public:
  Renderer();
  ~Renderer();
  Renderer(const Renderer&) = delete;
  void Draw(const World& world, Painter& painter);  // between the painter's Begin and End

 private:
  struct Body;
  std::unique_ptr<Body> body_;
};

// The node of the topmost tap target at a screen point, or none. Canvases without hit tests, groups that let taps
// through and what masks cut away are passed over.
Node* HitTest(const World& world, Vec2 screen);

}  // namespace sixfold
