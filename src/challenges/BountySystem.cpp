#include "challenges/BountySystem.h"

namespace sixfold {

const BountySlotSave* BountySystem::GetPendingChallengeSlot() { return nullptr; }
void BountySystem::SettleChallenge(bool) {}
void BountySystem::MarkReopenPanel() {}
void BountySystem::ReportKills(const std::vector<std::string>&) {}
bool BountySystem::HasClaimable() { return false; }
bool BountySystem::ConsumeReopenPanel() { return false; }

}  // namespace sixfold
