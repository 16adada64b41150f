/*
 * Tests how a fighter's data are built from configuration or from a bound servant, and how
 * battles, level-ups and boss promotions change them. A character keeps lasting attributes next to
 * battle attributes, and many cases check which of the two a call alters and whether HP and SP
 * survive it. The fixture replaces the character table with three small entries, so the expected
 * numbers can be worked out by hand. Bound serves the tests of owned characters, while the others
 * create enemies directly.
 */
#include "data/CharacterData.h"

#include <gmock/gmock.h>

#include "battle/BattleEvents.h"
#include "data/BossRecipe.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using enum AttributeKey;

class CharacterDataTest : public testing::Test {
 protected:
  std::shared_ptr<CharacterData> Bound(std::string_view id, int level, bool suppress = false) {
    // The data are created with the servant's own UID before being bound to it. The servant stays
    // in the fixture so that a test can change it and then ask for a refresh.
    servant = Servant::Create(std::string(id), level);
    auto data = CharacterData::Create(id, level, servant->UID());
    data->BindServant(servant, suppress);
    return data;
  }
  // Reads the lasting attributes, so modifiers and damage in the battle attributes don't show up
  // in these lists.
  std::vector<int> MainStats(const CharacterData& data) {
    std::vector<int> values;
    for (const AttributeKey key : CharacterData::kMainStatKeys)
      values.push_back(data.attributes.GetAttributeValue(key));
    return values;
  }

  // Each entry has a gap on purpose: the knight's action count is 0, the wolf has no SP settings
  // and the ghost has no aptitudes at all.
  ConfigOverride configs{{{"Assets/Configs/CharacterConfigs/Test.json", R"([
      {"characterId": "Knight", "characterName": "骑士", "element": "Light", "spritePath": "Knight.png", "headPath": "Head.png",
       "skills": ["Slash", "Guard"], "actionCount": 0,
       "initAttributes": {"Strength": 11, "Intelligence": 10, "Constitution": 20, "Tenacity": 20, "Agility": 5, "Luck": 20, "MaxSp": 100, "InitialSp": 40}},
      {"characterId": "Wolf", "characterName": "灰狼", "race": "Monster", "isBoss": true, "actionCount": 2,
       "initAttributes": {"Strength": 20, "Intelligence": 5, "Constitution": 10, "Tenacity": 5, "Agility": 9, "Luck": 7}},
      {"characterId": "Ghost", "characterName": "幽灵"}])"}}};
  World world;
  std::shared_ptr<Servant> servant;
};

TEST_F(CharacterDataTest, EnemiesComeFromConfiguration) {
  const auto knight = CharacterData::Create("Knight", 10, "a");
  EXPECT_EQ(knight->Name(), "骑士");
  EXPECT_THAT(knight->SkillIds(), ElementsAre("Slash", "Guard"));
  EXPECT_EQ(knight->GetElement(), ElementType::Light);
  // The configured 0 is raised to 1, so a character gets at least one action.
  EXPECT_EQ(knight->ActionCount(), 1);
  // Constitution 20 at level 10 gives 20 * (3 + 0.12 * 10) = 84.
  EXPECT_EQ(knight->BattleAttributes().Hp(), 84);
  EXPECT_EQ(knight->BattleAttributes().Sp(), 40);

  // A rank of 9 is cut to 6, which multiplies the aptitudes by 2.2: 11 becomes 24.2 and is rounded
  // to 24.
  const auto ranked = CharacterData::Create("Knight", 10, "b", 9);
  EXPECT_EQ(ranked->Name(), "骑士+6");
  EXPECT_EQ(ranked->Rank(), 6);
  EXPECT_THAT(MainStats(*ranked), ElementsAre(24, 22, 44, 44, 11, 44));
  EXPECT_EQ(ranked->BattleAttributes().Hp(), ranked->BattleAttributes().MaxHp());
  ranked->SetDisplayRank(2);
  EXPECT_EQ(ranked->Name(), "骑士+2");

  Log::Clear();
  // Missing aptitudes leave a character without HP and log a warning, whereas an unknown id
  // throws.
  EXPECT_TRUE(CharacterData::Create("Ghost", 5, "c")->IsDead());
  EXPECT_TRUE(Log::Has("角色 Ghost 缺少资质配置", LogLevel::Warning));
  EXPECT_THROW(CharacterData::Create("Nobody", 5, "d"), ConfigError);
}

TEST_F(CharacterDataTest, AChangeOfElementIsTold) {
  std::vector<std::string> heard;
  EventManager::AddListener(BattleEvents::ElementChange, EventListener([&](const EventParam& uid) {
                              heard.push_back(std::any_cast<std::string>(uid));
                            }));
  const auto knight = CharacterData::Create("Knight", 1, "knight");
  const auto wolf = CharacterData::Create("Wolf", 1, "wolf");
  // The knight is already Light, yet the event is sent: listeners hear of every call here, not
  // only of real changes.
  knight->SetElement(ElementType::Light);
  wolf->SetElement(ElementType::Wood);
  EXPECT_THAT(heard, ElementsAre("knight", "wolf"));
}

TEST_F(CharacterDataTest, ANewBattleEndsWhatTheLastOneBrought) {
  const auto knight = CharacterData::Create("Knight", 10, "a");
  knight->OverrideSkills({"Bite"});
  // An empty head path means no override for that picture, so the configured head remains.
  knight->OverrideVisual("Wolf.png", "");
  EXPECT_THAT(knight->SkillIds(), ElementsAre("Bite"));
  EXPECT_EQ(knight->SpritePath(), "Wolf.png");
  EXPECT_EQ(knight->HeadPath(), "Head.png");
  knight->AddBonusActionCount(2);
  knight->MarkDeathWardUsed();
  knight->battleAttributes.AddModifier(Strength, ModifierSource::Buff, 5, 0);
  knight->battleAttributes.SetShield(9);
  knight->battleAttributes.SetHp(30);
  knight->battleAttributes.SetSp(70);

  // Both calls are made before anything is checked. Overrides, bonus actions, the used death ward,
  // buffs and shield are gone afterwards, while the wounded HP and the collected SP carry over.
  knight->SyncBattleState();
  knight->CalcBattleAttributes();
  EXPECT_THAT(knight->SkillIds(), ElementsAre("Slash", "Guard"));
  EXPECT_FALSE(knight->HasVisualOverride());
  EXPECT_EQ(knight->BonusActionCount(), 0);
  EXPECT_FALSE(knight->DeathWardUsed());
  EXPECT_EQ(knight->battleAttributes.Strength(), 11);
  EXPECT_EQ(knight->battleAttributes.shield, 0);
  EXPECT_EQ(knight->battleAttributes.hp, 30);
  EXPECT_EQ(knight->battleAttributes.sp, 70);
}

TEST_F(CharacterDataTest, OwnedCharactersKeepTheirHpWhenTheirDataChange) {
  const auto knight = Bound("Knight", 10);
  servant->SetAptitude(Constitution, 50);  // 210 HP
  // Changes to the servant are picked up by this refresh. HP were full before it, so they rise to
  // the new maximum.
  knight->RefreshServantData();
  EXPECT_EQ(knight->battleAttributes.hp, 210) << "full stays full";

  knight->battleAttributes.SetHp(120);
  knight->battleAttributes.SetSp(15);
  servant->SetAptitude(Constitution, 60);
  // The maximum is now 60 * 4.2 = 252, but a wounded character keeps its 120. The lasting
  // attributes take over HP and SP from the battle ones.
  knight->RefreshServantData();
  EXPECT_EQ(knight->battleAttributes.hp, 120);
  EXPECT_EQ(knight->attributes.hp, 120);
  EXPECT_EQ(knight->attributes.sp, 15);

  // Unlike a refresh, a level-up heals fully: 60 * (3 + 0.12 * 20) = 324. SP stay at 15.
  knight->LevelUpTo(20);
  EXPECT_EQ(knight->battleAttributes.hp, 324);
  EXPECT_EQ(knight->attributes.hp, 324);
  EXPECT_EQ(knight->battleAttributes.sp, 15);
  knight->battleAttributes.SetHp(0);
  // The healing leaves out the dead, so levelling up is no way to revive.
  knight->LevelUpTo(30);
  EXPECT_TRUE(knight->IsDead());
  EXPECT_EQ(knight->attributes.hp, 0);
}

TEST_F(CharacterDataTest, ASuppressedMonsterShowsItsCap) {
  const auto wolf = Bound("Wolf", 10, true);
  EXPECT_EQ(wolf->GetBattleDisplayName(), "灰狼");
  // A servant's rank may exceed the 6 at which enemies stop. While suppressed, the name shows the
  // capped 3 in red, and without suppression the full 9.
  servant->SetRank(9);
  wolf->RefreshServantData();
  EXPECT_EQ(wolf->GetBattleDisplayName(), "灰狼+<color=#FF4646>3</color>");
  wolf->BindServant(servant, false);
  EXPECT_EQ(wolf->GetBattleDisplayName(), "灰狼+9");
}

TEST_F(CharacterDataTest, BossesGetMoreOfTheirBestAttributes) {
  // The arguments follow the order of the configured aptitudes. Constitution ties for the highest
  // value and is still left out.
  EXPECT_THAT(BossRecipe::GetBiasKeys(11, 10, 20, 20, 5, 20), ElementsAre(Tenacity, Luck));
  // With Strength alone on top, no attribute qualifies and the list is empty.
  EXPECT_THAT(BossRecipe::GetBiasKeys(30, 10, 20, 20, 5, 20), ElementsAre());

  const auto knight = CharacterData::Create("Knight", 10, "a");
  knight->ApplyBossAptitudeBonus();
  // Constitution doubles, Agility stays, and the others grow by half. Strength 16.5 is rounded to
  // the even 16.
  EXPECT_THAT(MainStats(*knight), ElementsAre(16, 15, 40, 30, 5, 30));

  const auto wolf = CharacterData::Create("Wolf", 10, "b");
  wolf->PromoteToArenaBoss();
  EXPECT_EQ(wolf->ActionCount(), 3);
  // The doubled Constitution of 20 gives 20 * 4.2 = 84 HP, so this promotion includes the aptitude
  // bonus.
  EXPECT_EQ(wolf->battleAttributes.hp, 84);
  EXPECT_EQ(wolf->battleAttributes.sp, 100);

  const auto slime = CharacterData::Create("Knight", 10, "c");
  slime->PromoteToSlimeTrialBoss(Luck, 2, false);
  EXPECT_EQ(slime->SlimeTrialRule(), Luck);
  // The multiplier of 2 applies to the boss values after they are rounded: Strength is 16 * 2 =
  // 32, not 11 * 3 = 33.
  EXPECT_THAT(MainStats(*slime), ElementsAre(32, 30, 80, 60, 10, 60));
  EXPECT_EQ(slime->battleAttributes.sp, 0);
}

TEST_F(CharacterDataTest, TheTrialBossRevivesStronger) {
  const auto wolf = CharacterData::Create("Wolf", 10, "a");
  wolf->PromoteToTrialBoss(5000, 20, 10);
  EXPECT_EQ(wolf->battleAttributes.hp, 5000);
  const int attack = wolf->battleAttributes.PhysicalAttack();  // 28
  wolf->battleAttributes.SetHp(0);
  // The argument is taken off the boss's HP: 5000 - 1200 = 3800. A larger one still leaves 1, so
  // the next phase never starts dead.
  wolf->ReviveTrialBossNextPhase(1200);
  EXPECT_EQ(wolf->battleAttributes.hp, 3800);
  EXPECT_EQ(wolf->battleAttributes.sp, 0);
  EXPECT_FLOAT_EQ(wolf->battleAttributes.GetAttributeValueF(PhysicalAttack), attack * 1.2f);
  wolf->ReviveTrialBossNextPhase(9000);
  EXPECT_EQ(wolf->battleAttributes.hp, 1);
  // The percentages compound from phase to phase, 1.2 * 1.2 for attack and 1.1 * 1.1 for defense.
  // Defense starts from 5 * 1.4 = 7.
  EXPECT_FLOAT_EQ(wolf->battleAttributes.GetAttributeValueF(PhysicalAttack), attack * 1.44f);
  EXPECT_FLOAT_EQ(wolf->battleAttributes.GetAttributeValueF(Defense), 7 * 1.21f);
}

TEST_F(CharacterDataTest, TheShowdownBossGrowsEachRoundAndIsWholeAgain) {
  const auto knight = CharacterData::Create("Knight", 10, "a");
  // Growth before the promotion does nothing and isn't counted as a round.
  knight->GrowSlimeShowdownBossStatPerRound();
  EXPECT_EQ(knight->ShowdownBossGrowthRounds(), 0);

  knight->PromoteToSlimeShowdownBoss(9000, 1, true);
  // The sum of 16, 15, 40, 30, 5 and 30, the knight's values with the boss bonus.
  EXPECT_EQ(knight->ShowdownBossMainStatSum(), 136);
  knight->battleAttributes.SetHp(10);
  // Taking away all Constitution must not shrink the maximum HP, which the promotion fixed at
  // 9000.
  for (const AttributeKey key : {Speed, Constitution})
    knight->battleAttributes.AddModifier(key, ModifierSource::Buff, 0, -1);
  EXPECT_EQ(knight->battleAttributes.MaxHp(), 9000) << "what is missing is the score";
  knight->GrowSlimeShowdownBossStatPerRound();
  // Each value grows by a tenth and is rounded half to even: 17.6 to 18, 16.5 to 16 and 5.5 to 6.
  EXPECT_THAT(MainStats(*knight), ElementsAre(18, 16, 44, 33, 6, 33));
  EXPECT_EQ(knight->battleAttributes.hp, 9000);
  EXPECT_EQ(knight->battleAttributes.MaxHp(), 9000);
  EXPECT_EQ(knight->battleAttributes.Speed(), 0) << "debuffs last as long as they say";
  knight->battleAttributes.RemoveModifiersBySource(ModifierSource::Buff);
  // With the debuff gone, the grown Agility shows: 6 * 1.4 = 8.4, rounded to 8.
  EXPECT_EQ(knight->battleAttributes.Speed(), 8);
  EXPECT_TRUE(Log::Has("[SlimeShowdown] 魔族司仪第1次成长：主资质合计150，物攻25 魔攻22 防御46"));
}

}  // namespace
}  // namespace sixfold
