/*
 * Reads and sets the prologue's marks in the player's data, and names the level and the party that
 * belong to a crystal. Each setter changes the data first and then reports it to the save.
 */
#include "town/PrologueFlags.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"

namespace sixfold {

bool PrologueFlags::Seen() { return DataManager::GetPlayerData().PrologueSeen(); }
bool PrologueFlags::TrialDone() { return DataManager::GetPlayerData().PrologueTrialDone(); }
bool PrologueFlags::AwakeningDone() { return DataManager::GetPlayerData().PrologueAwakeningDone(); }
CrystalChoice PrologueFlags::Choice() { return DataManager::GetPlayerData().PrologueChoice(); }

void PrologueFlags::MarkSeen(CrystalChoice choice) {
  DataManager::GetPlayerData().MarkPrologueSeen(choice);
  SaveManager::MarkDirty("Explore");
}

void PrologueFlags::MarkTrialDone() {
  DataManager::GetPlayerData().MarkPrologueTrialDone();
  SaveManager::MarkDirty();
}

void PrologueFlags::MarkAwakeningDone() {
  DataManager::GetPlayerData().MarkPrologueAwakeningDone();
  SaveManager::MarkDirty();
}

// Any choice but Dark leads to the human route. TeamOf splits in the same way, so that level and
// party match; a further choice needs a case in both.
std::string PrologueFlags::LevelIdOf(CrystalChoice choice) {
  return choice == CrystalChoice::Dark ? "PrologueMonster" : "PrologueHuman";
}

std::vector<CharacterSpawn> PrologueFlags::TeamOf(CrystalChoice choice) {
  if (choice == CrystalChoice::Dark) return {{"Demon", 45}, {"EvilEyeMage", 45}, {"Demon", 45}};
  return {{"HeavyKnight", 45}, {"FireDancer", 45}, {"FemaleAxeWarrior", 45}};
}

}  // namespace sixfold
