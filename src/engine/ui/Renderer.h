// Draws the tree and hit-tests it. Both use the same order:
//
// sorting layer, then sorting order, then tree order (parents first, later siblings on top).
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

// The node of the topmost tap target at a screen point, or null. It skips canvases without hit tests, groups that let
// taps through, and areas that masks clip.
Node* HitTest(const World& world, Vec2 screen);

}  // namespace sixfold
