// What the player claims and buys in the town.
#include <algorithm>

#include "challenges/AdventureRankSystem.h"
#include "collection/BlessingSystem.h"
#include "collection/CodexSystem.h"
#include "collection/TombSystem.h"
#include "collection/TrinketSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/Limits.h"
#include "data/configs/ChaosShopConfig.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkinGiftConfig.h"
#include "data/configs/SummonPoolConfig.h"
#include "data/configs/TrinketConfig.h"
#include "lucky666/Lucky666System.h"
#include "player/SimulatedPlayer.h"
#include "summon_shop/SkinGiftSystem.h"
#include "summon_shop/SummonSystem.h"

namespace sixfold {
namespace {

constexpr size_t kTrinketsWanted = 3;  // one for each in the front row
constexpr CoreType kCores[] = {CoreType::CrimsonEye, CoreType::HardShell, CoreType::LightFeather};

// The trinkets that it owns, the highest rank first.
std::vector<const TrinketConfig*> OwnedTrinkets(const PlayerData& player) {
  std::vector<const TrinketConfig*> owned;
  for (const auto& [id, rank] : player.GetAllTrinketRanks()) owned.push_back(ConfigManager::GetTrinketConfig(id));
  std::ranges::stable_sort(owned, std::greater(),
                           [&](const TrinketConfig* trinket) { return player.GetTrinketRank(trinket->trinketId); });
  return owned;
}

}  // namespace

void SimulatedPlayer::Claim() {
  for (const SkinGiftConfig* gift : SkinGiftSystem::GetActiveGifts()) SkinGiftSystem::Redeem(gift);

  CodexSystem::RefreshFromServants();
  for (const CharacterConfig* entry : CodexSystem::GetAllEntries()) {
    if (!CodexSystem::HasClaimable(entry->characterId)) continue;
    for (const int track : {CodexSystem::kCountTrack, CodexSystem::kRankTrack})
      for (int i = 0; i < kMilestonesPerTrack; ++i) CodexSystem::TryClaim(entry->characterId, track, i);
  }

  while (AdventureRankSystem::HasClaimable()) {
    for (int i = 0; i < AdventureRankSystem::kConditionCount; ++i) AdventureRankSystem::TryClaimCondition(i);
    if (AdventureRankSystem::TryPromote().empty()) diary.adventureRanks.push_back(Cleared());
  }
}

// --- What it holds back

// Enough to revive the front row.
int SimulatedPlayer::SpareGold() const {
  if (!TombSystem::GetFallen().empty()) return 0;
  return Player().gold - ExploreData::FrontCount * PlayerData::GetReviveCost(Player().PlayerLevel());
}

// Enough for the next rank of its best human and of its best trinket.
int SimulatedPlayer::SpareCrystal() {
  int spare = Player().crystal;
  for (const ServantPtr& human : Best(Race::Human, 1)) spare -= RankSystem::GetHumanRankUpCost(human.get());
  if (const auto owned = OwnedTrinkets(Player()); !owned.empty())
    spare -= TrinketSystem::GetUpgradeCrystalCost(Player().GetTrinketRank(owned[0]->trinketId) + 1);
  return spare;
}

// --- Summons

void SimulatedPlayer::Summon() {
  if (Cleared() < 0) return;
  const SummonPoolConfig* tavern = ConfigManager::GetSummonPoolConfig("Human");
  if (!Player().TavernFirstSingleDone()) SummonSystem::TrySummon(tavern, 1);  // as the guide asks
  SummonSystem::TryFreeSummon(tavern);
  if (!diary.firsts.contains("human ten") && SummonSystem::TrySummonTen(tavern).Success) NoteFirst("human ten");
  if (Cleared() >= 1 && TombSystem::GetFallen().empty()) SummonChaos();
}

// Copies of its favourite for as long as the next rank lacks them, then a team for the arena.
void SimulatedPlayer::SummonChaos() {
  const SummonPoolConfig* astral = ConfigManager::GetSummonPoolConfig("Astral");
  while (true) {
    const Servants team = Best(Race::Chaos, ExploreData::FrontCount);
    const SummonPoolConfig* pool = astral;
    const CharacterConfig* directed = nullptr;
    if (!team.empty()) {
      const Servant& favourite = *team[0];
      const int rankInHand = favourite.rank + Player().GetChaosShadowCount(favourite.characterId);
      const bool needsCopies = rankInHand < std::min(WantedRank() + 1, RankSystem::kMaxRank);
      const bool isUrgent = rankInHand < WantedRank();
      if (needsCopies && (isUrgent || team.size() == ExploreData::FrontCount)) {
        const CharacterConfig* wanted = &ConfigManager::GetCharacterConfig(favourite.characterId);
        if (SummonSystem::ValidateDirected(astral, wanted).empty()) directed = wanted;
        for (const SummonPoolConfig* featuring : SummonSystem::GetUnlockedChaosPools())
          if (featuring->upCharacter.Get() == wanted) pool = featuring;
      }
    }
    if (!SummonSystem::TrySummonTen(pool, directed).Success) return;
    NoteFirst("chaos ten");
  }
}

// --- The chaos shop

void SimulatedPlayer::BuySweepTicket() {
  for (const ChaosShopEntry& goods : ConfigManager::GetChaosShopConfig()->goods)
    if (goods.goodsType == ChaosGoodsType::SweepTicket && Player().SpendChaosCrystal(goods.price))
      Player().AddSweepTicket(goods.count);
}

// --- Trinkets

// Only from a kind of which there are plenty.
void SimulatedPlayer::ExchangeCores(CoreType wanted, int count) {
  for (const CoreType source : kCores)
    while (Player().GetBossCoreCount(wanted) < count && Player().GetBossCoreCount(source) > 2 * count)
      if (!TrinketSystem::Exchange(source, wanted)) break;
}

// One trinket of each core. The best is upgraded whenever it can be, the others with what is spare.
void SimulatedPlayer::ForgeTrinkets() {
  if (Cleared() < 1) return;
  for (const CoreType core : kCores) {
    if (std::ranges::count(OwnedTrinkets(Player()), core, &TrinketConfig::coreType) > 0) continue;
    std::vector<const TrinketConfig*> offered;
    for (const TrinketConfig* trinket : ConfigManager::GetAllTrinketConfigs())
      if (trinket->coreType == core && TrinketSystem::GetCraftError(trinket).empty()) offered.push_back(trinket);
    if (!offered.empty() && TrinketSystem::Craft(offered[random.Below(offered.size())])) NoteFirst("trinket");
  }
  if (!diary.firsts.contains("human ten")) return;

  const std::vector<const TrinketConfig*> owned = OwnedTrinkets(Player());
  for (size_t i = 0; i < std::min(owned.size(), kTrinketsWanted); ++i) {
    const int next = Player().GetTrinketRank(owned[i]->trinketId) + 1;
    const bool isSpare = TrinketSystem::GetUpgradeCrystalCost(next) <= SpareCrystal() &&
                         TrinketSystem::GetUpgradeGoldCost(next) <= SpareGold();
    if (i == 0) ExchangeCores(owned[i]->coreType, TrinketSystem::kCoreCost);
    if (i == 0 || isSpare) TrinketSystem::Upgrade(owned[i]);
  }
}

// A defensive trinket goes to the sturdiest, then an offensive one to the hardest hitter, then the rest.
void SimulatedPlayer::WearTrinkets() {
  std::vector<ExploreData::Member> bare = Explore().GetFrontMembers();
  const std::vector<const TrinketConfig*> owned = OwnedTrinkets(Player());
  for (const CoreType core : {CoreType::HardShell, CoreType::CrimsonEye, CoreType::LightFeather}) {
    const auto trinket = std::ranges::find(owned, core, &TrinketConfig::coreType);
    if (trinket == owned.end() || bare.empty()) continue;
    const auto wearer = std::ranges::max_element(bare, {}, [&](const ExploreData::Member& member) {
      const CharacterAttributes& has = member->attributes;
      return core == CoreType::HardShell ? has.MaxHp() : std::max(has.PhysicalAttack(), has.MagicAttack());
    });
    Player().EquipTrinket((*trinket)->trinketId, (*wearer)->UID());
    bare.erase(wearer);
  }
}

// --- The church

// It keeps enough for two more defeats, the next outing and the next trinket rank.
void SimulatedPlayer::Donate() {
  const int kept = 2000 + 900 * Player().PlayerLevel();
  bool leveledUp = true;
  while (leveledUp && BlessingSystem::TryDonate(SpareGold() - kept, leveledUp)) continue;
  if (Player().DevotionLevel() == kMaxDevotion) NoteFirst("devotion");
}

// Both attacks, speed, and the elements of the front row.
void SimulatedPlayer::Bless() {
  std::vector types{BlessingType::Warrior, BlessingType::Sage, BlessingType::Speed};
  for (const auto& member : Explore().GetFrontMembers())
    for (int i = 0; i < EnumCount<BlessingType>(); ++i) {
      ElementType element;
      if (BlessingSystem::TryGetElement(BlessingType(i), element) && element == member->GetElement())
        types.push_back(BlessingType(i));
    }
  for (const BlessingType type : types) {
    const bool isFresh = Player().GetBlessingBattles(type) == kBlessingBattles;
    if (!isFresh && TombSystem::GetFallen().empty()) BlessingSystem::TryActivateBlessing(type);
  }
}

// --- The slot machine: the free spin, and a few more with spare gold

void SimulatedPlayer::PlaySlot() {
  constexpr int kPaidSpinsADay = 10;
  if (!Lucky666System::IsUnlocked()) return;
  const int today = NetworkTimeService::TryGetSessionDayStamp().value();
  for (int i = 0; i <= kPaidSpinsADay && Lucky666System::GetCost(0, today) <= SpareGold(); ++i)
    diary.spins += Lucky666System::Spin(0, today).has_value();
}

}  // namespace sixfold
