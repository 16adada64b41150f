// The party and its formations.
#include <algorithm>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"

namespace sixfold {
namespace {

bool IsSlot(int index) { return index >= 0 && index < ExploreData::PartySize; }

// Writes both sets of attributes, because BuildSlotSaves stores one or the other depending on
// whether a battle is on.
void SetHpAndSp(CharacterData& member, int hp, int sp) {
  for (CharacterAttributes* attributes : {&member.attributes, &member.battleAttributes}) {
    attributes->SetHp(hp);
    attributes->SetSp(sp);
  }
}

}  // namespace

// --- Slots

std::vector<ExploreData::Member> ExploreData::GetMembers() const {
  std::vector<Member> members;
  std::ranges::copy_if(slots, std::back_inserter(members), [](const Member& member) { return member != nullptr; });
  return members;
}

// Gaps are closed, so an index into the result isn't a slot number: with slots 0 and 2 taken, the
// member of slot 2 comes back at index 1.
std::vector<ExploreData::Member> ExploreData::GetFrontMembers() const {
  std::vector<Member> front;
  for (int i = 0; i < FrontCount; ++i)
    if (slots[size_t(i)]) front.push_back(slots[size_t(i)]);
  return front;
}

int ExploreData::SlotIndexOf(std::string_view uid) const {
  if (uid.empty()) return -1;
  const auto found = std::ranges::find_if(slots, [&](const Member& member) { return member && member->uid == uid; });
  return found == slots.end() ? -1 : int(found - slots.begin());
}

int ExploreData::FindEmptySlot() const {
  const auto found = std::ranges::find(slots, nullptr);
  return found == slots.end() ? -1 : int(found - slots.begin());
}

void ExploreData::SwapSlots(int a, int b) {
  if (!IsSlot(a) || !IsSlot(b)) return;
  std::swap(slots[size_t(a)], slots[size_t(b)]);
  formationDirty = true;
}

void ExploreData::AssignSlot(int index, std::string_view uid) {
  if (!IsSlot(index)) return;
  if (uid.empty()) return ClearSlot(index);
  // Keeps a uid from standing in two slots. It has to come before the assignment, which would
  // otherwise be undone when the member is put into the slot it already holds.
  if (const int before = SlotIndexOf(uid); before >= 0) slots[size_t(before)] = nullptr;
  // A uid without a usable servant gives null, which leaves the slot empty.
  slots[size_t(index)] = CreateMemberData(uid, DomainDefaultSuppressesMonsterRank(activeFormationKey));
  formationDirty = true;
}

void ExploreData::ClearSlot(int index) {
  // RemoveFromTeam relies on this check, as it passes on the -1 of a uid that isn't in the party.
  if (!IsSlot(index)) return;
  slots[size_t(index)] = nullptr;
  formationDirty = true;
}

void ExploreData::InitTeam(const std::vector<std::string>& uids) {
  slots.fill(nullptr);
  // Positions are kept: a uid that can't be created leaves a gap in its slot, and uids after the
  // sixth are ignored.
  for (size_t i = 0; i < std::min(uids.size(), slots.size()); ++i) slots[i] = CreateMemberData(uids[i], false);
  formationDirty = true;
}

void ExploreData::InitMembers() {
  for (Member& member : slots)
    if (member) member = CreateMemberData(member->uid, DomainDefaultSuppressesMonsterRank(activeFormationKey));
  formationDirty = true;
}

void ExploreData::RefreshMember(std::string_view uid) {
  const int index = SlotIndexOf(uid);
  if (index < 0) return;
  slots[size_t(index)]->RefreshServantData();
  formationDirty = true;
}

ExploreData::Member ExploreData::CreateMemberData(std::string_view uid, bool suppressMonsterRank) {
  const std::shared_ptr<Servant> servant = DataManager::GetPlayerData().GetServantByUID(uid);
  // Null also covers a servant whose character has no config any more, so every caller has to
  // expect it for a uid it has stored.
  if (!servant || !ConfigManager::HasCharacterConfig(servant->characterId)) return nullptr;
  Member member = CharacterData::Create(servant->characterId, servant->level, servant->uid);
  member->BindServant(servant, suppressMonsterRank);
  member->SetExp(servant->exp);
  member->isStarred = servant->starred;
  return member;
}

// --- All that the player owns

std::vector<ExploreData::Member> ExploreData::GetServantsData() const {
  const PlayerData& player = DataManager::GetPlayerData();
  const PlayerData::RosterIndex index(player);
  std::vector<Member> all;
  for (const std::shared_ptr<Servant>& servant : player.servants)
    if (Member data = CreateMemberData(servant->uid, false)) {
      // The dead stay in this list and are only marked, whereas FillFormationAuto leaves them out.
      data->isFallen = servant->dead;
      all.push_back(std::move(data));
    }
  return all;
}

std::vector<ExploreData::Member> ExploreData::GetSortedServants() const {
  std::vector<Member> all = GetServantsData();
  const auto place = [&](const Member& member) {
    const int slot = SlotIndexOf(member->uid);
    // Compared from left to right with the smaller first, hence the negations: level 12 becomes
    // -12 and sorts before -11. Party members come in slot order, and all others share PartySize
    // as their place.
    return std::tuple(slot < 0 ? PartySize : slot, !member->isStarred, -member->level, member->RaceSortOrder());
  };
  // Stable, so members who are equal even by name keep the order in which the player's list has
  // them.
  std::ranges::stable_sort(all, [&](const Member& a, const Member& b) {
    const auto placeA = place(a), placeB = place(b);
    return placeA != placeB ? placeA < placeB : a->name < b->name;
  });
  return all;
}

int ExploreData::GetAptitudeSum(const CharacterData& member) {
  int sum = 0;
  for (const AttributeKey key : kPrimaryKeys) sum = AddSaturated(sum, member.attributes.GetAttributeValue(key));
  return sum;
}

// --- Formations

bool ExploreData::DomainDefaultSuppressesMonsterRank(FormationKey key) {
  return key == FormationKey::ArenaHuman || key == FormationKey::ArenaMonster || key == FormationKey::ArenaChaos;
}

bool ExploreData::IsFormationEmpty(FormationKey key) const {
  const std::vector<SlotSave>* team = formationTeams.Find(key);
  // A team that was stored and later lost its last member counts as empty too.
  return !team || team->empty();
}

bool ExploreData::SaveActiveFormation() {
  // Reads and clears the flag in one go, so a second call without a change in between stores
  // nothing and returns false. Code that alters the slots has to set the flag, or the change is
  // lost at the next SwitchFormation.
  if (!std::exchange(formationDirty, false)) return false;
  formationTeams.Set(activeFormationKey, BuildSlotSaves());
  return true;
}

void ExploreData::SwitchFormation(FormationKey key) {
  if (key == activeFormationKey) return;
  StoreFirstFormation();
  // Must run while activeFormationKey still names the old team and before the slots are
  // overwritten, since it stores the slots under that key.
  SaveActiveFormation();
  const std::vector<SlotSave>* team = formationTeams.Find(key);
  LoadSlotsFromSave(team ? *team : std::vector<SlotSave>(), key);
  activeFormationKey = key;
  // The slots have just come from the stored team, so there is nothing to write back.
  formationDirty = false;
  SaveManager::MarkDirty();
}

void ExploreData::SeedTrialFormationFromExplore() {
  if (!IsFormationEmpty(FormationKey::MonsterTrial)) return;
  std::vector<SlotSave> team =
      activeFormationKey == FormationKey::Explore ? BuildSlotSaves() : formationTeams.Get(FormationKey::Explore);
  if (!team.empty()) formationTeams.Set(FormationKey::MonsterTrial, std::move(team));
}

int ExploreData::FillFormationAuto(std::optional<Race> filterRace) {
  const PlayerData& player = DataManager::GetPlayerData();
  const PlayerData::RosterIndex index(player);
  std::vector<Member> candidates;
  for (const std::shared_ptr<Servant>& servant : player.servants)
    if (!servant->dead && (!filterRace || servant->race == *filterRace))
      if (Member data = CreateMemberData(servant->uid, DomainDefaultSuppressesMonsterRank(activeFormationKey)))
        candidates.push_back(std::move(data));
  // The level alone would choose yesterday's catches over trained members who are one level behind.
  const auto strength = [](const Member& member) {
    return CharacterAttributes::AttackBaseOf(GetAptitudeSum(*member), member->level);
  };
  // Strongest first, and equal strength keeps the player's order.
  std::ranges::stable_sort(candidates, std::greater(), strength);

  // Cleared even if nobody qualifies, in which case the party ends up empty and the result is 0.
  // Otherwise the slots fill from 0 on, which puts the three strongest in the front row.
  slots.fill(nullptr);
  const size_t count = std::min(candidates.size(), slots.size());
  std::copy_n(candidates.begin(), count, slots.begin());
  formationDirty = true;
  SaveManager::MarkDirty();
  return int(count);
}

void ExploreData::StoreFirstFormation() {
  // An empty party is not stored, so it can't take the place of the first real team.
  if (formationTeams.Empty() && !GetMembers().empty()) formationTeams.Set(FormationKey::Explore, BuildSlotSaves());
}

std::vector<SlotSave> ExploreData::BuildSlotSaves() const {
  std::vector<SlotSave> saves;
  for (size_t i = 0; i < slots.size(); ++i) {
    if (!slots[i]) continue;
    // A restart fights an unfinished battle again.
    const CharacterAttributes& kept = isFighting ? slots[i]->attributes : slots[i]->battleAttributes;
    // The index is stored with the member so that gaps survive: slots 0 and 3 come back as 0 and
    // 3.
    saves.push_back({int(i), slots[i]->uid, kept.Hp(), kept.Sp()});
  }
  return saves;
}

// The key only decides how monsters are created. Neither activeFormationKey nor formationDirty
// changes here, so the caller has to set them, as SwitchFormation does.
void ExploreData::LoadSlotsFromSave(const std::vector<SlotSave>& slotSaves, FormationKey key) {
  slots.fill(nullptr);
  for (const SlotSave& save : slotSaves) {
    if (save.uid.empty() || !IsSlot(save.index)) continue;
    Member member = CreateMemberData(save.uid, DomainDefaultSuppressesMonsterRank(key));
    if (!member) continue;
    SetHpAndSp(*member, save.hp, save.sp);
    slots[size_t(save.index)] = std::move(member);
  }
}

void ExploreData::RemoveFromAllFormations(std::string_view uid) {
  if (uid.empty()) return;
  // Touches the stored teams alone. A member who also stands in the slots would be stored again
  // from there, which is why RemoveFromTeam clears the slot as well.
  for (auto& [key, team] : formationTeams) std::erase_if(team, [&](const SlotSave& save) { return save.uid == uid; });
}

bool ExploreData::IsInAnyFormation(std::string_view uid) const {
  if (uid.empty()) return false;
  const auto isIn = [&](const auto& stored) {
    return std::ranges::any_of(stored.second, [&](const SlotSave& save) { return save.uid == uid; });
  };
  return SlotIndexOf(uid) >= 0 || std::ranges::any_of(formationTeams, isIn);
}

void ExploreData::RemoveFromTeam(std::string_view uid) {
  ClearSlot(SlotIndexOf(uid));
  RemoveFromAllFormations(uid);
}

// --- Around battles

void ExploreData::EnterBattle(bool suppressMonsterRank) {
  ApplyBattleSuppression(suppressMonsterRank);
  isFighting = true;
}

void ExploreData::LeaveBattle() {
  // Returns to the rank rule of the active formation, whatever rule the battle asked for.
  ApplyBattleSuppression(DomainDefaultSuppressesMonsterRank(activeFormationKey));
  isFighting = false;
}

void ExploreData::ApplyBattleSuppression(bool suppressMonsterRank) {
  for (const Member& member : GetMembers()) {
    const std::shared_ptr<Servant> servant = member->boundServant;
    // Skips members whose rule stays the same, so their HP isn't scaled or rounded for nothing.
    if (!servant || servant->race != Race::Monster || member->suppressMonsterRank == suppressMonsterRank) continue;
    const int maxHp = member->attributes.MaxHp(), sp = member->attributes.Sp();
    // HP is carried over as a share of the maximum, taken before BindServant applies the other
    // rule: 50 of 200 is 0.25, and with a new maximum of 120 that becomes 30. SP keeps its number.
    const float share = maxHp < 1 ? 0 : float(member->attributes.Hp()) / float(maxHp);
    member->BindServant(servant, suppressMonsterRank);
    const int newMaxHp = member->attributes.MaxHp();
    // Full health goes straight to the new maximum without rounding, and a share of 0 stays 0, so
    // the change of rule revives nobody.
    SetHpAndSp(*member, share >= 1 ? newMaxHp : RoundToInt(share * float(newMaxHp)), sp);
  }
}

void ExploreData::SyncBattleResult() {
  for (const Member& member : GetMembers()) {
    // Cleared before the battle's state is taken over, so that a shield doesn't outlast the fight.
    member->battleAttributes.SetShield(0);
    member->SyncBattleState();
  }
  formationDirty = true;
}

void ExploreData::RestoreBattleState() {
  ApplyBattleSuppression(DomainDefaultSuppressesMonsterRank(activeFormationKey));
  // Comes after the rank rule is restored, so that the battle values are worked out anew under the
  // formation's own rule.
  for (const Member& member : GetMembers()) member->CalcBattleAttributes();
}

void ExploreData::AddCapturedUnit(std::string_view characterId, int level) {
  if (!characterId.empty()) capturedPending.push_back({std::string(characterId), level});
}

std::vector<std::string> ExploreData::SettleFallenMembers() {
  std::vector<std::string> fallen;
  // GetMembers returns its own list of shared pointers, so RemoveFromTeam can empty slots during
  // the loop, and the member whose uid it is given stays alive meanwhile.
  for (const Member& member : GetMembers()) {
    if (!member->IsDead()) continue;
    if (const auto servant = DataManager::GetPlayerData().GetServantByUID(member->uid)) servant->SetDead(true);
    fallen.push_back(member->uid);
    RemoveFromTeam(member->uid);
  }
  if (!fallen.empty()) DataManager::GetPlayerData().SetTombHasNew(true);
  return fallen;
}

void ExploreData::ResetMembers() {
  // The exploration team has to be back in the slots first, or InitMembers would rebuild the
  // members of another formation.
  EnsureExploreFormation();
  InitMembers();
  ResetMap();
  EndIdleRun();
}

}  // namespace sixfold
