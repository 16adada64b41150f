// Saves that the simulated player wrote while the tests were built (cmake/Tests.cmake), each in the town.
//
//   const TemporaryData data;
//   WriteSave(PlayedSave(Progress::Late));
//   TestGame game;  // the title's start button loads it
#pragma once
#include "data/saves/GameSave.h"
#include "engine/core/Enum.h"

namespace sixfold {

SIXFOLD_ENUM(Progress, Early, Middle, Late)

GameSave PlayedSave(Progress progress);
// The simulated player uses up what it gets. This adds what it takes to try everything: currencies, spare gems, a
// grave, and a gift that is still to be had.
GameSave WithSavings(GameSave save);
void WriteSave(const GameSave& save);  // into the data folder

}  // namespace sixfold
