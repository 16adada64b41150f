// Fusion, purification, inheritance and release.
#include "roster/FusionSystem.h"

#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "explore/ExploreData.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using enum AttributeKey;

// Gives each test a million gold, fixed random states and a small set of characters whose numbers
// can be worked out by hand. Fusion rolls and the hybrid award draw from separate generators, so a
// test can check each of them alone.
struct FusionTest : testing::Test {
  FusionTest() {
    player.gold = 1'000'000;
    player.rngStates.Set("Fusion", 1);
    player.rngStates.Set("Fusion:Hybrid", 2);  // does not hit in its first draws
  }
  // The player owns the servant. The pointer must not be used once the servant has been sacrificed
  // or released.
  Servant* Add(const char* id, int rank = 0) {
    Servant* servant = player.AddServant(id, 1).get();
    servant->SetRank(rank);
    return servant;
  }
  // Returns its argument, so that it can wrap Add inside a call.
  Servant* With(AttributeKey key, int aptitude, Servant* servant) {
    servant->SetAptitude(key, aptitude);
    return servant;
  }
  // Six monsters that are not spare, each for another reason.
  void AddKeptWolves() {
    Add("Wolf", 1);
    Add("Wolf")->SetStarred(true);
    Add("Wolf")->SetDevoured(0, {});
    // A fresh wolf has three skills, so a list of one marks it as changed.
    Add("Wolf")->SetSkills({"Bite"});
    // One point above the configured 10 is enough to keep it.
    With(Luck, 11, Add("Wolf"));
    explore.AssignSlot(4, Add("Wolf")->uid);
    explore.SwitchFormation(FormationKey::MonsterTrial);  // it now stands in a stored formation only
  }

  // Declared before `player`, so that the data is initialised with these tables in place. The boar
  // beats the wolf by 10 in Strength and by 1 in Luck only, and its skills hold a duplicate, one
  // the wolf knows, an SP skill and an assist skill. The red slime's Luck of 9 is below the wolf's
  // 10, so it has nothing to offer a wolf.
  ConfigOverride configs{{{"Assets/Configs/SkillConfigs/Test.json", R"([
      {"skillId": "Bite"}, {"skillId": "Howl"}, {"skillId": "Ram"}, {"skillId": "Dig"},
      {"skillId": "Frenzy", "isSpSkill": true}, {"skillId": "Cheer", "isAssist": true}])"},
                          {"Assets/Configs/CharacterConfigs/Test.json", R"([
      {"characterId": "Mage", "initAttributes": {"Strength": 99}},
      {"characterId": "Phoenix", "race": "Chaos", "initAttributes": {"Strength": 10}},
      {"characterId": "Wolf", "race": "Monster", "skills": ["Bite", "Frenzy", "Howl"], "initAttributes":
       {"Strength": 10, "Intelligence": 10, "Constitution": 10, "Tenacity": 10, "Agility": 10, "Luck": 10}},
      {"characterId": "Boar", "race": "Monster", "skills": ["Ram", "Bite", "Dig", "Frenzy", "Cheer", "Ram"],
       "initAttributes": {"Strength": 20, "Luck": 11}},
      {"characterId": "Hybrid", "race": "Monster", "initAttributes": {"Strength": 6, "Agility": 40}},
      {"characterId": "RainbowSlime", "race": "Monster", "initAttributes": {"Luck": 900}},
      {"characterId": "Slime", "race": "Monster", "initAttributes": {"Strength": 1000}},
      {"characterId": "RedSlime", "race": "Monster", "element": "Fire", "initAttributes": {"Luck": 9}},
      {"characterId": "BlueSlime", "race": "Monster", "element": "Ice", "initAttributes": {"Luck": 19}},
      {"characterId": "GreenSlime", "race": "Monster", "element": "Wood", "initAttributes": {"Luck": 19}},
      {"characterId": "PurpleSlime", "race": "Monster", "element": "Electric", "initAttributes": {"Luck": 19}},
      {"characterId": "LightSlime", "race": "Monster", "element": "Light", "initAttributes": {"Luck": 19}},
      {"characterId": "BlackSlime", "race": "Monster", "element": "Dark", "initAttributes": {"Luck": 19}}])"}}};
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
  ExploreData& explore = DataManager::GetExploreData();
};

TEST_F(FusionTest, RefusalsComeInTheirOrderAndChangeNothing) {
  Servant* wolf = Add("Wolf");
  Servant* fallen = Add("Boar");
  fallen->SetDead(true);
  Servant* duePromotion = With(Tenacity, 34, Add("Wolf", 1));
  // Several pairs break more than one rule, and the text shows which is checked first. A wolf
  // fused with itself is also a pair of one kind, for example, and the fallen boar could not be
  // paid for either.
  const std::tuple<Servant*, Servant*, const char*> cases[] = {{nullptr, fallen, "无效的合成对象"},
                                                               {wolf, Add("Mage"), "只有魔物可以参与合成"},
                                                               {wolf, fallen, "阵亡的魔物无法参与合成"},
                                                               {wolf, wolf, "主魔物和祭品不能是同一只"},
                                                               {wolf, duePromotion, "融合需要两只不同种类的魔物"},
                                                               {duePromotion, Add("RedSlime"), "祭品没有可提升的资质"},
                                                               {duePromotion, Add("Boar", 1), "请先进阶再融合/提纯"},
                                                               {wolf, Add("Boar"), "金币不足"}};
  // Too little for any fusion or purification here, but the lack of gold is reported only when
  // nothing else is wrong.
  player.gold = 30;
  const size_t owned = player.servants.size();
  for (const auto& [main, sacrifice, reason] : cases) EXPECT_EQ(FusionSystem::Fuse(main, sacrifice).FailReason, reason);
  EXPECT_EQ(FusionSystem::Purify(wolf, Add("Boar")).FailReason, "提纯需要两只相同种类的魔物");
  EXPECT_EQ(FusionSystem::Purify(duePromotion, wolf).FailReason, "请先进阶再融合/提纯");
  EXPECT_EQ(FusionSystem::Purify(wolf, duePromotion).FailReason, "金币不足");
  // The one extra servant is the boar added for the first Purify call; those of the table were
  // added before the count. The generator state of 1 shows that no refusal drew a number.
  EXPECT_EQ(std::tuple(player.gold, player.servants.size(), player.rngStates.Get("Fusion")),
            std::tuple(30, owned + 1, 1u));

  // Exactly the price of a boar of rank 2. A sacrifice of higher rank lifts the main monster to
  // its own rank, so the promotion that was due no longer stands in the way.
  player.gold = 62;
  const FusionResult lifted = FusionSystem::Fuse(duePromotion, Add("Boar", 2));
  EXPECT_EQ(std::tuple(lifted.Success, lifted.RankBefore, lifted.RankAfter, player.gold), std::tuple(true, 1, 2, 0));
}

TEST_F(FusionTest, FusionAbsorbsAShareOfEachGapAndConsumesTheSacrifice) {
  std::set<int> gains;
  for (int i = 0; i < 300; ++i) {
    const FusionResult result = FusionSystem::Fuse(Add("Wolf"), Add("Boar"));
    ASSERT_EQ(result.Changes.size(), 6u);
    // The gap in Strength is 20 - 10 = 10, so the gains are tenths of it: at rank 0 between 2 and
    // 5 points, and 300 fusions must show each of them.
    gains.insert(result.Changes[0].After - 10);
    // The boar has no Intelligence to offer, and a weaker sacrifice must not pull the wolf down.
    EXPECT_FALSE(result.Changes[1].Changed());
    EXPECT_EQ(result.Changes[5].After, 11) << "a gap of one point is absorbed whole";
  }
  EXPECT_THAT(gains, ElementsAre(2, 3, 4, 5));
  EXPECT_EQ(player.CountServantsByCharacter("Boar"), 0);

  Servant *wolf = Add("Wolf"), *boar = Add("Boar", 1);
  // The boar's aptitudes add up to 20 + 11 = 31. Rank 1 costs half as much again, 46.5, and rank 2
  // double, the 62 paid in the test above.
  EXPECT_EQ(FusionSystem::GetFuseCost(boar), 47) << "46.5, rounded up";
  float low = 0, high = 0;
  FusionSystem::GetFuseAbsorbPercentRange(boar, wolf, Strength, low, high);
  EXPECT_EQ(std::pair(low, high), std::pair(60.f, 85.f));

  explore.AssignSlot(2, wolf->uid);
  explore.AssignSlot(3, boar->uid);
  // Read from the formation and not from the wolf, since the fusion has to reach the slot's
  // attributes too. The sacrifice's slot must end up empty.
  const int strength = explore.GetSlots()[2]->attributes.Strength();
  FusionSystem::Fuse(wolf, boar);
  EXPECT_GT(explore.GetSlots()[2]->attributes.Strength(), strength);
  EXPECT_FALSE(explore.GetSlots()[3]);
}

TEST_F(FusionTest, HybridsAbsorbEverythingAndComeAtTheLatestOnTheHundredthFusion) {
  // Fusing with a hybrid neither draws a number nor counts towards the hundred. The count
  // therefore stays at 98, the next fusion makes it 99, and the one after is the hundredth.
  player.SetHybridFusionPityCount(98);
  const FusionResult whole = FusionSystem::Fuse(Add("Wolf"), Add("Hybrid"));
  EXPECT_EQ(whole.Changes[4].After, 40);
  EXPECT_EQ(std::tuple(player.rngStates.Get("Fusion"), player.rngStates.Get("Fusion:Hybrid")), std::tuple(1u, 2u));

  EXPECT_FALSE(FusionSystem::Fuse(Add("Wolf"), Add("Boar")).HybridAwarded);
  EXPECT_TRUE(FusionSystem::Fuse(Add("Wolf"), Add("Boar")).HybridAwarded);
  // The sacrificed hybrid is gone, so the one counted here is the award, which also starts the
  // count anew.
  EXPECT_EQ(std::pair(player.HybridFusionPityCount(), player.CountServantsByCharacter("Hybrid")), std::pair(0, 1));

  int hits = 0;
  for (int i = 0; i < 20'000; ++i) {
    // Keeps the guarantee out of the way, so that only the chance of one in a hundred is measured:
    // 200 of 20000, with a tolerance of about three standard deviations.
    player.SetHybridFusionPityCount(0);
    hits += FusionSystem::RollAndAwardHybrid();
  }
  EXPECT_NEAR(hits, 200, 45);
}

TEST_F(FusionTest, AnUnbrokenChainOfSevenSlimesAwardsTheRainbowSlime) {
  const auto fuse = [&](const char* id) { return FusionSystem::Fuse(Add("Slime"), Add(id)).RainbowSlimeAwarded; };
  fuse("RedSlime");
  // The main slime and the red one each set their bit. A fusion with anything but a slime clears
  // them all.
  EXPECT_EQ(player.SlimeChainMask(), 0b11);
  fuse("Boar");
  EXPECT_EQ(player.SlimeChainMask(), 0);
  // The rainbow slime in the middle neither breaks the chain nor counts as a link: the plain slime
  // and five colours make six, and the black one is the seventh.
  for (const char* id : {"RedSlime", "BlueSlime", "GreenSlime", "RainbowSlime", "PurpleSlime", "LightSlime"})
    EXPECT_FALSE(fuse(id)) << id;
  EXPECT_TRUE(fuse("BlackSlime"));
  EXPECT_EQ(std::pair(player.SlimeChainMask(), player.CountServantsByCharacter("RainbowSlime")), std::pair(0, 1));
}

TEST_F(FusionTest, PurificationFollowsItsScaledTable) {
  // The other weights are scaled and the first takes what is left of 100: 100 - 7.5 - 22.5 - 4 - 1
  // = 65.
  EXPECT_THAT(FusionSystem::ScalePurifyWeights(0.5f), ElementsAre(65, 7.5f, 22.5f, 4, 1));
  // Here the scaled weights add up to 210, so the first stops at 0 instead of going negative.
  EXPECT_THAT(FusionSystem::ScalePurifyWeights(3), ElementsAre(0, 45, 135, 24, 6));
  EXPECT_FLOAT_EQ(FusionSystem::GetPurifyExpectedDelta(Add("Wolf"), nullptr, Luck), 0.52f);

  std::map<int, int> rolled;
  for (int i = 0; i < 2000; ++i) {
    // The main monster is made outside the player's list and dropped after each round, so every
    // purification starts from the configured aptitudes.
    const auto main = Servant::Create("Wolf", 1);
    // The loop binds to a member of the temporary result, which keeps the whole result alive until
    // the loop ends.
    for (const AptitudeChange& change : FusionSystem::Purify(main.get(), Add("Wolf")).Changes)
      ++rolled[change.After - change.Before];
  }
  // 2000 purifications of six aptitudes make 12000 rolls, so dividing by 120 gives per cent.
  for (const auto& [weight, delta] : FusionSystem::PurifyTable()) EXPECT_NEAR(rolled[delta] / 120.0, weight, 1.5);
  EXPECT_EQ(player.gold, 1'000'000 - 2000 * 60);

  // An aptitude that is already 0 must not be rolled below it.
  for (int i = 0; i < 50; ++i)
    EXPECT_GE(FusionSystem::Purify(With(Strength, 0, Add("Wolf")), Add("Wolf")).Changes.at(0).After, 0);
}

TEST_F(FusionTest, BatchesTakeOnlySpareUndevelopedCopies) {
  AddKeptWolves();
  Servant *main = Add("Wolf"), *excluded = Add("Wolf");
  Add("Wolf")->SetDead(true);
  Add("Boar");
  for (int i = 0; i < 99; ++i) Add("Wolf");
  // Starts as true to prove that the call also writes false.
  bool trimmed = true;
  EXPECT_EQ(FusionSystem::CollectBatchPurifySacrifices(main, excluded, trimmed).size(), 99u);
  EXPECT_FALSE(trimmed);
  // Without the exclusion there are 100 candidates, one more than a batch takes.
  EXPECT_EQ(FusionSystem::CollectBatchPurifySacrifices(main, nullptr, trimmed).size(), 99u);
  EXPECT_TRUE(trimmed);

  // The 99 wolves, `main`, `excluded` and the fallen one. A release may take the dead, while a
  // purification may not.
  EXPECT_EQ(RankSystem::CollectBatchReleasables().at("Wolf").size(), 102u) << "the fallen one too";
  EXPECT_EQ(RankSystem::ReleaseMonstersBatch("Wolf", 0), 0);
  EXPECT_EQ(RankSystem::ReleaseMonstersBatch("Wolf", 2), 2);
  // Asking for more than there are releases the 100 that are left. The six kept wolves survive it
  // all.
  EXPECT_EQ(RankSystem::ReleaseMonstersBatch("Wolf", 500), 100);
  EXPECT_EQ(RankSystem::ReleaseMonstersBatch("Wolf", 1), 0);
  EXPECT_EQ(player.CountServantsByCharacter("Wolf"), 6);
}

// At the level cap a trained monster has no experience either. Wild wolves reach level 10 before the map of level 60.
TEST_F(FusionTest, ATrainedMonsterIsToldFromACatch) {
  player.highestClearedLevel = 60;
  Servant *caught = Add("Wolf"), *capped = Add("Wolf"), *lord = Add("Slime"), *young = Add("Wolf"),
          *fallen = Add("Wolf");
  // Level 8 is within what the wild offers for a wolf, but level 60 is not. The slime at level 60
  // counts as a catch as long as its kind has not fought for the player.
  caught->level = 8, capped->level = lord->level = 60, young->exp = 1, fallen->dead = true;
  player.AddCodexBattleCount("Wolf", 1);
  Servant *skilled = Add("Wolf"), *filled = Add("Wolf", 2);
  skilled->SetSkills({"Bite"});
  filled->SetDevoured(0, {});
  const std::pair<Servant*, const char*> cases[] = {{caught, ""},
                                                    {lord, ""},
                                                    {capped, "不易再得"},
                                                    {young, "历练过"},
                                                    {fallen, "历练过"},
                                                    {skilled, "学过新技能"},
                                                    {With(Luck, 11, Add("Wolf")), "培养过资质"},
                                                    {filled, "吞噬过魂晶"}};
  // An empty text means untrained; otherwise it names the reason that the player is shown.
  for (const auto& [monster, training] : cases) EXPECT_EQ(FusionSystem::DescribeTraining(monster), training);
  player.AddCodexBattleCount("Slime", 1);
  EXPECT_TRUE(FusionSystem::IsTrained(lord)) << "its kind fights beside the player, too";

  // Lasts to the end of the test. A monster that the arena offers can be had again, so its high
  // level no longer proves training.
  const ConfigOverride arena{
      {{"Assets/Configs/ArenaConfigs/Test.json", R"({"lordChallenges": [{"characterId": "Slime"}]})"}}};
  EXPECT_FALSE(FusionSystem::IsTrained(lord)) << "the arena gives another one for a ticket";
}

TEST_F(FusionTest, BatchesBeginWithTheLowestLevelsAndEndWithTheTrained) {
  Servant* main = Add("Wolf");
  for (const int level : {12, 3, 9, 4}) Add("Wolf")->level = level;
  player.servants.back()->exp = 5;  // it has fought
  // Standing in the formation keeps `main` out of the release below, which names only a kind and
  // has no main monster to spare.
  explore.AssignSlot(0, main->uid);
  const auto levels = [](const auto& monsters) {
    std::vector<int> levels;
    for (const auto& monster : monsters) levels.push_back(monster->level);
    return levels;
  };
  bool trimmed = false;
  // The monster of level 4 would be second by level, but its experience puts it last. Releasing
  // two then takes levels 3 and 9.
  EXPECT_THAT(levels(FusionSystem::CollectBatchPurifySacrifices(main, nullptr, trimmed)), ElementsAre(3, 9, 12, 4));
  EXPECT_EQ(RankSystem::ReleaseMonstersBatch("Wolf", 2), 2);
  EXPECT_THAT(levels(RankSystem::CollectBatchReleasables().at("Wolf")), ElementsAre(12, 4));
}

TEST_F(FusionTest, InheritanceFillsThreePlacesThenReplaces) {
  Servant *wolf = Add("Wolf"), *boar = Add("Boar");
  // Bite is known already, Frenzy is an SP skill and Cheer an assist skill, and the second Ram is
  // dropped as a duplicate.
  EXPECT_THAT(FusionSystem::GetLearnableSkills(wolf, boar), ElementsAre("Ram", "Dig"));
  for (const char* id : {"Frenzy", "Cheer", "Howl", ""})
    EXPECT_EQ(FusionSystem::GetInheritError(wolf, boar, id, ""), "祭品没有可继承的该技能") << id;
  EXPECT_EQ(FusionSystem::GetInheritError(wolf, boar, "Bite", ""), "主魔物已掌握该技能");
  // The SP skill takes none of the three places, so one is still free: Ram is added at the end and
  // Bite stays, though it was named for replacement.
  EXPECT_TRUE(FusionSystem::Inherit(wolf, boar, "Ram", "Bite").Success);
  EXPECT_THAT(wolf->skillIds, ElementsAre("Bite", "Frenzy", "Howl", "Ram"));

  // The first boar went with the inheritance, so another is needed. The two refusals that follow
  // leave this one unspent for the third try.
  boar = Add("Boar");
  EXPECT_EQ(FusionSystem::Inherit(wolf, boar, "Dig", "").FailReason, "技能栏已满，请选择要替换的技能");
  EXPECT_EQ(FusionSystem::Inherit(wolf, boar, "Dig", "Frenzy").FailReason, "SP技能无法被替换");
  // The new skill takes the place of the replaced one, so the order of the others holds.
  EXPECT_TRUE(FusionSystem::Inherit(wolf, boar, "Dig", "Howl").Success);
  EXPECT_THAT(wolf->skillIds, ElementsAre("Bite", "Frenzy", "Dig", "Ram"));
  // Two inheritances at 60 each; the refusals cost nothing.
  EXPECT_EQ(player.gold, 1'000'000 - 120);
}

TEST_F(FusionTest, ReleaseRefundsHumansAndSparesChaosBeings) {
  for (const auto& [rank, refund] : {std::pair(0, 50), {1, 100}, {2, 250}, {6, 6050}}) {
    // Set back each round so that the balance equals the refund of that one release.
    player.crystal = 0;
    explore.AssignSlot(3, Add("Mage", rank)->uid);
    EXPECT_EQ(RankSystem::Release(explore.GetSlots()[3]->uid, false).RefundCrystal, refund);
    EXPECT_EQ(player.crystal, refund);
    EXPECT_FALSE(explore.GetSlots()[3]);
  }
  // A copy of the uid, since it is still needed after the servant is gone.
  const std::string phoenix = Add("Phoenix", 3)->uid;
  EXPECT_EQ(RankSystem::Release(phoenix, false).FailReason, "混沌角色无法被超度");
  // The second argument overrides the ban on chaos beings, but even at rank 3 nothing is refunded
  // for one.
  const ReleaseResult forced = RankSystem::Release(phoenix, true);
  EXPECT_EQ(std::tuple(forced.Success, forced.Race, forced.RefundCrystal), std::tuple(true, Race::Chaos, 0));
  EXPECT_EQ(RankSystem::Release(phoenix, true).FailReason, "无效的角色");
}

}  // namespace
}  // namespace sixfold
