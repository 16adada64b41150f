/*
 * Runs the rules of the slot game on the player's saved state. Spin is the core: it takes the free
 * turn or the gold, draws a symbol by weight, grants the reward, and then updates the cooldown,
 * the day's statistics and the lock before it asks for a save. The other queries derive prices,
 * locks and the mood from the same state and the configuration. Day values are compared with the
 * given day stamp, so locks and statistics lapse without being cleared.
 */
#include "lucky666/Lucky666System.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "collection/MonthlyCardSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/Lucky666Config.h"

namespace sixfold {
namespace {

constexpr int kMissScore = -1;
constexpr int kScoreByKind[] = {2, 2, 4, 3, 4, 5, 10};  // in the order of Lucky666ProbabilityKind
constexpr ChaosGoodsType kGoodsByKind[] = {ChaosGoodsType::SweepTicket, ChaosGoodsType::IdleTicket,
                                           ChaosGoodsType::Item, ChaosGoodsType::BossCore};
// Catches a new pack kind without an entry, but not a wrong order.
static_assert(std::size(kGoodsByKind) == EnumCount<Lucky666PackKind>());

int EntryOr(const std::vector<int>& list, int index, int fallback) {
  return index >= 0 && index < int(list.size()) ? list[size_t(index)] : fallback;
}

// The index of the weight that the roll falls on; -1 past the last.
int IndexOfRoll(const std::vector<int64_t>& weights, int64_t roll) {
  for (size_t i = 0; i < weights.size(); ++i) {
    if (roll < weights[i]) return int(i);
    roll -= weights[i];
  }
  return -1;
}

int64_t Total(const std::vector<int64_t>& weights) { return std::reduce(weights.begin(), weights.end()); }

void Grant(PlayerData& player, const LootEntry& reward, Lucky666SpinResult& result) {
  player.Grant(reward);
  result.Loot.push_back(reward);
  // Assigned and not added, because a spin grants at most one reward.
  if (reward.Type == LootType::ChaosCrystal) result.ChaosCrystalGained = reward.Count;
}

}  // namespace

bool Lucky666System::IsUnlocked() { return Player().DevotionLevel() >= kMaxDevotion; }

// The lock holds for one exact day, so it ends by itself when the stamp changes.
bool Lucky666System::IsLockedToday(int today) { return today == Player().Lucky666LockDay(); }

// The comparison is "earlier than" and not "different from", so a stamp that goes backwards gives
// no second free spin.
bool Lucky666System::IsFreeAvailable(int today) { return !IsLockedToday(today) && Player().Lucky666FreeDay() < today; }

bool Lucky666System::IsSixJackpotCoolingDown(int today) { return today < Player().Lucky666SixCoolUntilDay(); }

int Lucky666System::GetDiscountPercent(int today) {
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  // Each active card adds the same share: two cards at 10 percent make 20.
  return config ? config->cardDiscountPercent * MonthlyCardSystem::GetActiveCardCount(Player(), today) : 0;
}

int Lucky666System::GetMultiplier(int multiplierIndex) {
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  return config ? EntryOr(config->multipliers, multiplierIndex, 1) : 1;
}

int Lucky666System::GetCost(int multiplierIndex, int today) {
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  if (!config) return 0;
  // The product is 64 bits wide and divided last, so only the final result is rounded down. A base
  // of 15 at multiplier 1 with 10 percent off costs 1350 / 100 = 13.
  return Saturate(int64_t(config->baseCost) * GetMultiplier(multiplierIndex) * (100 - GetDiscountPercent(today)) / 100);
}

Lucky666System::DayStat Lucky666System::GetDayStat(int today) {
  const PlayerData& player = Player();
  // Numbers from another day count as zero, which is how a new day starts afresh without a reset.
  if (player.Lucky666StatDay() != today) return {};
  return {player.Lucky666DayIn(), player.Lucky666DayStateScore(), player.Lucky666DayChaosCrystal()};
}

int Lucky666System::GetBackgroundState(int today) {
  if (IsLockedToday(today)) return kLockedState;
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  if (!config) return 0;
  const int score = GetDayStat(today).Score;
  const int thresholds[] = {config->state1ScoreThreshold, config->state2ScoreThreshold, config->state3ScoreThreshold};
  // Tries the good moods first and the strongest state first in each direction. With thresholds 5,
  // 12 and 20, a score of 13 gives 2 and a score of -13 gives -2. The 64-bit product keeps the
  // lowest int from overflowing when its sign is turned.
  for (const int sign : {1, -1})
    for (int state = 3; state >= 1; --state)
      if (int64_t(sign) * score >= thresholds[state - 1]) return sign * state;
  return 0;
}

std::optional<Lucky666SpinResult> Lucky666System::Spin(int multiplierIndex, int today) {
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  if (!config || IsLockedToday(today)) return {};
  PlayerData& player = Player();
  Lucky666SpinResult result{.WasFree = IsFreeAvailable(today), .CloverWasActive = player.Lucky666CloverActive()};
  if (result.WasFree) {
    player.SetLucky666FreeDay(today);
    // A free spin plays at the first multiplier, whatever stake was selected.
    multiplierIndex = 0;
  } else {
    result.CostPaid = GetCost(multiplierIndex, today);
    // Nothing has been changed up to here on the paid path, so a failed payment can simply return.
    if (!player.SpendGold(result.CostPaid)) return {};
  }

  CommittedRng rng = player.GetRng("Lucky666");
  // The first spin ever shows the configured symbol and takes no random number. A negative index
  // counts as a miss.
  result.SymbolIndex =
      player.Lucky666FirstSpinDone()
          ? DrawSymbolIndex(*config, multiplierIndex, result.CloverWasActive, IsSixJackpotCoolingDown(today), rng)
          : config->FindSymbolIndex(config->firstSpinSymbolId);
  player.SetLucky666FirstSpinDone(true);
  // The old clover is used up before the reward is granted. The other way round, a clover won by
  // this spin would be wiped at once.
  player.SetLucky666CloverActive(false);
  if (result.IsWin()) {
    const Lucky666Symbol& symbol = config->symbols[size_t(result.SymbolIndex)];
    result.SymbolId = symbol.symbolId;
    result.Reward = symbol.reward;
    GrantReward(*config, player, symbol, GetMultiplier(multiplierIndex), multiplierIndex, result, rng);
  }

  // The cooldown ends on the stored day itself: 7 days from day 100 store 107, and days 100 to 106
  // are blocked. The later of the old and new day wins, so a short cooldown can't cut a longer
  // one.
  if (const int days = config->GetSixJackpotCooldownDays(multiplierIndex); result.IsSix && days > 0)
    player.SetLucky666SixCoolUntilDay(std::max(player.Lucky666SixCoolUntilDay(), AddSaturated(today, days)));
  const DayStat before = GetDayStat(today);
  player.SetLucky666DayStat(today, before.GoldPaid + result.CostPaid,
                            AddSaturated(before.Score, GetStateScoreDelta(*config, result.SymbolIndex)),
                            AddSaturated(before.ChaosCrystal, result.ChaosCrystalGained));
  // Reads the day's crystals after they were stored above, so this spin's gain counts toward the
  // limit.
  if (result.IsSix || player.Lucky666DayChaosCrystal() >= config->dailyChaosCrystalLimit)
    player.SetLucky666LockDay(today);
  SaveManager::MarkDirtyAndUploadCloud();
  return result;
}

// The weight of a miss is fixed: stake, cooldown and clover change only the symbols' weights, and so the total.
int Lucky666System::DrawSymbolIndex(const Lucky666Config& config, int multiplierIndex, bool cloverActive,
                                    bool sixCoolingDown, CommittedRng& rng) {
  std::vector<int64_t> weights;
  for (const Lucky666Symbol& symbol : config.symbols) {
    int64_t weight = std::max(0, config.GetSymbolWeight(symbol));
    if (symbol.reward == Lucky666RewardType::SixJackpot)
      weight = sixCoolingDown ? 0 : config.GetSixJackpotWeight(multiplierIndex);
    // Applied after the jackpot's own weight is set, so the boost covers the jackpot too. A second
    // clover can't be drawn while one is active.
    if (cloverActive)
      weight = symbol.reward == Lucky666RewardType::CloverBoost ? 0 : weight * config.cloverBoostPercent / 100;
    weights.push_back(weight);
  }
  // With symbol weights of 40 and a miss weight of 60, a win has 40 percent. A boost to 150
  // percent makes 60 of 120, so 50 percent.
  const int64_t total = Total(weights) + config.MissWeight();
  if (total < 1) return -1;
  // A product rounded up to the total in float is held at the last roll. Rolls beyond the symbols'
  // weights fall to the miss and give -1.
  return IndexOfRoll(weights, std::min(int64_t(rng.Value() * float(total)), total - 1));
}

void Lucky666System::GrantReward(const Lucky666Config& config, PlayerData& player, const Lucky666Symbol& symbol,
                                 int multiplier, int multiplierIndex, Lucky666SpinResult& result, CommittedRng& rng) {
  const int amount = MultiplySaturated(symbol.amount, multiplier);
  switch (symbol.reward) {
    case Lucky666RewardType::None:
      break;
    case Lucky666RewardType::CloverBoost:
      result.IsClover = true;
      player.SetLucky666CloverActive(true);
      break;
    case Lucky666RewardType::Gold:
      Grant(player, LootEntry::Gold(amount), result);
      break;
    case Lucky666RewardType::Crystal:
      Grant(player, LootEntry::Crystal(amount), result);
      break;
    case Lucky666RewardType::ChaosCrystal:
      Grant(player, LootEntry::ChaosCrystal(amount), result);
      break;
    case Lucky666RewardType::SixJackpot:
      result.IsSix = true;
      // The jackpot has its own amount for each stake and isn't multiplied. An index outside the
      // list pays the symbol's plain amount.
      Grant(player, LootEntry::ChaosCrystal(EntryOr(config.sixJackpotAmounts, multiplierIndex, symbol.amount)), result);
      break;
    case Lucky666RewardType::RandomPack:
      GrantPackItem(config, player, multiplier, result, rng);
      break;
  }
}

void Lucky666System::GrantPackItem(const Lucky666Config& config, PlayerData& player, int multiplier,
                                   Lucky666SpinResult& result, CommittedRng& rng) {
  if (config.packItems.empty()) return;
  std::vector<int64_t> weights;
  for (const Lucky666PackItem& item : config.packItems) weights.push_back(std::max(0, item.weight));
  const int picked = IndexOfRoll(weights, rng.Range(0, Saturate(Total(weights))));
  // If the weights are all zero, no index is found and the first item is given.
  const Lucky666PackItem& item = config.packItems[size_t(std::max(0, picked))];
  const int amount = MultiplySaturated(item.count, multiplier);
  Grant(player, LootEntry::Goods(kGoodsByKind[size_t(item.kind)], item.itemId, CoreType(item.coreType), amount),
        result);
}

int Lucky666System::GetStateScoreDelta(const Lucky666Config& config, int symbolIndex) {
  if (symbolIndex < 0) return kMissScore;
  // The score goes by the symbol's probability kind and not by its reward type or amount.
  const size_t kind = size_t(config.symbols.at(size_t(symbolIndex)).probabilityKind);
  if (kind >= std::size(kScoreByKind)) throw std::out_of_range("未配置的幸运666状态分奖项");
  return kScoreByKind[kind];
}

std::string Lucky666System::ResetTodayForDebug(int today) {
  // A positive day keeps the zero written to the lock below from matching today.
  if (today <= 0) throw std::invalid_argument("today must be a day stamp");
  PlayerData& player = Player();
  // Yesterday's stamp makes the free spin available again. The jackpot cooldown, the clover and
  // the first-spin flag stay as they are.
  player.SetLucky666FreeDay(today - 1);
  player.SetLucky666LockDay(0);
  player.SetLucky666DayStat(today, 0, 0, 0);
  SaveManager::MarkDirty();
  return "已重置今日幸运666：每日免费恢复、封盘解除、今日投入与状态分归零";
}

}  // namespace sixfold
