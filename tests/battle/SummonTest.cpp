// Who joins in the middle of a battle, where, and how it goes again.
#include "gtest/gtest.h"
#include "support/TestBattle.h"

using namespace sixfold;

namespace {

// Each call builds a new fighter, so no two summons share their data; the uid is how a test finds
// it again in the scene.
std::shared_ptr<CharacterData> Summoned(const std::string& uid) {
  const auto data = TestBattle::Make({.characterId = "Mouse", .uid = uid});
  data->MarkAsSummon();
  return data;
}

}  // namespace

TEST(Summon, TakesTheFirstFreePlaceOfItsSide) {
  TestBattle battle;
  BattleScene& scene = battle.Scene();
  Ally* hero = battle.AddAlly();
  Enemy* first = battle.AddEnemy();
  Enemy* second = battle.AddEnemy();

  EXPECT_FALSE(scene.TrySummon(nullptr, Summoned("nobody's")));
  EXPECT_FALSE(scene.TrySummon(hero, nullptr));
  // The hero and three summons fill the side. B stood in the front row, so its going frees a place
  // there.
  for (const char* uid : {"A", "B", "C"}) EXPECT_TRUE(scene.TrySummon(hero, Summoned(uid)));
  EXPECT_FALSE(scene.HasSummonVacancy(hero));
  EXPECT_FALSE(scene.TrySummon(hero, Summoned("D")));
  scene.DespawnSummon(scene.FindCharacterByUid("B"));
  EXPECT_FALSE(scene.FindCharacterByUid("B"));
  EXPECT_TRUE(scene.HasFrontSummonVacancy(hero));

  EXPECT_TRUE(scene.HasSummonVacancy(first));
  EXPECT_FALSE(scene.HasFrontSummonVacancy(first)) << "both front spots are taken";
  ASSERT_TRUE(scene.TrySummon(first, Summoned("E")));
  EXPECT_EQ(scene.FindCharacterByUid("E")->Row(), BattleRow::Back);
  // Far more damage than it has HP. The dead fighter's object outlives this, as its node is
  // compared below with that of F, which took over the spot.
  second->TakeDamage(100000);
  ASSERT_TRUE(scene.HasFrontSummonVacancy(first)) << "the dead leave their spot";
  ASSERT_TRUE(scene.TrySummon(first, Summoned("F")));
  EXPECT_EQ(scene.FindCharacterByUid("F")->GetNode().Parent(), second->GetNode().Parent());
}
