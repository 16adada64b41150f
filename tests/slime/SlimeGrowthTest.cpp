/*
 * Checks what a slime brings into battle and how it grows. Saved data or a run is prepared first,
 * then the slime functions are called and their results compared with worked numbers. A run is
 * held by reference, so what one call adds, such as experience or a learned skill, is still there
 * for the next.
 */
#include <set>

#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"
#include "slime/SlimeTest.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using SlimeGrowth = SlimeTest;

TEST_F(SlimeGrowth, BattleDataComesFromTheState) {
  SlimeState state = SlimeState::CreateInitial("RedSlime");
  // The gap and the repeated skill must both vanish: the slime's own skill comes first, then
  // WolfBite once.
  state.SkillIds = {"WolfBite", "", "WolfBite"};
  // Two fifths of the baseline, rounded down, plus 1 is just over 40 percent, which the name below
  // shows as +2.
  state.AddAptitudeBonus(AttributeKey::Constitution, Slimes::GetAptitudeBaselineSum("RedSlime") * 2 / 5 + 1);
  // Far above the limit, so the 100 expected below shows that the value is capped.
  state.Sp = 500;
  const auto full = Slimes::BuildCharacterData(state);
  EXPECT_EQ(full->uid, "RedSlime");
  EXPECT_EQ(full->Name(), "火焰史莱姆+2");
  EXPECT_THAT(full->SkillIds(), ElementsAre("RedSlimeBoil", "WolfBite"));
  EXPECT_EQ(full->battleAttributes.Constitution(), Slimes::GetTotalAptitude(state, AttributeKey::Constitution));
  EXPECT_EQ(full->battleAttributes.Hp(), full->attributes.MaxHp());
  EXPECT_EQ(full->battleAttributes.Sp(), 100);
  // Zero health has to survive the conversion as death and must not be read as "not set".
  state.Hp = 0;
  EXPECT_TRUE(Slimes::BuildCharacterData(state)->IsDead());
  EXPECT_EQ(Slimes::BuildCharacterData(SlimeState::CreateInitial("Unknown")), nullptr);
}

TEST_F(SlimeGrowth, AShortFrontRowIsFilledFromTheBack) {
  EXPECT_FALSE(Slimes::BuildFormationTeamSnapshot());
  // BlueSlime, second in the back row, is expected at index 2 with index 3 null, so the row behind
  // moves up and leaves no hole in front.
  Data().SetFormation({"Slime"}, {"RedSlime", "BlueSlime"});
  const Slimes::Party team = Slimes::BuildFormationTeamSnapshot().value();
  EXPECT_EQ(team[2]->uid, "BlueSlime");
  EXPECT_EQ(team[3], nullptr);
}

TEST_F(SlimeGrowth, ExperienceCrossesLevelsAndRollsCardsForEach) {
  SlimeRunState& run = NewRun({"Slime", "RedSlime"});
  // Results come in team order, so this slime at the top level is the one read through index 1 at
  // the end.
  run.TeamStates["RedSlime"].Level = ConfigManager::GetMaxLevel();
  Data().SetEnhanceLevel(SlimeEnhanceType::ExpRate, 3);
  // Level 3 multiplies experience by 2.6: 37 × 2.6 = 96.2, cut to 96, which is still short of the
  // 100 for level 2.
  EXPECT_EQ(Slimes::ApplyExpToTeam(run, {{.Level = 1, .DropExp = 37}})[0].GainedExp, 96);

  // 70 × 2.6 = 182 makes 278 in all; levels 2 and 3 take 100 and 150, leaving 28. The three steps
  // are the two levels gained and the remainder.
  const SlimeExpGainResult gain = Slimes::ApplyExpToTeam(run, {{.Level = 1, .DropExp = 70}})[0];
  EXPECT_THAT(gain.PendingChoiceLevels, ElementsAre(2, 3));
  EXPECT_EQ(gain.PendingChoices.size(), 2u);
  ASSERT_EQ(gain.Steps.size(), 3u);
  EXPECT_EQ(run.TeamStates["Slime"].Exp, 96 + 182 - 100 - 150);
  EXPECT_EQ(Slimes::GetCertifiedRank(run.TeamStates["Slime"]), 0) << "the bonuses wait for the picks";

  const SlimeExpGainResult capped = Slimes::ApplyExpToTeam(run, {{.Level = 100, .DropExp = 1}})[1];
  EXPECT_TRUE(capped.IsMaxLevel && capped.Steps.empty());
}

TEST_F(SlimeGrowth, TheEnhancementShiftsTheRarities) {
  EXPECT_THAT(GetLevelUpRarityWeights(0), ElementsAre(40000, 30000, 18000, 7000, 1000, 0, 0));
  // The first five weights at level 5 are geometric means of the two ends, for example sqrt(40000
  // × 25000) ≈ 31623. The last two start at 0, where such a mean would stay 0, yet the sixth is
  // already 1000 here.
  EXPECT_THAT(GetLevelUpRarityWeights(5), ElementsAre(31623, 26833, 18974, 10247, 3162, 1000, 0));
  EXPECT_THAT(GetLevelUpRarityWeights(10), ElementsAre(25000, 24000, 20000, 15000, 10000, 5000, 1000));
  // From Gold upwards the weights are 10000 + 5000 + 1000 of 100000.
  EXPECT_FLOAT_EQ(Slimes::GetRarityChanceAtLeast(SoulGemRarity::Gold, 10), 0.16f);

  constexpr int kValues[] = {3, 4, 4, 5, 5, 6, 7};
  using enum SoulGemRarity;
  // The levels on both sides of each opening: Orange appears at 5 and Red at 10. With about 1
  // percent per card, 3000 cards should show the new rarity some 30 times.
  for (const auto& [level, highest] : {std::pair{4, Gold}, {5, Orange}, {9, Orange}, {10, Red}}) {
    Data().SetEnhanceLevel(SlimeEnhanceType::RareAptitude, level);
    SoulGemRarity best = White;
    for (int i = 0; i < 1000; ++i) {
      std::set<AttributeKey> keys;
      for (const LevelUpChoice& card : RollLevelUpChoices(GetLevelUpRng())) {
        keys.insert(card.Key);
        best = std::max(best, card.Rarity);
        ASSERT_EQ(card.Value, kValues[int(card.Rarity)]);
      }
      ASSERT_EQ(keys.size(), 3u);
    }
    EXPECT_EQ(best, highest) << level;
  }
}

TEST_F(SlimeGrowth, AnEnhancementCosts2750InAll) {
  // One point short of the full price, so the tenth upgrade fails. Later 2749 + 1001 - 2750 leaves
  // 1000, and the last refusal comes from the top level.
  Data().AddPoints(2749);
  int bought = 0;
  while (Slimes::TryUpgradeEnhance(SlimeEnhanceType::MapSize)) ++bought;
  EXPECT_EQ(bought, 9);
  Data().AddPoints(1001);
  EXPECT_TRUE(Slimes::TryUpgradeEnhance(SlimeEnhanceType::MapSize));
  EXPECT_FALSE(Slimes::TryUpgradeEnhance(SlimeEnhanceType::MapSize));
  EXPECT_EQ(Data().Points(), 1000);
}

TEST_F(SlimeGrowth, AbsorbingIsEasierOnTheWeak) {
  const auto slime = CharacterData::Create("Slime", 1, "a"), target = CharacterData::Create("Mouse", 3, "b");
  slime->battleAttributes.SetAttributeValue(AttributeKey::Luck, 0);
  EXPECT_EQ(Slimes::CalcAbsorbRate(*target, slime.get()), 0);
  slime->battleAttributes.SetAttributeValue(AttributeKey::Luck, 50);
  target->battleAttributes.SetMaxHp(100);
  target->battleAttributes.SetHp(25);
  EXPECT_EQ(Slimes::CalcAbsorbRate(*target, slime.get()), 62);
}

TEST_F(SlimeGrowth, AnAbsorbedSkillTakesAFreeSlotOrStaysInTheVault) {
  SlimeRunState& run = NewRun({"Slime"});
  run.TeamStates["Slime"].SkillIds = {"SlimeSpit", "", "SlimeBump"};
  EXPECT_TRUE(Slimes::TryLearnSkillFromAbsorb("Mouse", "Slime", &run).AutoEquipped);
  EXPECT_THAT(run.TeamStates["Slime"].SkillIds, ElementsAre("SlimeSpit", "MouseBite", "SlimeBump"));
  EXPECT_EQ(Slimes::BuildSkillLootEntry("MouseBite", "", "Mouse", &run)->Note,
            Format("吸收「{0}」学会 · {1}已载入 技能槽2", Slimes::NameOf("Mouse"), Slimes::NameOf("Slime")));
  EXPECT_FALSE(Slimes::TryLearnSkillFromAbsorb("Mouse", "Slime", &run).NewSkillLearned);

  // Both free places are gone by now, so the skill is unlocked for later but not equipped.
  const SkillLearnResult third = Slimes::TryLearnSkillFromAbsorb("Wolf", "Slime", &run);
  EXPECT_TRUE(third.NewSkillLearned && !third.AutoEquipped && Data().IsSkillUnlocked(third.SkillId));
  EXPECT_EQ(Slimes::BuildSkillLootEntry(third.SkillId, "地图事件领悟", "", &run)->Note,
            "地图事件领悟 · 已存入技能祭坛");
}

TEST_F(SlimeGrowth, NoAssistNeedsTheNightThatTheAdventureLacks) {
  for (const std::string& id : Slimes::AllSlimeIds())
    EXPECT_FALSE(ConfigManager::GetCharacterConfig(id).assistSkill.Get()->assistNightOnly) << id;
}

TEST_F(SlimeGrowth, SlimesWearTheirSkins) {
  DataManager::GetPlayerData().SetSelectedSkinId("Slime", "Skin_Slime_Girl");
  const SlimeRunState& run = NewRun({"Slime"});
  EXPECT_EQ(Slimes::BuildCharacterData(*run.TeamStates.Find("Slime"))->HeadPath(),
            "Assets/Sprites/Head/Human_Monster/Head_Skin_Slime_Girl.png");
}

}  // namespace
}  // namespace sixfold
