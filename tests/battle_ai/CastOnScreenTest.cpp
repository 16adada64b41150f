// Every skill of every fighter, played at the game's pace with its cut-in, effects and sounds.
#include <gtest/gtest.h>

#include "battle_ui/BattleScreen.h"
#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"

namespace sixfold {
namespace {

TEST(CastOnScreen, EverySkillEndsSoonAndWithoutAWarning) {
  constexpr double kLongestSkill = 7;  // seconds, with a cut-in video
  BattleScreen screen;
  const CharacterList party = {screen.AddAlly("InternMage", 99), screen.AddAlly("FemaleGuardian", 99)};
  screen.ShowParty();

  for (const CharacterConfig* fighter : ConfigManager::Tables().characters.list) {
    if (fighter->characterId.starts_with("Boss_")) continue;  // generated, with the skills of their originals
    for (const auto& listed : fighter->skills) {
      const SkillConfig& skill = *listed.Get();
      if (skill.isPassive) continue;
      SCOPED_TRACE(fighter->characterId + ": " + skill.skillId);
      // From here on, a warning in the log belongs to this skill.
      Log::Clear();
      // A new caster for each skill, with full SP so that SP skills can be paid for.
      Enemy* actor = screen.AddEnemy(fighter->characterId.c_str(), 1);
      actor->BattleAttributes().SetSp(actor->BattleAttributes().MaxSp());
      const bool isHostile = skill.intent == SkillIntent::Attack || skill.intent == SkillIntent::Debuff;
      actor->UseSkill(skill.skillId, isHostile ? party : CharacterList{actor});
      // Lets the cast begin first; before that there may be no current skill, and the wait would
      // end at once.
      screen.game.Run(0.3);
      EXPECT_TRUE(screen.game.WaitFor([&] { return !actor->CurrentSkill(); }, kLongestSkill));
      EXPECT_FALSE(Log::Has("", LogLevel::Warning)) << Log::Entries().back().text;

      // Clears the stage for the next skill: buffs, the caster and whatever it summoned go, and
      // the party is healed. The loop walks over a copy because RemoveEnemy changes the scene's
      // own list.
      screen.scene->ClearAllBattleBuffs();
      for (const Ref<Character>& enemy : CharacterList(screen.scene->GetEnemies()))
        screen.scene->RemoveEnemy(enemy->AsEnemy());
      for (const Ref<Character>& ally : party) ally->BattleAttributes().SetHp(ally->BattleAttributes().MaxHp());
    }
  }
}

}  // namespace
}  // namespace sixfold
