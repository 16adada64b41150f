// Fights between whoever there is, with everything that skills can do. Nothing may go wrong, however odd the mixture.
//   SIXFOLD_FIGHTS=5000 ./test --sanitize battle 'RandomFights*'
#include <gtest/gtest.h>

#include <cstdlib>

#include "battle/BattleSettings.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "engine/platform/Random.h"
#include "support/TestBattle.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using enum SkillActionType;

// The position in this table becomes part of the skill's id: entry 1 is DoCauseDamage1, entry 17
// is DoHeal17. Several parameters here, ParamOf and the first fight test use such ids, so new
// entries belong at the end; one put in between would shift the numbers behind it.
constexpr std::pair<SkillActionType, const char*> kActions[] = {
    {Pass, ""},
    {CauseDamage, "150%MagicAttack+20%Speed"},
    {CauseDamage, "35"},
    {PlayEffect, "Slash"},
    {OverrideAttribute, "Speed"},
    {Summon, "copy"},
    {Summon, "character,Mouse,selfLevel"},
    {Summon, "character,Wolf,3,40"},
    {ApplyStatus, "Fire"},
    {ApplyStatus, "Ice"},
    {ApplyStatus, "Wood"},
    {ApplyStatus, "Electric"},
    {ChargeSp, "50"},
    {ChargeSp, "-1,30"},
    {CastSkill, "DoCauseDamage1"},
    {CastSkill, "DoCastSkill15"},  // itself
    {CauseDamageByChance, "55%MagicAttack,3,70,HitFire"},
    {Heal, "130%MagicAttack"},
    {Revive, "40"},
    {ChargeSpTargets, "15"},
    {FireBurst, ""},
    {PlayRangeEffect, "FlameWave"},
    {CauseDamageLifesteal, "90%MagicAttack,50%"},
    {AddBuffNoShield, "AddShield,3,50"},
    {AddBuffByChance, "40,Stun,1"},
    {NightKin, ""},
    {AddShieldByAttribute, "150%Defense,3"},
    {AddBuffExcludeElement, "Fire,ContinuousDamage,3,20%MagicAttack"},
    {ApplyStatusStacks, "Fire,2,4"},
    {AddBuffToSelfAtNight, "AddAttack,3,20%"},
    {AddShieldToSelfByAttribute, "150%Defense,3"},
    {SpiderDetonate, "Mouse,150%MagicAttack"},
    {CauseDamageIfMaxHpHigher, "100%PhysicalAttack,50%PhysicalAttack"},
    {HealByTarget, "20%MaxHp"},
    {RemoveBuff, "Taunt"},
    {RemoveBuff, "FireStatus,Self"},
    {CauseDamageByHpTimes, "30%PhysicalAttack,9,10"},
    {CastSkillRandomTarget, "DoCauseDamage1,4"},
    {CauseDamageChainOnKill, "200%MagicAttack,,20"},
    {HealAllies, "40%MagicAttack"},
    {CauseDamageScaledByLevel, "MagicAttack,60,4"},
    {CauseDamageCritIfBuff, "Stealth,90%PhysicalAttack"},
    {ApplyStatusToEnemies, "Wood,1"},
    {ReviveAllies, "60%MagicAttack"},
    {CauseDamageOrHeal, "90%MagicAttack,60%MagicAttack"},
    {DrainSp, "20"},
    {DispelRandomDebuff, "2"},
    {HealSelfOverflowShield, "90%MagicAttack,3"},
    {SelfSacrifice, "30%"},
    {CauseDamageBySacrifice, "20%,80%PhysicalAttack,1.5"},
    {CauseDamageBySacrifice, "20%,,2,1"},
    {AddBuffByElement, "Ice,Paralysis,2"},
    {CauseDamageBonusIfBuff, "AddAttack,80%PhysicalAttack,40%PhysicalAttack"},
    {SacrificeHpForSp, "1"},
    {CauseDamageNoCrit, "90%PhysicalAttack"},
    {PlaySound, "Chain"},
    {CauseDamageOwnerElement, "90%MagicAttack,2"},
    {TransferSp, ""},
    {CauseDamageRandomElement, "60%MagicAttack,3"},
    {CastSkillRandomTarget, "DoCauseDamage1,2,Opponents"},
};

// Gives the last part of a buff's parameter, in the form that the buff reads. The parts within it
// are split by colons or percent signs, as the commas already separate name, duration and this
// text. The ids under SkillOverride come from the positions in kActions.
std::string ParamOf(BuffId id) {
  switch (id) {
    case BuffId::ContinuousDamage:
    case BuffId::Regeneration:
      return "30%MagicAttack";
    case BuffId::CounterStance:
      return "60%PhysicalAttack";
    case BuffId::SkillOverride:
      return "DoCauseDamage1:DoHeal17";
    case BuffId::ElementDamageUp:
      return "Fire:25";
    case BuffId::OnHitApplyBuff:
      return "60:Poison:3:2";
    case BuffId::WeaponEnchant:
      return "Wood:50%MagicAttack";
    case BuffId::ElementTransform:
      return "Ice";
    case BuffId::SerpentTransform:
    case BuffId::BearTransform:
    case BuffId::DemonTransform:
      return "Wolf:20";
    default:
      return "20";
  }
}

// All skills of the game, and one for each action and buff.
std::vector<SkillConfig> AllSkills() {
  std::vector<SkillConfig> skills;
  // The loaded skills are copied in front of the generated ones, so that the file the fixture
  // writes holds both.
  for (const SkillConfig* skill : ConfigManager::Tables().skills.list) skills.push_back(*skill);
  const auto add = [&](std::string id, SkillActionConfig action, bool isPassive = false) {
    SkillConfig& skill = skills.emplace_back();
    skill.skillId = std::move(id);
    // The size already counts the new skill, so target, intent and element each step on by one
    // from skill to skill and wrap around at their own count. That mixes them without chance, but
    // adding a skill shifts the combinations of those after it.
    skill.skillTargetType = SkillTargetType(skills.size() % size_t(EnumCount<SkillTargetType>()));
    skill.intent = SkillIntent(skills.size() % size_t(EnumCount<SkillIntent>()));
    skill.element = ElementType(skills.size() % size_t(EnumCount<ElementType>()));
    skill.isPassive = isPassive;
    skill.skillActions = {std::move(action)};
  };
  int number = 0;
  // Entry i is the parameter for the assist effect type of value i, so the table needs one entry
  // for each type.
  static constexpr const char* kAssists[] = {
      "MaxHp,20%", "Fire,15", "AddDefense,10%", "5,10", "20,AddAttack,10%", "30,20", "", "50", ""};
  for (int i = 0; i < EnumCount<AssistEffectType>(); ++i) {
    SkillConfig& assist = skills.emplace_back();
    assist.skillId = Format("Assist{0}", i);
    assist.skillName = "援助";
    assist.isAssist = true;
    assist.assistAllFront = i % 2 == 0;
    assist.assistEffects = {{.type = AssistEffectType(i), .param = kAssists[i]}};
  }
  for (const auto& [type, param] : kActions)
    add(Format("Do{0}{1}", ToName(type), number++), {.type = type, .param = param});
  for (int i = 0; i < EnumCount<BuffId>(); ++i) {
    // ElementTransform, for example, becomes GiveElementTransform with "ElementTransform,3,Ice"
    // for the targets and the passive BeElementTransform with "ElementTransform,-1,Ice" for the
    // owner.
    const std::string name(ToName(BuffId(i))), param = "," + ParamOf(BuffId(i));
    add("Give" + name, {.type = AddBuff, .param = name + ",3" + param});
    add("Be" + name, {.type = AddBuffToSelf, .param = name + ",-1" + param}, true);
  }
  return skills;
}

// All fighters, each of whom assists in another way.
std::vector<CharacterConfig> AllFighters() {
  std::vector<CharacterConfig> fighters;
  for (const CharacterConfig* fighter : ConfigManager::Tables().characters.list) {
    fighters.push_back(*fighter);
    // The size is taken after the push: the first fighter gets Assist1, and the numbers wrap
    // around to Assist0. The ids must match those made in AllSkills.
    fighters.back().assistSkill =
        ConfigRef<SkillConfig>(Format("Assist{0}", int(fighters.size()) % EnumCount<AssistEffectType>()));
  }
  return fighters;
}

// The environment variable, if set, wins over the usual number of fights.
int Wanted(int usual) {
  const char* wanted = std::getenv("SIXFOLD_FIGHTS");
  return wanted ? std::atoi(wanted) : usual;
}

class RandomFights : public testing::Test {
 protected:
  // Both lists are built from the tables as loaded, before the override is constructed from them.
  // The body then reads the tables again and so finds the generated skills too. Assist skills are
  // kept out of the pool, as fighters get them through their own config.
  RandomFights()
      : configs({{"Assets/Configs/SkillConfigs/Test.json", WriteJson(AllSkills())},
                 {"Assets/Configs/CharacterConfigs/Test.json", WriteJson(AllFighters())}}) {
    for (const CharacterConfig* fighter : ConfigManager::Tables().characters.list)
      fighters.push_back(fighter->characterId);
    for (const SkillConfig* skill : ConfigManager::Tables().skills.list)
      if (!skill->isAssist && !GivesActions(*skill)) skills.push_back(skill->skillId);
  }
  // Together with skills that fill SP, these would never let a turn end.
  static bool GivesActions(const SkillConfig& skill) {
    return std::ranges::count(skill.skillActions, GrantExtraActionOnce, &SkillActionConfig::type) > 0;
  }
  template <class T>
  static const T& Any(const std::vector<T>& all) {
    // The upper bound of Range is exclusive, so the size itself is never drawn. The list must not
    // be empty.
    return all[size_t(Random::Range(0, int(all.size())))];
  }
  std::shared_ptr<CharacterData> Somebody(const char* side, int number) {
    // Braced initialisers are evaluated in order, so a seed draws character, level and element in
    // the same sequence each time. Levels run from 1 to 59, and Dark is included by the + 1.
    TestBattle::Fighter fighter{.characterId = Any(fighters),
                                .level = Random::Range(1, 60),
                                .element = ElementType(Random::Range(0, int(ElementType::Dark) + 1)),
                                .uid = side + std::to_string(number)};
    // Two of three fighters get six drawn skills, among which the same one may turn up twice.
    if (Random::Range(0, 3) > 0) {  // the others fight as they are
      fighter.skills.emplace();
      for (int i = 0; i < 6; ++i) fighter.skills->push_back(Any(skills));
    }
    return TestBattle::Make(fighter);
  }
  // A snapshot for comparing a fighter before and after a fight. HP and SP are left out, since a
  // fight is meant to change them; the element comes first, since buffs can change it.
  static std::vector<int> AttributesOf(const CharacterData& fighter) {
    std::vector<int> values{int(fighter.GetElement())};
    for (int key = 0; key < EnumCount<AttributeKey>(); ++key)
      if (AttributeKey(key) != AttributeKey::Hp && AttributeKey(key) != AttributeKey::Sp)
        values.push_back(fighter.battleAttributes.GetAttributeValue(AttributeKey(key)));
    return values;
  }

  ConfigOverride configs;
  std::vector<std::string> fighters, skills;
};

TEST_F(RandomFights, EndAndLeaveNothingBehind) {
  const int fights = Wanted(200);
  constexpr int kRoundCap = 40;
  // One battle serves all the fights, so whatever a fight leaves in it would disturb the next.
  TestBattle battle;
  int won = 0, capped = 0;
  for (int fight = 0; fight < fights && !HasFailure(); ++fight) {
    SCOPED_TRACE(Format("fight {0}", fight));
    // The number of the fight is also its seed, and the trace names it, so a failing fight can be
    // repeated with the same fighters. The loop stops at the first failure.
    Random::Seed(uint64_t(fight));
    std::vector<std::shared_ptr<CharacterData>> allies, enemies;
    // One to three allies meet one to five enemies.
    for (int i = Random::Range(1, 4); i > 0; --i) allies.push_back(Somebody("Ally", i));
    for (int i = Random::Range(1, 6); i > 0; --i) enemies.push_back(Somebody("Enemy", i));
    // The skill at position 4 of kActions overrides an attribute beyond the end of the fight. If
    // an ally knows it, the attributes are compared only after they have been calculated anew.
    const auto overrides = std::ranges::count_if(
        allies, [](const auto& ally) { return std::ranges::count(ally->SkillIds(), "DoOverrideAttribute4"); });
    std::vector<std::vector<int>> before;
    for (const auto& ally : allies) before.push_back(AttributesOf(*ally));
    std::vector<std::vector<std::string>> skillsBefore;
    for (const auto& ally : allies) skillsBefore.push_back(ally->SkillIds());

    bool isOver = false;
    // The whole fight runs within this call, which is why the end can be checked right after it.
    // The callback writes to locals of this pass.
    battle.Scene().StartTestBattle(
        allies, enemies,
        [&](bool win, int rounds, bool isCapped) {
          isOver = true;
          won += win;
          capped += isCapped;
          EXPECT_LE(rounds, kRoundCap);
        },
        kRoundCap);
    EXPECT_TRUE(isOver);
    battle.Scene().EndTestBattle();
    battle.Run(0);
    for (size_t i = 0; i < allies.size(); ++i) {
      // First the values exactly as the fight left them, then those after a recalculation. The
      // first catches buffs that were not taken back, the second changes to what the attributes
      // are calculated from.
      if (overrides == 0) EXPECT_EQ(AttributesOf(*allies[i]), before[i]) << allies[i]->CharacterId();
      allies[i]->CalcBattleAttributes();  // as between two battles
      EXPECT_EQ(AttributesOf(*allies[i]), before[i]) << allies[i]->CharacterId();
      EXPECT_EQ(allies[i]->SkillIds(), skillsBefore[i]) << allies[i]->CharacterId();
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
  }
  // Guards the worth of the checks above: if nobody won, or half the fights ran into the round
  // cap, they would say little about real fights.
  EXPECT_GT(won, 0);
  EXPECT_LT(capped, fights / 2);
}

// With a rear row, by day and by night, from the map and back to it.
TEST_F(RandomFights, OnTheScreenLeaveThePartyAsItWas) {
  TestGame game(TestGame::Start::Empty);
  Node::Create("GameManager")->Add<GameManager>()->SetEnabled(false);  // it would go on to the title
  // Fights on the screen are far slower, so there is one for each hundred wanted, but at least
  // four: 5000 gives 50.
  const int fights = std::max(4, Wanted(0) / 100);
  for (int fight = 0; fight < fights && !HasFailure(); ++fight) {
    SCOPED_TRACE(Format("fight {0}", fight));
    Random::Seed(uint64_t(fight));
    DataManager::InitData();
    // Both references are taken after InitData, and anew for each fight.
    PlayerData& player = DataManager::GetPlayerData();
    ExploreData& explore = DataManager::GetExploreData();
    std::vector<std::string> team;
    // The first place is filled in any case, so the party is never empty; each other place stays
    // free one time in four.
    for (int i = 0; i < ExploreData::PartySize; ++i)
      team.push_back(i && Random::Range(0, 4) == 0 ? ""
                                                   : player.AddServant(Any(fighters), Random::Range(1, 40))->UID());
    explore.InitTeam(team);
    // One fight in three takes place on the level's night variant.
    explore.LoadLevel(Random::Range(0, 3) == 0 ? "1N" : "1");
    for (const auto& member : explore.GetMembers()) {
      std::vector<std::string> known;
      for (int i = 0; i < 6; ++i) known.push_back(Any(skills));
      member->SetBaseSkills(known);
    }
    std::vector<EnemySpawn> enemies;
    for (int i = Random::Range(1, 6); i > 0; --i) enemies.emplace_back(Any(fighters), Random::Range(1, 40), 0);
    const GridPos at = explore.GetPlayerPos();
    // The enemies are put on the tile right in front of the player, so that the one step below
    // meets them.
    explore.GetMap().SetTile(at.x, at.y + 1, ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, enemies));
    ExploreStepResult step;
    ASSERT_TRUE(explore.TryStep(0, step));
    GameManager::SwitchScene("Battle");
    ASSERT_TRUE(game.WaitForScene("Battle"));

    BattleSettings::SetAutoBattle(true);
    BattleScene* scene = BattleScene::Current();
    // A fight still going at the limit must at least have got past round 10, which tells an even
    // match from one that is stuck. It is then ended by force so that the way back to the map can
    // be checked.
    if (!game.WaitFor([&] { return !scene->IsFighting(); }, 600)) {  // neither side is strong enough
      EXPECT_GT(scene->GetBattleController()->RoundCount(), 10);
      scene->ForceBattleEnd(true);
    }
    GameManager::SwitchScene("Explore");
    ASSERT_TRUE(game.WaitForScene("Explore"));
    for (const auto& member : explore.GetMembers()) {
      // Recalculating must change nothing: a difference would be something that the battle left on
      // the member. The element is compared with the config, since a recalculation might not bring
      // it back.
      const std::vector<int> after = AttributesOf(*member);
      member->CalcBattleAttributes();
      EXPECT_EQ(after, AttributesOf(*member)) << member->CharacterId();
      EXPECT_EQ(member->GetElement(), ConfigManager::FindCharacterConfig(member->CharacterId())->element);
    }
  }
}

}  // namespace
}  // namespace sixfold
