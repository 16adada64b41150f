// The way ahead as cards, the map from above, and the chest that opens.
#include <gmock/gmock.h>

#include <map>

#include "data/DataManager.h"
#include "data/GameColors.h"
#include "engine/assets/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "explore/ExploreData.h"
#include "explore/screens/ExploreMapCardLayout.h"
#include "explore/screens/ExploreMinimap.h"
#include "shell/UIManager.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

struct ExploreMapViewTest : testing::Test {
  template <class T>
  T* Place(const char* name) {
    const std::string address = Format("Assets/Prefabs/Explore/{0}.prefab", name);
    return Instantiate(Assets::Load<Template>(address), UIManager::CanvasOf(CanvasEnum::Main))->Get<T>();
  }
  // A map all of roads, the party in the middle of its first row.
  void Start(const std::string& levelId, int width = 7, int height = 8) {
    // Loaded first, because loading brings a map of its own, which the next lines replace. The
    // level still matters afterwards: 3N shows less of the same roads than 3.
    explore.LoadLevel(levelId);
    explore.GetMap() = ExploreMapData::CreateEmpty(width, height);
    for (ExploreTileData& tile : explore.GetMap().tiles) tile.type = ExploreTileType::Road;
    explore.SetPlayerPosDirect({width / 2, 0});
  }
  void SetTile(int x, int y, ExploreTileData tile) { explore.GetMap().SetTile(x, y, std::move(tile)); }
  // The rows from the nearest on: "o" lies open, "#" is fog.
  std::vector<std::string> Rows() {
    // Missing cards leave no mark, so a gap shortens its row, and a row without cards is left out
    // altogether.
    view->Render(explore);
    std::vector<std::string> rows;
    for (int depth = 1; depth < 9; ++depth) {
      std::string row;
      for (int offset = -4; offset <= 4; ++offset)
        if (const Node* card = Card(depth, offset)) row += Frame(card) == kBlack ? '#' : 'o';
      if (!row.empty()) rows.push_back(row);
    }
    return rows;
  }
  Node* Card(int depth, int offset) { return view->GetNode().Find(Format("Card_D{0}_{1}", depth, offset)); }
  static Color Frame(const Node* card) { return card->Find("ImgCardFrame")->Get<Image>()->GetColor(); }

  HeardSounds heard;
  StandIn<SoundOutput> device{heard};
  TestGame game{TestGame::Start::Empty};
  ExploreData& explore = (DataManager::InitData(), DataManager::GetExploreData());
  ExploreMapCardLayout* view = Place<ExploreMapCardLayout>("MapView");
  ExploreMinimap* minimap = Place<ExploreMinimap>("Minimap");
};

TEST_F(ExploreMapViewTest, ShowsWhatLiesAheadAndFogBehindIt) {
  const std::string open = "ooooo", fog = "#####";
  Start("3");
  EXPECT_THAT(Rows(), ElementsAre(open, open, open, fog, fog));
  explore.SetPlayerPosDirect({3, 6});
  EXPECT_THAT(Rows(), ElementsAre(open)) << "the last row";
  explore.SetPlayerPosDirect({3, 7});
  EXPECT_THAT(Rows(), ElementsAre());
  // From column 0 the two columns to the left are outside the map. Row 6 would show x from 0 to 2
  // and loses the gap at 1; row 7 shows all three.
  explore.SetPlayerPosDirect({0, 5});
  SetTile(1, 6, {});
  EXPECT_THAT(Rows(), ElementsAre("oo", "ooo")) << "the map's rim, and a gap";

  Start("3N");
  // Without a torch just the middle three cards of the nearest row are open here; a lit torch
  // gives the same view as level 3.
  EXPECT_THAT(Rows(), ElementsAre("#ooo#", fog, fog, fog, fog));
  explore.LightTorch(1);
  EXPECT_THAT(Rows(), ElementsAre(open, open, open, fog, fog));
}

TEST_F(ExploreMapViewTest, AStepEndsWhereTheNextDrawingBegins) {
  Start("3");
  view->Render(explore);
  const Task<> step = view->PlayStepForward(1);
  game.Run(0.1);
  EXPECT_FALSE(step.Done());
  game.Run(0.2);
  EXPECT_TRUE(step.Done());
  std::map<std::pair<int, int>, std::pair<Vec2, Vec2>> arrived;
  // Step 1 goes one row ahead and one column right, so the card at depth 2, offset 2 has to end
  // where depth 1, offset 1 is drawn next. The places are noted before Render lays the cards out
  // again.
  for (int depth = 2; depth <= 5; ++depth)
    for (int offset = -1; offset <= 2; ++offset)
      arrived[{depth - 1, offset - 1}] = {Card(depth, offset)->AnchoredPosition(), Card(depth, offset)->Scale()};
  explore.SetPlayerPosDirect({4, 1});
  view->Render(explore);
  for (const auto& [place, at] : arrived) {
    const Node* card = Card(place.first, place.second);
    EXPECT_LT((card->AnchoredPosition() - at.first).Length(), 0.01f);
    EXPECT_FLOAT_EQ(card->Scale().x, at.second.x);
  }
}

TEST_F(ExploreMapViewTest, ANearerCardCoversACaptionWhole) {
  for (const bool hasGap : {false, true}) {
    Start("3");
    for (ExploreTileData& tile : explore.GetMap().tiles) tile.type = ExploreTileType::Event;  // the longest caption
    if (hasGap) SetTile(5, 1, {});
    view->Render(explore);
    for (int depth = 2; depth <= 3; ++depth) {
      for (int offset = -2; offset <= 2; ++offset) {
        const Text* caption = Card(depth, offset)->Find("TxtMapTile")->Get<Text>();
        const Rect box = Screen::Bounds(caption->GetNode());
        // Text narrower than its box is measured by its own width: 60 in a box of 100 reaches 30
        // to either side of the middle. Wider text counts as the full box.
        const float half = box.width / 2 * std::min(1.f, caption->PreferredWidth() / caption->GetNode().Size().x);
        int covers = 0;
        for (int nearer = -2; nearer <= 2; ++nearer) {
          const Node* card = Card(depth - 1, nearer);
          // An absent card gives an empty rectangle, which can't span a caption of any width.
          const Rect front = card ? Screen::Bounds(*card) : Rect();
          covers += front.x <= box.Center().x - half && front.x + front.width >= box.Center().x + half;
        }
        // A single nearer card has to hide the caption from end to end; two that each hide a part
        // don't count.
        EXPECT_EQ(covers, 1) << depth << ", " << offset << (hasGap ? ", beside a gap" : "");
      }
    }
  }
}

TEST_F(ExploreMapViewTest, UsedUpTilesAreDim) {
  Start("3");
  ExploreTileData chest = ExploreTileData::CreateReward({}), mouse;
  mouse = ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, {{"Nobody", 1, 0}, {"Mouse", 1, 0}});
  // The tile is passed by value, so this chest stays unused when the same variable is marked below
  // for its neighbour.
  SetTile(2, 1, chest);
  chest.MarkTriggered(), mouse.MarkTriggered();
  SetTile(3, 1, chest);
  SetTile(4, 1, mouse);
  view->Render(explore);
  const auto veiled = [&](int offset) { return Card(1, offset)->Find("ImgVeil")->Active(); };
  EXPECT_FALSE(veiled(-1));
  EXPECT_TRUE(veiled(0));
  EXPECT_FALSE(veiled(1)) << "an enemy's tile";
  EXPECT_FLOAT_EQ(Frame(Card(1, 0)).r, 0.65f);
  const auto* portrait = Card(1, 1)->FindDescendant("ImgEnemy")->Get<Image>();
  ASSERT_TRUE(portrait->GetSprite());
  // Nobody heads the tile's list of enemies, yet the portrait is that of Mouse.
  EXPECT_EQ(portrait->GetSprite()->Name(), "Mouse");
}

TEST_F(ExploreMapViewTest, TheMinimapShowsOnlyWhatWasSeen) {
  Start("3", 3, 8);
  ExploreTileData spring = ExploreTileData::CreateEffect(ExploreEffectType::FullPartyHp);
  spring.MarkTriggered();
  SetTile(0, 1, ExploreTileData::Create(ExploreTileType::Obstacle));
  SetTile(1, 1, spring);
  SetTile(1, 4, ExploreTileData::Create(ExploreTileType::Obstacle));
  // The front reaches three rows ahead, so the obstacle in row 4 stays unseen and must not show
  // its cross.
  explore.MarkExploredFront(5, 3);
  minimap->Render(explore);
  const Node* grid = minimap->GetNode().Find("GridContainer");
  ASSERT_EQ(grid->ChildCount(), 121);
  // What the square shows, columns and rows counted from the party's.
  const auto at = [&](int x, int y) -> std::string {
    // The grid is 11 by 11 with the farthest row first and the party at child 60; the square ahead
    // of it, (0, 1), is child 49. Squares outside the map have their image switched off.
    const Node* square = grid->Child(5 + x + (5 - y) * 11);
    if (!square->Get<Image>()->Enabled()) return "";
    return GameColors::ToHex(square->Get<Image>()->GetColor()) + (square->Find("IconCheck")->Active() ? " check" : "") +
           (square->Find("IconCross")->Active() ? " cross" : "");
  };
  EXPECT_EQ(at(0, -1), "") << "behind the map's first row";
  EXPECT_EQ(at(2, 0), "") << "beside the map";
  EXPECT_EQ(at(-1, 1), "8D869B cross");
  EXPECT_EQ(at(0, 1), "4FC3F0 check");
  EXPECT_EQ(at(0, 2), "F6E8C8");
  EXPECT_EQ(at(0, 4), "4A66B8") << "a roadblock that nobody has seen";
  Node* first = grid->Child(0);
  minimap->Render(explore);
  // Rendering again reuses the squares instead of making new ones.
  EXPECT_EQ(grid->Child(0), first);
}

TEST_F(ExploreMapViewTest, AChestOpensOnceAndStaysUntilItIsFadedOut) {
  const Ref<Node> canvas = UIManager::CanvasOf(CanvasEnum::Main);
  const Sprite* torch = Assets::Load<Sprite>("Assets/Sprites/UI/Item/Item_Torch.png");
  const auto secondsOf = [&](const Sprite* icon) {
    const Task<> opening = view->PlayRewardOpenSequence(canvas, icon);
    int frames = 0;
    // The limit of 600 frames, ten seconds, makes a sequence that hangs fail the check below
    // instead of stopping the run.
    for (; !opening.Done() && frames < 600; ++frames) game.Frame();
    return float(frames) / 60;
  };
  // An icon adds 0.3 seconds to the sequence; the tolerance is a little over two frames.
  EXPECT_NEAR(secondsOf(torch), 1.6f, 0.04f);
  EXPECT_NEAR(secondsOf(nullptr), 1.3f, 0.04f);
  heard.Take();

  const Task<> opening = view->PlayRewardOpenSequence(canvas, torch);
  game.Run(0.2);
  EXPECT_EQ(heard.Take(), "");
  // The taps cut the sequence short, yet the sound that wasn't due by 0.2 seconds is still heard
  // once, and the overlay waits for FadeOutRewardOverlay.
  game.Tap({0, 900});
  game.Tap({0, 900});
  EXPECT_TRUE(opening.Done());
  EXPECT_EQ(heard.Take(), "OpenChest");
  game.Run(1);
  EXPECT_TRUE(game.Find("RewardOverlay"));
  view->FadeOutRewardOverlay(0.35f);
  game.Run(0.4);
  EXPECT_FALSE(game.Find("RewardOverlay"));
}

TEST_F(ExploreMapViewTest, ATriggeredTileIsShownForAMoment) {
  for (const bool denied : {false, true}) {
    const Task<> feedback = view->PlayTileTriggerFeedback(ExploreTileData::Create(ExploreTileType::Obstacle), denied);
    // Checked just before and just after the end: a refusal lasts between 0.72 and 0.78 seconds,
    // an ordinary trigger between 0.52 and 0.58.
    game.Run(denied ? 0.72 : 0.52);
    EXPECT_TRUE(game.Find("Trigger"));
    game.Run(0.06);
    EXPECT_TRUE(feedback.Done());
    EXPECT_FALSE(game.Find("Trigger"));
  }
}

// Levels as they are, for whoever wants to look at them.
TEST_F(ExploreMapViewTest, Looks) {
  minimap->GetNode().SetAnchoredPosition({0, 900});
  Node* ground = Node::Create("Ground", UIManager::CanvasOf(CanvasEnum::Main));
  // The fixture has placed the views already, so the ground has to move behind them.
  ground->MoveToFirst();
  ground->Stretch();
  ground->Add<Image>()->SetSprite("Assets/Sprites/Background/Bg_Explore.png");
  const auto show = [&](const std::string& levelId, GridPos party, const std::string& name) {
    explore.LoadLevel(levelId);
    explore.SetPlayerPosDirect(party);
    view->Render(explore);
    // What the view can see is marked as explored before the minimap is drawn, since the minimap
    // holds back what was not marked.
    const auto vision = view->GetExploreVision(explore);
    explore.MarkExploredFront(vision.columns, vision.rows);
    minimap->Render(explore);
    game.Frame();
    game.Picture(name);
  };
  show("0", {1, 0}, "ViewStart");
  show("5", {3, 2}, "View");
  show("5N", {3, 2}, "ViewNight");
  view->PlayStepForward(0);
  game.Run(0.15);
  game.Picture("ViewStep");
  view->PlayRewardOpenSequence(UIManager::CanvasOf(CanvasEnum::Main),
                               Assets::Load<Sprite>("Assets/Sprites/UI/Item/Item_Torch.png"));
  // The pictures fall at 0.3, 0.6, 0.9 and 1.2 seconds, all within the 1.6 that the sequence takes
  // with an icon.
  for (const char* moment : {"Near", "Shaking", "Open", "Flying"}) {
    game.Run(0.3);
    game.Picture(Format("Chest{0}", moment));
  }
}

}  // namespace
}  // namespace sixfold
