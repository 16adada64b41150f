/*
 * Puts a wheel on the kit's scroll list and checks that it comes to rest exactly on a cell,
 * whether it was dragged or sent there by SnapTo, upright or on its side. Each index the wheel
 * reports is noted in heard.
 */
#include "shell/ui/SnapWheel.h"

#include <gmock/gmock.h>

#include "engine/assets/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct SnapWheelTest : testing::Test {
  SnapWheelTest() {
    Node* top = Instantiate(*Assets::Load<Template>("Assets/Prefabs/Kit/ScrollList.prefab")->prototype,
                            UIManager::CanvasOf(CanvasEnum::Main));
    // The fitter would set the content's size again and undo the next line. Five cells 100 apart
    // need four steps of travel, so the content is 400 higher than the view.
    Destroy(top->Find("Content")->Get<ContentSizeFitter>());
    top->Find("Content")->SetSize({400, top->Size().y + 4 * 100});
    wheel = top->Add<SnapWheel>();
    wheel->SetSpacing(100);
    wheel->selected.Add([this](int index) { heard.push_back(index); });
  }
  TestGame game{TestGame::Start::Empty};
  Ref<SnapWheel> wheel;
  std::vector<int> heard;
};

TEST_F(SnapWheelTest, ComesToRestOnTheNearestCell) {
  wheel->SetCount(5);
  wheel->SnapTo(1, true);
  EXPECT_FLOAT_EQ(wheel->Position(), 1);
  const Vec2 middle = Screen::Bounds(wheel->GetNode()).Center();
  // A drag of 60 is more than half the spacing of 100, so the cell it started on is no longer the
  // nearest.
  game.Drag(middle, middle + Vec2{0, -60}, 0.5);
  game.Run(2);
  EXPECT_FLOAT_EQ(wheel->Position(), float(wheel->Selected()));
  EXPECT_NE(wheel->Selected(), 1);

  // An index past the end goes to the last cell, here 4 of 0 to 4.
  wheel->SnapTo(99);
  game.Run(0.1);
  EXPECT_LT(wheel->Position(), 4) << "on its way";
  game.Run(0.3);
  EXPECT_FLOAT_EQ(wheel->Position(), 4);
  // The first entry comes from the immediate SnapTo(1, true), so a jump without movement is
  // reported too.
  EXPECT_EQ(heard.front(), 1);
  EXPECT_EQ(heard.back(), 4);
}

TEST_F(SnapWheelTest, AHorizontalWheelBringsEachCellToTheMiddle) {
  ScrollView* view = wheel->Get<ScrollView>();
  view->vertical = false;
  view->horizontal = true;
  Node* content = view->Content();
  // Place sets the cells' positions itself, and a layout on the content would move them again.
  Destroy(content->Get<VerticalLayout>());
  content->SetAnchors({0, 0.5f}, {0, 0.5f});
  content->SetPivot({0, 0.5f});
  wheel->SetSpacing(320);
  wheel->LayOut(4, {300, 500});
  for (int i = 0; i < 4; ++i) wheel->Place(*Node::Create("Cell", content), i);
  for (const int index : {3, 1, 0}) {
    wheel->SnapTo(index);
    game.Run(1);
    const Vec2 offset = Screen::Bounds(*content->Child(index)).Center() - Screen::Bounds(wheel->GetNode()).Center();
    EXPECT_LT(offset.Length(), 1) << index;
    EXPECT_FLOAT_EQ(wheel->Focus(index), 1);
    // Cell 2 is one step away from 3 and from 1, and two from 0; focus has already fallen to 0 at
    // a distance of one step.
    EXPECT_FLOAT_EQ(wheel->Focus(2), 0);
  }
}

}  // namespace
}  // namespace sixfold
