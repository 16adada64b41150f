// The player's record as the save file holds it. Enumerations are stored by number.
#pragma once
#include "data/saves/BountySlotSave.h"
#include "data/saves/CodexSave.h"
#include "data/saves/ItemStack.h"

namespace sixfold {

// One owned character. It is identified by uid, while characterId names what it is, so two
// servants can share a characterId.
struct ServantSave {
  std::string uid, characterId;
  int level = 0, exp = 0;
  bool dead = false, starred = false;
  int rank = 0;
  int initialAptSum = 0;
  // Only the position tells which attribute a number belongs to, so a change in the order of those
  // keys would give old saves other meanings.
  std::vector<int> aptitude;  // in the order of Servant::PrimaryKeys
  std::vector<std::string> skillIds;
  // Parallel lists, with one entry per devoured gem.
  std::vector<int> devourSlots, devourAffixTypes;
  // Entry i of all six devour lists describes the same gem. Add or remove entries in all of them
  // together, or the later gems get each other's values.
  std::vector<float> devourValues;
  std::vector<int> devourRarities, devourElements, devourStars;
  std::vector<std::string> gemPresetNames;  // 3
  // Preset 1, slot 2 is entry 1 × 6 + 2 = 8; the last entry, 17, is preset 2, slot 5. A gem
  // appears here by its uid only.
  std::vector<std::string> gemPresetUids;   // 18: preset × 6 + slot
  SIXFOLD_RECORD(uid, characterId, level, exp, dead, starred, rank, initialAptSum, aptitude, skillIds, devourSlots,
                 devourAffixTypes, devourValues, devourRarities, devourElements, devourStars, gemPresetNames,
                 gemPresetUids)
};

struct LevelStarSave {
  std::string levelId;
  // A set and not a count: 5 has bits 0 and 2, so it means two stars, while 4 means one.
  int stars = 0;  // bits
  SIXFOLD_RECORD(levelId, stars)
};

struct ChaosShadowSave {
  std::string characterId;
  int count = 0;
  SIXFOLD_RECORD(characterId, count)
};

struct IdleRouteSave {
  std::string levelId;
  // The order of the entries is part of the route.
  std::vector<int> steps;
  SIXFOLD_RECORD(levelId, steps)
};

struct SkinSelectSave {
  std::string characterId, skinId;
  bool dynamicDisplay = false;
  SIXFOLD_RECORD(characterId, skinId, dynamicDisplay)
};

// Character and skin together make up the entry; one character can appear in several.
struct SkinUnlockSave {
  std::string characterId, skinId;
  SIXFOLD_RECORD(characterId, skinId)
};

struct RngStateSave {
  std::string key;
  // A state of 2^63 or more shows up as a negative number: the highest unsigned value, 2^64 − 1,
  // is stored as -1. Converting back to unsigned restores the same bits, so don't treat a negative
  // state as an error.
  int64_t state = 0;  // the bits of an unsigned number
  SIXFOLD_RECORD(key, state)
};

struct SummonPitySave {
  std::string poolId;
  int count = 0;
  SIXFOLD_RECORD(poolId, count)
};

struct SummonPoolExpirySave {
  std::string poolId;
  // A Unix time needs the 64 bits: a signed 32-bit count of seconds ends in January 2038.
  int64_t expiryUnix = 0;
  SIXFOLD_RECORD(poolId, expiryUnix)
};

struct CoreStack {
  // A plain number here, whereas BountySlotSave holds its core types as CoreType. Renumbering that
  // enumeration would change what stored stacks mean.
  int coreType = 0;
  int count = 0;
  SIXFOLD_RECORD(coreType, count)
};

struct TrinketSave {
  std::string trinketId;
  int rank = 0;
  // Refers to the wearer by uid; it starts empty, which is a trinket that names no wearer.
  std::string wearerUid;
  SIXFOLD_RECORD(trinketId, rank, wearerUid)
};

struct BlessingSave {
  int type = 0;
  int battles = 0;
  SIXFOLD_RECORD(type, battles)
};

// One gem. Other records point to it by uid, such as a servant's presets, and it points back to a
// servant by equippedServantUid. The save holds these links as text only, so nothing in it keeps
// the two sides in step.
struct SoulGemSave {
  std::string uid;
  int slot = 0, starCap = 0;
  int element = 0;
  int level = 0, exp = 0, investedExp = 0;
  int mainAffix = 0;
  std::vector<int> subTypes, subValues;
  std::string equippedServantUid;
  bool locked = false;
  SIXFOLD_RECORD(uid, slot, starCap, element, level, exp, investedExp, mainAffix, subTypes, subValues,
                 equippedServantUid, locked)
};

// Everything about the player in one flat record. Larger parts are lists of the small structs
// above, which refer to each other by uid or id and not by position. The start values matter,
// because they are what a new record contains.
struct PlayerSave {
  int gold = 0, crystal = 0, chaosCrystal = 0, sweepTicket = 0, idleTicket = 0;
  std::vector<IdleRouteSave> idleRoutes;
  int backpackCapacity = 0;
  // Starts at -1, so that a record with nothing cleared differs from one whose highest level is 0.
  int highestClearedLevel = -1;
  std::vector<ServantSave> servants;
  // Two separate lists of the same kind; an item can have a stack in both.
  std::vector<ItemStack> warehouse, backpack;
  std::vector<LevelStarSave> levelStars;
  std::vector<ChaosShadowSave> chaosShadows;
  std::vector<SoulGemSave> soulGems;
  std::vector<CoreStack> bossCores;
  std::vector<TrinketSave> trinkets;
  int devotionLevel = 0, devotionDonated = 0;
  std::vector<BlessingSave> blessings;
  int astralPityCount = 0;  // only in older saves; loaded into the pool "Astral"
  std::vector<SummonPitySave> summonPity;
  // Lists of pool ids used as sets: a pool's presence is the whole information, so an id needs no
  // second entry.
  std::vector<std::string> summonFirstTenUsedPools, summonUpMissedPools, summonUpFirstChaosDonePools;
  std::vector<SummonPoolExpirySave> summonPoolExpiries;
  bool tavernFirstSingleDone = false, astralFirstTenDone = false;
  int freeSummonDayStamp = 0;
  bool firstCatchDone = false;
  int adventureRank = 0, adventureAchievedMask = 0, adventureClaimedMask = 0;
  std::vector<int> ungrantedRanks;
  std::vector<BountySlotSave> bountySlots;
  // Both start at -1, which can't be mistaken for rank 0 or for the slot at position 0.
  int bountyGeneratedRank = -1, bountyPendingChallenge = -1;
  int bountyFreeRefreshDayStamp = 0, bountyFreeRefreshUsedToday = 0;
  int arenaHumanCleared = 0, arenaMonsterCleared = 0, arenaTowerCleared = 0, arenaChaosCleared = 0;
  // -1 again means none, since 0 could be a real number here.
  int arenaPendingChallenge = -1;
  std::vector<std::string> completedGuides, unlockedKnowledge, seenRedDots;
  int lastQuoteReadDay = 0;
  bool tombHasNew = false;
  std::string lordSelectedCharacterId, lordPendingChallenge;
  int lordDailyDayStamp = 0;
  std::vector<std::string> lordDailyFirstWinIds;
  std::vector<CodexSave> codexStats;
  std::vector<SkinSelectSave> skinSelections;
  std::vector<SkinUnlockSave> unlockedSkins;
  std::vector<std::string> openedSkinGifts;
  std::string storyPendingBattle;
  int dailyLoginTicketDayStamp = 0;
  bool monthlyCardLifetime = false;
  int monthlyCardExpiryDay = 0, smallCardExpiryDay = 0;
  int lifetimeCardClaimDay = 0, monthlyCardClaimDay = 0, smallCardClaimDay = 0;
  int vipLevel = 0, vipClaimDay = 0, vipClaimLevel = 0;
  bool prologueSeen = false;
  int prologueChoice = 0;
  bool prologueTrialDone = false, prologueAwakeningDone = false;
  bool monsterRankAutoCertifyDone = false;
  int demonBlood = 0, chaosEssence = 0, essenceRefundStone = 0;
  int hybridFusionPityCount = 0, slimeChainMask = 0;
  int demonTrialTicketDayStamp = 0, demonTrialUsedToday = 0, demonTrialFreeUsedToday = 0;
  bool demonTrialPendingChallenge = false;
  int demonTrialBestPhase = 0;
  std::vector<int> demonTrialBestPhaseByElement, demonTrialGradeClaimedByElement;
  bool lucky666IntroSeen = false, lucky666FirstSpinDone = false;
  int lucky666FreeDay = 0, lucky666LockDay = 0, lucky666StatDay = 0;
  // Wider than the neighbouring amounts, which are int; keep sums in 64 bits when working with it.
  int64_t lucky666DayIn = 0;
  int lucky666DayStateScore = 0, lucky666DayChaosCrystal = 0;
  bool lucky666CloverActive = false;
  int lucky666SixCoolUntilDay = 0;
  // Each state is found by its key, so the order of the entries has no meaning.
  std::vector<RngStateSave> rngStates;
  bool soulGemAffixesConverted = false;  // false: written before affixes changed their ranges
  bool presetGemsLocked = false;         // false: written before saving a preset locked its gems

  // Repeats the fields above in their order. A field declared but not named here is no part of the
  // record, and with so many of them that is easy to overlook.
  SIXFOLD_RECORD(gold, crystal, chaosCrystal, sweepTicket, idleTicket, idleRoutes, backpackCapacity,
                 highestClearedLevel, servants, warehouse, backpack, levelStars, chaosShadows, soulGems, bossCores,
                 trinkets, devotionLevel, devotionDonated, blessings, astralPityCount, summonPity,
                 summonFirstTenUsedPools, summonUpMissedPools, summonUpFirstChaosDonePools, summonPoolExpiries,
                 tavernFirstSingleDone, astralFirstTenDone, freeSummonDayStamp, firstCatchDone, adventureRank,
                 adventureAchievedMask, adventureClaimedMask, ungrantedRanks, bountySlots, bountyGeneratedRank,
                 bountyPendingChallenge, bountyFreeRefreshDayStamp, bountyFreeRefreshUsedToday, arenaHumanCleared,
                 arenaMonsterCleared, arenaTowerCleared, arenaChaosCleared, arenaPendingChallenge, completedGuides,
                 unlockedKnowledge, seenRedDots, lastQuoteReadDay, tombHasNew, lordSelectedCharacterId,
                 lordPendingChallenge, lordDailyDayStamp, lordDailyFirstWinIds, codexStats, skinSelections,
                 unlockedSkins, openedSkinGifts, storyPendingBattle, dailyLoginTicketDayStamp, monthlyCardLifetime,
                 monthlyCardExpiryDay, smallCardExpiryDay, lifetimeCardClaimDay, monthlyCardClaimDay, smallCardClaimDay,
                 vipLevel, vipClaimDay, vipClaimLevel, prologueSeen, prologueChoice, prologueTrialDone,
                 prologueAwakeningDone, monsterRankAutoCertifyDone, demonBlood, chaosEssence, essenceRefundStone,
                 hybridFusionPityCount, slimeChainMask, demonTrialTicketDayStamp, demonTrialUsedToday,
                 demonTrialFreeUsedToday, demonTrialPendingChallenge, demonTrialBestPhase, demonTrialBestPhaseByElement,
                 demonTrialGradeClaimedByElement, lucky666IntroSeen, lucky666FirstSpinDone, lucky666FreeDay,
                 lucky666LockDay, lucky666StatDay, lucky666DayIn, lucky666DayStateScore, lucky666DayChaosCrystal,
                 lucky666CloverActive, lucky666SixCoolUntilDay, rngStates, soulGemAffixesConverted, presetGemsLocked)
};

}  // namespace sixfold
