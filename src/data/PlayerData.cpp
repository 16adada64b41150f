// Currencies and levels. The other topics: PlayerData_items, _roster, _days, _progress, _collection, _snapshot.
#include "data/PlayerData.h"

#include <bit>

#include "data/LevelUtil.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "data/saves/PlayerSave.h"

namespace sixfold {

// Defined here because the header only declares ServantSave, which a member vector holds by value;
// constructing and destroying it needs the full type.
PlayerData::PlayerData() = default;
PlayerData::~PlayerData() = default;

void PlayerData::Add(int& balance, int amount) {
  if (amount > 0) balance = AddSaturated(balance, amount);
}

bool PlayerData::Spend(int& balance, int amount) {
  if (amount <= 0) return true;
  // Checked before subtracting, so a refused payment leaves the balance untouched.
  if (balance < amount) return false;
  balance -= amount;
  return true;
}

void PlayerData::Mark(OrderedSet<std::string>& set, std::string_view key, bool in) {
  if (!in)
    set.Remove(key);
  else if (!key.empty())
    set.Add(std::string(key));
}

// Before the first clear the highest level is -1, which still gives player level 1.
int PlayerData::PlayerLevel() const { return std::clamp(highestClearedLevel, 1, 100); }

PlayerLevelUpResult PlayerData::MarkLevelCleared(std::string_view levelId) {
  const int before = PlayerLevel();
  // The maximum keeps a replay of a lower level from taking progress back.
  if (const auto number = ParseInt(levelId)) highestClearedLevel = std::max(highestClearedLevel, *number);
  return {before, PlayerLevel()};
}

bool PlayerData::IsLevelCleared(std::string_view levelId) const {
  // A night level is judged by its own star bit 1, because highestClearedLevel would answer for
  // the day level.
  if (LevelUtil::IsNightId(levelId)) return (GetLevelStarMask(levelId) & 1) != 0;
  const auto number = LevelUtil::TryGetLevelNumber(levelId);
  // Clearing level 12 makes every numbered day level up to 12 count as cleared.
  return number && *number <= highestClearedLevel;
}

int PlayerData::GetLevelStarMask(std::string_view levelId) const { return levelStars.Get(levelId); }
int PlayerData::GetLevelStarCount(std::string_view levelId) const {
  return std::popcount(unsigned(GetLevelStarMask(levelId)) & 7u);
}

int PlayerData::RecordLevelStars(std::string_view levelId, int earnedMask) {
  if (levelId.empty()) return 0;
  int& stars = levelStars[std::string(levelId)];
  // With stars 1 and an earned mask of 5, only 4 is new, and the stored mask becomes 5.
  const int newly = earnedMask & 7 & ~stars;
  stars |= newly;
  return newly;
}

}  // namespace sixfold
