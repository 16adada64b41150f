/*
 * Holds the settings of the daily slot game along with the functions that interpret them. A symbol
 * carries no weight of its own: its probabilityKind selects one of the weight fields, and whatever
 * the symbols leave of probabilityDenominator is the weight of a miss. Several lists run parallel
 * to multipliers and are read with the same index. The functions bring negative weights, cooldowns
 * and durations up to 0, so the raw fields may differ from what the functions return.
 */
#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct Lucky666Symbol {
  std::string symbolId;
  // Selects the weight field in GetSymbolWeight. Two symbols of one kind each get the full weight,
  // so together they count twice.
  Lucky666ProbabilityKind probabilityKind = {};
  Lucky666RewardType reward = {};
  int amount = 0;
  SIXFOLD_RECORD(symbolId, probabilityKind, reward, amount)
};

struct Lucky666PackItem {
  Lucky666PackKind kind = {};
  std::string itemId;
  int coreType = 0;  // a CoreType
  int count = 0, weight = 0;
  SIXFOLD_RECORD(kind, itemId, coreType, count, weight)
};

// The daily slot game: every number and text.
struct Lucky666Config : Config {
  int baseCost = 10000;  // gold for a spin at multiplier 1
  // The position in this list is the multiplierIndex of the functions below. A new entry also
  // needs one in each of the jackpot lists; without it the cooldown is 0 days and the weight is
  // sixJackpotWeight.
  std::vector<int> multipliers{1, 10, 100};
  int cardDiscountPercent = 10;  // for each kind of monthly card
  int dailyChaosCrystalLimit = 666;
  // With one symbol of each kind the default weights add up to 28580, which leaves 71420 of 100000
  // for a miss.
  int probabilityDenominator = 100000;  // of the weights below
  int cloverWeight = 4000, smallGoldWeight = 16000, largeGoldWeight = 2050, randomPackWeight = 4000;
  int crystalWeight = 1500, chaosCrystalWeight = 1000;
  int sixJackpotWeight = 30;  // where the multiplier has none of its own
  // Empty by default; then the total weight is 0 and every spin's weight falls to the miss.
  std::vector<Lucky666Symbol> symbols;
  int cloverBoostPercent = 140;
  std::vector<int> sixJackpotAmounts{666, 6666, 66666};  // these three by multiplier
  std::vector<int> sixJackpotCooldownDays{0, 7, 30};
  // An entry here takes precedence over sixJackpotWeight, but only in GetSixJackpotWeight.
  // TotalSymbolWeight and MissWeight use the general value for every multiplier.
  std::vector<int> sixJackpotWeightByMultiplier{30, 20, 10};
  std::vector<Lucky666PackItem> packItems;
  // Thresholds for the day's score, positive or negative.
  int state1ScoreThreshold = 3, state2ScoreThreshold = 6, state3ScoreThreshold = 9;
  std::string winState1Message = "你赢到了一些金币，修女开始不安了";
  std::string winState2Message = "你今天手气爆棚，修女快要急哭了";
  std::string winState3Message = "修女哭了，你在考虑要不要去安慰一下";
  std::string loseState1Message = "看到你输了，修女似乎很高兴";
  std::string loseState2Message = "修女装都不装了，开始嘲笑你";
  std::string loseState3Message = "你开始思考人生哲理，以及明天还有没有金币吃饭";
  std::string winToNeutralMessage = "虽然赚的都输回去了，但你一点不慌";
  std::string loseToNeutralMessage = "坚持下去就有希望，666大奖在向你招手！";
  std::string stopStateMessage = "你把教堂都掏空了\n还是改日再来吧";
  // Together with the next value, 20% of misses and 5% of those make 1% of all misses.
  int nearMissPercent = 20;    // of misses
  int nearMissSixPercent = 5;  // of near misses
  float sixJackpotEffectDuration = 1.2f, sixVideoFadeToBlackDuration = 0.25f, sixVideoFadeFromBlackDuration = 0.35f;
  std::string firstSpinSymbolId = "Item_ChaosCrystal";
  SIXFOLD_CONFIG((baseCost, BaseCost), (multipliers, Multipliers), (cardDiscountPercent, CardDiscountPercent),
                 (dailyChaosCrystalLimit, DailyChaosCrystalLimit), (probabilityDenominator, ProbabilityDenominator),
                 (cloverWeight, CloverWeight), (smallGoldWeight, SmallGoldWeight), (largeGoldWeight, LargeGoldWeight),
                 (randomPackWeight, RandomPackWeight), (crystalWeight, CrystalWeight),
                 (chaosCrystalWeight, ChaosCrystalWeight), (sixJackpotWeight, SixJackpotWeight), (symbols, Symbols),
                 (cloverBoostPercent, CloverBoostPercent), (sixJackpotAmounts, SixJackpotAmounts),
                 (sixJackpotCooldownDays, SixJackpotCooldownDays),
                 (sixJackpotWeightByMultiplier, SixJackpotWeightByMultiplier), (packItems, PackItems),
                 (state1ScoreThreshold, State1ScoreThreshold), (state2ScoreThreshold, State2ScoreThreshold),
                 (state3ScoreThreshold, State3ScoreThreshold), (winState1Message, WinState1Message),
                 (winState2Message, WinState2Message), (winState3Message, WinState3Message),
                 (loseState1Message, LoseState1Message), (loseState2Message, LoseState2Message),
                 (loseState3Message, LoseState3Message), (winToNeutralMessage, WinToNeutralMessage),
                 (loseToNeutralMessage, LoseToNeutralMessage), (stopStateMessage, StopStateMessage),
                 (nearMissPercent, NearMissPercent), (nearMissSixPercent, NearMissSixPercent),
                 (sixJackpotEffectDuration), (sixVideoFadeToBlackDuration), (sixVideoFadeFromBlackDuration),
                 (firstSpinSymbolId, FirstSpinSymbolId))

  float SixJackpotEffectDuration() const { return std::max(0.f, sixJackpotEffectDuration); }
  // A negative duration from a file counts as 0.
  float SixVideoFadeToBlackDuration() const { return std::max(0.f, sixVideoFadeToBlackDuration); }
  float SixVideoFadeFromBlackDuration() const { return std::max(0.f, sixVideoFadeFromBlackDuration); }

  // Returns the field as it is, even if negative; TotalSymbolWeight is what raises it to 0.
  int GetSymbolWeight(const Lucky666Symbol& symbol) const;
  int TotalSymbolWeight() const;
  // If the symbols' weights exceed the denominator, the result is 0 and not negative.
  int MissWeight() const { return std::max(0, probabilityDenominator - TotalSymbolWeight()); }
  int GetSixJackpotWeight(int multiplierIndex) const;
  int GetSixJackpotCooldownDays(int multiplierIndex) const;
  // The first match counts if an id occurs twice.
  int FindSymbolIndex(std::string_view symbolId) const;  // -1 for none

  // States of the background: 1 to 3 winning, -1 to -3 losing, 0 neutral, 4 closed for the day.
  std::string GetBackgroundStateMessage(int state) const;
  // The previous state matters only when the current one is 0; otherwise the result is the current
  // state's own message.
  std::string GetBackgroundTransitionMessage(int previousState, int currentState) const;
};

}  // namespace sixfold
