// Walking a level, with what PnlExplore does at each step.
#include <algorithm>

#include "challenges/ArenaSystem.h"
#include "collection/TombSystem.h"
#include "data/CharacterData.h"
#include "data/LevelUtil.h"
#include "data/saves/GameSave.h"
#include "explore/ItemUsage.h"
#include "explore/SweepSystem.h"
#include "explore/screens/ExploreMapCardLayout.h"
#include "player/SimulatedPlayer.h"

namespace sixfold {
namespace {

// Plays levels tile by tile. Walk packs the bag, loads the level and then repeats a look ahead, a
// choice of step and either a fight or the tile's effect, until a boss has been fought or a pack
// has won three times. Its counts come back as Tries. Rehearse uses the same Walk but restores
// player, exploration and diary afterwards, while Repeat and Sweep replay cleared levels for what
// they earn.
constexpr int kCatchesARun = 3;
constexpr int kTriesAtAPack = 3;  // a lost fight against a pack costs nothing
constexpr int kSweepsADay = 4;
constexpr float kDrinksBelow = 0.4f, kDrinksBeforeBossBelow = 0.7f;  // of a member's HP
constexpr ExploreMapCardLayout::Vision kVision, kVisionInTheDark{3, 1};

// The casts keep the fraction: 30 of 40 HP gives 0.75, where integers would give 0.
float HealthOf(const CharacterData& member) { return float(member.attributes.Hp()) / float(member.attributes.MaxHp()); }

// The mean of the members' shares, not of their points: one at full health and one at half give
// 0.75. An empty front gives 0 without a division.
float FrontHealth(const ExploreData& explore) {
  float health = 0;
  const auto front = explore.GetFrontMembers();
  for (const auto& member : front) health += HealthOf(*member) / float(front.size());
  return health;
}

bool HasLord(const std::string& levelId) {
  return std::ranges::any_of(ArenaSystem::GetLordEntries(), [&](const LordChallengeEntry& lord) {
    return lord.unlockClearedLevel == LevelUtil::TryGetLevelNumber(levelId);
  });
}

void LookAhead(ExploreData& explore) {
  if (explore.IsVisionLimited()) ItemUsage::Use("Torch", nullptr);
  // Asked again after the torch, because that may have lifted the limit. In the dark only 3
  // columns and 1 row are marked.
  const auto [columns, rows] = explore.IsVisionLimited() ? kVisionInTheDark : kVision;
  explore.MarkExploredFront(columns, rows);
}

void SettleChestOrSpring(ExploreData& explore, ExploreTileType type) {
  std::string message;
  bool overflowed = false;
  const bool settled = type == ExploreTileType::Reward ? explore.TryClaimPendingReward(message, overflowed)
                                                       : explore.TryApplyPendingEffect(message);
  // The step does not stay pending either way: a chest or spring that cannot be settled is
  // cancelled.
  settled ? explore.CommitPendingStep() : explore.CancelPendingStep();
}

}  // namespace

Tries SimulatedPlayer::Walk(const std::string& levelId) {
  ExploreData& explore = Explore();
  // Packing comes first, as the scroll and the torches used below are taken along here.
  PackItems(LevelUtil::IsNightId(levelId));
  if (defeats > 0) Bless();
  explore.InitMembers();
  explore.LoadLevel(levelId);
  // Fight draws on this budget. It goes back to 0 after the walk, so that battles in arenas or for
  // bounties catch nobody.
  catchesLeft = kCatchesARun;
  const size_t owned = Player().servants.size();
  if (Player().GetLevelStarCount(levelId) == 0) ItemUsage::Use("RevealScroll", nullptr);

  Tries tries{.count = 1};
  // Only a fight can end the run; with an empty front it does not begin, though it still counts as
  // a try.
  for (bool goesOn = !explore.GetFrontMembers().empty(); goesOn;) {
    LookAhead(explore);
    const int step = ChooseStep();
    const GridPos from = explore.GetPlayerPos();
    // A copy, so its type is still that of the chosen tile after TryStep has changed the map.
    const ExploreTileData tile = *explore.GetTileData(from.x + step, from.y + 1);
    ExploreStepResult result;
    // The enemies on the tile decide whether there is a fight, not its type.
    if (!tile.enemies.empty())
      goesOn = FightOnTile(step, tries);
    else if (explore.TryStep(step, result) && result.ShouldTrigger)
      SettleChestOrSpring(explore, tile.type);
  }
  explore.ResetMembers();
  catchesLeft = 0;
  // Catches are counted by how much the roster has grown since the start of the walk.
  diary.catches += int(Player().servants.size() - owned);
  return tries;
}

// Looks one step ahead: to a spring when hurt, to a chest, around the enemies when badly hurt, else wherever it goes.
int SimulatedPlayer::ChooseStep() {
  const float health = FrontHealth(Explore());
  const GridPos from = Explore().GetPlayerPos();
  // At 0.7 health a spring scores 2, a chest 1 and a pack 0; at 0.5 the pack falls to -1, behind
  // an ordinary tile. Springs that only fill SP score 0, as does any spring from 0.8 upwards.
  // Tiles that are missing, empty or blocked get -2.
  const auto appeal = [&](int step) {
    const ExploreTileData* tile = Explore().GetTileData(from.x + step, from.y + 1);
    if (!tile || tile->type == ExploreTileType::Empty || tile->type == ExploreTileType::Obstacle) return -2;
    if (tile->type == ExploreTileType::Effect && tile->effectType != ExploreEffectType::FullPartySp && health < 0.8f)
      return 2;
    if (tile->type == ExploreTileType::Reward) return 1;
    return tile->type == ExploreTileType::Enemy && health < 0.6f ? -1 : 0;
  };
  std::array steps{-1, 0, 1};
  // max returns the first of equal steps, so the shuffle is what breaks ties at random.
  random.Shuffle(steps);
  return std::ranges::max(steps, {}, appeal);
}

// Returns whether the run goes on.
bool SimulatedPlayer::FightOnTile(int step, Tries& tries) {
  ExploreData& explore = Explore();
  const GridPos from = explore.GetPlayerPos();
  const bool isBoss = explore.GetTileData(from.x + step, from.y + 1)->type == ExploreTileType::Boss;
  ExploreStepResult result;
  if (isBoss) {
    UsePotions(true);
    // Noted before the fight, so that levels and ranks are those the party came with.
    NotePartyAtBoss();
    explore.TryStep(step, result);
    const FightOutcome outcome = Fight();
    ++tries.bosses, tries.bossRounds += outcome.rounds, tries.cleared = outcome.win;
    tries.bossHealthLost += outcome.healthLost, tries.fallen += outcome.fallen;
    // A boss is fought once per walk: a win clears the level, and a defeat is left to the next
    // walk.
    return false;
  }
  for (int i = 0; i < kTriesAtAPack; ++i) {
    // The first try drinks only below 0.4 of a member's HP, a repeated one already below 0.7, so a
    // member at half health drinks only after a loss.
    UsePotions(i > 0);
    // Stepping onto the same tile again is what sets up the next try.
    explore.TryStep(step, result);
    const FightOutcome outcome = Fight();
    ++tries.packs, tries.packRounds += outcome.rounds, tries.fallen += outcome.fallen;
    if (outcome.win) return true;
    ++tries.packsLost;
  }
  return false;
}

void SimulatedPlayer::NotePartyAtBoss() {
  // Only the first level not yet cleared is of interest, not the repeated ones.
  if (Explore().CurrentLevelId() != ToText(Cleared() + 1)) return;
  Diary::Level& notes = diary.levels[size_t(Cleared() + 1)];
  // The text doubles as the mark that this level is noted, so only the first party to reach its
  // boss is kept. Rehearsals leave no such mark, because Rehearse restores the diary.
  if (!notes.party.empty()) return;
  for (const auto& member : Explore().GetFrontMembers()) {
    const Servant& servant = *member->BoundServant();
    notes.memberLevels.push_back(servant.level);
    notes.memberRanks.push_back(servant.rank);
    notes.party += Format("{0}+{1} L{2} ", servant.characterId, servant.rank, servant.level);
  }
}

// --- Items

// Fills up the backpack from the warehouse, and from the shop while the gold lasts.
void SimulatedPlayer::PackItems(bool forNight) {
  const std::pair<const char*, int> wanted[] = {
      {"HpPotionM", 3}, {"CurePotion", 1}, {"Torch", forNight ? 2 : 0}, {"RevealScroll", 1}};
  PlayerData& player = Player();
  for (const auto& [itemId, count] : wanted)
    for (int packed = player.GetBackpackCount(itemId); packed < count; ++packed) {
      const ItemCounts one{{itemId, 1}};
      if (player.GetWarehouseCount(itemId) == 0 && PlayerData::GetBuyCost(one) <= SpareGold()) player.BuyItems(one);
      player.MoveWarehouseToBackpack(itemId, 1);
    }
}

void SimulatedPlayer::UsePotions(bool beforeBoss) {
  for (const auto& member : Explore().GetFrontMembers()) {
    if (member->IsDead()) ItemUsage::Use("CurePotion", member);
    // Health is measured again before each size, so a small potion that lifts the member over the
    // limit saves the bigger ones.
    for (const char* potion : {"HpPotionS", "HpPotionM", "HpPotionL"})
      if (HealthOf(*member) < (beforeBoss ? kDrinksBeforeBossBelow : kDrinksBelow)) ItemUsage::Use(potion, member);
  }
}

// --- Other runs

Tries SimulatedPlayer::Rehearse(const std::string& levelId) {
  Tries tries;
  // The result then has a count of 0, unlike that of a walk.
  if (options.rehearsals == 0) return tries;
  const Diary notes = diary;
  // Taken once and loaded after every walk, so each rehearsal starts from the same state. The
  // random generator is not put back, so the steps can differ.
  const PlayerSave player = Player().ToSnapshot();
  const ExploreSave explore = Explore().ToSnapshot();
  for (int i = 0; i < options.rehearsals; ++i) {
    tries += Walk(levelId);
    BattleScene::ResetRally();
    Player().LoadSnapshot(player);
    Explore().LoadSnapshot(explore);
  }
  // Removes all that the walks wrote, such as battles, catches and notes on the party.
  diary = notes;
  return tries;
}

// A sweep if it has a ticket, else a level that is safe for the party as it is now: a defeat costs more than it earns.
void SimulatedPlayer::Repeat() {
  // A ticket is bought only when none is left and somebody has fallen, when a walk would be
  // riskier.
  if (Player().sweepTicket == 0 && !TombSystem::GetFallen().empty()) BuySweepTicket();
  if (!SweepOnce()) {
    int level = Cleared();
    // The weakest in front sets the limit, however far the player has come.
    for (const auto& member : Explore().GetFrontMembers()) level = std::min(level, member->Level());
    // A limit of 20 gives level 18, or 14 while somebody is fallen. The division rounds down: 15
    // gives 13.
    level = std::max(0, level * (TombSystem::GetFallen().empty() ? 90 : 70) / 100);
    // If clearing that level is what unlocks a lord, the bool takes off 1 and the level below is
    // walked instead.
    Walk(ToText(level - HasLord(ToText(level))));
  }
  VisitTown();
}

bool SimulatedPlayer::SweepOnce() {
  // Looks downwards for the highest level with three stars: if 3 is cleared with two stars and 2
  // with three, it sweeps 2.
  int level = Cleared();
  while (level > 0 && Player().GetLevelStarCount(ToText(level)) < 3) --level;
  // On a refusal Repeat walks a level instead, while Sweep just goes on.
  if (!SweepSystem::Sweep(ToText(level))) return false;
  // The bool adds 1 until the diary has its first "devotion" and 0 from then on, which freezes the
  // count.
  diary.sweepsUntilDevotion += !diary.firsts.contains("devotion");
  return true;
}

// A few at the end of each day. The other tickets wait for bad times.
void SimulatedPlayer::Sweep() {
  for (int i = 0; i < kSweepsADay; ++i) SweepOnce();
}

}  // namespace sixfold
