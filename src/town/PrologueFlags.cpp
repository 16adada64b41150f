#include "town/PrologueFlags.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"

namespace sixfold {

CrystalChoice PrologueFlags::Choice() { return DataManager::GetPlayerData().PrologueChoice(); }

std::string PrologueFlags::LevelIdOf(CrystalChoice choice) {
  return choice == CrystalChoice::Dark ? "PrologueMonster" : "PrologueHuman";
}

std::vector<CharacterSpawn> PrologueFlags::TeamOf(CrystalChoice choice) {
  if (choice == CrystalChoice::Dark) return {{"Demon", 45}, {"EvilEyeMage", 45}, {"Demon", 45}};
  return {{"HeavyKnight", 45}, {"FireDancer", 45}, {"FemaleAxeWarrior", 45}};
}

}  // namespace sixfold
