// The soul gem panel's details: texts, filters, refusals and timings. Its main paths are in SoulGemJourney.cpp.
#include "soulgem/screens/PnlFuseResult.h"
#include "soulgem/screens/RecDevourChoice.h"
#include "support/GemPanelTest.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Affix = SoulGemAffixType;
using enum ElementType;

// Each test starts from a new game; the base fixture supplies the servants, the gems and the
// presses on the panel.
struct PnlSoulGemTest : GemPanelTest {
  PnlSoulGemTest() { NewGame(); }
  Color ColorOf(const std::string& path) { return game.Find(path)->Get<Graphic>()->GetColor(); }
  // Counts direct children of the panel by name, so the flying dots are found while they exist and
  // nothing nested deeper is counted.
  int CountNamed(std::string_view name) {
    return int(std::ranges::count(Panel()->GetNode().Children(), name, &Node::name));
  }
  // Steps frame by frame at 60 to the second. The limit of 3600 frames turns a panel that never
  // comes to rest into a failed comparison with 60 seconds, not an endless loop.
  double SecondsUntilIdle() {
    int frames = 0;
    for (; Panel()->Performing() && frames < 3600; ++frames) game.Frame();
    return frames / 60.0;
  }
};

// --- The frame and the list

TEST_F(PnlSoulGemTest, TabsFollowTheServantAndTheProgress) {
  std::vector<std::string> modes;
  // The slot asked for lies beyond the last one, so the panel falls back to the sixth, as the
  // label below confirms.
  Open(*mage, 9);
  GuideManager::Heard().Add(Panel(), [&](GuideEventType type, const std::string& name) {
    if (type == GuideEventType::SoulGemModeOpened) modes.push_back(name);
  });
  game.Picture("GemsNone");
  EXPECT_EQ(game.TextOf("TxtSlotInfoLeft"), "6号位  <color=#888888>未镶嵌</color>");
  EXPECT_TRUE(game.Find("TxtEmpty"));
  EXPECT_FALSE(game.Find("BtnTabFuse"));
  heard.Take();
  // This tab is open already, so the press makes no sound and reports no mode; the list of modes
  // ends up with Upgrade alone.
  game.Press("BtnTabEquip");
  EXPECT_EQ(heard.Take(), "");
  game.Press("BtnTabUpgrade");
  game.Picture("GemsNoTarget");
  EXPECT_THAT(modes, ElementsAre("Upgrade"));
  EXPECT_EQ(game.TextOf("TxtTargetLevel"), "选择要强化的魂晶");
  EXPECT_FALSE(game.Find("BtnToolAction"));
  game.Press("PnlSoulGem/BtnClose");

  // This much progress opens the fusion tab for the mage in other tests, so here it is the servant
  // that hides it, not the story.
  Player().highestClearedLevel = 2;
  Open(*Player().AddServant("Mouse", 1));
  EXPECT_EQ(game.TextOf("PnlSoulGem/Ribbon"), "魂晶吞噬");
  for (const char* hidden : {"BtnTabEquip", "BtnTabUpgrade", "BtnTabFuse", "BtnToolAction", "PresetRoot"})
    EXPECT_FALSE(game.Find(hidden)) << hidden;
}

TEST_F(PnlSoulGemTest, TheSelectedSlotShinesAndTellsItsGemAndSets) {
  // Fire gets slots 2, 4 and 5, ice 1 and 3, dark slot 0. That makes sets of three and two, and a
  // single gem that is shown in grey without a bonus.
  for (const auto [slot, element] : {std::pair{0, Dark}, {1, Ice}, {2, Fire}, {3, Ice}, {4, Fire}, {5, Fire}})
    WearGem(*mage, {.slot = slot, .star = 7, .element = element});
  const SoulGemPtr gem = Player().soulGems[2];
  gem->SetLevelState(25, 0, 1);
  // Five sub affixes overflow the left column, which has room for four. The fifth goes to the
  // right, below the main affix.
  for (int value = 1; value <= 5; ++value) gem->AddSub({Affix::HpFlat, value});
  Open(*mage, 2);
  EXPECT_EQ(game.TextOf("TxtSlotInfoLeft"), "火·3号位  7★  Lv.25/35\n副：生命+1\n副：生命+2\n副：生命+3\n副：生命+4");
  EXPECT_EQ(game.TextOf("TxtSlotInfoRight"), "主：韧性+30\n副：生命+5");
  EXPECT_EQ(game.TextOf("TxtSets"),
            "套装：<color=#FF8943>火×3（暴击伤害+20%）</color>  "
            "<color=#83DFFF>冰×2（防御+12%）</color>  <color=#888888>暗×1</color>");
  // The chosen gem's colour changes with time, so it is measured at a fixed moment and with a
  // tolerance; the others rest at exactly 0.45.
  game.Run(0.65);
  EXPECT_NEAR(ColorOf("Slot2/ImgGem").r, 0.8, 0.01);
  EXPECT_FLOAT_EQ(ColorOf("Slot1/ImgGem").r, 0.45f);
  // Node names count slots from 0 while the labels count from 1. Choosing another slot must dim
  // the old gem at once and enlarge the new slot.
  PressSlot(1);
  EXPECT_FLOAT_EQ(ColorOf("Slot2/ImgGem").r, 0.45f);
  EXPECT_EQ(game.Find("Slot1")->Scale().x, 1.15f);
}

TEST_F(PnlSoulGemTest, TheSetsOfThreePairsAreReadable) {
  // Three pairs give three bonuses at once, and the text with all of them still has to fit on one
  // line.
  for (const auto [slot, element] : {std::pair{0, Fire}, {1, Fire}, {2, None}, {3, None}, {4, Electric}, {5, Electric}})
    WearGem(*mage, {.slot = slot, .element = element});
  Open(*mage);
  game.Picture("GemsThreePairs");
  EXPECT_EQ(game.Find("TxtSets")->Get<Text>()->Layout().LineCount(), 1);
}

TEST_F(PnlSoulGemTest, SortingKeepsGroupsAndTiesInOrder) {
  // The order of giving matters: older, low, newer. The first sort lists free gems by it, newest
  // first, while the gem worn here stays on top and the one worn by someone else at the bottom.
  const SoulGemPtr theirs = WearGem(*guard, {.star = 7}), mine = WearGem(*mage);
  const SoulGemPtr older = GiveGem({.star = 5}), low = GiveGem({.star = 2}), newer = GiveGem({.star = 5});
  GiveGem({.slot = 1});
  low->SetLevelState(3, 0, 1);
  Open(*mage);
  EXPECT_THAT(Listed(), ElementsAre(mine, newer, low, older, theirs));
  // The guide points to the first free gem, not to the worn one above it.
  EXPECT_THAT(Guided("GemCellFirst"), ElementsAre(newer));
  EXPECT_EQ(StateOf(theirs), guard->DisplayName());
  game.Press("BtnSort");
  EXPECT_EQ(game.TextOf("BtnSort"), "排序:星级上限");
  EXPECT_THAT(Listed(), ElementsAre(mine, older, newer, low, theirs));
  // Turning the direction moves the 2★ gem ahead of the 5★ ones, but older still precedes newer:
  // ties keep their order, and the worn gems keep their places.
  game.Press("BtnSortDir");
  EXPECT_THAT(Listed(), ElementsAre(mine, low, older, newer, theirs));
  // The direction survives the change of sort. Ascending by level gives 0, 0 and 3, which puts low
  // last.
  game.Press("BtnSort");
  EXPECT_THAT(Listed(), ElementsAre(mine, older, newer, low, theirs));
  game.Press("BtnTabUpgrade");
  game.Press("BtnTarget");
  EXPECT_THAT(Guided("GemCellEquipped"), ElementsAre(mine));
  EXPECT_THAT(Guided("GemCellFirst"), IsEmpty());
}

TEST_F(PnlSoulGemTest, FiltersNarrowTheList) {
  const SoulGemPtr free = GiveGem(), ice = GiveGem({.star = 3, .element = Ice});
  const SoulGemPtr theirs = WearGem(*guard), mine = WearGem(*mage, {.star = 2});
  GiveGem({.slot = 1});
  mine->SetLocked(true);
  Open(*mage);
  game.Press("BtnIce");
  EXPECT_THAT(Listed(), ElementsAre(ice));
  // With ice these make all seven elements, and ticking everything counts as no filter. The seven
  // stars below behave the same, so the button shows no number.
  for (const char* button : {"BtnFire", "BtnWood", "BtnElectric", "BtnLight", "BtnDark", "BtnNone"}) game.Press(button);
  EXPECT_EQ(game.TextOf("BtnAll"), "√全部");

  game.Press("BtnFilter");
  for (int star = 1; star <= 7; ++star) game.Press(Format("Chip{0}", star));
  EXPECT_EQ(game.TextOf("BtnFilter"), "筛选");
  // Stars must match, while locked and unequipped are alternatives to each other. So mine passes
  // as locked and free as unequipped; theirs is neither, and ice has three stars.
  for (const char* chip : {"Chip1", "Chip2", "ChipLocked", "ChipUnequipped"}) game.Press(chip);
  EXPECT_EQ(game.TextOf("BtnFilter"), "筛选·4");
  EXPECT_THAT(Listed(), ElementsAre(mine, free));
  game.Press("ChipConstitution");
  // A tap beside the sheet closes it, which uncovers the list. Once unlocked, mine is worn and not
  // locked, so it no longer passes.
  game.Tap({0, -1200});
  PressLock(mine);
  EXPECT_THAT(Listed(), ElementsAre(free));

  PressSlot(1);  // no gem here has the ticked affix, which loses its chip and filters on
  EXPECT_THAT(Listed(), IsEmpty());
  game.Press("BtnFilter");
  EXPECT_FALSE(game.Find("ChipConstitution"));
  // Without its chip the affix cannot be unticked by hand, so the reset has to clear it too.
  game.Press("BtnFilterReset");
  EXPECT_EQ(Listed().size(), 1u);
}

TEST_F(PnlSoulGemTest, EveryMainAffixGetsAChipThatHoldsItsName) {
  // Every main affix that some slot and element can roll is given once, so that each one has a
  // chip to show.
  for (const ElementType element : kFilterElements)
    for (int slot = 0; slot < 6; ++slot)
      for (const Affix main : SoulGemSystem::GetMainPool(slot, element)) GiveGem({slot, slot + 1, element, main});
  Open(*mage);
  game.Press("BtnTabUpgrade");
  game.Press("BtnFilter");
  const std::vector<Node*> chips = game.Find("MainAffixFilterRoot")->Children();
  EXPECT_EQ(chips.size(), 17u);
  for (Node* chip : chips) {
    game.Press(chip);
    // The name must leave at least 16 units of the chip's width free. Each chip stays ticked, so
    // the 17 and one star add up to the 18 below.
    EXPECT_LT(chip->GetBelow<Text>()->PreferredWidth(), chip->Size().x - 16);
  }
  game.Picture("GemsFilter");
  game.Press("Chip1");
  EXPECT_EQ(game.TextOf("BtnFilter"), "筛选·18");
}

TEST_F(PnlSoulGemTest, ADoubleTapChoosesOneGem) {
  const SoulGemList gems = GiveGems(8, {.star = 2});
  Open(*mage);
  // The point is taken before the first tap. That tap reorders the list, so the second lands on
  // whatever gem has moved there and must not choose it.
  const auto tapTwice = [&](const SoulGemPtr& gem, double pause) {
    const Vec2 at = Screen::Bounds(CellOf(gem)).Center();
    // The second of rest keeps this pair from being taken as a continuation of the one before.
    game.Run(1);
    game.Tap(at), game.Run(pause), game.Tap(at);
    game.Run(1);
  };
  for (const double pause : {0.08, 0.25}) {
    SCOPED_TRACE(pause);
    game.Press("BtnTabEquip");
    for (const size_t i : {4, 7}) {  // the worn one comes first
      tapTwice(gems[i], pause);
      EXPECT_THAT(Player().GetEquippedSoulGems(mage->uid), ElementsAre(gems[i]));
    }
    game.Press("BtnTabUpgrade");
    game.Press("BtnTarget");
    // Choosing the target brings up the list of fodder in the same place. The prompt still
    // standing below shows that the second tap selected none of it.
    tapTwice(gems[5], pause);
    EXPECT_THAT(Listed(), testing::Not(testing::Contains(gems[5])));
    EXPECT_EQ(game.TextOf("TxtExpPreview"), "选择强化的素材（可多选）");
  }
}

// --- Presets

TEST_F(PnlSoulGemTest, APresetReportsWhatIsGone) {
  const SoulGemPtr lost = WearGem(*mage);
  WearGem(*mage, {.slot = 1});
  Open(*mage);
  // Saving locks the gems of the preset, so they cannot be fed or fused away by accident later.
  game.Press("BtnPresetSave");
  EXPECT_EQ(Answer(), "将当前镶嵌配置覆盖保存到 方案1？");
  EXPECT_EQ(Toast(), "已保存到 方案1，魂晶已锁定");
  game.Picture("GemsPresetSaved");
  game.Press("BtnToolAction");
  Answer();
  EXPECT_EQ(Toast(), "已卸下 2 颗魂晶");
  EXPECT_FALSE(game.Find("BtnPresetCopy"));
  game.Press("BtnToolAction");
  EXPECT_EQ(Toast(), "当前没有已镶嵌的魂晶");
  // One of the two saved gems is taken away behind the panel's back. Applying the preset must
  // still put on the other and tell how many it skipped.
  Player().RemoveSoulGemByUID(lost->UID);
  game.Press("BtnPreset0");
  EXPECT_EQ(Toast(), "已应用 方案1：镶嵌 1 处，跳过 1 处（魂晶已不存在）");
}

TEST_F(PnlSoulGemTest, APresetsNameIsShownAsItWasTyped) {
  Open(*mage);
  // Returns what the field held before the change, so that renaming twice to the same name also
  // shows what was stored.
  const auto rename = [&](const std::string& name) {
    game.Press("BtnPresetRename");
    InputField& field = *game.Find("RecInput")->GetBelow<InputField>();
    const std::string before = field.GetText();
    field.SetText(name);
    game.Press("BtnConfirm");
    return before;
  };
  for (const char* name : {"<b>", "<s>甲乙", "</b><", "a<br>b"}) {
    rename(name);
    game.Frame();
    // If a tag were read as markup, fewer characters would be laid out than were typed.
    EXPECT_EQ(game.Find("BtnPreset0")->GetBelow<Text>()->Layout().CharacterCount(), int(CountCharacters(name)));
    EXPECT_EQ(rename(name), name);
  }
}

// --- Feeding

TEST_F(PnlSoulGemTest, FodderIsRefusedWhenLockedOrNeedless) {
  WearGem(*mage);
  const SoulGemPtr big = GiveGem({.star = 7}), small = GiveGem(), locked = GiveGem();
  locked->SetLocked(true);
  Open(*mage);
  game.Press("BtnTabUpgrade");
  PressGem(locked);
  EXPECT_EQ(Toast(), "已锁定，无法作为素材");
  PressGem(small);
  // Locking a selected gem also takes it out of the selection, so the prompt is back. The second
  // press unlocks it again.
  PressLock(small);
  EXPECT_EQ(game.TextOf("TxtExpPreview"), "选择强化的素材（可多选）");
  PressLock(small);
  // The 7★ gem brings 2400, of which the 1★ target can take 1040 up to its cap; 1360 are lost. As
  // the cap is reached already, the small one is refused.
  PressGem(big);
  PressGem(small);
  EXPECT_EQ(Toast(), "魂晶已满级");
  EXPECT_EQ(game.TextOf("TxtExpPreview"), "预计获得 2400 经验（溢出作废 1360）");
  game.Press("BtnFeed");
  EXPECT_EQ(Answer(), "本次强化将溢出作废 1360 点经验，确定继续吗？");
  WaitUntilIdle();
  EXPECT_EQ(game.TextOf("BtnFeed"), "已满级");
}

TEST_F(PnlSoulGemTest, AnUpgradedGemIsNotFedUnasked) {
  WearGem(*mage, {.star = 4});
  const SoulGemPtr fresh = GiveGem(), raised = GiveGem({.star = 3}), best = GiveGem({.star = 7});
  // Only gems with levels of their own are named in the question, so fresh goes unmentioned
  // although it is selected as well.
  raised->SetLevelState(5, 0, 1040);
  best->SetLevelState(35, 0, 64588);
  Open(*mage);
  game.Press("BtnTabUpgrade");
  PressGem(fresh);
  PressGem(raised);
  game.Press("BtnFeed");
  EXPECT_EQ(Answer(false),
            "素材中含已强化过的魂晶：\n火·1号位 3★ 体质 Lv.5\n消耗后，投入的经验只保留一半，确定继续吗？");
  EXPECT_TRUE(Owned(fresh) && Owned(raised));
  // Refusing kept the selection: the next question counts two upgraded gems, raised and best. It
  // also carries the overflow warning, so both concerns are put in one dialog.
  PressGem(best);
  game.Press("BtnFeed");
  game.Run(0.5);
  game.Picture("GemsFeedQuestion");
  EXPECT_THAT(Answer(), testing::AllOf(HasSubstr("7★ 体质 Lv.35 等2颗\n"), HasSubstr("\n本次强化将溢出作废 ")));
  EXPECT_FALSE(Owned(best));
}

TEST_F(PnlSoulGemTest, QuickFodderTakesTheCheapestUntilTheCap) {
  WearGem(*mage);
  // Three 1★ and two 2★ gems are enough to bring a 1★ target to its cap, so the third 2★ is left
  // over.
  const SoulGemList twos = GiveGems(3, {.star = 2}), ones = GiveGems(3);
  // Each of these has its own reason to stay: not needed at three stars, another slot, another
  // element, locked, already upgraded, and beyond the cap.
  const SoulGemList spared = {
      GiveGem({.star = 3}), GiveGem({.slot = 1}), GiveGem({.element = Ice}), GiveGem(), GiveGem(), twos[2]};
  spared[3]->SetLocked(true);
  spared[4]->SetLevelState(1, 0, 150);
  Open(*mage);
  game.Press("BtnTabUpgrade");
  // There is no wood gem, so nothing can be picked. The quick choice keeps to what the filters let
  // through, which also spares the ice gem and the one of the other slot.
  game.Press("BtnWood");
  game.Press("BtnToolAction");
  EXPECT_EQ(Toast(), "没有可选的低星素材");
  game.Press("BtnFire");
  game.Press("TabSlot0");
  game.Press("BtnToolAction");
  EXPECT_EQ(Toast(), "已选中 5 颗素材");
  game.Press("BtnToolAction");
  EXPECT_EQ(Toast(), "魂晶已满级");
  game.Press("BtnFeed");
  Answer();
  EXPECT_TRUE(std::ranges::all_of(spared, Owned));
  // What remains is the spared gems and the target itself.
  EXPECT_EQ(Player().soulGems.size(), spared.size() + 1);
}

TEST_F(PnlSoulGemTest, FodderUsedUnderAnotherTabIsForgotten) {
  Player().highestClearedLevel = 2;
  const SoulGemPtr target = WearGem(*mage, {.star = 7});
  const SoulGemPtr cleaned = GiveGem(), locked = GiveGem({.star = 2}), kept = GiveGem({.star = 3});
  const SoulGemPtr worn = GiveGem({.slot = 1, .star = 4}), late = GiveGem({.star = 5});
  Open(*mage);
  game.Press("BtnTabUpgrade");
  // All five are selected first. Then one is locked, one worn and one destroyed under other tabs,
  // and each must drop out of the selection.
  for (const SoulGemPtr& gem : {cleaned, locked, kept, worn, late}) PressGem(gem);
  game.Press("BtnTabEquip");
  PressLock(locked);
  PressSlot(1);
  PressGem(worn);
  PressSlot(0);
  for (const char* button : {"BtnTabFuse", "BtnFuseCleanup", "ChipStar1", "BtnCleanup", "BtnYes",
                             "PnlGemCleanup/Sheet/BtnClose", "BtnTabUpgrade"})
    game.Press(button);
  // The 3★ and the 5★ gem are left, worth 500 and 1200.
  EXPECT_EQ(game.TextOf("TxtExpPreview"), "预计获得 1700 经验");
  // This removal happens without the panel's doing, so the feed has to look again at what is still
  // owned, and the target gets just the 500.
  Player().RemoveSoulGemByUID(late->UID);
  game.Press("BtnFeed");
  EXPECT_EQ(target->InvestedExp, 500);
}

TEST_F(PnlSoulGemTest, AFeedKeepsItsPaceAndTakesNoInput) {
  const SoulGemPtr target = WearGem(*mage, {.star = 2});
  target->SetLevelState(4, 0, 762);
  GiveGems(14);
  Open(*mage);
  game.Press("BtnTabUpgrade");
  game.Press("BtnToolAction");
  heard.Take();
  game.Press("BtnFeed");
  // The data changes at once and the show follows. Closing the game midway therefore cannot lose
  // the result.
  EXPECT_EQ(target->Level, 9);
  EXPECT_EQ(CountNamed("FlyDot"), 10);
  // These presses click but do nothing: the panel is still there with its target when the show is
  // over.
  game.Press("PnlSoulGem/BtnClose");
  game.Press("BtnTarget");
  EXPECT_EQ(heard.Take(), "Click Click");
  // Ten dots, a pause, six rolls of the bar and one reveal.
  EXPECT_NEAR(SecondsUntilIdle(), 0.6 + 0.5 + 6 * 0.25 + 1.15, 0.15);
  // Six rolls for five levels: from 4 to 9 the bar fills five times and then moves once more to
  // its final place.
  const std::string sounds = heard.Take();
  EXPECT_THAT(sounds, testing::StartsWith("SoulGem"));
  EXPECT_THAT(sounds, testing::EndsWith("Upgrade"));
  EXPECT_EQ(CountNamed("FlyDot"), 0);
  EXPECT_EQ(game.TextOf("TxtTargetLevel"), "Lv.9/10");
}

// --- Devouring

TEST_F(PnlSoulGemTest, GivingUpKeepsTheOldAffix) {
  const auto mouse = Player().AddServant("Mouse", 1);
  // The devoured slot has an affix to begin with, so there is something that giving up can
  // preserve.
  mouse->SetDevoured(0, {0, Affix::Luck, 6, SoulGemRarity::Green, Ice, 1});
  const SoulGemPtr gem = GiveGem(), other = GiveGem(), high = GiveGem({.star = 2});
  gem->SetLevelState(2, 0, 323);
  Open(*mouse);
  EXPECT_EQ(StateOf(high), "阶级不足");
  PressGem(high);
  EXPECT_EQ(Toast(), "阶级不足，当前最高可吞噬1★魂晶");
  PressGem(gem);
  game.Picture("GemsDevourQuestion");
  EXPECT_THAT(Answer(), HasSubstr("\n注意：该魂晶已强化到 Lv.2，吞噬不会返还经验！"));
  // Tapped at its place on the screen while the devouring is running; the lock must not react.
  game.Tap(Screen::Bounds(*CellOf(other).Find("BtnLock")).Center());
  EXPECT_FALSE(other->Locked);
  game.Run(0.5);
  game.Press("BtnGiveUp");
  EXPECT_FALSE(Asked()) << "the cards are still coming in";
  game.Run(1.1);
  EXPECT_EQ(game.TextOf("TxtCurrentAffix"), "当前：<color=#4CFF4C>幸运+6</color>");
  game.Press("BtnGiveUp");
  // Declining the question returns to the cards, so giving up can be asked for again.
  Answer(false);
  game.Press("BtnGiveUp");
  Answer();
  EXPECT_EQ(Toast(), "已放弃，栏位词条保持不变");
  EXPECT_FALSE(Panel()->Performing());
  EXPECT_EQ(mouse->GetDevoured(0)->Type, Affix::Luck);
  // The devoured gem is gone even though the new affix was turned down.
  EXPECT_THAT(Listed(), ElementsAre(high, other));
}

TEST_F(PnlSoulGemTest, ThePanelIsFreeAgainWhenTheChoiceDialogFails) {
  const SoulGemList gems = GiveGems(2);
  Open(*Player().AddServant("Mouse", 1));
  PressGem(gems[0]);
  Answer();
  game.Run(0.5);
  // The dialog vanishes without an answer. The panel must not wait for one and is free by the next
  // frame.
  UIManager::FetchPanel<RecDevourChoice>()->Close();
  game.Frame();
  EXPECT_FALSE(Panel()->Performing());

  PressGem(gems[1]);
  Answer();
  // For the rest of the test the configuration lists no such dialog, so opening it fails with the
  // expected error. The panel must still let itself be closed.
  const ConfigOverride noDialog({{"Assets/Configs/UIConfigs/Test.json", R"({"UIName": "Other"})"}});
  game.ExpectError("RecDevourChoice");
  game.Run(0.5);
  game.Press("PnlSoulGem/BtnClose");
  EXPECT_FALSE(Panel());
}

TEST_F(PnlSoulGemTest, CardsShowTheirRarity) {
  std::vector<int> answers;
  const DevourRollResult roll{3,
                              Electric,
                              7,
                              {{Affix::HpFlat, 210, SoulGemRarity::White},
                               {Affix::ElementElectric, 63.5f, SoulGemRarity::Gold},
                               {Affix::LuckPercent, 46, SoulGemRarity::Red}}};
  RecDevourChoice::Open(roll, "力量+5", [&](int index) { answers.push_back(index); });
  game.Run(0.82);
  game.Picture("GemsCardsArriving");
  EXPECT_NEAR(ColorOf("ImgFlash").a, 0.4, 0.05);
  game.Run(0.35);
  // 1.17 seconds in, the cards do not take a press yet. So nothing is chosen, and confirming gives
  // no answer.
  game.Press("BtnCard0");
  game.Run(0.15);
  game.Press("BtnConfirm");
  EXPECT_THAT(answers, IsEmpty());
  EXPECT_FALSE(game.Find("ImgFlash"));
  EXPECT_EQ(game.TextOf("BtnCard0/TxtRarity"), "");
  EXPECT_FALSE(game.Find("BtnCard0/ImgStarburst"));
  EXPECT_EQ(game.TextOf("BtnCard1/TxtValue"), "+63.5%");
  game.Press("BtnCard1");
  // The second pick replaces the first: card 1 returns to its size and fades, card 2 grows, and
  // the answer holds index 2.
  game.Press("BtnCard2");
  game.Run(0.3);
  game.Picture("GemsCards");
  EXPECT_EQ(game.Find("BtnCard1")->Scale().x, 1);
  EXPECT_EQ(game.Find("BtnCard1")->Get<CanvasGroup>()->Alpha(), 0.55f);
  EXPECT_EQ(game.Find("BtnCard2")->Scale().x, 1.06f);
  game.Press("BtnConfirm");
  EXPECT_THAT(answers, ElementsAre(2));
}

// --- Fusion and cleanup

TEST_F(PnlSoulGemTest, FillingPrefersTheChosenElementAndLowStars) {
  // Progress 45 permits materials of up to three stars, so the 4★ gem is refused and the 3★ ones
  // are not.
  const ClearedUpTo cleared(45);
  const SoulGemPtr high = GiveGem({.star = 4, .element = Ice});
  const SoulGemList ice = GiveGems(3, {.star = 3, .element = Ice}), twos = GiveGems(2, {.star = 2}), ones = GiveGems(3);
  Open(*mage);
  game.Press("BtnTabFuse");
  EXPECT_EQ(StateOf(high), "主线不足");
  PressGem(high);
  EXPECT_EQ(Toast(), "主线进度不足，当前最多用3★魂晶融合");
  game.Press("BtnFuseStart");
  EXPECT_EQ(Toast(), "材料不足6颗，继续挑选或点击“一键填充”");
  // One ice gem sets the preference: filling adds the other two ice gems, then the three 1★ ones.
  // Three of 3★ and three of 1★ average 2★, and the 2★ gems stay in the list.
  PressGem(ice[2]);
  game.Press("BtnFuseFill");
  EXPECT_THAT(Listed(), ElementsAre(twos[1], twos[0], high));
  EXPECT_EQ(game.TextOf("TxtFuseInfo"), "已选 6/6 颗材料\n预计产出：2★ 80%　3★ 20%\n元素：冰50% 火50%");
  PressGem(twos[0]);
  EXPECT_EQ(Toast(), "魂晶盘已满6颗，先移出材料再选择");
  ones[0]->SetLevelState(1, 0, 150);
  game.Press("BtnFuseStart");
  game.Picture("GemsFuseQuestion");
  EXPECT_EQ(Answer(false),
            "确定融合这6颗材料吗？\n注意：其中含已强化过的魂晶，融合不会返还经验！\n火·1号位 1★ 体质 Lv.1"
            "\n注意：材料中含明显高于产出预期星级的魂晶，可能“高打低”浪费！");
  // Taking out the third material moves the rest up: the first 1★ gem arrives in slot 2 and the
  // last slot is empty.
  PressSlot(2);
  EXPECT_EQ(game.TextOf("Slot2/TxtLevel"), "1★");
  EXPECT_EQ(game.TextOf("Slot5/TxtLevel"), "");

  // Leaving the tab drops the chosen materials, so the next fill starts without a preferred
  // element.
  game.Press("BtnTabEquip");
  game.Press("BtnTabFuse");
  game.Press("BtnFuseFill");  // fire is the most frequent now, but one of it has been upgraded
  EXPECT_THAT(Listed(), ElementsAre(ones[0], ice[2], high));
}

TEST_F(PnlSoulGemTest, SixBriskTapsAtOnePlaceChooseSixMaterials) {
  const ClearedUpTo cleared(45);
  const SoulGemList gems = GiveGems(8);
  Open(*mage);
  game.Press("BtnTabFuse");
  const Vec2 first = Screen::Bounds(CellOf(gems.back())).Center();
  // Each choice leaves the list and the next gem moves under the finger. Taps 0.2 seconds apart
  // must all count here, though a similar pause is one double tap when equipping.
  for (int taps = 0; taps < 6; ++taps) game.Tap(first), game.Run(0.2);
  EXPECT_THAT(game.TextOf("TxtFuseInfo"), HasSubstr("已选 6/6"));
}

TEST_F(PnlSoulGemTest, AGemOfTheHighestStarIsNotHeldBackByTheStory) {
  const ClearedUpTo cleared(45);
  const SoulGemPtr best = GiveGem({.star = 7}), high = GiveGem({.star = 6});
  Open(*mage);
  game.Press("BtnTabFuse");
  game.Picture("GemsHighestStar");
  // Progress would also bar a 7★ gem, but clearing more levels would not help it, so the other
  // reason is given.
  EXPECT_EQ(StateOf(best), "最高星级");
  EXPECT_EQ(StateOf(high), "主线不足");
  PressGem(best);
  EXPECT_EQ(Toast(), "7★已是最高星级，无法融合");
}

TEST_F(PnlSoulGemTest, ABatchMixesNoStars) {
  const ClearedUpTo cleared(100);
  // Ten fire gems would be enough for a batch, but five are 1★ and five 4★. The six ice gems of
  // one star are what can be used.
  const SoulGemList low = GiveGems(5), high = GiveGems(5, {.star = 4}), same = GiveGems(6, {.star = 2, .element = Ice});
  Open(*mage);
  game.Press("BtnTabFuse");
  game.Press("BtnFuseBatch");
  EXPECT_EQ(Answer(), "将消耗 6 颗魂晶（冰×6），融合 1 炉。材料将永久销毁，确定吗？");
  EXPECT_TRUE(std::ranges::all_of(low, Owned) && std::ranges::all_of(high, Owned));
}

TEST_F(PnlSoulGemTest, TheLargestBatchStaysWithinReach) {
  const ClearedUpTo cleared(100);
  // The stars and elements cycle with different lengths, 6 and 7, so every combination occurs. The
  // 166 fusions take 996 of the 1100 gems.
  for (int i = 0; i < 1100; ++i) GiveGem({.star = 1 + i % 6, .element = kFilterElements[i % 7]});
  Open(*mage);
  game.Press("BtnTabFuse");
  game.Press("BtnFuseBatch");
  game.Run(0.5);
  game.Picture("GemsBatchQuestion");
  EXPECT_THAT(Answer(), HasSubstr("融合 166 炉"));
  // The number of dots is held at 12 however many gems are used, and so the show stays short.
  EXPECT_EQ(CountNamed("FuseFlyDot"), 12);
  EXPECT_NEAR(SecondsUntilIdle(), 1.76 + 0.4, 0.05);
  game.Run(0.4);
  game.Picture("GemsLargeBatch");
  const Node& cells = *game.Find("RewardList/Content");
  EXPECT_GT(cells.ChildCount(), 80);
  for (int i = 0; i < 6; ++i) game.Drag({0, -600}, {0, 600});
  game.Run(2);
  // Pressing the last cell after scrolling shows that the end of a long list can be reached. Its
  // tip is hidden before confirming.
  game.Press(cells.Children().back());
  EXPECT_TRUE(game.Find("TipLoot"));
  UIManager::HideLootTip();
  game.Press("BtnConfirm");
  EXPECT_FALSE(UIManager::FetchPanel<PnlFuseResult>());
}

TEST_F(PnlSoulGemTest, CleanupTellsWhatItSpares) {
  Player().highestClearedLevel = 2;
  const SoulGemList ones = GiveGems(6);
  const SoulGemPtr otherSlot = GiveGem({.slot = 1}), otherStar = GiveGem({.star = 3});
  GiveGem({.star = 2});
  // The reasons overlap on purpose: ones[0] is worn, upgraded and locked, ones[1] upgraded and
  // locked, ones[2] just locked. Each is counted once, under the first reason in that order.
  for (size_t i = 0; i < 3; ++i) ones[i]->SetLocked(true);
  ones[0]->SetLevelState(1, 0, 150);
  ones[1]->SetLevelState(1, 0, 150);
  SoulGemSystem::Equip(ones[0].get(), mage->uid);
  Open(*mage);
  // The fusion plate is filled before the cleanup, so that some of the gems destroyed are lying on
  // it.
  for (const char* button :
       {"BtnTabFuse", "BtnFuseFill", "BtnFuseCleanup", "ChipStar1", "ChipStar2", "ChipSlot1", "ChipElementFire"})
    game.Press(button);
  game.Run(0.3);
  game.Picture("GemsCleanup");
  EXPECT_EQ(game.TextOf("TxtSummary"),
            "可清理：<color=#FFE564>4</color> 颗　<color=#FFB95A>1★</color>×3 <color=#FFB95A>2★</color>×1\n"
            "已自动排除：装备中×1　强化过×1　已锁定×1");
  game.Press("BtnCleanup");
  EXPECT_EQ(Answer(),
            "即将销毁 4 颗魂晶（<color=#A83A55>1★</color>×3 <color=#A83A55>2★</color>×1）\n"
            "<color=#FF6B6B>销毁后无法找回！</color>确定清理吗？");
  EXPECT_EQ(Toast(), "已清理 4 颗魂晶");
  EXPECT_THAT(Player().soulGems, ElementsAre(ones[0], ones[1], ones[2], otherSlot, otherStar));
  // Destroyed gems leave the plate too, and one of its materials survives.
  EXPECT_THAT(game.TextOf("TxtFuseInfo"), HasSubstr("已选 1/6"));
  game.Press("BtnCleanup");
  EXPECT_EQ(Toast(), "当前筛选条件下没有可清理的魂晶");
}

}  // namespace
}  // namespace sixfold
