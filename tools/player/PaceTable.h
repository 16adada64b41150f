// The pace of the game, measured from the diaries of simulated players.
#pragma once
#include <string>
#include <vector>

#include "player/Diary.h"

namespace sixfold {

using Diaries = std::vector<Diary>;

std::string PaceTable(const Diaries& diaries);      // each measure beside its target
std::string NewcomerTable(const Diaries& diaries);  // the same for newcomers, after a line for each of their levels
std::string LevelTable(const Diaries& diaries);     // a line for each level
std::string LadderTable(const Diaries& diaries);    // when each arena stage and each lord fell, and the trial's results
std::string Story(const Diary& diary);              // one player's party and purse, level by level
std::string StalemateTable(const Diaries& diaries);  // who was left in the fights without an end, and how often

}  // namespace sixfold
