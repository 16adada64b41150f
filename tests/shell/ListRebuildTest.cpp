/*
 * Checks how a panel refills a list of cells: at once if nothing waits, and with the newest
 * request winning if several overlap. The returned task tells whether its own rebuild was carried
 * through.
 */
#include <gtest/gtest.h>

#include "engine/ui/Graphic.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Makes the inherited RebuildList callable from the tests.
struct TestList : UIBase {
  using UIBase::RebuildList;
};

class ListRebuildTest : public testing::Test {
 protected:
  ListRebuildTest() {
    owner = Node::Create("Panel", UIManager::CanvasOf(CanvasEnum::Normal))->Add<TestList>();
    list = Node::Create("List", &owner->GetNode());
  }
  // One cell a frame; the last one needs a frame, too.
  Task<bool> Slowly(std::vector<int> counts) {
    // The callback fills the cell before it returns the task to wait for, so a cell's text is
    // readable while the rebuild is still waiting.
    return owner->RebuildList<CelLoot>(list, std::move(counts), [](CelLoot& cell, int count) {
      cell.SetData(LootEntry::Gold(count));
      return Wait();
    });
  }
  static Task<> Wait() { co_await NextFrame(); }
  std::string Cells() {
    std::string all;
    for (const Node* cell : list->Children()) all += cell->Find("TxtCount")->Get<Text>()->GetText();
    return all;
  }
  TestGame game{TestGame::Start::Empty};
  Ref<TestList> owner;
  Ref<Node> list;
};

TEST_F(ListRebuildTest, FillsWithinTheCallWhenNothingWaits) {
  // A leftover that has to be gone afterwards: it has no TxtCount for Cells to read.
  Node::Create("Old", list.Get());
  std::string order;
  const Task<bool> done =
      owner->RebuildList<CelLoot>(list, std::vector{5, 6}, [&](CelLoot& cell, int count, int index) {
        cell.SetData(LootEntry::Gold(count));
        order += std::to_string(index);
        EXPECT_EQ(cell.GetParentUI<TestList>(), owner.Get());
      });
  EXPECT_EQ(Cells(), "×5×6");
  EXPECT_EQ(order, "01");
  EXPECT_TRUE(done.Done() && done.Result());
}

TEST_F(ListRebuildTest, TheNewestWins) {
  const Task<bool> first = Slowly({2, 3, 4});
  // The first cell is made within the call and the second after one frame, so the third is still
  // to come when the next rebuild starts.
  game.Frame();
  EXPECT_EQ(Cells(), "×2×3");
  const Task<bool> second = Slowly({7, 8, 9});
  game.Run(0.2);
  EXPECT_EQ(Cells(), "×7×8×9");
  EXPECT_TRUE(first.Done() && !first.Result());
  EXPECT_TRUE(second.Done() && second.Result());

  const Task<bool> third = Slowly({2, 3});
  // Closing the owner also ends a rebuild under way, with false.
  owner->Close();
  game.Run(0.2);
  EXPECT_TRUE(third.Done() && !third.Result());
}

TEST_F(ListRebuildTest, ACellMayBeginAnother) {
  int rebuilds = 0;
  const auto rebuild = [&](const auto& self) -> void {
    // Each run keeps its own n. The first cell of runs 1 and 2 starts the next run, and run 3
    // fills in 2×3 and 3×3. The overtaken runs must add nothing after it.
    owner->RebuildList<CelLoot>(list, std::vector{2, 3}, [&, self, n = ++rebuilds](CelLoot& cell, int count) {
      cell.SetData(LootEntry::Gold(count * n));
      if (rebuilds < 3) self(self);
    });
  };
  rebuild(rebuild);
  EXPECT_EQ(Cells(), "×6×9");
}

}  // namespace
}  // namespace sixfold
