/*
 * Reads config records from small JSON texts, or builds them by hand, and checks what they work
 * out from their fields: display texts, lookups by level, day or stage, and the lists that
 * Problems() returns. Records that refer to skills or characters by id need those rows first, so
 * such tests put them in place with a ConfigOverride before they ask. Lookups outside the data are
 * expected to give an answer such as null, None, an empty text or the largest int, not to fail.
 */
#include <gmock/gmock.h>

#include "data/configs/ConfigTables.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Complaints of ReadJson fail the test without stopping it, since EXPECT_THAT lets the function go
// on and the caller still gets its record. T needs a default constructor. A field that the JSON
// leaves out keeps its default, and several tests below count on that.
template <class T>
T Read(std::string_view json) {
  T record;
  std::vector<std::string> problems;
  ReadJson(json, record, &problems);
  EXPECT_THAT(problems, IsEmpty());
  return record;
}

// Saves and data hold these numbers.
TEST(Enums, KeepTheirNumbers) {
  // An enumerator without a number of its own takes that of its predecessor plus one, so a new one
  // put in further up would move these.
  EXPECT_EQ(int(ElementType::Wood), 3);
  EXPECT_EQ(int(ElementType::Electric), 4);
  EXPECT_EQ(int(CoreType::None), 3);
  EXPECT_EQ(int(AttributeKey::DamageReduction), 18);
  EXPECT_EQ(int(BuffId::EarringRelease), 97);
  EXPECT_EQ(int(SkillActionType::CauseDamageRandomElement), 51);
  EXPECT_EQ(int(LootType::Trinket), 18);
  EXPECT_EQ(int(SoulGemAffixType::ElementElectric), 17);
  EXPECT_EQ(int(SoulGemAffixType::LuckPercent), 32);
}

// The override must live as long as the wolf is asked, because the record holds skill ids and
// looks up isAssist and assistEffects behind them.
TEST(CharacterConfig, KnowsItsSkills) {
  const ConfigOverride configs({{"Assets/Configs/SkillConfigs/Test.json", R"([{"skillId": "Bite"},
    {"skillId": "Help", "isAssist": true, "assistEffects": [{"type": "FollowFrontElement"}]}, {"skillId": "Idle", "isAssist": true}])"}});
  auto wolf =
      Read<CharacterConfig>(R"({"characterId": "Wolf", "actionCount": 0, "skills": ["Bite"], "assistSkill": "Help"})");
  // The JSON says 0 actions, but the answer is 1: a character gets at least one.
  EXPECT_EQ(wolf.ActionCount(), 1);
  EXPECT_THAT(wolf.SkillIds(), ElementsAre("Bite"));
  EXPECT_EQ(wolf.AssistSkillId(), "Help");
  EXPECT_THAT(wolf.Problems(), IsEmpty());

  // The two skills change places. Bite is no assist skill, so AssistSkillId() answers with an
  // empty text instead of its id, and Problems() names both misplacements, the assist slot first.
  wolf.assistSkill = "Bite", wolf.skills = {"Help"};
  EXPECT_EQ(wolf.AssistSkillId(), "");
  EXPECT_THAT(wolf.Problems(), ElementsAre("[Wolf] assistSkill 挂了非援助技能（Bite），请勾选其 isAssist 或更换技能",
                                           "[Wolf] 战斗技能列表里混入了援助专用技能（Help），请移除"));
  // Idle is marked as an assist skill but lists no effects. The empty battle list adds no problem
  // of its own.
  wolf.assistSkill = "Idle", wolf.skills = {};
  EXPECT_THAT(wolf.Problems(), ElementsAre("[Wolf] 援助技能（Idle）未配置 assistEffects 效果列表，援助将不生效"));
}

TEST(RegionConfig, DescribesWhatItsEnemiesGain) {
  // A bonus is shown as name, plus sign and percent with at most one decimal, so 0.25 reads 0.3%,
  // while the buff parameter keeps 0.25. DamageBonus appears under its enum name. The six basic
  // attributes shrink to 全属性 when their percents are equal, in whatever order they come; with Luck
  // at 12.5 against 10 for the others, they are listed one by one.
  const struct {
    const char* bonuses;
    const char* text;
    const char* param;
  } cases[] = {
      {"[]", "", ""},
      {R"([{"attribute": "MaxHp", "percent": 15}])", "生命+15%", "MaxHp:15"},
      {R"([{"attribute": "DamageBonus", "percent": 0.25}, {"attribute": "Crit", "percent": 2}])",
       "DamageBonus+0.3% 暴击率+2%", "DamageBonus:0.25,Crit:2"},
      {R"([{"attribute": "Luck", "percent": 10}, {"attribute": "Agility", "percent": 10}, {"attribute": "Tenacity", "percent": 10},
           {"attribute": "Constitution", "percent": 10}, {"attribute": "Intelligence", "percent": 10}, {"attribute": "Strength", "percent": 10}])",
       "全属性+10%", "Luck:10,Agility:10,Tenacity:10,Constitution:10,Intelligence:10,Strength:10"},
      {R"([{"attribute": "Strength", "percent": 10}, {"attribute": "Intelligence", "percent": 10}, {"attribute": "Constitution", "percent": 10},
           {"attribute": "Tenacity", "percent": 10}, {"attribute": "Agility", "percent": 10}, {"attribute": "Luck", "percent": 12.5}])",
       "力量+10% 智力+10% 体质+10% 韧性+10% 敏捷+10% 幸运+12.5%",
       "Strength:10,Intelligence:10,Constitution:10,Tenacity:10,Agility:10,Luck:12.5"},
  };
  for (const auto& [bonuses, text, param] : cases) {
    // Format fills in {0} and leaves the braces of the JSON around it as they are.
    const auto region = Read<RegionConfig>(Format(R"({"enemyAttributeBonuses": {0}})", bonuses));
    EXPECT_EQ(region.EnemyBonusDisplayText(), text);
    EXPECT_EQ(region.BuildEnemyBonusBuffParam(), param);
  }
}

TEST(RegionConfig, ShowsTheDayWhereTheNightHasNoPicture) {
  const auto region =
      Read<RegionConfig>(R"({"background": "Day", "nightBackground": "Night", "battleBackground": "Field"})");
  EXPECT_EQ(region.GetBackground(true).Address(), "Night");
  EXPECT_EQ(region.GetBackground(false).Address(), "Day");
  // No battle picture for the night is given, so night fights show Field as well.
  EXPECT_EQ(region.GetBattleBackground(true).Address(), "Field");
}

// The formula gives 50 + 50 * level: 100 for level 1, and 50 + 4950 = 5000 for level 99. Levels 0
// and 100 have no next level and need the largest int, which keeps them from levelling up.
TEST(LevelExpConfig, FollowsItsTableThenTheFormula) {
  LevelExpConfig levels;
  for (const auto& [level, need] :
       {std::pair(1, 100), {2, 150}, {10, 550}, {99, 5000}, {100, 2147483647}, {0, 2147483647}})
    EXPECT_EQ(levels.GetExpToNext(level), need) << level;
  // Entry 0 belongs to level 1. A 0 in the table means that the formula holds, so level 2 needs
  // 150 again; level 4 lies behind the table's end and needs 50 + 200 = 250.
  levels.overrides = {80, 0, 200};
  for (const auto& [level, need] : {std::pair(1, 80), {2, 150}, {3, 200}, {4, 250}})
    EXPECT_EQ(levels.GetExpToNext(level), need) << level;
}

// Tile types may be written as names or as numbers, as the two tiles show. What a run does to its
// copy must not reach the config, which later runs are copied from.
TEST(LevelConfig, GivesEachRunACopyOfItsMap) {
  const auto level = Read<LevelConfig>(R"({"map": {"width": 2, "height": 1, "tiles": [{"type": "Road"},
    {"type": 3, "enemies": [{"enemyId": "Wolf", "level": 0, "rank": 9}]}]}})");
  ExploreMapData run = *level.CloneMap();
  // Level 0 was raised to 1 and rank 9 lowered to 6, so fights get values within their range
  // whatever the data says.
  EXPECT_EQ(run.GetTileData(1, 0)->enemies.at(0).level, 1);
  EXPECT_EQ(run.GetTileData(1, 0)->enemies.at(0).rank, 6);
  run.GetTileData(1, 0)->MarkTriggered();
  run.SetTile(0, 0, ExploreTileType::Obstacle);
  // The map is 2 wide, so column 2 lies outside: writing there does nothing, and reading there
  // gives Empty.
  run.SetTile(2, 0, ExploreTileType::Boss);
  EXPECT_FALSE(level.Map()->GetTileData(1, 0)->isTriggered);
  EXPECT_EQ(level.Map()->GetTile(0, 0), ExploreTileType::Road);
  EXPECT_EQ(run.GetTile(2, 0), ExploreTileType::Empty);
  EXPECT_EQ(run.GetTile(0, -1), ExploreTileType::Empty);
  EXPECT_EQ(LevelConfig().CloneMap(), std::nullopt);

  // The start column is the middle one, 11 / 2 = 5, and 11 * 30 tiles make 330.
  const ExploreMapData empty = ExploreMapData::CreateEmpty(11, 30);
  EXPECT_EQ(empty.startX, 5);
  EXPECT_EQ(empty.tiles.size(), 330u);
}

// Entries with the same id are added up, 1 + 2 = 3. Those without an id or with a count of 0 are
// left out, and CreateItem turns a negative count into 0.
TEST(ExploreRewardData, SumsItsItems) {
  const ExploreRewardData reward{0, {{"HpPotionS", 1}, {"HpPotionS", 2}, {"", 5}, {"Torch", 0}}};
  EXPECT_EQ(reward.GetItemCounts(), (OrderedMap<std::string, int>{{"HpPotionS", 3}}));
  EXPECT_EQ(ExploreRewardData::CreateItem("Torch", -1).items.at(0).count, 0);
}

// A new pool is open to everybody. The cleared level counts inclusively, so 10 opens what 9 does
// not. With timed activation the second argument must have reached the third: 5000 opens at 5000
// but not at 5001, and an empty third argument keeps the pool closed.
TEST(SummonPoolConfig, OpensByLevelAndTime) {
  SummonPoolConfig pool;
  EXPECT_TRUE(pool.IsUnlocked(0, 0, {}));
  pool.unlockClearedLevel = 10;
  EXPECT_FALSE(pool.IsUnlocked(9, 0, {}));
  EXPECT_TRUE(pool.IsUnlocked(10, 0, {}));
  pool.requiresTimedActivation = true;
  EXPECT_FALSE(pool.IsUnlocked(10, 5000, {}));
  EXPECT_TRUE(pool.IsUnlocked(10, 5000, 5000));
  EXPECT_FALSE(pool.IsUnlocked(10, 5000, 5001));
}

TEST(SummonPoolConfig, SaysWhichRulesItBreaks) {
  const ConfigOverride configs({{"Assets/Configs/CharacterConfigs/Test.json", R"([
    {"characterId": "Man", "race": "Human"}, {"characterId": "Wolf", "race": "Monster"}, {"characterId": "Shade", "race": "Chaos"}])"}});
  // This pool breaks no rule, so each problem reported after the next change comes from that
  // change.
  auto pool = Read<SummonPoolConfig>(
      R"({"poolId": "Test", "humanPool": ["Man"], "chaosPool": ["Shade"], "directedEnabled": true})");
  EXPECT_THAT(pool.Problems(), IsEmpty());
  // One change for each of the five messages, which must come in this order. The 950 in the last
  // one is the default price of ten ordinary draws; the JSON does not mention it.
  pool.humanPool = {"Wolf"}, pool.chaosPool = {"Man", "Shade"}, pool.upCharacter = "Shade", pool.directedCostTen = 900;
  EXPECT_THAT(pool.Problems(),
              ElementsAre("[Test] 人类池混入了非人类角色（Wolf）", "[Test] 混沌池混入了非混沌角色（Man）",
                          "[Test] Up角色不应重复出现在混沌池里（chaosPool 是 upRate 未命中时的均分池）",
                          "[Test] Up池不应开放定向招募（Up概率提升与定向必出语义冲突，定向只给非Up常驻池）",
                          "[Test] 定向十连花费（900）低于普通十连花费（950），请确认是否有意为之"));
  pool = Read<SummonPoolConfig>(R"({"poolId": "Test", "upCharacter": "Man", "chaosRate": 0})");
  EXPECT_THAT(pool.Problems(), ElementsAre("[Test] Up角色不是混沌角色（Man）"));
  // Reading anew drops the earlier changes. Here chaosRate 0 and an empty chaos pool are reported
  // separately, since each alone makes directed draws pointless.
  pool = Read<SummonPoolConfig>(R"({"poolId": "Test", "directedEnabled": true, "chaosRate": 0})");
  EXPECT_THAT(pool.Problems(), ElementsAre("[Test] 开放定向但 chaosRate<=0，不会产出混沌角色，定向无意义",
                                           "[Test] 开放定向但混沌池为空，无可选定向角色"));
}

// An item counts under its item id, while goods of another kind, here Crystal, count under the
// name of the kind.
TEST(ChaosShopEntry, CountsByItemOrKind) {
  EXPECT_EQ(Read<ChaosShopEntry>(R"({"goodsType": "Item", "itemId": "HpPotionS"})").GoodsId(), "HpPotionS");
  EXPECT_EQ(Read<ChaosShopEntry>(R"({"goodsType": "Crystal"})").GoodsId(), "Crystal");
}

TEST(ArenaConfig, CountsStagesFromOne) {
  ArenaConfig arena;
  // The two numbers are places in the enemy list. Stage 1 shows place 2, which is C; stage 3 has
  // -1 there and shows place 1, which is B. With -1 twice, stage 2 shows its first enemy, and
  // stage 4 has none to show.
  arena.monsterStages = {{{"A", "B", "C"}, 2, 5}, {{"A", "B"}, -1, -1}, {{"A", "B"}, -1, 1}, {}};
  EXPECT_EQ(arena.GetStage(ArenaType::Monster, 0), nullptr);
  EXPECT_EQ(arena.GetStage(ArenaType::Monster, 5), nullptr);
  EXPECT_EQ(arena.GetStage(ArenaType::Human, 1), nullptr);
  for (const auto& [stage, shown] : {std::pair(1, "C"), {2, "A"}, {3, "B"}, {4, ""}})
    EXPECT_EQ(arena.GetStage(ArenaType::Monster, stage)->DisplayEnemyId(), shown);
}

TEST(MonsterTrialConfig, KnowsTheElementOfTheDay) {
  MonsterTrialConfig trial;
  // The weekday is the place in the list, so day 1 gives element 2, Ice. Day 2 holds 99, which is
  // no element, and days -1 and 7 lie outside; these give None.
  trial.weekdayElements = {1, 2, 99};
  EXPECT_EQ(trial.GetElementForWeekday(1), ElementType::Ice);
  for (const int day : {-1, 2, 7}) EXPECT_EQ(trial.GetElementForWeekday(day), ElementType::None);
}

TEST(BountyConfig, HasNoPoolsOutside) {
  BountyConfig bounty;
  // Two reward tiers serve the two lower difficulties, so Mid gets the second and High gets null.
  bounty.rankPools.resize(2), bounty.difficultyRewards = {{1, 1}, {2, 2}};
  EXPECT_EQ(bounty.GetPool(-1), nullptr);
  EXPECT_EQ(bounty.GetPool(2), nullptr);
  EXPECT_EQ(bounty.GetRewardTier(BountyDifficulty::Mid)->Gold(), 2);
  EXPECT_EQ(bounty.GetRewardTier(BountyDifficulty::High), nullptr);
}

TEST(ActivityConfig, ReadsItsDays) {
  // Stamps count days from the start of 1970. For 19782, 54 years of 365 days and 13 leap days
  // make 19723, and 31 + 28 days make the other 59. An unreadable text gives an empty optional,
  // because 0 is a valid day.
  const struct {
    const char* date;
    std::optional<int> day;
  } cases[] = {{"1970-01-01", 0},
               {"2026-10-01", 20727},
               {" 2026/10/1 08:30", 20727},
               {"2024-02-29", 19782},
               {"2026-02-29", {}},
               {"2026-13-01", {}},
               {"", {}},
               {"soon", {}},
               {"2026-10", {}},
               {"99999-01-01", {}}};
  for (const auto& [date, day] : cases) EXPECT_EQ(ActivityConfig::ParseDayStamp(date), day) << date;
  EXPECT_EQ(ActivityConfig::DayStampToDateString(0), "1970-01-01");
  EXPECT_EQ(ActivityConfig::DayStampToDateString(19782), "2024-02-29");

  ActivityConfig activity;
  EXPECT_EQ(activity.GetStartDayStamp(), std::nullopt);
  EXPECT_EQ(activity.GetEndDayStamp(), 20727);
  // A blank end becomes the largest int, so the activity never ends, while a blank start gives an
  // empty optional.
  activity.endDateBeijing = " ";
  EXPECT_EQ(activity.GetEndDayStamp(), 2147483647);
  EXPECT_EQ(activity.EndDateDisplay(), "");
}

TEST(Lucky666Config, WeighsAndSpeaks) {
  Lucky666Config lucky;
  // One symbol for each kind, with the kind's number as its id. Id 6 is found and 7 is not, so
  // there are seven kinds.
  for (int kind = 0; kind < EnumCount<Lucky666ProbabilityKind>(); ++kind)
    lucky.symbols.push_back({ToText(kind), Lucky666ProbabilityKind(kind)});
  EXPECT_EQ(lucky.TotalSymbolWeight(), 28580);
  // The symbols and the miss share 100000 parts: 100000 - 28580 = 71420.
  EXPECT_EQ(lucky.MissWeight(), 71420);
  EXPECT_EQ(lucky.GetSixJackpotWeight(2), 10);
  EXPECT_EQ(lucky.GetSixJackpotWeight(5), 30);
  EXPECT_EQ(lucky.GetSixJackpotCooldownDays(1), 7);
  EXPECT_EQ(lucky.GetSixJackpotCooldownDays(5), 0);
  EXPECT_EQ(lucky.FindSymbolIndex("6"), 6);
  EXPECT_EQ(lucky.FindSymbolIndex("7"), -1);

  // The first argument is the state that is left, the second the one that is entered. Going from 4
  // to 0 says nothing, nor does staying at 0; from 2 or -1 to 0 the message depends on the side
  // one comes from.
  EXPECT_EQ(lucky.GetBackgroundTransitionMessage(4, 0), "");
  EXPECT_EQ(lucky.GetBackgroundTransitionMessage(0, 0), "");
  EXPECT_EQ(lucky.GetBackgroundTransitionMessage(2, 0), lucky.winToNeutralMessage);
  EXPECT_EQ(lucky.GetBackgroundTransitionMessage(-1, 0), lucky.loseToNeutralMessage);
  EXPECT_EQ(lucky.GetBackgroundTransitionMessage(0, -2), lucky.loseState2Message);
  EXPECT_EQ(lucky.GetBackgroundTransitionMessage(3, 4), lucky.stopStateMessage);
}

TEST(VipConfig, FindsTheTier) {
  VipConfig vip;
  // Level 3 appears twice, and the first entry wins in both lookups.
  vip.tiers = {{0, "普通"}, {3, "白银"}, {5, "黄金"}, {3, "重复"}};
  VipTier tier;
  EXPECT_TRUE(vip.TryGetTierAtOrBelow(4, tier));
  EXPECT_EQ(tier.tierName, "白银");
  EXPECT_TRUE(vip.TryGetTier(3, tier));
  EXPECT_EQ(tier.tierName, "白银");
  EXPECT_FALSE(vip.TryGetTier(4, tier));
  // A failed lookup also clears the tier that the caller passed in, so 白银 from the call before
  // does not linger.
  EXPECT_EQ(tier.tierName, "");
  EXPECT_FALSE(vip.TryGetTierAtOrBelow(-1, tier));
}

}  // namespace
}  // namespace sixfold
