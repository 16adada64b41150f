// The whole game: its classes, and its first scene.
#pragma once

namespace sixfold {

void RegisterGameClasses();  // what templates and scenes may name
void StartGame();            // in a running engine

}  // namespace sixfold
