/*
 * Decides where a red dot shows and records what the player has seen. Some dots mark something new
 * and go once its key is marked as seen; others last as long as their cause, such as a reward to
 * claim. A venue asks about the choices in its dialogue, a choice asks about its action, and the
 * action asks the query for its feature, so a dot deep inside also shows at the door. All state
 * lies in the player's data, and the marking methods ask for a save only when something has
 * changed.
 */
#include "town/RedDotSystem.h"

#include <algorithm>

#include "challenges/AdventureRankSystem.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "collection/CodexSystem.h"
#include "collection/KnowledgeSystem.h"
#include "collection/TrinketSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/Limits.h"
#include "data/NetworkTimeService.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "engine/platform/Calendar.h"
#include "lucky666/Lucky666System.h"
#include "roster/RankSystem.h"
#include "summon_shop/SummonSystem.h"

namespace sixfold {
namespace {

// The highest cleared level at which a venue opens. All others are always open.
constexpr struct {
  std::string_view dialogueId;
  // An inclusive bound: with 0 as the highest cleared level the Church and the Tavern are open,
  // while the Blacksmith, the Temple and the Altar wait for 1.
  int level;
} kNpcUnlockLevels[] = {{"Church", 0}, {"Tavern", 0}, {"Blacksmith", 1}, {"Temple", 1}, {"Altar", 1}};

// What is new shows a dot until the player has seen it. The keys stand in the save.
std::string Key(std::string_view kind, std::string_view id) { return Format("{0}_{1}", kind, id); }
bool IsSeen(std::string_view kind, std::string_view id) { return Player().IsRedDotSeen(Key(kind, id)); }

// Leaves the saving to the caller, so that a loop over many keys can save once at its end. The
// answer tells whether the key was new.
bool MarkQuietly(const std::string& key) {
  if (Player().IsRedDotSeen(key)) return false;
  Player().MarkRedDotSeen(key);
  return true;
}

void Mark(const std::string& key) {
  if (MarkQuietly(key)) SaveManager::MarkDirtyWithoutWaiting();
}

void Mark(std::string_view kind, std::string_view id) {
  // Without an id the key would be the bare kind, such as "Lord_", and would stay in the save for
  // nothing.
  if (!id.empty()) Mark(Key(kind, id));
}

// Choices with the same action and parameter share one key, even in different dialogues, so seeing
// one takes the dot from the other. Changing an action's name or a parameter makes choices new
// again for players who have already seen them.
std::string ChoiceKey(DialogueActionType action, std::string_view param) {
  return Format("Choice_{0}_{1}", ToName(action), param);
}

// Only a choice that is locked at first is ever new.
bool IsGated(const DialogueChoice& choice) { return choice.unlockLevel >= 0 || choice.requireDevotionMax; }

bool IsOpenPool(const SummonPoolConfig& pool, bool chaos) {
  // A pool uses either chaos crystals or not, and the flag selects which of the two groups is
  // meant.
  return !pool.poolId.empty() && pool.useChaosCrystal == chaos && SummonSystem::IsUnlocked(pool);
}

bool IsNewTrinket(const TrinketConfig& trinket) {
  // The dot is for a trinket that the story has released but the player has not unlocked yet.
  // Unlocking it ends the dot even if it was never marked as seen. Those with an exclusive unlock
  // are left out.
  return !trinket.trinketId.empty() && !trinket.exclusiveUnlock && TrinketSystem::IsStoryUnlocked(trinket) &&
         !Player().IsTrinketUnlocked(trinket.trinketId) && !IsSeen("Trinket", trinket.trinketId);
}

// The board is drawn anew for a new rank.
bool HasBountyRedDot() {
  // Below zero no board has been drawn yet, and a rank alone gives no dot. A board drawn for rank
  // 2 shows one once the player reaches rank 3, until it is drawn for that rank.
  const int drawnFor = Player().BountyGeneratedRank();
  return BountySystem::HasClaimable() || (drawnFor >= 0 && drawnFor != AdventureRankSystem::CurrentRank());
}

// The state behind an action, whether or not the choice has been seen. Only fusion and trinkets
// look at the parameter, because just one of their entries leads to what is ready.
bool HasActionRedDot(DialogueActionType action, std::string_view param) {
  switch (action) {
    case DialogueActionType::OpenTomb:
      return Player().TombHasNew();
    case DialogueActionType::OpenFusion:
      return param == "Promote" && RedDotSystem::HasAnyMonsterPromoteReady();
    case DialogueActionType::OpenRank:
      return RedDotSystem::HasAnyChaosRankUpReady();
    case DialogueActionType::OpenTrinket:
      return param == "Craft" && RedDotSystem::HasNewTrinketRedDot();
    case DialogueActionType::OpenSummonChaos:
      return RedDotSystem::HasNewSummonPool(true);
    case DialogueActionType::OpenSummonHuman:
      // Two causes: a pool not seen yet, or a free summon. The second can bring the dot back after
      // all pools have been seen.
      return RedDotSystem::HasNewSummonPool(false) ||
             SummonSystem::HasFreeSummonAvailable(ConfigManager::GetSummonPoolConfig("Human"));
    case DialogueActionType::OpenAdventureRank:
      return AdventureRankSystem::HasClaimable();
    case DialogueActionType::OpenBounty:
      return HasBountyRedDot();
    case DialogueActionType::OpenLibrary:
      return RedDotSystem::HasUnreadKnowledge();
    case DialogueActionType::DailyQuote:
      // Compared for a difference and not for a later day, so a clock that was set back shows the
      // dot too.
      return RedDotSystem::TodayQuoteDay() != Player().LastQuoteReadDay();
    case DialogueActionType::OpenCodex:
      return CodexSystem::HasAnyClaimable();
    case DialogueActionType::OpenLucky666:
      return RedDotSystem::HasLucky666FreeAvailable();
    default:
      return false;
  }
}

}  // namespace

// --- Venues and the choices of their dialogues

bool RedDotSystem::IsNpcUnlocked(std::string_view dialogueId) {
  for (const auto& [id, level] : kNpcUnlockLevels)
    if (id == dialogueId) return Player().HighestClearedLevel() >= level;
  // A venue that is not in the table is open from the start, but an empty id is no venue.
  return !dialogueId.empty();
}

// Unread articles show in the library's dialogue, not on its door.
bool RedDotSystem::HasNpcRedDot(std::string_view dialogueId) {
  const DialogueConfig* dialogue =
      IsNpcUnlocked(dialogueId) ? ConfigManager::Tables().dialogues.Find(dialogueId) : nullptr;
  // Covers a locked venue as well as an id without a dialogue.
  if (!dialogue) return false;
  for (const DialogueLine& line : dialogue->lines)
    for (const DialogueChoice& choice : line.choices)
      if (choice.action != DialogueActionType::OpenLibrary && HasChoiceRedDot(choice)) return true;
  return false;
}

// Both conditions must hold, and a negative level means that none is asked for. With an
// unlockLevel of 3, the choice is locked at a highest cleared level of 2 and open at 3.
bool RedDotSystem::IsChoiceUnlocked(const DialogueChoice& choice) {
  if (choice.requireDevotionMax && Player().DevotionLevel() < kMaxDevotion) return false;
  return choice.unlockLevel < 0 || Player().HighestClearedLevel() >= choice.unlockLevel;
}

// A locked choice never shows a dot, whatever its action has to report. An open one shows it while
// it is new, and after that only for its action's sake, so looking at it does not hide a reward
// that still waits.
bool RedDotSystem::HasChoiceRedDot(const DialogueChoice& choice) {
  if (!IsChoiceUnlocked(choice)) return false;
  if (IsGated(choice) && !Player().IsRedDotSeen(ChoiceKey(choice.action, choice.param))) return true;
  return HasActionRedDot(choice.action, choice.param);
}

void RedDotSystem::MarkChoiceSeen(const DialogueChoice& choice) {
  // A choice that was open from the start is never new, so its key would only fill the save. The
  // overload below does not check this and marks whatever it is given.
  if (IsGated(choice)) MarkChoiceSeen(choice.action, choice.param);
}
void RedDotSystem::MarkChoiceSeen(DialogueActionType action, std::string_view param) { Mark(ChoiceKey(action, param)); }

// --- Roster

bool RedDotSystem::HasChaosRankUpRedDot(const Servant* servant) {
  // Nothing is marked as seen here: the dot stays for as long as the rank-up is possible.
  return servant && servant->GetRace() == Race::Chaos && RankSystem::CanRankUp(servant);
}

bool RedDotSystem::HasAnyChaosRankUpReady() {
  const auto& servants = Player().GetAllServants();
  return std::any_of(servants.begin(), servants.end(), [](const auto& one) { return HasChaosRankUpRedDot(one.get()); });
}

// This query can also change the save. While a monster is ready, the dot shows until it is seen;
// once it is no longer ready, the mark is taken off. So a monster that was ready and seen, and
// then lost what it needed, shows a dot again when it is next ready.
bool RedDotSystem::HasMonsterPromoteRedDot(const Servant* servant) {
  if (!servant || servant->GetRace() != Race::Monster) return false;
  const bool seen = IsSeen("MonsterPromote", servant->UID());
  if (RankSystem::CanPromoteMonster(servant)) return !seen;
  if (seen) {  // the next time it is ready counts as new
    ResetMonsterPromoteSeen(servant);
    SaveManager::MarkDirtyWithoutWaiting();
  }
  return false;
}

bool RedDotSystem::HasAnyMonsterPromoteReady() {
  const auto& servants = Player().GetAllServants();
  return std::any_of(servants.begin(), servants.end(),
                     [](const auto& one) { return HasMonsterPromoteRedDot(one.get()); });
}

void RedDotSystem::MarkAllMonsterPromoteSeen() {
  bool changed = false;
  // Only those that are ready now are marked; the next query would take the mark off any other.
  // However many there are, one save follows.
  for (const auto& servant : Player().GetAllServants())
    if (servant->GetRace() == Race::Monster && RankSystem::CanPromoteMonster(servant.get()))
      changed |= MarkQuietly(Key("MonsterPromote", servant->UID()));
  if (changed) SaveManager::MarkDirtyWithoutWaiting();
}

// Asks for no save, so the caller has to, as HasMonsterPromoteRedDot does.
void RedDotSystem::ResetMonsterPromoteSeen(const Servant* servant) {
  if (servant && servant->GetRace() == Race::Monster) Player().UnseeRedDot(Key("MonsterPromote", servant->UID()));
}

// --- Trinkets

bool RedDotSystem::HasTrinketRedDot(std::string_view trinketId) {
  const TrinketConfig* trinket = ConfigManager::Tables().trinkets.Find(trinketId);
  return trinket && IsNewTrinket(*trinket);
}

bool RedDotSystem::HasNewTrinketRedDot() {
  const auto& trinkets = ConfigManager::GetAllTrinketConfigs();
  return std::any_of(trinkets.begin(), trinkets.end(), [](const TrinketConfig* one) { return IsNewTrinket(*one); });
}

void RedDotSystem::MarkTrinketSeen(std::string_view trinketId) {
  const TrinketConfig* trinket = ConfigManager::Tables().trinkets.Find(trinketId);
  // A trinket still locked by the story is not marked, or its dot would be used up before it is
  // released.
  if (trinket && TrinketSystem::IsStoryUnlocked(*trinket)) Mark("Trinket", trinketId);
}

// --- Arena and lords

bool RedDotSystem::HasArenaRedDot() {
  // Marking the arena as seen is not enough while an unlocked lord is still new, since each lord
  // has a key of its own.
  return ArenaSystem::IsUnlocked() && (!Player().IsRedDotSeen("ArenaUnlock") || HasAnyNewLordRedDot());
}

bool RedDotSystem::HasAnyNewLordRedDot() {
  return std::ranges::any_of(ArenaSystem::GetLordEntries(), [](const LordChallengeEntry& lord) {
    return ArenaSystem::IsLordUnlocked(&lord) && HasLordRedDot(lord.characterId);
  });
}

// Does not ask whether the lord is unlocked; HasAnyNewLordRedDot checks that first, and other
// callers have to do so themselves.
bool RedDotSystem::HasLordRedDot(std::string_view characterId) {
  return !characterId.empty() && !IsSeen("Lord", characterId);
}
void RedDotSystem::MarkArenaSeen() { Mark("ArenaUnlock"); }
void RedDotSystem::MarkLordSeen(std::string_view characterId) { Mark("Lord", characterId); }

// --- Levels

bool RedDotSystem::HasNewLevelRedDot(std::string_view levelId) {
  // The id "0" is treated like an empty one. A cleared level is not new, even if it was never
  // marked.
  return !levelId.empty() && levelId != "0" && !Player().IsLevelCleared(levelId) && !IsSeen("Level", levelId);
}
void RedDotSystem::MarkLevelSeen(std::string_view levelId) { Mark("Level", levelId); }

// --- Library

bool RedDotSystem::HasUnreadKnowledge() {
  const auto& articles = ConfigManager::GetAllKnowledgeConfigs();
  return std::any_of(articles.begin(), articles.end(), [](const KnowledgeConfig* article) {
    // The lock is checked here because IsKnowledgeUnread looks only at the mark, and would call a
    // locked article unread.
    return KnowledgeSystem::IsUnlocked(*article) && IsKnowledgeUnread(article->knowledgeId);
  });
}
bool RedDotSystem::IsKnowledgeUnread(std::string_view knowledgeId) { return !IsSeen("Knowledge", knowledgeId); }
void RedDotSystem::MarkKnowledgeRead(std::string_view knowledgeId) { Mark("Knowledge", knowledgeId); }

// --- Summon pools

bool RedDotSystem::HasNewSummonPool(bool chaosPools) {
  const auto& pools = ConfigManager::GetAllSummonPoolConfigs();
  return std::any_of(pools.begin(), pools.end(), [&](const SummonPoolConfig* pool) {
    return IsOpenPool(*pool, chaosPools) && !IsSeen("Pool", pool->poolId);
  });
}

// Pools that are still locked stay unmarked, so that each shows its dot when it opens.
void RedDotSystem::MarkSummonPoolsSeen(bool chaosPools) {
  bool changed = false;
  for (const SummonPoolConfig* pool : ConfigManager::GetAllSummonPoolConfigs())
    if (IsOpenPool(*pool, chaosPools)) changed |= MarkQuietly(Key("Pool", pool->poolId));
  if (changed) SaveManager::MarkDirtyWithoutWaiting();
}

// Kept under a kind of its own, so that having seen a pool's introduction does not take the dot
// from the pool, nor the other way round.
bool RedDotSystem::IsUpIntroSeen(std::string_view poolId) { return IsSeen("UpIntro", poolId); }
void RedDotSystem::MarkUpIntroSeen(std::string_view poolId) { Mark("UpIntro", poolId); }

// --- Each day, tomb, trial and slot

// Grows from each day to the next, also over a leap year's end.
int RedDotSystem::TodayQuoteDay() {
  const LocalTime now = Calendar::Now();
  // With days counted from 1, the last day of 2024 gives 2024 * 366 + 366 = 741150, and the first
  // of 2025 gives 741151. A factor of 365 would give both years' ends and starts the same number
  // here. After a common year one number is skipped, which does no harm, as the numbers are only
  // compared for equality.
  return now.year * 366 + now.dayOfYear;
}

void RedDotSystem::MarkDailyQuoteRead() {
  const int today = TodayQuoteDay();
  // A second reading on the same day changes nothing and so causes no save.
  if (Player().LastQuoteReadDay() == today) return;
  Player().SetLastQuoteReadDay(today);
  SaveManager::MarkDirtyWithoutWaiting();
}

void RedDotSystem::MarkTombSeen() {
  if (!Player().TombHasNew()) return;
  Player().SetTombHasNew(false);
  SaveManager::MarkDirtyWithoutWaiting();
}

bool RedDotSystem::HasDemonTrialFreeAvailable() { return DemonTrialSystem::HasFreeTicketAvailable(); }

bool RedDotSystem::HasLucky666FreeAvailable() {
  const std::optional<int> day = NetworkTimeService::TryGetSessionDayStamp();
  // As long as the session's day is not known there is no dot, rather than one that might be
  // wrong. The query does not wait for the day, so it has to be asked again later.
  return day && Lucky666System::IsUnlocked() && Lucky666System::IsFreeAvailable(*day);
}

}  // namespace sixfold
