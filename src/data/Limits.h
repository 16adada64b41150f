// The limits of the player's record, for the records, rules and screens that share them.
#pragma once

namespace sixfold {

inline constexpr int kMaxDevotion = 10;
inline constexpr int kBlessingBattles = 10;  // that a blessing lasts
inline constexpr int kMaxTrinketRank = 6;
inline constexpr int kMilestonesPerTrack = 6;  // of the codex; the save has bits for no more
inline constexpr int kSoulGemSlots = 6;
inline constexpr int kMaxStarCap = 7;  // of a soul gem

}  // namespace sixfold
