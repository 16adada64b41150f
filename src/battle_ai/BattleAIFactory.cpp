#include "battle_ai/BattleAIFactory.h"

#include <unordered_map>

#include "battle_ai/DefaultBattleAI.h"
#include "engine/core/Hash.h"

namespace sixfold {
namespace {

auto& Makers() {
  static std::unordered_map<std::string, std::unique_ptr<IBattleAI> (*)(), KeyHash, KeyEqual> makers;
  return makers;
}

}  // namespace

void BattleAIFactory::Add(std::string_view aiId, Maker maker) { Makers()[std::string(aiId)] = maker; }

std::unique_ptr<IBattleAI> BattleAIFactory::Create(std::string_view aiId) {
  const auto maker = Makers().find(aiId);
  return maker == Makers().end() ? std::make_unique<DefaultBattleAI>() : maker->second();
}

}  // namespace sixfold
