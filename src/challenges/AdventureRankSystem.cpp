/*
 * Runs the climb through the adventurer ranks on three values in PlayerData: the rank and two bit
 * masks, for achieved and claimed conditions. RefreshAchievements tests the player's possessions
 * and progress and sets achieved bits; TryClaimCondition turns an achieved bit into a claimed one
 * and pays for it; TryPromote needs every bit claimed, then raises the rank and empties both
 * masks. Claiming and GetConditions read the stored masks without testing anew, so a refresh has
 * to come first.
 */
#include "challenges/AdventureRankSystem.h"

#include <algorithm>

#include "data/CurrentPlayer.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Indexed by rank. There is one name more than there are gates, since the top rank has nothing
// left to clear.
constexpr const char* kRankNames[] = {"见习", "生铁", "青铜", "白银", "黄金", "铂金", "史诗", "传说"};
constexpr int kLevelGates[] = {4, 12, 21, 40, 60, 80, 100};  // to clear at ranks 0 to 6
// Seven gates make 7 the top rank. A further rank needs both a gate and a name.
constexpr int kMaxRank = int(std::size(kLevelGates));
// Five conditions give (1 << 5) - 1 = 31, all five bits set.
constexpr int kAllConditions = (1 << AdventureRankSystem::kConditionCount) - 1;
constexpr char kNotAchievedMessage[] = "条件尚未达成";

// These numbers are bit positions in the player's masks and the order in which GetConditions lists
// them. Reordering them would change the meaning of masks already stored.
enum Condition { kMonster, kHuman, kSoulGem, kTrinket, kLevel };

bool HasBit(int mask, int index) { return mask >> index & 1; }
// The clamp keeps rank 7 within the table: it reads the last gate, 100.
int LevelGate(int rank) { return kLevelGates[std::clamp(rank, 0, kMaxRank - 1)]; }

}  // namespace

Signal<int, int>& AdventureRankSystem::OnRankChanged() {
  static Signal<int, int> signal;
  return signal;
}

int AdventureRankSystem::CurrentRank() { return Player().AdventureRank(); }
bool AdventureRankSystem::IsMaxRank() { return CurrentRank() >= kMaxRank; }
std::string AdventureRankSystem::GetRankName(int rank) { return rank >= 0 && rank <= kMaxRank ? kRankNames[rank] : ""; }

// --- Conditions

bool AdventureRankSystem::HasServantOfRank(const PlayerData& player, Race race, int requiredRank) {
  return std::ranges::any_of(player.servants, [&](const auto& servant) {
    return servant->GetRace() == race && servant->Rank() >= requiredRank;
  });
}

bool AdventureRankSystem::HasQualifiedSoulGem(const PlayerData& player, int tier) {
  // Tiers 0 and 1 compare the gem's level, higher tiers its stars. So tier 1 asks for level 1,
  // while tier 3 asks for 3 stars.
  return std::ranges::any_of(player.soulGems,
                             [&](const auto& gem) { return (tier <= 1 ? gem->Level : gem->Stars()) >= tier; });
}

bool AdventureRankSystem::HasTrinketOfRank(const PlayerData& player, int requiredRank) {
  for (const auto& [trinketId, rank] : player.GetAllTrinketRanks())
    if (rank >= requiredRank) return true;
  return false;
}

bool AdventureRankSystem::EvaluateCondition(const PlayerData& player, int currentRank, int index) {
  switch (index) {
    case kMonster:
      return HasServantOfRank(player, Race::Monster, currentRank);
    case kHuman:
      // Chaos servants count towards the human condition too.
      return HasServantOfRank(player, Race::Human, currentRank) || HasServantOfRank(player, Race::Chaos, currentRank);
    case kSoulGem:
      return HasQualifiedSoulGem(player, currentRank);
    case kTrinket:
      return HasTrinketOfRank(player, currentRank);
    case kLevel:
      return player.HighestClearedLevel() >= LevelGate(currentRank);
    default:
      return false;
  }
}

std::string AdventureRankSystem::GetConditionDescription(int currentRank, int index) {
  const std::string ofRank = currentRank > 0 ? Format("{0}阶", currentRank) : "";
  switch (index) {
    case kMonster:
      return Format("拥有1名{0}魔物角色", ofRank);
    case kHuman:
      return Format("拥有1名{0}人类角色", ofRank);
    case kSoulGem:
      if (currentRank <= 1) return currentRank == 1 ? "拥有1枚强化过的魂晶" : "拥有1枚魂晶";
      // The check counts stars but the text speaks of levels, hence the multiplication.
      return Format("拥有1枚强化到{0}级的魂晶", currentRank * SoulGemSystem::kLevelsPerStar);
    case kTrinket:
      return Format("拥有1个{0}饰品", ofRank);
    case kLevel:
      return Format("通关关卡{0}", LevelGate(currentRank));
    default:
      return "";
  }
}

bool AdventureRankSystem::RefreshAchievements() {
  if (IsMaxRank()) return false;
  PlayerData& player = Player();
  int achieved = player.AdventureAchievedMask();
  // Only bits not yet set are tested, so an achievement stays even if what earned it is gone.
  for (int index = 0; index < kConditionCount; ++index)
    if (!HasBit(achieved, index) && EvaluateCondition(player, CurrentRank(), index)) achieved |= 1 << index;
  // With nothing new, the player's state isn't written and no save is requested.
  if (achieved == player.AdventureAchievedMask()) return false;
  player.SetAdventureState(CurrentRank(), achieved, player.AdventureClaimedMask());
  SaveManager::MarkDirty();
  return true;
}

std::vector<AdventureCondition> AdventureRankSystem::GetConditions() {
  std::vector<AdventureCondition> conditions;
  if (IsMaxRank()) return conditions;
  for (int index = 0; index < kConditionCount; ++index)
    conditions.push_back({GetConditionDescription(CurrentRank(), index),
                          HasBit(Player().AdventureAchievedMask(), index),
                          HasBit(Player().AdventureClaimedMask(), index)});
  return conditions;
}

// --- Claims and promotion

bool AdventureRankSystem::CanPromote() { return !IsMaxRank() && Player().AdventureClaimedMask() == kAllConditions; }

bool AdventureRankSystem::HasClaimable() {
  if (IsMaxRank()) return false;
  RefreshAchievements();
  // Leaves the conditions achieved but not yet claimed: achieved 7 and claimed 3 give 4, the third
  // condition.
  return CanPromote() || (Player().AdventureAchievedMask() & ~Player().AdventureClaimedMask()) != 0;
}

std::string AdventureRankSystem::TryClaimCondition(int index) {
  PlayerData& player = Player();
  // The range check comes before the index is used as a shift.
  if (index < 0 || index >= kConditionCount) return kNotAchievedMessage;
  if (IsMaxRank()) return kMaxRankMessage;
  if (!HasBit(player.AdventureAchievedMask(), index)) return kNotAchievedMessage;
  if (HasBit(player.AdventureClaimedMask(), index)) return "奖励已领取";

  // The shift binds tighter than the or, so this adds the single bit of `index`. Once set, it
  // makes the check above refuse a second payment.
  player.SetAdventureState(CurrentRank(), player.AdventureAchievedMask(), player.AdventureClaimedMask() | 1 << index);
  player.AddChaosCrystal(kConditionReward);
  SaveManager::MarkDirty();
  return {};
}

std::string AdventureRankSystem::TryPromote() {
  if (IsMaxRank()) return kMaxRankMessage;
  if (!CanPromote()) return "领取全部条件奖励后才能晋级";

  const int oldRank = CurrentRank();
  // Empty masks make the new rank's conditions start unmet and unclaimed.
  Player().SetAdventureState(oldRank + 1, 0, 0);
  Player().AddChaosCrystal(kPromotionReward);
  SaveManager::MarkDirty();
  // Fired last, so that listeners who read the player's data find the new rank and the reward in
  // place.
  OnRankChanged().Fire(oldRank, oldRank + 1);
  return {};
}

}  // namespace sixfold
