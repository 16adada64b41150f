/*
 * Follows arena challenges from their start to their settlement. A start that returns an empty
 * text leaves a battle pending, from which the enemies are built, and settling it pays the rewards
 * and ends it. Ladders are climbed stage by stage with a team of their own, while lords cost
 * crystals to fight or a ticket to sweep. The active formation is shared by all of this, so the
 * last tests check that the exploration team comes through the switches and a save unharmed.
 */
#include <set>

#include "challenges/ArenaSystem.h"
#include "challenges/ChallengeTest.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"

namespace sixfold {
namespace {

using ArenaTest = ChallengeTest;
using testing::ElementsAre;

TEST_F(ArenaTest, ALadderIsClimbedStageByStageWithItsOwnTeam) {
  // The switch comes before Field, so that the members go into the arena's team. It is still empty
  // here, hence the refusal.
  explore.SwitchFormation(FormationKey::ArenaHuman);
  EXPECT_EQ(ArenaSystem::TryStartChallenge(ArenaType::Human), "前排至少需要1名出战成员");
  Field({"InternMage", "Bard", "HeavyKnight", "Wolf"});
  EXPECT_EQ(ArenaSystem::TryStartChallenge(ArenaType::Human), "只有全人类的队伍才能进入人类竞技场");
  // The same four may enter the tower, so it is the Wolf that the human arena refuses. It stands
  // in the last slot, which is cleared next.
  EXPECT_EQ(ArenaSystem::ValidateTeam(ArenaType::Tower), "");
  explore.ClearSlot(3);

  // Each stage is lost and then won. The second start meets an enemy of the same level, which
  // shows that a defeat does not move the ladder.
  for (int stage = 1; stage <= 40; ++stage)
    for (const bool win : {false, true}) {
      ASSERT_EQ(ArenaSystem::TryStartChallenge(ArenaType::Human), "");
      EXPECT_EQ(explore.ActiveFormationKey(), FormationKey::ArenaHuman);
      EXPECT_EQ(ArenaSystem::TryStartChallenge(ArenaType::Human), "有正在进行的挑战");
      // Stages 4, 8 and so on to 40 have a boss; the others give a negative index.
      EXPECT_EQ(ArenaSystem::GetPendingBossIndex() >= 0, stage % 4 == 0);
      const EnemySpawn enemy = ArenaSystem::BuildPendingEnemies().at(1);
      // The three comparisons add up to the rank: 0 at stage 9, 1 at 10, 2 at 20 to 39, and 3 at
      // 40.
      EXPECT_EQ(std::pair(enemy.level, enemy.rank), std::pair(stage, (stage >= 10) + (stage >= 20) + (stage >= 40)));
      EXPECT_EQ(ArenaSystem::SettleChallenge(win).size(), win ? 2 : 0);
      EXPECT_EQ(explore.ActiveFormationKey(), FormationKey::Explore);
    }
  EXPECT_TRUE(ArenaSystem::SettleChallenge(true).empty()) << "nothing is pending";
  // The sum of 40 wins, on average 100 crystals and 50 chaos crystals each. The 40 defeats added
  // nothing.
  EXPECT_EQ(std::pair(player.crystal, player.chaosCrystal), std::pair(4000, 2000));
  EXPECT_EQ(ArenaSystem::TryStartChallenge(ArenaType::Human), "已完成全部挑战");
  EXPECT_EQ(ArenaSystem::GetEmpowerParam(12), "12%");
}

TEST_F(ArenaTest, TheLaddersKeepToTheirRacesAndShowEveryHumanAndChaosBeing) {
  std::set<std::string> seen;
  for (const ArenaType type : {ArenaType::Human, ArenaType::Monster, ArenaType::Chaos})
    for (const ArenaStage& stage : ConfigManager::GetArenaConfig()->GetStages(type)) {
      EXPECT_TRUE(stage.enemyIds.size() >= 2 && stage.enemyIds.size() <= 4);
      for (const std::string& id : stage.enemyIds) {
        EXPECT_EQ(ConfigManager::GetCharacterConfig(id).race, ArenaSystem::GetRequiredRace(type)) << id;
        seen.insert(id);
      }
    }
  // The other direction: whoever is not a monster, a boss or the transformed shape of another
  // character must appear on some ladder.
  for (const CharacterConfig* fighter : ConfigManager::GetAllCharacterConfigs())
    if (fighter->race != Race::Monster && !fighter->isBoss && fighter->transformSourceId.empty())
      EXPECT_TRUE(seen.contains(fighter->characterId)) << fighter->characterId;
}

TEST_F(ArenaTest, ALordCostsItsTicketAndBringsTheMinionsOfItsLevel) {
  Field({"InternMage"});
  EXPECT_FALSE(ArenaSystem::IsUnlocked() || ArenaSystem::GetCurrentLordEntry());
  player.highestClearedLevel = 8;
  EXPECT_FALSE(ArenaSystem::SetCurrentLord("Demon"));
  // Written past the check that has just refused it, as an old choice might be. The current lord
  // must then fall back to one within reach.
  player.SetLordSelected("Demon");
  EXPECT_EQ(ArenaSystem::GetCurrentLordEntry()->characterId, "Bear");
  EXPECT_EQ(ArenaSystem::TryStartLordChallenge("Demon"), "已完成全部挑战");
  // One crystal short of the price of 20. The refusal must leave no battle pending.
  player.crystal = 19;
  EXPECT_EQ(ArenaSystem::TryStartLordChallenge("AncientTreant"), "水晶不足");
  EXPECT_FALSE(ArenaSystem::IsPendingLordBattle());

  player.crystal = 20;
  EXPECT_EQ(ArenaSystem::TryStartLordChallenge("AncientTreant"), "");
  std::vector<std::string> ids;
  // The lord comes first and its minions after it, all at the player's level.
  for (const EnemySpawn& enemy : ArenaSystem::BuildPendingLordEnemy()) {
    ids.push_back(enemy.enemyId);
    EXPECT_EQ(enemy.level, player.PlayerLevel());
  }
  EXPECT_THAT(ids, ElementsAre("AncientTreant", "Mushroom", "Bush"));
  // A defeat pays nothing and does not give the 20 crystals back, but the day's first win is still
  // to be had.
  EXPECT_TRUE(ArenaSystem::SettleLordChallenge(false).empty());
  EXPECT_EQ(player.crystal, 0);
  EXPECT_TRUE(ArenaSystem::IsLordFirstWinAvailableToday("AncientTreant"));
}

TEST_F(ArenaTest, TheFirstSweepOfTheDayGivesTheHighestStarsForEachLord) {
  player.highestClearedLevel = 100;
  // With a ticket in hand, the empty result can only come from the codex.
  player.sweepTicket = 1;
  EXPECT_TRUE(ArenaSystem::SweepLord("Demon").empty()) << "not in the codex yet";
  for (const char* lord : {"Demon", "Hydra"}) {
    player.MarkCodexUnlocked(lord);
    player.sweepTicket = 30;
    std::vector<int> stars;
    // A sweep takes one ticket. The second entry of its rewards is the gem, looked up by its uid
    // to read its stars.
    for (int i = 0; i < 30; ++i)
      stars.push_back(player.GetSoulGemByUID(ArenaSystem::SweepLord(lord).at(1).Id)->StarCap);
    EXPECT_EQ(stars[0], 7);
    // The first gem has 7 stars, so a lower one must be among the other 29. No more is asked of
    // them.
    EXPECT_LT(std::ranges::min(stars), 7);
    EXPECT_TRUE(ArenaSystem::SweepLord(lord).empty()) << "no ticket is left";
    EXPECT_EQ(player.CountServantsByCharacter(lord), 30);
  }
  // Puts the last win a day back, which opens the first win again without moving the clock.
  --player.lordDailyDayStamp;
  EXPECT_TRUE(ArenaSystem::IsLordFirstWinAvailableToday("Demon"));
}

// --- The exploration team, while another one is active

TEST_F(ArenaTest, AVisitDoesNotBringBackTheWoundsOfTheLastRun) {
  Field({"InternMage"});
  // The wound is stored with the team before the members are reset, so the stored state is older
  // than the reset. Returning from the arena must not bring those 3 hit points back.
  explore.GetSlots()[0]->battleAttributes.SetHp(3);
  explore.SyncBattleResult();
  explore.SaveActiveFormation();
  explore.ResetMembers();
  explore.SwitchFormation(FormationKey::ArenaHuman);
  explore.EnsureExploreFormation();
  EXPECT_EQ(explore.GetSlots()[0]->battleAttributes.Hp(), explore.GetSlots()[0]->battleAttributes.MaxHp());
}

TEST_F(ArenaTest, ASaveHoldsTheTeamThatLoadingMakesActive) {
  Field({"InternMage", "Wolf"});
  // With no battle pending, loading returns to the exploration team. With one pending, the arena's
  // team has to stay, since the battle is still to be fought.
  for (const bool isPending : {false, true}) {
    explore.SwitchFormation(FormationKey::ArenaMonster);
    Field({"Bear"});
    if (isPending) ArenaSystem::TryStartChallenge(ArenaType::Monster);
    explore.LoadSnapshot(explore.ToSnapshot());
    EXPECT_EQ(explore.GetSlots()[0]->CharacterId(), isPending ? "Bear" : "InternMage");
    // Saved while the Bear's team was active, the exploration team must still have both members.
    // This also puts it back for the next pass.
    explore.EnsureExploreFormation();
    EXPECT_EQ(explore.GetMembers().size(), 2);
  }
}

}  // namespace
}  // namespace sixfold
