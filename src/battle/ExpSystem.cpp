/*
 * Works out each member's experience from a list of enemy drops, spends it level by level and
 * writes the outcome back. SettleBattleExp calls CalcGain with the servant's level before any
 * gain, lets SpendExp record the steps and the end level, and then updates both the servant and
 * the member that fought.
 */
#include "battle/ExpSystem.h"

#include <limits>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"

namespace sixfold {
namespace {

// Fills the levels one after the other, up to the cap. What is left there is lost, and so is what the level had.
void SpendExp(MemberExpResult& result, int& exp, int cap) {
  int remaining = result.GainedExp;
  while (remaining > 0 && result.EndLevel < cap) {
    const int need = ConfigManager::GetExpToNext(result.EndLevel);
    if (need == std::numeric_limits<int>::max()) break;
    // At 40 of 100 with 150 gained, 60 fill the level and 90 go on to the next, which starts at 0.
    // If the level already holds more than it needs, this is 0 and the step up costs nothing.
    const int missing = std::max(0, need - exp);
    if (remaining < missing) {
      result.Steps.push_back({result.EndLevel, need, exp, exp + remaining, false});
      exp += remaining;
      break;
    }
    result.Steps.push_back({result.EndLevel, need, exp, need, true});
    remaining -= missing;
    ++result.EndLevel;
    exp = 0;
  }
  if (result.EndLevel >= cap) exp = 0;
}

}  // namespace

float ExpSystem::CalcRate(int levelDifference) {
  const float difference = float(levelDifference);
  // An enemy three levels below gives 0.7, ten or more below gives 0, and two above gives 2.
  return levelDifference < 0 ? std::max(1 + 0.1f * difference, 0.0f) : 1 + 0.5f * difference;
}

int ExpSystem::CalcGain(int characterLevel, const std::vector<EnemyExpDrop>& enemies) {
  int gain = 0;
  for (const EnemyExpDrop& enemy : enemies) {
    if (enemy.DropExp <= 0) continue;
    // An enemy of level 11 that drops 20 is worth 40; for a character of level 9 the rate of 2
    // makes it 80.
    const float worth = (float(enemy.Level - 1) * 0.1f + 1) * float(enemy.DropExp);
    gain = AddSaturated(gain, RoundToInt(worth * CalcRate(enemy.Level - characterLevel)));
  }
  return gain;
}

std::vector<MemberExpResult> ExpSystem::SettleBattleExp(const std::vector<std::shared_ptr<CharacterData>>& members,
                                                        const std::vector<EnemyExpDrop>& enemies) {
  const PlayerData& player = DataManager::GetPlayerData();
  const int maxLevel = ConfigManager::GetMaxLevel();
  const int cap = std::min(maxLevel, player.PlayerLevel());
  std::vector<MemberExpResult> results;
  for (const auto& member : members) {
    const std::shared_ptr<Servant> servant = member ? player.GetServantByUID(member->UID()) : nullptr;
    // Members without a servant get no entry, so the results needn't match the members by index.
    if (!servant) continue;
    MemberExpResult result{.Uid = member->UID(),
                           .Name = member->Name(),
                           .GainedExp = CalcGain(servant->Level(), enemies),
                           .StartLevel = servant->Level(),
                           .StartExp = servant->Exp(),
                           .EndLevel = servant->Level()};
    result.HeadPath = member->HeadPath();
    result.HasFallen = member->IsDead();
    int exp = servant->Exp();
    SpendExp(result, exp, cap);
    result.IsMaxLevel = result.EndLevel >= maxLevel;
    result.IsCapped = result.GainedExp > 0 && result.EndLevel >= cap;

    servant->SetLevelAndExp(result.EndLevel, exp);
    member->SetExp(exp);
    if (result.LeveledUp()) member->LevelUpTo(result.EndLevel);
    results.push_back(std::move(result));
  }
  return results;
}

}  // namespace sixfold
