/*
 * Manages the servants on the roster and what they wear or use: soul gems, trinkets and chaos
 * shadows. Servants and gems are shared pointers in lists, and the link between them is the
 * servant uid stored in the gem; a trinket's wearer is kept in a separate map. Removing servants
 * therefore has to clear both links. Lookups scan the lists, but while a RosterIndex is alive,
 * those for a servant by uid and for its equipped gems are answered from it.
 */
#include <algorithm>
#include <ranges>

#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/SoulGem.h"

namespace sixfold {
namespace {

// Returns a copy of the pointer, not a reference into the list, so the result shares ownership and
// stays valid when the list changes. No match gives null.
template <class List, class Wanted>
auto First(const List& list, Wanted wanted) -> std::ranges::range_value_t<List> {
  const auto found = std::ranges::find_if(list, wanted);
  return found == list.end() ? nullptr : *found;
}

}  // namespace

// --- Roster

std::shared_ptr<Servant> PlayerData::AddServant(std::string characterId, int level) {
  servants.push_back(Servant::Create(std::move(characterId), level));
  std::shared_ptr<Servant> added = servants.back();
  // Reads the id from the new servant because the parameter has been moved from.
  MarkCodexUnlocked(added->characterId);
  return added;
}

std::shared_ptr<Servant> PlayerData::GetServantByUID(std::string_view uid) const {
  // The index is a snapshot: servants added or removed during its life don't show here until it is
  // gone.
  if (rosterIndex) return rosterIndex->Of(uid).servant;
  return First(servants, [&](const auto& servant) { return servant->uid == uid; });
}

std::shared_ptr<Servant> PlayerData::GetServantByCharacter(std::string_view characterId) const {
  if (characterId.empty()) return nullptr;
  return First(servants, [&](const auto& servant) { return servant->characterId == characterId; });
}

int PlayerData::CountServantsByCharacter(std::string_view characterId) const {
  if (characterId.empty()) return 0;
  return int(std::ranges::count_if(servants, [&](const auto& servant) { return servant->characterId == characterId; }));
}

// The set holds its own copy of the uid, so the cleanup after the erase still works if `uid`
// points into the servant that goes.
bool PlayerData::RemoveServantByUID(std::string_view uid) { return RemoveServantsByUIDs({std::string(uid)}) > 0; }

int PlayerData::RemoveServantsByUIDs(const OrderedSet<std::string>& uids) {
  const auto removed = std::erase_if(servants, [&](const auto& servant) { return uids.Contains(servant->uid); });
  if (removed == 0) return 0;
  // Gems and trinkets outlive their wearer, so they are released here; otherwise they would stay
  // bound to a uid that is no longer on the roster.
  for (const auto& gem : soulGems)
    if (gem->IsEquipped() && uids.Contains(gem->EquippedServantUid)) gem->SetEquipped({});
  for (const std::string& uid : uids) UnequipTrinketFromServant(uid);
  return int(removed);
}

// --- Soul gems

void PlayerData::AddSoulGem(std::shared_ptr<SoulGem> gem) {
  if (gem) soulGems.push_back(std::move(gem));
}

bool PlayerData::RemoveSoulGemByUID(std::string_view uid) {
  const std::string wanted(uid);  // `uid` may point into the gem that goes
  return std::erase_if(soulGems, [&](const auto& gem) { return gem->UID == wanted; }) > 0;
}

int PlayerData::RemoveSoulGems(const OrderedSet<std::string>& uids) {
  return int(std::erase_if(soulGems, [&](const auto& gem) { return uids.Contains(gem->UID); }));
}

// From the newest on: a list of rewards asks for each of its gems, and they have just been added.
std::shared_ptr<SoulGem> PlayerData::GetSoulGemByUID(std::string_view uid) const {
  return First(soulGems | std::views::reverse, [&](const auto& gem) { return gem->UID == uid; });
}

std::vector<std::shared_ptr<SoulGem>> PlayerData::GetEquippedSoulGems(std::string_view servantUid) const {
  // Gems put on or taken off after the index was built are not reflected in this answer.
  if (rosterIndex) return rosterIndex->Of(servantUid).gems;
  std::vector<std::shared_ptr<SoulGem>> worn;
  if (servantUid.empty()) return worn;
  for (const auto& gem : soulGems)
    if (gem->EquippedServantUid == servantUid) worn.push_back(gem);
  return worn;
}

// Scans the gems even while an index is alive, so it sees their current slot and wearer.
std::shared_ptr<SoulGem> PlayerData::GetSoulGemInSlot(std::string_view servantUid, int slot) const {
  if (servantUid.empty()) return nullptr;
  return First(soulGems, [&](const auto& gem) { return gem->Slot == slot && gem->EquippedServantUid == servantUid; });
}

// Meant for a run of lookups on an unchanging roster: one pass over servants and gems replaces a
// scan per call. The constructor installs the index in the player and remembers the one before it,
// so indexes can nest but must be destroyed in reverse order, and none may outlive the player.
PlayerData::RosterIndex::RosterIndex(const PlayerData& player) : player(player), outer(player.rosterIndex) {
  for (const auto& servant : player.servants) entries.try_emplace(servant->uid, Entry{servant});
  for (const auto& gem : player.soulGems)
    if (gem->IsEquipped()) entries[gem->EquippedServantUid].gems.push_back(gem);
  player.rosterIndex = this;
}

PlayerData::RosterIndex::~RosterIndex() { player.rosterIndex = outer; }

auto PlayerData::RosterIndex::Of(std::string_view uid) const -> const Entry& {
  // Static, because the returned reference must stay valid after the call for an unknown uid.
  static const Entry nobody;
  const auto found = entries.find(uid);
  return found == entries.end() ? nobody : found->second;
}

// --- Chaos shadows

void PlayerData::AddChaosShadow(std::string_view characterId, int count) {
  if (count > 0 && !characterId.empty()) Add(chaosShadows[std::string(characterId)], count);
}

bool PlayerData::ConsumeChaosShadow(std::string_view characterId) {
  int* held = chaosShadows.Find(characterId);
  if (!held || *held <= 0) return false;
  // Takes one shadow and drops the entry at zero, so 2 becomes 1 and 1 becomes no entry.
  if (--*held == 0) chaosShadows.Remove(characterId);
  return true;
}

// --- Trinkets

void PlayerData::UnlockTrinket(std::string_view trinketId) {
  if (!trinketId.empty()) trinketRanks.Add(std::string(trinketId), 0);
}

bool PlayerData::UpgradeTrinketRank(std::string_view trinketId) {
  // Absence means locked, while rank 0 is an unlocked trinket not yet upgraded.
  int* rank = trinketRanks.Find(trinketId);
  if (!rank || *rank >= kMaxTrinketRank) return false;
  ++*rank;
  return true;
}

std::string PlayerData::GetEquippedTrinket(std::string_view servantUid) const {
  if (servantUid.empty()) return {};
  // The map runs from trinket to wearer, so finding what a servant wears means searching the
  // values.
  for (const auto& [trinketId, wearer] : trinketWearers)
    if (wearer == servantUid) return trinketId;
  return {};
}

bool PlayerData::EquipTrinket(std::string_view trinketId, std::string_view servantUid) {
  if (!IsTrinketUnlocked(trinketId) || servantUid.empty()) return false;
  // Keeps a servant to one trinket. The map holds one wearer per trinket, so if A wears it and B
  // equips it, B's old trinket comes off and A is left without one.
  UnequipTrinketFromServant(servantUid);
  trinketWearers.Set(std::string(trinketId), std::string(servantUid));
  return true;
}

void PlayerData::UnequipTrinket(std::string_view trinketId) { trinketWearers.Remove(trinketId); }

void PlayerData::UnequipTrinketFromServant(std::string_view servantUid) {
  // The id is returned as a copy, so it stays valid while its map entry is erased.
  UnequipTrinket(GetEquippedTrinket(servantUid));
}

}  // namespace sixfold
