// Which red dots show, and what the player has seen already. Answers are made on demand; only the seen keys are kept,
// in the player's record.
#pragma once
#include <string>
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

class Servant;
struct DialogueChoice;

class RedDotSystem {
 public:
  // --- Venues and the choices of their dialogues
  static bool IsNpcUnlocked(std::string_view dialogueId);
  static bool HasNpcRedDot(std::string_view dialogueId);
  static bool IsChoiceUnlocked(const DialogueChoice& choice);
  static bool HasChoiceRedDot(const DialogueChoice& choice);
  static void MarkChoiceSeen(const DialogueChoice& choice);  // only one that was locked at first
  static void MarkChoiceSeen(DialogueActionType action, std::string_view param);

  // --- Roster. Asking for a monster's dot takes back the mark of one that is no longer ready.
  static bool HasChaosRankUpRedDot(const Servant* servant);
  static bool HasAnyChaosRankUpReady();
  static bool HasMonsterPromoteRedDot(const Servant* servant);
  static bool HasAnyMonsterPromoteReady();
  static void MarkAllMonsterPromoteSeen();
  static void ResetMonsterPromoteSeen(const Servant* servant);  // after its rank has changed

  // --- Trinkets
  static bool HasTrinketRedDot(std::string_view trinketId);
  static bool HasNewTrinketRedDot();
  static void MarkTrinketSeen(std::string_view trinketId);

  // --- Arena and lords
  static bool HasArenaRedDot();
  static bool HasAnyNewLordRedDot();
  static bool HasLordRedDot(std::string_view characterId);
  static void MarkArenaSeen();
  static void MarkLordSeen(std::string_view characterId);

  // --- Levels
  static bool HasNewLevelRedDot(std::string_view levelId);
  static void MarkLevelSeen(std::string_view levelId);

  // --- Library
  static bool HasUnreadKnowledge();
  static bool IsKnowledgeUnread(std::string_view knowledgeId);
  static void MarkKnowledgeRead(std::string_view knowledgeId);

  // --- Summon pools
  static bool HasNewSummonPool(bool chaosPools);
  static void MarkSummonPoolsSeen(bool chaosPools);
  static bool IsUpIntroSeen(std::string_view poolId);
  static void MarkUpIntroSeen(std::string_view poolId);

  // --- Each day, tomb, trial and slot
  static int TodayQuoteDay();  // by the local calendar
  static void MarkDailyQuoteRead();
  static void MarkTombSeen();
  static bool HasDemonTrialFreeAvailable();
  static bool HasLucky666FreeAvailable();
};

}  // namespace sixfold
