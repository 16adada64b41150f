/*
 * Drives the shell's dialogs and toasts through a running test game and checks what the player
 * sees, hears and gets back. Each test opens a dialog or toast, lets frames pass, finds nodes by
 * name, presses buttons and compares the answers gathered in a string. The fixture wires a sound
 * recorder into the game, so that clicks can be counted as well. The later tests tie dialogs to a
 * panel, and check where a toast stands beside the panels that are open.
 */
#include <gtest/gtest.h>

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"
#include "shell/screens/RecInput.h"
#include "shell/ui/GuideTarget.h"
#include "support/Brightness.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class DialogsTest : public testing::Test {
 protected:
  // Makes a callback that appends its word and "; " to answers. If RecCommon can still be fetched
  // when the callback runs, " too early" is added, so a plain "yes; " proves both a single call
  // and a dialog that was gone before it.
  std::function<void()> Note(std::string what) {
    return [this, what] { answers += what + (UIManager::FetchPanel<RecCommon>() ? " too early; " : "; "); };
  }
  bool Open() { return game.Find("RecCommon") || game.Find("RecInput"); }
  HeardSounds heard;
  StandIn<SoundOutput> device{heard};
  TestGame game{TestGame::Start::Empty};
  std::string answers;
};

TEST_F(DialogsTest, ClosesAndThenAnswersOnce) {
  RecCommon::Confirm("要出发吗？", Note("yes"), Note("no"));
  game.Frame();
  game.Picture("Confirm");
  EXPECT_EQ(game.TextOf("TxtMessage"), "要出发吗？");
  EXPECT_EQ(game.TextOf("BtnYes"), "确 定");
  EXPECT_EQ(game.TextOf("BtnNo"), "取 消");
  EXPECT_FALSE(game.Find("ToggleRoot"));
  EXPECT_EQ(game.Find("BtnYes")->Get<GuideTarget>()->Key(), "BtnConfirmYes");
  // The button is looked up once, because both clicks must reach the same one before a frame has
  // passed. The first answers at once, and the second must add nothing.
  Button* yes = game.Find("BtnYes")->Get<Button>();
  yes->Click();
  yes->Click();  // in the same frame
  EXPECT_EQ(answers, "yes; ");
  game.Frame();
  EXPECT_FALSE(Open());

  // Drops the sounds made so far, so that the next Take holds those of the second dialog alone.
  heard.Take();
  RecCommon::Confirm("要出发吗？", Note("yes"), Note("no"), "走 吧", "再 等");
  EXPECT_EQ(game.TextOf("BtnYes"), "走 吧");
  EXPECT_EQ(game.TextOf("BtnNo"), "再 等");
  game.Press("BtnNo");
  EXPECT_EQ(answers, "yes; no; ");
  EXPECT_EQ(heard.Take(), "Click");
  // Without a callback the button must still close the dialog.
  RecCommon::Confirm("要出发吗？", nullptr);
  game.Press("BtnYes");
  EXPECT_FALSE(Open());
}

TEST_F(DialogsTest, ThePageDoesNotFlashBetweenADialogAndItsReward) {
  Node* page = Node::Create("Page", UIManager::CanvasOf(CanvasEnum::Main));
  page->Stretch();
  // The image fills the canvas behind the dialog. Were the dimming to lapse for even one frame,
  // the page would show at full strength and raise the brightness.
  page->Add<Image>();
  game.GetEngine().SetDrawing(true);
  RecCommon::Confirm("要领取吗？", [] { PnlItemGain::ShowAndWait({LootEntry::Gold(1)}); });
  // Lets the dialog finish appearing, so that the reference is taken from a settled picture.
  game.Run(0.3);
  const double dark = Brightness(game.GetEngine().LastFrame());
  game.Find("BtnYes")->Get<Button>()->Click();
  for (int frame = 0; frame < 20; ++frame) {
    game.Frame();
    // Bounded on one side only: a darker frame is no flash. Each frame is checked, since an
    // average would hide a single bright one.
    EXPECT_LT(Brightness(game.GetEngine().LastFrame()), dark + 20) << "frame " << frame;
  }
  EXPECT_TRUE(game.Find("PnlItemGain"));
}

TEST_F(DialogsTest, ThePageDoesNotBlinkBetweenTwoQuestions) {
  Node* page = Node::Create("Page", UIManager::CanvasOf(CanvasEnum::Main));
  page->Stretch();
  page->Add<Image>();
  game.GetEngine().SetDrawing(true);
  RecCommon::Confirm("要领取吗？", [] { RecCommon::Confirm("真的吗？", nullptr); });
  game.Run(0.3);
  const double dark = Brightness(game.GetEngine().LastFrame());
  game.Find("BtnYes")->Get<Button>()->Click();
  for (int frame = 0; frame < 12; ++frame) {
    game.Frame();
    // Bounded on both sides, unlike the reward's test: one question follows another here, so a
    // darker frame would be a blink too.
    EXPECT_NEAR(Brightness(game.GetEngine().LastFrame()), dark, 10) << "frame " << frame;
  }
  // Proves that the second question did take over, and that the brightness was not steady merely
  // because the first one stayed.
  EXPECT_EQ(game.TextOf("RecCommon"), "真的吗？");
}

TEST_F(DialogsTest, OneButtonStandsInTheMiddle) {
  RecCommon::ConfirmSingle("背包已满。", Note("yes"));
  game.Frame();
  game.Picture("ConfirmSingle");
  EXPECT_FALSE(game.Find("BtnNo"));
  EXPECT_EQ(game.Find("BtnYes")->AnchoredPosition().x, 0);
  game.Press("BtnYes");
  EXPECT_EQ(answers, "yes; ");
}

TEST_F(DialogsTest, TellsWhetherTheBoxIsTicked) {
  // Each press flips the box: none leaves it clear, one ticks it, two clear it again. The answers
  // pile up over the loop to "not ticked not ".
  for (const int ticks : {0, 1, 2}) {
    RecCommon::ConfirmWithToggle(
        "清除本地存档？", "保留序章进度", [&](bool ticked) { answers += ticked ? "ticked " : "not "; }, Note("no"));
    for (int i = 0; i < ticks; ++i) game.Press("ToggleRoot");
    game.Frame();
    game.Picture("ConfirmWithToggle" + std::to_string(ticks));
    EXPECT_EQ(game.Find("ImgCheck") != nullptr, ticks == 1);
    game.Press("BtnYes");
  }
  EXPECT_EQ(answers, "not ticked not ");
  // BtnNo must take the other callback, so "no; " is added and "yes" is not, whatever the box
  // says.
  RecCommon::ConfirmWithToggle("清除本地存档？", "保留序章进度", [&](bool) { answers += "yes"; }, Note("no"));
  game.Press("BtnNo");
  EXPECT_EQ(answers, "not ticked not no; ");
}

TEST_F(DialogsTest, ALongQuestionGetsAHigherDialog) {
  const std::string question = "第一行\n第二行\n第三行\n第四行\n第五行\n第六行\n第七行\n确定吗？";
  // Names the node directly beneath the message: the button in a plain dialog, the box in one with
  // a toggle.
  for (const char* below : {"BtnYes", "ToggleRoot"}) {
    if (below == std::string("BtnYes"))
      RecCommon::Confirm(question, nullptr);
    else
      RecCommon::ConfirmWithToggle(question, "保留序章进度", [](bool) {});
    game.Run(0.5);
    game.Picture(Format("LongQuestion{0}", below));
    const Node& message = *game.Find("TxtMessage");
    EXPECT_GE(message.Size().y, message.Get<Text>()->PreferredHeight());
    // Here y is the lower edge and grows upwards, so the eight lines must end above the node below
    // them and, by the next check, begin under the dialog's top.
    EXPECT_GT(Screen::Bounds(message).y, Screen::Bounds(*game.Find(below)).Top());
    EXPECT_LT(Screen::Bounds(message).Top(), Screen::Bounds(*game.Find("RecCommon/Dialog")).Top());
    game.Press("BtnYes");
  }
}

TEST_F(DialogsTest, AsksForALine) {
  struct Case {
    const char *before, *typed, *button, *answer;  // no button: Enter
    int limit;
  };
  // The cases cover blanks cut from both ends, an unchanged earlier name, seven characters cut to
  // a limit of six, and text of blanks alone, which counts as a cancel even with BtnConfirm.
  for (const Case& c :
       {Case{"", "  阿德 ", "BtnConfirm", "阿德", 64}, Case{"先锋队", "", "BtnConfirm", "先锋队", 6},
        Case{"", "一二三四五六七", "BtnConfirm", "一二三四五六", 6}, Case{"", " 　 ", "BtnConfirm", "none", 6},
        Case{"先锋队", "", "BtnCancel", "none", 6}, Case{"", "先锋队", nullptr, "先锋队", 6}}) {
    // Cleared for each case, so that a callback that never ran cannot pass with the previous
    // answer.
    answers.clear();
    heard.Take();
    RecInput::Show(
        "为编队取名", c.before, [&](const std::string& text) { answers = text; }, [&] { answers = "none"; }, c.limit);
    game.Frame();
    ASSERT_TRUE(InputField::Current()) << "ready to type";
    InputField::Current()->Type(c.typed);
    game.Frame();
    game.Picture(Format("Input{0}{1}", c.limit, c.button ? c.button : "Enter"));
    // The cast makes both arms void, as the conditional operator requires here. Enter must confirm
    // like the button, with the same single click sound.
    c.button ? void(game.Press(c.button)) : InputField::Current()->Key(InputKey::Enter);
    EXPECT_EQ(answers, c.answer);
    EXPECT_EQ(heard.Take(), "Click");
    game.Frame();
    EXPECT_FALSE(Open());
  }
}

TEST_F(DialogsTest, AskGivesTheAnswerAndNoWhenTheDialogIsClosed) {
  // The last case has no button to press and closes the panel directly. The task must then finish
  // with false instead of waiting forever.
  for (const auto& [button, expected] : {std::pair("BtnYes", true), {"BtnNo", false}, {"", false}}) {
    Task<bool> answer = RecCommon::Ask("要出发吗？");
    game.Run(0.5);
    ASSERT_FALSE(answer.Done());
    if (*button)
      game.Press(button);
    else
      UIManager::FetchPanel<RecCommon>()->Close();
    game.Frame();
    ASSERT_TRUE(answer.Done());
    EXPECT_EQ(answer.Result(), expected) << button;
  }
}

TEST_F(DialogsTest, ClosesUnansweredWithItsPanel) {
  UIBase* panel = UIManager::OpenNow("PnlShop");
  // The first three dialogs belong to the shop and must vanish with it, whether already shown or
  // still waiting. Neither the yes nor the no callback may run.
  RecCommon::Confirm({"要出发吗？", panel}, Note("yes"), Note("no"));
  const Task<bool> asked = RecCommon::Ask({"要出发吗？", panel});
  RecInput::Show("为编队取名", "先锋队", [&](const std::string&) { answers += "name"; }, Note("no name"), 6, panel);
  // Bound to no panel, so it has to survive the closing and be the one on screen afterwards.
  RecCommon::Confirm("与面板无关", nullptr);
  panel->Close();
  game.Frame();
  EXPECT_EQ(answers, "");
  // A coroutine may be waiting for this answer, so the task ends with false where plain callbacks
  // are simply dropped.
  ASSERT_TRUE(asked.Done());
  EXPECT_FALSE(asked.Result());
  EXPECT_FALSE(game.Find("RecInput"));
  EXPECT_EQ(game.TextOf("TxtMessage"), "与面板无关");
}

TEST_F(DialogsTest, ALongToastWrapsAndAShortOneDoesNot) {
  const auto show = [&](std::string text) {
    UIManager::TellMe(std::move(text));
    game.Frame();
    return Screen::Bounds(*game.Find("Toast"));
  };
  const Rect before = show("扫荡券不足");
  const Rect wrapped =
      show("云端存档删除失败：网络连接失败，请稍后再试。请检查网络设置，稍后在设置界面中重新删除云端存档");
  game.Picture("ToastWrapped");
  EXPECT_LT(wrapped.width, kCanvasSize.x);
  EXPECT_GT(wrapped.height, before.height + 30);
  // Showing the short text again must give the very same rectangle: nothing of the wrapped size
  // may stick.
  EXPECT_EQ(show("扫荡券不足"), before);
}

TEST_F(DialogsTest, AToastGoesWhereThePanelOnTopHasRoom) {
  // No frame runs in this test, so the toast must stand in its place as soon as a panel has opened
  // or closed.
  const auto toastY = [&] { return game.Find("Toast")->AnchoredPosition().y; };
  const auto placeOf = [&](const char* panel) {
    return game.Find(std::string(panel) + "/ToastPlace")->AnchoredPosition().y;
  };
  UIManager::TellMe("金币不足");
  const float usual = toastY();
  UIBase* forge = UIManager::OpenNow("PnlTrinket");
  UIBase* shop = UIManager::OpenNow("PnlShop");
  UIManager::TellMe("金币不足");
  EXPECT_EQ(toastY(), placeOf("PnlShop"));
  shop->Close();
  EXPECT_EQ(toastY(), placeOf("PnlTrinket")) << "it outlasts the panel that it was shown on";
  forge->Close();
  EXPECT_EQ(toastY(), usual);
}

TEST_F(DialogsTest, AToastCoversNothingThatIsReadMeanwhile) {
  for (const auto& [name, part] : {std::pair("PnlDialogue", "LeftRoot"),
                                   {"TipSummonDetail", "Window"},
                                   {"PnlShopChaos", "Goods"},
                                   {"PnlShopChaos", "ConfirmGroup"},
                                   {"PnlShop", "Window"},
                                   {"PnlBounty", "CardContainer"},
                                   {"PnlBounty", "BtnRefresh"},
                                   {"PnlAdventureRank", "Rows"},
                                   {"PnlAdventureRank", "BtnPromote"}}) {
    UIBase* panel = UIManager::OpenNow(name);
    if (Node* window = panel->GetNode().Find("Window")) window->SetSize({1120, 2440});  // as high as it gets
    UIManager::TellMe("每日登录奖励需联网领取，请检查网络");
    game.Frame();
    game.Picture(Format("Toast{0}", name));
    const Rect toast = Screen::Bounds(*game.Find("Toast")),
               words = Screen::Bounds(*panel->GetNode().FindDescendant(part));
    // Compares heights only: the toast must lie wholly above or wholly below the part, even if
    // they would not meet sideways.
    EXPECT_TRUE(toast.y > words.Top() || toast.Top() < words.y) << part;
    panel->Close();
    game.Frame();
  }
}

}  // namespace
}  // namespace sixfold
