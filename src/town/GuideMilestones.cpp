#include "town/GuideMilestones.h"

#include <algorithm>

#include "battle/BattleKind.h"
#include "battle/BattleScene.h"
#include "collection/TrinketSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/Servant.h"
#include "data/configs/SummonPoolConfig.h"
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

// The first clear pays for somebody, and nobody has been recruited yet.
bool CanRecruit() {
  const SummonPoolConfig* tavern = ConfigManager::GetSummonPoolConfig("Human");
  return tavern && Player().HighestClearedLevel() >= 0 && !Player().TavernFirstSingleDone() &&
         SummonSystem::GetBalance(*tavern) >= tavern->costSingle;
}

// Outside the party, which has a place for him.
bool SomebodyWaits() {
  const ExploreData& explore = DataManager::GetExploreData();
  return explore.FindEmptySlot() >= 0 && std::ranges::any_of(Player().servants, [&](const auto& one) {
           return !one->dead && explore.SlotIndexOf(one->uid) < 0;
         });
}

// Somebody in front is below half health, and somebody behind could take over.
bool FrontIsHurt() {
  const ExploreData::Party& party = DataManager::GetExploreData().GetSlots();
  const auto rear = party.begin() + ExploreData::FrontCount;
  return std::any_of(party.begin(), rear,
                     [](const auto& one) {
                       return one && !one->IsDead() && one->battleAttributes.Hp() * 2 < one->battleAttributes.MaxHp();
                     }) &&
         std::any_of(rear, party.end(), [](const auto& one) { return one && !one->IsDead(); });
}

bool HasDouble() {
  return std::ranges::any_of(Player().servants, [](const auto& one) {
    return one->race == Race::Human && Player().CountServantsByCharacter(one->characterId) > 1;
  });
}

bool HasSpareTrinket() {
  return std::ranges::any_of(Player().GetAllTrinketRanks(),
                             [](const auto& owned) { return Player().GetTrinketWearer(owned.first).empty(); });
}

bool CanRankUp() {
  return std::ranges::any_of(Player().servants, [](const auto& one) { return RankSystem::CanRankUp(one.get()); });
}

// With a sacrifice that the party will not miss.
bool CanFuse() {
  const ExploreData& explore = DataManager::GetExploreData();
  const auto& servants = Player().servants;
  return std::ranges::any_of(servants, [&](const auto& main) {
    return FusionSystem::GetParticipateError(main.get()).empty() &&
           std::ranges::any_of(servants, [&](const auto& sacrifice) {
             return explore.SlotIndexOf(sacrifice->uid) < 0 &&
                    FusionSystem::GetFuseError(main.get(), sacrifice.get()).empty();
           });
  });
}

bool CanCraftTrinket() {
  return std::ranges::any_of(ConfigManager::GetAllTrinketConfigs(),
                             [](const TrinketConfig* one) { return TrinketSystem::GetCraftError(one).empty(); });
}

// The first ten of the temple, at half the price.
bool CanPayChaosTen() {
  const SummonPoolConfig* pool = ConfigManager::GetSummonPoolConfig("Astral");
  const SummonSystem::TenCost cost = SummonSystem::GetTenCost(pool);
  return pool && SummonSystem::IsUnlocked(*pool) && cost.FirstDiscount && SummonSystem::GetBalance(*pool) >= cost.Price;
}

// The current level does not tell: it stays as it was while the player fights a challenge of the town.
bool CanCatch() {
  const BattleScene* battle = BattleScene::Current();
  return battle && battle->Kind().CanCatch();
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
    {"CanRecruit", CanRecruit},
    {"SomebodyWaits", SomebodyWaits},
    {"FrontIsHurt", FrontIsHurt},
    {"HasDouble", HasDouble},
    {"HasSpareTrinket", HasSpareTrinket},
    {"CanRankUp", [] { return Player().HighestClearedLevel() >= 2 && CanRankUp(); }},  // the first crystals recruit
    {"CanFuse", [] { return Player().HighestClearedLevel() >= 3 && CanFuse(); }},
    {"CanCraftTrinket", CanCraftTrinket},
    {"CanPayChaosTen", CanPayChaosTen},
    {"CanCatch", CanCatch},
    {"NewToBounties", [] { return Player().HighestClearedLevel() >= 3 && Player().BountyGeneratedRank() < 0; }},
};

}  // namespace

bool GuideMilestones::IsReached(std::string_view id) {
  return std::ranges::any_of(kMilestones, [&](const auto& one) { return one.id == id && one.isReached(); });
}

}  // namespace sixfold
