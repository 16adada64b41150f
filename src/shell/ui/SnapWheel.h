// A wheel of cells in a scroll view: it scrolls freely, and comes to rest on one of them. It sits on the node of
// the ScrollView and follows its axis. The panel creates the cells and decides how they look.
#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Controls.h"

namespace sixfold {

class SnapWheel : public Component {
 public:
  Signal<int> selected;  // fires when another cell is in the middle, or is about to be
  void SetCount(int count);
  void SetSpacing(float spacing) { this->spacing = spacing; }  // from one cell's middle to the next one's
  float Spacing() const { return spacing; }
  int Selected() const { return selectedIndex; }   // -1: none
  float Position() const;                          // 1.5: half-way from the second cell to the third
  void SnapTo(int index, bool immediate = false);  // the index is clamped
  // Sizes the content for `count` cells, with margins that let the first and the last one reach the middle.
  void LayOut(int count, Vec2 cellSize);
  void Place(Node& cell, int index) const;  // after LayOut
  float Focus(int index) const;             // 1 in the middle, easing to 0 at one cell's distance
  void Describe(Fields& fields) override;

 protected:
  void Update() override;
  void OnDisable() override;

 private:
  ScrollView* Scroll() const { return Get<ScrollView>(); }

  float spacing = 150;
  float snapVelocityThreshold = 40;  // units per second
  float snapDuration = 0.2f;
  float alignEpsilon = 0.5f;
  int count = 0, selectedIndex = -1;
  Vec2 cellSize;
  float margin = 0;
  Tween snap;
};

}  // namespace sixfold
