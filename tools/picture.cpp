// Writes a picture of a template or a scene, so that whoever builds a panel looks at it:
//   picture OUT.png Assets/Prefabs/UI/PnlSetting.prefab [SECONDS]
//   picture OUT.png Title [SECONDS]          a scene, as the game starts it
#include <cstdio>

#include "Game.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "engine/Engine.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/platform/SystemClock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/GameManager.h"

using namespace sixfold;

int main(int argc, char** argv) {
  if (argc < 3) return std::fprintf(stderr, "picture OUT.png ADDRESS|SCENE [SECONDS]\n"), 2;
  const std::string what = argv[2];
  const double seconds = argc > 3 ? ParseDouble(argv[3]).value_or(0) : 0.5;
  ManualClock clock;  // videos keep up with it, however fast the frames follow each other
  const StandIn<SystemClock> standIn(clock);
  WindowOptions options;
  options.headless = true;
  Engine engine(options);
  engine.SetDrawing(false);
  const auto run = [&](double time) {
    for (int i = 0; i < int(time * 60) + 2; ++i) engine.Frame(1.0 / 60);
  };
  if (what.starts_with("Assets/")) {
    RegisterGameClasses();
    Canvas* canvas = MakeCanvas("Canvas", SortingLayer::MainCanvas);
    Node* ground = Node::Create("Ground", &canvas->GetNode());
    ground->Stretch();
    ground->Add<Image>()->SetColor(Color::FromHex(0x3A2C52));
    const Template* found = Assets::Load<Template>(what);
    if (!found) return 1;
    Instantiate(found, &canvas->GetNode());
    run(seconds);
  } else {
    StartGame();
    PlayerData& player = DataManager::GetPlayerData();  // the prologue would replace the title and cover the town
    player.MarkPrologueSeen(CrystalChoice::Light);
    player.MarkPrologueTrialDone();
    player.MarkPrologueAwakeningDone();
    run(3);
    GameManager::SwitchScene(what, SceneMode::Single, nullptr, false);
    run(seconds);
  }
  return engine.SavePicture(argv[1]) ? 0 : 1;
}
