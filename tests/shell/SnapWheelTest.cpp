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
  game.Drag(middle, middle + Vec2{0, -60}, 0.5);
  game.Run(2);
  EXPECT_FLOAT_EQ(wheel->Position(), float(wheel->Selected()));
  EXPECT_NE(wheel->Selected(), 1);

  wheel->SnapTo(99);
  game.Run(0.1);
  EXPECT_LT(wheel->Position(), 4) << "on its way";
  game.Run(0.3);
  EXPECT_FLOAT_EQ(wheel->Position(), 4);
  EXPECT_EQ(heard.front(), 1);
  EXPECT_EQ(heard.back(), 4);
}

}  // namespace
}  // namespace sixfold
