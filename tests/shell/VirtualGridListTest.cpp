/*
 * Fills a grid of loot cells inside a scroll view and checks which indices have a cell, which are
 * filled again on scrolling and where the cells stand. Each cell takes its index as its name when
 * it is filled, and from these names the tests read what is in sight. The last tests change the
 * list while a cell is being filled.
 */
#include "shell/ui/VirtualGridList.h"

#include <gmock/gmock.h>

#include "engine/assets/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Layout.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct TestPanel : UIBase {
  VirtualGridList<CelLoot> list;
};

class VirtualGridListTest : public testing::Test {
 protected:
  VirtualGridListTest() {
    panel = Node::Create("Panel", UIManager::CanvasOf(CanvasEnum::Normal))->Add<TestPanel>();
    Node* top = Instantiate(Assets::Load<Template>("Assets/Prefabs/Kit/ScrollList.prefab"), &panel->GetNode());
    top->SetSize({1260, 700});
    scroll = top->Get<ScrollView>();
    while (Component* layout = scroll->Content()->Get<LayoutGroup>()) Destroy(layout);
    panel->list.Bind(scroll.Get(), scroll->Content(), "CelLoot", panel.Get());
  }
  void Show(int count, bool toTop = false) {
    // Emptied before SetItems, so that bound holds only what this call fills.
    bound.clear();
    panel->list.SetItems(
        count,
        [this](CelLoot& cell, int index) {
          cell.GetNode().name = std::to_string(index);
          bound.push_back(index);
        },
        toTop);
  }
  std::vector<int> Shown() {
    std::vector<int> shown;
    panel->list.ForEachVisible([&](CelLoot& cell) { shown.push_back(std::stoi(cell.Name())); });
    // Cells change places when they are used again, so the order of visiting need not be that of
    // the indices.
    std::ranges::sort(shown);
    return shown;
  }
  void ScrollTo(float y) {
    bound.clear();
    scroll->SetPosition({scroll->Position().x, y});
    game.Frame();
  }
  TestGame game{TestGame::Start::Empty};
  Ref<TestPanel> panel;
  Ref<ScrollView> scroll;
  std::vector<int> bound;
};

TEST_F(VirtualGridListTest, FewCellsShowAnyNumberOfItems) {
  Show(10);
  // Ten items in two columns make five rows: 5 × 230 for the cells, 4 × 14 between them and 30 of
  // padding are 1236.
  EXPECT_EQ(scroll->Content()->Size().y, 1236);
  EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7));
  ScrollTo(20);
  EXPECT_THAT(bound, IsEmpty()) << "the same rows are in sight";
  ScrollTo(500);
  // Rows 1 to 4 have cells now. The two cells of row 0 were filled again as 8 and 9, which is why
  // only these are bound and the content still has eight children.
  EXPECT_THAT(Shown(), ElementsAre(2, 3, 4, 5, 6, 7, 8, 9));
  EXPECT_THAT(bound, ElementsAre(8, 9)) << "the others stay where they are";
  EXPECT_EQ(scroll->Content()->ChildCount(), 8);

  const CelLoot* last = panel->list.FindCell([](const CelLoot& cell) { return cell.Name() == "9"; });
  ASSERT_TRUE(last);
  // What is left of the width after padding, two cells of 585 and the gap of 14 is halved to
  // centre the grid. Item 9 is in column 1 of row 4: its middle is 585 + 14 + 292.5 from the
  // grid's left edge and 10 + 4 × 244 + 115 = 1101 down.
  const float left = (scroll->Content()->Size().x - 12 - 585 * 2 - 14) / 2;
  EXPECT_EQ(last->GetNode().AnchoredPosition(), Vec2(6 + std::max(0.f, left) + 599 + 292.5f, -(10 + 4 * 244 + 115)));

  Show(100000, true);
  EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7));
  // A negative count is taken as an empty list, of which only the padding of 30 remains.
  Show(-3);
  EXPECT_THAT(Shown(), IsEmpty());
  EXPECT_EQ(scroll->Content()->Size().y, 30);
}

TEST_F(VirtualGridListTest, AFailedCellIsTriedAgain) {
  VirtualGridList<CelLoot>& list = panel->list;
  Node* other = Node::Create("Other", scroll->Viewport());
  // No cell can be made under this name. The failure is logged and must not keep the list from
  // working once it is bound to a cell that exists.
  list.Bind(scroll.Get(), other, "CelNobodyKnows", panel.Get());
  Show(4);
  game.ExpectError("CelNobodyKnows");
  EXPECT_THAT(Shown(), IsEmpty());
  list.Bind(scroll.Get(), scroll->Content(), "CelLoot", panel.Get());
  Show(4);
  EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
}

TEST_F(VirtualGridListTest, FillingACellMayChangeTheList) {
  // While cell 1 of six is being filled, the list gets two items. The outer call must not go on
  // with its remaining indices, or cells beyond 0 and 1 would show.
  panel->list.SetItems(6, [&](CelLoot&, int index) {
    if (index == 1) Show(2);
  });
  EXPECT_THAT(Shown(), ElementsAre(0, 1));
  panel->Close();
  game.Frame();
}

TEST_F(VirtualGridListTest, ABinderOutlivesTheCallInWhichItSetsOtherItems) {
  auto captured = std::make_shared<int>();
  const std::weak_ptr<int> watch = captured;
  static bool wasFreed;  // not captured: the closure is what is in doubt
  panel->list.SetItems(4, [this, &watch, captured = std::move(captured)](CelLoot&, int) {
    // Copied to the stack before Show(2), because that call replaces the binder and the captures
    // could be gone afterwards.
    const std::weak_ptr<int> own = watch;
    Show(2);
    wasFreed = own.use_count() < 2;  // the argument of SetItems still holds the other copy
  });
  EXPECT_FALSE(wasFreed);
  EXPECT_THAT(Shown(), ElementsAre(0, 1));
}

}  // namespace
}  // namespace sixfold
