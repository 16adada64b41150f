// Layout: groups that place their children, and sizes that follow the contents. It runs at the end of the frame, and
// only where something changed. RebuildLayout updates sizes immediately.
//
// Widths are resolved before heights, so a text's height follows from its final width. Sizes are computed bottom-up and
// positions top-down. After changing one of the fields below in code, call GetNode().MarkLayout().
#pragma once
#include "engine/core/Node.h"
#include "engine/core/Record.h"
#include "engine/ui/Align.h"

namespace sixfold {

enum class Axis { X, Y };

// The minimum and preferred size along one axis.
struct Wish {
  float min = 0, preferred = 0;
};

// In templates also a number, or [left, bottom, right, top] as with margins.
struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;
  SIXFOLD_RECORD(left, right, top, bottom)
  void ReadValue(JsonReader& from);
  void WriteValue(JsonWriter& to) const { WriteMembers(to, this, WritersOf<Padding>()); }
};

// The base of layout groups. Active children are placed in order. The fields stay readable while the group is disabled.
class LayoutGroup : public Component {
 public:
  LayoutGroup() : Component(Role::LayoutGroup) {}
  Padding padding;
  Align align = Align::UpperLeft;
  void Describe(Fields& fields) override;
  virtual void Arrange(Axis axis) = 0;        // places the children in the node's rectangle
  virtual Wish Measure(Axis axis) const = 0;  // with padding

 protected:
  float Inner(Axis axis) const;  // the node's size less the padding
  // Sets a child's size, and its distance from the left or upper edge within the padding.
  void Place(Node& child, Axis axis, float at, float size) const;
};

// Places children in a row or a column. They keep their own sizes unless set to take their preferred ones. Wrapping
// texts shrink if a row is too narrow.
class LineLayout : public LayoutGroup {
 public:
  float spacing = 0;
  bool childWidth = false, childHeight = false;    // the children take their preferred size
  bool expandWidth = false, expandHeight = false;  // they also share the spare length, or fill the cross axis
  bool reversed = false;
  void Describe(Fields& fields) override;
  void Arrange(Axis axis) override;
  Wish Measure(Axis axis) const override;

 protected:
  explicit LineLayout(Axis along) : along_(along) {}

 private:
  bool Controls(Axis axis) const { return Expands(axis) || (axis == Axis::X ? childWidth : childHeight); }
  bool Expands(Axis axis) const { return axis == Axis::X ? expandWidth : expandHeight; }
  Wish WishOf(const Node& child, Axis axis) const;
  const Axis along_;
};
class HorizontalLayout : public LineLayout {
 public:
  HorizontalLayout() : LineLayout(Axis::X) {}
};
class VerticalLayout : public LineLayout {
 public:
  VerticalLayout() : LineLayout(Axis::Y) {}
};

// Cells of one size, row by row.
class GridLayout : public LayoutGroup {
 public:
  Vec2 cellSize{100, 100}, spacing;
  int columns = 0;           // 0: as many as fit the width
  bool keepColumns = false;  // align as if every column were filled
  void Describe(Fields& fields) override;
  void Arrange(Axis axis) override;
  Wish Measure(Axis axis) const override;
  int Columns() const;
  float FirstColumnX() const;  // of a full row, from the node's left edge
};

// The node's size follows the preferred size of its contents: its group's, else that of its text or image.
class ContentSizeFitter : public Component {
 public:
  ContentSizeFitter() : Component(Role::SizeFitter) {}
  bool fitWidth = false, fitHeight = true;
  void Describe(Fields& fields) override;
};

// Overrides how a layout group treats this child.
class LayoutElement : public Component {
 public:
  LayoutElement() : Component(Role::LayoutElement) {}
  bool ignoreLayout = false;
  Vec2 preferredSize{-1, -1}, minSize{-1, -1};  // negative: no override
  void Describe(Fields& fields) override;
};

Vec2 PreferredSizeOf(const Node& node);
void RebuildLayout(Node& top);  // the subtree, at once
void RebuildAllLayout();        // every canvas, at once
void RunMarkedLayout();         // the frame's layout step: nothing to do where nothing changed

}  // namespace sixfold
