#pragma once
#include <memory>
#include <string_view>

#include "battle_ai/IBattleAI.h"

namespace sixfold {

// From the key in a character's record to its AI.
class BattleAIFactory {
 public:
  static std::unique_ptr<IBattleAI> Create(std::string_view aiId);  // the default AI for an unknown key

  //   BattleAIFactory::Register<WolfBattleAI>("Wolf");
  template <class AI>
  static void Register(std::string_view aiId) {
    Add(aiId, []() -> std::unique_ptr<IBattleAI> { return std::make_unique<AI>(); });
  }

 private:
  using Maker = std::unique_ptr<IBattleAI> (*)();
  static void Add(std::string_view aiId, Maker maker);
};

}  // namespace sixfold
