// The way ahead as cards, and the map from above.
#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "engine/assets/Template.h"
#include "engine/ui/Graphic.h"
#include "explore/ExploreData.h"
#include "explore/ExploreMapCardLayout.h"
#include "explore/ExploreMinimap.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct ExploreMapViewTest : testing::Test {
  template <class T>
  T* Place(const char* name) {
    const std::string address = Format("Assets/Prefabs/Explore/{0}.prefab", name);
    return Instantiate(Assets::Load<Template>(address), UIManager::CanvasOf(CanvasEnum::Main))->Get<T>();
  }
  TestGame game{TestGame::Start::Empty};
  ExploreData& explore = (DataManager::InitData(), DataManager::GetExploreData());
  ExploreMapCardLayout* view = Place<ExploreMapCardLayout>("MapView");
  ExploreMinimap* minimap = Place<ExploreMinimap>("Minimap");
};

TEST_F(ExploreMapViewTest, Looks) {
  minimap->GetNode().SetAnchoredPosition({0, 900});
  const auto show = [&] {
    view->Render(explore);
    const auto vision = view->GetExploreVision(explore);
    explore.MarkExploredFront(vision.columns, vision.rows);
    minimap->Render(explore);
  };
  explore.LoadLevel("5");
  show();
  game.Frame();
  game.Picture("View5");
  view->PlayStepForward(0);
  game.Run(0.15);
  game.Picture("ViewStep");
  game.Run(0.15);
  explore.LoadLevel("5N");
  explore.SetPlayerPosDirect({3, 2});
  show();
  game.Frame();
  game.Picture("View5N");
  view->PlayRewardOpenSequence(UIManager::CanvasOf(CanvasEnum::Main),
                               Assets::Load<Sprite>("Assets/Sprites/UI/Item/Item_Torch.png"));
  for (const float time : {0.2f, 0.7f, 0.95f, 1.2f, 1.35f, 1.7f}) {
    static float last = 0;
    game.Run(time - std::exchange(last, time));
    game.Picture(Format("Chest{0}", time));
  }
}

}  // namespace
}  // namespace sixfold
