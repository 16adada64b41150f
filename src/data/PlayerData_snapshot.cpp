// To the save file and back. Loading refuses nothing: what is out of range is brought into it, what makes no sense is
// dropped, and what older versions wrote is converted.
#include <algorithm>
#include <unordered_set>

#include "data/ConfigManager.h"
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/saves/PlayerSave.h"
#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "roster/RankSystem.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Applied on loading only: a saved hybridFusionPityCount of 150 comes back as 99 and one of -3 as
// 0. ToSnapshot writes the count as it stands.
constexpr int kMostHybridPity = 99;

// Bounds the lower end only: -5 becomes 0, while a large value passes unchanged.
int NotNegative(int value) { return std::max(0, value); }

// The list takes the order in which the set iterates, and the matching Refill adds the keys back
// in that order.
template <class Set>
std::vector<std::string> ToList(const Set& set) {
  return {set.begin(), set.end()};
}

// Clears first, so that loading over a running game replaces the set instead of merging the two.
// Empty keys are dropped here, since ToList writes whatever the set holds.
void Refill(OrderedSet<std::string>& set, const std::vector<std::string>& keys) {
  set.Clear();
  for (const std::string& key : keys)
    if (!key.empty()) set.Add(key);
}

// The maps that are lists of pairs in the file. Entries without a name, or without a value that counts, are left out.
template <class Entry, class Map>
std::vector<Entry> ToPairs(const Map& map) {
  // Entry is built from its first two members, so it must begin with the name and then the number.
  // That is what lets one function serve counts and expiry times alike.
  std::vector<Entry> entries;
  for (const auto& [key, value] : map)
    if (!key.empty() && value > 0) entries.push_back({key, value});
  return entries;
}

// Nothing is filtered on the way out. The Refill for ItemCounts drops empty ids and counts below 1
// when the list is read.
std::vector<ItemStack> ToStacks(const ItemCounts& items) {
  std::vector<ItemStack> stacks;
  for (const auto& [itemId, count] : items) stacks.push_back({itemId, count});
  return stacks;
}

// Replaces the contents. Counts are taken as stored, with no upper limit, and the item ids are not
// compared with the configuration here.
void Refill(ItemCounts& items, const std::vector<ItemStack>& stacks) {
  items.Clear();
  for (const ItemStack& stack : stacks)
    if (!stack.itemId.empty() && stack.count > 0) items.Set(stack.itemId, stack.count);
}

// The counterpart of FromSave: a field added to one has to be handled in the other, or it is lost
// with the next save and load.
ServantSave ToSave(const Servant& servant) {
  ServantSave save;
  save.uid = servant.uid;
  save.characterId = servant.characterId;
  save.level = servant.level;
  save.exp = servant.exp;
  save.dead = servant.dead;
  save.starred = servant.starred;
  save.rank = servant.rank;
  save.initialAptSum = servant.initialAptSum;
  // The aptitudes are stored by position, without their keys. FromSave reads them back through the
  // same PrimaryKeys, so reordering that array would hand old values to the wrong attributes.
  save.aptitude.reserve(std::size(Servant::PrimaryKeys));
  for (const AttributeKey key : Servant::PrimaryKeys) save.aptitude.push_back(servant.GetAptitude(key));
  save.skillIds = servant.skillIds;
  // Empty slots leave no entry, so the slot number is stored as well. Gems in slots 0 and 2 give
  // devourSlots {0, 2} and two entries in each of the other five lists. All six must grow
  // together, because LoadDevoured matches them by index.
  for (int slot = 0; slot < kSoulGemSlots; ++slot) {
    const auto gem = servant.GetDevoured(slot);
    if (!gem) continue;
    save.devourSlots.push_back(slot);
    save.devourAffixTypes.push_back(int(gem->Type));
    save.devourValues.push_back(gem->Value);
    save.devourRarities.push_back(int(gem->Rarity));
    save.devourElements.push_back(int(gem->Element));
    save.devourStars.push_back(gem->Star);
  }
  // The presets are written one after another into a single flat list of uids, which FromSave
  // splits again by division and remainder.
  save.gemPresetNames.assign(servant.gemPresetNames.begin(), servant.gemPresetNames.end());
  for (const auto& preset : servant.gemPresetUids)
    save.gemPresetUids.insert(save.gemPresetUids.end(), preset.begin(), preset.end());
  return save;
}

// Rebuilds the devoured gems from the six parallel lists of ToSave. The shortest list decides how
// many are read: with lengths 3, 3, 2, 3, 3 and 3 the third gem is dropped, as one of its values
// is missing.
void LoadDevoured(Servant& servant, const ServantSave& save) {
  const size_t count = std::min({save.devourSlots.size(), save.devourAffixTypes.size(), save.devourValues.size(),
                                 save.devourRarities.size(), save.devourElements.size(), save.devourStars.size()});
  for (size_t i = 0; i < count; ++i) {
    // A number that matches no enum value costs this one gem. The others still load.
    const auto type = EnumFromNumber<SoulGemAffixType>(save.devourAffixTypes[i]);
    const auto rarity = EnumFromNumber<SoulGemRarity>(save.devourRarities[i]);
    const auto element = EnumFromNumber<ElementType>(save.devourElements[i]);
    const int slot = save.devourSlots[i];
    if (type && rarity && element)
      servant.SetDevoured(slot, {slot, *type, save.devourValues[i], *rarity, *element, save.devourStars[i]});
  }
}

// Expects a characterId that has a configuration, which LoadServants checks before calling. The
// level is brought between 1 and the present maximum, so a save from a time with a higher maximum
// still loads.
std::shared_ptr<Servant> FromSave(const ServantSave& save) {
  const int level = std::clamp(save.level, 1, ConfigManager::GetMaxLevel());
  std::shared_ptr<Servant> servant = Servant::CreateWithUid(save.uid, save.characterId, level, NotNegative(save.exp));
  servant->dead = save.dead;
  servant->starred = save.starred;
  servant->SetRank(save.rank);
  servant->SetInitialAptSum(save.initialAptSum);
  // The list counts only as a whole. With another length the positions can't be matched to keys,
  // and the servant keeps the aptitudes it was created with.
  if (save.aptitude.size() == std::size(Servant::PrimaryKeys))
    for (size_t i = 0; i < save.aptitude.size(); ++i) servant->SetAptitude(Servant::PrimaryKeys[i], save.aptitude[i]);
  // Only monsters take their skills from the save. For other races, or with an empty list, the
  // skills the servant already has remain.
  if (servant->race == Race::Monster && !save.skillIds.empty()) servant->SetSkills(save.skillIds);
  LoadDevoured(*servant, save);
  // Both lists must have exactly the present size, otherwise neither is used and the presets stay
  // as created. In the flat list, index kSoulGemSlots - 1 is the last slot of preset 0, and index
  // kSoulGemSlots is slot 0 of preset 1.
  if (save.gemPresetNames.size() == kGemPresets && save.gemPresetUids.size() == kGemPresets * kSoulGemSlots) {
    std::ranges::copy(save.gemPresetNames, servant->gemPresetNames.begin());
    for (size_t i = 0; i < save.gemPresetUids.size(); ++i)
      servant->gemPresetUids[i / kSoulGemSlots][i % kSoulGemSlots] = save.gemPresetUids[i];
  }
  return servant;
}

// The mark of a pending challenge is an index below `count`, or -1 for none.
int PendingOrNone(int index, int count) { return index >= 0 && index < count ? index : -1; }

// The values are matched to the members of SoulGemSave by position, so their order must follow the
// struct. The two empty braces hold the places of the lists filled below.
SoulGemSave ToSave(const SoulGem& gem) {
  SoulGemSave save{gem.UID,
                   gem.Slot,
                   gem.StarCap,
                   int(gem.Element),
                   gem.Level,
                   gem.Exp,
                   gem.InvestedExp,
                   int(gem.MainAffix),
                   {},
                   {},
                   gem.EquippedServantUid,
                   gem.Locked};
  // Type and value go into two lists that LoadSoulGems pairs again by index, so both are pushed
  // for each sub-affix.
  for (const SoulGemSubAffix& sub : gem.subs) {
    save.subTypes.push_back(int(sub.Type));
    save.subValues.push_back(sub.Value);
  }
  return save;
}

}  // namespace

// Copies the state without changing it. Values are not brought into range here, that is left to
// LoadSnapshot; only entries that would mean nothing in the file are left out. A new field needs a
// line in both.
PlayerSave PlayerData::ToSnapshot() const {
  PlayerSave save;
  save.gold = gold;
  save.crystal = crystal;
  save.chaosCrystal = chaosCrystal;
  save.sweepTicket = sweepTicket;
  save.idleTicket = idleTicket;
  for (const auto& [levelId, steps] : idleRoutes)
    if (!levelId.empty() && !steps.empty()) save.idleRoutes.push_back({levelId, steps});
  save.backpackCapacity = backpackCapacity;
  save.highestClearedLevel = highestClearedLevel;

  // Room for the strangers too, so that inserting them below does not reallocate.
  save.servants.reserve(servants.size() + strangers.size());
  for (const auto& servant : servants) save.servants.push_back(ToSave(*servant));
  // Puts the characters without configuration back where they stood. Places count the whole list
  // and ascend, so inserting in order restores it: from A, X, Y, B with X and Y unknown, servants
  // holds A, B and strangers (1, X), (2, Y), which gives A, X, B and then A, X, Y, B. If servants
  // have left meanwhile, the minimum keeps the place within the list.
  for (const auto& [place, stranger] : strangers)
    save.servants.insert(save.servants.begin() + ptrdiff_t(std::min(place, save.servants.size())), stranger);

  save.warehouse = ToStacks(warehouse);
  save.backpack = ToStacks(backpack);
  // Compared with 0 instead of tested for being positive, because the value is a set of bits, of
  // which loading keeps the lowest three.
  for (const auto& [levelId, stars] : levelStars)
    if (!levelId.empty() && stars != 0) save.levelStars.push_back({levelId, stars});
  save.chaosShadows = ToPairs<ChaosShadowSave>(chaosShadows);
  save.soulGems.reserve(soulGems.size());
  for (const auto& gem : soulGems) save.soulGems.push_back(ToSave(*gem));
  for (const auto& [type, count] : bossCores)
    if (count > 0) save.bossCores.push_back({int(type), count});
  // Rank 0 is written as well, since the entry itself says that the trinket is owned. The wearer
  // is stored with it, so trinketWearers needs no list of its own in the file.
  for (const auto& [trinketId, rank] : trinketRanks)
    if (!trinketId.empty()) save.trinkets.push_back({trinketId, rank, GetTrinketWearer(trinketId)});
  save.devotionLevel = devotionLevel;
  save.devotionDonated = devotionDonated;
  for (const auto& [type, battles] : blessingBattles)
    if (battles > 0) save.blessings.push_back({int(type), battles});

  save.summonPity = ToPairs<SummonPitySave>(summonPity);
  save.summonFirstTenUsedPools = ToList(summonFirstTenUsedPools);
  save.summonUpMissedPools = ToList(summonUpMissedPools);
  save.summonUpFirstChaosDonePools = ToList(summonUpFirstChaosDonePools);
  save.summonPoolExpiries = ToPairs<SummonPoolExpirySave>(summonPoolExpiries);
  save.tavernFirstSingleDone = tavernFirstSingleDone;
  save.astralFirstTenDone = astralFirstTenDone;
  save.freeSummonDayStamp = freeSummonDayStamp;
  save.firstCatchDone = firstCatchDone;

  save.adventureRank = adventureRank;
  save.adventureAchievedMask = adventureAchievedMask;
  save.adventureClaimedMask = adventureClaimedMask;
  save.ungrantedRanks = ungrantedRanks;
  save.bountySlots = bountySlots;
  save.bountyGeneratedRank = bountyGeneratedRank;
  save.bountyPendingChallenge = bountyPendingChallenge;
  save.bountyFreeRefreshDayStamp = bountyFreeRefreshDayStamp;
  save.bountyFreeRefreshUsedToday = bountyFreeRefreshUsedToday;
  save.arenaHumanCleared = arenaHumanCleared;
  save.arenaMonsterCleared = arenaMonsterCleared;
  save.arenaTowerCleared = arenaTowerCleared;
  save.arenaChaosCleared = arenaChaosCleared;
  save.arenaPendingChallenge = arenaPendingChallenge;

  save.completedGuides = ToList(completedGuides);
  save.unlockedKnowledge = ToList(unlockedKnowledge);
  save.seenRedDots = ToList(seenRedDots);
  save.lastQuoteReadDay = lastQuoteReadDay;
  save.tombHasNew = tombHasNew;
  save.lordSelectedCharacterId = lordSelectedCharacterId;
  save.lordPendingChallenge = lordPendingChallenge;
  save.lordDailyDayStamp = lordDailyDayStamp;
  save.lordDailyFirstWinIds = ToList(lordDailyFirstWinIds);

  // The map's key is not written: loading takes it from the characterId inside the entry.
  for (const auto& [characterId, stat] : codexStats)
    if (!stat.characterId.empty()) save.codexStats.push_back(stat);
  // The dynamic display choice is stored with the selected skin, so it is written only for
  // characters that have a selection.
  for (const auto& [characterId, skinId] : skinSelections)
    if (!characterId.empty() && !skinId.empty())
      save.skinSelections.push_back({characterId, skinId, IsSkinDynamicDisplay(characterId)});
  for (const std::string& key : unlockedSkins) {
    // The set holds character and skin joined as "character|skin". The first bar splits them:
    // "a|b|c" gives "a" and "b|c", while "a|", "|b" and "ab" are skipped because a half is
    // missing.
    const size_t bar = key.find('|');
    if (bar != key.npos && bar > 0 && bar + 1 < key.size())
      save.unlockedSkins.push_back({key.substr(0, bar), key.substr(bar + 1)});
  }
  save.openedSkinGifts = ToList(openedSkinGifts);
  save.storyPendingBattle = storyPendingBattle;

  save.dailyLoginTicketDayStamp = dailyLoginTicketDayStamp;
  save.monthlyCardLifetime = monthlyCardLifetime;
  save.monthlyCardExpiryDay = monthlyCardExpiryDay;
  save.smallCardExpiryDay = smallCardExpiryDay;
  save.lifetimeCardClaimDay = lifetimeCardClaimDay;
  save.monthlyCardClaimDay = monthlyCardClaimDay;
  save.smallCardClaimDay = smallCardClaimDay;
  save.vipLevel = vipLevel;
  save.vipClaimDay = vipClaimDay;
  save.vipClaimLevel = vipClaimLevel;
  save.prologueSeen = prologueSeen;
  // Stored as a number. LoadPrologue turns one that matches no choice into None.
  save.prologueChoice = int(prologueChoice);
  save.prologueTrialDone = prologueTrialDone;
  save.prologueAwakeningDone = prologueAwakeningDone;
  save.monsterRankAutoCertifyDone = monsterRankAutoCertifyDone;
  save.demonBlood = demonBlood;
  save.chaosEssence = chaosEssence;
  save.essenceRefundStone = essenceRefundStone;
  save.hybridFusionPityCount = hybridFusionPityCount;
  save.slimeChainMask = slimeChainMask;

  save.demonTrialTicketDayStamp = demonTrialTicketDayStamp;
  save.demonTrialUsedToday = demonTrialUsedToday;
  save.demonTrialFreeUsedToday = demonTrialFreeUsedToday;
  save.demonTrialPendingChallenge = demonTrialPendingChallenge;
  save.demonTrialBestPhase = demonTrialBestPhase;
  save.demonTrialBestPhaseByElement.assign(demonTrialBestPhaseByElement.begin(), demonTrialBestPhaseByElement.end());
  save.demonTrialGradeClaimedByElement.assign(demonTrialGradeClaimedByElement.begin(),
                                              demonTrialGradeClaimedByElement.end());
  save.lucky666IntroSeen = lucky666IntroSeen;
  save.lucky666FirstSpinDone = lucky666FirstSpinDone;
  save.lucky666FreeDay = lucky666FreeDay;
  save.lucky666LockDay = lucky666LockDay;
  save.lucky666StatDay = lucky666StatDay;
  save.lucky666DayIn = lucky666DayIn;
  save.lucky666DayStateScore = lucky666DayStateScore;
  save.lucky666DayChaosCrystal = lucky666DayChaosCrystal;
  save.lucky666CloverActive = lucky666CloverActive;
  save.lucky666SixCoolUntilDay = lucky666SixCoolUntilDay;
  // A state of 0 is written too, as any number can be a valid state. The cast to signed keeps all
  // 64 bits: the highest unsigned value is stored as -1, and the cast back in LoadSnapshot
  // restores it.
  for (const auto& [key, state] : rngStates)
    if (!key.empty()) save.rngStates.push_back({key, int64_t(state)});
  // What is in memory has been converted by LoadSoulGems already. Without this mark the next load
  // would run the migration a second time over the new affixes.
  save.soulGemAffixesConverted = true;
  // Without this mark each load would lock the gems in presets again, even those unlocked since.
  save.presetGemsLocked = true;
  return save;
}

// Replaces the whole state, and the order matters in places: the adventure rank and the bounty
// slots come before the values checked against them, the servants before the gems and trinkets
// they wear, and the codex is refreshed when both it and the servants are loaded.
void PlayerData::LoadSnapshot(const PlayerSave& save) {
  gold = NotNegative(save.gold);
  crystal = NotNegative(save.crystal);
  chaosCrystal = NotNegative(save.chaosCrystal);
  sweepTicket = NotNegative(save.sweepTicket);
  idleTicket = NotNegative(save.idleTicket);
  demonBlood = NotNegative(save.demonBlood);
  chaosEssence = NotNegative(save.chaosEssence);
  essenceRefundStone = NotNegative(save.essenceRefundStone);
  hybridFusionPityCount = std::clamp(save.hybridFusionPityCount, 0, kMostHybridPity);
  SetSlimeChainMask(save.slimeChainMask);
  // A capacity of 0 or less means that none was stored, so the default applies instead of a
  // backpack that holds nothing.
  backpackCapacity = save.backpackCapacity < 1 ? kDefaultBackpackCapacity : save.backpackCapacity;
  highestClearedLevel = save.highestClearedLevel;
  SetDevotion(save.devotionLevel, save.devotionDonated);

  summonPity.Clear();
  for (const SummonPitySave& pity : save.summonPity) SetSummonPity(pity.poolId, pity.count);
  // An older form had a single counter for this pool. It is used only if the list gave no entry:
  // an empty list and a counter of 30 set "Astral" to 30, while any entry in the list wins over
  // it.
  if (summonPity.Empty() && save.astralPityCount > 0) SetSummonPity("Astral", save.astralPityCount);
  Refill(summonFirstTenUsedPools, save.summonFirstTenUsedPools);
  Refill(summonUpMissedPools, save.summonUpMissedPools);
  Refill(summonUpFirstChaosDonePools, save.summonUpFirstChaosDonePools);
  summonPoolExpiries.Clear();
  // Only the form is checked. Expiry times already past are loaded as well, since nothing here
  // compares them with the clock.
  for (const SummonPoolExpirySave& pool : save.summonPoolExpiries)
    if (!pool.poolId.empty() && pool.expiryUnix > 0) summonPoolExpiries.Set(pool.poolId, pool.expiryUnix);
  tavernFirstSingleDone = save.tavernFirstSingleDone;
  astralFirstTenDone = save.astralFirstTenDone;

  // These two stamps go through the conversion of older day stamps. The card days below are only
  // kept from being negative.
  freeSummonDayStamp = MigrateLegacyDayStamp(save.freeSummonDayStamp);
  dailyLoginTicketDayStamp = MigrateLegacyDayStamp(save.dailyLoginTicketDayStamp);
  monthlyCardLifetime = save.monthlyCardLifetime;
  monthlyCardExpiryDay = NotNegative(save.monthlyCardExpiryDay);
  smallCardExpiryDay = NotNegative(save.smallCardExpiryDay);
  lifetimeCardClaimDay = NotNegative(save.lifetimeCardClaimDay);
  monthlyCardClaimDay = NotNegative(save.monthlyCardClaimDay);
  smallCardClaimDay = NotNegative(save.smallCardClaimDay);
  vipLevel = NotNegative(save.vipLevel);
  // Must be set before the claim's level, which reads it: day 120 with level 0 gives level 1, day
  // 120 with level 4 stays 4, and day 0 with level -2 gives 0.
  vipClaimDay = NotNegative(save.vipClaimDay);
  // Saves from before the claim's level was kept.
  vipClaimLevel = vipClaimDay >= 1 && save.vipClaimLevel <= 0 ? 1 : NotNegative(save.vipClaimLevel);
  firstCatchDone = save.firstCatchDone;

  SetAdventureState(save.adventureRank, save.adventureAchievedMask, save.adventureClaimedMask);
  ungrantedRanks = save.ungrantedRanks;
  // Needs the rank set by SetAdventureState above. At rank 3 the list {0, 2, 3, 5} shrinks to {2,
  // 3}: a rank not reached can't be waiting to be granted.
  std::erase_if(ungrantedRanks, [this](int rank) { return rank < 1 || rank > adventureRank; });
  SetBountySlots(save.bountySlots, save.bountyGeneratedRank);
  // Checked against the slots just loaded, not against the saved list. With three slots, 0 to 2
  // are kept and 3 becomes -1.
  bountyPendingChallenge = PendingOrNone(save.bountyPendingChallenge, int(bountySlots.size()));
  bountyFreeRefreshDayStamp = save.bountyFreeRefreshDayStamp;
  bountyFreeRefreshUsedToday = NotNegative(save.bountyFreeRefreshUsedToday);
  arenaHumanCleared = NotNegative(save.arenaHumanCleared);
  arenaMonsterCleared = NotNegative(save.arenaMonsterCleared);
  arenaTowerCleared = NotNegative(save.arenaTowerCleared);
  arenaChaosCleared = NotNegative(save.arenaChaosCleared);
  // The index stands for an arena type, so the number of types is its bound.
  arenaPendingChallenge = PendingOrNone(save.arenaPendingChallenge, EnumCount<ArenaType>());
  lordSelectedCharacterId = save.lordSelectedCharacterId;
  lordPendingChallenge = save.lordPendingChallenge;
  storyPendingBattle = save.storyPendingBattle;
  lordDailyDayStamp = save.lordDailyDayStamp;
  Refill(lordDailyFirstWinIds, save.lordDailyFirstWinIds);

  demonTrialTicketDayStamp = save.demonTrialTicketDayStamp;
  demonTrialUsedToday = NotNegative(save.demonTrialUsedToday);
  // Free tries are part of all tries used today: 2 used and 5 free gives 2 free. The total has to
  // be made non-negative first, as std::clamp requires an upper bound that is not below the lower
  // one.
  demonTrialFreeUsedToday = std::clamp(save.demonTrialFreeUsedToday, 0, demonTrialUsedToday);
  demonTrialPendingChallenge = save.demonTrialPendingChallenge;
  demonTrialBestPhase = NotNegative(save.demonTrialBestPhase);
  // Reads lists of any length into the fixed arrays. With a least value of -1, the list {4, -7}
  // gives 4, -1 and then -1 for each remaining element. Entries beyond DemonTrialElementCount are
  // ignored.
  const auto entry = [](const std::vector<int>& list, size_t i, int least) {
    return i < list.size() ? std::max(least, list[i]) : least;
  };
  for (size_t i = 0; i < DemonTrialElementCount; ++i) {
    // The floor is -1 here but 0 for the claimed grades, so a phase of 0 stays distinct from
    // having no entry.
    demonTrialBestPhaseByElement[i] = entry(save.demonTrialBestPhaseByElement, i, -1);
    demonTrialGradeClaimedByElement[i] = entry(save.demonTrialGradeClaimedByElement, i, 0);
  }

  lucky666IntroSeen = save.lucky666IntroSeen;
  lucky666FirstSpinDone = save.lucky666FirstSpinDone;
  lucky666CloverActive = save.lucky666CloverActive;
  SetLucky666FreeDay(save.lucky666FreeDay);
  SetLucky666LockDay(save.lucky666LockDay);
  SetLucky666SixCoolUntilDay(save.lucky666SixCoolUntilDay);
  SetLucky666DayStat(save.lucky666StatDay, save.lucky666DayIn, save.lucky666DayStateScore,
                     save.lucky666DayChaosCrystal);

  Refill(completedGuides, save.completedGuides);
  Refill(unlockedKnowledge, save.unlockedKnowledge);
  Refill(seenRedDots, save.seenRedDots);
  SetLastQuoteReadDay(save.lastQuoteReadDay);
  tombHasNew = save.tombHasNew;
  LoadPrologue(save);

  // Before LoadSoulGems and LoadTrinkets, which ask Wearers who is owned and would otherwise see
  // the characters of the previous state.
  LoadServants(save);
  Refill(warehouse, save.warehouse);
  Refill(backpack, save.backpack);
  levelStars.Clear();
  // Only the lowest three bits are kept: 13, binary 1101, becomes 5, binary 101.
  for (const LevelStarSave& level : save.levelStars)
    if (!level.levelId.empty() && level.stars != 0) levelStars.Set(level.levelId, level.stars & 7);
  chaosShadows.Clear();
  for (const ChaosShadowSave& shadow : save.chaosShadows)
    if (!shadow.characterId.empty() && shadow.count > 0) chaosShadows.Set(shadow.characterId, shadow.count);
  idleRoutes.Clear();
  for (const IdleRouteSave& route : save.idleRoutes)
    if (!route.steps.empty()) RecordIdleRoute(route.levelId, route.steps);
  codexStats.Clear();
  for (const CodexSave& stat : save.codexStats)
    if (!stat.characterId.empty()) codexStats.Set(stat.characterId, stat);

  skinSelections.Clear();
  skinDynamicDisplays.Clear();
  for (const SkinSelectSave& skin : save.skinSelections) {
    // A skin without configuration is dropped together with its display choice. Unlike unknown
    // characters it is not kept aside, so the next save no longer has it.
    if (!ConfigManager::GetCharacterSkinConfig(skin.characterId, skin.skinId)) continue;
    SetSelectedSkinId(skin.characterId, skin.skinId);
    SetSkinDynamicDisplay(skin.characterId, skin.dynamicDisplay);
  }
  unlockedSkins.Clear();
  for (const SkinUnlockSave& skin : save.unlockedSkins)
    if (ConfigManager::GetCharacterSkinConfig(skin.characterId, skin.skinId)) UnlockSkin(skin.characterId, skin.skinId);
  Refill(openedSkinGifts, save.openedSkinGifts);

  rngStates.Clear();
  for (const RngStateSave& stream : save.rngStates)
    if (!stream.key.empty()) rngStates.Set(stream.key, uint64_t(stream.state));

  LoadSoulGems(save);
  bossCores.Clear();
  // Core types that match no enum value are skipped, as are counts below 1.
  for (const CoreStack& core : save.bossCores)
    if (const auto type = EnumFromNumber<CoreType>(core.coreType); type && core.count > 0)
      bossCores.Set(*type, core.count);
  blessingBattles.Clear();
  // Remaining battles are capped at kBlessingBattles, so a larger number in the file grants no
  // more than that.
  for (const BlessingSave& blessing : save.blessings)
    if (const auto type = EnumFromNumber<BlessingType>(blessing.type); type && blessing.battles > 0)
      SetBlessingBattles(*type, std::min(blessing.battles, kBlessingBattles));
  LoadTrinkets(save);
  // Last, because it works from the loaded servants and must come after codexStats has been
  // cleared and filled.
  RefreshCodexFromServants();
}

// Whoever has a save has begun to play: the prologue never comes again. Older versions kept its marks in the
// preferences.
void PlayerData::LoadPrologue(const PlayerSave& save) {
  prologueSeen = true;
  prologueChoice = EnumFromNumber<CrystalChoice>(save.prologueChoice).value_or(CrystalChoice::None);
  prologueTrialDone = save.prologueTrialDone;
  prologueAwakeningDone = save.prologueAwakeningDone;
  // The marks read above stand only if the save itself has the flag. Loading sets the flag and
  // ToSnapshot writes it, so the fallback below no longer applies once the game has been saved
  // again.
  if (save.prologueSeen) return;
  if (Preferences::GetInt("Prologue_Seen") == 1) {
    prologueChoice =
        EnumFromNumber<CrystalChoice>(Preferences::GetInt("Prologue_Choice")).value_or(CrystalChoice::None);
    prologueTrialDone = Preferences::GetInt("Prologue_TrialDone") == 1;
    prologueAwakeningDone = Preferences::GetInt("Prologue_AwakeningDone") == 1;
  } else {
    // Neither the save nor the preferences know of the prologue, so its steps count as done and
    // don't start in the middle of a running game. The choice stays as read from the save.
    prologueTrialDone = prologueAwakeningDone = true;
  }
}

// Splits the saved characters into servants, which can be played, and strangers, whose
// configuration is absent. A stranger keeps its ServantSave untouched, so ToSnapshot writes it
// back whole and it returns once the configuration has it.
void PlayerData::LoadServants(const PlayerSave& save) {
  servants.clear();
  strangers.clear();
  servants.reserve(save.servants.size());
  // Counts known and unknown characters alike, but not the entries skipped for lack of a uid. It
  // is thus the position in the list that ToSnapshot will rebuild.
  size_t place = 0;
  for (const ServantSave& saved : save.servants) {
    if (saved.uid.empty()) continue;
    if (ConfigManager::HasCharacterConfig(saved.characterId)) {
      servants.push_back(FromSave(saved));
    } else {
      Log::Warning(Format("存档中的角色 {0} 没有配置，暂不显示", saved.characterId));
      strangers.emplace_back(place, saved);
    }
    ++place;
  }
  // Done once per save. Monsters are raised to the rank they are eligible for and never lowered:
  // rank 2 with 4 eligible becomes 4, rank 5 with 4 eligible stays 5.
  if (!save.monsterRankAutoCertifyDone)
    for (const auto& servant : servants)
      if (servant->race == Race::Monster)
        servant->SetRank(std::max(servant->rank, RankSystem::GetMonsterEligibleRank(servant.get())));
  monsterRankAutoCertifyDone = true;
}

// All owned characters by uid, and whether they wear soul gems: monsters do not.
std::unordered_map<std::string_view, bool> PlayerData::Wearers() const {
  // The keys are views into the uids of strangers and servants, so the map must not outlive a
  // change to either list. A stranger's race can't be looked up, so it counts as a wearer and its
  // gems stay on. If a uid occurs twice, emplace keeps the first entry.
  std::unordered_map<std::string_view, bool> wearers;
  for (const auto& [place, stranger] : strangers) wearers.emplace(stranger.uid, true);
  for (const auto& servant : servants) wearers.emplace(servant->uid, servant->race != Race::Monster);
  return wearers;
}

// Needs the servants loaded. Older saves get two one-time changes here, each with its own mark:
// affixes are converted, and gems named in a preset are locked.
void PlayerData::LoadSoulGems(const PlayerSave& save) {
  soulGems.clear();
  soulGems.reserve(save.soulGems.size());
  const auto wearers = Wearers();
  const bool convert = !save.soulGemAffixesConverted;
  // Holds views into the save, which outlives this call. It is filled from the saved list and not
  // from servants, so the presets of strangers count too.
  std::unordered_set<std::string_view> toLock;
  if (!save.presetGemsLocked)
    for (const ServantSave& servant : save.servants)
      toLock.insert(servant.gemPresetUids.begin(), servant.gemPresetUids.end());
  for (const SoulGemSave& saved : save.soulGems) {
    if (saved.uid.empty()) continue;
    // A gem can't be without a main affix, so an unknown number becomes Constitution instead of
    // costing the gem. An unknown sub-affix below is simply left out.
    auto mainAffix = EnumFromNumber<SoulGemAffixType>(saved.mainAffix).value_or(SoulGemAffixType::Constitution);
    if (convert) mainAffix = SoulGemSystem::MigrateLegacyMainAffix(mainAffix);
    const auto gem = SoulGem::CreateWithUid(saved.uid, saved.slot, saved.starCap, mainAffix,
                                            EnumFromNumber<ElementType>(saved.element).value_or(ElementType::None));
    // The cap is asked of the gem itself, so the gem must exist first. With a cap of 20, a saved
    // level of 25 becomes 20.
    gem->SetLevelState(std::min(saved.level, SoulGemSystem::GetLevelCap(gem.get())), saved.exp, saved.investedExp);
    gem->SetLocked(saved.locked || toLock.contains(saved.uid));
    for (size_t i = 0; i < std::min(saved.subTypes.size(), saved.subValues.size()); ++i) {
      const auto type = EnumFromNumber<SoulGemAffixType>(saved.subTypes[i]);
      if (!type) continue;
      const SoulGemSubAffix sub{*type, saved.subValues[i]};
      // The type is checked before the conversion, so only valid affixes reach it.
      gem->AddSub(convert ? SoulGemSystem::MigrateLegacySubAffix(sub) : sub);
    }
    // If the wearer is no longer owned or is a monster, the gem is kept but stays unequipped.
    const auto wearer = wearers.find(saved.equippedServantUid);
    if (wearer != wearers.end() && wearer->second) gem->SetEquipped(saved.equippedServantUid);
    soulGems.push_back(gem);
  }
}

// Needs the servants loaded, and clears both maps first because GetEquippedTrinket is asked while
// they are being filled.
void PlayerData::LoadTrinkets(const PlayerSave& save) {
  trinketRanks.Clear();
  trinketWearers.Clear();
  const auto wearers = Wearers();
  for (const TrinketSave& trinket : save.trinkets) {
    if (trinket.trinketId.empty()) continue;
    trinketRanks.Set(trinket.trinketId, std::clamp(trinket.rank, 0, kMaxTrinketRank));
    // One trinket per wearer: if two entries name the same uid, the first is worn and the second
    // is kept unworn. Only ownership is asked here, not the value in the map, so monsters can wear
    // trinkets.
    if (wearers.contains(trinket.wearerUid) && GetEquippedTrinket(trinket.wearerUid).empty())
      trinketWearers.Set(trinket.trinketId, trinket.wearerUid);
  }
}

}  // namespace sixfold
