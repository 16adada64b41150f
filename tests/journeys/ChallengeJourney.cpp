// Adventure rank, bounties, arenas, lords and the demon trial, reached from the town by real presses.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "challenges/AdventureRankSystem.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/PendingChallenge.h"
#include "challenges/RankPrivileges.h"
#include "data/ConfigManager.h"
#include "data/SaveManager.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Controls.h"
#include "support/Gems.h"
#include "support/HeardSounds.h"
#include "support/Newcomer.h"
#include "support/TestGame.h"
#include "support/TestTime.h"
#include "town/StorySystem.h"

namespace sixfold {
namespace {

using testing::HasSubstr;

// Each test starts in the town with level 12 cleared, 1000 crystals and three members of level
// 100. The game and its clock sit in holders that can be emptied, so that Restart can build both
// anew over the same stored data.
class ChallengeJourney : public testing::Test {
 protected:
  ChallengeJourney() {
    Start("Town");
    TakeRewards();  // the day's idle tickets
    Player().highestClearedLevel = 12;
    Player().crystal = 1000;
    Gather({"InternMage", "FemaleGuardian", "Wolf"}, 100);
    // Bounties draw from a generator of their own, so both need a fixed seed for repeatable rolls.
    Random::Seed(1);
    BountySystem::Rng().Seed(1);
    game->Run(0.6);  // the town shows the entrances
  }
  // FightToTheEnd switches automatic battle on, and that static setting would otherwise carry over
  // into the next test.
  ~ChallengeJourney() { BattleSettings::SetAutoBattle(false); }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }

  // Restart undoes this in reverse: the clock goes first, then the game. The new clock also
  // forgets any time that a test had slept or spent offline.
  void Start(const char* scene) {
    game = std::make_unique<TestGame>();
    time.emplace();
    game->StartFromTitle();
    game->Arrive(scene);
  }
  // The program dies without a chance to save, and is started again.
  void Restart(const char* scene) {
    // One last frame, so that a save already marked as due is still written.
    game->Frame();
    time.reset();
    KillGame(game);
    Start(scene);
  }
  // Checks that nothing of the challenge is left: no pending mark, no panel open except the named
  // one, and the exploring team active again. Without an argument all three panels must be closed.
  void ArriveHome(const char* reopenedPanel = nullptr) {
    game->Arrive("Town");
    game->Run(1);
    EXPECT_FALSE(PendingChallenge::IsAny());
    // A std::string, so that the comparison below is by content; two plain pointers would be
    // compared by address.
    for (const std::string panel : {"PnlBounty", "PnlTrial", "PnlArena"})
      EXPECT_EQ(game->Find(panel) != nullptr, reopenedPanel && panel == reopenedPanel) << panel;
    EXPECT_EQ(Explore().ActiveFormationKey(),
              game->Find("PnlTrial") ? FormationKey::MonsterTrial : FormationKey::Explore);
  }
  void Gather(std::initializer_list<const char*> characterIds, int level) {
    std::vector<std::string> uids;
    for (const char* id : characterIds) uids.push_back(Player().AddServant(id, level)->UID());
    Explore().InitTeam(uids);
    // Makes the new team part of the save, so that it is still there after a Restart.
    SaveManager::MarkDirty();
  }

  void Press(const std::string& path) { Press(game->Find(path), path); }
  // The path serves as the failure message when nothing was found. Tests that need exact timing or
  // a crash right after a press call game->Press instead, without this half second.
  void Press(Node* node, const std::string& what = "") {
    ASSERT_TRUE(node) << what;
    game->Press(node);
    game->Run(0.5);
  }
  // The index counts the children of the list from 0. The list has to be on screen, as the result
  // of Find is used unchecked.
  Node* PartOf(const std::string& list, int index, const char* part) {
    return game->Find(list)->Child(index)->FindDescendant(part);
  }
  std::string Toast() { return game->TextOf("TxtTellMe"); }
  // Fails if no reward appears at all. Several may follow one another, so it goes on tapping until
  // none is left, ten times at most.
  void TakeRewards() {
    ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlItemGain"); }));
    for (int taps = 0; taps < 10 && game->Find("PnlItemGain"); ++taps) {
      game->Run(0.5);
      // Looked up again, because the panel may have closed during the pause.
      if (game->Find("PnlItemGain")) game->Tap({0, -900});
      game->Run(0.5);
    }
  }

  // Answers the open question and waits two seconds in the battle, for its entrance to pass.
  void Confirm(const char* button = "BtnYes") {
    Press(button);
    game->Arrive("Battle");
    game->Run(2);
  }
  void FightToTheEnd() {
    game->Press("BtnAuto");
    // The scene may already be gone when the condition is next checked, and that counts as the end
    // too.
    ASSERT_TRUE(game->WaitFor([] { return !BattleScene::Current() || !BattleScene::Current()->IsFighting(); }, 600));
  }
  void Lose() { ASSERT_TRUE(BattleScene::Current()->ForceBattleEnd(false)); }
  // Waits for the player's turn, when the skills are on offer, before pressing the way out.
  void Retreat() {
    ASSERT_TRUE(game->WaitFor([&] { return game->Find("CelInstruction"); }));
    Press("BtnQuit");
  }

  void OpenBoard(std::vector<BountySlotSave> tasks) {
    Player().SetBountySlots(std::move(tasks), 0);
    SaveManager::MarkDirty();
    game->Visit("Tavern", "OpenBounty");
    game->Run(1.5);
  }
  // Page 0 opens first and each press moves one on, so OpenArena(2) shows the human arena.
  void OpenArena(int page) {
    Press("PnlTown/BtnChallenge");
    for (int i = 0; i < page; ++i) Press("BtnNext");
  }

  // Declared first and therefore destroyed last: the stored data outlives the game and the clock,
  // in a Restart as well as at the end.
  TemporaryData data;
  std::unique_ptr<TestGame> game;
  std::optional<TestTime> time;
};

// A task of the shipped pools.
BountySlotSave Bounty(int rank, int entry) {
  const BountyConfig& config = *ConfigManager::GetBountyConfig();
  return BountySystem::RollSlot(config, config.GetPool(rank)->entries.at(size_t(entry)), rank);
}

// --- Adventure rank

TEST_F(ChallengeJourney, FiveClaimsLeadToACeremonyAndThenToThePrivileges) {
  // The first mask holds the conditions that are met and the second those whose reward is claimed.
  // With three of five met, the promotion has to be refused.
  Player().SetAdventureState(2, 0b00111, 0);
  game->Visit("Tavern", "OpenAdventureRank");
  game->Run(1);
  game->Picture("RankOpen");
  Press("BtnPromote");
  EXPECT_EQ(Toast(), "领取全部条件奖励后才能晋级");
  Press("BtnClose");

  Player().SetAdventureState(2, 0b11111, 0);
  game->Visit("Tavern", "OpenAdventureRank");
  game->Run(1);
  // All five conditions are met and unclaimed now, so each row has a claim to press.
  for (int row = 0; row < 5; ++row) {
    Press(PartOf("CondGroup/Rows", row, "BtnClaim"));
    TakeRewards();
  }
  EXPECT_EQ(game->TextOf("TxtChaosCrystal"), "100");
  game->Picture("RankReady");

  HeardSounds heard;
  const StandIn<SoundOutput> listening(heard);
  // Without the pause of Press, so that the pictures are taken 1.2 and 1.85 seconds after the
  // press, on either side of the change of name.
  game->Press("BtnPromote");
  game->Run(1.2);
  game->Picture("RankCharge");
  EXPECT_FALSE(game->Find("PnlItemGain") || game->Find("PnlAdventureRank/TitleBar/BtnClose"));
  EXPECT_EQ(game->TextOf("TxtRankName"), "青铜");
  game->Run(0.65);
  game->Picture("RankReveal");
  EXPECT_EQ(game->TextOf("TxtRankName"), "白银");
  const std::string sounds = heard.Take();
  // The whole ceremony in order: the press, nine unlocking sounds and one closing star, with
  // nothing else in between.
  EXPECT_THAT(sounds, testing::MatchesRegex("Click( Unlock){9} LevelStar"));
  TakeRewards();  // the promotion's, then the privileges'
  EXPECT_EQ(game->TextOf("TxtChaosCrystal"), "330") << "with the first day of VIP 3";
  EXPECT_EQ(game->TextOf("TxtPromote"), "晋级 黄金");
  Press("BtnClose");
  EXPECT_FALSE(game->Find("PnlAdventureRank"));
}

TEST_F(ChallengeJourney, APromotionSurvivesACrashInItsCeremony) {
  // Everything is met and claimed already, so the promotion can start at once.
  Player().SetAdventureState(6, 0b11111, 0b11111);
  game->Visit("Tavern", "OpenAdventureRank");
  game->Run(1);
  game->Press("BtnPromote");
  // The crash comes before any reward panel, so rank and rewards must have been saved when the
  // button was pressed, not at the end of the ceremony.
  Restart("Town");
  EXPECT_EQ(std::tuple(Player().adventureRank, Player().vipLevel, Player().chaosCrystal),
            std::tuple(7, 7, 200 + 70 + 1000));
  game->Visit("Tavern", "OpenAdventureRank");
  game->Run(1);
  game->Picture("RankTop");
  EXPECT_EQ(game->TextOf("TxtPromote"), "至此传说已成");
  EXPECT_FALSE(game->Find("BtnClaim"));
}

TEST_F(ChallengeJourney, PrivilegesWaitForNetworkTimeAndAreGrantedOnce) {
  // Puts the player one rank below with everything claimed, then promotes without opening the
  // panel.
  const auto promoteTo = [](int rank) {
    Player().SetAdventureState(rank - 1, 0b11111, 0b11111);
    EXPECT_EQ(AdventureRankSystem::TryPromote(), "");
  };
  time->SetOnline(false);
  // Two promotions in a row without network time, so that the privileges of both are waiting at
  // once.
  promoteTo(3);
  promoteTo(4);
  game->Run(0.5);
  EXPECT_EQ(Toast(), "晋级特权需联网领取，请检查网络");
  EXPECT_EQ(Player().vipLevel, 0);

  const int today = NetworkTimeService::DayStampFromUnix(time->Now());
  // Card times are compared as days left from today, and the summon pool as whole days of 86400
  // seconds left from the test's present time.
  const auto expect = [&](int vip, int smallCard, int monthlyCard, int poolDays) {
    EXPECT_EQ(std::tuple(Player().vipLevel, Player().smallCardExpiryDay - today, Player().monthlyCardExpiryDay - today),
              std::tuple(vip, smallCard, monthlyCard));
    EXPECT_EQ((Player().GetSummonPoolExpiry("SeravineLimited") - time->Now()) / 86400, poolDays);
  };
  // The new clock is online again, so everything that waited is granted on this start.
  Restart("Town");
  game->Run(0.5);
  game->Picture("RankPrivilegesLater");
  TakeRewards();
  expect(4, 30, 30, 14);

  // With the answer held back, a second request for the privileges comes in while the first is
  // still open. Rank 5 may count only once: the small card goes from 30 to 60 days and the pool
  // from 14 to 21.
  time->HoldAnswers();
  promoteTo(5);
  RankPrivileges::GrantWaiting();
  time->SendHeldAnswers();
  game->Run(0.5);
  expect(5, 60, 30, 21);
}

// --- Bounties

TEST_F(ChallengeJourney, AWantedFightIsLostLeftWonAndClaimed) {
  BountySlotSave rare = Bounty(2, 3);
  rare.rare = true;
  // Card 0 is the wanted fight, card 1 a hunt that the same fight can advance, and card 2 a rare
  // one for the picture.
  OpenBoard({Bounty(1, 8), Bounty(1, 2), rare});
  game->Picture("Bounty");
  const auto setOut = [&] {
    Press(PartOf("CardContainer", 0, "BtnAction"));
    game->Picture("BountyConfirm");
    Confirm("BtnFight");
  };
  setOut();
  game->Picture("BountyBattle");
  Lose();
  ArriveHome("PnlBounty");
  Press(PartOf("CardContainer", 0, "BtnAction"));
  // The game dies straight after the answer and must come back in the battle, not in the town.
  game->Press("BtnFight");
  Restart("Battle");
  Retreat();
  // The panel is reopened after the loss above, but not after this retreat from a battle resumed
  // by a restart.
  ArriveHome();
  // Neither the lost fight nor the abandoned one may count for the hunt.
  EXPECT_EQ(Player().bountySlots[1].progress, 0);

  Press("ImgGoldBg");
  game->Run(1);
  setOut();
  FightToTheEnd();
  ArriveHome("PnlBounty");
  EXPECT_EQ(PartOf("CardContainer", 1, "TxtProgress")->Get<Text>()->GetText(), "2/5")
      << "its two boars count for the hunt";
  game->Picture("BountyFinished");
  Press(PartOf("CardContainer", 0, "BtnAction"));
  TakeRewards();
  // The 1000 crystals of the start and 34 from this bounty.
  EXPECT_EQ(game->TextOf("PnlBounty/CrystalGroup"), "1034");
  EXPECT_TRUE(PartOf("CardContainer", 0, "ClaimedGroup")->Active());
  game->Picture("BountyClaimed");
}

TEST_F(ChallengeJourney, GemsAreHandedInAfterAQuestionAndTheLastClaimBringsANewBoard) {
  BountySlotSave claimed = Bounty(0, 3);
  claimed.claimed = true;
  GiveGem()->SetLevelState(1, 0, 150);
  // Two cards are claimed already, so the remaining one is the last, and claiming it replaces the
  // whole board.
  OpenBoard({Bounty(0, 5), claimed, claimed});
  Press("BtnRefresh");
  EXPECT_THAT(game->SpriteOf("BtnYes"), HasSubstr("Danger")) << "its reward would be lost";
  Press("BtnNo");
  // "No" must leave the gem alone: the second pass begins by counting it again before "Yes" hands
  // it in.
  for (const char* answer : {"BtnNo", "BtnYes"}) {
    EXPECT_EQ(Player().soulGems.size(), 1);
    Press(PartOf("CardContainer", 0, "BtnAction"));
    game->Picture("BountyGems");
    EXPECT_THAT(game->TextOf("TxtMessage"), HasSubstr("火·1号位 1★ 体质 Lv.1"));
    Press(answer);
  }
  TakeRewards();
  EXPECT_TRUE(Player().soulGems.empty());
  EXPECT_FALSE(game->Find("ClaimedGroup"));

  Player().crystal = 39;
  // A new board costs 20: 39 leaves 19, which is too little for a second one, so the next try
  // changes nothing.
  for (const int left : {19, 19}) {
    Press("BtnRefresh");
    game->Picture("BountyRepost");
    Press("BtnYes");
    EXPECT_EQ(game->TextOf("PnlBounty/CrystalGroup"), ToText(left));
  }
  EXPECT_EQ(Toast(), "水晶不足");
  Press("BtnClose");
  Player().SetMonthlyCardLifetime(true);
  Press("ImgGoldBg");
  EXPECT_EQ(game->TextOf("TxtRefresh"), "免费 10/10");
}

TEST_F(ChallengeJourney, ACollectionExplainsWhatItAsksFor) {
  OpenBoard({Bounty(0, 4), Bounty(0, 5), Bounty(0, 2)});
  game->Picture("BountyBoard");
  for (const auto& [card, explanation] : {std::pair{0, "合成与强化饰品的素材"}, {1, "1星以上魂晶\n"}, {2, ""}}) {
    game->Tap(Screen::Bounds(*PartOf("CardContainer", card, "TargetSlot")).Center());
    game->Run(0.5);
    game->Picture(Format("BountyTarget{0}", card));
    EXPECT_THAT(game->TextOf("TipLoot"), HasSubstr(explanation));
    EXPECT_EQ(game->Find("TipLoot") != nullptr, *explanation != 0) << "nobody needs to be told whom he hunts";
  }
}

// One reward is what another task collects; the last finished hunt held the board of the old rank.
TEST_F(ChallengeJourney, AClaimRefreshesTheOtherCardsAndThenFreesTheBoard) {
  // A hunt whose progress equals its required count is finished and can be claimed.
  BountySlotSave hunt = Bounty(0, 2);
  hunt.progress = hunt.requiredCount;
  BountySlotSave paying = hunt;
  paying.specialGoodsType = ChaosGoodsType::Item;
  paying.specialItemId = "Torch";
  // The two torches paid here are exactly what the collection on card 2 asks for.
  paying.specialCount = 2;
  BountySlotSave collection{.taskType = BountyTaskType::Collect, .requiredCount = 2, .collectItemId = "Torch"};
  // The board below is still that of rank 0 while the player already has rank 1, so a new board is
  // due as soon as nothing finished is left on it.
  Player().adventureRank = 1;
  OpenBoard({paying, hunt, collection});
  EXPECT_FALSE(PartOf("CardContainer", 2, "BtnAction")->Active());
  Press(PartOf("CardContainer", 0, "BtnAction"));
  TakeRewards();
  // The button appears without reopening the panel, so a claim has to refresh the other cards as
  // well.
  EXPECT_TRUE(PartOf("CardContainer", 2, "BtnAction")->Active());
  game->Picture("BountyRefreshed");
  Press(PartOf("CardContainer", 1, "BtnAction"));
  TakeRewards();
  // The new board comes although the collection was never handed in: only finished hunts held the
  // old one.
  EXPECT_EQ(Player().bountyGeneratedRank, 1);
  EXPECT_FALSE(game->Find("ClaimedGroup"));
}

// --- Arenas

TEST_F(ChallengeJourney, EachPageShowsItsLadderWithItsTeam) {
  Player().SetArenaCleared(ArenaType::Tower, 7);
  Player().SetArenaCleared(ArenaType::Chaos, 40);
  // Each page names the stage after the last one cleared: 7 cleared in the tower gives 8, and none
  // gives 1. The first page follows the cleared level 12 instead, and the last has no stage left.
  const struct {
    const char *title, *stage;
    bool isBoss;
    FormationKey team;
  } pages[] = {{"魔物首领挑战", "挑战等级 12", true, FormationKey::Explore},
               {"通天之塔", "挑战等级 8", true, FormationKey::Explore},
               {"人类竞技场", "挑战等级 1", false, FormationKey::ArenaHuman},
               {"魔物斗兽场", "挑战等级 1", false, FormationKey::ArenaMonster},
               {"混沌修炼场", "已完成全部挑战", false, FormationKey::ArenaChaos}};
  OpenArena(0);
  for (int index = 0; const auto& page : pages) {
    // The first page is already open, so only the later ones need a press.
    if (index > 0) Press("BtnNext");
    game->Picture(Format("ArenaPage{0}", index++));
    EXPECT_EQ(game->TextOf("PnlArena/TitleBar/TxtTitle"), page.title);
    EXPECT_EQ(game->TextOf("TxtStage"), page.stage);
    EXPECT_EQ(game->Find("BossMark") != nullptr, page.isBoss);
    EXPECT_EQ(Explore().ActiveFormationKey(), page.team);
  }
  // The last page has no next one, and its challenge is switched off because every stage is done.
  EXPECT_FALSE(game->Find("BtnNext") || game->Find("PnlArena/BtnChallenge")->Get<Button>()->Interactable());
  // The program dies while the page with the chaos team is open, which makes that team the active
  // one.
  Restart("Town");
  EXPECT_EQ(Explore().GetMembers().size(), 3) << "not the empty team of the open page";
}

TEST_F(ChallengeJourney, StagesAreWonInARowLostAndLeft) {
  Player().SetArenaCleared(ArenaType::Human, 2);
  OpenArena(2);
  Press("PnlArena/BtnChallenge");
  // The first press only fills the team by the arena's rules. After closing the question, the
  // second press asks again with that team in place.
  EXPECT_EQ(Toast(), "已按场馆要求自动上阵");
  Press("BtnClose");
  Press("PnlArena/BtnChallenge");
  Confirm();
  game->Picture("ArenaBattle");
  FightToTheEnd();
  TakeRewards();
  EXPECT_EQ(game->TextOf("TxtMessage"), "挑战成功！\n是否继续挑战等级 4？");
  game->Picture("ArenaWon");
  // Accepts stage 4 and dies at once, so the restart must come back in that battle and with the
  // arena's own team.
  game->Press("BtnYes");
  Restart("Battle");  // between two stages
  game->Run(2);
  game->Picture("ArenaBossBattle");
  EXPECT_EQ(Explore().ActiveFormationKey(), FormationKey::ArenaHuman);
  Lose();
  ArriveHome();

  OpenArena(2);
  Press("PnlArena/BtnChallenge");
  Confirm();
  Retreat();
  ArriveHome();
  // Only stage 3 was won. Its 100 crystals and 50 chaos crystals are all that changed, so the loss
  // and the retreat neither paid nor cost anything.
  EXPECT_EQ(std::tuple(Player().arenaHumanCleared, Player().crystal, Player().chaosCrystal), std::tuple(3, 1100, 50));
}

TEST_F(ChallengeJourney, TheTowersLastStageOnlyLeadsHome) {
  // Two stages are left, 59 and 60, one for each pass below. In the second pass Confirm answers
  // the question whether to go on.
  Player().SetArenaCleared(ArenaType::Tower, 58);
  Gather({"Jeanne", "Arcblade", "GothicGal"}, 300);
  OpenArena(1);
  Press("PnlArena/BtnChallenge");
  for (const char* picture : {"TowerBattle", "TowerBossBattle"}) {
    Confirm();
    game->Picture(picture);
    BattleScene::Current()->ForceBattleEnd(true);
    TakeRewards();
  }
  EXPECT_EQ(game->TextOf("TxtMessage"), "挑战成功！\n你已完成全部挑战！");
  EXPECT_FALSE(game->Find("BtnNo"));
  Press("BtnYes");
  ArriveHome();
}

// --- Lords

TEST_F(ChallengeJourney, ALordIsChosenBeatenRecruitedAndSwept) {
  // Enough for exactly one challenge, which costs 20, and one sweep.
  Player().crystal = 20;
  Player().sweepTicket = 1;
  const BountySlotSave hunt{.requiredCount = 5, .huntAnyBoss = true};
  Player().SetBountySlots({hunt, hunt, hunt}, 0);
  OpenArena(0);
  // Sweeping is offered only for a lord who has been beaten.
  EXPECT_FALSE(game->Find("BtnSweepToggle"));
  Press("BtnSwitchLord");
  game->Picture("LordSelect");
  // The fifth lord needs level 20 and only 12 are cleared, so this press is refused. The fourth is
  // open.
  Press(game->Find("CelLordSelect")->Parent()->Child(4));
  EXPECT_EQ(Toast(), "通关关卡20后解锁");
  Press(game->Find("CelLordSelect")->Parent()->Child(3));
  EXPECT_EQ(game->TextOf("TxtEnemyName"), "烈焰恶魔");
  Press("PnlArena/BtnChallenge");
  Confirm();
  game->Picture("LordBattle");
  FightToTheEnd();
  TakeRewards();
  EXPECT_EQ(game->TextOf("TxtMessage"), "挑战成功！烈焰恶魔 已加入队伍！\n是否花费 20 水晶再次挑战？");
  EXPECT_EQ(Player().bountySlots[0].progress, 1) << "a lord is a boss, and its company is not";
  Press("BtnYes");
  EXPECT_EQ(Toast(), "水晶不足");
  ArriveHome();
  EXPECT_EQ(Explore().GetMembers().back()->CharacterId(), "Demon");

  OpenArena(0);
  EXPECT_FALSE(game->Find("TxtLordBadge"));
  Press("BtnSweepToggle");
  EXPECT_EQ(game->TextOf("TxtChallenge"), "扫 荡");
  game->Picture("LordSweep");
  Press("PnlArena/BtnChallenge");
  TakeRewards();
  // The only ticket went with the first sweep.
  Press("PnlArena/BtnChallenge");
  EXPECT_EQ(Toast(), "扫荡券不足");
  // One from the fight and one from the sweep, and a gem with each.
  EXPECT_EQ(Player().CountServantsByCharacter("Demon"), 2);
  EXPECT_EQ(Player().soulGems.size(), 2);

  Press("BtnSweepTicket");
  ASSERT_TRUE(game->Find("PnlShopChaos"));
  Player().AddSweepTicket(5);
  SaveManager::MarkDirty();
  Press("BtnClose");
  // The arena stayed open beneath the shop and has to show the new count once the shop closes.
  EXPECT_EQ(game->TextOf("TxtSweepTicket"), "5");
}

TEST_F(ChallengeJourney, ACrashNeitherLosesALordsTicketNorPaysTwice) {
  OpenArena(0);
  Press("PnlArena/BtnChallenge");
  game->Press("BtnYes");
  game->Run(0.1);
  SaveManager::MarkDirty();  // a second save, while the town is still the active scene
  // The price of 20 was taken with the answer and saved together with the pending battle: 1000
  // becomes 980, and the restart leads into the fight that was paid for.
  Restart("Battle");
  EXPECT_EQ(Player().crystal, 980);
  game->Run(2);
  FightToTheEnd();
  // Dies after the win, before the rewards are tapped away. Lord and gem must be there once,
  // neither lost nor granted again.
  Restart("Town");
  EXPECT_EQ(std::tuple(Player().crystal, Player().CountServantsByCharacter("Bear"), Player().soulGems.size()),
            std::tuple(980, 1, 1));

  for (const bool retreats : {false, true}) {
    OpenArena(0);
    Press("PnlArena/BtnChallenge");
    Confirm();
    retreats ? Retreat() : Lose();
    ArriveHome();
  }
  // The loss and the retreat cost 20 each, and nothing is given back: 980 - 40.
  EXPECT_EQ(Player().crystal, 940);
}

TEST_F(ChallengeJourney, TheTownDiscardsAMarkThatHasNoBattle) {
  // Leaves the traces of a challenge without its battle: the arena's team, its pending mark and a
  // story battle. Entering the town has to clear all three.
  Explore().SwitchFormation(FormationKey::ArenaChaos);
  Player().SetArenaPendingChallenge(int(ArenaType::Chaos));
  StorySystem::SetPendingBattle(StorySystem::kStory20Battle);
  GameManager::SwitchScene("Town");
  game->Run(0.5);
  ArriveHome();
  EXPECT_FALSE(StorySystem::GetPendingBattle());
}

// --- The demon trial

TEST_F(ChallengeJourney, TheTrialPaysItsGradeHoweverItEnds) {
  Press("BtnTrial");
  game->Picture("Trial");
  EXPECT_EQ(game->TextOf("TxtTicketCost"), "免费");
  EXPECT_THAT(game->TextOf("TxtElementToday"), HasSubstr("木"));
  Press("BtnEnter");
  Confirm();
  game->Picture("TrialBattle");
  FightToTheEnd();
  TakeRewards();
  ArriveHome("PnlTrial");
  EXPECT_GT(Player().demonBlood, 0);
  EXPECT_EQ(game->TextOf("TxtTicketStatus"), "今日已挑战 1 次（免费 1/1）");
  game->Picture("TrialPaid");
  Press("BtnGradeClaim");
  TakeRewards();
  EXPECT_EQ(Player().chaosCrystal, 20);

  Press("BtnUseChaos");
  // Shown in red, because the player has only 20 chaos crystals for a price of 100.
  EXPECT_EQ(game->TextOf("TxtTicketCostChaos"), "<color=#FF5C5C>100</color>");
  Press("BtnEnter");
  Press("BtnYes");
  EXPECT_EQ(Toast(), "混沌水晶不足");
  // Switches back to paying with crystals, after the refusal has taken nothing.
  Press("BtnUseChaos");
  Press("BtnEnter");
  Confirm();
  Lose();
  ArriveHome("PnlTrial");
  Press("BtnEnter");
  game->Press("BtnYes");
  Restart("Battle");
  game->Run(2);
  BattleScene::Current()->Retreat();  // the trial's screen has no button for it
  ArriveHome();
  // The free entry cost nothing and the two paid ones 400 together. Resuming after the crash was
  // not charged again.
  EXPECT_EQ(Player().crystal, 600);
}

TEST_F(ChallengeJourney, TheTrialNamesTheTeamThatItHasKeptSinceTheFirstVisit) {
  Gather({"Durid", "RedSnakeQueen", "ForestGuardian", "RedSlime", "PurpleSlime", "RainbowSlime"}, 12);  // long names
  // The second pass comes after the exploring team has become a single Wolf, yet the question must
  // still name the same six.
  for (const char* picture : {"TrialFirstTeam", "TrialKeptTeam"}) {
    Press("BtnTrial");
    Press("BtnEnter");
    EXPECT_EQ(game->TextOf("TxtMessage"),
              "确认挑战魔神试炼？\n出战 荒野德鲁伊 赤炼蛇女王 森林守护者\n援助 火焰史莱姆 雷电史莱姆 彩虹史莱姆\n"
              "门票 免费\n（按已击杀形态数结算魔神之血）");
    game->Picture(picture);
    Press("BtnNo");
    Press("BtnClose");
    Gather({"Wolf"}, 12);
  }
}

TEST_F(ChallengeJourney, TheTrialEndsWithTheFinaleOrAfterItsLastRound) {
  int endedRounds = 0;
  bool won = false;
  // Registered once for both passes, with counters that live outside the loop and are reset in
  // each.
  EventManager::AddListener(BattleEvents::RoundEnd, EventListener([&](const EventParam&) { ++endedRounds; }));
  EventManager::AddListener(BattleEvents::BattleEnd,
                            EventListener([&](const EventParam& win) { won = std::any_cast<bool>(win); }));
  // Cuts the trial to two rounds for as long as this object lives.
  const ConfigOverride trial({{"Assets/Configs/MonsterTrialConfigs/Test.json", R"({"maxRounds": 2})"}});
  Gather({"HeavyKnight"}, 2000);  // who outlives the finale
  // First the boss fights and its finale ends the trial in round 1. Then the end of rounds 1 and 2
  // is announced by hand, so that the limit ends it. Both count as won.
  for (const bool bossActs : {true, false}) {
    endedRounds = 0;
    won = false;
    if (!game->Find("PnlTrial")) Press("BtnTrial");
    Press("BtnEnter");
    Confirm();
    if (bossActs)
      FightToTheEnd();
    else
      for (const int round : {1, 2}) EventManager::FireEvent(BattleEvents::RoundEnd, round);
    EXPECT_EQ(std::pair(won, endedRounds), std::pair(true, bossActs ? 1 : 2));
    ArriveHome("PnlTrial");
  }
}

TEST_F(ChallengeJourney, MidnightChangesTheTrialsElementButNotARunningBattles) {
  Press("BtnTrial");
  Press("BtnEnter");
  // Crosses midnight while the question is still open. It was asked for yesterday's element, so
  // "Yes" must be refused without counting as a challenge.
  time->Sleep(12);
  game->Frame();
  EXPECT_THAT(game->TextOf("TxtElementToday"), HasSubstr("雷"));
  Press("BtnYes");
  EXPECT_EQ(Toast(), "已过零点，今日元素已更换");
  EXPECT_EQ(game->TextOf("TxtTicketStatus"), "今日已挑战 0 次（免费 0/1）");

  Press("BtnEnter");
  Confirm();
  const auto element = [] { return BattleScene::Current()->GetEnemies().front()->Data()->GetElement(); };
  EXPECT_EQ(element(), ElementType::Electric);
  Restart("Battle");  // on an earlier day, by the test's clock
  // The element belongs to the saved battle and is not worked out again from the day of the
  // restart.
  EXPECT_EQ(element(), ElementType::Electric);
}

TEST_F(ChallengeJourney, ACardsEndAtMidnightNeverCostsCrystalsUnasked) {
  // The card runs out with the coming midnight, so the free refresh on offer is gone by the time
  // "Yes" is pressed.
  Player().SetMonthlyCardExpiryDay(3, NetworkTimeService::DayStampFromUnix(time->Now()) + 1);
  Press("ImgGoldBg");
  EXPECT_EQ(game->TextOf("TxtRefresh"), "免费 10/10");
  Press("PnlBounty/BtnRefresh");
  time->Sleep(12);
  Press("BtnYes");
  EXPECT_EQ(game->TextOf("TxtRefresh"), "重新张贴");
  // The answer was given to a free refresh, so the panel asks again with the price instead of
  // taking it.
  EXPECT_THAT(game->TextOf("TxtMessage"), HasSubstr("花费 20 水晶"));
  Press("BtnNo");
  EXPECT_EQ(Player().crystal, 1000);
}

TEST_F(ChallengeJourney, WithoutNetworkTimeTheTrialStaysShutUntilARetry) {
  time->SetOnline(false);
  Press("BtnTrial");
  game->Picture("TrialOffline");
  EXPECT_EQ(game->TextOf("TxtTicketStatus"), "需要联网校时，请检查网络后重试");
  EXPECT_FALSE(game->Find("BtnEnter")->Get<Button>()->Interactable());
  Press("BtnClose");
  // Opening the trial switches to its own team, and closing it must switch back even when the
  // trial never became available.
  EXPECT_EQ(Explore().ActiveFormationKey(), FormationKey::Explore);
  time->SetOnline(true);
  Press("BtnTrial");
  EXPECT_EQ(game->TextOf("TxtTicketStatus"), "今日已挑战 0 次（免费 0/1）");
  EXPECT_TRUE(game->Find("BtnEnter")->Get<Button>()->Interactable());
  Press("BtnClose");

  Player().SetMonthlyCardLifetime(true);
  SaveManager::MarkDirty();
  time->SetOnline(true);  // the game forgets the time
  Press("ImgGoldBg");
  // A lifetime card has no last day to compare, so its free refreshes do not depend on the network
  // time.
  EXPECT_EQ(game->TextOf("TxtRefresh"), "免费 10/10");
}

}  // namespace
}  // namespace sixfold
