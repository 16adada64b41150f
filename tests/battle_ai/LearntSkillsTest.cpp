// Slimes absorb skills, and monsters inherit them. On automatic, neither may do nothing else.
#include <gmock/gmock.h>

#include "battle_ai/IBattleAI.h"
#include "data/ConfigManager.h"
#include "data/configs/SkillConfig.h"
#include "slime/SlimeAdventureSystem.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

// Plays short one-sided battles and checks which skills a fighter on automatic picks. Fight builds
// the battle, asks the fighter's own AI, carries the choice out with UseSkill and records its id,
// so a later decision sees what the earlier ones left behind. LearnableSkills collects the ids
// that the first test gives BlueSlime one at a time, and the second test pins the picks for chosen
// mixes. The last test asks for a single decision without playing it.
constexpr int kTurns = 6;

// What somebody does alone against a sturdy foe that does nothing, turn by turn.
std::vector<std::string> Fight(const std::string& characterId, std::vector<std::string> skills) {
  TestBattle battle;
  battle.AddEnemy({.aptitude = CharacterAttributesConfig{.Constitution = 10'000}});
  battle.AddEnemy({.aptitude = CharacterAttributesConfig{.Constitution = 10'000}});
  Ally* fighter = battle.AddAlly({.characterId = characterId, .level = 10, .skills = std::move(skills)});
  for (int i = 0; i < 2; ++i) battle.AddAlly({.characterId = characterId, .level = 10});
  std::vector<std::string> used;
  for (int turn = 0; turn < kTurns; ++turn) {
    const auto decision = fighter->BattleAI()->Decide(fighter, &battle.Scene());
    // A turn without a decision is recorded as an empty id, so the list keeps one entry per turn
    // and the counts below stay comparable with kTurns.
    used.push_back(decision ? decision->SkillId : "");
    if (decision) fighter->UseSkill(decision->SkillId, decision->Targets);
  }
  return used;
}

std::set<std::string> LearnableSkills() {
  std::set<std::string> skills;
  for (const CharacterConfig* character : ConfigManager::GetAllCharacterConfigs())
    if (character->race == Race::Monster && !character->isBoss)
      for (const std::string& id : SlimeAdventureSystem::LearnableSkillsOf(character->characterId))
        if (!ConfigManager::GetSkillConfig(id)->isPassive) skills.insert(id);
  return skills;
}

TEST(LearntSkills, ASlimeGoesOnAttackingWhateverItHasLearnt) {
  const auto isAttack = [](const std::string& id) {
    const SkillConfig* skill = ConfigManager::FindSkillConfig(id);
    return skill && skill->intent == SkillIntent::Attack;
  };
  for (const std::string& learnt : LearnableSkills()) {
    const std::vector<std::string> used = Fight("BlueSlime", {learnt, "BlueSlimeChill", "SlimeBump"});
    // With six turns at least four must be attacks, which leaves two for whatever else the slime
    // has learnt.
    EXPECT_GE(std::ranges::count_if(used, isAttack), kTurns - 2) << testing::PrintToString(used);
  }
}

TEST(LearntSkills, AreUsedWhileTheyHelp) {
  using testing::ElementsAre;
  const std::string chill = "BlueSlimeChill", howl = "TerrorHowl";
  // The howl is expected once and then chill five times, though chill is listed first.
  EXPECT_THAT(Fight("BlueSlime", {chill, howl}), ElementsAre(howl, chill, chill, chill, chill, chill));
  EXPECT_THAT(Fight("BlueSlime", {chill, "ScorpionLifeForEnergy"}), testing::Each(chill));
  EXPECT_THAT(Fight("BlueSlime", {chill, "LizardTailSweep"}), testing::Each(chill)) << "it is no fist fighter";
  EXPECT_THAT(Fight("BlueSlime", {"BoarTusk", chill}), testing::Each(chill)) << "whichever comes first";
  EXPECT_THAT(Fight("BlueSlime", {"ScorpionLifeForEnergy", howl}), testing::Each(howl)) << "for the SP";
  // Times asks for exactly five uses in six turns, leaving one for another skill.
  EXPECT_THAT(Fight("Werewolf", {howl, "BoarTusk"}), testing::Contains("BoarTusk").Times(kTurns - 1))
      << "it gave up its own attack";
}

TEST(LearntSkills, ASlimeTrainedToBeStrongStrikes) {
  TestBattle battle;
  battle.AddEnemy();
  const CharacterAttributesConfig strong{.Strength = 30, .Intelligence = 13, .Constitution = 14};
  Ally* slime = battle.AddAlly({.characterId = "BlueSlime", .aptitude = strong});
  EXPECT_EQ(slime->BattleAI()->Decide(slime, &battle.Scene()).value_or(BattleDecision()).SkillId, "SlimeBump");
}

}  // namespace
}  // namespace sixfold
