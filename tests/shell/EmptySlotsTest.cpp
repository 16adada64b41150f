/*
 * Checks that the empty places drawn behind a grid begin right after its last cell and fill up the
 * visible rows, or the last row begun.
 */
#include "shell/ui/EmptySlots.h"

#include <gtest/gtest.h>

#include "engine/assets/Template.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// The kit's grid has room for 5 columns and 6 rows.
TEST(EmptySlotsTest, ContinueTheGridAfterItsLastCell) {
  TestGame game(TestGame::Start::Empty);
  // Thirty places are in view, so 7 cells leave 23. With 32 the seventh row holds two cells and
  // needs 3 more.
  const struct {
    int cells;
    size_t empty;
  } cases[] = {{1, 29}, {7, 23}, {30, 0}, {32, 3}};
  for (const auto& c : cases) {
    Node* grid = Instantiate(Assets::Load<Template>("Assets/Prefabs/Kit/ScrollGrid.prefab"), game.Find("NormalCanvas"));
    Node* content = grid->Child(0);
    for (int i = 0; i < c.cells; ++i) Node::Create("Cell", content);
    game.Frame();
    const std::vector<Rect> places = content->Get<EmptySlots>()->Places();
    ASSERT_EQ(places.size(), c.empty) << c.cells;
    EXPECT_FLOAT_EQ(content->Child(0)->LocalPosition().x, -400) << "the first column, however few cells there are";

    // The places must not depend on the layout being enabled.
    content->Get<GridLayout>()->SetEnabled(false);  // as in a VirtualGridList
    EXPECT_EQ(content->Get<EmptySlots>()->Places(), places) << c.cells;
    content->Get<GridLayout>()->SetEnabled(true);

    // A real cell added now must land in the middle of the first empty place.
    const Node* next = Node::Create("Cell", content);
    game.Frame();
    if (!places.empty()) EXPECT_EQ(next->LocalPosition(), places[0].Center()) << c.cells;
  }
}

}  // namespace
}  // namespace sixfold
