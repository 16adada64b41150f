// The music: one loop for each place and each kind of battle.
#pragma once
#include "Synth.h"

namespace sixfold::sounds {

struct Piece {
  const char* name;
  std::vector<Sound> (*play)();  // left and right ear
  float louder = 0;              // decibels
};
std::span<const Piece> Music();

}  // namespace sixfold::sounds
