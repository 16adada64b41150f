/*
 * Answers questions about the slot game's settings: the weight of a symbol, the jackpot's weight
 * and cooldown by multiplier, and the text for a state of the background. Indexes out of range and
 * unknown states get a fallback instead of an error.
 */
#include "data/configs/Lucky666Config.h"

namespace sixfold {
namespace {

const int* At(const std::vector<int>& list, int index) {
  return index >= 0 && size_t(index) < list.size() ? &list[size_t(index)] : nullptr;
}

}  // namespace

int Lucky666Config::GetSymbolWeight(const Lucky666Symbol& symbol) const {
  switch (symbol.probabilityKind) {
    case Lucky666ProbabilityKind::Clover:
      return cloverWeight;
    case Lucky666ProbabilityKind::SmallGold:
      return smallGoldWeight;
    case Lucky666ProbabilityKind::LargeGold:
      return largeGoldWeight;
    case Lucky666ProbabilityKind::RandomPack:
      return randomPackWeight;
    case Lucky666ProbabilityKind::Crystal:
      return crystalWeight;
    case Lucky666ProbabilityKind::ChaosCrystal:
      return chaosCrystalWeight;
    case Lucky666ProbabilityKind::SixJackpot:
      return sixJackpotWeight;
  }
  // Reached only by a value that is none of the kinds above; such a symbol adds nothing to the
  // total.
  return 0;
}

int Lucky666Config::TotalSymbolWeight() const {
  int total = 0;
  for (const Lucky666Symbol& symbol : symbols) total = AddSaturated(total, std::max(0, GetSymbolWeight(symbol)));
  return total;
}

// With the defaults, index 1 gives 20, while index 3 is past the list and falls back to 30. An
// entry of 0 counts as the multiplier's own.
int Lucky666Config::GetSixJackpotWeight(int multiplierIndex) const {
  const int* own = At(sixJackpotWeightByMultiplier, multiplierIndex);
  return std::max(0, own ? *own : sixJackpotWeight);
}

int Lucky666Config::GetSixJackpotCooldownDays(int multiplierIndex) const {
  const int* days = At(sixJackpotCooldownDays, multiplierIndex);
  return days ? std::max(0, *days) : 0;
}

int Lucky666Config::FindSymbolIndex(std::string_view symbolId) const {
  for (size_t i = 0; i < symbols.size(); ++i)
    if (symbols[i].symbolId == symbolId) return int(i);
  return -1;
}

std::string Lucky666Config::GetBackgroundStateMessage(int state) const {
  switch (state) {
    case 1:
      return winState1Message;
    case 2:
      return winState2Message;
    case 3:
      return winState3Message;
    case 4:
      return stopStateMessage;
    case -1:
      return loseState1Message;
    case -2:
      return loseState2Message;
    case -3:
      return loseState3Message;
    default:
      return "";
  }
}

// Going from 2 to 0 gives the win-to-neutral text and from -1 to 0 the lose-to-neutral one. From 4
// or 0 to 0 there is no text.
std::string Lucky666Config::GetBackgroundTransitionMessage(int previousState, int currentState) const {
  if (currentState != 0) return GetBackgroundStateMessage(currentState);
  if (previousState < 0) return loseToNeutralMessage;
  return previousState > 0 && previousState != 4 ? winToNeutralMessage : "";
}

}  // namespace sixfold
