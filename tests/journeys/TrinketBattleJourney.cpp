// Every trinket and every blessing in the real battle scene: the same duel is fought without it, and then with it.
#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "collection/BlessingSystem.h"
#include "collection/TrinketBattleSystem.h"
#include "collection/TrinketSystem.h"
#include "data/ConfigManager.h"
#include "data/Limits.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "shell/UIManager.h"
#include "support/Encounter.h"
#include "support/Gems.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Everybody has one skill, and enough HP to last. The foe has no defence, and acts last unless it is `quick`.
struct Duel {
  const char* skill = "HeavyCleave";
  const char* foeSkill = "BearClaw";
  std::vector<const char*> party = {"HeavyKnight"};  // the first is the hero
  // The fight is stopped when the round after this one begins.
  int rounds = 1;
  bool crits = false;
  bool quick = false;
};

// What a fight leaves to compare. Two outcomes are comparable because both fights start from the
// same values and the same random seed.
struct Outcome {
  int firstHit = 0, dealt = 0;
  int heroLeft = 0;  // HP and shield
  int gold = 0;
  bool struckFirst = false;
};

class TrinketBattleJourney : public testing::Test {
 protected:
  static constexpr int kHp = 100000;

  TrinketBattleJourney() {
    EXPECT_TRUE(game.WaitForScene("Title"));
    Player().MarkLevelCleared("5");
  }
  // Adds new servants on every call, so nothing from an earlier fight clings to them. The UIDs
  // keep the order of the party, which makes the first one the hero.
  static std::vector<std::string> Hire(const Duel& duel) {
    std::vector<std::string> uids;
    for (const char* id : duel.party) uids.push_back(Player().AddServant(id, 60)->UID());
    return uids;
  }

  Outcome Fight(const Duel& duel, const std::vector<std::string>& party) {
    Begin(duel, party);
    // Held by reference for the whole fight, as the polling below reads both of them again and
    // again.
    const Ref<Character> hero = BattleScene::Current()->GetAllies()[0], foe = BattleScene::Current()->GetEnemies()[0];
    Prepare(duel, *hero, *foe);
    Outcome outcome;
    // Runs on every poll and overwrites the running totals, so the last poll before the end
    // counts. The first hit is all the damage present when any is first seen. The hero starts at
    // 50000, half of kHp; if no less is left at that moment, the foe has not hurt him yet and the
    // hero struck first.
    const auto playOn = [&] {
      outcome.dealt = kHp - foe->BattleAttributes().Hp();
      outcome.heroLeft = hero->BattleAttributes().Hp() + hero->BattleAttributes().Shield();
      if (outcome.firstHit == 0) {
        outcome.firstHit = outcome.dealt;
        outcome.struckFirst = outcome.heroLeft >= kHp / 2;
      }
      if (TrinketBattleSystem::CurrentRound() > duel.rounds) return true;
      // A target waiting to be picked goes before the choice of an instruction, because the
      // instruction already chosen needs it to be carried out.
      if (Node* choice = game.Find("Indicator") ? game.Find("Indicator") : game.Find("CelInstruction"))
        game.Press(choice);
      return false;
    };
    EXPECT_TRUE(game.WaitFor(playOn, 200));
    outcome.gold = WinGold();
    return outcome;
  }

  TemporaryData data;
  TestGame game;

 private:
  void Begin(const Duel& duel, const std::vector<std::string>& party) {
    ExploreData& explore = DataManager::GetExploreData();
    explore.InitTeam(party);
    StepOntoEnemies({{"Bear", 1, 0}});
    // The skills have to be set before the scene changes, so that the battle begins with this
    // single skill.
    for (const auto& member : explore.GetMembers()) member->SetBaseSkills({duel.skill});
    const Ref<BattleScene> previous = BattleScene::Current();
    GameManager::SwitchScene("Battle");
    game.WaitFor([&] { return !previous && BattleScene::Current() && !BattleScene::Current()->GetEnemies().empty(); });
    // Seeded only when the battle stands, so that however much chance the loading used up, both
    // fights roll the same numbers.
    Random::Seed(1);
  }

  // Before the intro has ended, which is when trinkets and blessings begin to act.
  static void Prepare(const Duel& duel, Character& hero, Character& foe) {
    for (const Ref<Character>& ally : BattleScene::Current()->GetAllies()) {
      for (const AttributeKey key : {AttributeKey::Strength, AttributeKey::Intelligence})
        ally->BattleAttributes().SetAttributeValue(key, 200);  // so that no bonus is lost in rounding
      // Half of a large maximum leaves room for healing to show and keeps the hero alive through
      // every round.
      ally->BattleAttributes().SetMaxHp(kHp);
      ally->BattleAttributes().SetHp(kHp / 2);
      // Pushes the chance far beyond either end, so that crits depend on the duel and not on luck.
      ally->BattleAttributes().AddModifier(AttributeKey::Crit, ModifierSource::Buff, duel.crits ? 200 : -200, 0);
    }
    CharacterAttributes& attributes = foe.BattleAttributes();
    attributes.SetMaxHp(kHp);
    attributes.SetHp(kHp);
    // Two points ahead of the hero is enough to act first; a speed of 1 puts the foe last.
    attributes.SetAttributeValue(AttributeKey::Speed, duel.quick ? hero.BattleAttributes().Speed() + 2 : 1);
    attributes.SetAttributeValue(AttributeKey::Defense, 0);
    attributes.SetAttributeValue(AttributeKey::PhysicalAttack, 500);
    attributes.AddModifier(AttributeKey::Crit, ModifierSource::Buff, -200, 0);
    foe.Data()->SetBaseSkills({duel.foeSkill});
    // The battle is already running, so changing the data alone is not enough: the skill
    // controller needs the skill as well.
    foe.GetSkillController().EnsureSkill(&foe, duel.foeSkill);
  }

  // The gold is read again only after the win panel has been closed, so the difference includes
  // whatever the victory pays up to then. Spending in between would spoil it.
  int WinGold() {
    const int before = Player().Gold();
    BattleScene::Current()->ForceBattleEnd(true);
    EXPECT_TRUE(game.WaitFor([&] { return game.Find("PnlWin"); }));
    UIManager::FetchPanel<UIBase>("PnlWin")->Close();
    return Player().Gold() - before;
  }
};

// The amounts are checked in collection/TrinketBattleTest.cpp; here the game's own records have to make a difference.
TEST_F(TrinketBattleJourney, EachTrinketHelpsItsWearer) {
  using enum TrinketEffectType;
  // Names the figure of the outcome that the effect has to raise, as a pointer to member, so one
  // comparison serves all cases.
  struct Case {
    TrinketEffectType effect;
    int Outcome::* raised;
    Duel duel;
  };
  // An empty duel is the default one. The others create what the effect depends on: a shield,
  // certain crits, a healer with a companion, many rounds, or a foe whose magic lands before the
  // hero's own hit.
  const Case cases[] = {
      {FirstRoundDamage, &Outcome::dealt, {}},
      {ShieldedReduction, &Outcome::heroLeft, {.skill = "MagicShield"}},
      {CritLifesteal, &Outcome::heroLeft, {.crits = true}},
      {BattleStartTauntShield, &Outcome::heroLeft, {}},
      {GoldBonus, &Outcome::gold, {}},
      {ShatterOnHit, &Outcome::heroLeft, {}},
      {HealReturn, &Outcome::heroLeft, {"DivineBishopGroupHealing", "BearRoar", {"DivineBishop", "HeavyKnight"}}},
      {SpeedAppendHit, &Outcome::dealt, {.skill = "SwiftShot", .rounds = 15}},
      {FirstRoundLuck, &Outcome::dealt, {.skill = "BardLuckyStrike"}},
      {MarkOnMagicHit, &Outcome::dealt, {.foeSkill = "BloodMageBloodMagic", .quick = true}},
      {SlimeTeamPrimaryStats, &Outcome::dealt, {.party = {"Slime"}}},
  };
  const auto trinkets = ConfigManager::GetAllTrinketConfigs();
  for (const TrinketConfig* trinket : trinkets) {
    SCOPED_TRACE(trinket->trinketId);
    const auto* tried = std::ranges::find(cases, trinket->effectType, &Case::effect);
    // A trinket whose effect has no case here fails at this point instead of going untested.
    ASSERT_NE(tried, std::end(cases));
    // Fought before the trinket is put on. The second fight gets a party of its own, and the
    // trinket goes to its first member, the one whose figures are measured.
    const Outcome plain = Fight(tried->duel, Hire(tried->duel));

    const std::vector<std::string> party = Hire(tried->duel);
    Player().trinketRanks.Set(trinket->trinketId, kMaxTrinketRank);
    Player().EquipTrinket(trinket->trinketId, party[0]);
    const Outcome helped = Fight(tried->duel, party);
    EXPECT_GT(helped.*tried->raised, plain.*tried->raised);
  }
  // Catches the opposite gap, a case left over when there are fewer trinkets than cases.
  EXPECT_EQ(trinkets.size(), std::size(cases));
}

TEST_F(TrinketBattleJourney, EachBlessingOfAttackRaisesItsKindOfHit) {
  using enum BlessingType;
  const std::pair<BlessingType, const char*> cases[] = {{Warrior, "HeavyCleave"},
                                                        {Sage, "BloodMageBloodMagic"},
                                                        {Fire, "Fireball"},
                                                        {Ice, "FrostbaneIceThorn"},
                                                        {Electric, "StormHammerHeavyStrike"},
                                                        {Wood, "ElfArrow"},
                                                        {Light, "HolyClericLightBolt"},
                                                        {Dark, "ShadowWave"}};
  for (const auto& [blessing, skill] : cases) {
    SCOPED_TRACE(skill);
    // The same character uses every skill, so only the skill and its blessing differ from case to
    // case.
    const Duel duel{.skill = skill, .party = {"InternMage"}};
    const Outcome plain = Fight(duel, Hire(duel));
    Player().SetBlessingBattles(blessing, 1);
    const Outcome blessed = Fight(duel, Hire(duel));
    // A hit this large keeps the bonus clear of the tolerance of 2: a plain 500 with a bonus of 20
    // percent would have to give 600, give or take 2.
    EXPECT_GT(plain.firstHit, 100);
    EXPECT_NEAR(blessed.firstHit, plain.firstHit * (1 + BlessingSystem::GetBonusPercent(blessing, 0) / 100.0), 2);
    // The one battle granted is used up by the fight, so no blessing reaches into the next case.
    EXPECT_EQ(Player().GetBlessingBattles(blessing), 0);
  }
}

TEST_F(TrinketBattleJourney, TheBlessingOfSpeedWinsTheFirstMove) {
  // The foe is two points faster, so without help he wounds the hero first. That lead is fixed
  // before blessings act, and the blessing has to overcome it.
  const Duel duel{.quick = true};
  EXPECT_FALSE(Fight(duel, Hire(duel)).struckFirst);
  Player().SetBlessingBattles(BlessingType::Speed, 1);
  EXPECT_TRUE(Fight(duel, Hire(duel)).struckFirst);
}

}  // namespace
}  // namespace sixfold
