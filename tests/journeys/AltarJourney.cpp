// The altar's four modes, reached through its dialogue and from the character panel.
#include <gtest/gtest.h>

#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/Servant.h"
#include "data/configs/SkillConfig.h"
#include "engine/platform/TemporaryData.h"
#include "explore/ExploreData.h"
#include "roster/RankSystem.h"
#include "roster/screens/PnlFusion.h"
#include "shell/UIManager.h"
#include "shell/ui/VenueBackground.h"
#include "support/HeardSounds.h"
#include "support/Newcomer.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using ServantPtr = std::shared_ptr<Servant>;

// Each test gets a game of its own that stands in the town with ample gold. The helpers drive the
// real interface by node paths and let time run after a press, so that panels and lists have
// settled before the test reads them.
class AltarJourney : public testing::Test {
 protected:
  AltarJourney() {
    game->WaitForScene("Title");
    Player().highestClearedLevel = 1;
    Player().gold = 100000;
    // Fixed states for both random streams make the outcome of fusions and hybrids repeatable.
    Player().rngStates.Set("Fusion", 7);
    Player().rngStates.Set("Fusion:Hybrid", 12345);
    game->JumpToTown();
  }

  // The program dies without a chance to save, and is started again.
  void Restart() {
    // The old game is killed before its successor is made. Servant pointers held by a test date
    // from before the restart, so afterwards servants have to be fetched again by uid.
    KillGame(game);
    game = std::make_unique<TestGame>();
    game->StartFromTitle();
    game->Arrive("Town");
    game->Run(0.7);
  }
  ServantPtr Add(const std::string& id, int rank = 0, int bonus = 0) {
    const ServantPtr servant = Player().AddServant(id, 12);
    servant->SetRank(rank);
    // The bonus goes to each primary aptitude, so the sum grows by a multiple of it. A negative
    // bonus makes a weaker monster than usual.
    for (const AttributeKey key : kPrimaryKeys) servant->SetAptitude(key, servant->GetAptitude(key) + bonus);
    return servant;
  }
  void Visit(const std::string& mode) {
    // A failed assertion leaves only this helper, not the test that called it.
    ASSERT_TRUE(game->Visit("Altar", "OpenFusion", mode));
    game->Run(0.6);
  }
  void Press(const std::string& path) {
    game->Press(path);
    game->Run(0.3);
  }
  // The visible cells, in reading order.
  std::vector<CelFusionServant*> Cells() {
    auto cells = game->Find("ListScrollRect")->GetAllBelow<CelFusionServant>(Node::Search::Active);
    // World y grows upwards, so it is negated to bring the top row first. Within a row, x decides.
    std::ranges::sort(cells, {}, [](const CelFusionServant* cell) {
      return std::pair(-cell->GetNode().WorldPosition().y, cell->GetNode().WorldPosition().x);
    });
    return cells;
  }
  std::vector<ServantPtr> Listed() {
    std::vector<ServantPtr> listed;
    for (const CelFusionServant* cell : Cells()) listed.push_back(Player().GetServantByUID(cell->UID()));
    return listed;
  }
  void Choose(const ServantPtr& servant) {
    // Only active cells are searched, so a monster further down a long list has to be scrolled to
    // first. A missing one is reported without ending the test.
    for (CelFusionServant* cell : Cells())
      if (cell->UID() == servant->uid) return void(game->Press(&cell->GetNode()));
    ADD_FAILURE() << servant->characterId << " is not listed";
  }
  void Pick(const std::string& slot, const ServantPtr& servant) {
    Press(slot);
    Choose(servant);
    game->Frame();
  }
  // The party fights with the main monster, which has to grow there, too.
  void Begin(const std::string& mode, const ServantPtr& main, const ServantPtr& sacrifice) {
    DataManager::GetExploreData().AssignSlot(2, main->uid);
    Visit(mode);
    Pick("MainSlot", main);
    Pick("SacrificeSlot", sacrifice);
  }
  void PressSkill(const std::string& column, int row) {
    // The row is a child index within the column, so 0 is the first skill offered.
    game->Press(game->Find(column)->Child(row));
    game->Frame();
  }
  bool Finish(double seconds = 20) {
    // The execute button's caption turns to this text when a performance is over, which makes it
    // the signal for all four modes. The time limit only bounds the wait.
    return game->WaitFor([&] { return game->TextOf("TxtExecute") == "继 续"; }, seconds);
  }
  bool MayExecute() { return game->Find("BtnExecute")->Get<Button>()->Interactable(); }
  std::string Toast() { return game->TextOf("TxtTellMe"); }
  static int Sum(const ServantPtr& servant) { return FusionSystem::GetAptitudeSum(servant.get()); }
  static std::string SkillName(const std::string& id) { return ConfigManager::FindSkillConfig(id)->skillName; }

  HeardSounds heard;
  StandIn<SoundOutput> device{heard};
  TemporaryData data;
  std::unique_ptr<TestGame> game = std::make_unique<TestGame>();
};

TEST_F(AltarJourney, EachListOffersWhoMayTakePartInItsOrder) {
  // The bonuses set the expected order: they differ among the three wolves, so no tie can blur it.
  // The starred bat and the dead boar are there to test who is left out.
  const ServantPtr wolf = Add("Wolf", 9), twin = Add("Wolf", 9, 1), strongTwin = Add("Wolf", 9, 2);
  const ServantPtr bear = Add("Bear", 9, 20), fairy = Add("Fairy", 9, 10), starred = Add("Bat", 9, 40);
  starred->SetStarred(true);
  Add("Boar")->SetDead(true);
  Visit("Fuse");
  game->Picture("AltarEmpty");
  EXPECT_FALSE(MayExecute());
  Press("SacrificeSlot");
  EXPECT_EQ(Toast(), "请先选择主魔物");
  game->Run(3);
  Press("MainSlot");
  game->Picture("AltarList");
  // Strongest first. The starred bat may be a main monster but appears in none of the sacrifice
  // lists below, and the dead boar is not offered at all.
  EXPECT_EQ(Listed(), (std::vector{starred, bear, fairy, strongTwin, twin, wolf}));
  Choose(wolf);

  // With a wolf as main monster, fusing offers other kinds, the strongest first. Purifying offers
  // its own kind with the weaker twin first, and inheriting reverses the order of fusing.
  const std::pair<const char*, std::vector<ServantPtr>> modes[] = {
      {"BtnFuse", {bear, fairy}}, {"BtnPurify", {twin, strongTwin}}, {"BtnInherit", {fairy, bear}}};
  for (const auto& [title, expected] : modes) {
    Press(title);
    game->Picture(Format("Altar{0}", title));
    // The sacrifice chosen in the previous round must be gone after the change of mode, while the
    // main monster stays and need not be picked again.
    EXPECT_EQ(game->TextOf("SacrificeSlot/ImgPlate"), "点击选择祭品");
    Press("SacrificeSlot");
    EXPECT_EQ(Listed(), expected) << title;
    Choose(expected[0]);
  }
  Press("BtnPurify");
  // There is only one bear, so purifying it has no candidate and the list must say so.
  Pick("MainSlot", bear);
  Press("SacrificeSlot");
  game->Picture("AltarListEmpty");
  EXPECT_EQ(game->TextOf("TxtListTitle"), "没有符合条件的魔物");
  Press("BtnListClose");
  Press("PnlFusion/BtnClose");
  EXPECT_FALSE(game->Find("PnlFusion"));
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

TEST_F(AltarJourney, ALongListScrollsToItsEndAndOpensAgainAtItsTop) {
  // The bonus falls from 60 to 1, so the order of adding is also the order of the list, and the
  // last wolf added stands at its very end.
  for (int i = 0; i < 60; ++i) Add("Wolf", 99, 60 - i);
  Visit("Fuse");
  Press("MainSlot");
  for (int flick = 0; flick < 4; ++flick) game->Drag({0, -700}, {0, 700});
  game->Run(3);
  game->Picture("AltarListEnd");
  Choose(Player().servants.back());
  EXPECT_EQ(game->TextOf("MainSlot/ImgPlate/TxtAptSum"), Format("资质和 {0}", Sum(Player().servants.back())));
  Press("MainSlot");
  // A new game already holds two servants, so index 2 is the first wolf added and the strongest.
  // Seeing it first shows that the list does not reopen where it was left.
  EXPECT_EQ(Listed().front(), Player().servants[2]);
}

TEST_F(AltarJourney, AFusionIsPreviewedPerformedAndRevealed) {
  const ServantPtr wolf = Add("Wolf"), bear = Add("Bear", 2, 30);
  // Less than the wolf has, so luck cannot rise and its row must stay grey before and after the
  // fusion.
  bear->SetAptitude(AttributeKey::Luck, 1);
  // Makes this very fusion yield a hybrid, which is counted at the end.
  Player().SetHybridFusionPityCount(99);
  // Taken before the fusion, because afterwards the wolf has changed and the bear is gone.
  const int before = Sum(wolf), cost = 2 * Sum(bear), luck = wolf->GetAptitude(AttributeKey::Luck);
  Begin("Fuse", wolf, bear);
  game->Picture("FusePreview");
  EXPECT_EQ(game->TextOf("RowLuck"), Format("<color=#9A9A9A>幸运  {0}  (祭品 1)</color>", luck));
  EXPECT_EQ(game->TextOf("TxtCost"), Format("<color=#FFFFFF>花费 {0} 金币</color>", cost));

  game->Press("BtnExecute");
  // Discards the sounds heard so far, so that the later check sees only those from the
  // confirmation onwards.
  heard.Take();
  game->Press("BtnYes");
  const double start = Time::Now();
  // None of these presses may have an effect while the performance runs: the panel stays open and
  // no list appears.
  for (const char* ignored : {"BtnExecute", "PnlFusion/BtnClose", "MainSlot", "SacrificeSlot", "BtnPurify"})
    game->Press(ignored);
  EXPECT_TRUE(game->Find("FuseRoot") && !game->Find("ListRoot"));
  // Five steps of 0.66 s make 3.3 s, so the pictures all fall within the performance, which lasts
  // about 4.85 s.
  for (const char* moment : {"FuseStream", "FuseWhite", "FuseDissolve", "FuseRestored", "FuseRows"}) {
    game->Run(0.66);
    game->Picture(moment);
  }
  ASSERT_TRUE(Finish());
  EXPECT_NEAR(Time::Now() - start, 2.75 + 6 * 0.35, 0.2);
  EXPECT_NE(heard.Take().find("(Charging)"), std::string::npos);
  EXPECT_EQ(Player().gold, 100000 - cost);
  EXPECT_EQ(game->TextOf("TxtFuseResult"), Format("<color=#FFD633>本次合计 +{0}</color>", Sum(wolf) - before));
  EXPECT_EQ(game->TextOf("RowLuck"), Format("<color=#9A9A9A>幸运  {0}  未变化</color>", luck));
  EXPECT_EQ(game->TextOf("SacrificeSlot/ImgPlate"), "已献祭");
  // The wolf started at rank 0 and takes over the rank of the bear, which is 2.
  EXPECT_EQ(game->TextOf("TxtBigLuck"), "阶级+2!!");
  EXPECT_TRUE(Toast().ends_with(" 吸收了祭品的力量，阶级认证至 +2！"));

  game->Run(0.6);
  game->Picture("FuseHybrid");
  ASSERT_TRUE(game->Find("PnlItemGain"));
  // The panel showing the gained hybrid lies over the altar and has to be tapped away before the
  // button below can be used.
  game->Tap({0, -400});
  game->Run(0.5);
  game->Picture("FuseResult");
  // The button now continues instead of executing: it empties the sacrifice slot and keeps the
  // main monster.
  Press("BtnExecute");
  EXPECT_EQ(game->TextOf("SacrificeSlot/ImgPlate"), "点击选择祭品");
  EXPECT_EQ(game->TextOf("MainSlot/ImgPlate"), "Lv.12  " + wolf->DisplayName());
  EXPECT_EQ(Player().CountServantsByCharacter("Hybrid"), 1);
}

TEST_F(AltarJourney, WhoeverStandsInAFormationIsMarkedAndUsedUpOnlyAfterAQuestion) {
  ExploreData& explore = DataManager::GetExploreData();
  const ServantPtr fairy = Add("Fairy", 9), idle = Add("Wolf");
  const struct {
    const char* mode;
    FormationKey team;
    ServantPtr fighter;
    bool batch;
  } cases[] = {{"Fuse", FormationKey::Explore, Add("Bear"), false},
               {"Fuse", FormationKey::ArenaMonster, Add("Bear"), false},
               {"Purify", FormationKey::Explore, Add("Fairy"), false},
               {"Purify", FormationKey::MonsterTrial, Add("Fairy"), true},
               {"Inherit", FormationKey::Explore, Add("Bear"), false}};
  Add("Fairy");  // spare, for the batch
  for (const auto& [mode, team, fighter, batch] : cases) {
    SCOPED_TRACE(Format("{0} in formation {1}", mode, int(team)));
    // Puts the fighter into the formation of this case. The altar has to ask for each of them, not
    // just for the one in use when it is opened.
    explore.SwitchFormation(team);
    explore.AssignSlot(2, fighter->uid);
    explore.EnsureExploreFormation();
    Visit(mode);
    Pick("MainSlot", fairy);
    Press("SacrificeSlot");
    // Each visible cell is compared, so a mark on an idle monster fails as well as a missing one.
    for (const CelFusionServant* cell : Cells())
      EXPECT_EQ(cell->GetNode().FindDescendant("Checkmark")->Active(), explore.IsInAnyFormation(cell->UID()));
    game->Picture("AltarListMarked");
    Choose(fighter);
    game->Frame();
    const std::string loss = fighter->DisplayName() + " Lv.12 正在编队中，\n献祭后将永久消失，留下 花精灵+9 Lv.12";
    std::string warning = loss + "，确定吗？";
    if (mode == std::string("Inherit")) {
      // A missing skill choice is refused before any question is asked. The replaced skill is then
      // announced together with the loss of the fighter, in a single question.
      Press("BtnExecute");
      EXPECT_EQ(Toast(), "请先选择要继承的技能");
      PressSkill("SacrificeSkills", 0);
      // Read before the row is pressed, while it still shows the plain name of the skill.
      const std::string lost = game->Find("MainSkills")->Child(4)->GetBelow<Text>()->GetText();
      PressSkill("MainSkills", 4);
      warning = Format("将永久失去技能【{0}】，确定吗？\n注意：{1}！", lost, loss);
    }
    if (batch) Press("BatchToggleRoot");

    Press("BtnExecute");
    EXPECT_EQ(game->TextOf("TxtMessage"), warning);
    game->Picture(Format("AltarQuestion{0}", mode));
    Press("BtnNo");
    // Declining must leave the fighter both alive and in its formation.
    EXPECT_TRUE(Player().GetServantByUID(fighter->uid) && explore.IsInAnyFormation(fighter->uid));
    Press("BtnExecute");
    Press("BtnYes");
    // Checked before the performance has ended: the sacrifice is used up on confirmation, not at
    // the end of the show.
    EXPECT_FALSE(Player().GetServantByUID(fighter->uid));
    ASSERT_TRUE(Finish());
    game->Run(3);
    Press("PnlFusion/BtnClose");
  }
  // The counterpart to the cases above: the wolf stands in no formation, so it is used up without
  // a question.
  Begin("Fuse", fairy, idle);
  Press("BtnExecute");
  EXPECT_FALSE(game->Find("RecCommon") || Player().GetServantByUID(idle->uid));
}

// Whoever falls leaves every formation, and at the level cap has no experience either.
TEST_F(AltarJourney, ARevivedFighterIsUsedUpOnlyAfterAQuestion) {
  Player().highestClearedLevel = 60;
  const ServantPtr veteran = Add("Wolf"), wolf = Add("Wolf", 9), fresh = Add("Wolf"), fairy = Add("Fairy", 9);
  const ServantPtr young = Add("Wolf");
  // Three untrained wolves at level 8. One experience point is enough to make young count as
  // trained, while fresh and the unnamed one do not.
  for (const ServantPtr& caught : {fresh, young, Add("Wolf")}) caught->level = 8;
  young->exp = 1;
  veteran->level = 60;
  Player().AddCodexBattleCount("Wolf", 1);
  Begin("Fuse", fairy, veteran);
  Press("BtnExecute");
  EXPECT_EQ(game->TextOf("TxtMessage"), "灰狼 Lv.60 不易再得，\n献祭后将永久消失，留下 花精灵+9 Lv.12，确定吗？");
  game->Picture("AltarQuestionVeteran");
  Press("BtnNo");

  Press("BtnPurify");
  Pick("MainSlot", wolf);
  Press("SacrificeSlot");
  // The veteran comes last among the sacrifices, so the untrained are offered first.
  EXPECT_EQ(Listed().back(), veteran);
  Choose(fresh);
  Press("BatchToggleRoot");
  Press("BtnExecute");
  // The batch would use four wolves, but only the veteran and young count as trained, hence 2. The
  // highest of them is named.
  EXPECT_EQ(game->TextOf("TxtMessage"), "灰狼 Lv.60 等 2 只都历练过，\n献祭后将永久消失，留下 灰狼+9 Lv.12，确定吗？");
  game->Picture("AltarQuestionBatch");
  Press("BtnNo");
  // Now both reasons apply at once. The message names the fighter first and then the two trained
  // wolves.
  DataManager::GetExploreData().AssignSlot(5, fresh->uid);
  Press("BtnExecute");
  EXPECT_EQ(game->TextOf("TxtMessage"),
            "灰狼 Lv.8 正在编队中，\n灰狼 Lv.60 等 2 只都历练过，\n献祭后将永久消失，留下 灰狼+9 Lv.12，确定吗？");
  game->Picture("AltarQuestionBatchFighter");
  Press("BtnNo");
  DataManager::GetExploreData().ClearSlot(5);
  // Without the batch only fresh is at stake. It is untrained and out of the formation again, so
  // no question appears and the veteran survives.
  Press("BatchToggleRoot");
  Press("BtnExecute");
  EXPECT_FALSE(game->Find("RecCommon") || Player().GetServantByUID(fresh->uid));
  EXPECT_TRUE(Player().GetServantByUID(veteran->uid));
}

TEST_F(AltarJourney, TheCostLineSaysWhyAFusionCannotRun) {
  const ServantPtr wolf = Add("Wolf", 9, 10), weak = Add("Bat", 0, -3), strong = Add("Bear", 0, 30);
  Player().gold = 0;
  DataManager::GetExploreData().AssignSlot(2, weak->uid);  // no question about what is refused
  // The weak bat has nothing that could raise the wolf. This refusal leaves the button usable, so
  // that pressing it gives the reason as a toast and a sound.
  Begin("Fuse", wolf, weak);
  EXPECT_EQ(game->TextOf("TxtCost"), "<color=#9A9A9A>祭品没有可提升的资质</color>");
  heard.Take();
  Press("BtnExecute");
  EXPECT_EQ(Toast(), "祭品没有可提升的资质");
  EXPECT_EQ(heard.Take(), "Click CraftFail");

  Pick("SacrificeSlot", strong);
  EXPECT_EQ(game->TextOf("TxtCost"), Format("<color=#ff2626>花费 {0} 金币</color>", Sum(strong)));
  // A lack of gold disables the button, unlike the refusal above.
  EXPECT_FALSE(MayExecute());

  Player().gold = 100000;
  // At rank 0 with these aptitudes the bear is due for promotion, which caps it until then. Only a
  // sacrifice of higher rank could still help.
  Pick("MainSlot", strong);
  EXPECT_EQ(Toast(), "主魔物待进阶：可献祭阶级更高的祭品或先前往进阶");
  // Takes away the higher rank but adds plenty of luck, so the sacrifice has something to give and
  // the pending promotion is the only obstacle left.
  wolf->SetRank(0);
  wolf->SetAptitude(AttributeKey::Luck, 500);
  Pick("SacrificeSlot", wolf);
  EXPECT_EQ(game->TextOf("TxtCost"), "<color=#ff2626>请先进阶再融合/提纯</color>");
  EXPECT_FALSE(MayExecute());
}

TEST_F(AltarJourney, APurificationPausesOnAStepOfThree) {
  const ServantPtr wolf = Add("Wolf", 9), twin = Add("Wolf");
  // Rolls the first step of a purification, which is for strength, exactly as the altar will from
  // the same state.
  const auto firstStep = [&](uint32_t seed) {
    Player().rngStates.Set("Fusion", seed);
    CommittedRng rng = Player().GetRng("Fusion");
    return FusionSystem::RollPurifyDelta(FusionSystem::GetShapeFactor(wolf.get(), AttributeKey::Strength), rng);
  };
  // Tries seeds in turn until that first step is +3. The state is then set again, so that the
  // altar starts from the seed found and not from wherever the trial roll left the stream.
  uint32_t seed = 1;
  while (firstStep(seed) != 3) ++seed;
  Player().rngStates.Set("Fusion", seed);
  const int strength = wolf->GetAptitude(AttributeKey::Strength);
  Begin("Purify", wolf, twin);
  game->Picture("PurifyPreview");
  // The five chances add up to 100 percent.
  EXPECT_EQ(game->TextOf("TxtPurifyHint"),
            "资质提升概率：\n<color=#9A9A9A>30% 不变</color>\n<color=#ff2626>15% -1</color>\n"
            "<color=#2AFF49>45% +1</color>\n<color=#FF5CF9>8% +2</color>\n<color=#FFD633>2% +3</color>");
  const std::string secondRow = game->TextOf("RowIntelligence");

  game->Press("BtnExecute");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("TxtBigLuck"); }));
  EXPECT_EQ(game->TextOf("RowStrength"),
            Format("<color=#FFD633><b>力量  {0} → {1}  ↑↑↑</b></color>", strength, strength + 3));
  // The pause is measured from the big luck text: after 0.35 + 0.6 = 0.95 s the second row must
  // still be unchanged, and 0.2 s later it must have moved on.
  game->Run(0.35);
  game->Picture("PurifyBigLuck");
  game->Run(0.6);
  EXPECT_EQ(game->TextOf("RowIntelligence"), secondRow);
  game->Run(0.2);
  EXPECT_NE(game->TextOf("RowIntelligence"), secondRow);
  ASSERT_TRUE(Finish());
  game->Run(0.4);
  game->Picture("PurifyResult");
}

// One reason for a batch to end. A null toast means that none may appear.
struct BatchCase {
  const char* name;
  int rank, spares, gold;
  const char *count, *toast;  // the end of the last toast
};
class AltarJourneyBatch : public AltarJourney, public testing::WithParamInterface<BatchCase> {};

TEST_P(AltarJourneyBatch, EndsForItsReason) {
  const BatchCase& batch = GetParam();
  const ServantPtr wolf = Add("Wolf", batch.rank), chosen = Add("Wolf");
  // The wolves number spares + 2: the main one, the chosen one and the spares. The batch may use
  // all but the main one.
  for (int i = 0; i < batch.spares; ++i) Add("Wolf");
  Player().gold = batch.gold;
  const int before = Sum(wolf);
  Begin("Purify", wolf, chosen);
  Press("BatchToggleRoot");
  game->Picture(Format("BatchReady{0}", batch.name));
  EXPECT_EQ(game->TextOf("TxtBatchCount"), batch.count);
  // Only the first round's price can be shown, as the cost follows the main monster's aptitude and
  // that changes with each round.
  EXPECT_EQ(game->TextOf("TxtCost"), Format("<color=#FFFFFF>首次 {0} 金币，随资质变化</color>", before));
  game->Press("BtnExecute");
  ASSERT_TRUE(Finish(120));
  game->Run(0.4);
  game->Picture(Format("BatchDone{0}", batch.name));

  // Each round uses one wolf, so the rounds follow from those left. In the Capped case 122 wolves
  // less 22 survivors make 100.
  const int rounds = batch.spares + 2 - Player().CountServantsByCharacter("Wolf");
  EXPECT_NE(game->TextOf("TxtPurifyResult").find(Format("共提纯 {0} 次，合计 ", rounds)), std::string::npos);
  EXPECT_TRUE(game->TextOf("TxtPurifyResult").ends_with(Format("{0}</color>", Sum(wolf) - before)));
  EXPECT_FALSE(game->Find("TxtBatchCount") || game->Find("BatchToggleRoot"));
  if (batch.toast)
    EXPECT_TRUE(Toast().ends_with(batch.toast)) << Toast();
  else
    EXPECT_FALSE(game->Find("TxtTellMe"));
}

// Rank 99 keeps a due promotion from ending the other cases early. Only Eligible starts at rank 0,
// so that it can reach the mark for +1. Poor runs out of gold before its 10 sacrifices are used.
INSTANTIATE_TEST_SUITE_P(
    AltarJourney, AltarJourneyBatch,
    testing::Values(BatchCase{"Alone", 99, 0, 100000, "x1", nullptr},
                    BatchCase{"Capped", 99, 120, 100000, "x100", "已达单次上限（100次），剩余祭品未消耗"},
                    BatchCase{"Eligible", 0, 60, 100000, "x61", " 资质已达 +1 认证标准，可前往魔物祭坛进阶！"},
                    BatchCase{"Poor", 99, 9, 300, "x10", "金币不足"}),
    [](const auto& info) { return info.param.name; });

TEST_F(AltarJourney, ASkillIsLearnedIntoAFreePlace) {
  const ServantPtr slime = Add("Slime"), fairy = Add("Fairy");
  // Without skills there is a free place, so nothing has to be replaced and no question is asked.
  slime->SetSkills({});
  // Determined beforehand, because the fairy is used up by the inheritance.
  const std::vector<std::string> learnable = FusionSystem::GetLearnableSkills(slime.get(), fairy.get());
  Begin("Inherit", slime, fairy);
  Press("BtnExecute");
  EXPECT_EQ(Toast(), "请先选择要继承的技能");
  PressSkill("SacrificeSkills", int(learnable.size()) - 1);
  game->Picture("InheritFree");
  EXPECT_EQ(game->TextOf("TxtInheritPreview"), "（空栏位） → " + SkillName(learnable.back()));
  game->Press("BtnExecute");
  ASSERT_TRUE(Finish());
  EXPECT_EQ(slime->skillIds, std::vector{learnable.back()});
  EXPECT_EQ(game->TextOf("TxtInheritPreview"),
            Format("<color=#2AFF49>已学会技能【{0}】</color>", SkillName(learnable.back())));
}

TEST_F(AltarJourney, AFourthSkillIsReplacedAfterAConfirmation) {
  const ServantPtr fairy = Add("Fairy"), bear = Add("Bear");
  // The test depends on full skill places. If the configured skills of the fairy change, it stops
  // here and not at some later text.
  ASSERT_EQ(FusionSystem::CountNormalSkills(fairy.get()), 4);
  const std::string learned = FusionSystem::GetLearnableSkills(fairy.get(), bear.get())[0];
  Begin("Inherit", fairy, bear);
  // The reference is kept through the performance, so the same row can be read again once it shows
  // the new skill.
  const Node& lastRow = *game->Find("MainSkills")->Child(4);
  const std::string lost = lastRow.GetBelow<Text>()->GetText();
  // A skill to be replaced can be chosen only after one to be learned.
  EXPECT_FALSE(lastRow.Get<Button>()->Interactable());
  PressSkill("SacrificeSkills", 0);
  EXPECT_EQ(game->TextOf("TxtInheritPreview"), "<color=#FF5CF9>点击左侧要替换的技能</color>");
  Press("BtnExecute");
  EXPECT_EQ(Toast(), "技能栏已满，请选择要替换的技能");
  game->Run(3);

  PressSkill("MainSkills", 4);
  game->Picture("InheritReplace");
  Press("BtnExecute");
  EXPECT_EQ(game->TextOf("TxtMessage"), Format("将永久失去技能【{0}】，确定吗？", lost));
  Press("BtnNo");
  // Declining costs nothing: the bear is still there and the choices stand, so the next press asks
  // again.
  EXPECT_TRUE(Player().GetServantByUID(bear->uid));
  Press("BtnExecute");
  Press("BtnYes");
  ASSERT_TRUE(Finish());
  game->Run(0.3);
  game->Picture("InheritResult");
  EXPECT_EQ(lastRow.GetBelow<Text>()->GetText(), Format("<color=#FF5CF9>{0}</color>", SkillName(learned)));
  EXPECT_TRUE(FusionSystem::ContainsSkill(fairy.get(), learned));
  EXPECT_FALSE(Player().GetServantByUID(bear->uid));
}

TEST_F(AltarJourney, PromotionSaysWhatIsMissing) {
  // Two different obstacles: the wolf lacks aptitude for its next rank, while the hydra has enough
  // and lacks only demon blood.
  const ServantPtr young = Add("Wolf", 0, 1), old = Add("Hydra", 5, 200);
  Visit("Promote");
  game->Picture("PromoteEmpty");
  Press("BtnExecute");
  EXPECT_EQ(Toast(), "点击选择要进阶的魔物");
  Pick("MainSlot", young);
  // The line shows the gap itself, the threshold for rank 1 less the wolf's present sum.
  EXPECT_EQ(game->TextOf("TxtPromoteProgress"),
            Format("<color=#9A9A9A>距离 +1 还差 {0} 资质</color>",
                   RankSystem::GetMonsterRankThresholdSum(young.get(), 1) - Sum(young)));
  Press("BtnExecute");
  EXPECT_EQ(Toast(), "资质尚未达到进阶要求");
  Pick("MainSlot", old);
  game->Picture("PromoteBlood");
  EXPECT_EQ(game->TextOf("TxtPromoteHint"), "<color=#9A9A9A>挑战魔神试炼获取魔神之血</color>");
  Player().demonBlood = 1000;
  game->Press("BtnExecute");
  ASSERT_TRUE(Finish());
  EXPECT_EQ(old->rank, 6);
}

TEST_F(AltarJourney, AMonstersRankButtonLeadsToItsPromotion) {
  const ServantPtr bear = Add("Bear", 0, 10);
  // More cores than one promotion needs, so that only the rank button and the promotion itself are
  // tested.
  Player().AddBossCore(RankSystem::GetMonsterPromoteCoreType(bear.get()), 99);
  DataManager::GetExploreData().AssignSlot(2, bear->uid);
  Press("BtnCharacter");
  game->Run(0.5);
  // The character panel may open on another member, so it is turned to the right at most twice
  // until the bear is shown.
  for (int i = 0; i < 2 && game->TextOf("ImgNamePlate/TxtName") != bear->DisplayName(); ++i) {
    Press("BtnRight");
    game->Run(0.5);
  }
  Press("BtnRank");
  game->Run(0.3);
  // Reached this way, the altar shows promotion only: there is no sacrifice slot and the main slot
  // stands in the middle.
  EXPECT_FALSE(game->Find("PnlCharacter") || game->Find("SacrificeSlot"));
  EXPECT_EQ(game->Find("MainSlot")->AnchoredPosition().x, 0);
  EXPECT_EQ(VenueBackground::Current()->address, "Assets/Sprites/Background/Bg_Altar.png");

  game->Press("BtnExecute");
  game->Run(0.9);
  game->Picture("PromoteWhite");
  ASSERT_TRUE(Finish());
  game->Run(0.5);
  game->Picture("PromoteResult");
  EXPECT_EQ(game->TextOf("TxtBigLuck"), "阶级+1!!");
  EXPECT_EQ(game->TextOf("TxtPromoteRank"), "+0 → +1");
  Press("BtnExecute");
  // Continuing keeps the bear and goes straight on to the preview of its next rank.
  EXPECT_EQ(game->TextOf("TxtPromoteRank"), "+1 → +2");
  Press("PnlFusion/BtnClose");
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

TEST_F(AltarJourney, KilledOrClosedDuringABatchItKeepsEveryRoundAndEveryUnusedMonster) {
  for (const bool killed : {false, true})
    for (const double seconds : {0.05, 1.0, 4.0, 7.5}) {
      SCOPED_TRACE(Format("{0} after {1} s", killed ? "killed" : "closed", seconds));
      // Drops the wolves of the previous round and keeps the two servants of a new game, so each
      // round starts with the same numbers.
      Player().servants.resize(2);
      const ServantPtr wolf = Add("Wolf", 99), chosen = Add("Wolf");
      for (int i = 0; i < 20; ++i) Add("Wolf");
      Begin("Purify", wolf, chosen);
      Press("BatchToggleRoot");
      heard.Take();
      game->Press("BtnExecute");
      game->Run(seconds);
      game->Picture(Format("BatchAt{0}", seconds));
      // Looks the wolf up by uid on each call, because after a restart it is a different object.
      const auto state = [&] {
        return std::tuple(Player().gold, Player().servants.size(), Sum(Player().GetServantByUID(wolf->uid)),
                          Player().rngStates.Get("Fusion"));
      };
      const auto reached = state();
      if (killed) {
        Restart();
      } else {
        UIManager::FetchPanel<PnlFusion>()->Close();
        // Gives a closed batch time to go on in secret. The state compared below would show any
        // further round.
        game->Run(3);
        EXPECT_NE(heard.Take().find("(Charging)"), std::string::npos) << "the sound has been stopped";
      }
      EXPECT_EQ(state(), reached);
      EXPECT_EQ(VenueBackground::HoldCount(), 0);
      // Even after 0.05 s the first sacrifice is gone, so a round is settled when it begins.
      EXPECT_FALSE(Player().GetServantByUID(chosen->uid));
      // Of 22 wolves 21 remain after the first round. Fewer are expected only at 7.5 s, so at 4 s
      // the second round has not begun.
      EXPECT_EQ(Player().CountServantsByCharacter("Wolf") < 21, seconds > 7);
    }
}

TEST_F(AltarJourney, KilledAsItsPerformanceBeginsEachModeKeepsItsResult) {
  const ServantPtr wolf = Add("Wolf"), bear = Add("Bear", 2, 30), slime = Add("Slime"), fairy = Add("Fairy");
  const ServantPtr hydra = Add("Hydra", 5, 200), demon = Add("Demon");
  Player().demonBlood = 1000;
  Player().SetHybridFusionPityCount(99);
  // Confirms if asked, lets a single frame pass and kills the game. The state after the restart
  // has to match, so each mode must save its result before its performance. Returns the servant of
  // the new game, since the old pointer is out of date.
  const auto executeAndDie = [&](const ServantPtr& main) {
    game->Press("BtnExecute");
    if (game->Find("RecCommon")) game->Press("BtnYes");
    game->Frame();
    const auto state = [&] {
      const ServantPtr live = Player().GetServantByUID(main->uid);
      return std::tuple(Player().gold, Player().demonBlood, Player().servants.size(), Sum(live), live->rank,
                        live->skillIds);
    };
    const auto reached = state();
    Restart();
    EXPECT_EQ(state(), reached) << main->characterId;
    return Player().GetServantByUID(main->uid);
  };

  // Chosen only for the picture. The wolf and the bear replace this pair before anything is
  // executed.
  Begin("Fuse", hydra, demon);
  game->Picture("AltarLargest");
  Pick("MainSlot", wolf);
  Pick("SacrificeSlot", bear);
  EXPECT_EQ(executeAndDie(wolf)->rank, 2);
  EXPECT_EQ(Player().CountServantsByCharacter("Hybrid"), 1);

  // Fetched again because the game has been restarted since slime was created. Its uid is still
  // valid.
  Player().GetServantByUID(slime->uid)->SetSkills({});
  Begin("Inherit", slime, fairy);
  PressSkill("SacrificeSkills", 0);
  EXPECT_EQ(executeAndDie(slime)->skillIds.size(), 1);

  Visit("Promote");
  Pick("MainSlot", hydra);
  EXPECT_EQ(executeAndDie(hydra)->rank, 6);
}

}  // namespace
}  // namespace sixfold
