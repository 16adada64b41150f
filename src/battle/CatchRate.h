// The chance to catch an enemy, or for a slime to absorb one.
#pragma once

namespace sixfold {

class CharacterData;

struct CatchRate {
  // `level` is what counts against the target's level. The catcher, who may be null, adds its luck.
  static int Percent(int level, const CharacterData& target, const CharacterData* catcher);
};

}  // namespace sixfold
