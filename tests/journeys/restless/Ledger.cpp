/*
 * Compares what the player owns now with what was owned at the last audit, and judges each
 * difference by the scene and the panels that are open. The checks run in a fixed order and stop
 * at the first problem. Characters come before gems and party, because those two look up their
 * wearers and members in the character stock that was just refreshed. A Ledger therefore has to
 * live on from audit to audit; a new one accepts whatever it finds first.
 */
#include "journeys/restless/Ledger.h"

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/SlimeAdventureData.h"
#include "data/SoulGem.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

bool IsOpen(const char* panel) { return UIManager::FetchPanel<UIBase>(panel); }

// Outside the town, gains of characters and gems are accepted without asking for a panel.
bool IsOut() { return World::Get().ActiveScene() != "Town"; }

bool HasNegativeBalance() {
  const PlayerData& player = DataManager::GetPlayerData();
  int least = std::min({player.gold, player.crystal, player.chaosCrystal, player.sweepTicket, player.idleTicket,
                        player.demonBlood, player.chaosEssence, player.essenceRefundStone,
                        DataManager::GetSlimeAdventureData().Points()});
  for (const ItemCounts* counts : {&player.warehouse, &player.backpack, &player.chaosShadows})
    for (const auto& [id, count] : *counts) least = std::min(least, count);
  for (const auto& [type, count] : player.bossCores) least = std::min(least, count);
  return least < 0;
}

}  // namespace

std::string Ledger::Audit() {
  if (HasNegativeBalance()) return "a balance is negative";
  if (const std::string problem = AuditCharacters(); !problem.empty()) return "character " + problem;
  if (const std::string problem = AuditGems(); !problem.empty()) return "gem " + problem;
  return AuditParty();
}

// Returns the first problem, or "" after taking over the new stock. On a problem the old stock
// stays.
std::string Ledger::Stock::Update(Owned now, bool maySpend, bool mayGain) {
  // A panel may have closed since the last audit, so a permission holds for one audit longer. The
  // exchange stands on the left of || because it must run each time to store the new value.
  const bool isGaining = std::exchange(mightGain, mayGain) || mayGain;
  const bool isSpending = std::exchange(mightSpend, maySpend) || maySpend;
  // The protection is the one noted at the last audit, before the thing disappeared.
  for (const auto& [uid, isProtected] : owned) {
    if (now.contains(uid)) continue;
    if (!isSpending) return uid + " was lost";
    if (isProtected) return uid + " was spent although it was protected";
    spent.insert(uid);
  }
  // A spent uid is refused even where gains are allowed, since spent is never emptied here.
  for (const auto& [uid, isProtected] : now) {
    if (spent.contains(uid)) return uid + " was spent and is back";
    if (!isGaining && !owned.contains(uid)) return uid + " came from nowhere";
  }
  owned = std::move(now);
  return "";
}

std::string Ledger::AuditCharacters() {
  Stock::Owned now;
  std::unordered_set<std::string_view> chaosBeings;
  for (const auto& servant : DataManager::GetPlayerData().servants) {
    const bool isChaos = servant->race == Race::Chaos;
    // Chaos beings are protected even when dead, humans only while they live, other races not at
    // all.
    const bool isProtected = isChaos || (servant->race == Race::Human && !servant->dead);
    // The uid must be unique for everyone. Chaos beings may not share a characterId either, so a
    // second one is reported even under a new uid.
    if (!now.emplace(servant->uid, isProtected).second || (isChaos && !chaosBeings.insert(servant->characterId).second))
      return servant->characterId + " is there twice";
  }
  const bool mayGain = IsOut() || IsOpen("PnlSummonHuman") || IsOpen("PnlSummonChaos") || IsOpen("PnlSkinGift") ||
                       IsOpen("PnlFusion") || IsOpen("PnlSlimeReward") || IsOpen("PnlArena");
  return characters.Update(std::move(now), IsOpen("PnlFusion") || IsOpen("PnlTomb"), mayGain);
}

std::string Ledger::AuditGems() {
  Stock::Owned now;
  std::set<std::pair<std::string_view, int>> filledSlots;
  for (const auto& gem : DataManager::GetPlayerData().soulGems) {
    if (!now.emplace(gem->UID, gem->Locked || gem->IsEquipped()).second) return gem->UID + " is there twice";
    if (!gem->IsEquipped()) continue;
    // A worn gem needs an owned wearer, and that wearer's slot to itself: for two gems in slot 1
    // of one servant, the second emplace fails.
    if (!characters.owned.contains(gem->EquippedServantUid)) return gem->UID + " is worn by nobody";
    if (!filledSlots.emplace(gem->EquippedServantUid, gem->Slot).second) return gem->UID + " shares its slot";
  }
  const bool mayGain = IsOut() || IsOpen("PnlLevelSelect") || IsOpen("PnlArena") || IsOpen("PnlSoulGem");
  return gems.Update(std::move(now), IsOpen("PnlSoulGem") || IsOpen("PnlBounty"), mayGain);
}

std::string Ledger::AuditParty() const {
  // Trinkets are checked before the early return below, so also while the party is a borrowed one.
  // An empty wearer means that nobody wears it.
  for (const auto& [trinket, wearer] : DataManager::GetPlayerData().trinketWearers)
    if (!wearer.empty() && !characters.owned.contains(wearer)) return trinket + " is worn by nobody";
  const ExploreData& explore = DataManager::GetExploreData();
  if (explore.IsPrologueActive() || explore.IsSlimeAdventureActive()) return "";  // a borrowed party
  std::set<std::string> members;
  for (const auto& member : explore.GetMembers())
    if (!characters.owned.contains(member->uid) || !members.insert(member->uid).second)
      return member->characterId + " is in the party twice, or without being owned";
  return "";
}

}  // namespace sixfold
