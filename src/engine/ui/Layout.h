// Layout: groups that place their children, and sizes that follow the contents. Runs at the end of a frame, only where
// something changed; RebuildLayout makes sizes right on the next line.
#pragma once
#include "engine/core/Node.h"
#include "engine/core/Record.h"

namespace sixfold {

SIXFOLD_ENUM(ChildAlign, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight)

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;
  SIXFOLD_RECORD(left, right, top, bottom)
};

// Shared by the three groups; all of it is readable while the group is disabled.
class LayoutGroup : public Component {
 public:
  Padding padding;
  ChildAlign align = ChildAlign::UpperLeft;
  void Describe(Fields& fields) override;
  virtual void Arrange() = 0;                  // places the children in the node's rectangle
  virtual Vec2 PreferredSize() const = 0;      // with padding
};

// In a row or a column. Children keep their own sizes unless told to take the group's or their preferred ones.
class LineLayout : public LayoutGroup {
 public:
  float spacing = 0;
  bool childWidth = false, childHeight = false;    // sets the child's size to its preferred one
  bool expandWidth = false, expandHeight = false;  // shares what is left; across the line: the whole width
  bool reversed = false;
  void Describe(Fields& fields) override;
  void Arrange() override;
  Vec2 PreferredSize() const override;

 protected:
  explicit LineLayout(bool vertical) : vertical_(vertical) {}

 private:
  bool vertical_;
};
class HorizontalLayout : public LineLayout {
 public:
  HorizontalLayout() : LineLayout(false) {}
};
class VerticalLayout : public LineLayout {
 public:
  VerticalLayout() : LineLayout(true) {}
};

class GridLayout : public LayoutGroup {
 public:
  Vec2 cellSize{100, 100}, spacing;
  int columns = 0;  // 0: as many as fit the width
  void Describe(Fields& fields) override;
  void Arrange() override;
  Vec2 PreferredSize() const override;
};

// The node's size follows the preferred size of its contents (group, text, image).
class ContentSizeFitter : public Component {
 public:
  bool fitWidth = false, fitHeight = true;
  void Describe(Fields& fields) override;
};

class LayoutElement : public Component {
 public:
  bool ignoreLayout = false;
  Vec2 preferredSize{-1, -1}, minSize{-1, -1};  // below 0: no wish of its own
  void Describe(Fields& fields) override;
};

Vec2 PreferredSizeOf(const Node& node);
void RebuildLayout(Node& top);  // the subtree, at once
void RebuildAllLayout();        // every canvas, at once
void RunMarkedLayout();         // the frame's layout step: nothing to do where nothing changed

}  // namespace sixfold
