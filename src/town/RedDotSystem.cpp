#include "town/RedDotSystem.h"

namespace sixfold {

bool RedDotSystem::IsNpcUnlocked(std::string_view) { return true; }
bool RedDotSystem::HasNpcRedDot(std::string_view) { return false; }
bool RedDotSystem::IsChoiceUnlocked(const DialogueChoice&) { return true; }
bool RedDotSystem::HasChoiceRedDot(const DialogueChoice&) { return false; }
void RedDotSystem::MarkChoiceSeen(const DialogueChoice&) {}
void RedDotSystem::MarkChoiceSeen(DialogueActionType, std::string_view) {}
bool RedDotSystem::HasChaosRankUpRedDot(const Servant*) { return false; }
bool RedDotSystem::HasAnyChaosRankUpReady() { return false; }
bool RedDotSystem::HasMonsterPromoteRedDot(const Servant*) { return false; }
bool RedDotSystem::HasAnyMonsterPromoteReady() { return false; }
void RedDotSystem::MarkAllMonsterPromoteSeen() {}
void RedDotSystem::ResetMonsterPromoteSeen(const Servant*) {}
bool RedDotSystem::HasTrinketRedDot(std::string_view) { return false; }
bool RedDotSystem::HasNewTrinketRedDot() { return false; }
void RedDotSystem::MarkTrinketSeen(std::string_view) {}
bool RedDotSystem::HasArenaRedDot() { return false; }
bool RedDotSystem::HasAnyNewLordRedDot() { return false; }
bool RedDotSystem::HasLordRedDot(std::string_view) { return false; }
void RedDotSystem::MarkArenaSeen() {}
void RedDotSystem::MarkLordSeen(std::string_view) {}
bool RedDotSystem::HasNewLevelRedDot(std::string_view) { return false; }
void RedDotSystem::MarkLevelSeen(std::string_view) {}
bool RedDotSystem::HasUnreadKnowledge() { return false; }
bool RedDotSystem::IsKnowledgeUnread(std::string_view) { return false; }
void RedDotSystem::MarkKnowledgeRead(std::string_view) {}
bool RedDotSystem::HasNewSummonPool(bool) { return false; }
void RedDotSystem::MarkSummonPoolsSeen(bool) {}
bool RedDotSystem::IsUpIntroSeen(std::string_view) { return false; }
void RedDotSystem::MarkUpIntroSeen(std::string_view) {}
int RedDotSystem::TodayQuoteDay() { return 0; }
void RedDotSystem::MarkDailyQuoteRead() {}
void RedDotSystem::MarkTombSeen() {}
bool RedDotSystem::HasDemonTrialFreeAvailable() { return false; }
bool RedDotSystem::HasLucky666FreeAvailable() { return false; }

}  // namespace sixfold
