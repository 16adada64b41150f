#pragma once
#include <memory>
#include <string_view>

#include "battle_ai/IBattleAI.h"

namespace sixfold {

// From the key in a character's record to its AI.
class BattleAIFactory {
 public:
  static std::unique_ptr<IBattleAI> Create(std::string_view aiId);  // the default AI for an unknown key
  static bool HasKey(std::string_view aiId);                        // "Default" is one
};

// An AI's source file instantiates this for its class, so that the class needs no header.
template <class AI>
std::unique_ptr<IBattleAI> MakeBattleAI();

}  // namespace sixfold
