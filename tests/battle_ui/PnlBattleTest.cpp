// The player's side of the battle, by touch.
#include <gtest/gtest.h>

#include "battle/BattleSettings.h"
#include "battle_ui/BattleScreen.h"
#include "battle_ui/IndicatorController.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/screens/TipSkill.h"
#include "shell/ui/GuideTarget.h"
#include "support/Encounter.h"

namespace sixfold {
namespace {

// Each test starts with two allies and a wolf on the screen. Scenes are driven through real
// presses on the panel's nodes, and the helpers below read back what the player would see. TurnEnd
// events are counted from the constructor on, so a test can tell whether an action has used up a
// turn.
class PnlBattleTest : public testing::Test {
 protected:
  PnlBattleTest() {
    mage = screen.AddAlly("InternMage");
    screen.AddAlly("FemaleGuardian");
    wolf = screen.AddEnemy("Wolf");
    screen.ShowParty();
    EventManager::AddListener(BattleEvents::TurnEnd, turnEnded);
  }
  // The event manager is shared by all tests and the listener captures this, so it has to be taken
  // off before the fixture goes.
  ~PnlBattleTest() override { EventManager::RemoveListener(BattleEvents::TurnEnd, turnEnded); }

  // Returns the active direct children of the named container, in order. Inactive cells are left
  // out, so an empty result means that nothing is offered there. The container itself must exist,
  // as the result of the search is used unchecked.
  std::vector<Node*> Shown(const char* name) {
    std::vector<Node*> shown;
    for (Node* child : screen.panel->GetNode().FindDescendant(name)->Children())
      if (child->Active()) shown.push_back(child);
    return shown;
  }
  // Reads a text from each shown skill cell. The order of the cells is kept, so comparing with a
  // list also tests the order of the skills.
  std::vector<std::string> Skills() {
    std::vector<std::string> names;
    for (const Node* cell : Shown("InstructionController")) names.push_back(cell->GetBelow<Text>()->GetText());
    return names;
  }
  // Looks among active guide targets only, so an indicator that is hidden gives null just like one
  // that was never made. Keys of indicators have the form Indicator_Slime.
  Node* Named(const char* guideKey) {
    for (const auto* target : screen.panel->GetNode().GetAllBelow<GuideTarget>(Node::Search::Active))
      if (target->Key() == guideKey) return &target->GetNode();
    return nullptr;
  }
  bool IsShown(const char* name) { return screen.panel->GetNode().FindDescendant(name)->ActiveInTree(); }

  BattleScreen screen;
  TestGame& game = screen.game;
  Ally* mage;
  Enemy* wolf;
  int turnsEnded = 0;
  EventListener turnEnded{[this](const EventParam&) { ++turnsEnded; }};
};

TEST_F(PnlBattleTest, SkillAndTargetArePickedByTouch) {
  Enemy* slime = screen.AddEnemy("Slime");
  mage->TakeTurn();
  EXPECT_EQ(Skills(), (std::vector<std::string>{"火球术", "寒风", "元素咏唱"}));
  game.Frame();  // the list is laid out

  game.Press(Shown("InstructionController")[0]);
  EXPECT_TRUE(Skills().empty());
  // One for the wolf of the fixture and one for the slime added above.
  ASSERT_EQ(Shown("IndicatorController").size(), 2u);

  game.Press("BtnCancel");  // another one, then
  EXPECT_TRUE(Shown("IndicatorController").empty());
  EXPECT_EQ(Skills().size(), 3u);
  // Calling off has brought the list back, so it needs a frame again before a cell can be pressed.
  game.Frame();

  game.Press(Shown("InstructionController")[0]);
  game.Press(Named("Indicator_Slime"));
  EXPECT_TRUE(Shown("IndicatorController").empty());
  EXPECT_FALSE(IsShown("BtnCancel"));
  EXPECT_FALSE(IsShown("Node_ActionButtons"));
  // The turn ends some time after the choice, so the health is compared only after the event has
  // come.
  EXPECT_TRUE(game.WaitFor([&] { return turnsEnded == 1; }));
  EXPECT_LT(slime->BattleAttributes().Hp(), slime->BattleAttributes().MaxHp());
  EXPECT_EQ(wolf->BattleAttributes().Hp(), wolf->BattleAttributes().MaxHp());
}

// Where two drawings overlap, the nearer one is meant. A mark always means its own enemy.
TEST_F(PnlBattleTest, AllOfAnEnemysDrawingCanBeTapped) {
  Enemy* bear = screen.AddEnemy("Bear");
  // The bear stands 0.6 to the right of the wolf and 1 higher, so that the two drawings overlap
  // and the wolf is the nearer one.
  bear->GetNode().Parent()->SetLocalPosition(wolf->GetNode().Parent()->LocalPosition() + Vec2{0.6f, 1});
  const Rect near = wolf->GetSpriteRenderer()->Bounds(), far = bear->GetSpriteRenderer()->Bounds();
  const Vec2 bearsMark = Screen::FromWorld(bear->GetEffectRenderContext().Position);
  // Heights are measured from the lower edge of a drawing: for one that starts at y = 1 and is 2
  // high, 0.15 means y = 1.3 and 0.85 means y = 2.7. The taps go low on the wolf, high on the
  // bear, on the bear's mark, and just outside the bear's upper right corner, where nobody may be
  // picked.
  const struct {
    Vec2 at;
    Character* picked;
  } taps[] = {
      {Screen::FromWorld({near.Center().x, near.y + 0.15f * near.height}), wolf},
      {Screen::FromWorld({far.Center().x, far.y + 0.85f * far.height}), bear},
      {bearsMark, bear},
      {Screen::FromWorld({far.Right() + 0.3f, far.Top() + 0.3f}), nullptr},
  };
  for (const auto& [at, expected] : taps) {
    // Starts as null for every tap, so a tap that hits nobody cannot pass with the result of the
    // one before.
    Character* picked = nullptr;
    screen.panel->GetNode().GetBelow<IndicatorController>()->ShowIndicators(
        {wolf, bear}, [&](Character* character) { picked = character; });
    game.Frame();
    if (expected == wolf) game.Picture("PickByBody");
    game.Tap(at);
    game.Run(0.1);
    EXPECT_EQ(picked, expected) << at.x << ", " << at.y;
  }
}

TEST_F(PnlBattleTest, LongPressTellsWhatASkillDoesAndChoosesNothing) {
  mage->TakeTurn();
  game.Frame();
  // Held for 0.7 s on the second skill. The tip opens, and the three skills still listed
  // afterwards show that letting go did not count as a press.
  game.Hold(Shown("InstructionController")[1], 0.7);
  EXPECT_TRUE(game.Find("TipSkill"));
  EXPECT_EQ(Skills().size(), 3u);
  screen.panel->ShowInstructions({"Fireball", "FrostWind"});  // a shorter list leaves nothing of the longer one
  EXPECT_EQ(Skills(), (std::vector<std::string>{"火球术", "寒风"}));
}

// A swap is made at once. Only a choice of targets can be called off.
TEST_F(PnlBattleTest, TheButtonThatEndsSwappingUndoesNothing) {
  mage->TakeTurn();
  game.Frame();
  // Swapping and choosing a target share BtnCancel. Its label reads "done" here and must read
  // "cancel" once a skill waits for its target, so neither use may leave its label to the other.
  game.Press("BtnSwap");
  EXPECT_EQ(game.TextOf("BtnCancel"), "完成");
  game.Press("BtnCancel");
  screen.AddEnemy("Slime");
  game.Frame();
  game.Press(Shown("InstructionController")[0]);
  EXPECT_EQ(game.TextOf("BtnCancel"), "取消");
}

// A second tap would use up the turn.
TEST_F(PnlBattleTest, NothingComesUpUnderTheButtonThatCallsOff) {
  screen.AddEnemy("Slime");
  mage->TakeTurn();
  // An empty string stands for a press on the first skill, the other two name the button to press.
  // Each round ends with the turn still open, which lets the next one start from the same list of
  // skills.
  for (const char* action : {"", "BtnCatch", "BtnSwap"}) {  // a skill first
    SCOPED_TRACE(action);
    game.Frame();
    game.Press(*action ? game.Find(action) : Shown("InstructionController")[0]);
    game.Frame();
    const auto layerOf = [this](const char* name) { return game.Find(name)->GetAbove<Canvas>()->Layer(); };
    EXPECT_GE(layerOf("BtnCancel"), layerOf("BuffIcons")) << "an enemy's buffs cover it";
    // Taken before the press, since the button may be gone afterwards. What comes up next must not
    // contain this point, or the second of two quick taps would land on it.
    const Vec2 cancel = Screen::Bounds(*game.Find("BtnCancel")).Center();
    game.Press("BtnCancel");
    game.Frame();
    EXPECT_EQ(Skills().size(), 3u);
    for (const char* other : {"InstructionController", "Node_ActionButtons", "CellContainer"})
      EXPECT_FALSE(Screen::Bounds(*game.Find(other)).Contains(cancel)) << other;
  }
  EXPECT_EQ(turnsEnded, 0);
}

// Or the battle would never go on.
TEST_F(PnlBattleTest, ATurnWithoutAnyUsableSkillCanBeSkipped) {
  // With no skills the list stays empty, and BtnSkip is the way left to end the turn. It does so
  // within the press, without any waiting.
  mage->Data()->OverrideSkills({});
  mage->TakeTurn();
  EXPECT_TRUE(Skills().empty());
  game.Frame();
  game.Press("BtnSkip");
  EXPECT_EQ(turnsEnded, 1);
}

TEST_F(PnlBattleTest, SeveralEnemiesLetThePlayerPickWhomToCatch) {
  screen.AddEnemy("Slime");
  mage->TakeTurn();
  game.Frame();
  game.Press("BtnCatch");
  ASSERT_EQ(Shown("IndicatorController").size(), 2u);
  EXPECT_EQ(game.TextOf("BtnCancel"), "取消");
  int picks = 0;
  const EventListener picked{[&](const EventParam&) { ++picks; }};
  // The listener refers to local variables, so it is registered around this one press and removed
  // before they go out of scope.
  EventManager::AddListener(BattleEvents::SelectTarget, picked);
  game.Press(Named("Indicator_Slime"));
  EventManager::RemoveListener(BattleEvents::SelectTarget, picked);
  EXPECT_EQ(picks, 0) << "a catch is no skill's target";
  EXPECT_FALSE(IsShown("BtnCancel"));
}

TEST_F(PnlBattleTest, NothingLiesOverTheRateOfACatchNorItOverTheParty) {
  // Counts the active children of an overlay, so hidden bars and icons do not count.
  const auto shown = [&](const char* overlay) {
    return std::ranges::count_if(game.Find(overlay)->Children(), [](const Node* child) { return child->Active(); });
  };
  // The wolf gets a health bar and a buff first, so that each overlay has something to hide. The
  // seal must hide both, and a failed capture must bring back exactly one of each.
  UIManager::ShowEnemyHpBar(wolf);
  wolf->GetBuffController().AddBuff(BuffId::AddAttack, wolf, wolf, 2, "30%");
  wolf->PlayCaptureSeal();
  screen.panel->ShowCatchRune({0, -3}, 50);
  game.Run(0.3);
  EXPECT_EQ(shown("BuffIcons") + shown("EnemyHpBars"), 0);
  constexpr float kBrassLine = 94;  // below the upper edge of the party's tray
  const Node* rate = game.Find("TxtCatchRate");
  // Heights grow upwards here. The centre less half the font size gives the lower edge of the
  // text: centre 500 and size 60 give 470, which must not lie more than 94 below the tray's top.
  EXPECT_GE(Screen::Bounds(*rate).Center().y - rate->Get<Text>()->Style().size / 2,
            Screen::Bounds(*game.Find("ImgTray")).Top() - kBrassLine);
  wolf->PlayCaptureFailed();
  EXPECT_EQ(shown("BuffIcons"), 1);
  EXPECT_EQ(shown("EnemyHpBars"), 1);
}

TEST_F(PnlBattleTest, AutomaticBattleIsEarnedFirst) {
  // The setting is switched on although its guide is not completed. Switching the panel off and on
  // makes it look at this again, and it must then clear the setting as well as hide the button.
  DataManager::GetPlayerData().completedGuides.Remove("AutoBattle");
  BattleSettings::SetAutoBattle(true);
  screen.panel->SetActive(false);
  screen.panel->SetActive(true);
  EXPECT_FALSE(BattleSettings::IsAutoBattle());
  EXPECT_FALSE(IsShown("BtnAuto"));
  // Called directly, because a hidden button cannot be pressed. The handler has to refuse by
  // itself.
  screen.panel->OnBtnAutoClick();
  EXPECT_FALSE(BattleSettings::IsAutoBattle());
}

TEST_F(PnlBattleTest, SavingSpInAutomaticBattleIsABoxToTick) {
  BattleSettings::SetAutoBattle(true);
  // The setting was changed behind the panel's back, so the panel is told to show it.
  screen.panel->RefreshAutoMark();
  EXPECT_EQ(game.TextOf("BtnNoSp"), "不自动放SP");
  EXPECT_TRUE(game.Find("BtnNoSp/ImgBox"));
  game.Picture("BattleNoSpOff");
  game.Press("BtnNoSp");
  EXPECT_EQ(game.TextOf("BtnNoSp"), "√不自动放SP");
  // The empty box is a picture of its own. Once ticked, the mark is part of the text and the
  // picture has to go, or both would be seen.
  EXPECT_FALSE(game.Find("BtnNoSp/ImgBox"));
  game.Picture("BattleNoSpOn");
}

TEST_F(PnlBattleTest, RoundsAreCounted) {
  EventManager::FireEvent(BattleEvents::RoundStart, 3);
  EXPECT_EQ(game.TextOf("TxtRound"), "第 3 回合");
  // The parameter is expected to be an int. A string is not converted, even if it holds a number,
  // and the label falls back to 0.
  EventManager::FireEvent(BattleEvents::RoundStart, std::string("4"));
  EXPECT_EQ(game.TextOf("TxtRound"), "第 0 回合");
}

// Goes through the real scenes instead of the fixture: a team, a boss encounter and the switch to
// the battle. Skill cells on the screen tell that an ally's turn has come, so BtnQuit can be
// pressed.
TEST(GiveUpQuestion, ClosesWithItsBattle) {
  TestGame game;
  ASSERT_TRUE(game.WaitForScene("Title"));
  PlayerData& player = DataManager::GetPlayerData();
  player.MarkLevelCleared("5");
  DataManager::GetExploreData().InitTeam({player.AddServant("HeavyKnight", 5)->UID()});
  ASSERT_TRUE(StepOntoEnemies({{"Mouse", 5, 0}}, ExploreTileType::Boss));
  GameManager::SwitchScene("Battle");
  ASSERT_TRUE(game.Arrive("Battle"));
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("CelInstruction"); }));
  game.Run(0.5);
  game.Press("BtnQuit");
  EXPECT_TRUE(game.SpriteOf("RecCommon/Dialog/BtnYes").ends_with("Btn_Danger.png"));
  // The battle ends while the question is still open. The dialog must be gone one frame later, or
  // the player could answer about a battle that is over.
  BattleScene::Current()->ForceBattleEnd(true);  // as automatic battle does meanwhile
  game.Frame();
  EXPECT_FALSE(game.Find("RecCommon"));
}

}  // namespace
}  // namespace sixfold
