// Makes the levels anew, from the table below: build/make_levels in the repository writes
// Assets/Configs/LevelConfigs/Levels.json. The same each time, and checked.
// Fighters that have no record yet are left out: run it again when they have one, and look at how the levels play with
// ./test explore 'LevelBalance*'.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "data/ConfigManager.h"
#include "data/configs/ExploreMapData.h"
#include "engine/core/Text.h"
#include "engine/platform/Random.h"

namespace sixfold {
namespace {

// A map drawn in letters, the first row being the start's:
//   . nothing   r road   x roadblock   e enemies   c chest   h s w springs of HP, SP, both   B boss
using Grid = std::vector<std::string>;

// What is decided by hand about a level, whose number is its place in Plans(). The fighters and
// the boss are ids that may lack a record; Known() and Boss() put others in their stead.
struct Plan {
  const char* region;
  CoreType core;
  std::vector<const char*> fighters;  // the commonest first
  const char* boss;
  Grid drawn;  // empty: made by chance
};

constexpr CoreType kEye = CoreType::CrimsonEye, kShell = CoreType::HardShell, kFeather = CoreType::LightFeather;

// The order matters: the index becomes the levelId, and size, seeds, enemy levels and gold follow
// from it. A plan put in between changes all the levels after it.
const std::vector<Plan>& Plans() {
  static const std::vector<Plan> plans{
      {"GrassLand", kEye, {"Mouse"}, "Slime", {".r.", ".c.", ".e.", "rsr", "ere", ".e.", ".B."}},
      {"GrassLand",
       kFeather,
       {"Mouse", "Slime"},
       "Wolf",
       {"..r..", ".rrr.", ".ere.", "rc.hr", ".eee.", ".rcr.", ".hrr.", "..B.."}},
      {"GrassLand", kFeather, {"Mouse", "Bat", "Slime"}, "Wolf", {}},
      {"GrassLand", kShell, {"Slime", "GreenSlime", "Mouse", "Bat"}, "Boar", {}},
      {"GrassLand", kEye, {"Boar", "Wolf", "Mouse"}, "FemaleAxeWarrior", {}},
      {"GrassLand", kFeather, {"Wolf", "Bat", "RedSlime", "BlueSlime"}, "Bear", {}},
      {"GrassLand", kShell, {"Boar", "Bear", "LightSlime"}, "HeavyKnight", {}},
      {"Forest", kFeather, {"Bush", "Mushroom", "GreenSlime"}, "Fairy", {}},
      {"Forest", kShell, {"Mushroom", "Bush", "Boar"}, "Bear", {}},
      {"Forest", kEye, {"Bat", "PurpleSlime", "Wolf"}, "FireDancer", {}},
      {"Forest", kFeather, {"Fairy", "Mushroom", "BlackSlime"}, "HeavyKnight", {}},
      {"Forest", kShell, {"Bush", "PurpleSlime", "Bear", "BlackSlime"}, "EvilEyeMage", {}},
      {"Forest", kEye, {"Bat", "Fairy", "EvilEyeMage", "Wolf"}, "Demon", {}},
  };
  return plans;
}

bool IsEmpty(char letter) { return letter == '.'; }

// The springs h, s and w share one type here and get their effects in Fill(). An unknown letter
// would become a spring's tile too.
ExploreTileType TypeOf(char letter) {
  switch (letter) {
    case '.':
      return ExploreTileType::Empty;
    case 'x':
      return ExploreTileType::Obstacle;
    case 'e':
      return ExploreTileType::Enemy;
    case 'B':
      return ExploreTileType::Boss;
    case 'c':
      return ExploreTileType::Reward;
    case 'r':
      return ExploreTileType::Road;
    default:
      return ExploreTileType::Effect;
  }
}

// Sets the types alone, without enemies or rewards, which is enough to ask for a map's problems
// while it is being drawn. The first row gives the width, so all rows must be equally long.
ExploreMapData Sketch(const Grid& grid) {
  ExploreMapData map = ExploreMapData::CreateEmpty(int(grid[0].size()), int(grid.size()));
  for (int y = 0; y < map.height; ++y)
    for (int x = 0; x < map.width; ++x) map.SetTile(x, y, TypeOf(grid[size_t(y)][size_t(x)]));
  return map;
}

// The fights on the way with the fewest of them.
int FewestFights(const Grid& grid) {
  // Stands for "not reached". It is far above any real count, and adding a fight to it can't
  // overflow.
  constexpr int kNever = 1000;
  std::vector<int> fights(grid[0].size(), kNever);
  // The way begins in the middle column of the first row.
  fights[grid[0].size() / 2] = 0;
  // Goes forward row by row, keeping for each column the fewest fights needed to get there. The
  // first drawn level gives 0 at its chest, 1 after the single enemy, then 1 in all of "rsr", 2 1
  // 2 in "ere", and 2 at the boss.
  for (size_t y = 1; y < grid.size(); ++y) {
    std::vector<int> next(fights.size(), kNever);
    for (size_t x = 0; x < fights.size(); ++x) {
      if (IsEmpty(grid[y][x]) || grid[y][x] == 'x') continue;
      // A step leads to the next row, straight on or one column aside; both bounds keep the outer
      // columns within the row.
      for (size_t from = x - (x > 0); from < std::min(x + 2, fights.size()); ++from)
        next[x] = std::min(next[x], fights[from]);
      next[x] += grid[y][x] == 'e';
    }
    fights = next;
  }
  // The last row has the boss as its only tile, so the minimum is the count there. The boss's own
  // fight is not included.
  return *std::ranges::min_element(fights);
}

// A field that opens from the start and closes towards the boss; gaps and roadblocks part it into ways.
Grid DrawWays(int rows, int aside, RandomSource& random) {
  const int width = 2 * aside + 1;
  Grid grid(size_t(rows), std::string(size_t(width), '.'));
  std::vector<std::pair<int, int>> inner;
  for (int y = 0; y < rows; ++y)
    for (int x = 0; x < width; ++x) {
      // Row y reaches as far aside as it is away from the nearer end, up to the full width. With
      // 11 rows and 2 aside the rows are 1, 3, 5, ..., 5, 3, 1 tiles wide.
      if (std::abs(x - aside) > std::min(y, rows - 1 - y)) continue;
      grid[size_t(y)][size_t(x)] = y == rows - 1 ? 'B' : 'r';
      if (y > 0 && y < rows - 1) inner.emplace_back(x, y);
    }
  random.Shuffle(inner);
  // Three tenths of the tiles between start and boss: 41 such tiles, as in 11 rows of width 5,
  // give 12 gaps.
  size_t gaps = inner.size() * 3 / 10;
  for (const auto& [x, y] : inner) {
    if (gaps == 0) break;
    char& letter = grid[size_t(y)][size_t(x)];
    // Every fourth gap is a roadblock: of 12 gaps those counted 12, 8 and 4, the other nine being
    // empty.
    letter = gaps % 4 == 0 ? 'x' : '.';
    // A gap stays only if the map is still without problems. Otherwise the tile is road again and
    // the same gap is tried on the next one, so a field may end up with fewer gaps than wanted.
    if (Sketch(grid).Problems().empty())
      --gaps;
    else
      letter = 'r';
  }
  return grid;
}

void Furnish(Grid& grid, RandomSource& random) {
  // Pointers to the letters themselves, valid as long as no row of the grid is resized.
  std::vector<char*> open;
  // Leaves out the two rows at the start, which stay free of fights, and the two at the end.
  for (size_t y = 2; y + 2 < grid.size(); ++y)
    for (char& letter : grid[y])
      if (letter == 'r') open.push_back(&letter);
  random.Shuffle(open);
  // Taken before anything is placed, since each placing shortens the list that the shares refer
  // to.
  const size_t all = open.size();
  // Takes tiles from the end of the shuffled list, so none is used twice, and goes round the
  // letters: four of "hsh" are h, s, h, h.
  const auto place = [&](size_t count, std::string_view letters) {
    for (size_t i = 0; i < count && !open.empty(); ++i, open.pop_back()) *open.back() = letters[i % letters.size()];
  };
  // Of 24 open tiles 10 get enemies, 2 chests and 3 springs; 9 stay road. Short maps still get two
  // chests and two springs while tiles last.
  place(all * 45 / 100, "e");
  place(std::max<size_t>(2, all / 9), "c");
  place(std::max<size_t>(2, all / 8), "hsh");
  for (char& letter : grid[grid.size() - 2])  // a last rest before the boss
    if (letter == 'r') {
      letter = 'w';
      break;
    }
}

Grid MakeGrid(int level) {
  if (const Grid& drawn = Plans()[size_t(level)].drawn; !drawn.empty()) return drawn;
  // Level 2 has 11 rows of 5 columns, level 12 has 21 rows of 7.
  const int rows = 9 + level, aside = level < 5 ? 2 : 3;
  // Tries seed after seed until a grid asks for enough fights. The start depends on the level
  // alone, which makes the result repeatable.
  for (uint64_t seed = uint64_t(level) * 1000;; ++seed) {
    RandomSource random(seed);
    Grid grid = DrawWays(rows, aside, random);
    Furnish(grid, random);
    // Even the easiest way must hold this many fights: 2 at level 2, 3 at level 4, 5 at level 12.
    if (FewestFights(grid) >= 2 + level / 4) return grid;
  }
}

// --- What stands on the tiles

std::vector<std::string> Known(const Plan& plan) {
  std::vector<std::string> known;
  for (const char* id : plan.fighters)
    if (ConfigManager::HasCharacterConfig(id)) known.emplace_back(id);
  // Ensures two fighters, so that the callers can draw from the list without a check for none. The
  // substitutes go to the front: a lone Mouse becomes Slime, Mouse, and an empty list Mouse,
  // Slime.
  for (const char* id : {"Slime", "Mouse"})
    if (known.size() < 2) known.emplace(known.begin(), id);
  return known;
}

ExploreTileData Enemies(const Plan& plan, int level, RandomSource& random) {
  const std::vector<std::string> known = Known(plan);
  std::vector<EnemySpawn> enemies;
  const int packs[] = {1, 1, 2, 1, 2, 3};  // a party at its level outlasts about five of them
  // The bound opens more of the table with the level: single enemies at levels 0 and 1, up to two
  // at levels 2 to 4, up to three from level 5.
  const int count = packs[random.Below(level < 2 ? 1 : level < 5 ? 4 : 6)];
  for (int i = 0; i < count; ++i) {
    // The lower of two draws favours the front of the list: with three fighters the chances are 5,
    // 3 and 1 in nine.
    const uint64_t pick = std::min(random.Below(known.size()), random.Below(known.size()));
    // Larger groups are weaker: at level 10 a lone enemy has level 6, each of three has level 4.
    // Low levels would fall to 0 or below, hence the floor of 1.
    enemies.emplace_back(known[pick], std::max(1, level - 1 - count - level / 5), 0);
  }
  return ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, std::move(enemies));
}

ExploreTileData Boss(const Plan& plan, int level) {
  const std::vector<std::string> known = Known(plan);
  std::vector<EnemySpawn> enemies{
      {ConfigManager::HasCharacterConfig(plan.boss) ? plan.boss : "HeavyKnight", std::max(1, level + level / 6), 0}};
  // No companions below level 4, one from 4 to 7, two from 8. The first one therefore appears at
  // level 2, and the subtraction needs no floor.
  for (int i = 0; i < std::min(2, level / 4); ++i) enemies.emplace_back(known[size_t(i) % known.size()], level - 2, 0);
  return ExploreTileData::CreateEnemyTile(ExploreTileType::Boss, std::move(enemies));
}

ExploreTileData Chest(int level, int number, RandomSource& random) {
  // The first chest of a level is fixed and draws no random number.
  if (number == 0)
    return ExploreTileData::CreateReward(ExploreRewardData::CreateItem(level == 0 ? "HpPotionS" : "Torch", 1));
  const char* items[] = {"HpPotionS", "Torch", "SpPotion", "CurePotion", "HpPotionM", "RevealScroll"};
  // Nine outcomes for six items: the three beyond the list mean gold, 90 at level 4.
  const uint64_t pick = random.Below(std::size(items) + 3);
  if (pick >= std::size(items)) return ExploreTileData::CreateReward(ExploreRewardData::CreateGold(30 + 15 * level));
  return ExploreTileData::CreateReward(ExploreRewardData::CreateItem(items[pick], 1));
}

ExploreMapData Fill(const Grid& grid, int level) {
  const Plan& plan = Plans()[size_t(level)];
  // A source of its own, so that the contents don't depend on how many grids were tried before.
  RandomSource random(uint64_t(level) + 77);
  ExploreMapData map = Sketch(grid);
  int chests = 0;
  // Going through the rows from the start fixes both the order of the random draws and which chest
  // is number 0, the one in the earliest row.
  for (int y = 0; y < map.height; ++y)
    for (int x = 0; x < map.width; ++x) switch (grid[size_t(y)][size_t(x)]) {
        case 'e':
          map.SetTile(x, y, Enemies(plan, level, random));
          break;
        case 'B':
          map.SetTile(x, y, Boss(plan, level));
          break;
        case 'c':
          map.SetTile(x, y, Chest(level, chests++, random));
          break;
        case 'h':
          map.SetTile(x, y, ExploreTileData::CreateEffect(ExploreEffectType::FullPartyHp));
          break;
        case 's':
          map.SetTile(x, y, ExploreTileData::CreateEffect(ExploreEffectType::FullPartySp));
          break;
        case 'w':
          map.SetTile(x, y, ExploreTileData::CreateEffect(ExploreEffectType::FullPartyHpSp));
          break;
        // Roads, roadblocks and empty tiles are complete as Sketch() left them.
        default:
          break;
      }
  return map;
}

// --- Writing: a tile on each line, without what has its default

std::string TextOf(const ExploreTileData& tile) {
  if (tile.type == ExploreTileType::Empty) return "{}";
  std::string text = Format(R"({"type": "{0}")", ToName(tile.type));
  if (tile.effectType != ExploreEffectType::None) text += Format(R"(, "effectType": "{0}")", ToName(tile.effectType));
  if (tile.reward.gold > 0) text += Format(R"(, "reward": {"gold": {0}})", tile.reward.gold);
  // Chest() gives either gold or a single item, so "reward" is written once at most, and the
  // item's count of 1 can be left out.
  for (const ExploreItemReward& item : tile.reward.items)
    text += Format(R"(, "reward": {"items": [{"itemId": "{0}"}]})", item.itemId);
  std::vector<std::string> enemies;
  for (const EnemySpawn& enemy : tile.enemies)
    enemies.push_back(Format(R"({"enemyId": "{0}", "level": {1}})", enemy.enemyId, enemy.level));
  if (!enemies.empty()) text += Format(R"(, "enemies": [{0}])", Join(enemies, ", "));
  return text + "}";
}

std::string TextOf(const Plan& plan, int level, const ExploreMapData& map) {
  std::vector<std::string> tiles;
  for (const ExploreTileData& tile : map.tiles) tiles.push_back(TextOf(tile));
  // Level 3 gets 160 gold for clearing and is the first without the guide. The tiles keep the
  // order of the map's own list.
  return Format(R"(  {"levelId": "{0}", "regionId": "{1}", "coreType": "{2}", "clearGold": {3}, "showGuide": {4},
   "map": {"width": {5}, "height": {6}, "startX": {7}, "tiles": [
    {8}]}})",
                level, plan.region, ToName(plan.core), 100 + 20 * level, level < 3 ? "true" : "false", map.width,
                map.height, map.startX, Join(tiles, ",\n    "));
}

void MakeLevels() {
  std::vector<std::string> levels;
  for (int level = 0; level < int(Plans().size()); ++level) {
    const Grid grid = MakeGrid(level);
    const ExploreMapData map = Fill(grid, level);
    std::printf("level %d, at least %d fights\n", level, FewestFights(grid));
    // Printed from the last row to the first, with the boss on top and the start at the bottom.
    for (size_t y = grid.size(); y > 0; --y) std::printf("  %s\n", grid[y - 1].c_str());
    // Problems are reported on the console only; the level is written all the same.
    for (const std::string& problem : map.Problems()) std::printf("  %s\n", problem.c_str());
    levels.push_back(TextOf(Plans()[size_t(level)], level, map));
  }
  // Comes first because opening a file for writing doesn't create its folders.
  std::filesystem::create_directories("Assets/Configs/LevelConfigs");
  std::ofstream("Assets/Configs/LevelConfigs/Levels.json") << "[\n" << Join(levels, ",\n") << "\n]\n";
}

}  // namespace
}  // namespace sixfold

int main() {
  sixfold::MakeLevels();
  return 0;
}
