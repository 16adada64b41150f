#include "town/GuideMilestones.h"

#include <algorithm>

#include "collection/TrinketSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"
#include "summon_shop/SkinGiftSystem.h"
#include "summon_shop/SummonSystem.h"

namespace sixfold {
namespace {

constexpr size_t kFirstParty = 2;  // the companions of a new game

// Somebody to arrange. An idle run has no buttons for that.
bool HasCompany() {
  const ExploreData& explore = DataManager::GetExploreData();
  return Player().servants.size() > kFirstParty && explore.GetMembers().size() > kFirstParty && !explore.IsIdleActive();
}

bool CanRankUp() {
  return std::ranges::any_of(Player().servants, [](const auto& one) { return RankSystem::CanRankUp(one.get()); });
}

bool CanFuse() {
  const auto& servants = Player().servants;
  return std::ranges::any_of(servants, [&](const auto& main) {
    return FusionSystem::GetParticipateError(main.get()).empty() &&
           std::ranges::any_of(servants, [&](const auto& sacrifice) {
             return FusionSystem::GetFuseError(main.get(), sacrifice.get()).empty();
           });
  });
}

bool CanCraftTrinket() {
  return std::ranges::any_of(ConfigManager::GetAllTrinketConfigs(),
                             [](const TrinketConfig* one) { return TrinketSystem::GetCraftError(one).empty(); });
}

bool CanPayChaosTen() {
  const SummonPoolConfig* pool = ConfigManager::GetSummonPoolConfig("Astral");
  return pool && SummonSystem::GetBalance(*pool) >= SummonSystem::GetTenCost(pool).Price;
}

constexpr struct {
  std::string_view id;
  bool (*isReached)();
} kMilestones[] = {
    {"ClearedLevel1", [] { return Player().HighestClearedLevel() >= 1; }},
    {"ClearedLevel3", [] { return Player().HighestClearedLevel() >= 3; }},
    {"HasCompany", HasCompany},
    {"HasGift", [] { return !SkinGiftSystem::GetActiveGifts().empty(); }},
    {"SomebodyFell", [] { return Player().TombHasNew(); }},
    {"CanRankUp", [] { return Player().HighestClearedLevel() >= 2 && CanRankUp(); }},  // the first crystals recruit
    {"CanFuse", [] { return Player().HighestClearedLevel() >= 3 && CanFuse(); }},
    {"CanCraftTrinket", CanCraftTrinket},
    {"CanPayChaosTen", CanPayChaosTen},
};

}  // namespace

bool GuideMilestones::IsReached(std::string_view id) {
  return std::ranges::any_of(kMilestones, [&](const auto& one) { return one.id == id && one.isReached(); });
}

}  // namespace sixfold
