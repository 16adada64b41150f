/*
 * Fills the player's data with as much as a long-played save holds, in amounts set by
 * LongPlayedSize. PlayForYears starts a new game, then adds servants, the soul gems they wear,
 * cleared levels and smaller collections. Last come an exploration under way, written through its
 * snapshot, and a slime run. The servants must come before the gems, trinkets and codex, which are
 * made from them. One random source feeds every helper, so an added or removed draw changes all
 * values after it.
 */
#include "support/LongPlayed.h"

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/SlimeAdventureData.h"
#include "data/SoulGem.h"
#include "data/configs/CharacterConfig.h"
#include "engine/platform/Guid.h"
#include "engine/platform/Random.h"
#include "explore/ExploreData.h"
#include "support/EditSaved.h"

using namespace sixfold;

namespace {

constexpr int kMapWidth = 11, kMapHeight = 30;

SoulGemAffixType AnyAffix(RandomSource& random) {
  return SoulGemAffixType(random.Range(0, EnumCount<SoulGemAffixType>()));
}
ElementType AnyElement(RandomSource& random) { return ElementType(random.Range(0, 7)); }

// Goes through the character configs in turn and starts again at the end, so a large count repeats
// characters. A count of zero or less adds nobody.
void AddServants(PlayerData& player, int count, RandomSource& random) {
  const auto& configs = ConfigManager::GetAllCharacterConfigs();
  for (int i = 0; i < count; ++i) {
    const auto servant = player.AddServant(configs[size_t(i) % configs.size()]->characterId, random.Range(1, 101));
    servant->SetLevelAndExp(servant->level, random.Range(0, 100000));
    servant->SetRank(random.Range(0, 7));
    servant->SetDead(random.Range(0, 20) == 0);
    servant->SetStarred(random.Range(0, 10) == 0);
    for (const AttributeKey key : Servant::PrimaryKeys) servant->SetAptitude(key, random.Range(10, 300));
    // Monsters get devoured gems in their slots here, while AddSoulGems gives worn gems only to
    // the other races.
    if (servant->race == Race::Monster)
      for (int slot = 0; slot < kSoulGemSlots; ++slot)
        servant->SetDevoured(slot, {slot, AnyAffix(random), random.Range(1.f, 30.f), SoulGemRarity(random.Range(0, 7)),
                                    AnyElement(random), random.Range(1, 8)});
  }
}

// Gems are dealt out one wearer at a time, a gem for each slot, until the wearers run out. If
// there were 6 slots, gem 8 would have slot 2 and go to the second wearer, as 8 / 6 is 1.
void AddSoulGems(PlayerData& player, int count, RandomSource& random) {
  std::vector<std::string> wearers;
  for (const auto& servant : player.servants)
    if (servant->race != Race::Monster) wearers.push_back(servant->uid);
  for (int i = 0; i < count; ++i) {
    const auto gem = SoulGem::Create(i % kSoulGemSlots, random.Range(1, 8), AnyAffix(random), AnyElement(random));
    gem->SetLocked(random.Range(0, 8) == 0);
    if (const size_t wearer = size_t(i) / kSoulGemSlots; wearer < wearers.size()) {  // the others are in store, unfed
      gem->SetEquipped(wearers[wearer]);
      // The added 1 lets the draw reach the gem's highest level here, five times its StarCap.
      const int level = random.Range(0, gem->StarCap * 5 + 1);
      gem->SetLevelState(level, random.Range(0, 2000), level * 1500);
      for (int sub = 0; sub < gem->Stars(); ++sub) gem->AddSub({AnyAffix(random), random.Range(2, 43)});
    }
    player.AddSoulGem(gem);
  }
}

// Fills every tile by its own draw: 0 and 1 give enemies, 2 gives a reward and anything higher
// gives road. Nothing checks that a path leads through.
ExploreMapData AnyMap(int width, int height, RandomSource& random) {
  ExploreMapData map = ExploreMapData::CreateEmpty(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const int kind = random.Range(0, 10);
      if (kind < 2)
        map.SetTile(x, y,
                    ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, {{"Wolf", 50, 3}, {"Mouse", 48, 3}}));
      else if (kind < 3)
        map.SetTile(x, y, ExploreTileData::CreateReward(ExploreRewardData::CreateItem("HpPotionS", 1)));
      else
        map.SetTile(x, y, ExploreTileType::Road);
    }
  return map;
}

}  // namespace

void PlayForYears(const LongPlayedSize& size) {
  // The seeds are fixed and set before any data is made, so the draws below repeat from run to
  // run.
  Guid::Seed(1);
  RandomSource random(1);
  DataManager::InitData();
  PlayerData& player = DataManager::GetPlayerData();
  SlimeAdventureData& slimes = DataManager::GetSlimeAdventureData();

  player.AddGold(123456789);
  player.AddCrystal(45678);
  player.MarkPrologueSeen(CrystalChoice::Dark);
  // The servants of a new game count towards the wanted number, so only the difference is added.
  AddServants(player, size.characters - int(player.servants.size()), random);
  AddSoulGems(player, size.soulGems, random);
  ExploreProgress explored;
  for (int number = 1; number <= size.levels; ++number) {
    // Each number has a normal and an N level: 1 to 4 give "1", "1N", "2" and "2N".
    const std::string level = ToText((number + 1) / 2) + (number % 2 ? "" : "N");
    player.MarkLevelCleared(level);
    player.RecordLevelStars(level, 7);
    // One sideways step for each row after the first, so 29 for a map of 30 rows.
    std::vector<int> route(kMapHeight - 1);
    for (int& step : route) step = random.Range(-1, 2);
    player.RecordIdleRoute(level, route);
    explored.EnsureLevel(level, kMapWidth, kMapHeight);
    // Turns the running index into a column and a row: 25 is x 3, y 2 on a map 11 wide. About a
    // tenth of the tiles stay unexplored.
    for (int i = 0; i < kMapWidth * kMapHeight; ++i)
      if (random.Range(0, 10) > 0) explored.SetExplored(level, i % kMapWidth, i / kMapWidth);
  }
  const int kinds = std::min(60, size.levels);  // of items, trinkets, summon pools and so on
  for (int i = 0; i < kinds; ++i) {
    player.AddToWarehouse("Item" + ToText(i), random.Range(1, 99));
    player.UnlockTrinket("Trinket" + ToText(i));
    // Trinkets go round the servants in turn, which needs at least one servant.
    player.EquipTrinket("Trinket" + ToText(i), player.servants[size_t(i) % player.servants.size()]->uid);
    player.UnlockKnowledge("Knowledge" + ToText(i));
    player.MarkGuideCompleted("Guide" + ToText(i));
    player.SetSummonPity("Pool" + ToText(i), i);
    player.GetRng("Summon:Pool" + ToText(i)).Next();
  }
  // Eight for each kind, so at most 480, each with a new Guid to keep the keys distinct.
  for (int i = 0; i < kinds * 8; ++i) player.MarkRedDotSeen("MonsterPromote_" + Guid::New());
  player.RefreshCodexFromServants();
  for (const ArenaType arena : {ArenaType::Human, ArenaType::Monster}) player.SetArenaCleared(arena, 30);

  // The save gets the progress gathered above and a map of the same size as its levels. The party
  // stands at (5, 12) with a step to (5, 13) pending.
  EditSaved(DataManager::GetExploreData(), [&](ExploreSave& save) {
    save.levelId = "50";
    save.progress = explored;
    save.hasMap = save.hasPending = true;
    save.map = AnyMap(kMapWidth, kMapHeight, random);
    save.playerX = save.pendingX = 5;
    save.playerY = 12, save.pendingY = 13;
    save.runRewardGold = 5000;
    save.formationTeams.push_back({int(FormationKey::ArenaHuman), save.slots});
  });
  slimes.SetFormation({"Slime", "RedSlime"}, {"BlueSlime"});
  // The run has a longer map, 50 rows, and starts in the middle of its first row: column 5 of 0 to
  // 10.
  slimes.StartNewRun(AnyMap(kMapWidth, 50, random), {5, 0});
}
