/*
 * Plays the game through its screen, one act at a time. An act tries the handlers in a fixed
 * order; the first that returns true claims the act, and walking on the map is left for when none
 * does. After that, game time runs on for a moment so that the screen can react. PlayUntil repeats
 * acts until a condition holds, and ComeHome is built on it. Named buttons go through a hit test
 * first, so a covered button counts as not there.
 */
#include "support/Newcomer.h"

#include <gtest/gtest.h>

#include <ranges>

#include "data/DataManager.h"
#include "data/SaveFile.h"
#include "engine/platform/Files.h"
#include "engine/ui/Controls.h"
#include "explore/ExploreData.h"
#include "explore/screens/PnlExplore.h"
#include "shell/UIManager.h"
#include "town/GuideManager.h"
#include "town/screens/PnlGuide.h"

using namespace sixfold;

namespace {
constexpr Vec2 kAnywhere{0, 900};

// Goes through the children from last to first, and through the Normal layer before Main. Null if
// neither has an active panel.
const Node* FindFrontPanel() {
  for (const CanvasEnum layer : {CanvasEnum::Normal, CanvasEnum::Main})
    for (const Node* panel : std::views::reverse(UIManager::CanvasOf(layer)->Children()))
      if (panel->Active() && panel->Get<UIBase>()) return panel;
  return nullptr;
}

// The guide's skip button must hide no text and no button of the panel in front.
void ExpectSkipCoversNothing(const Node& skip) {
  const Rect covered = Screen::Bounds(skip);
  const Node* panel = FindFrontPanel();
  for (const Graphic* graphic : panel ? panel->GetAllBelow<Graphic>() : std::vector<Graphic*>()) {
    const Node& node = graphic->GetNode();
    const auto* text = dynamic_cast<const Text*>(graphic);
    // Empty texts do not count, and a graphic without text counts only if its node is a button, so
    // backgrounds may lie under the skip button.
    if (!node.ActiveInTree() || (text ? text->GetText().empty() : !node.Get<Button>())) continue;
    const Rect bounds = Screen::Bounds(node);
    // The comparisons are strict, so rectangles that merely touch are fine: one that ends at x 100
    // and one that starts there do not overlap.
    const bool overlap = bounds.x < covered.Right() && covered.x < bounds.Right() && bounds.y < covered.Top() &&
                         covered.y < bounds.Top();
    EXPECT_FALSE(overlap) << GuideManager::RunningGuideId() << ": " << panel->name << "/.../" << node.name;
  }
}
}  // namespace

void KillGame(std::unique_ptr<TestGame>& game) {
  // Read before the game is destroyed and put back after it, which undoes what the shutdown writes
  // over the file.
  const std::optional<Bytes> saved = Files::Find(SaveFile::Main());
  game.reset();
  if (saved) Files::Replace(SaveFile::Main(), *saved);
}

// The condition is checked before each act, so one that already holds costs none. The default of
// 3000 acts gives at least 600 seconds of game time.
bool Newcomer::PlayUntil(const std::function<bool()>& done, int maxActs) {
  for (int acts = 0; acts < maxActs; ++acts) {
    if (done()) return true;
    Act();
  }
  game.Picture("NewcomerStuck");
  ADD_FAILURE() << "stuck in " << World::Get().ActiveScene() << ", guide: " << GuideManager::RunningGuideId();
  return false;
}

bool Newcomer::ComeHome() {
  int quiet = 0;
  // Needs six idle checks in a row, with five acts of 0.2 seconds between them. One busy check
  // starts the count again, so a short gap between two panels does not pass for home.
  return PlayUntil([&] { return (quiet = IsIdleInTown() ? quiet + 1 : 0) > 5; });
}

void Newcomer::Act() {
  // The order is the priority: a running guide comes before story, fight and dialogs. While the
  // loading image is there, nothing is pressed at all.
  if (!game.Find("ImgLoading") && !FollowGuide() && !WatchStory() && !Fight() && !EnlistFairy() && !Dismiss()) Walk();
  game.Run(0.2);
}

bool Newcomer::IsIdleInTown() {
  return !game.Find("ImgLoading") && !GuideManager::IsGuideRunning() && CanPress(game.Find("PnlTown/BtnExplore"));
}

// Takes null, so that the result of a search can be passed on directly. The hit at the node's
// centre must lie in its own subtree; if something else catches it, the node is covered.
bool Newcomer::CanPress(const Node* node) {
  if (!node || !CanvasGroup::Accepts(*node)) return false;
  if (const Button* button = node->Get<Button>(); button && !button->Interactable()) return false;
  const Node* hit = game.GetEngine().Pointers().HitTest(Screen::Bounds(*node).Center());
  return hit && hit->Below(*node);
}

bool Newcomer::TryPress(const std::string& path) {
  Node* node = game.Find(path);
  return CanPress(node) && game.Press(node);
}

// Also returns true while the guide waits for its target, which keeps the later handlers from
// pressing something else meanwhile.
bool Newcomer::FollowGuide() {
  const Node* maskNode = game.Find("PnlGuide/MaskRoot");
  if (!maskNode) return false;
  if (skipsGuides && TryPress("PnlGuide/BtnSkip")) return true;
  const GuideMaskGraphic& mask = *maskNode->Get<GuideMaskGraphic>();
  const bool speaks = game.Find("TxtBubble");
  if (!speaks && !mask.HasHole()) return true;  // it waits for its target
  // The skip button's bounds and the hole are read after this pause, so the tap goes to where the
  // hole is by then.
  game.Run(0.5);
  if (const Node* skip = game.Find("PnlGuide/BtnSkip")) ExpectSkipCoversNothing(*skip);
  // Counting from 100 keeps the numbers at three digits for the first 900 pictures, so that they
  // sort by name in the order they were taken.
  if (takesPictures) game.Picture(Format("Guide{0}_{1}", 100 + pictures++, GuideManager::RunningGuideId()));
  game.Tap(speaks ? kAnywhere : Screen::FromLocal(*maskNode, mask.HoleRect().Center()));
  return true;
}

// Breaks and picks the crystal, and taps through a story's lines, pictures and videos.
bool Newcomer::WatchStory() {
  if (game.Find("PnlPrologue")) {
    if (!TryPress(picksDark ? "BtnDark" : "BtnLight")) game.Tap(kAnywhere);
    return true;
  }
  if (!game.Find("PnlPrologueStory")) return false;
  game.Tap(kAnywhere);
  return true;
}

// Does what the formation's guide says: taps the new companion, then the free place in front.
bool Newcomer::EnlistFairy() {
  Node* fairy = GuideManager::FindTarget("Roster_Fairy");
  const int place = DataManager::GetExploreData().FindEmptySlot();
  // Places from 0 to FrontCount - 1 are the front. With none of them free, the act is left to the
  // next handlers.
  if (!fairy || place < 0 || place >= ExploreData::FrontCount) return false;
  game.Run(0.5);
  return game.Press(fairy) && game.Press(GuideManager::FindTarget(Format("FormationSlot_{0}", place)));
}

bool Newcomer::Dismiss() {
  // Messages that a tap closes come first, then the buttons, with confirming before cancelling.
  for (const char* tapped : {"PnlItemGain", "PnlDialogue", "PnlSpCutin"})
    if (game.Find(tapped)) return game.Tap(kAnywhere), true;
  for (const char* button : {"BtnConfirm", "BtnBack", "BtnClose", "BtnCancel"})
    if (TryPress(button)) return true;
  const Node* endOfMode = game.Find("TxtCancelSelect");
  return endOfMode && CanPress(endOfMode->Parent()) && game.Press(endOfMode->Parent());
}

bool Newcomer::Fight() { return TryPress("Indicator") || TryPress("CelInstruction"); }

void Newcomer::Walk() {
  const auto* panel = UIManager::FetchPanel<PnlExplore>();
  if (!panel || panel->IsStepping()) return;
  ExploreData& explore = DataManager::GetExploreData();
  const GridPos at = explore.GetPlayerPos();
  // The choices lie in the next row: from (2, 5) these are (2, 6), (1, 6) and (3, 6), tried in
  // this order. A blocked tile or a button that cannot be pressed leads to the next one.
  for (const auto& [button, x] : {std::pair{"BtnAhead", 0}, {"BtnLeft", -1}, {"BtnRight", 1}}) {
    const ExploreTileData* tile = explore.GetTileData(at.x + x, at.y + 1);
    if (tile && tile->type != ExploreTileType::Empty && tile->type != ExploreTileType::Obstacle && TryPress(button))
      return;
  }
}
