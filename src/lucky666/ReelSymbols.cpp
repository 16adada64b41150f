/*
 * Chooses the symbols on the pay line once a spin's result is known, so it can't influence the
 * reward. A win repeats the paid symbol, and a miss is either a staged pair or three random
 * symbols.
 */
#include "lucky666/ReelSymbols.h"

#include "data/configs/Lucky666Config.h"
#include "engine/platform/Random.h"
#include "lucky666/Lucky666System.h"

namespace sixfold {

std::string ReelSymbols::RandomSymbolId(const Lucky666Config& config) {
  return config.symbols.empty() ? "" : config.symbols[size_t(Random::Range(0, int(config.symbols.size())))].symbolId;
}

ReelSymbols::Line ReelSymbols::BuildFinalSymbols(const Lucky666Config& config, const Lucky666SpinResult& result) {
  if (result.IsWin()) return {result.SymbolId, result.SymbolId, result.SymbolId};
  const int count = int(config.symbols.size());
  const auto idAt = [&](int index) { return config.symbols[size_t(index % count)].symbolId; };

  if (Random::Range(0, 100) < config.nearMissPercent && count >= 2) {
    int pair = Random::Range(0, count);
    const bool jackpot = config.symbols[size_t(pair)].reward == Lucky666RewardType::SixJackpot;
    // A jackpot pair is kept only in part of the cases; otherwise the next symbol takes its place,
    // and idAt wraps past the end.
    if (jackpot && Random::Range(0, 100) >= config.nearMissSixPercent) ++pair;
    // The offset runs from 1 to count - 1, so the third symbol differs from the pair. With 5
    // symbols and pair 3 it is 4, 0, 1 or 2.
    return {idAt(pair), idAt(pair), idAt(pair + 1 + Random::Range(0, count - 1))};
  }
  Line line;
  for (std::string& id : line) id = RandomSymbolId(config);
  if (count >= 2 && line[0] == line[1] && line[1] == line[2]) line[2] = idAt(config.FindSymbolIndex(line[2]) + 1);
  return line;
}

std::string ReelSymbols::SymbolSpritePath(const std::string& symbolId) {
  return Format("Assets/Sprites/UI/{0}{1}.png", symbolId.starts_with("Item_") ? "Item/" : "", symbolId);
}

}  // namespace sixfold
