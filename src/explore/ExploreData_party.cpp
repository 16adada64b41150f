#include "explore/ExploreData.h"

namespace sixfold {

std::vector<ExploreData::Member> ExploreData::GetMembers() const {
  std::vector<Member> members;
  for (const Member& member : slots)
    if (member) members.push_back(member);
  return members;
}
std::vector<ExploreData::Member> ExploreData::GetFrontMembers() const { return {}; }
int ExploreData::SlotIndexOf(std::string_view) const { return -1; }
int ExploreData::FindEmptySlot() const { return -1; }
void ExploreData::SwapSlots(int, int) {}
void ExploreData::AssignSlot(int, std::string_view) {}
void ExploreData::ClearSlot(int) {}
void ExploreData::InitTeam(const std::vector<std::string>&) {}
void ExploreData::InitMembers() {}
void ExploreData::RefreshMember(std::string_view) {}
ExploreData::Member ExploreData::CreateMemberData(std::string_view, bool) { return nullptr; }
bool ExploreData::IsFormationEmpty(FormationKey) const { return true; }
bool ExploreData::SaveActiveFormation() { return false; }
void ExploreData::SwitchFormation(FormationKey) {}
std::vector<SlotSave> ExploreData::BuildSlotSaves() const { return {}; }
void ExploreData::LoadSlotsFromSave(const std::vector<SlotSave>*, FormationKey) {}
void ExploreData::RemoveFromAllFormations(std::string_view) {}
bool ExploreData::IsInAnyFormation(std::string_view) const { return false; }
void ExploreData::RemoveFromTeam(std::string_view) {}
bool ExploreData::DomainDefaultSuppressesMonsterRank(FormationKey) { return false; }
void ExploreData::ApplyBattleSuppression(bool) {}
void ExploreData::SyncBattleResult() {}
void ExploreData::RestoreBattleState() {}
void ExploreData::AddCapturedUnit(std::string_view, int) {}
bool ExploreData::SettleCapturedUnits() { return false; }
std::vector<std::string> ExploreData::SettleFallenMembers() { return {}; }
void ExploreData::ResetMembers() {}
void ExploreData::StartPrologue(std::string_view, const std::vector<CharacterSpawn>&) {}
void ExploreData::BeginPrologueRematch(std::string_view, int, int) {}
void ExploreData::EndPrologue() {}
ExploreSave ExploreData::ToSnapshot() { return {}; }
void ExploreData::LoadSnapshot(const ExploreSave&) {}
void ExploreData::MigrateSuppressedMonsterHp() {}

}  // namespace sixfold
