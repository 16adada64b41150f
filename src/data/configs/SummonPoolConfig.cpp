/*
 * Decides whether a summon pool is open to a player and lists contradictions in its settings.
 * Problems only collects messages, each headed by the pool's id, and changes nothing, so one run
 * reports all that it finds.
 */
#include "data/configs/SummonPoolConfig.h"

#include <algorithm>

#include "data/configs/CharacterConfig.h"

namespace sixfold {

bool SummonPoolConfig::IsUnlocked(int highestClearedLevel, int64_t expiry, std::optional<int64_t> networkTime) const {
  if (unlockClearedLevel >= 0 && highestClearedLevel < unlockClearedLevel) return false;
  // The second of expiry itself still counts as open.
  return !requiresTimedActivation || (networkTime && *networkTime <= expiry);
}

std::vector<std::string> SummonPoolConfig::Problems() const {
  std::vector<std::string> problems;
  const auto add = [&](std::string_view text) { problems.push_back(Format("[{0}] {1}", poolId, text)); };
  const auto expect = [&](Race race, const ConfigRef<CharacterConfig>& ref, std::string_view text) {
    const CharacterConfig* character = ref.Get();
    // A reference that finds no character is passed over here, so only a wrong race is reported.
    if (character && character->race != race) add(Format("{0}（{1}）", text, ref.Id()));
  };
  for (const auto& ref : humanPool) expect(Race::Human, ref, "人类池混入了非人类角色");
  for (const auto& ref : chaosPool) expect(Race::Chaos, ref, "混沌池混入了非混沌角色");
  expect(Race::Chaos, upCharacter, "Up角色不是混沌角色");
  if (upCharacter) {
    if (std::ranges::find(chaosPool, upCharacter) != chaosPool.end())
      add("Up角色不应重复出现在混沌池里（chaosPool 是 upRate 未命中时的均分池）");
    if (directedEnabled) add("Up池不应开放定向招募（Up概率提升与定向必出语义冲突，定向只给非Up常驻池）");
  }
  if (directedEnabled) {
    if (chaosRate <= 0) add("开放定向但 chaosRate<=0，不会产出混沌角色，定向无意义");
    if (chaosPool.empty()) add("开放定向但混沌池为空，无可选定向角色");
    // Equal prices pass: with costTen at 950, a directed price of 950 is accepted and 949 is
    // reported.
    if (directedCostTen < costTen)
      add(Format("定向十连花费（{0}）低于普通十连花费（{1}），请确认是否有意为之", directedCostTen, costTen));
  }
  return problems;
}

}  // namespace sixfold
