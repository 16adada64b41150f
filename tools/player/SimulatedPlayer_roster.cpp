// Who is in the party, and how they grow between battles.
#include <algorithm>
#include <cmath>

#include "challenges/AdventureRankSystem.h"
#include "challenges/ArenaSystem.h"
#include "collection/TombSystem.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "player/SimulatedPlayer.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

constexpr Race kRaces[] = {Race::Human, Race::Chaos, Race::Monster};
constexpr size_t kTeamSize = ExploreData::FrontCount;
constexpr int kLevelsBehindToTrain = 3;  // who lags more sits in the rear row
constexpr int kWorthwhileGap = 6;        // points of aptitude that a donor has over the monster
constexpr int kMostLordFightsForCopies = 8;

// The points by which a fresh monster of that species is better than this one.
int GapTo(const Servant& monster, const std::string& characterId) {
  int gap = 0;
  for (const AttributeKey key : kPrimaryKeys)
    gap += std::max(0, FusionSystem::GetConfigAptitude(characterId, key) - monster.GetAptitude(key));
  return gap;
}

}  // namespace

// --- Choosing

// What it has invested in somebody keeps it from changing its mind at every pull.
float SimulatedPlayer::Worth(const Servant& servant) {
  auto [taste, isNew] = tastes.try_emplace(servant.characterId);
  if (isNew) taste->second = random.Range(0.85f, 1.15f);
  const auto of = [&](AttributeKey key) { return RankSystem::GetEffectiveAptitude(&servant, key, false); };
  int aptitude = std::max(of(AttributeKey::Strength), of(AttributeKey::Intelligence));  // its attack counts twice
  for (const AttributeKey key : kPrimaryKeys) aptitude += of(key);
  return float(aptitude) * taste->second;
}

// Each defeat at this level counts against those who stood in front, so that it does not try the same team for ever.
float SimulatedPlayer::WorthAgainst(const Servant& servant, const Foe& foe) {
  constexpr float kPerDefeat = 0.93f, kWithoutGems = 0.75f;
  const float matchup = std::pow(Matchup(servant.characterId, foe), std::clamp(defeats, 1, 2));
  const float record = std::pow(kPerDefeat, std::ranges::count(beaten, servant.uid));
  return Worth(servant) * float(servant.level + 10) * matchup * record *
         (servant.race == Race::Monster ? kWithoutGems : 1);
}

SimulatedPlayer::Servants SimulatedPlayer::Best(Race race, size_t count) {
  std::vector<std::pair<float, ServantPtr>> candidates;
  for (const ServantPtr& servant : Player().servants)
    if (servant->race == race && !servant->dead) candidates.emplace_back(Worth(*servant), servant);
  std::ranges::stable_sort(candidates, std::greater(), &std::pair<float, ServantPtr>::first);
  Servants best;
  for (const auto& [worth, servant] : candidates)
    if (best.size() < count && std::ranges::count(best, servant->characterId, &Servant::characterId) == 0)
      best.push_back(servant);
  return best;
}

SimulatedPlayer::Servants SimulatedPlayer::Favourites() {
  Servants favourites;
  for (const Race race : kRaces) std::ranges::copy(Best(race, 1), std::back_inserter(favourites));
  return favourites;
}

SimulatedPlayer::Servants SimulatedPlayer::Regulars() {
  Servants regulars;
  for (const Race race : kRaces) std::ranges::copy(Best(race, kTeamSize), std::back_inserter(regulars));
  return regulars;
}

SimulatedPlayer::Servants SimulatedPlayer::RegularsAgainst(const Foe& foe) {
  Servants regulars = Regulars();
  std::ranges::stable_sort(regulars, std::greater(),
                           [&](const ServantPtr& servant) { return WorthAgainst(*servant, foe); });
  return regulars;
}

// After repeated defeats it thinks less of one favourite after the other, and may try somebody else in their place.
void SimulatedPlayer::DoubtSomebody() {
  const Servants favourite = Best(kRaces[size_t(defeats + 1) % std::size(kRaces)], 1);
  if (!favourite.empty()) tastes[favourite[0]->characterId] *= 0.8f;
}

// In front the best of each race who is not far behind in level; behind them those who need the experience most.
void SimulatedPlayer::FormParty() {
  ReturnGems();
  Servants others = Regulars(), party;
  if (others.empty()) return;
  const int topLevel = std::ranges::max(others, {}, &Servant::level)->level;
  const auto take = [&](Servants::iterator chosen) {
    if (chosen == others.end()) return;
    party.push_back(*chosen);
    others.erase(chosen);
  };
  for (const Race race : kRaces)
    take(std::ranges::find_if(others, [&](const ServantPtr& servant) {
      return servant->race == race && servant->level >= topLevel - kLevelsBehindToTrain;
    }));
  while (party.size() < kTeamSize && !others.empty()) take(std::ranges::max_element(others, {}, &Servant::level));
  for (const ServantPtr& favourite : Favourites()) take(std::ranges::find(others, favourite));
  while (party.size() < ExploreData::PartySize && !others.empty())
    take(std::ranges::min_element(others, {}, &Servant::level));
  Explore().EnsureExploreFormation();
  FormTeam(party);
}

// Whoever stands in front makes way for one of the same race who is clearly better against the foe; after a second
// defeat the gems' two wearers do so for one of any race.
void SimulatedPlayer::FormPartyAgainst(const Foe& foe) {
  constexpr float kClearly = 1.15f;
  const bool isOpen = defeats >= 2;
  for (const auto& member : Explore().GetFrontMembers()) {
    const Servant& usual = *member->BoundServant();
    const Servants regulars = RegularsAgainst(foe);
    const auto found = std::ranges::find_if(regulars, [&](const ServantPtr& other) {
      const int slot = Explore().SlotIndexOf(other->uid);
      return (slot < 0 || slot >= ExploreData::FrontCount) &&
             (other->race == usual.race || (isOpen && usual.race != Race::Monster));
    });
    if (found == regulars.end() || WorthAgainst(**found, foe) < kClearly * WorthAgainst(usual, foe)) continue;
    const ServantPtr& best = *found;
    const int slot = Explore().SlotIndexOf(usual.uid), own = Explore().SlotIndexOf(best->uid);
    own >= 0 ? Explore().SwapSlots(slot, own) : Explore().AssignSlot(slot, best->uid);
  }
  // Who stands there gains a rank for every two defeats: a human first, because crystals are easier to come by than
  // shadows and donors.
  for (const auto& member : Explore().GetFrontMembers()) {
    Servant& servant = *member->BoundServant();
    RankUp(servant, WantedRank() + (servant.race == Race::Human ? defeats : defeats - 1) / 2);
  }
  WearTrinkets();
  LendGems();
}

void SimulatedPlayer::FormTeam(const Servants& members) {
  for (size_t slot = 0; slot < ExploreData::PartySize; ++slot)
    Explore().AssignSlot(int(slot), slot < members.size() ? members[slot]->uid : "");
  WearTrinkets();
}

void SimulatedPlayer::Revive() {
  Servants fallen = TombSystem::GetFallen();
  std::ranges::stable_sort(fallen, std::greater(), &Servant::rank);
  for (const ServantPtr& servant : fallen) diary.revivals += TombSystem::TryRevive(*servant);
}

// --- Ranks

// That of the next level's enemies.
int SimulatedPlayer::WantedRank() const { return RankSystem::GetRankForLevel(Cleared() + 1) + options.ranksAhead; }

void SimulatedPlayer::DevelopRoster() {
  const Servants favourites = Favourites();
  for (const ServantPtr& servant : favourites) {
    if (servant->race == Race::Chaos)
      while (RankSystem::UseChaosEssence(servant.get()).Success) continue;
    RankUp(*servant, WantedRank());
  }
  // The arena teams get what is left.
  for (const ServantPtr& servant : Regulars()) {
    const int cost = servant->race == Race::Human ? RankSystem::GetHumanRankUpCost(servant.get()) : 0;
    if (cost <= SpareCrystal() && Player().GetServantByUID(servant->uid))
      RankUp(*servant, std::min(WantedRank(), servant->rank + 1));
  }
}

void SimulatedPlayer::RankUp(Servant& servant, int rank) {
  if (servant.race == Race::Monster) return DevelopMonster(servant, rank);
  while (servant.rank < rank && RankSystem::RankUp(&servant).Success) continue;
}

// Fuses the best donors first, then purifies with copies; a lord is fought again for more of them.
void SimulatedPlayer::DevelopMonster(Servant& monster, int rank) {
  const Servants regulars = Best(Race::Monster, kTeamSize);
  int lordFights = 0;
  while (monster.rank < rank) {
    if (RankSystem::GetMonsterEligibleRank(&monster) > monster.rank) {
      const RankSystem::PromoteMaterial material = RankSystem::GetMonsterPromoteMaterial(&monster);
      if (!material.IsDemonBlood) ExchangeCores(material.Core, material.Count);
      if (!RankSystem::PromoteMonster(&monster).Success) return;
      continue;
    }
    ServantPtr donor, copy;
    for (const ServantPtr& spare : Player().servants) {
      if (spare->race != Race::Monster || spare->dead || spare->rank > 0 || spare.get() == &monster) continue;
      if (std::ranges::count(regulars, spare) > 0) continue;
      if (spare->characterId == monster.characterId)
        copy = spare;
      else if (GapTo(monster, spare->characterId) > (donor ? GapTo(monster, donor->characterId) : 0))
        donor = spare;
    }
    if (donor || copy) {
      const FusionResult result =
          donor ? FusionSystem::Fuse(&monster, donor.get()) : FusionSystem::Purify(&monster, copy.get());
      if (!result.Success) return;
      ++diary.fusions;
    } else if (++lordFights > kMostLordFightsForCopies || !FightLord(monster.characterId)) {
      return;
    }
  }
}

// A species that is new, or material for a regular.
bool SimulatedPlayer::IsWorthCatching(const std::string& characterId) {
  if (ConfigManager::GetCharacterConfig(characterId).race != Race::Monster) return false;
  if (!Player().IsCodexUnlocked(characterId)) return true;
  if (Player().CountServantsByCharacter(characterId) >= 4) return false;
  return std::ranges::any_of(Best(Race::Monster, kTeamSize), [&](const ServantPtr& monster) {
    return monster->characterId == characterId || GapTo(*monster, characterId) >= kWorthwhileGap;
  });
}

}  // namespace sixfold
