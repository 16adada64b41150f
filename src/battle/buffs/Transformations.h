// Buffs that turn their owner into somebody else, wholly or in part.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

class EarringRelease final : public Buff {
 public:
  bool PresentationPlaying() const { return presentationPlaying; }  // turns wait for it

 private:
  bool presentationPlaying = false;
};

void RegisterTransformations();

}  // namespace sixfold::buff
