/*
 * Checks for each configured fighter that no two of its active skills look the same on a card.
 * Look reduces a skill's sign to a text key, and the test gathers those keys in one map per
 * fighter, so a key that is already there means two cards alike. Afterwards it shows that
 * fighter's cards in the panel and takes a picture of them.
 */
#include "battle_ui/SkillSign.h"

#include <gtest/gtest.h>

#include <map>

#include "battle_ui/BattleScreen.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {
namespace {

// What a card shows: the effect of a still, or the address of any other sign.
std::string Look(const SkillConfig& skill) {
  static constexpr std::string_view kAlike[][2] = {// at a card's size
                                                   {"HitDark", "DarkWave"},
                                                   {"HitWood", "LeafStorm"},
                                                   {"Wind", "Gale"},
                                                   {"Fireball", "Explosion"}};
  const Sprite* sign = SkillSign(skill);
  if (!sign->address.starts_with("Assets/Sprites/Effect/")) return sign->address;
  // The name up to its first underscore: "Gale_2" gives "Gale". Without an underscore, find
  // returns npos and the whole name stays.
  const std::string_view effect = sign->Name().substr(0, sign->Name().find('_'));
  for (const auto& [first, second] : kAlike)
    if (effect == second) return std::string(first);
  return std::string(effect);
}

TEST(SkillSign, NoFighterHasTwoCardsThatLookAlike) {
  BattleScreen screen;
  for (const CharacterConfig* fighter : ConfigManager::GetAllCharacterConfigs()) {
    std::map<std::string, std::string> seen;
    std::vector<std::string> cards;
    for (const ConfigRef<SkillConfig>& listed : fighter->skills) {
      const SkillConfig* skill = listed.Get();
      if (skill->isPassive) continue;
      const std::string& id = skill->skillId;
      cards.push_back(id);
      // emplace leaves an existing entry as it is, so on a clash first->second is the id of the
      // earlier skill.
      const auto [first, isNew] = seen.emplace(Look(*skill), id);
      EXPECT_TRUE(isNew) << fighter->characterId << ": draw art/Sprites/UI/Battle/Skill/" << id << ".svg, or one for "
                         << first->second;
      EXPECT_FALSE(first->first.find("SkillType") != std::string::npos) << id << " has no effect: draw a sign";
    }
    screen.panel->ShowInstructions(cards);
    screen.game.Picture("Skills" + fighter->characterId);
  }
}

}  // namespace
}  // namespace sixfold
