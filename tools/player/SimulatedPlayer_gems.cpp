// Soul gems: the best are worn or devoured, the rest are fed to those that are worn.
#include <algorithm>

#include "challenges/AdventureRankSystem.h"
#include "player/SimulatedPlayer.h"
#include "soulgem/SoulGemDevourSystem.h"
#include "soulgem/SoulGemFuseSystem.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Decides who wears the soul gems and what becomes of the others. HandGemsToFront strips the
// living servants behind the front and dresses the front, except for monsters, which devour gems
// instead. ManageGems does this first, then feeds the leftovers to worn gems, and fuses only what
// nobody can eat. LendGems remembers each gem's wearer before it calls HandGemsToFront, and
// ReturnGems restores them.
constexpr size_t kSparesKept = 6;  // for bounties and for fusing, when nothing is left to feed

SoulGemList& Gems() { return DataManager::GetPlayerData().GetAllSoulGems(); }

// Best first: stars decide before level, so 5 stars at level 1 come before 4 stars at level 20.
// The list is a new one, so callers can equip or use up gems while they walk through it.
SoulGemList SpareGems() {
  SoulGemList spare;
  std::ranges::remove_copy_if(Gems(), std::back_inserter(spare), &SoulGem::IsEquipped);
  std::ranges::stable_sort(spare, std::greater(),
                           [](const SoulGemPtr& gem) { return std::pair(gem->StarCap, gem->Level); });
  return spare;
}

// Rules out only the opposite attack attribute; every other affix suits everybody. With equal
// aptitudes the servant counts as a fighter and turns down Intelligence.
bool Suits(SoulGemAffixType affix, const Servant& servant) {
  const bool casts = servant.GetAptitude(AttributeKey::Intelligence) > servant.GetAptitude(AttributeKey::Strength);
  return affix != (casts ? SoulGemAffixType::Strength : SoulGemAffixType::Intelligence);
}

// A worn gem makes way for one with more stars when it has stopped growing, or is two stars behind.
void WearGems(const Servant& servant) {
  for (const SoulGemPtr& gem : SpareGems()) {
    if (!Suits(gem->MainAffix, servant)) continue;
    const SoulGemPtr worn = DataManager::GetPlayerData().GetSoulGemInSlot(servant.uid, gem->Slot);
    // The negated bool adds 1 while the worn gem can still grow: a growing gem of 3 stars yields
    // only to 5, one at its cap already to 4.
    if (!worn || gem->StarCap > worn->StarCap + !SoulGemSystem::IsAtLevelCap(*worn))
      SoulGemSystem::Equip(gem.get(), servant.uid);
  }
}

void DevourGems(Servant& monster) {
  for (const SoulGemPtr& gem : SpareGems()) {
    const std::optional<DevouredGem> held = monster.GetDevoured(gem->Slot);
    // Equal stars are not worth a gem: a devoured one of 4 stars gives way only to 5 or more.
    if (held && held->Star >= gem->StarCap) continue;
    if (const auto roll = SoulGemDevourSystem::RollDevour(&monster, gem.get()))
      SoulGemDevourSystem::CommitDevour(&monster, *roll, Suits(roll->Choices[0].Type, monster) ? 0 : 1);
  }
}

// The gem that the next adventure rank asks for, else the lowest. Null when all are at their caps.
SoulGemPtr ChooseGemToFeed() {
  SoulGemList growing;
  for (const SoulGemPtr& gem : Gems())
    if (gem->IsEquipped() && !SoulGemSystem::IsAtLevelCap(*gem)) growing.push_back(gem);
  // The max and min below need at least one element.
  if (growing.empty()) return nullptr;
  const int stars = AdventureRankSystem::CurrentRank();
  // At rank 4, a gem of 5 stars and level 7 promises 7, while one of 3 stars and level 12 gives
  // -1, as it has too few stars.
  const auto promise = [&](const SoulGemPtr& gem) { return gem->StarCap >= stars ? gem->Level : -1; };
  const SoulGemPtr nearest = std::ranges::max(growing, {}, promise);
  const bool isAskedFor = !AdventureRankSystem::IsMaxRank() && promise(nearest) >= 0 &&
                          !AdventureRankSystem::HasQualifiedSoulGem(DataManager::GetPlayerData(), stars);
  return isAskedFor ? nearest : std::ranges::min(growing, {}, &SoulGem::Level);
}

}  // namespace

void SimulatedPlayer::HandGemsToFront() {
  Servants wearers;
  for (const auto& member : Explore().GetFrontMembers()) wearers.push_back(member->BoundServant());
  for (const SoulGemPtr& gem : Gems()) {
    const ServantPtr wearer = Player().GetServantByUID(gem->EquippedServantUid);
    // Gems of the dead stay where they are, and so do those of the front, which WearGems may
    // replace.
    if (wearer && !wearer->dead && std::ranges::count(wearers, wearer) == 0) SoulGemSystem::Unequip(gem.get());
  }
  // Comes after the unequipping, so that the freed gems are among the spares. Earlier members
  // choose first.
  for (const ServantPtr& servant : wearers)
    if (servant->race != Race::Monster) WearGems(*servant);
}

// To a team for one occasion, until ReturnGems.
void SimulatedPlayer::LendGems() {
  // A second loan in a row would otherwise record the borrowers as owners.
  ReturnGems();
  for (const SoulGemPtr& gem : Gems()) gemOwners.emplace_back(gem, gem->EquippedServantUid);
  HandGemsToFront();
}

void SimulatedPlayer::ReturnGems() {
  // All borrowed gems come off before any goes back on, since a borrower may hold the slot that
  // another gem returns to. Gems that nobody wore have an empty owner and end up unworn again.
  for (const auto& [gem, owner] : gemOwners)
    if (gem->IsEquipped() && gem->EquippedServantUid != owner) SoulGemSystem::Unequip(gem.get());
  // The exchange clears the record, so another call without a new loan does nothing.
  for (const auto& [gem, owner] : std::exchange(gemOwners, {}))
    if (!owner.empty() && !gem->IsEquipped()) SoulGemSystem::Equip(gem.get(), owner);
}

void SimulatedPlayer::ManageGems() {
  HandGemsToFront();
  for (const auto& member : Explore().GetFrontMembers())
    if (member->BoundServant()->race == Race::Monster) DevourGems(*member->BoundServant());
  for (const ServantPtr& monster : Best(Race::Monster, ExploreData::FrontCount)) DevourGems(*monster);

  SoulGemList spare = SpareGems();
  // The list is sorted best first, so the worst go from the back. The eater is chosen anew each
  // time, as a meal can bring it to its cap; on the break the uneaten gems stay in the list for
  // fusing.
  for (; !spare.empty(); spare.pop_back()) {
    const SoulGemPtr hungry = ChooseGemToFeed();
    if (!hungry) break;
    SoulGemSystem::Feed(hungry.get(), spare.back().get());
  }
  if (spare.size() > kSparesKept && SoulGemFuseSystem::IsUnlocked()) {
    // The plan is built only from gems that the system accepts as material.
    std::erase_if(spare, [](const SoulGemPtr& gem) { return !SoulGemFuseSystem::GetMaterialError(gem.get()).empty(); });
    SoulGemFuseSystem::FuseBatch(SoulGemFuseSystem::BuildBatchPlan(spare));
  }
}

}  // namespace sixfold
