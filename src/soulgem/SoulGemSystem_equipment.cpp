// Wearing gems, presets, and destroying unwanted gems in bulk.
#include <algorithm>

#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// An empty slot gives an empty string, the same as an empty preset entry. SavePreset and
// IsPresetActive rely on that match.
std::string WornUid(const Servant& servant, int slot) {
  const SoulGemPtr worn = Player().GetSoulGemInSlot(servant.uid, slot);
  return worn ? worn->UID : "";
}

// Reads the entries from the preset itself, so they must be written before this is called. Entries
// that lead to no gem are skipped.
bool LockPreset(const Servant& servant, int presetIndex) {
  bool locksAny = false;
  for (int slot = 0; slot < kSoulGemSlots; ++slot) {
    const SoulGemPtr gem = Player().GetSoulGemByUID(servant.GetPresetSlotUid(presetIndex, slot));
    if (!gem || gem->Locked) continue;
    gem->SetLocked(true);
    locksAny = true;
  }
  return locksAny;
}

}  // namespace

bool SoulGemSystem::Equip(SoulGem* gem, std::string servantUid) {
  if (!gem || servantUid.empty()) return false;
  const std::shared_ptr<Servant> servant = Player().GetServantByUID(servantUid);
  if (!servant || servant->GetRace() == Race::Monster) return false;

  // Copied before SetEquipped overwrites it; otherwise a servant who loses the gem could not be
  // refreshed below.
  const std::string previousWearer = gem->EquippedServantUid;
  // Clears the slot first, so that two gems never claim it. If the gem is already worn there, it
  // is taken off and put straight back on.
  if (const SoulGemPtr replaced = Player().GetSoulGemInSlot(servantUid, gem->Slot)) replaced->SetEquipped({});
  gem->SetEquipped(servantUid);
  RefreshOwner(servantUid);
  if (previousWearer != servantUid) RefreshOwner(previousWearer);
  SaveManager::MarkDirty();
  return true;
}

bool SoulGemSystem::Unequip(SoulGem* gem) {
  // Null is accepted, and ApplyPreset uses this for slots where nothing is worn.
  if (!gem || !gem->IsEquipped()) return false;
  // A copy, because the next line clears the gem's own field.
  const std::string wearer = gem->EquippedServantUid;
  gem->SetEquipped({});
  RefreshOwner(wearer);
  SaveManager::MarkDirty();
  return true;
}

void SoulGemSystem::RefreshOwner(std::string_view servantUid) {
  // An empty uid means nobody wears the gem, so callers can pass the wearer on without checking.
  if (!servantUid.empty()) DataManager::GetExploreData().RefreshMember(servantUid);
}

std::string SoulGemSystem::GetWearerName(const SoulGem& gem) {
  const std::shared_ptr<Servant> wearer = Player().GetServantByUID(gem.EquippedServantUid);
  return wearer ? wearer->DisplayName() : "";
}

// --- Presets

bool SoulGemSystem::SavePreset(Servant* servant, int presetIndex) {
  if (!servant) return false;
  // Empty slots are saved too and clear what the preset held there.
  for (int slot = 0; slot < kSoulGemSlots; ++slot)
    servant->SetPresetSlotUid(presetIndex, slot, WornUid(*servant, slot));
  // Gems that only the overwritten preset used are not unlocked.
  const bool locksAny = LockPreset(*servant, presetIndex);
  SaveManager::MarkDirty();
  return locksAny;
}

// Makes the worn gems match the preset slot by slot, taking gems from other servants where needed.
// Slots with an empty entry end up empty.
SoulGemSystem::PresetOutcome SoulGemSystem::ApplyPreset(const Servant* servant, int presetIndex) {
  PresetOutcome outcome;
  if (!servant) return outcome;
  for (int slot = 0; slot < kSoulGemSlots; ++slot) {
    const std::string& entry = servant->GetPresetSlotUid(presetIndex, slot);
    const SoulGemPtr worn = Player().GetSoulGemInSlot(servant->uid, slot);
    const SoulGemPtr wanted = entry.empty() ? nullptr : Player().GetSoulGemByUID(entry);
    // A gem that belongs to another slot is treated like one that is gone. One already in place
    // counts as applied without being equipped again.
    if (wanted && wanted->Slot == slot) {
      if (wanted != worn) Equip(wanted.get(), servant->uid);
      ++outcome.Applied;
    } else {
      Unequip(worn.get());
      if (!entry.empty()) ++outcome.Skipped;
    }
  }
  return outcome;
}

// Compares uids, so a preset with an entry whose gem is gone is never active, even right after it
// was applied. An empty preset is active while nothing is worn.
bool SoulGemSystem::IsPresetActive(const Servant* servant, int presetIndex) {
  if (!servant) return false;
  for (int slot = 0; slot < kSoulGemSlots; ++slot)
    if (servant->GetPresetSlotUid(presetIndex, slot) != WornUid(*servant, slot)) return false;
  return true;
}

bool SoulGemSystem::IsPresetEmpty(const Servant* servant, int presetIndex) {
  if (!servant) return true;
  // An entry whose gem is gone still counts as filled.
  for (int slot = 0; slot < kSoulGemSlots; ++slot)
    if (!servant->GetPresetSlotUid(presetIndex, slot).empty()) return false;
  return true;
}

bool SoulGemSystem::WritePreset(Servant* servant, int presetIndex, std::span<const std::string> uids,
                                std::string name) {
  if (!servant) return false;
  // Missing uids clear their slots and surplus ones are ignored: four uids fill slots 0 to 3 and
  // empty the rest.
  for (int slot = 0; slot < kSoulGemSlots; ++slot)
    servant->SetPresetSlotUid(presetIndex, slot, size_t(slot) < uids.size() ? uids[size_t(slot)] : "");
  servant->SetPresetName(presetIndex, std::move(name));
  const bool locksAny = LockPreset(*servant, presetIndex);
  SaveManager::MarkDirty();
  return locksAny;
}

std::vector<std::string> SoulGemSystem::GetPresetForeignOwners(const Servant* servant, int presetIndex) {
  if (!servant) return {};
  // A set, so a servant who wears several of the gems is named once.
  OrderedSet<std::string> names;
  for (int slot = 0; slot < kSoulGemSlots; ++slot) {
    const std::string& entry = servant->GetPresetSlotUid(presetIndex, slot);
    const SoulGemPtr gem = entry.empty() ? nullptr : Player().GetSoulGemByUID(entry);
    if (gem && gem->IsEquipped() && gem->EquippedServantUid != servant->uid) names.Add(GetWearerName(*gem));
  }
  return {names.begin(), names.end()};
}

// --- Cleanup

bool SoulGemSystem::CanCleanup(const SoulGem* gem) {
  return gem && !gem->Locked && !gem->IsEquipped() && !IsUpgraded(*gem);
}

int SoulGemSystem::CleanupGems(const SoulGemList& gems) {
  OrderedSet<std::string> uids;
  // Filters again whatever the caller picked, so a gem locked or put on in the meantime survives.
  for (const SoulGemPtr& gem : gems)
    if (CanCleanup(gem.get())) uids.Add(gem->UID);
  const int removed = Player().RemoveSoulGems(uids);
  if (removed > 0) SaveManager::MarkDirty();
  return removed;
}

}  // namespace sixfold
