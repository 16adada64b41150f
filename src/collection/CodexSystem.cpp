/*
 * Lists the characters of the codex, tracks the player's progress with each and pays chaos
 * crystals for milestones. The Record methods feed the player's codex records, which GetProgress
 * reads for one of two tracks: a count or the highest rank. GetMilestoneState combines that
 * progress with the claimed marks, and TryClaim pays only for what it finds claimable. The lists
 * and the check for any open claim share one rule for which characters are visible.
 */
#include "collection/CodexSystem.h"

#include <algorithm>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CodexConfig.h"

namespace sixfold {
namespace {

constexpr CodexMilestone kDefaultBattle[] = {{5, 10}, {15, 20}, {30, 30}, {50, 40}, {150, 100}, {300, 200}};
constexpr CodexMilestone kDefaultRank[] = {{1, 10}, {2, 20}, {3, 30}, {4, 40}, {5, 100}, {6, 200}};
// Matched by the full id. These characters are no codex entries, whatever their config says.
constexpr std::string_view kExcluded[] = {"GuideSlime",  "GuideGreenSlime", "GuideRedSlime", "Demon",
                                          "EvilEyeMage", "TestDummy",       "TestBossDummy"};

// Unlike PlayerData::GetCodexStat, this does not insert a record.
const CodexSave& StatOf(std::string_view characterId) {
  // One shared blank record stands for every character without a record, so the returned reference
  // is valid in both cases.
  static const CodexSave blank;
  const CodexSave* stat = Player().codexStats.Find(characterId);
  return stat ? *stat : blank;
}

bool IsListed(const CharacterConfig* config) {
  // A hidden character counts as listed only once unlocked, so an entry that isn't visible can't
  // signal a claim either.
  return CodexSystem::IsCodexEntry(config) && (!config->hiddenInCodexUntilUnlocked || CodexSystem::IsUnlocked(config));
}

// Characters that the order leaves out share the position after its last one.
size_t PositionOf(const CharacterConfig& config) {
  const CodexOrderConfig* orders = ConfigManager::GetCodexOrderConfig();
  const CodexOrderConfig::Order* order = orders ? orders->GetRaceOrder(config.race) : nullptr;
  // Without an order for the race, all get position 0 and the id alone sorts them. With an order
  // of five, a character left out gets position 5, behind positions 0 to 4.
  if (!order) return 0;
  return size_t(std::ranges::find(*order, config.characterId, &ConfigRef<CharacterConfig>::Id) - order->begin());
}

}  // namespace

// --- Entries

bool CodexSystem::IsExcluded(std::string_view characterId) {
  return std::ranges::find(kExcluded, characterId) != std::end(kExcluded);
}

bool CodexSystem::IsCodexEntry(const CharacterConfig* config) {
  // Bosses and characters with a transform source are left out along with the excluded ids. A null
  // config is no entry.
  return config && !config->isBoss && !IsExcluded(config->characterId) && config->transformSourceId.empty();
}

bool CodexSystem::IsUnlocked(const CharacterConfig* config) { return config && StatOf(config->characterId).unlocked; }

CodexSystem::Entries CodexSystem::GetEntries(Race race) {
  Entries entries;
  for (const CharacterConfig* config : ConfigManager::GetAllCharacterConfigs())
    if (IsListed(config) && config->race == race) entries.push_back(config);
  std::ranges::sort(entries, {}, [](const CharacterConfig* config) {
    // The id breaks ties, which gives characters missing from the order a fixed sequence among
    // themselves.
    return std::pair(PositionOf(*config), std::string_view(config->characterId));
  });
  return entries;
}

CodexSystem::Entries CodexSystem::GetAllEntries() {
  Entries all;
  for (const Race race : {Race::Human, Race::Monster, Race::Chaos})
    std::ranges::copy(GetEntries(race), std::back_inserter(all));
  return all;
}

// --- Milestones

int CodexSystem::GetProgress(std::string_view characterId, int target) {
  const CodexSave& stat = StatOf(characterId);
  // Any target other than the count track reads the highest rank, so callers must rule out unknown
  // targets themselves, as GetMilestoneState does.
  if (target != kCountTrack) return stat.maxRank;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  // Ordinary monsters advance by captures and everyone else by battles. A character without a
  // config also falls back to battles.
  return config && CountsCaptures(*config) ? stat.captureCount : stat.battleCount;
}

// The hidden monsters are awards and live nowhere.
bool CodexSystem::CountsCaptures(const CharacterConfig& config) {
  return config.race == Race::Monster && !config.hiddenInCodexUntilUnlocked;
}

std::span<const CodexMilestone> CodexSystem::GetMilestones(int target) {
  const CodexConfig* config = ConfigManager::GetCodexConfig();
  // Both default tables need the same length, as otherwise this choice wouldn't yield an array
  // that converts to a span.
  if (!config) return target == kCountTrack ? kDefaultBattle : kDefaultRank;
  const std::span milestones(target == kCountTrack ? config->battleMilestones : config->rankMilestones);
  // Configured milestones beyond kMilestonesPerTrack are ignored, and a shorter list is used as it
  // is. The span points into the config and owns nothing.
  return milestones.first(std::min<size_t>(milestones.size(), kMilestonesPerTrack));
}

CodexSystem::MilestoneState CodexSystem::GetMilestoneState(std::string_view characterId, int target, int index) {
  // Anything but the two tracks has no claimed bit, and could be claimed again and again.
  if (target != kCountTrack && target != kRankTrack) return MilestoneState::NotReached;
  const auto milestones = GetMilestones(target);
  if (index < 0 || index >= std::ssize(milestones)) return MilestoneState::NotReached;
  // Reaching the threshold exactly is enough: with a threshold of 5, progress 4 is not reached and
  // 5 is.
  if (GetProgress(characterId, target) < milestones[size_t(index)].threshold) return MilestoneState::NotReached;
  return Player().IsCodexMilestoneClaimed(characterId, target, index) ? MilestoneState::Claimed
                                                                      : MilestoneState::Claimable;
}

bool CodexSystem::HasClaimable(std::string_view characterId) {
  for (const int target : {kCountTrack, kRankTrack}) {
    // Progress and milestones are read once per track here, where asking GetMilestoneState would
    // look them up again for each index.
    const int progress = GetProgress(characterId, target);
    const auto milestones = GetMilestones(target);
    for (int index = 0; index < std::ssize(milestones); ++index)
      if (progress >= milestones[size_t(index)].threshold &&
          !Player().IsCodexMilestoneClaimed(characterId, target, index))
        return true;
  }
  return false;
}

bool CodexSystem::HasAnyClaimable() {
  return std::ranges::any_of(ConfigManager::GetAllCharacterConfigs(), [](const CharacterConfig* config) {
    return IsListed(config) && HasClaimable(config->characterId);
  });
}

std::string CodexSystem::TryClaim(std::string_view characterId, int target, int index) {
  // This check also covers a wrong target or index, so the lookup by index below stays in range. A
  // claimed milestone fails it too, which prevents a second payment.
  if (GetMilestoneState(characterId, target, index) != MilestoneState::Claimable) return "条件未达成，无法领取";
  Player().MarkCodexMilestoneClaimed(characterId, target, index);
  Player().AddChaosCrystal(GetMilestones(target)[size_t(index)].chaosCrystal);
  SaveManager::MarkDirty();
  return {};
}

// --- Progress

void CodexSystem::RecordBattle(const std::vector<std::shared_ptr<CharacterData>>& members) {
  // Counts each kind once per battle: two members with the same id add 1, not 2. Summons and empty
  // places add nothing.
  OrderedSet<std::string> kinds;
  for (const auto& member : members)
    if (member && !member->IsSummon()) kinds.Add(member->CharacterId());
  for (const std::string& characterId : kinds) Player().AddCodexBattleCount(characterId, 1);
}

// Every capture is recorded, but GetProgress uses the number only for characters that
// CountsCaptures accepts.
void CodexSystem::RecordCapture(std::string_view characterId) { Player().AddCodexCaptureCount(characterId, 1); }

void CodexSystem::RecordMaxRank(std::string_view characterId, int rank) {
  // Ranks of 0 or less are ignored and leave the record untouched.
  if (rank > 0) Player().UpdateCodexMaxRank(characterId, rank);
}

void CodexSystem::RefreshFromServants() { Player().RefreshCodexFromServants(); }

}  // namespace sixfold
