/*
 * Plays through the tavern, the temple, the two shops and the skin gift panel in a running game,
 * finding nodes by name and pressing them as a player would. The fixture brings every test to the
 * town first; a test then sets up Player(), opens a venue or a panel, and compares texts, toasts,
 * music and player data. Time passes only as far as the helpers let it, so the order of presses
 * and runs is part of each check. Pictures are taken on the way at moments worth seeing.
 */
#include <gtest/gtest.h>

#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/GameColors.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "data/configs/SkinGiftConfig.h"
#include "data/configs/SummonPoolConfig.h"
#include "engine/media/VideoPlayer.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"
#include "roster/RankSystem.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "summon_shop/screens/CelSummonStar.h"
#include "summon_shop/screens/PnlSkinGift.h"
#include "summon_shop/screens/SummonShopPanels.h"
#include "support/Newcomer.h"
#include "support/StalledVideo.h"
#include "support/TestGame.h"
#include "support/TestTime.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

class SummonShopJourney : public testing::Test {
 protected:
  // The members exist by now, so the game can be driven from here. The cleared level is set after
  // the arrival and given 0.6 seconds to take effect; tests that need another level overwrite it.
  SummonShopJourney() {
    game.StartFromTitle();
    game.Arrive("Town");
    Player().highestClearedLevel = 4;
    game.Run(0.6);
  }
  // Funds and servants have to be set before this call, since the panel reads them as it opens.
  // The half second afterwards lets the opening pass, so callers may press at once.
  void Visit(const char* venue, const char* action, const char* param = "") {
    SaveManager::MarkDirty();  // what the test has set up
    game.Visit(venue, action, param);
    game.Run(0.5);
  }
  // A wait that runs out is reported but does not stop the test, and the path in the message tells
  // which one it was. The limit of 40 leaves room for whole animations.
  void WaitFor(const char* path) {
    EXPECT_TRUE(game.WaitFor([&] { return game.Find(path); }, 40)) << path;
  }
  void WaitUntilGone(const char* path) {
    EXPECT_TRUE(game.WaitFor([&] { return !game.Find(path); })) << path;
  }
  // Time runs before each picture, not after it: two pictures at 1.8 are taken after 1.8 and 3.6
  // seconds and end in 0 and 1. With one picture it doubles as a wait, so changing an interval
  // also shifts what follows.
  void Film(const std::string& name, int pictures, double interval) {
    for (int i = 0; i < pictures; ++i) {
      game.Run(interval);
      game.Picture(name + ToText(i));
    }
  }
  // Compares the whole question, not a part of it, so amounts and names in it are checked too. The
  // frame after the answer lets its consequences arrive before the caller looks at them.
  void Confirm(const std::string& question) {
    EXPECT_EQ(game.TextOf("TxtMessage"), question);
    game.Picture("Question");
    game.Press("BtnYes");
    game.Frame();
  }
  void TapScreen() { game.Tap({0, -1300}); }
  std::string Toast() { return game.TextOf("TxtTellMe"); }
  Color ColorOf(const char* path) { return game.Find(path)->Get<Text>()->GetColor(); }
  Node* Cell(const char* list, int index) { return game.Find(list)->Child(index); }
  // The cell is looked up again for every press, so a list rebuilt in between does no harm. A
  // press may be refused: with 250 gold and a price of 120, three presses leave two in the cart.
  void Add(int index, int count) {
    for (int i = 0; i < count; ++i) game.Press(Cell("List/Content", index)->FindDescendant("BtnPlus"));
  }
  std::vector<CelSummonStar*> Stars() { return game.Find("StarContainer")->GetAllBelow<CelSummonStar>(); }
  // Counts a part only if everything above it is active as well, so a lit image under a hidden
  // parent is not counted. Each star must contain the named part.
  int StarsShowing(const char* part) {
    return int(std::ranges::count_if(Stars(), [&](auto* star) { return star->GetNode().Find(part)->ActiveInTree(); }));
  }
  // The level decides which gifts are offered; with 70 the last one grants Seravine. The toggle is
  // pressed only when no gift is visible, because pressing it on an open list would fold it away.
  void OpenGift(int clearedLevel) {  // the last one on offer
    Player().highestClearedLevel = clearedLevel;
    SaveManager::MarkDirty();
    game.Run(0.6);
    if (!game.Find("CelGift")) game.Press("BtnGiftToggle");
    game.Run(0.6);
    game.Press(game.Find("GiftContainer")->Children().back());
    game.Run(0.5);
  }
  // Declared before the game, so it is constructed first and destroyed last, and the game runs
  // entirely within its lifetime.
  TemporaryData data;
  TestGame game;
};

// --- The tavern

TEST_F(SummonShopJourney, TheFreePullAsksNothingAndTurnsIntoAPaidOne) {
  const TestTime time;  // the town was entered without it
  Visit("Tavern", "OpenSummonHuman");
  // Remembered so that the return from the animation can be checked against the very same clip,
  // not just against any music.
  const AudioClip* music = AudioManager::GetCurrentMusic();
  EXPECT_EQ(game.TextOf("TxtCostOne"), "免费");
  Film("TavernIdle", 2, 1.8);
  game.Press("BtnSummonOne");
  // The recruit belongs to the player as soon as the button is pressed; the animation and the
  // summary only show what has already been decided. Closing is impossible from the same moment.
  EXPECT_TRUE(Player().GetServantByCharacter("Fairy"));
  EXPECT_FALSE(game.Find("PnlSummonHuman/BtnClose"));
  game.Run(0.8);
  Film("TavernDoor", 9, 0.55);
  EXPECT_FALSE(AudioManager::GetCurrentMusic());
  WaitFor("SummaryGroup");
  Film("TavernOne", 1, 0.4);

  std::string finished;
  // Must be registered before BtnBack is pressed, as the result is compared directly afterwards.
  // Other event types are ignored, so finished stays empty unless the flow really ends.
  GuideManager::Heard().Add(game.Find("PnlSummonHuman"), [&](GuideEventType event, const std::string& panel) {
    if (event == GuideEventType::SummonFlowFinished) finished = panel;
  });
  game.Press("SummaryGroup/BtnBack");
  EXPECT_EQ(finished, "PnlSummonHuman");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
  // The free pull is used up, so the ordinary price is back, in the colour for a price the player
  // cannot afford.
  EXPECT_EQ(game.TextOf("TxtCostOne"), "100");
  EXPECT_EQ(ColorOf("TxtCostOne"), GameColors::Lack);
  game.Press("BtnSummonOne");
  EXPECT_EQ(Toast(), "水晶不足");
  game.Press("PnlSummonHuman/BtnClose");
}

TEST_F(SummonShopJourney, TheGuidesPullIsPaidAndLeavesTheFreeOneForLater) {
  const TestTime time;
  // The town was entered before this clock existed, so the time is asked for here, ahead of the
  // guide that opens the tavern.
  NetworkTimeService::GetUnixTimeAsync();
  // Exactly the price of one pull, so a balance of 0 afterwards proves that the guide's pull was
  // paid for.
  Player().crystal = 100;
  // Only a guide that is not yet completed can be triggered.
  Player().completedGuides.Remove("SummonSingle");
  SaveManager::MarkDirty();
  GuideManager::TryTrigger(GuideEventType::EnterScene, "Town");
  Newcomer newcomer(game);
  ASSERT_TRUE(newcomer.PlayUntil([&] { return game.Find("PnlSummonHuman"); }));
  EXPECT_EQ(game.TextOf("TxtCostOne"), "100");
  EXPECT_FALSE(game.Find("BtnSummonOne/ImgRedDot"));

  // The guide counts as completed before the summary appears, which is why the summary still has
  // to be waited for.
  ASSERT_TRUE(newcomer.PlayUntil([] { return Player().IsGuideCompleted("SummonSingle"); }));
  EXPECT_EQ(Player().Crystal(), 0);
  WaitFor("SummaryGroup");
  game.Press("SummaryGroup/BtnBack");
  // Paying must not use up the free pull: once the guide is over, the free price and its red dot
  // appear.
  EXPECT_EQ(game.TextOf("TxtCostOne"), "免费");
  EXPECT_TRUE(game.Find("BtnSummonOne/ImgRedDot"));
}

TEST_F(SummonShopJourney, TheTavernRevealsItsRecruitWithoutAVideoThatNeverGetsReady) {
  Player().crystal = 100;
  Visit("Tavern", "OpenSummonHuman");
  // The video's node exists only once the panel is open, and it has to be stalled before the pull
  // asks for it.
  StallVideo(*game.Find("RawSummonVideo"));
  game.Press("BtnSummonOne");
  game.Press("BtnYes");
  // The tavern takes 0.8 seconds before it starts waiting for the video, then gives up after 5, so
  // the warning comes at 5.8. The temple has no such lead and warns at 5.
  EXPECT_NEAR(SecondsUntilWarning(game, "招募动画视频准备超时，直接进入揭晓：Summon_Human"), 0.8 + 5, 0.1);
  WaitFor("SummaryGroup");
}

TEST_F(SummonShopJourney, SkippingATavernTenShowsAllTenResults) {
  Player().crystal = 1000;
  Visit("Tavern", "OpenSummonHuman");
  game.Press("BtnSummonTen");
  Confirm("消耗 950 水晶进行 10 次招募，确定吗？");
  EXPECT_EQ(Player().Crystal(), 50);
  // The video needs a moment to run before a tap can skip it. The runs that follow carry the
  // reveal far enough for BtnSkipAll to be there.
  game.Run(1);
  TapScreen();  // the video
  game.Run(1.1);
  Film("TavernReveal", 3, 0.3);
  game.Run(2);
  game.Press("BtnSkipAll");
  game.Run(0.5);
  // Skipping cuts the showing short, not the results: all ten have to be in the summary.
  EXPECT_EQ(game.Find("SummaryContainer")->ChildCount(), 10);
  game.Picture("TavernTen");
  game.Press("SummaryGroup/BtnBack");
  EXPECT_EQ(game.TextOf("CrystalGroup/TxtCrystal"), "50");
}

TEST_F(SummonShopJourney, TheTavernSaysWhenNobodyCanJoinAnyMore) {
  Player().crystal = 1000;
  const auto& humans = ConfigManager::GetSummonPoolConfig("Human")->humanPool;
  // Adds each human of the pool until its limit is reached. The loop ends because every servant
  // added takes up room.
  for (const auto& human : humans)
    while (RankSystem::HasRoomForHuman(human.Id())) Player().AddServant(human.Id(), 1);
  Visit("Tavern", "OpenSummonHuman");
  game.Press("BtnSummonTen");
  EXPECT_EQ(game.TextOf("TxtMessage"),
            "消耗 950 水晶进行 10 次招募，确定吗？\n每位人类都已满员，每次只会返还 50 水晶！");
  game.Picture("TavernFull");
  game.Press("BtnNo");
  // One free place for a single human is enough for the warning about refunds to vanish from the
  // question, though all the others are still full.
  Player().RemoveServantByUID(Player().GetServantByCharacter(humans.back().Id())->uid);
  game.Press("BtnSummonTen");
  EXPECT_EQ(game.TextOf("TxtMessage"), "消耗 950 水晶进行 10 次招募，确定吗？");
}

// --- The temple

TEST_F(SummonShopJourney, TheFirstChaosTenLightsItsStarsAndRevealsEachOfThem) {
  // Half of 950, the price of the first ten, so the purchase leaves exactly 0 and the next attempt
  // has to be refused.
  Player().chaosCrystal = 475;
  Visit("Temple", "OpenSummonChaos");
  EXPECT_EQ(game.TextOf("TxtPity"), "再抽 10 次必得混沌角色");
  EXPECT_EQ(game.TextOf("TxtCostOriginal"), "首次十连五折\n<s>950</s>");
  EXPECT_FALSE(game.Find("BtnPageNext"));
  EXPECT_FALSE(game.Find("ImgDirectedCheck"));
  game.Picture("TempleIdle");
  game.Press("BtnSummon");
  Confirm("消耗 475 混沌水晶进行 10 次占星招募，确定吗？");
  Film("TempleCall", 6, 0.54);
  game.WaitFor([&] { return StarsShowing("ImgLit") == 1; });
  const double firstLit = Time::Now();
  Film("TempleLight", 1, 2.15);
  game.WaitFor([&] { return StarsShowing("ImgLit") == 10; });
  // Ten stars have nine gaps of 0.5 seconds between them, and 0.8 more are spent before the last
  // is lit: 4.5 + 0.8 = 5.3. The picture taken in between counts towards this time, so its
  // interval must stay well below that.
  EXPECT_NEAR(Time::Now() - firstLit, 9 * 0.5 + 0.8, 0.2);
  Film("TempleChaosStar", 1, 0.25);
  WaitFor("BtnRevealAll");

  // The tenth star, on which the guarantee of ten pulls falls. Revealing it alone must not offer
  // the way back, which appears only after the rest are revealed too.
  game.Press(&Stars()[9]->GetNode());
  Film("TempleReveal", 5, 0.7);
  EXPECT_TRUE(game.WaitFor([&] { return Stars()[9]->IsRevealed(); }));
  EXPECT_FALSE(game.Find("BtnBack"));
  game.Press("BtnRevealAll");
  WaitFor("BtnBack");
  Film("TempleRevealed", 1, 0.4);
  game.Press("BtnBack");
  // Going back resets the sky for the next call. The guarantee now counts from 30 again, and the
  // half price is gone with the first ten.
  EXPECT_EQ(StarsShowing("ImgLit"), 0);
  EXPECT_EQ(game.TextOf("TxtPity"), "再抽 30 次必得混沌角色");
  EXPECT_FALSE(game.Find("TxtCostOriginal"));
  EXPECT_EQ(game.TextOf("CrystalGroup/TxtCrystal"), "0");
  game.Press("BtnSummon");
  EXPECT_EQ(Toast(), "混沌水晶不足");
  game.Press("PnlSummonChaos/BtnClose");
}

TEST_F(SummonShopJourney, ADirectedTenCanBeSkippedAllTheWay) {
  Player().chaosCrystal = 1200;
  // She is owned beforehand, so each further copy becomes a shadow.
  Player().AddServant("Jeanne", 1);
  Player().SetAstralFirstTenDone(true);
  // 26 of 30 pulls are done, so the guarantee falls on the fourth of this ten and at least one
  // chaos character is certain.
  Player().SetSummonPity("Astral", 26);
  Visit("Temple", "OpenSummonChaos");
  EXPECT_EQ(game.TextOf("TxtPity"), "再抽 4 次必得混沌角色");
  game.Press("BtnDirected");
  EXPECT_EQ(Toast(), "点击头像框选择定向角色");
  // The same cell is pressed each time: chosen, cleared, chosen again. An odd number of rounds is
  // needed, as the pull below has to start with the choice standing.
  for (const char* price : {"1200", "475", "1200"}) {  // choosing her again clears the choice
    game.Press("BtnDirectedSlot");
    game.Frame();
    game.Picture(std::string("TemplePick") + price);
    game.Press(Cell("ScrollView/Content", 6));
    EXPECT_EQ(game.TextOf("TxtCost"), price);
  }
  Film("TempleDirected", 1, 2.5);
  game.Press("BtnSummon");
  Confirm("消耗 1200 混沌水晶进行 10 次占星招募（定向：圣旗少女），确定吗？");
  for (int skipped = 0; skipped < 2; ++skipped) {  // the video, then the lights
    game.Run(0.5);
    TapScreen();
  }
  game.Run(1.5);
  EXPECT_EQ(StarsShowing("ImgLit"), 10);
  // A star caught in the middle of its growth by the skip must still end at full size.
  for (CelSummonStar* star : Stars()) EXPECT_GE(star->GetNode().Find("ImgLit")->Scale().x, 1);
  game.Press("BtnRevealAll");
  game.Run(0.2);
  TapScreen();
  game.Run(0.8);
  // Every shadow the player received has to be marked on a star, and no star may be marked without
  // one.
  EXPECT_EQ(StarsShowing("ShadowGroup"), Player().GetChaosShadowCount("Jeanne"));
  EXPECT_GE(StarsShowing("ShadowGroup"), 1);
  game.Picture("TempleShadow");
  game.Press("BtnBack");
}

TEST_F(SummonShopJourney, AFeaturedPageIntroducesItsCharacterOnceAndListsItsOdds) {
  Player().highestClearedLevel = 8;
  Visit("Temple", "OpenSummonChaos");
  // While the introduction plays there is no way to close the panel. The page buttons appear when
  // it has ended.
  EXPECT_FALSE(game.Find("PnlSummonChaos/BtnClose"));
  WaitFor("BtnPageNext");
  EXPECT_EQ(game.TextOf("TxtPoolTitle"), "限定招募·凤凰战士");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetUIBgm("PnlSummonChaos"));
  EXPECT_FALSE(game.Find("BtnDirected"));
  game.Picture("TempleFeatured");
  game.Press("BtnPageNext");
  EXPECT_EQ(game.TextOf("TxtPoolTitle"), "占星招募");
  game.Press("BtnPagePrev");
  game.Press("PnlSummonChaos/BtnClose");

  const TestTime time;  // the town was entered without it
  // Opens the limited pool from the clock's present moment, so the next visit has one more page in
  // front of the featured one.
  SummonSystem::ActivateSeravinePool(time.Now());
  Visit("Temple", "OpenSummonChaos");
  // Read straight after the visit, without waiting for the page buttons as before: a second
  // introduction would still be playing here.
  EXPECT_EQ(game.TextOf("TxtPoolTitle"), "限定招募·凤凰战士");
  EXPECT_TRUE(game.Find("BtnPagePrev")) << "the limited pool";
  game.Press("BtnDetail");
  Film("TempleOdds", 1, 0.1);
  // Only the beginning of the list is compared, so the featured character has to come first, with
  // its own odds apart from the others of its rarity.
  EXPECT_TRUE(game.TextOf("ScrollView/Content").starts_with("\n—— 混沌 ——\n凤凰战士　2.5%\n电弧剑客　0.31%\n"));
  game.Press("TipSummonDetail/Window/BtnClose");
  game.Press("PnlSummonChaos/BtnClose");
}

TEST_F(SummonShopJourney, TheLimitedPoolIsThereAfterAnIntroductionDuringWhichTheTimeArrived) {
  Player().highestClearedLevel = 8;
  // Here the clock is set before the first visit, so the introduction is still to come. The pool
  // that joins meanwhile must add its page without moving the player off the featured one.
  const TestTime time;  // the town was entered without it
  SummonSystem::ActivateSeravinePool(time.Now());
  Visit("Temple", "OpenSummonChaos");
  WaitFor("BtnPageNext");
  EXPECT_EQ(game.TextOf("TxtPoolTitle"), "限定招募·凤凰战士");
  EXPECT_TRUE(game.Find("BtnPagePrev"));
}

TEST_F(SummonShopJourney, TheStarsLightWithoutAVideoThatNeverGetsReady) {
  Player().chaosCrystal = 475;
  Visit("Temple", "OpenSummonChaos");
  StallVideo(*game.Find("RawSummonVideo"));
  game.Press("BtnSummon");
  game.Press("BtnYes");
  EXPECT_NEAR(SecondsUntilWarning(game, "招募动画视频准备超时，直接进入星座：Summon_Chaos"), 5, 0.1);
  WaitFor("BtnRevealAll");
}

// --- The shops

TEST_F(SummonShopJourney, TheGoldShopBuysAndSellsWholeCarts) {
  // Enough for two potions at 120, not for three: the third press is refused, the cart stays at
  // 240 and 10 gold remain.
  Player().gold = 250;
  Player().warehouse.Clear();
  Visit("Shop", "OpenShop", "Sell");
  EXPECT_TRUE(game.Find("TxtEmpty"));
  game.Picture("ShopEmpty");
  game.Press("BtnConfirm");
  EXPECT_EQ(Toast(), "尚未选择道具");

  game.Press("BtnBuyMode");
  game.Frame();
  ASSERT_TRUE(game.Find("List/Content/CelShopItem"));
  // Pressing the cell itself, not its plus button, opens the description and leaves the cart
  // alone.
  game.Press(Cell("List/Content", 1));
  EXPECT_TRUE(game.Find("TipItem"));
  game.Picture("ShopTip");
  Add(0, 3);
  EXPECT_EQ(Toast(), "金币不足");
  EXPECT_EQ(game.TextOf("TxtTotal"), "花费: 240");
  game.Picture("ShopCart");
  game.Press("BtnConfirm");
  ASSERT_EQ(Toast(), "购买成功，花费 240");
  EXPECT_EQ(game.TextOf("Resource/TxtGold"), "金币: 10");
  EXPECT_EQ(Player().GetWarehouseCount("HpPotionS"), 2);
  const auto countOf = [&](const char* part) { return Cell("List/Content", 0)->FindDescendant(part)->Get<Text>(); };
  EXPECT_EQ(countOf("TxtOwned")->GetText(), "持有 2");
  EXPECT_EQ(countOf("TxtCarried")->GetText(), "背包 3") << "who carries some need not buy more";

  game.Press("BtnSellMode");
  game.Frame();
  // The third press adds nothing, so two are sold at 30 each. Their row disappears with the last
  // of them and one other stays.
  Add(1, 3);  // there are only two
  game.Picture("ShopSell");
  game.Press("BtnConfirm");
  EXPECT_EQ(Toast(), "出售成功，获得 60");
  EXPECT_EQ(game.Find("List/Content")->ChildCount(), 1);
  game.Press("PnlShop/Window/BtnClose");
}

TEST_F(SummonShopJourney, TheChaosShopTakesBothCurrenciesOrNeither) {
  Player().chaosCrystal = 130;
  Player().crystal = 45;
  Visit("Temple", "OpenShopChaos");
  EXPECT_EQ(game.TextOf("TxtTotal"), "花费: 0混沌水晶");
  // Three at 15 use up all 45 crystals. The total names only the currencies in the cart, so no
  // chaos crystals are mentioned yet.
  Add(3, 3);
  EXPECT_EQ(game.TextOf("TxtTotal"), "花费: 45水晶");
  Add(1, 1);
  Add(0, 2);
  EXPECT_EQ(Toast(), "混沌水晶不足");
  EXPECT_EQ(game.TextOf("TxtTotal"), "花费: 120混沌水晶\n+ 45水晶");
  Film("ChaosShop", 1, 2.5);

  const std::string question = "消耗 120 混沌水晶 + 45 水晶购买所选商品，确定吗？";
  game.Press("BtnConfirm");
  // One crystal is taken away while the question is open, so the funds must be checked again on
  // the answer. The 130 chaos crystals stay untouched, because half a payment is not allowed.
  Player().crystal = 44;
  Confirm(question);
  EXPECT_EQ(Player().ChaosCrystal(), 130);
  Player().crystal = 45;
  const int tickets = Player().SweepTicket();
  // The cart has survived the failed purchase: the same question comes up without anything being
  // added again.
  game.Press("BtnConfirm");
  Confirm(question);
  EXPECT_EQ(game.TextOf("CrystalGroup/TxtChaosCrystal"), "10");
  // The 45 crystals are spent, and the cart itself held 100 new ones.
  EXPECT_EQ(Player().Crystal(), 100);
  EXPECT_EQ(Player().SweepTicket(), tickets + 1);
  EXPECT_EQ(Player().GetWarehouseCount("CurePotion"), 3);
  game.Press("PnlShopChaos/BtnClose");
}

TEST_F(SummonShopJourney, GoodsThatDeliverNothingAreNotListed) {
  // Replaces the shop's goods for as long as this object lives. Five entries are given and only
  // one may be listed; an entry with a count or a price of 0 is among those left out.
  const ConfigOverride shop({{"Assets/Configs/ChaosShopConfigs/Test.json", R"({"goods": [
      {"goodsType": "BossCore"}, {"goodsType": "Item"}, {"goodsType": "Crystal", "count": 0},
      {"goodsType": "SweepTicket", "price": 0}, {"goodsType": "IdleTicket"}]})"}});
  SummonShopPanels::ChaosShop();
  EXPECT_EQ(game.Find("List/Content")->ChildCount(), 1);
}

// --- Skin gifts

TEST_F(SummonShopJourney, AGiftIsGrantedOnceAndLeavesTheTown) {
  OpenGift(3);
  EXPECT_EQ(game.TextOf("TxtChaosCrystalAmount"), "赠送混沌水晶x300");
  EXPECT_FALSE(game.Find("BtnDisplayMode"));
  game.Picture("GiftPlain");
  game.Press("BtnObtain");
  // A second click before the first has finished; the 300 chaos crystals below show that it grants
  // nothing more.
  UIManager::FetchPanel<PnlSkinGift>()->OnBtnObtainClick();
  game.Run(0.5);
  TapScreen();  // the reward
  WaitUntilGone("PnlSkinGift");
  EXPECT_EQ(Toast(), "获得皮肤【星夜学徒】");
  game.Run(1.1);
  EXPECT_EQ(Player().ChaosCrystal(), 300);
  EXPECT_FALSE(game.Find("CelGift"));

  // Opening a received gift by its id bypasses the town's list, so the panel itself has to refuse
  // to grant it again.
  SummonShopPanels::SkinGift("InternMage_Gift");
  game.Press("BtnObtain");
  EXPECT_EQ(Player().ChaosCrystal(), 300);
  game.Press("PnlSkinGift/BtnClose");
}

TEST_F(SummonShopJourney, AGiftWithVideosPlaysThemAndRevealsItsCharacter) {
  const AudioClip* music = AudioManager::GetCurrentMusic();
  OpenGift(70);
  EXPECT_FALSE(game.Find("BtnObtain"));  // the first opening plays the cut-in
  WaitFor("BtnObtain");
  game.Picture("GiftFullScreen");
  game.Press("BtnDisplayMode");
  WaitFor("LongPressHint");
  EXPECT_FALSE(AudioManager::GetCurrentMusic());
  Film("GiftDynamic", 1, 1);
  game.Press("BtnDisplayMode");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
  // Switched on once more so that the panel is closed while the video has silenced the music.
  // Closing has to bring the music back just as switching off does.
  game.Press("BtnDisplayMode");
  WaitFor("LongPressHint");
  game.Press("PnlSkinGift/BtnClose");
  game.Frame();
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);

  OpenGift(70);
  // No wait is needed this time, since the cut-in belongs to the first opening only.
  game.Press("BtnDisplayMode");
  WaitFor("LongPressHint");
  // Holding the pointer down speeds up the video and hides the buttons, so the gift has to be
  // obtained through the panel's method, with the press still going on.
  PointerSystem::Get().Down({0, 0});
  game.Run(0.6);
  EXPECT_EQ(game.Find("PnlSkinGift/RawVideo")->Get<VideoPlayer>()->Speed(), 1.5f);
  EXPECT_FALSE(game.Find("BtnObtain"));
  UIManager::FetchPanel<PnlSkinGift>()->OnBtnObtainClick();
  PointerSystem::Get().Up({0, 0});
  game.Run(0.1);
  EXPECT_FALSE(game.Find("BtnObtain"));  // the end of the press must not bring it back
  EXPECT_TRUE(game.Find("PnlSpCutin"));
  WaitUntilGone("PnlSkinGift");
  game.Run(1.1);
  EXPECT_EQ(Player().CountServantsByCharacter("Seravine"), 1);
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
}

TEST_F(SummonShopJourney, AGiftWhoseVideosNeverGetReadyKeepsItsPictureAndIsGranted) {
  const AudioClip* music = AudioManager::GetCurrentMusic();
  SummonShopPanels::SkinGift("Seravine_Gift");
  // The same player serves the cut-in and the moving picture, so stalling it once makes both run
  // into their limit of 5 seconds, one after the other.
  StallVideo(*game.Find("PnlSkinGift/RawVideo"));
  EXPECT_NEAR(SecondsUntilWarning(game, "[PnlSkinGift] SP演出视频准备超时，回退静态图：Assets/Videos/"), 5, 0.1);
  game.Press("BtnDisplayMode");
  EXPECT_NEAR(SecondsUntilWarning(game, "[PnlSkinGift] 动态视频准备超时，保持静态图：Assets/Videos/"), 5, 0.1);
  EXPECT_TRUE(game.Find("ImgStatic"));
  EXPECT_EQ(game.TextOf("TxtDisplayMode"), "静态展示");
  // The attempt failed, so neither the label nor the music may look as if the moving picture were
  // on.
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);

  game.Press("BtnObtain");
  WaitUntilGone("PnlSkinGift");
  EXPECT_EQ(Toast(), "获得皮肤【云端圣咏】");
}

TEST_F(SummonShopJourney, EveryGiftHasItsPictureAndSlogan) {
  for (const SkinGiftConfig* gift : ConfigManager::GetSkinGiftConfigs()) {
    SummonShopPanels::SkinGift(gift->giftId);
    // A gift may begin with a cut-in, during which the button is absent; waiting for the button
    // covers both kinds.
    WaitFor("BtnObtain");
    Film(gift->giftId, 1, 0.4);
    EXPECT_TRUE(game.Find("ImgStatic") && game.Find("ImgSlogan")) << gift->giftId;
    game.Press("PnlSkinGift/BtnClose");
  }
}

TEST_F(SummonShopJourney, RedeemingAGiftWithAnOwnedCharacterShowsItsShadow) {
  Player().AddServant("PhoenixWarrior", 1);
  // Redeeming grants at once, without a press on BtnObtain. As the character is owned already, it
  // arrives as a shadow.
  UIManager::OpenPanel<PnlSkinGift>().Result()->OpenRedeem("PhoenixWarrior_Gift");
  EXPECT_TRUE(game.Find("PnlItemGain"));
  EXPECT_EQ(Player().GetChaosShadowCount("PhoenixWarrior"), 1);

  // Announced before the call, since the unknown id is reported while the panel opens; that panel
  // must not be left behind.
  game.ExpectError("[PnlSkinGift] 礼包/皮肤配置缺失：Nothing");
  EXPECT_TRUE(SummonShopPanels::SkinGift("Nothing").Result()->Destroyed());
}

}  // namespace
}  // namespace sixfold
