// Every scene and every element of the UI configuration goes through the real renderer and leaves a picture.
#include <gtest/gtest.h>

#include <filesystem>
#include <unordered_set>

#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/assets/Template.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// An empty window has one colour, and a dimmed one two. Any shape or glyph brings more with its smoothed edge.
constexpr size_t kFewestColoursOfAnElement = 4;
constexpr size_t kFewestColoursOfAScene = 500;

size_t CountColours(const Bitmap& frame) {
  constexpr size_t kEnough = 1000;
  std::unordered_set<uint32_t> colours;
  for (int y = 0; y < frame.Height() && colours.size() < kEnough; ++y) {
    const uint32_t* row = frame.Row(y);
    for (int x = 0; x < frame.Width(); ++x)
      if (x == 0 || row[x] != row[x - 1]) colours.insert(row[x]);
  }
  return colours.size();
}

// Some elements stay hidden until they are given something to show. This reveals their nodes one by one until something
// is seen: revealing all at once would also show the covers that they fade with.
bool ShowsSomething(Engine& engine, Node& node) {
  node.SetActive(true);
  if (CanvasGroup* group = node.Get<CanvasGroup>()) group->SetAlpha(1);
  if (Text* text = node.Get<Text>(); text && text->GetText().empty()) text->SetText("字");
  if (Graphic* graphic = node.Get<Graphic>()) graphic->SetAlpha(1);
  if (CountColours(engine.DrawNow()) >= kFewestColoursOfAnElement) return true;
  return std::ranges::any_of(std::vector(node.Children()), [&](Node* child) { return ShowsSomething(engine, *child); });
}

TEST(EverythingIsDrawn, EveryPanelDialogTipAndCell) {
  TestGame game(TestGame::Start::Empty);
  Engine& engine = game.GetEngine();
  for (const UIConfig* config : ConfigManager::Tables().ui.list) {
    if (!Assets::Exists(config->PrefabPath)) continue;  // reported by the data check
    ASSERT_LT(CountColours(engine.DrawNow()), kFewestColoursOfAnElement) << "left over before " << config->UIName;
    Node* element = Instantiate(Assets::Load<Template>(config->PrefabPath), UIManager::CanvasOf(config->CanvasType));
    ASSERT_TRUE(element) << config->PrefabPath;
    EXPECT_TRUE(ShowsSomething(engine, *element)) << config->UIName << " is blank";
    Destroy(element);
    game.Frame();
  }
}

TEST(EverythingIsDrawn, EveryScene) {
  for (const std::string& address : Assets::List("Assets/Scenes", ".scene")) {
    const std::string scene = std::filesystem::path(address).stem();
    if (scene == "Launch") continue;  // holds only the canvases and the managers
    const TemporaryData data;
    TestGame game;
    ASSERT_TRUE(game.WaitForScene("Title"));
    if (scene != "Title") GameManager::SwitchScene(scene);
    ASSERT_TRUE(game.Arrive(scene));
    game.Run(1);
    game.GetEngine().SetDrawing(true);
    game.Frame();
    EXPECT_GE(CountColours(game.GetEngine().LastFrame()), kFewestColoursOfAScene) << scene << " is blank";
  }
}

}  // namespace
}  // namespace sixfold
