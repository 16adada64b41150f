/*
 * Computes the strength of trinkets from their config and rank, and runs the workshop that crafts,
 * upgrades and trades cores. Craft and Upgrade first ask GetCraftError or GetUpgradeError, which
 * return the text of the first obstacle or an empty string, and only then spend, change the player
 * data and request a save. The same effect values feed both the descriptions and the battle.
 */
#include "collection/TrinketSystem.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/TrinketConfig.h"
#include "engine/platform/Random.h"
#include "explore/ExploreData.h"

namespace sixfold {
namespace {

// By target rank, from 1.
using RankTable = std::array<int, kMaxTrinketRank>;
// The three tables need one number per rank. If kMaxTrinketRank grew, the missing entries would
// become 0, a rank without price or gate; if it shrank, they would no longer compile.
constexpr RankTable kUpgradeCrystalCosts = {50, 100, 200, 400, 800, 1600};
constexpr RankTable kUpgradeGoldCosts = {1000, 2500, 5000, 10000, 20000, 30000};
constexpr RankTable kUpgradeLevelGates = {0, 10, 20, 40, 60, 80};

// A rank outside the table gives 0, which looks like a free upgrade, so GetUpgradeError rules out
// the top rank before it asks for costs.
int EntryFor(const RankTable& table, int targetRank) {
  return targetRank >= 1 && targetRank <= kMaxTrinketRank ? table[size_t(targetRank - 1)] : 0;
}

// The first N numbers of the effect's parameter; nullopt if one is missing or malformed.
template <size_t N, class Number>
std::optional<std::array<Number, N>> ReadParam(const TrinketConfig& config,
                                               std::optional<Number> (*parse)(std::string_view)) {
  const std::vector<std::string> parts = Split(config.effectParam, ',');
  // Surplus numbers are allowed: GetEffectValue reads two even from the four of a luck trinket.
  if (parts.size() < N) return std::nullopt;
  std::array<Number, N> numbers;
  for (size_t i = 0; i < N; ++i) {
    const std::optional<Number> number = parse(parts[i]);
    if (!number) return std::nullopt;
    numbers[i] = *number;
  }
  return numbers;
}

}  // namespace

std::string TrinketSystem::GetCoreName(CoreType type) {
  switch (type) {
    case CoreType::CrimsonEye:
      return "猩红之眼";
    case CoreType::HardShell:
      return "坚硬甲壳";
    case CoreType::LightFeather:
      return "轻盈羽毛";
    case CoreType::None:
      return "无";
  }
  return ToText(int(type));
}

int TrinketSystem::RollCoreDropCount() { return Random::Range(3, 6); }

// --- The effect's strength

float TrinketSystem::GetEffectValue(const TrinketConfig* config, int rank) {
  // An empty parameter quietly counts as 0, while a malformed one also logs a warning.
  if (!config || config->effectParam.empty()) return 0;
  const auto param = ReadParam<2>(*config, ParseFloat);
  if (!param) {
    Log::Warning(Format("饰品效果参数解析失败: {0} \"{1}\"", config->trinketId, config->effectParam));
    return 0;
  }
  const auto [a, b] = *param;
  // Ranks outside the range are clamped, so the -1 of a trinket not yet crafted counts as rank 0.
  const float steps = float(std::clamp(rank, 0, kMaxTrinketRank));
  switch (config->effectType) {
    case TrinketEffectType::BattleStartTauntShield:
      // Grows by a factor per rank: 100 and 1.5 give 225 at rank 2.
      return a * std::pow(b, steps);
    case TrinketEffectType::SlimeTeamPrimaryStats:
      // Runs evenly from a at rank 0 to b at the top rank: 4 and 10 give 7 halfway.
      return a + (b - a) * (steps / kMaxTrinketRank);
    case TrinketEffectType::FirstRoundLuck: {
      int min, max;
      // The result can be ignored, because a failure leaves max at 0. The single value of a luck
      // trinket is the upper end of its range.
      GetLuckRange(config, rank, min, max);
      return float(max);
    }
    default:
      // Adds b per rank: 10 and 5 give 25 at rank 3.
      return a + b * steps;
  }
}

bool TrinketSystem::GetLuckRange(const TrinketConfig* config, int rank, int& min, int& max) {
  // Set first, so the caller has defined numbers even when false is returned.
  min = max = 0;
  const auto param = config ? ReadParam<4>(*config, ParseInt) : std::nullopt;
  if (!param) return false;
  const auto [baseMin, baseMax, minPerRank, maxPerRank] = *param;
  rank = std::clamp(rank, 0, kMaxTrinketRank);
  // The parameter "1,3,1,2" at rank 2 gives 3 to 7. The saturated sums keep large config numbers
  // from overflowing.
  min = AddSaturated(baseMin, MultiplySaturated(minPerRank, rank));
  max = AddSaturated(baseMax, MultiplySaturated(maxPerRank, rank));
  return true;
}

std::string TrinketSystem::FormatDescription(const TrinketConfig* config, int rank) {
  if (!config) return {};
  const std::string& description = config->description;
  // A text with braces other than "{0}" is returned unformatted, since there is only one value to
  // fill in.
  if (Replace(description, "{0}", "").find_first_of("{}") != std::string::npos) return description;
  int min, max;
  // Luck is shown as a range such as "3~7"; if its parameter can't be read, the line below formats
  // the plain value instead.
  if (config->effectType == TrinketEffectType::FirstRoundLuck && GetLuckRange(config, rank, min, max))
    return Format(description, Format("{0}~{1}", min, max));
  return Format(description, ToTextRounded(GetEffectValue(config, rank)));
}

// --- The workshop

bool TrinketSystem::IsStoryUnlocked(const TrinketConfig& config) {
  return Player().HighestClearedLevel() >= config.unlockLevel;
}

bool TrinketSystem::HasCoresFor(const TrinketConfig& config) {
  return Player().GetBossCoreCount(config.coreType) >= kCoreCost;
}

// The order decides which reason the player sees, with the lack of cores last. The null test must
// stay first, as Craft leaves it to this method.
std::string TrinketSystem::GetCraftError(const TrinketConfig* config) {
  if (!config) return "无效的饰品";
  if (config->exclusiveUnlock) return "该饰品只能通过专属玩法解锁";
  if (Player().IsTrinketUnlocked(config->trinketId)) return "该饰品已合成";
  if (!IsStoryUnlocked(*config)) return "推进主线后可解锁";
  if (!HasCoresFor(*config)) return "Boss核心不足";
  return {};
}

bool TrinketSystem::Craft(const TrinketConfig* config) {
  if (!GetCraftError(config).empty()) return false;
  // GetCraftError has just found enough cores, so the result of the spend isn't checked.
  Player().SpendBossCore(config->coreType, kCoreCost);
  Player().UnlockTrinket(config->trinketId);
  SaveManager::MarkDirty();
  return true;
}

int TrinketSystem::GetUpgradeCrystalCost(int targetRank) { return EntryFor(kUpgradeCrystalCosts, targetRank); }
int TrinketSystem::GetUpgradeGoldCost(int targetRank) { return EntryFor(kUpgradeGoldCosts, targetRank); }
int TrinketSystem::GetUpgradeLevelGate(int targetRank) { return EntryFor(kUpgradeLevelGates, targetRank); }

std::string TrinketSystem::GetUpgradeError(const TrinketConfig* config) {
  if (!config) return "无效的饰品";
  const PlayerData& player = Player();
  const int rank = player.GetTrinketRank(config->trinketId);
  // A negative rank means not crafted; rank 0 is crafted but never upgraded.
  if (rank < 0) return "尚未合成该饰品";
  if (rank >= kMaxTrinketRank) return "已达到最高阶级";
  // Gate and costs belong to the rank to be reached: from rank 1 they are level 10, 100 crystals
  // and 2500 gold, plus kCoreCost cores.
  const int gate = GetUpgradeLevelGate(rank + 1);
  if (player.HighestClearedLevel() < gate) return Format("通关第 {0} 关后可强化", gate);
  if (!HasCoresFor(*config)) return "Boss核心不足";
  if (player.Crystal() < GetUpgradeCrystalCost(rank + 1)) return "水晶不足";
  if (player.Gold() < GetUpgradeGoldCost(rank + 1)) return "金币不足";
  return {};
}

bool TrinketSystem::Upgrade(const TrinketConfig* config) {
  if (!GetUpgradeError(config).empty()) return false;  // covers all three costs, so no spend can fail halfway
  PlayerData& player = Player();
  // Read before the rank goes up, so that both costs are the ones that were checked.
  const int targetRank = player.GetTrinketRank(config->trinketId) + 1;
  player.SpendCrystal(GetUpgradeCrystalCost(targetRank));
  player.SpendGold(GetUpgradeGoldCost(targetRank));
  player.SpendBossCore(config->coreType, kCoreCost);
  player.UpgradeTrinketRank(config->trinketId);
  // The exploration data has its own member for the wearer, which is refreshed after the rank has
  // risen.
  if (const std::string wearer = player.GetTrinketWearer(config->trinketId); !wearer.empty())
    DataManager::GetExploreData().RefreshMember(wearer);
  SaveManager::MarkDirty();
  return true;
}

bool TrinketSystem::Exchange(CoreType source, CoreType target) {
  // Equal types are refused before SpendBossCore, which takes the cores as it answers.
  if (source == target || !Player().SpendBossCore(source, kExchangeCost)) return false;
  Player().AddBossCore(target, kExchangeGain);
  SaveManager::MarkDirty();
  return true;
}

}  // namespace sixfold
