// A fixture that works the soul gem panel by real presses.
#pragma once
#include <gmock/gmock.h>

#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/GuideTarget.h"
#include "soulgem/screens/PnlSoulGem.h"
#include "support/Gems.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"

namespace sixfold {

// Each test starts with an empty game. NewGame supplies the player and the two servants, Open
// shows the panel for one of them, and the helpers then find cells by their gem and press what is
// in them.
class GemPanelTest : public testing::Test {
 protected:
  explicit GemPanelTest(TestGame::Start start = TestGame::Start::Empty) : game(start) {}
  // The preset clipboard is static and outlives the panel, so it is cleared to keep one test's
  // copy from reaching the next.
  ~GemPanelTest() override { PnlSoulGem::ClearPresetClipboard(); }

  // Must come before mage and guard are used, as both are null until then.
  void NewGame() {
    DataManager::InitData();
    TestGame::MarkTutorialDone();
    mage = Player().servants[0];
    guard = Player().servants[1];
  }
  static PnlSoulGem* Panel() { return UIManager::FetchPanel<PnlSoulGem>(); }
  void Open(const Servant& servant, int slot = 0) {
    static_cast<PnlSoulGem*>(UIManager::OpenNow("PnlSoulGem"))->Open(servant.uid, slot);
    game.Run(0.35);
  }

  // The cells that exist, in reading order.
  static std::vector<CelSoulGem*> Cells() {
    std::vector<CelSoulGem*> cells = Panel()->GetNode().GetAllBelow<CelSoulGem>(Node::Search::Active);
    std::ranges::sort(cells, {}, [](const CelSoulGem* cell) {
      const Vec2 at = cell->GetNode().AnchoredPosition();
      // A higher row has the greater y, so y is negated to put it first: rows at -10 and -110 sort
      // as 10 and 110. Within a row, x decides.
      return std::pair(-at.y, at.x);
    });
    return cells;
  }
  static SoulGemList Listed() {
    SoulGemList gems;
    for (const CelSoulGem* cell : Cells()) gems.push_back(cell->Gem());
    return gems;
  }
  // Throws if no active cell shows the gem, so a press on a missing gem ends the test with its
  // description.
  static Node& CellOf(const SoulGemPtr& gem) {
    for (const CelSoulGem* cell : Cells())
      if (cell->Gem() == gem) return cell->GetNode();
    throw std::runtime_error("not listed: " + SoulGemSystem::GetShortDesc(gem.get()));
  }
  static std::string StateOf(const SoulGemPtr& gem) { return CellOf(gem).Find("TxtState")->Get<Text>()->GetText(); }
  static SoulGemList Guided(std::string_view key) {
    SoulGemList gems;
    for (const CelSoulGem* cell : Cells())
      if (const GuideTarget* target = cell->Get<GuideTarget>(); target && target->Key() == key)
        gems.push_back(cell->Gem());
    return gems;
  }

  void PressGem(const SoulGemPtr& gem) { game.Press(&CellOf(gem)); }
  void PressLock(const SoulGemPtr& gem) { game.Press(CellOf(gem).Find("BtnLock")); }
  void PressSlot(int slot) { game.Press(Format("HexRoot/Slot{0}/BtnSlot", slot)); }
  // Presses a button of the open question, and returns the question.
  std::string Answer(bool yes = true) {
    // The text is read before the press, because the answer may close the question.
    const std::string question = game.TextOf("RecCommon/Dialog/TxtMessage");
    game.Press(yes ? "BtnYes" : "BtnNo");
    return question;
  }
  static bool Asked() { return UIManager::FetchPanel<RecCommon>() != nullptr; }
  std::string Toast() { return game.TextOf("TxtTellMe"); }
  // Fails the test if the panel is still performing when the wait runs out, then runs a little
  // longer to let the display settle.
  void WaitUntilIdle() {
    EXPECT_TRUE(game.WaitFor([] { return !Panel()->Performing(); }, 30));
    game.Run(0.35);
  }

  HeardSounds heard;
  StandIn<SoundOutput> device{heard};
  TestGame game;
  std::shared_ptr<Servant> mage, guard;
};

}  // namespace sixfold
