// The library, the smithy and the church, entered through their keepers' dialogues.
#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "collection/CodexSystem.h"
#include "collection/KnowledgeSystem.h"
#include "collection/screens/CollectionPanels.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"
#include "shell/ui/VenueBackground.h"
#include "support/Encounter.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

// Starts in the town with level 12 cleared and opens the venues the way a player does, through a
// keeper's dialogue. Panels are then driven by node names or by the text a cell shows. The outcome
// is read from labels, toasts and the player's data, which a test may also set directly
// beforehand.
class CollectionJourney : public testing::Test {
 protected:
  CollectionJourney() {
    game.StartFromTitle();
    game.Arrive("Town");
    Player().highestClearedLevel = 12;
    game.Run(0.6);
  }
  // MarkDirty comes first because a test writes to the player's data without the game noticing.
  // The 1.3 afterwards lets the panel finish opening; a test that wants to see it open calls
  // game.Visit itself.
  void Visit(const char* venue, const char* action, const char* param = "") {
    SaveManager::MarkDirty();  // what the test has set up
    game.Visit(venue, action, param);
    game.Run(1.3);
  }
  void Leave(const std::string& panel) {
    game.Press("BtnClose");
    game.Run(0.1);
    EXPECT_FALSE(game.Find(panel));
  }
  void Press(const std::string& path) {
    game.Press(path);
    game.Run(0.35);
  }

  // The active cell of that class whose name or title reads so.
  Node* Cell(const std::string& cellName, const std::string& text) {
    // Find gives one cell of that name, and its siblings are searched as well. The whole label has
    // to match: with Lv.25 and Lv.5 in the same tomb, a search for a part could take one for the
    // other. It throws instead of returning null, so callers use the result unchecked.
    if (Node* any = game.Find(cellName))
      for (Node* cell : any->Parent()->Children())
        for (const Text* label : cell->GetAllBelow<Text>(Node::Search::Active))
          if (label->GetText() == text) return cell;
    throw std::runtime_error("no " + cellName + " shows " + text);
  }
  void PressCell(const std::string& cellName, const std::string& text) {
    game.Press(Cell(cellName, text));
    game.Run(0.35);
  }
  static bool Shows(const Node* cell, const char* part) {
    const Node* found = cell->FindDescendant(part);
    return found && found->ActiveInTree();
  }
  static std::string TextOf(const Node* cell, const char* part) {
    return Shows(cell, part) ? cell->FindDescendant(part)->Get<Text>()->GetText() : "";
  }
  int Count(const std::string& cellName) {
    const Node* any = game.Find(cellName);
    return any ? int(std::ranges::count_if(any->Parent()->Children(), &Node::Active)) : 0;
  }
  std::string Toast() { return game.TextOf("TxtTellMe"); }
  std::string Question() { return game.TextOf("TxtMessage"); }

  // The caller shares ownership, so a servant can still be asked for its name after a release has
  // taken it from the player.
  std::shared_ptr<Servant> Bury(const char* characterId, int level) {
    const auto servant = Player().AddServant(characterId, level);
    servant->SetDead(true);
    return servant;
  }
  void DragSliderToTheEnd() {
    const auto onScreen = [&](const char* path) { return Screen::FromWorld(game.Find(path)->WorldPosition()); };
    game.Drag(onScreen("Knob"), onScreen("Slider") + Vec2{520, 0});
  }

  TemporaryData data;
  HeardSounds heard;
  StandIn<SoundOutput> device{heard};
  TestGame game;
};

// --- In battle

TEST_F(CollectionJourney, TrinketsAndBlessingsActInARealBattleWhichTheCodexCounts) {
  struct Fought {
    int speed, firstHit, gold;
  };
  ExploreData& explore = DataManager::GetExploreData();
  const auto fight = [&] {
    StepOntoEnemies({{"Bear", 1, 0}});
    GameManager::SwitchScene("Battle");
    game.Run(0.2);
    game.Arrive("Battle");
    game.WaitFor([&] { return game.Find("CelInstruction"); });

    Character* hero = BattleScene::Current()->GetAllies()[0].Get();
    Character* foe = BattleScene::Current()->GetEnemies()[0].Get();
    // Takes away the chance of a critical hit, which would blur the comparison between the two
    // fights.
    hero->BattleAttributes().AddModifier(AttributeKey::Crit, ModifierSource::Buff, -100, 0);
    const int speed = hero->BattleAttributes().Speed(), goldBefore = Player().gold;
    const int hit = foe->TakeDamage({.Attacker = hero, .BaseDamage = 1000, .IgnoreDefense = true}).FinalDamage;
    game.Picture("TrinketInBattle");
    BattleScene::Current()->ForceBattleEnd(true);
    game.WaitFor([&] { return game.Find("PnlWin"); });
    UIManager::FetchPanel<UIBase>("PnlWin")->Close();
    return Fought{speed, hit, Player().gold - goldBefore};
  };
  const std::string first = Player().AddServant("HeavyKnight", 12)->UID();
  const std::string second = Player().AddServant("HeavyKnight", 12)->UID();
  explore.InitTeam({first, second});
  const Fought plain = fight();

  Player().trinketRanks.Set("FirstRoundDamage", 1);  // 28 %
  Player().trinketRanks.Set("GoldBonus", 6);         // 80 %
  Player().EquipTrinket("FirstRoundDamage", first);
  Player().EquipTrinket("GoldBonus", second);
  Player().SetBlessingBattles(BlessingType::Speed, 10);  // 15 %
  const Fought helped = fight();

  // Each bonus is measured against the plain fight: a reward of 100 gold would have to become 180
  // with the 80 %. The tolerance of 1 leaves room for rounding to whole numbers.
  EXPECT_NEAR(helped.speed, plain.speed * 1.15, 1);
  EXPECT_NEAR(helped.firstHit, plain.firstHit * 1.28, 1);
  EXPECT_GT(plain.gold, 0);
  EXPECT_NEAR(helped.gold, plain.gold * 1.8, 1);
  // One battle uses up one of the ten. The codex counts battles and not fighters: two knights in
  // two fights make 2, not 4.
  EXPECT_EQ(Player().GetBlessingBattles(BlessingType::Speed), 9);
  EXPECT_EQ(Player().GetCodexStat("HeavyKnight")->battleCount, 2);
}

// --- The library

TEST_F(CollectionJourney, TheCodexPaysAMilestoneAndLosesItsRedDot) {
  Player().AddCodexBattleCount("InternMage", 5);
  Player().AddCodexBattleCount("FemaleGuardian", 320);
  Player().UpdateCodexMaxRank("FemaleGuardian", 7);
  for (const char* caught : {"Mouse", "Slime", "Bat", "Boar"}) Player().AddCodexCaptureCount(caught, 3);
  Visit("Library", "OpenCodex");
  EXPECT_EQ(game.TextOf("TxtRaceName") + game.TextOf("TxtCount"), "人类已解锁 2/16");
  game.Picture("CodexHumans");

  EXPECT_TRUE(Shows(Cell("CelCodex", "见习法师"), "ImgRedDot"));
  PressCell("CelCodex", "见习法师");
  EXPECT_FALSE(game.Find("BtnLeft") || game.Find("ImgSkillBg"));
  // Five battles reach the first milestone but not the second, so pressing the second pays
  // nothing.
  Press("GoalRow0/Milestones/Milestone1");
  EXPECT_EQ(Player().chaosCrystal, 0);
  Press("GoalRow0/Milestones/Milestone0");
  EXPECT_EQ(Player().chaosCrystal, 10);
  game.Tap({0, 0});
  game.Run(0.5);
  EXPECT_TRUE(game.Find("GoalRow0/Milestones/Milestone0/ImgClaimed"));

  Press("BtnSkillToggle");
  EXPECT_EQ(game.TextOf("BtnSkillToggle"), "显示技能");
  game.Press(game.Find("ImgSkillBg")->Child(0));
  EXPECT_TRUE(game.Find("TipSkill"));
  game.Picture("CodexSkills");
  // Going to the next entry keeps the skills in view but closes the tip, which belonged to a skill
  // of the previous entry.
  Press("BtnRight");
  EXPECT_TRUE(game.Find("ImgSkillBg") && !game.Find("TipSkill"));
  EXPECT_EQ(game.TextOf("GoalRow0/TxtGoalProgress") + " " + game.TextOf("GoalRow1/TxtGoalProgress"), "320/300 6/6");
  game.Run(0.4);
  game.Picture("CodexClaimable");
  Leave("PnlCodexDetail");
  EXPECT_FALSE(Shows(Cell("CelCodex", "见习法师"), "ImgRedDot"));

  Press("BtnNext");
  EXPECT_EQ(game.TextOf("TxtCount"), "已解锁 4/46") << "without the two hidden ones";
  game.Picture("CodexMonsters");
  game.Press(game.Find("CelCodex")->Parent()->Child(2));
  game.Run(0.3);
  EXPECT_EQ(game.TextOf("GoalRow0/TxtGoalName"), "捕获次数");
  game.Picture("CodexLocked");
  Leave("PnlCodexDetail");
  for (int i = 0; i < 2; ++i) Press("BtnNext");
  EXPECT_EQ(game.TextOf("TxtRaceName"), "混沌");
  EXPECT_EQ(Count("CelCodex"), 12);
  game.Picture("CodexChaos");
  Leave("PnlCodex");
}

TEST_F(CollectionJourney, EveryCodexEntryShowsAllItsSkills) {
  for (const CharacterConfig* config : ConfigManager::GetAllCharacterConfigs())
    Player().AddCodexBattleCount(config->characterId, 1);
  Visit("Library", "OpenCodex");
  for (const Race race : {Race::Human, Race::Monster, Race::Chaos}) {
    game.Picture(Format("CodexAll{0}", ToName(race)));
    game.Press(game.Find("CelCodex")->Parent()->Child(0));
    game.Run(0.3);
    // Pressed once for each race: the details open with the skills hidden again, and from then on
    // the choice lasts from entry to entry.
    Press("BtnSkillToggle");
    for (const CharacterConfig* entry : CodexSystem::GetEntries(race)) {
      EXPECT_EQ(game.TextOf("TxtName"), entry->characterName);
      // The assist skill is kept apart from the others and may be empty. An entry with three
      // skills and an assist has to show four labels.
      const size_t skills = entry->SkillIds().size() + (entry->AssistSkillId().empty() ? 0 : 1);
      EXPECT_EQ(game.Find("ImgSkillBg")->GetAllBelow<Text>(Node::Search::Active).size(), skills) << entry->characterId;
      game.Picture("CodexEntry" + entry->characterId);
      if (game.Find("BtnRight")) game.Press("BtnRight");
    }
    Leave("PnlCodexDetail");
    Press("BtnNext");
  }
}

TEST_F(CollectionJourney, EveryPageOfTheLibraryCanBeReadAndFits) {
  Visit("Library", "OpenLibrary");
  game.Picture("Library");
  auto* list = game.Find("ScrollView")->Get<ScrollView>();
  const int entries = list->Content()->ChildCount();
  ASSERT_GE(entries, 12);
  for (int i = 0; i < entries; ++i) {
    // Brings the row into view. 1 is the top of the list and 0 the bottom: with 12 entries row 0
    // gets 1, row 3 gets 1 - 3/11 = 0.73 and row 11 gets 0. The ASSERT above also keeps the
    // divisor from being 0.
    list->SetNormalizedPosition({0, 1 - float(i) / float(entries - 1)});
    Node* row = list->Content()->Child(i);
    EXPECT_TRUE(Shows(row, "ImgRedDot"));
    game.Press(row);
    EXPECT_EQ(game.TextOf("TxtTitle"), TextOf(row, "TxtTitle"));
    EXPECT_FALSE(Shows(row, "ImgRedDot") || game.Find("BtnPrev"));
    EXPECT_EQ(bool(game.Find("TxtPage")), bool(game.Find("BtnNext")));
    // The first page is measured before any press. Afterwards the loop goes on as long as there is
    // a button for a next page, so the last page is measured too.
    for (bool more = true; more; more = game.Find("BtnNext") && game.Press("BtnNext")) {
      game.Run(0.5);
      const Node* content = game.Find("TxtContent");
      EXPECT_LE(content->Get<Text>()->PreferredHeight(), content->Size().y) << TextOf(row, "TxtTitle");
    }
    if (i == 3 || i == 6 || i == 9) game.Picture("Knowledge" + ToText(i));
    Leave("PnlKnowledge");
  }
  EXPECT_FALSE(RedDotSystem::HasUnreadKnowledge());
  Leave("PnlLibrary");
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

TEST_F(CollectionJourney, TheLibraryListsOnlyWhatIsUnlocked) {
  // The titles are the places expected in the list. Neither the order written here nor the order
  // of unlocking gives 123: both would read 321.
  const ConfigOverride configs({{"Assets/Configs/KnowledgeConfigs/Test.json", R"([
      {"knowledgeId": "Town", "title": "3", "category": "Town"}, {"knowledgeId": "B", "title": "2"},
      {"knowledgeId": "A", "title": "1"}, {"knowledgeId": "Locked"}])"}});
  Visit("Library", "OpenLibrary");
  EXPECT_TRUE(game.Find("TxtEmpty") && !game.Find("CelKnowledgeEntry"));
  Leave("PnlLibrary");

  for (const char* id : {"Town", "B", "A"}) KnowledgeSystem::Unlock(id);
  Visit("Library", "OpenLibrary");
  std::string titles;
  for (const Node* row : game.Find("CelKnowledgeEntry")->Parent()->Children()) titles += TextOf(row, "TxtTitle");
  EXPECT_EQ(titles, "123");
  PressCell("CelKnowledgeEntry", "1");
  EXPECT_FALSE(game.Find("PnlKnowledge")) << "it has no pages";
}

// --- The smithy

TEST_F(CollectionJourney, CoresAreExchangedCraftedAndUpgraded) {
  Player().AddBossCore(CoreType::CrimsonEye, 19);
  Player().AddBossCore(CoreType::HardShell, 3);
  Visit("Blacksmith", "OpenTrinket", "Upgrade");
  Press("BtnUpgrade");
  EXPECT_EQ(Toast(), "尚未合成任何饰品");
  game.Picture("TrinketUpgradeEmpty");
  Leave("PnlTrinket");

  Visit("Blacksmith", "OpenTrinket", "Exchange");
  // Each step presses a button and then BtnExchange. Pressing the chosen kind a second time takes
  // the choice back, so the third step is asked to choose again. The fourth trades 2 of 3 hard
  // shells for 1 crimson eye, 19 + 1 = 20; the last finds 1 shell left, too few for another trade.
  const std::pair<const char*, const char*> steps[] = {{"Src/HardShell", "请选择要付出和获得的核心种类"},
                                                       {"Dst/HardShell", "不能兑换相同种类的核心"},
                                                       {"Dst/HardShell", "请选择要付出和获得的核心种类"},
                                                       {"Dst/CrimsonEye", "兑换成功：猩红之眼 x1"},
                                                       {"BtnExchange", "Boss核心不足"}};
  for (const auto& [button, toast] : steps) {
    Press(button);
    Press("BtnExchange");
    EXPECT_EQ(Toast(), toast);
  }
  EXPECT_EQ(game.TextOf("TxtExchangeRule"), "2×坚硬甲壳 → 1×猩红之眼");
  EXPECT_EQ(game.TextOf("TxtCore0") + game.TextOf("TxtCore1"), "x20x1");
  game.Picture("TrinketExchange");
  Leave("PnlTrinket");

  Visit("Blacksmith", "OpenTrinket", "Craft");
  EXPECT_EQ(Count("CelTrinket"), 10);
  PressCell("CelTrinket", "破法之瞳");
  Press("BtnCraft");
  EXPECT_EQ(Toast(), "推进主线后可解锁");
  EXPECT_TRUE(Shows(Cell("CelTrinket", "先锋号角"), "ImgRedDot"));
  PressCell("CelTrinket", "先锋号角");
  EXPECT_FALSE(Shows(Cell("CelTrinket", "先锋号角"), "ImgRedDot"));
  Press("BtnCraft");
  EXPECT_EQ(Toast(), "获得饰品：先锋号角");
  EXPECT_EQ(TextOf(Cell("CelTrinket", "先锋号角"), "TxtCorner"), "已合成");
  game.Picture("TrinketCraft");
  Leave("PnlTrinket");

  // Exactly the crystals and gold that the first rank costs, so the upgrade succeeds with nothing
  // to spare.
  Player().crystal = 50, Player().gold = 1000;
  Player().trinketRanks.Set("SlimeLaurel", 6);
  Player().trinketRanks.Set("SpeedAppendHit", 5);
  Visit("Blacksmith", "OpenTrinket", "Upgrade");
  PressCell("CelTrinket", "史莱姆桂冠");
  EXPECT_TRUE(game.TextOf("TxtEffect").ends_with("已满阶"));
  EXPECT_EQ(game.TextOf("TxtCost") + game.TextOf("TxtUpgradeGate"), "");
  PressCell("CelTrinket", "疾风翎靴");
  EXPECT_EQ(game.TextOf("TxtUpgradeGate"), "需通关第 80 关");
  game.Picture("TrinketUpgradeLocked");
  PressCell("CelTrinket", "先锋号角");
  EXPECT_EQ(game.TextOf("TxtUpgradeGate"), "") << "its first rank has no gate";
  // Declined once first: had that cost anything, the exact sum would not be enough the second
  // time.
  Press("BtnUpgrade");
  Press("BtnNo");
  Press("BtnUpgrade");
  EXPECT_EQ(Question(), "强化将消耗 猩红之眼 ×10、水晶 ×50 与金币 ×1000，确定吗？");
  // Emptied here so that just the sounds of the confirmation are compared. BtnYes is pressed
  // through the game itself, since Press would let 0.35 pass and the flash is short: it has to be
  // there after 0.08 and gone 0.5 later.
  heard.Take();
  game.Press("BtnYes");
  game.Run(0.08);
  EXPECT_EQ(heard.Take(), "Click Blacksmith");
  EXPECT_EQ(Toast(), "先锋号角 强化至 1 阶");
  EXPECT_TRUE(game.Find("ImgUpgradeFlash"));
  game.Picture("TrinketUpgradeFlash");
  game.Run(0.5);
  EXPECT_FALSE(game.Find("ImgUpgradeFlash"));
  EXPECT_EQ(game.TextOf("TxtCost"), "猩红之眼 ×10   水晶 ×100   金币 ×2500");
}

TEST_F(CollectionJourney, EveryTrinketsTextFitsTheWorkshop) {
  for (const TrinketConfig* config : ConfigManager::GetAllTrinketConfigs())
    Player().trinketRanks.Set(config->trinketId, 5);
  Visit("Blacksmith", "OpenTrinket", "Upgrade");
  for (const TrinketConfig* config : ConfigManager::GetAllTrinketConfigs()) {
    PressCell("CelTrinket", config->trinketName);
    const Node* effect = game.Find("TxtEffect");
    EXPECT_LE(effect->Get<Text>()->PreferredHeight(), effect->Size().y) << config->trinketId;
  }
  game.Picture("TrinketsAll");
}

TEST_F(CollectionJourney, ATrinketMovesBetweenWearersAfterAQuestion) {
  const auto& party = DataManager::GetExploreData().GetSlots();
  Press("BtnCharacter");
  EXPECT_FALSE(game.Find("BtnTrinket")) << "before the first trinket";
  Leave("PnlCharacter");
  CollectionPanels::TrinketPick(party[0]->UID());
  game.Frame();
  EXPECT_EQ(game.TextOf("TxtDetail"), "尚未合成任何饰品");
  Leave("PnlTrinketPick");

  for (const char* id : {"GoldBonus", "FirstRoundLuck", "SlimeLaurel", "MarkOnMagicHit"}) Player().UnlockTrinket(id);
  Press("BtnCharacter");
  game.Run(0.5);
  EXPECT_EQ(game.TextOf("TxtTrinketLabel"), "未装备饰品");
  Press("BtnTrinket");
  // The same cell puts the trinket on, takes it off and puts it on again, so in the end the first
  // servant wears it.
  for (const char* toast : {"已装备 招财钱袋", "已卸下 招财钱袋", "已装备 招财钱袋"}) {
    PressCell("CelTrinket", "招财钱袋");
    EXPECT_EQ(Toast(), toast);
  }
  Leave("PnlTrinketPick");
  EXPECT_EQ(game.TextOf("TxtTrinketLabel"), "招财钱袋 0阶");
  game.Picture("TrinketOnCharacter");

  Press("BtnRight");
  game.Run(0.5);
  Press("BtnTrinket");
  PressCell("CelTrinket", "命运骰子");
  EXPECT_EQ(game.TextOf("TxtDetail"), "命运骰子：首次上场时，幸运随机提升15~35点，持续1回合。");
  game.Picture("TrinketPick");
  PressCell("CelTrinket", "见习法师 佩戴中");
  Press("BtnNo");
  EXPECT_EQ(party[0]->TrinketId(), "GoldBonus");
  PressCell("CelTrinket", "招财钱袋");
  Press("BtnYes");
  // A trinket has one wearer and a servant one trinket. The first servant is left with nothing,
  // hence the empty part before the bar, and the dice that the second one wore until now are free
  // again.
  EXPECT_EQ(party[0]->TrinketId() + "|" + party[1]->TrinketId(), "|GoldBonus");
  EXPECT_EQ(TextOf(Cell("CelTrinket", "命运骰子"), "TxtPrice"), "未穿戴");
  Leave("PnlTrinketPick");
  EXPECT_EQ(game.TextOf("TxtTrinketLabel"), "招财钱袋 0阶");
  Press("BtnLeft");
  game.Run(0.5);
  EXPECT_EQ(game.TextOf("TxtTrinketLabel"), "未装备饰品");
}

// --- The church

TEST_F(CollectionJourney, APrayerCostsGoldAndCanBeRenewed) {
  // Enough for two prayers at 300 each: 700 - 300 - 300 = 100, so the third is refused and takes
  // nothing.
  Player().gold = 700;
  Player().SetDevotion(2, 900);
  Player().SetBlessingBattles(BlessingType::Speed, 3);
  Visit("Church", "OpenBlessing");
  PressCell("CelBlessing", "火焰赐福");
  EXPECT_EQ(Question(), "花费 300 金币祈求【火焰赐福】，效果持续 10 场战斗。确定吗？");
  Press("BtnYes");
  EXPECT_EQ(Toast(), "火焰赐福 已生效");
  game.Picture("Blessings");
  PressCell("CelBlessing", "激活中 剩余3场");
  EXPECT_TRUE(Question().starts_with("【迅捷赐福】正在生效中！"));
  Press("BtnYes");
  // A renewal sets the count back to 10; the 3 battles that were left are not added.
  EXPECT_EQ(TextOf(Cell("CelBlessing", "迅捷赐福"), "TxtBadge"), "激活中 剩余10场");
  PressCell("CelBlessing", "勇士赐福");
  Press("BtnYes");
  EXPECT_EQ(Toast(), "金币不足");
  EXPECT_EQ(game.TextOf("TxtGold"), "金币: 100");
  Leave("PnlBlessing");
}

TEST_F(CollectionJourney, DonationsFillThePortraitUntilItBows) {
  Player().gold = 180;
  Visit("Church", "OpenDonate");
  Press("BtnDonate");
  EXPECT_EQ(Toast(), "请先拖动滑条选择捐赠金额");
  DragSliderToTheEnd();
  EXPECT_EQ(Toast() + game.TextOf("TxtAmount"), "金币不足捐赠 180 金币");
  // The portrait stirs when the chosen amount would complete the level, which 180 of 300 does not.
  // The 120 chosen further down do.
  EXPECT_FALSE(Tweens::Moving(game.Find("PortraitRoot")));
  game.Picture("DonatePart");
  heard.Take();
  Press("BtnDonate");
  // The second press falls into the flight of the coins and must not give again: one donation's
  // coins are heard, and the progress ends at 180.
  Press("BtnDonate");
  game.Run(0.6);
  game.Picture("DonateCoins");
  game.Run(2.2);
  EXPECT_EQ(std::ranges::count(Split(heard.Take(), ' '), "Coin"), 24);
  EXPECT_EQ(game.TextOf("TxtProgress") + game.TextOf("TxtAmount"), "180 / 300捐赠 0 金币");

  Player().gold = 5000;
  // Now the limit is what the level still lacks, 300 - 180 = 120, and not the purse.
  DragSliderToTheEnd();
  game.Run(1.1);
  EXPECT_TRUE(Tweens::Moving(game.Find("PortraitRoot")));
  game.Picture("DonateReady");
  Press("BtnDonate");
  game.Run(2.75);
  EXPECT_EQ(Toast(), "虔诚提升至 Lv.1！");
  game.Picture("DonateBow");
  game.Run(1.5);
  EXPECT_TRUE(game.Find("PnlDialogue"));
  game.Picture("DonateThanks");
  for (int taps = 0; taps < 10 && game.Find("PnlDialogue"); ++taps) game.Tap({0, 400}), game.Run(0.5);
  EXPECT_EQ(game.TextOf("TxtProgress") + game.TextOf("TxtAmount"), "0 / 1000捐赠 0 金币");

  DragSliderToTheEnd();
  Press("BtnDonate");
  // Closing the panel early must not lose the gift. Read back from the save, the gold adds up:
  // 5000 - 120 for the first level - 1000 for the second = 3880.
  Leave("PnlDonate");  // while the coins fly
  game.Run(4);
  ASSERT_TRUE(SaveManager::Load());
  EXPECT_EQ(std::pair(Player().devotionLevel, Player().gold), std::pair(2, 3880));

  Player().SetDevotion(10, 0);
  Visit("Church", "OpenDonate");
  EXPECT_EQ(game.TextOf("TxtProgress") + game.TextOf("TxtAmount"), "虔诚已满级捐赠 0 金币");
  EXPECT_FALSE(game.Find("BtnDonate")->Get<Button>()->Interactable());
  game.Picture("DonateFull");
}

TEST_F(CollectionJourney, TheFallenAreRevivedOrReleased) {
  Visit("Church", "OpenTomb");
  EXPECT_TRUE(game.Find("TxtEmpty") && !game.Find("TxtPage") && !game.Find("BtnNext") && !game.Find("CelTomb"));
  game.Picture("TombEmpty");
  Leave("PnlTomb");

  const auto knight = Bury("HeavyKnight", 25);
  const auto dancer = Bury("FireDancer", 3);
  Bury("Seravine", 100);
  Bury("Wolf", 4)->SetStarred(true);
  Bury("Boar", 5)->SetDevoured(0, {});
  for (const char* id : {"Bat", "Bear", "Fairy", "Bush", "RedSnakeQueen", "Bard", "Slime", "Mouse"}) Bury(id, 9);
  Player().SetTombHasNew(true);
  Player().gold = 2600;
  // Not the fixture's Visit, which would wait until the graves have risen and miss the picture.
  game.Visit("Church", "OpenTomb");
  game.Picture("TombRising");
  game.Run(1.3);
  EXPECT_FALSE(Player().TombHasNew());

  PressCell("CelTomb", "Lv.100");
  EXPECT_FALSE(game.Find("BtnRelease")) << "a chaos being";
  Press("BtnRevive");
  EXPECT_EQ(Toast(), "金币不足");
  PressCell("CelTomb", "Lv.25");
  // That is 100 gold a level, which also fits the 300 for level 3 in the next test. The 2600 gold
  // pay for level 25 and leave 100, but did not suffice for level 100.
  EXPECT_EQ(game.TextOf("TxtCost"), "2500");
  game.Run(2);
  game.Picture("Tomb");
  Press("BtnRevive");
  EXPECT_FALSE(knight->Dead());
  EXPECT_EQ(Player().gold, 100);

  // Three outcomes of a release follow: a star refuses it outright, a devoured servant's question
  // warns of the affix that is lost with it, and a plain one goes after a yes and gives crystals
  // back.
  PressCell("CelTomb", "Lv.4");
  Press("BtnRelease");
  EXPECT_EQ(Toast(), "星标随从受保护，请先取消星标再超度");
  PressCell("CelTomb", "Lv.5");
  Press("BtnRelease");
  EXPECT_TRUE(Question().ends_with("角色将永久消失\n其吞噬固化的 1 条魂晶词条将一并消失！"));
  Press("BtnNo");
  PressCell("CelTomb", "Lv.3");
  Press("BtnRelease");
  Press("BtnYes");
  EXPECT_EQ(Toast(), dancer->DisplayName() + " 已超度安息，返还 50 水晶");
  EXPECT_FALSE(Player().GetServantByUID(dancer->UID()));

  Press("BtnNext");
  // Graves that have been vacated are not filled from the next page: of the 13 buried, twelve have
  // their places on the first page, and the last one stays alone on the second.
  EXPECT_EQ(game.TextOf("TxtPage"), "2/2");
  EXPECT_EQ(Count("CelTomb"), 1);
  game.Press("BtnPrev");  // its second grave stays empty
  game.Run(0.5);
  game.Press(game.Find("GridContainer")->Child(1));
  EXPECT_FALSE(game.Find("BtnRevive"));
  game.Picture("TombVacated");
  Leave("PnlTomb");
}

TEST_F(CollectionJourney, TheGravesAreLaidOutAnewAfterABatchRelease) {
  Bury("Mouse", 1);
  Bury("Bard", 2);
  Bury("FireDancer", 3);
  Player().gold = 200;
  Visit("Church", "OpenTomb");
  PressCell("CelTomb", "Lv.2");
  Press("BtnRevive");
  Press("BtnBatchRelease");
  Press("CelBatchRelease");
  Press("ActionRoot/BtnRelease");
  Press("BtnYes");
  Leave("PnlBatchRelease");
  // Of three graves one was revived and one released in the batch panel, so one cell is left after
  // the new layout. Its price, 300 for level 3, shows that the cell leads to the right servant.
  game.Run(0.3);
  EXPECT_EQ(Count("CelTomb"), 1);
  PressCell("CelTomb", "Lv.3");
  EXPECT_EQ(game.TextOf("TxtCost"), "300");
}

TEST_F(CollectionJourney, AWholeRosterThatHasFallenWaitsInTheTomb) {
  // With nobody left alive the town still has to open. The two graves are the whole starting
  // roster.
  for (const auto& servant : Player().servants) servant->SetDead(true);
  GameManager::SwitchScene("Town");
  game.Run(0.2);
  game.Arrive("Town");
  Visit("Church", "OpenTomb");
  EXPECT_EQ(Count("CelTomb"), 2);
}

}  // namespace
}  // namespace sixfold
