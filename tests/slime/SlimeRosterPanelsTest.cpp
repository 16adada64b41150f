// The roster with its skill picker, the enhancements and the clone picker, by real presses.
#include "data/ConfigManager.h"
#include "data/GameColors.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CharacterSkinConfig.h"
#include "data/configs/SkillConfig.h"
#include "engine/assets/Assets.h"
#include "roster/SkinSystem.h"
#include "shell/UIManager.h"
#include "shell/ui/OpenWith.h"
#include "slime/SlimeTest.h"
#include "slime/screens/PnlSlimeCharacter.h"
#include "slime/screens/PnlSlimeEnhance.h"
#include "slime/screens/SlimePanels.h"
#include "support/EditSaved.h"

namespace sixfold {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// The id must have a config, as the result is used unchecked.
std::string SkillName(const std::string& id) { return ConfigManager::FindSkillConfig(id)->skillName; }
// The path must exist below the node and carry a text; nothing is checked here.
std::string TextBelow(Node* node, const char* path) { return node->Find(path)->Get<Text>()->GetText(); }

// Helpers that drive the roster as a player would, and read back what it shows or what was saved.
class SlimeRosterPanel : public SlimeTest {
 protected:
  void OpenRoster() {
    SlimePanels::Roster();
    // Long enough for the entrance to end, since the information appears only after the landscape
    // has arrived.
    game.Run(0.5);
  }
  // Presses and waits for the reaction. Tests that must look at the very moment of the press call
  // game.Press directly.
  void Press(const std::string& path) {
    game.Press(path);
    game.Run(0.4);
  }
  std::string Shown() { return game.TextOf("ImgNamePlate/TxtName"); }
  // Finds a head on the wheel by the name it shows. Hidden cells are passed over, and null means
  // the slime is not on the wheel.
  Node* HeadOf(const std::string& id) {
    for (Node* cell : game.Find("Wheel/Content")->Children())
      if (cell->Active() && TextBelow(cell, "TxtName") == Slimes::NameOf(id)) return cell;
    return nullptr;
  }
  // The names in the picker, in the order of its cells; empty when nothing matches, because the
  // list itself is then absent.
  std::vector<std::string> Listed() {
    std::vector<std::string> names;
    if (Node* list = game.Find("ScrollView/Content"))
      for (Node* cell : list->Children()) names.push_back(TextBelow(cell, "TxtName"));
    return names;
  }
  // The position among the names is the index of the child, so the skill must be listed.
  Node* CellOf(const std::string& skillId) {
    const std::vector<std::string> names = Listed();
    return game.Find("ScrollView/Content")->Child(int(std::ranges::find(names, SkillName(skillId)) - names.begin()));
  }
  void Choose(const std::string& skillId) {
    game.Press(CellOf(skillId));
    game.Run(0.4);
  }
  // Reads the committed slime, not the copy that belongs to a run.
  static std::string Slot(int index) { return Data().GetCommittedSlime("Slime").GetSkillSlot(index); }
};

TEST_F(SlimeRosterPanel, TheWheelRisesAndTheInformationWaitsForTheLandscape) {
  SlimePanels::Roster();
  game.Run(0.15);
  game.Picture("SlimeRosterEntering");
  // Taken in the middle of the entrance, to be compared with the height at its end.
  const float rising = game.Find("Wheel")->AnchoredPosition().y;
  EXPECT_FALSE(game.Find("InfoPanel") || game.Find("BtnRight"));
  game.Run(0.3);
  game.Picture("SlimeRoster");
  EXPECT_GT(game.Find("Wheel")->AnchoredPosition().y, rising);
  EXPECT_EQ(Shown(), "史莱姆");
  // The first slime has nothing to its left, and its plate shows no element.
  EXPECT_FALSE(game.Find("BtnLeft") || game.Find("ImgNamePlate/TxtElement"));
  EXPECT_EQ(game.TextOf("TxtStrength"), Format("力量 {0}", Slimes::GetBaseAptitude("Slime", AttributeKey::Strength)));
}

TEST_F(SlimeRosterPanel, ArrowsTapsAndDragsReachAllSevenSlimes) {
  OpenRoster();
  // Starts at 1 because the roster opens on the first slime.
  for (size_t i = 1; i < Slimes::AllSlimeIds().size(); ++i) {
    const std::string& id = Slimes::AllSlimeIds()[i];
    game.Press("BtnRight");
    // The wait is split so that a picture can be taken while the wheel is turning; 0.1 + 0.3 is
    // the usual 0.4 seconds.
    game.Run(0.1);
    if (i == 1) game.Picture("SlimeRosterTurning");
    game.Run(0.3);
    game.Picture("SlimeRoster" + id);
    EXPECT_EQ(Shown(), Slimes::NameOf(id));
    EXPECT_EQ(game.TextOf("TxtAssistSkill"),
              "援助技能：" + SkillName(ConfigManager::GetCharacterConfig(id).AssistSkillId()));
  }
  EXPECT_FALSE(game.Find("BtnRight"));
  game.Press(HeadOf("LightSlime"));
  game.Run(0.4);
  EXPECT_EQ(Shown(), Slimes::NameOf("LightSlime"));

  const Vec2 middle = Screen::Bounds(*game.Find("Wheel")).Center();
  // A fast drag to the right runs back to the first slime, and after 3 seconds its head must rest
  // within a pixel of the middle.
  game.Drag(middle - Vec2{300, 0}, middle + Vec2{400, 0}, 0.1);
  game.Run(3);
  EXPECT_EQ(Shown(), "史莱姆");
  EXPECT_NEAR(Screen::Bounds(*HeadOf("Slime")).Center().x, middle.x, 1);
}

TEST_F(SlimeRosterPanel, ASkinShowsOnTheDaisAndOnTheWheel) {
  Player().UnlockSkin("Slime", "Skin_Slime_Girl");
  SkinSystem::SetSelected("Slime", "Skin_Slime_Girl");
  OpenRoster();
  game.Picture("SlimeRosterSkin");
  const CharacterSkinConfig* skin = SkinSystem::GetSelected("Slime");
  ASSERT_TRUE(skin);
  EXPECT_EQ(game.Find("ImgPortrait")->Get<Image>()->GetSprite(), Assets::Load<Sprite>(skin->spritePath));
  EXPECT_EQ(HeadOf("Slime")->Find("Head/Shape/ImgHead")->Get<Image>()->GetSprite(),
            Assets::Load<Sprite>(skin->headPath));
}

TEST_F(SlimeRosterPanel, AttributesAndSkillsShowTheirTips) {
  OpenRoster();
  Press("BtnRight");
  Press("ImgStatusBg");
  EXPECT_TRUE(game.Find("TipAttribute"));
  for (const char* skill : {"TxtSpSkill", "TxtAssistSkill", "Slot1/BtnSkill"}) {
    Press(skill);
    EXPECT_TRUE(game.Find("TipSkill")) << skill;
    // Reading about the skill in a filled slot must not open the picker.
    EXPECT_FALSE(game.Find("PickerRoot"));
  }
  game.Picture("SlimeRosterTip");
}

TEST_F(SlimeRosterPanel, AnAltarEditsTheRunAndReportsOnceAfterClosing) {
  // The run's order decides who is shown first, and the fallen member must carry the mark of the
  // dead.
  NewRun({"RedSlime", "Slime"}).TeamStates["Slime"].Hp = 0;
  Data().SetFormation({"Slime"}, {});
  Data().UnlockSkill("MouseBite");
  int closings = 0;
  // Counts 100 if the panel can still be found, so a total of 1 proves both a single call and that
  // it came after the closing.
  SlimePanels::Altar([&] { closings += game.Find("PnlSlimeCharacter") ? 100 : 1; });
  game.Run(0.5);
  game.Picture("SlimeRosterAltar");
  EXPECT_EQ(Shown(), Slimes::NameOf("RedSlime"));
  // The wheel holds the members of the run only.
  EXPECT_FALSE(HeadOf("BlueSlime"));
  for (const char* mark : {"Head/ImgDead", "Head/Checkmark"}) {
    EXPECT_TRUE(HeadOf("Slime")->Find(mark)->Active()) << mark;
    EXPECT_FALSE(HeadOf("RedSlime")->Find(mark)->Active()) << mark;
  }
  Press("Slot3/BtnSkill");
  Choose("MouseBite");
  Press("PnlSlimeCharacter/BtnClose");
  EXPECT_EQ(closings, 1);
  // The change belongs to the run; the committed slime keeps its empty slot.
  EXPECT_EQ(Data().CurrentRun()->TeamStates["RedSlime"].GetSkillSlot(2), "MouseBite");
  EXPECT_EQ(Data().GetCommittedSlime("RedSlime").GetSkillSlot(2), "");
}

TEST_F(SlimeRosterPanel, WithoutMembersItShowsNothingAndStillCloses) {
  // This list leaves no one to show, so neither information nor arrows may be built, but the close
  // button has to work.
  OpenWith<PnlSlimeCharacter>(Slimes::Ids{"", "Slime"}, nullptr, nullptr);
  game.Run(0.5);
  EXPECT_FALSE(game.Find("InfoPanel") || game.Find("BtnLeft") || game.Find("BtnRight"));
  Press("BtnClose");
  EXPECT_FALSE(game.Find("PnlSlimeCharacter"));
}

TEST_F(SlimeRosterPanel, AnEmptySlotIsFilledAtOnceAndAFilledOneAsksFirst) {
  Data().UnlockSkill("MouseBite");
  OpenRoster();
  const std::string own = Slot(0);
  EXPECT_EQ(game.TextOf("Slot3/BtnSkill/TxtSkill"), "（空）");
  Press("Slot3/BtnSkill");
  game.Picture("SlimePicker");
  EXPECT_EQ(game.TextOf("TxtPickerTitle"), "替换目标：技能槽3");
  // While the picker is open the wheel can't be turned to another slime.
  EXPECT_FALSE(game.Find("BtnRight"));
  EXPECT_EQ(TextBelow(CellOf(own), "SlotBadge"), "槽1");
  // The slot is empty, so there is no question, and the arrow's return shows that the picker has
  // closed.
  Choose("MouseBite");
  EXPECT_EQ(game.TextOf("Slot3/BtnSkill/TxtSkill"), "啃咬");
  EXPECT_TRUE(game.Find("BtnRight"));

  Press("Slot3/BtnReplace");
  // The badge marks skills worn in other slots, not the one in the slot being replaced.
  EXPECT_FALSE(CellOf("MouseBite")->Find("SlotBadge")->Active());
  // Choosing the skill already there closes the picker without a question or a change.
  Choose("MouseBite");
  EXPECT_FALSE(game.Find("RecCommon") || game.Find("PickerRoot"));

  Press("Slot3/BtnReplace");
  Choose(own);
  game.Picture("SlimePickerQuestion");
  EXPECT_EQ(game.TextOf("TxtMessage"), Format("技能槽3已装配「啃咬」，确定替换为「{0}」吗？", SkillName(own)));
  // A refusal keeps the skill and leaves the picker open, so the next choice follows directly.
  Press("BtnNo");
  EXPECT_EQ(Slot(2), "MouseBite");
  Choose(own);
  Press("BtnYes");
  EXPECT_EQ(Slot(2), own);
  // Putting a skill into a second slot does not take it from the first.
  EXPECT_EQ(Slot(0), own);

  Press("Slot1/BtnReplace");
  // Emptying a filled slot asks first as well.
  Press("BtnClearSlot");
  EXPECT_EQ(game.TextOf("TxtMessage"), Format("技能槽1已装配「{0}」，确定要清空该槽位吗？", SkillName(own)));
  Press("BtnYes");
  EXPECT_EQ(Slot(0), "");
  EXPECT_FALSE(game.Find("Slot1/BtnReplace"));
}

TEST_F(SlimeRosterPanel, AnAnswerAfterThePanelIsGoneChangesNothing) {
  OpenRoster();
  Press("Slot1/BtnReplace");
  Press("BtnClearSlot");
  // The question outlives the panel that asked it, so its answer must not reach the slime any
  // more.
  UIManager::FetchPanel<PnlSlimeCharacter>()->Close();
  Press("BtnYes");
  EXPECT_NE(Slot(0), "");
}

TEST_F(SlimeRosterPanel, ReadingATipOrScrollingDoesNotEquip) {
  Data().UnlockSkill("MouseBite");
  // Unlocks whatever can be learned from the enemies, which makes the list long enough to scroll.
  for (const std::string& enemy : BuildEnemyPool())
    for (const std::string& skill : Slimes::LearnableSkillsOf(enemy)) Data().UnlockSkill(skill);
  OpenRoster();
  Press("Slot3/BtnSkill");
  game.Picture("SlimePickerFull");
  // A long hold opens the tip, and letting go must not count as a choice.
  game.Hold(CellOf("MouseBite"), 0.7);
  game.Run(0.2);
  game.Picture("SlimePickerTip");
  EXPECT_TRUE(game.Find("TipSkill"));
  EXPECT_EQ(Slot(2), "");

  const Vec2 from = Screen::Bounds(*game.Find("ScrollView/Content")->Child(10)).Center();
  // The drag begins on a cell, so it has to be taken as scrolling and not as a press on that
  // skill.
  game.Drag(from, from + Vec2{0, 600}, 1);
  game.Run(1);
  EXPECT_FALSE(game.Find("TipSkill"));
  EXPECT_EQ(Slot(2), "");
  Press("BtnTypeMagic");  // a new list starts at its top
  Press("BtnTypeAll");
  Choose("MouseBite");
  EXPECT_EQ(Slot(2), "MouseBite");
}

TEST_F(SlimeRosterPanel, FiltersCombineListEachSkillOnceAndAreResetByTheNextOpening) {
  Data().UnlockSkill("MouseBite");
  // An id without a config is still listed, under the id itself.
  Data().UnlockSkill("NoSuchSkill");
  OpenRoster();
  Press("Slot3/BtnSkill");
  const std::vector<std::string> all = Listed();
  ASSERT_EQ(all.size(), Data().UnlockedSkillIds().Size());
  // The skills appear in the order in which they were unlocked.
  EXPECT_EQ(all[0] + all[1], "啃咬NoSuchSkill");

  game.Press("BtnElemFire");
  EXPECT_THAT(Listed(), Not(Contains("啃咬")));
  game.Press("BtnElemNone");
  EXPECT_THAT(Listed(), Contains("啃咬").Times(1));
  // Element and type must both match. The unknown skill counts as one without element and of the
  // type Other.
  game.Press("BtnTypeOther");
  EXPECT_THAT(Listed(), ElementsAre("NoSuchSkill"));
  EXPECT_EQ(game.Find("BtnTypeOther/TxtChip")->Get<Text>()->GetColor(), GameColors::SkillTypeOther);
  // Fire replaces the element chosen before while the type stays, and no skill meets both.
  Press("BtnElemFire");
  game.Picture("SlimePickerNothing");
  EXPECT_EQ(game.TextOf("TxtPickerEmpty"), "没有符合筛选条件的技能，换个条件试试");
  EXPECT_FALSE(game.Find("ScrollView"));

  Press("BtnClosePicker");
  Press("Slot3/BtnSkill");
  EXPECT_EQ(Listed(), all);
  Press("BtnClearSlot");  // the slot is empty already
  EXPECT_FALSE(game.Find("RecCommon") || game.Find("PickerRoot"));

  // An empty vault has its own message, different from the one for filters that match nothing.
  EditSaved(Data(), [](SlimeAdventureSave& save) { save.unlockedSkillIds.clear(); });
  Press("Slot3/BtnSkill");
  EXPECT_EQ(game.TextOf("TxtPickerEmpty"), "技能祭坛还是空的，先去战斗中吸收魔物学会技能吧");
}

TEST_F(SlimeRosterPanel, ThePickerStopsAWheelThatIsStillTurning) {
  OpenRoster();
  const Vec2 middle = Screen::Bounds(*game.Find("Wheel")).Center();
  game.Drag(middle + Vec2{200, 0}, middle - Vec2{200, 0}, 0.1);
  // Pressed while the wheel is still moving, without the wait of Press. Were the wheel to turn on,
  // the picker would end up over another slime than the one it was opened for.
  game.Press("Slot3/BtnSkill");
  const std::string chosen = Shown();
  game.Run(3);
  EXPECT_TRUE(game.Find("PickerRoot"));
  EXPECT_EQ(Shown(), chosen);
}

// --- Enhancements

using SlimeEnhancePanel = SlimeTest;

TEST_F(SlimeEnhancePanel, DescriptionsStateTheCurrentEffect) {
  using enum SlimeEnhanceType;
  // Experience starts at ×2 and gains 0.2 a level, so level 3 gives 2.6 and level 10 gives 4.
  // Chests gain 0.5 percent a level, and the map 5 rows.
  const std::tuple<SlimeEnhanceType, int, const char*> cases[] = {
      {ChestRate, 0, "宝箱格概率+0%"},
      {ChestRate, 3, "宝箱格概率+1.5%"},
      {ExpRate, 0, "经验×2"},
      {ExpRate, 3, "经验×2.6"},
      {ExpRate, 10, "经验×4"},
      {MapSize, 4, "地图行数+20"},
      {PositiveEvent, 10, "负面事件权重-80%\n正面事件相应提升"}};
  for (const auto& [type, level, end] : cases)
    EXPECT_THAT(PnlSlimeEnhance::DescOf(type, level), testing::EndsWith(end));
}

TEST_F(SlimeEnhancePanel, AnUpgradeRefreshesEveryRowAndARefusalSpendsNothing) {
  // Exactly the price of the last experience upgrade, so nothing is left for the chests.
  Data().AddPoints(500);
  Data().SetEnhanceLevel(SlimeEnhanceType::ExpRate, 9);
  Data().SetEnhanceLevel(SlimeEnhanceType::RareAptitude, 3);
  SlimePanels::Enhance();
  game.Run(0.5);
  game.Picture("SlimeEnhance");
  Node* chests = game.Find("RowContainer")->Child(1);
  Node* exp = game.Find("RowContainer")->Child(2);
  const Text* price = chests->Find("BtnUpgrade/TxtCost")->Get<Text>();
  EXPECT_EQ(price->GetText(), "50");
  EXPECT_NE(price->GetColor(), GameColors::Lack);
  // Segments are compared with the first, which is filled: at level 9 index 8 matches it and index
  // 9 does not.
  const auto segment = [&](int index) { return exp->Find("LevelBar")->Child(index)->Get<Image>()->GetColor(); };
  EXPECT_EQ(segment(8), segment(0));
  EXPECT_NE(segment(9), segment(0));

  game.Press(exp->Find("BtnUpgrade"));
  game.Run(0.3);
  game.Picture("SlimeEnhanceMaxed");
  EXPECT_EQ(game.TextOf("TxtTellMe"), "经验加持提升至 Lv.10！");
  EXPECT_EQ(game.TextOf("TxtPoints"), "活动积分0");
  EXPECT_EQ(TextBelow(exp, "BtnUpgrade/TxtUpgrade"), "已满级");
  EXPECT_FALSE(exp->Find("BtnUpgrade/TxtCost")->Active() || exp->Find("BtnUpgrade")->Get<Button>()->Interactable());
  // This row was not pressed, but its 50 points can no longer be paid, so its colour has to change
  // too.
  EXPECT_EQ(price->GetColor(), GameColors::Lack);

  game.Press(chests->Find("BtnUpgrade"));
  EXPECT_EQ(game.TextOf("TxtTellMe"), "活动积分不足，无法升级");
  EXPECT_EQ(Data().GetEnhanceLevel(SlimeEnhanceType::ChestRate), 0);
  game.Press("BtnClose");
  EXPECT_FALSE(game.Find("PnlSlimeEnhance"));
}

// --- The clone picker

using SlimeClonePanel = SlimeTest;

TEST_F(SlimeClonePanel, APickIsReportedBeforeClosingAndADismissalNotAtAll) {
  std::vector<std::string> picks;
  // The dismissal comes first; had it reported anything, the picks at the end would hold more than
  // one id.
  for (const char* button : {"BtnClose", "Member3"}) {
    SlimePanels::ClonePicker([&](const std::string& id) {
      // The panel must still be there when the pick arrives, and be gone right after the press.
      EXPECT_TRUE(game.Find("PnlSlimeClonePicker"));
      picks.push_back(id);
    });
    game.Run(0.3);
    game.Picture("SlimeClonePicker");
    EXPECT_EQ(game.TextOf("Member7/TxtName"), Slimes::NameOf("BlackSlime"));
    game.Press(button);
    EXPECT_FALSE(game.Find("PnlSlimeClonePicker"));
  }
  EXPECT_THAT(picks, ElementsAre("BlueSlime"));
}

}  // namespace
}  // namespace sixfold
