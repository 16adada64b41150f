// The short sounds: one for each clip of the audio manager, and those that skills and stories name.
#pragma once
#include "Synth.h"

namespace sixfold::sounds {

struct Effect {
  const char* name;
  Sound (*make)();
  float louder = 0;  // decibels; below zero for what is heard all the time
  float longest = 1.5f;
};
std::vector<Effect> Effects();

}  // namespace sixfold::sounds
