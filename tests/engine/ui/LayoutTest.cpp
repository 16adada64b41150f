/*
 * Checks how rows, columns, grids and fitters place and size nodes, by comparing rounded positions
 * and sizes after a layout run. Changes only mark what has to be laid out; RunMarkedLayout then
 * works through the marks, while RebuildLayout does a given tree at once. The expected numbers
 * follow from box sizes, padding and spacing, or are counted in lines of text.
 */
#include "engine/ui/Layout.h"

#include "UiTest.h"

namespace sixfold {
namespace {

// Where the children of a node lie, from its upper left corner: "x,y wxh".
std::string Placed(const Node& node) {
  std::string all;
  const Rect outer = node.LocalRect();
  for (const Node* child : node.Children()) {
    const Rect rect = child->LocalRect();
    const Vec2 at = child->LocalPosition();
    // Rounds to whole units, so that thirds can be compared as text: 66.67 becomes 67 and 133.33
    // becomes 133.
    const auto whole = [](float value) { return ToText(int(std::lround(value))); };
    // A child's position is that of its pivot, and adding the rect's own offset turns it into the
    // left or top edge. Pivots therefore don't show in the result, and y counts downwards.
    all += (all.empty() ? "" : "  ") + whole(at.x + rect.x - outer.x) + "," + whole(outer.Top() - at.y - rect.Top()) +
           " " + whole(rect.width) + "x" + whole(rect.height);
  }
  return all;
}

class LayoutTest : public UiTest {
 protected:
  template <class Group>
  Group* Make(Vec2 size, std::vector<Vec2> children) {
    Group* group = Box(canvas, {}, size)->template Add<Group>();
    for (const Vec2 child : children) Box(&group->GetNode(), {}, child);
    return group;
  }
};

TEST_F(LayoutTest, ARowPlacesItsChildren) {
  struct Case {
    const char* what;
    void (*set)(LineLayout&);
    const char* placed;
  };
  // The children take 50 + 30 + 20 = 100 of a width of 200. In the middle that leaves 50 in front,
  // and each is centred by its own height: (100 - 20) / 2 = 40. Padding starts with left and has
  // top third, so {5, 0, 7, 0} shifts the row to 5,7 and the second child to 5 + 50 + 10 = 65.
  const Case cases[] = {
      {"as they are", [](LineLayout&) {}, "0,0 50x20  50,0 30x40  80,0 20x20"},
      {"spaced and padded", [](LineLayout& row) { row.spacing = 10, row.padding = {5, 0, 7, 0}; },
       "5,7 50x20  65,7 30x40  105,7 20x20"},
      {"in the middle", [](LineLayout& row) { row.align = Align::MiddleCenter; },
       "50,40 50x20  100,30 30x40  130,40 20x20"},
      {"lower right, reversed", [](LineLayout& row) { row.align = Align::LowerRight, row.reversed = true; },
       "150,80 50x20  120,60 30x40  100,80 20x20"},
      {"sharing what is left", [](LineLayout& row) { row.expandWidth = row.expandHeight = true; },
       "0,0 67x100  67,0 67x100  133,0 67x100"},
      {"without those that are hidden or stand aside",
       [](LineLayout& row) {
         // Neither of the two is moved. The first stays centred at 75,40, and the second hangs
         // from the centre at 100,50 by its upper left pivot. The third is laid out as if it were
         // alone.
         row.GetNode().Child(0)->SetActive(false);
         row.GetNode().Child(1)->Add<LayoutElement>()->ignoreLayout = true;
       },
       "75,40 50x20  100,50 30x40  0,0 20x20"},
      {"by the children's own word",
       [](LineLayout& row) {
         // Only widths are taken over, so the preferred height of 5 has no effect. The minimum of
         // 44 wins over the box's 30, and the third starts at 80 + 44 + 10 = 134.
         row.childWidth = true, row.spacing = 10;
         row.GetNode().Child(0)->Add<LayoutElement>()->preferredSize = {70, 5};
         row.GetNode().Child(1)->Add<LayoutElement>()->minSize = {44, -1};
       },
       "0,0 70x20  80,0 44x40  134,0 20x20"},
  };
  for (const Case& c : cases) {
    auto* row = Make<HorizontalLayout>({200, 100}, {{50, 20}, {30, 40}, {20, 20}});
    // A pivot off the centre shows whether the layout places edges or pivots.
    row->GetNode().Child(1)->SetPivot({0, 1});
    c.set(*row);
    RunMarkedLayout();
    EXPECT_EQ(Placed(row->GetNode()), c.placed) << c.what;
  }
}

TEST_F(LayoutTest, AGridFillsRowsAndItsHeightFollows) {
  auto* grid = Make<GridLayout>({250, 0}, std::vector<Vec2>(4, {1, 1}));
  // Two columns need 210 of the 250, a third would need 320. The 40 left over are split into 20 on
  // each side, and the height becomes 20 + 50 + 5 + 50 + 20 = 145.
  grid->cellSize = {100, 50}, grid->spacing = {10, 5}, grid->padding = {0, 0, 20, 20}, grid->align = Align::UpperCenter;
  grid->GetNode().Add<ContentSizeFitter>();
  RunMarkedLayout();
  EXPECT_EQ(Placed(grid->GetNode()), "20,20 100x50  130,20 100x50  20,75 100x50  130,75 100x50");
  EXPECT_EQ(grid->GetNode().Size(), Vec2(250, 145));

  // Three fixed columns still need two rows for four cells. The fitter leaves the width at 250,
  // though the grid would prefer 3 * 100 + 2 * 10 = 320.
  grid->columns = 3;
  RebuildLayout(grid->GetNode());
  EXPECT_EQ(grid->GetNode().Size(), Vec2(250, 145));
  EXPECT_EQ(PreferredSizeOf(grid->GetNode()), Vec2(320, 145));
  // Three cells fill a single row: 20 + 50 + 20 = 90. Removing a child is enough to mark the grid.
  Destroy(grid->GetNode().Child(0));
  RunMarkedLayout();
  EXPECT_EQ(grid->GetNode().Size(), Vec2(250, 90));
}

// A list of rows, each an icon and a text that wraps: heights follow from widths, through three levels.
TEST_F(LayoutTest, HeightsFollowTheTextsAtTheirFinalWidth) {
  Node* panel = Box(canvas, {}, {600, 1000});
  Node* list = Node::Create("List", panel);
  list->SetAnchors({0, 1}, {1, 1});
  list->SetPivot({0.5f, 1});
  auto* column = list->Add<VerticalLayout>();
  column->expandWidth = column->childHeight = true, column->spacing = 10;
  list->Add<ContentSizeFitter>();
  std::vector<Text*> texts;
  for (int i = 0; i < 2; ++i) {
    auto* row = Node::Create("Row", list)->Add<HorizontalLayout>();
    row->childWidth = row->childHeight = true;
    Node::Create("Icon", &row->GetNode())->Add<LayoutElement>()->preferredSize = {100, 30};
    texts.push_back(Node::Create("Text", &row->GetNode())->Add<Text>());
    texts.back()->SetText("一二三四五六七八九十");
    texts.back()->SetFontSize(40);
  }
  RunMarkedLayout();
  // Heights below are counted in this one line, so they don't depend on the font's own line
  // height.
  const float line = texts[0]->PreferredHeight();
  // Ten characters of 40 make 400, less than the 500 that the icon leaves.
  EXPECT_EQ(texts[0]->GetNode().Size(), Vec2(400, line));
  EXPECT_EQ(list->Size(), Vec2(600, 2 * line + 10));

  texts[0]->SetText("一二三四五六七八九十一二三四五六七八九十");  // 800 wide, 500 are there
  // Setting the text has only marked the list; its size waits for the next run.
  EXPECT_EQ(list->Size().y, 2 * line + 10);
  RunMarkedLayout();
  EXPECT_EQ(texts[0]->GetNode().Size(), Vec2(500, 2 * line));
  EXPECT_EQ(list->Size().y, 3 * line + 10);
  // The second text is centred half a line above its row's bottom, so that row has stayed one line
  // high.
  EXPECT_NEAR(texts[1]->GetNode().LocalPosition().y - texts[1]->GetNode().Parent()->LocalRect().y, line / 2, 0.01f);

  panel->SetSize({300, 1000});  // nothing below has changed by itself
  RunMarkedLayout();
  // 300 - 100 leaves 200, or five characters a line: the texts take 4 and 2 lines.
  EXPECT_EQ(texts[0]->GetNode().Size(), Vec2(200, 4 * line));
  EXPECT_EQ(list->Size().y, 6 * line + 10);
}

TEST_F(LayoutTest, ABubbleFitsItsTextOnTheNextLineEvenWhileItIsHidden) {
  Node* bubble = Box(canvas, {}, {});
  bubble->SetActive(false);
  auto* column = bubble->Add<VerticalLayout>();
  column->childWidth = column->childHeight = true, column->padding = {20, 20, 10, 10};
  bubble->Add<ContentSizeFitter>()->fitWidth = true;
  Text* text = Box(bubble, {}, {500, 50})->Add<Text>();
  text->SetText("五个汉字。");
  text->SetFontSize(40);
  // Works on an inactive tree at once. Five characters of 40 plus 20 on each side give 240,
  // whatever the box of 500 was before.
  RebuildLayout(*bubble);
  EXPECT_NEAR(bubble->Size().x, 240, 0.01f);
  EXPECT_EQ(bubble->Size().y, text->PreferredHeight() + 20);
}

TEST_F(LayoutTest, OnlyWhatChangedIsLaidOut) {
  struct Counting : VerticalLayout {
    int count = 0;
    // Called with an axis, so a single layout may count more than once; the test compares with
    // what the first run took.
    void Arrange(Axis axis) override {
      ++count;
      VerticalLayout::Arrange(axis);
    }
  };
  auto* left = Make<Counting>({100, 100}, {{10, 10}, {10, 10}});
  auto* right = Make<Counting>({100, 100}, {{10, 10}, {10, 10}});
  RunMarkedLayout();
  const int once = left->count;
  // Moving a group changes nothing inside it and marks nothing. Resizing a child marks its own
  // group, and the neighbour stays untouched.
  left->GetNode().SetAnchoredPosition({50, 0});
  RunMarkedLayout();
  EXPECT_EQ(left->count, once);
  left->GetNode().Child(0)->SetSize({10, 30});
  RunMarkedLayout();
  EXPECT_EQ(left->count, 2 * once);
  EXPECT_EQ(right->count, once);
  EXPECT_EQ(Placed(left->GetNode()), "0,0 10x30  0,30 10x10");
}

}  // namespace
}  // namespace sixfold
