// The party, its formations, and what of the exploration is saved.
#include "explore/ExploreData.h"

#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

struct ExploreDataTest : testing::Test {
  ExploreDataTest() {
    for (int i = 0; i < 3; ++i) player.AddServant("Wolf", 10 + i);
  }
  std::string Uid(size_t i) const { return player.servants[i]->uid; }
  std::vector<std::string> Team() const {
    std::vector<std::string> uids;
    for (const auto& member : explore.GetSlots()) uids.push_back(member ? member->uid : "");
    return uids;
  }
  // InitData must run before either reference is taken and before the constructor's body adds
  // wolves, so player stands first and the comma fixes the order. The tests rely on Uid(0) and
  // Uid(1) filling the first two of the six slots at the start.
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
  ExploreData& explore = DataManager::GetExploreData();
};

TEST_F(ExploreDataTest, EachFormationKeepsItsTeamAndHp) {
  explore.AssignSlot(4, Uid(2));
  // Placing someone again moves them, so slot 4 becomes empty. Slot 9 is beyond the six, and the
  // call leaves the team unchanged.
  explore.AssignSlot(3, Uid(2));
  explore.AssignSlot(9, Uid(3));
  explore.SwapSlots(0, 1);
  const auto ours = ElementsAre(Uid(1), Uid(0), "", Uid(2), "", "");
  EXPECT_THAT(Team(), ours) << "nobody stands in two places";
  // Written to the battle attributes but read back below from the ordinary ones, so switching away
  // and back must carry the health over.
  explore.GetSlots()[0]->battleAttributes.SetHp(7);

  explore.SwitchFormation(FormationKey::ArenaMonster);
  EXPECT_TRUE(explore.GetMembers().empty());
  explore.AssignSlot(0, Uid(2));
  EXPECT_TRUE(explore.GetSlots()[0]->suppressMonsterRank);
  explore.SwitchFormation(FormationKey::Explore);
  EXPECT_THAT(Team(), ours);
  EXPECT_EQ(explore.GetSlots()[0]->attributes.Hp(), 7);
  EXPECT_FALSE(explore.GetSlots()[3]->suppressMonsterRank);

  // Removal reaches stored formations and not just the active one; Uid(2) was alone in the arena
  // team, which is therefore empty afterwards.
  explore.RemoveFromTeam(Uid(2));
  EXPECT_FALSE(explore.IsInAnyFormation(Uid(2)));
  EXPECT_TRUE(explore.IsFormationEmpty(FormationKey::ArenaMonster));
}

TEST_F(ExploreDataTest, TheFallenLeaveForTheTomb) {
  explore.GetSlots()[1]->battleAttributes.SetHp(0);
  // Settling returns the fallen, marks their servants as dead and frees their slots, while the
  // living stay where they stood.
  EXPECT_THAT(explore.SettleFallenMembers(), ElementsAre(Uid(1)));
  EXPECT_TRUE(player.servants[1]->dead && player.tombHasNew);
  EXPECT_THAT(Team(), ElementsAre(Uid(0), "", "", "", "", ""));
}

TEST_F(ExploreDataTest, APendingStepIsTakenOrTakenBack) {
  explore.GetMap() = ExploreMapData::CreateEmpty(3, 3);
  explore.GetMap().SetTile(2, 2, ExploreTileData::CreateEnemyTile(ExploreTileType::Boss, {{"Wolf", 4, 0}}));
  explore.SetPlayerPosDirect({1, 1});
  explore.LightTorch(1);
  ExploreStepResult step;
  // Step 1 leads from {1, 1} to {2, 2} and stays pending until it is committed or cancelled.
  // Cancelling must leave the tile untriggered and the history empty, so that the same step can be
  // taken again and is then recorded once.
  ASSERT_TRUE(explore.TryStep(1, step));
  EXPECT_TRUE(explore.IsPendingBossBattle() && explore.IsPendingFinalBossBattle());
  EXPECT_EQ(explore.GetPendingEnemies()->at(0).level, 4);
  explore.CancelPendingStep();
  EXPECT_EQ(explore.GetPendingEnemies(), nullptr);
  EXPECT_FALSE(explore.GetMap().GetTileData(2, 2)->isTriggered);
  ASSERT_TRUE(explore.TryStep(1, step));
  explore.CommitPendingStep();
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{2, 2}));
  EXPECT_TRUE(explore.GetMap().GetTileData(2, 2)->isTriggered && explore.ConsumeTorchExpiredTip());
  EXPECT_THAT(explore.GetStepHistory(), ElementsAre(1));
}

TEST_F(ExploreDataTest, ABattleIsSavedAsItBegan) {
  const ExploreData::Member fighter = explore.GetSlots()[0];
  const auto savedHp = [&] { return explore.ToSnapshot().slots.at(0).hp; };
  fighter->battleAttributes.SetHp(30);
  fighter->SyncBattleState();
  // From here to SyncBattleResult the snapshot gives the health at the start, 30, so neither the
  // loss to 7 nor the swap shows. After LeaveBattle it follows the battle attributes again.
  explore.EnterBattle(false);
  fighter->battleAttributes.SetHp(7);
  explore.SwapSlots(1, 2);
  EXPECT_EQ(savedHp(), 30) << "a restart fights it again";
  EXPECT_EQ(explore.ToSnapshot().formationTeams.at(0).slots.at(0).hp, 30);
  explore.SyncBattleResult();
  EXPECT_EQ(savedHp(), 7) << "won, and the party is still there";
  explore.LeaveBattle();
  fighter->battleAttributes.SetHp(9);
  EXPECT_EQ(savedHp(), 9);
}

TEST_F(ExploreDataTest, ASlimeSessionIsNotSavedAsTheExploration) {
  explore.LoadLevel("7");
  const GridPos at = explore.GetPlayerPos();
  // The session takes over the party and the pending battle, while the snapshot goes on describing
  // level 7 with its position and its two members.
  explore.BeginSlimeTrialSession({}, "Wolf", 5);
  explore.EnterBattle(false);
  const ExploreSave save = explore.ToSnapshot();
  EXPECT_EQ(save.levelId, "7");
  EXPECT_EQ((GridPos{save.playerX, save.playerY}), at);
  EXPECT_FALSE(save.hasPending);
  EXPECT_EQ(save.slots.size(), 2u);
  EXPECT_TRUE(explore.IsSlimeSingleBossSession() && explore.IsPendingBossBattle());
  EXPECT_TRUE(explore.GetMembers().empty());
}

TEST_F(ExploreDataTest, LoadingRepairsAndFindsTheTeamOfThePendingBattle) {
  ExploreSave save;
  save.runRewardGold = save.torchSteps = save.idleRouteCursor = -3;
  // One item and one uid survive: entries with an empty name or a count of 0 are dropped, and a
  // repeated uid is kept once.
  save.runRewardItems = {{"A", 2}, {"", 1}, {"B", 0}};
  save.runRewardSoulGemUids = {"x", "", "x"};
  // Slot 7 doesn't exist, no servant has the uid "gone", and of the two entries for slot 1 the
  // later wins, which puts Uid(3) there with 6 health.
  save.slots = {{1, Uid(2), 5, 0}, {7, Uid(3), 1, 1}, {2, "gone", 1, 1}, {1, Uid(3), 6, 0}};
  save.hasMap = true;
  save.map.width = save.map.height = 1000000;  // more than there are tiles
  explore.LoadSnapshot(save);
  const ExploreSave mended = explore.ToSnapshot();
  EXPECT_EQ(mended.levelId, "Test");
  EXPECT_EQ(mended.runRewardGold + mended.torchSteps + mended.idleRouteCursor, 0);
  EXPECT_EQ(mended.runRewardItems.size() + mended.runRewardSoulGemUids.size(), 2u);
  EXPECT_FALSE(explore.HasMap());
  EXPECT_THAT(Team(), ElementsAre("", Uid(3), "", "", "", ""));
  EXPECT_EQ(explore.GetSlots()[1]->battleAttributes.Hp(), 6);
  EXPECT_FALSE(explore.IsFormationEmpty(FormationKey::Explore));

  // The pending challenge in the player's data, not the save, picks the formation: -1, 2 and 99
  // fall back to Explore, and a pending trial goes before arena 3.
  for (const auto& [arena, trial, key] : {std::tuple(-1, false, FormationKey::Explore),
                                          {0, false, FormationKey::ArenaHuman},
                                          {2, false, FormationKey::Explore},
                                          {3, false, FormationKey::ArenaChaos},
                                          {99, false, FormationKey::Explore},
                                          {3, true, FormationKey::MonsterTrial}}) {
    player.SetArenaPendingChallenge(arena);
    player.SetDemonTrialPendingChallenge(trial);
    explore.LoadSnapshot(save);
    EXPECT_EQ(explore.ActiveFormationKey(), key) << arena;
  }
}

}  // namespace
}  // namespace sixfold
