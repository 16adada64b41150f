/*
 * Plays levels without a user: it develops the party, walks a level row by row and settles what
 * happens on each tile. Walk moves the party and hands each tile it enters to a callback; Try uses
 * it to fight, Earn to collect experience and gems without fighting. Party, gems and map live in
 * the global data behind Explore() and Player(), which the constructor sets up anew, so two
 * players cannot be used side by side. PrepareFor acts on exact level numbers, so levels have to
 * be prepared in sequence, with Complete supplying the gems and experience that later preparations
 * build on.
 */
#include "explore/SimulatedPlayer.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/BattleSettings.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "engine/platform/Random.h"
#include "roster/RankSystem.h"
#include "soulgem/SoulGemDevourSystem.h"
#include "soulgem/SoulGemSystem.h"

using namespace sixfold;

namespace {

constexpr int kRoundCap = 40;
constexpr int kPotions = 3;
constexpr float kPotionHeals = 0.6f, kDrinksBelow = 0.4f;

ExploreData& Explore() { return DataManager::GetExploreData(); }
PlayerData& Player() { return DataManager::GetPlayerData(); }

float HealthOf(const CharacterData& member) { return float(member.attributes.Hp()) / float(member.attributes.MaxHp()); }

// The mean of the front members' health shares: one at full and one at half health give 0.75. An
// empty front row gives 0, which counts as badly hurt.
float FrontHealth() {
  float health = 0;
  const auto front = Explore().GetFrontMembers();
  for (const auto& member : front) health += HealthOf(*member) / float(front.size());
  return health;
}

// Looks one step ahead: to a spring when hurt, around the enemies when badly hurt, else wherever it goes.
int ChooseColumn(const ExploreMapData& map, GridPos from, float health) {
  // Candidates are the up to three tiles ahead in the next row. GetTileData gives null for a place
  // without a tile, which is skipped like an obstacle.
  std::vector<int> open;
  for (int x = from.x - 1; x <= from.x + 1; ++x) {
    const ExploreTileData* tile = map.GetTileData(x, from.y + 1);
    if (!tile || tile->type == ExploreTileType::Empty || tile->type == ExploreTileType::Obstacle) continue;
    // A spring that restores only SP does not count as healing. It stays an ordinary candidate.
    const bool heals = tile->type == ExploreTileType::Effect && tile->effectType != ExploreEffectType::FullPartySp;
    if (heals && health < 0.8f) return x;
    open.push_back(x);
  }
  // At least one tile ahead must be passable, or there is nothing to index.
  const int pick = open[size_t(Random::Range(0, int(open.size())))];
  // The random pick stands unless it hits an Enemy tile at health below 0.6. Then the leftmost
  // other tile is taken, and if all are enemies the pick remains. Boss tiles are not avoided.
  if (health < 0.6f && map.GetTile(pick, from.y + 1) == ExploreTileType::Enemy)
    for (const int x : open)
      if (map.GetTile(x, from.y + 1) != ExploreTileType::Enemy) return x;
  return pick;
}

// Walks the level with a rested party, for as long as `visit` returns true.
template <class Visit>
void Walk(const std::string& levelId, Visit visit) {
  // The level has to be loaded first, because the map and the starting position read below come
  // from it.
  Explore().LoadLevel(levelId);
  Explore().InitMembers();
  const ExploreMapData& map = Explore().GetMap();
  // The starting tile is not visited, the last row is. With startY 0 and height 10 the callback
  // runs up to 9 times.
  for (GridPos at{map.startX, map.startY}; at.y < map.height - 1;) {
    at = {ChooseColumn(map, at, FrontHealth()), at.y + 1};
    if (!visit(*map.GetTileData(at.x, at.y))) return;
  }
}

// Each test excludes the one spring that lacks that half, so an effect that is neither of the two
// restores both health and SP.
void Rest(ExploreEffectType spring) {
  if (spring != ExploreEffectType::FullPartySp) Explore().FillPartyHp();
  if (spring != ExploreEffectType::FullPartyHp) Explore().FillPartySp();
}

// The count belongs to the caller and is shared by the front row, so members earlier in the order
// drink first.
void DrinkPotions(int& potions) {
  for (const auto& member : Explore().GetFrontMembers()) {
    if (potions == 0 || HealthOf(*member) >= kDrinksBelow) continue;
    --potions;
    CharacterAttributes& attributes = member->attributes;
    // Needs no upper limit: whoever drinks has less than 40% and gains at most 60%. With 300 of
    // 1000 the result is 900.
    attributes.SetHp(attributes.Hp() + int(kPotionHeals * float(attributes.MaxHp())));
    member->CalcBattleAttributes();
  }
}

// The newcomer takes the slot; whoever stood there hands over the gems and goes to the back row, if there is room.
void Recruit(int slot, const char* characterId) {
  // A copy, because the slot is overwritten before the former holder is dealt with. If the same
  // character already stands there, nothing is added.
  const auto before = Explore().GetSlots()[size_t(slot)];
  if (before && before->CharacterId() == characterId) return;
  Explore().AssignSlot(slot, Player().AddServant(characterId, Player().PlayerLevel())->uid);
  if (!before) return;
  for (const SoulGemPtr& gem : Player().GetEquippedSoulGems(before->uid)) SoulGemSystem::Unequip(gem.get());
  // The search comes after the newcomer has taken the slot. Without a free one, the former holder
  // stays a servant but leaves this formation.
  if (const int free = Explore().FindEmptySlot(); free >= 0) Explore().AssignSlot(free, before->uid);
}

// Chaos beings need copies of themselves, and lag by one. A monster's rank stands for the aptitude that fusion gave it.
void RankUp(Servant& servant, int level) {
  // The comparison counts as 1 for Chaos, and the maximum keeps a low level from giving a negative
  // rank.
  const int rank = std::max(0, RankSystem::GetRankForLevel(level) - (servant.race == Race::Chaos));
  servant.SetRank(rank);
  if (servant.race != Race::Monster) return;
  // Starts from the configured aptitude, not the current one, so repeated calls do not compound.
  // An aptitude of 80 at 150 percent becomes 120.
  const CharacterAttributesConfig& born = *ConfigManager::GetCharacterConfig(servant.characterId).Aptitude();
  for (const AttributeKey key : kPrimaryKeys)
    servant.SetAptitude(key, born.Get(key) * RankSystem::GetMonsterRankThresholdPercent(rank) / 100);
}

bool Suits(SoulGemAffixType affix, const Servant& servant) {
  // On a tie the servant counts as a fighter, so gems with Intelligence as main affix are refused.
  const bool casts = servant.GetAptitude(AttributeKey::Intelligence) > servant.GetAptitude(AttributeKey::Strength);
  return affix != (casts ? SoulGemAffixType::Strength : SoulGemAffixType::Intelligence);
}

// A worn gem makes way for one with more stars only when it has stopped growing.
void WearGems(const Servant& servant) {
  SoulGemList gems = Player().GetAllSoulGems();
  // Most stars first, so an empty slot gets the best fitting gem at once. The sort works on a copy
  // and keeps the order among equals.
  std::ranges::stable_sort(gems, std::greater(), &SoulGem::StarCap);
  for (const SoulGemPtr& gem : gems) {
    // Gems worn by anyone are passed over, so members served earlier keep theirs.
    if (gem->IsEquipped() || !Suits(gem->MainAffix, servant)) continue;
    const SoulGemPtr worn = Player().GetSoulGemInSlot(servant.uid, gem->Slot);
    if (!worn || (gem->StarCap > worn->StarCap && SoulGemSystem::IsAtLevelCap(*worn)))
      SoulGemSystem::Equip(gem.get(), servant.uid);
  }
}

void DevourGems(Servant& monster) {
  // Iterates over a copy, so the loop does not depend on what devouring does to the player's own
  // list.
  for (const SoulGemPtr& gem : SoulGemList(Player().GetAllSoulGems())) {
    const std::optional<DevouredGem> held = monster.GetDevoured(gem->Slot);
    if (held && held->Star >= gem->StarCap) continue;
    // A roll may yield nothing. Otherwise the first choice is taken if it suits the monster, else
    // the second without a further check.
    if (const auto roll = SoulGemDevourSystem::RollDevour(&monster, gem.get()))
      SoulGemDevourSystem::CommitDevour(&monster, *roll, Suits(roll->Choices[0].Type, monster) ? 0 : 1);
  }
}

void FeedSpareGems() {
  SoulGemList worn, spare;
  for (const SoulGemPtr& gem : Player().GetAllSoulGems()) (gem->IsEquipped() ? worn : spare).push_back(gem);
  for (const SoulGemPtr& fodder : spare) {
    // Checked again before each piece of fodder, since the last feeding may have brought a gem to
    // its cap. The lowest gem is fed, so they grow evenly; once all are capped, the remaining
    // spares are kept.
    std::erase_if(worn, [](const SoulGemPtr& gem) { return SoulGemSystem::IsAtLevelCap(*gem); });
    if (worn.empty()) return;
    SoulGemSystem::Feed(std::ranges::min(worn, {}, &SoulGem::Level).get(), fodder.get());
  }
}

}  // namespace

SimulatedPlayer::SimulatedPlayer(Favourites favourites) : favourites_(favourites) { DataManager::InitData(); }

// Slot 2 is filled at level 1 and again at 14, which sends the first holder to the back row if
// there is room. Feeding comes last, so that gems the front row can wear are not used as fodder.
void SimulatedPlayer::PrepareFor(int level) {
  if (level == 1) Recruit(2, "Fairy");
  if (level == 2) Recruit(3, "Mouse");
  if (level == 7) Recruit(1, favourites_.human);
  if (level == 10) Recruit(0, favourites_.chaos);
  if (level == 14) Recruit(2, favourites_.monster);
  for (const auto& member : Explore().GetFrontMembers()) {
    Servant& servant = *member->BoundServant();
    RankUp(servant, level);
    servant.race == Race::Monster ? DevourGems(servant) : WearGems(servant);
  }
  FeedSpareGems();
}

SimulatedPlayer::Attempt SimulatedPlayer::Try(const std::string& levelId) {
  Attempt attempt;
  int potions = kPotions;
  // Returning false ends the walk, so a lost fight leaves the later tiles unvisited and cleared
  // false. A lost pack still counts in packs and packRounds. Potions last for the whole attempt
  // and are drunk only before a fight.
  Walk(levelId, [&](const ExploreTileData& tile) {
    if (tile.type == ExploreTileType::Effect) Rest(tile.effectType);
    if (tile.enemies.empty()) return true;
    DrinkPotions(potions);
    const TestBattle::Outcome outcome = Fight(tile.enemies);
    if (tile.type == ExploreTileType::Boss)
      attempt.reachedBoss = true, attempt.cleared = outcome.win, attempt.bossRounds = outcome.rounds;
    else
      ++attempt.packs, attempt.packRounds += outcome.rounds;
    return outcome.win;
  });
  return attempt;
}

TestBattle::Outcome SimulatedPlayer::Fight(const std::vector<EnemySpawn>& spawns) {
  TestBattle::Team enemies;
  for (const EnemySpawn& spawn : spawns)
    enemies.push_back(
        CharacterData::Create(spawn.enemyId, spawn.level, Format("Enemy{0}", enemies.size()), spawn.rank));
  // Has to live through the call below: the callback writes to the local outcome, which is checked
  // right after the battle is started.
  const SynchronousBattle atOnce;
  TestBattle::Outcome outcome;
  BattleSettings::SetAutoBattle(true);  // loading a level switches it off
  battle_.Scene().StartTestBattle(
      Explore().GetFrontMembers(), enemies, [&](bool win, int rounds, bool capped) { outcome = {win, rounds, capped}; },
      kRoundCap, BattleScene::TestSetUp::OnMap);
  EXPECT_GT(outcome.rounds, 0) << "a fight against " << spawns[0].enemyId << " did not come to its end";
  battle_.Scene().EndTestBattle();
  // Covers the back row as well, although only the front members fought.
  for (const auto& member : Explore().GetMembers()) {
    member->SyncBattleState();
    member->CalcBattleAttributes();
  }
  return outcome;
}

// Level 0 is earned by day only. For level 3 the day comes first, then the level is marked as
// cleared, then its night version is walked.
void SimulatedPlayer::Complete(int level) {
  Earn(ToText(level));
  Player().MarkLevelCleared(ToText(level));
  if (level > 0) Earn(LevelUtil::NightIdOf(ToText(level)));
}

void SimulatedPlayer::Earn(const std::string& levelId) {
  Walk(levelId, [&](const ExploreTileData& tile) {
    // Experience is settled tile by tile, so members may level up on the way. The path is chosen
    // at random again and need not match the one of an attempt.
    std::vector<EnemyExpDrop> drops;
    for (const EnemySpawn& spawn : tile.enemies) {
      const CharacterConfig& enemy = ConfigManager::GetCharacterConfig(spawn.enemyId);
      drops.push_back({spawn.enemyId, spawn.level, enemy.dropExp});
      if (const SoulGemPtr gem = SoulGemSystem::RollBattleDrop(spawn.level, enemy.element, enemy.isBoss,
                                                               LevelUtil::IsNightId(levelId), levelId == "0"))
        Player().AddSoulGem(gem);
    }
    ExpSystem::SettleBattleExp(Explore().GetMembers(), drops);
    return true;
  });
}

// Needs at least one front member, as the minimum of an empty range is undefined.
int SimulatedPlayer::LowestFrontLevel() {
  return std::ranges::min(Explore().GetFrontMembers(), {}, &CharacterData::level)->level;
}
