// A run through a level: its map, steps and what they meet, torches, what has been seen, idle rounds and sessions.
#include <gmock/gmock.h>

#include "battle/BattleSettings.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "explore/ExploreData.h"
#include "explore/IdleSystem.h"
#include "explore/LevelSettlement.h"
#include "explore/SweepSystem.h"
#include "support/EditSaved.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

//   1,3: boss     0,2: road   1,2: chest   2,2: spring     0,1: roadblock   1,1: Mouse   2,1: road
constexpr const char* kLevels = R"([{"levelId": "3", "regionId": "Sea", "coreType": "HardShell", "clearGold": 40, "map":
  {"width": 3, "height": 4, "startX": 1, "tiles": [
    {}, {"type": "Road"}, {},
    {"type": "Obstacle"}, {"type": "Enemy", "enemies": [{"enemyId": "Mouse", "level": 5}]}, {"type": "Road"},
    {"type": "Road"}, {"type": "Reward", "reward": {"gold": 30, "items": [{"itemId": "Torch", "count": 2}, {"itemId": "Torch"}]}}, {"type": "Effect", "effectType": "FullPartyHpSp"},
    {}, {"type": "Boss", "enemies": [{"enemyId": "Mouse", "level": 10}]}, {}]}},
  {"levelId": "4", "map": {"width": 9, "height": 9, "tiles": [{"type": "Road"}]}}])";

// The map is walked upwards. Tiles are stored row by row from y 0, so index 4 is x 1, y 1, and a
// step with offset -1, 0 or 1 leads to y + 1 and x + offset. Eight of the twelve tiles hold
// something, which is the whole that the explore ratios are measured against.
struct ExploreRunTest : testing::Test {
  void Start(std::string_view levelId) { explore.LoadLevel(levelId); }
  bool Step(int xOffset) { return explore.TryStep(xOffset, step); }
  // Passes a tile that waits for an outcome: TryStep leaves the step pending and the commit
  // completes it, with no battle played. Chests and springs raise ShouldTrigger too, so the tests
  // use it for them as well.
  void Fight(int xOffset) {
    // A failed ASSERT leaves just this helper, so the calling test would go on without the commit.
    ASSERT_TRUE(Step(xOffset) && step.ShouldTrigger);
    explore.CommitPendingStep();
  }

  // Members are built in the order of their declaration, so the replaced tables must stand above
  // player, whose initialiser runs InitData.
  ConfigOverride configs{{{"Assets/Configs/LevelConfigs/Test.json", kLevels},
                          {"Assets/Configs/ItemConfigs/Test.json", R"({"itemId": "Torch", "itemName": "火把"})"},
                          {"Assets/Configs/CharacterConfigs/Test.json", R"([
      {"characterId": "InternMage", "initAttributes": {"Constitution": 20}},
      {"characterId": "FemaleGuardian", "initAttributes": {"Constitution": 20}},
      {"characterId": "Mouse", "race": "Monster", "dropGold": 5, "initAttributes": {"Constitution": 5}}])"}}};
  // The comma operator runs InitData first and then binds the reference to what GetPlayerData
  // returns.
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
  ExploreData& explore = DataManager::GetExploreData();
  ExploreStepResult step;
};

TEST_F(ExploreRunTest, FightsHoldThePartyBackAndChestsDoNot) {
  Start("3");
  // A refused step still fills in the result: (0, 1) is the roadblock, and its tile type can be
  // read although the party stays at (1, 0).
  EXPECT_FALSE(Step(-1));
  EXPECT_EQ(step.TileType(), ExploreTileType::Obstacle);
  EXPECT_TRUE(explore.CanStep(-1)) << "its button shows all the same";

  ASSERT_TRUE(Step(0));
  EXPECT_TRUE(step.ShouldTrigger);
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{1, 0}));
  // Cancelling drops the pending fight without moving the party, so the same enemy can be met
  // again by the next step.
  explore.CancelPendingStep();  // lost or fled
  Fight(0);
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{1, 1}));

  ASSERT_TRUE(Step(0));
  // Unlike a fight, the chest moves the party at once, before anything is claimed or committed.
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{1, 2}));
  std::string message;
  // Preset to true, so that the check below proves the claim itself clears it.
  bool overflowed = true;
  EXPECT_TRUE(explore.TryClaimPendingReward(message, overflowed));
  EXPECT_FALSE(overflowed);
  EXPECT_EQ(player.gold, 30);
  // The chest names the torch twice, once with count 2 and once without a count, which stands for
  // one: 2 + 1 = 3.
  EXPECT_EQ(player.GetBackpackCount("Torch"), 3);
  EXPECT_EQ(explore.GetRunRewardGold(), 30);
  EXPECT_EQ(explore.GetRunRewardItems().Get("Torch"), 3);
  explore.CommitPendingStep();
  EXPECT_FALSE(explore.TryClaimPendingReward(message, overflowed)) << "only once";
  EXPECT_EQ(message, "没有可领取的奖励");

  Fight(0);
  // Three committed steps straight ahead; the one that was cancelled left no trace.
  EXPECT_THAT(explore.GetStepHistory(), ElementsAre(0, 0, 0));
  EXPECT_FALSE(Step(0)) << "behind the boss there is nothing";
  EXPECT_FALSE(step.TileData);

  // Put back by hand, because steps lead upwards and could not return to a tile already passed.
  explore.SetPlayerPosDirect({1, 0});
  ASSERT_TRUE(Step(0));
  EXPECT_FALSE(step.ShouldTrigger) << "a beaten enemy's tile is a road";
}

TEST_F(ExploreRunTest, ASpringReachesTheFallenToo) {
  Start("3");
  // By (2, 1), a plain road that needs no commit, to the spring at (2, 2). The && keeps the order
  // of the two steps.
  ASSERT_TRUE(Step(1) && Step(0));
  // The first member gets 0 HP and has fallen, the second is left with 1; both lose all SP.
  for (int i = 0; i < 2; ++i)
    explore.GetSlots()[size_t(i)]->battleAttributes.SetHp(i), explore.GetSlots()[size_t(i)]->battleAttributes.SetSp(0);
  std::string message;
  EXPECT_TRUE(explore.TryApplyPendingEffect(message));
  EXPECT_EQ(message, "全员生命与SP已恢复");
  // HP is read from the battle values and SP from the lasting ones, so restoring one set alone
  // would not pass.
  for (const auto& member : explore.GetMembers()) {
    EXPECT_EQ(member->battleAttributes.Hp(), member->battleAttributes.MaxHp());
    EXPECT_EQ(member->attributes.Sp(), member->attributes.MaxSp());
  }
  explore.CommitPendingStep();
  EXPECT_FALSE(explore.TryApplyPendingEffect(message));
  EXPECT_EQ(message, "没有可触发的效果");
}

TEST_F(ExploreRunTest, ATorchBurnsForCompletedSteps) {
  Start("3");
  EXPECT_FALSE(explore.IsVisionLimited());
  Start("3N");
  EXPECT_TRUE(explore.IsVisionLimited());
  // Two steps of light: the cancelled one costs nothing, the fight takes the first when it is
  // committed, and the road at (0, 2) takes the second without a commit.
  explore.LightTorch(2);
  Step(0);
  explore.CancelPendingStep();
  EXPECT_EQ(explore.TorchStepsRemaining(), 2);
  Fight(0);
  Step(-1);
  EXPECT_TRUE(explore.IsVisionLimited());
  // Asking for the tip uses it up, so it can be shown once per torch that burns down.
  EXPECT_TRUE(explore.ConsumeTorchExpiredTip());
  EXPECT_FALSE(explore.ConsumeTorchExpiredTip());
}

TEST_F(ExploreRunTest, WhatWasSeenOutlastsTheRun) {
  Start("3");
  explore.MarkExploredFront(3, 1);
  // Seen from the start are the three tiles of row 1 and the start itself, four of the eight that
  // hold something. Empty cells such as (0, 0) do not count.
  EXPECT_EQ(explore.GetExploreRatio(), 4 / 8.f);
  Start("3N");
  EXPECT_EQ(explore.GetExploreRatio(), 0) << "the night has its own marks";
  Start("3");
  // The second visit to the day level finds the marks of the first, though another level was
  // loaded in between.
  EXPECT_TRUE(explore.IsTileExplored(0, 1) && !explore.IsTileExplored(0, 0));
  explore.SetPlayerPosDirect({1, 1});
  explore.MarkExploredFront(5, 3);
  EXPECT_EQ(explore.GetExploreRatio(), 1);
}

TEST_F(ExploreRunTest, AMapThatCannotBeWalkedIsReplaced) {
  // The level claims 9 by 9 cells but lists one tile, so a map of another size takes its place,
  // and Problems() must have nothing to say about that one.
  Start("4");
  const ExploreMapData& map = explore.GetMap();
  EXPECT_EQ(map.width * map.height, 330);
  EXPECT_THAT(map.Problems(), testing::IsEmpty());

  Start("3");
  // Leaves the fight at (1, 1) pending, so the snapshot holds an enemy that a sound load has to
  // keep and a damaged one has to drop.
  Step(0);
  ExploreSave save = explore.ToSnapshot();
  const auto damages = std::vector<std::pair<const char*, std::function<void(ExploreSave&)>>>{
      {"missing tiles", [](ExploreSave& s) { s.map.tiles.resize(5); }},
      {"a negative size", [](ExploreSave& s) { s.map.width = -3; }},
      {"a party beside the map", [](ExploreSave& s) { s.playerX = 9; }},
      {"a party where nothing is", [](ExploreSave& s) { s.playerX = 0; }}};
  for (const auto& [what, damage] : damages) {
    // Each damage is done to a fresh copy, so the cases do not add up.
    ExploreSave damaged = save;
    damage(damaged);
    explore.LoadSnapshot(damaged);
    EXPECT_EQ(explore.GetPlayerPos(), (GridPos{1, 0})) << what;
    EXPECT_EQ(explore.GetPendingEnemies(), nullptr) << what;
    // The party must be able to walk on from the start, so a repaired run is more than an empty
    // shell.
    EXPECT_TRUE(Step(0)) << what;
  }
  explore.LoadSnapshot(save);
  EXPECT_TRUE(explore.GetPendingEnemies()) << "a whole one keeps the fight that waits";
}

TEST_F(ExploreRunTest, AClearedLevelGivesItsStarsOnce) {
  Start("3");
  BattleSettings::SetAutoBattle(true);
  // Marks half the map, which is too little for the star for exploring.
  explore.MarkExploredFront(3, 1);
  const LevelSettleResult first = LevelSettlement::SettleClear(true);
  // Bit 1 stands for the clear, bit 2 for a party in which nobody fell and bit 4 for a fully
  // explored map: 1 + 2 = 3.
  EXPECT_EQ(first.NewlyStarMask, 3);
  EXPECT_EQ(std::pair(first.RewardCrystal, first.RewardChaosCrystal), std::pair(100, 50));
  EXPECT_EQ(first.RewardGold, 40);
  EXPECT_EQ(first.PlayerResult, (PlayerLevelUpResult{1, 3}));
  EXPECT_EQ(player.GetBossCoreCount(CoreType::HardShell), first.RewardCoreCount);

  Start("3");
  EXPECT_FALSE(BattleSettings::IsAutoBattle());
  explore.MarkAllExplored();
  const LevelSettleResult second = LevelSettlement::SettleClear(false);
  // Only bit 4 is new. The star for an unharmed party stays in the total of 7, although this clear
  // is settled with false.
  EXPECT_EQ(std::pair(second.NewlyStarMask, second.TotalStarMask), std::pair(4, 7));
  // The crystals came with the first clear and are not paid again; the chaos crystals belong to
  // the star for exploring.
  EXPECT_EQ(std::pair(second.RewardCrystal, second.RewardChaosCrystal), std::pair(0, 50));
}

TEST_F(ExploreRunTest, StarsFollowTheClearAndOnlyAllThreeAllowASweep) {
  // The stars are worth 20, 30 and 50 chaos crystals, paid for the bits that are new. Going from
  // 0b101 to 0b111 adds bit 2 and pays 30, and starting from 0b111 pays nothing.
  const struct {
    int starsBefore;
    bool nobodyFell, allExplored;
    int starsAfter, chaosCrystals;
    bool canSweep;
  } cases[] = {{0b000, false, false, 0b001, 20, false}, {0b000, true, false, 0b011, 50, false},
               {0b000, false, true, 0b101, 70, false},  {0b000, true, true, 0b111, 100, true},
               {0b101, true, false, 0b111, 30, true},   {0b111, false, false, 0b111, 0, true}};
  for (const auto& c : cases) {
    // The index of the row, to find the failing case in the report.
    SCOPED_TRACE(&c - cases);
    player.levelStars.Clear();
    player.RecordLevelStars("3", c.starsBefore);
    player.sweepTicket = 1;
    // Marks outlast a run, so without this a row that explored everything would hand its star to
    // the rows below it.
    EditSaved(explore, [](ExploreSave& save) { save.progress = {}; });
    Start("3");
    if (c.allExplored) explore.MarkAllExplored();
    // Has to come before the sweep, as the stars it records decide whether the sweep is allowed.
    EXPECT_EQ(LevelSettlement::SettleClear(c.nobodyFell).RewardChaosCrystal, c.chaosCrystals);
    EXPECT_EQ(player.GetLevelStarMask("3"), c.starsAfter);
    EXPECT_EQ(SweepSystem::Sweep("3").has_value(), c.canSweep);
    // A refused sweep must leave the ticket where it was.
    EXPECT_EQ(player.sweepTicket, c.canSweep ? 0 : 1);
  }
}

TEST_F(ExploreRunTest, ASweepGivesAllThatTheMapHolds) {
  player.RecordLevelStars("3", 7);
  EXPECT_FALSE(SweepSystem::Sweep("3")) << "without a ticket";
  player.AddSweepTicket(1);
  const auto result = SweepSystem::Sweep("3");
  ASSERT_TRUE(result && result->IsSweep);
  // The terms are the Mouse on the way, the Mouse on the boss tile, the chest and the clear gold,
  // 88 in all.
  EXPECT_EQ(result->RewardGold, 8 + 10 + 30 + 40) << "7.5 for the level-5 Mouse goes to the even 8";
  EXPECT_EQ(player.gold, result->RewardGold);
  // The chest's torches go to the warehouse here, while a chest opened on foot fills the backpack.
  EXPECT_EQ(player.GetWarehouseCount("Torch"), 3);
  EXPECT_EQ(player.sweepTicket, 0);
  EXPECT_THAT(result->RewardCoreCount, testing::AllOf(testing::Ge(3), testing::Le(5)));
  EXPECT_EQ(result->RewardSoulGemUids.size(), player.soulGems.size());
  EXPECT_FALSE(player.soulGems.empty()) << "the boss tile always leaves a gem";
}

TEST_F(ExploreRunTest, AnIdleRunWalksTheRecordedWay) {
  EXPECT_FALSE(IdleSystem::CanIdle("3"));
  player.RecordLevelStars("3", 7);
  // The route leads over the road at (2, 1) and the chest at (1, 2) to the boss at (1, 3).
  player.RecordIdleRoute("3", {1, -1, 0});
  EXPECT_TRUE(IdleSystem::CanIdle("3"));

  explore.BeginIdleRun("3");
  ASSERT_EQ(explore.TryPeekIdleStep(), 1);
  ASSERT_TRUE(Step(1));
  // The road step was complete at once, so the cursor has moved on to the second offset.
  EXPECT_EQ(explore.TryPeekIdleStep(), -1);
  Step(-1);
  explore.CancelPendingStep();
  EXPECT_EQ(explore.TryPeekIdleStep(), -1) << "tried again after a lost battle";
  // Works only if the cancel left the party at (2, 1): from the chest itself, offset -1 would lead
  // to the empty cell (0, 3).
  Fight(-1);
  Fight(0);
  // All three offsets are used up, so there is no next step to offer.
  EXPECT_EQ(explore.TryPeekIdleStep(), std::nullopt);
  // Steps of an idle run stay out of the history, so settling has no new way to record over the
  // player's own.
  EXPECT_TRUE(explore.GetStepHistory().empty());
  LevelSettlement::SettleClear(true);
  EXPECT_EQ(player.TryGetIdleRoute("3")->size(), 3u) << "its own way stays";

  explore.AppendCurrentRunAsIdleRound();
  explore.SetIdlePaused(true);
  // Starting the next round also puts the party back at the start and the cursor on the first
  // offset.
  IdleSystem::StartNextRound("3");
  EXPECT_FALSE(explore.IsIdlePaused()) << "the round is paid";
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{1, 0}));
  EXPECT_EQ(explore.TryPeekIdleStep(), 1);
  explore.EndIdleRun();
  // The results can still be read after the idle run has ended. The 40 are the clear gold; the
  // chest was passed without claiming it.
  EXPECT_EQ(explore.GetIdleRoundResults().at(0).RewardGold, 40);
}

TEST_F(ExploreRunTest, DefeatsOfAnIdleRunAreCountedAtOneStep) {
  explore.BeginIdleRun("3");
  // Each entry is something after which the count must start again at 1: a new run, a moved
  // cursor, a new round, and a pause that was lifted.
  const std::function<void()> changes[] = {[] {}, [&] { explore.AdvanceIdleCursor(); },
                                           [&] { IdleSystem::StartNextRound("3"); },
                                           [&] { explore.SetIdlePaused(true), explore.SetIdlePaused(false); }};
  // Every round leaves the count at 2, so a change that failed to reset it would show up as 3.
  for (const auto& change : changes) {
    change();
    EXPECT_EQ(explore.CountIdleDefeat(), 1) << &change - changes;
    EXPECT_EQ(explore.CountIdleDefeat(), 2);
  }
  explore.SetIdlePaused(true);
  EXPECT_EQ(explore.CountIdleDefeat(), 0) << "the player is there";
}

TEST_F(ExploreRunTest, OnlyAWholeWayBecomesARoute) {
  player.RecordLevelStars("3", 7);
  player.RecordIdleRoute("3", {0, 0, 0});
  explore.BeginIdleRun("3");
  Fight(0);
  explore.InvalidateIdle();  // the player goes on by hand
  // From (1, 1) to the spring at (2, 2), and then with -1 to the boss.
  Fight(1);
  Fight(-1);
  LevelSettlement::SettleClear(true);
  // The first 0 was walked by the idle run and must still be part of the way, or the route would
  // miss its beginning.
  EXPECT_THAT(*player.TryGetIdleRoute("3"), ElementsAre(0, 1, -1));

  // Older versions forgot the steps before the player took over.
  EditSaved(explore, [](ExploreSave& save) { save.stepHistory = {1, -1}; });
  LevelSettlement::SettleClear(true);
  EXPECT_TRUE(IdleSystem::CanIdle("3")) << "the whole one stays";
  // Recorded directly, two steps end in row 2, short of the boss in row 3, so the route cannot be
  // idled.
  player.RecordIdleRoute("3", {1, -1});
  EXPECT_FALSE(IdleSystem::CanIdle("3"));
}

TEST_F(ExploreRunTest, CaughtEnemiesJoinWhileThereIsRoom) {
  // The party starts with two members and holds six, so four of the five fit. All five become
  // servants and count in the codex.
  for (int i = 0; i < 5; ++i) explore.AddCapturedUnit("Mouse", 2);
  EXPECT_TRUE(explore.SettleCapturedUnits()) << "four found a place, one did not";
  EXPECT_EQ(explore.GetMembers().size(), 6u);
  EXPECT_EQ(player.CountServantsByCharacter("Mouse"), 5);
  EXPECT_EQ(player.GetCodexStat("Mouse")->captureCount, 5);
  // The units were used up by the first call, so none can join twice.
  EXPECT_FALSE(explore.SettleCapturedUnits());
}

TEST_F(ExploreRunTest, TheBestLivingFightersFillTheFormation) {
  for (const int level : {4, 9, 7, 9, 2, 1, 8}) player.AddServant("Mouse", level);
  // One of the two at level 9 falls, which leaves six who can fight, just enough for every slot.
  player.servants[3]->SetDead(true);
  Servant& trained = *player.servants.back();
  // Doubling the primary aptitudes lifts the level 8 Mouse above the one at level 9.
  for (const AttributeKey key : kPrimaryKeys) trained.SetAptitude(key, 2 * trained.GetAptitude(key));
  EXPECT_EQ(explore.FillFormationAuto(Race::Monster), 6);
  std::vector<int> levels;
  for (const auto& member : explore.GetMembers()) levels.push_back(member->level);
  EXPECT_THAT(levels, ElementsAre(8, 9, 7, 4, 2, 1)) << "aptitude makes up for a level";
  // Nobody of that race exists, and the formation is left empty; the old one does not stay.
  EXPECT_EQ(explore.FillFormationAuto(Race::Chaos), 0);
  EXPECT_TRUE(explore.GetMembers().empty());
}

TEST_F(ExploreRunTest, BorrowedPartiesComeBackAsTheyWere) {
  Start("3");
  Step(1);
  // A copy of the slots, still pointing at the same members, so the comparisons below check for
  // the very same objects.
  const auto party = explore.GetSlots();
  party[0]->battleAttributes.SetHp(3);
  const std::vector<ExploreData::Member> slimes{CharacterData::Create("Mouse", 1, "slime")};

  explore.BeginSlimeTrialSession(slimes, "Mouse", 9);
  EXPECT_TRUE(explore.IsSlimeSingleBossSession() && explore.IsPendingFinalBossBattle());
  EXPECT_EQ(explore.GetPendingEnemies()->at(0).level, 9);
  // A snapshot taken during the session still describes the level behind it, so saving now does
  // not lose the run.
  EXPECT_EQ(explore.ToSnapshot().levelId, "3");
  explore.EndSlimeAdventureSession();
  EXPECT_EQ(explore.GetSlots(), party);
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{2, 1}));

  ExploreMapData map = ExploreMapData::CreateRandomTestMap(5, 6);
  explore.BeginSlimeAdventureSession(map, {{2, 1}, {}, {}}, slimes, true);
  EXPECT_EQ(explore.GetExploreRatio(), 1);
  // The minimap goes by rows: at y 1 of a map 6 high, two of six rows are reached, although the
  // ratio above already counts everything as seen.
  EXPECT_EQ(explore.GetMinimapExploreRatio(), 2 / 6.f);
  EXPECT_EQ(explore.BuildSlimeAdventureRunSnapshot()->playerY, 1);
  explore.EndSlimeAdventureSession();
  EXPECT_EQ(explore.GetSlots(), party);

  player.TryAddToBackpack("Torch", 1);
  explore.StartPrologue("PrologueHuman", {{"Mouse", 45}, {"Mouse", 45}});
  EXPECT_EQ(explore.GetMembers().size(), 2u);
  // Spent inside the prologue; the count of 1 further down shows that the player's belongings are
  // put back.
  player.ConsumeBackpackItem("Torch", 1);
  EXPECT_TRUE(explore.ConsumePendingPrologueIntro());
  explore.BeginPrologueRematch("Mouse", 60, 3);
  EXPECT_EQ(explore.GetSlots()[0]->Rank(), 3);
  explore.EndPrologue();
  EXPECT_EQ(explore.CurrentLevelId(), "3");
  // Compared by uid, unlike the slime sessions above, where the same pointers must return.
  EXPECT_EQ(explore.GetSlots()[1]->uid, party[1]->uid);
  EXPECT_EQ(player.GetBackpackCount("Torch"), 1);
  // The level's name is back but its map is not, so the level has to be loaded before anyone can
  // walk on.
  EXPECT_FALSE(explore.HasMap());
}

TEST(ExploreMap, TellsOfDeadEndsAndOfWhatNobodySees) {
  ExploreMapData map = ExploreMapData::CreateEmpty(9, 3);
  // From (4, 0) both (4, 1) and (5, 1) can be reached. Only (4, 1) touches the boss at (3, 2), and
  // nothing in row 0 leads to (1, 1).
  for (const auto& [x, y] : {std::pair(4, 0), {4, 1}, {5, 1}, {1, 1}}) map.SetTile(x, y, ExploreTileType::Road);
  map.SetTile(2, 2, ExploreTileType::Obstacle);
  // Three columns from the nearest road that can be reached. The obstacle at (2, 2) lies two
  // columns from (4, 1) and raises no complaint.
  map.SetTile(8, 2, ExploreTileType::Obstacle);
  map.SetTile(3, 2, ExploreTileType::Boss);
  EXPECT_THAT(map.Problems(),
              ElementsAre("tile (5, 1) leads to no boss", "tile (1, 1) is never reached", "tile (8, 2) is never seen"));
}

}  // namespace
}  // namespace sixfold
