// What sets the kinds of battle apart, as tables with the same rows: who fights, on which stage, where each end leads
// and what it leaves. Every battle is begun the way its system begins it, and runs in the real scene. After a change
// that is meant, copy the table from the end of the message.
#include <gmock/gmock.h>

#include "battle/BattleKindFactory.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/buffs/Buff.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "data/CurrentPlayer.h"
#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "data/saves/GameSave.h"
#include "engine/media/AudioClip.h"
#include "engine/platform/Files.h"
#include "engine/ui/Controls.h"
#include "engine/ui/SpriteRenderer.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "slime/SlimeRunRules.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "support/Newcomer.h"
#include "support/TestGame.h"
#include "support/TestTime.h"
#include "town/PrologueFlags.h"
#include "town/StorySystem.h"

namespace sixfold {
namespace {

// Enemies: * is shown as the leader, ** is also stronger than others of its level. Party: HP and SP; it has come with
// 50%/30, from a night level whose region strengthens its enemies. Ranks: whether those of the party's monsters are
// capped.
constexpr char kFighters[] = R"(
                   | enemies                      | SP     | empowered by               | party           | ranks
exploration        | Wolf 3, Mouse 3              | 0      |                            | 50%/30          |
night              | Wolf 3, Mouse 3              | 100    | Night 10%, Region MaxHp:15 | 50%/30          |
boss               | Wolf 3*, Mouse 3             | 0      |                            | 50%/30          |
region's last boss | Wolf 3*, Mouse 3             | 0      |                            | 50%/30          |
tutorial           | Wolf 3, Mouse 3              | 0      |                            | 50%/30          |
tutorial's boss    | Wolf 3*, Mouse 3             | 0      |                            | 50%/30          |
level 1's boss     | Wolf 3*, Mouse 3             | 0      |                            | 50%/30          |
idle run           | Wolf 3, Mouse 3              | 0      |                            | 50%/30          |
idle run's boss    | Wolf 3*, Mouse 3             | 0      |                            | 50%/30          |
bounty             | Wolf 5, Bear 6               | 0      |                            | 100%/0          | capped
arena, stage 4     | Wolf 4, Bear 4**, Wolf 4     | 100    | Arena 8%                   | 100%/0          | capped
lord               | Demon 9**, Mouse 9           | 100, 0 |                            | 100%/0          | capped
trial              | DemonGodTrial 9**            | 0      |                            | 100%/0          |
slime run          | Wolf 1                       | 0      |                            | 50%/30          |
slime run's boss   | Wolf 1*                      | 0      |                            | 50%/30          |
slime run's end    | DemonHost 20**               | 100    |                            | 50%/30          |
slime trial        | DemonHost_Luck 5**           | 0      |                            | 50%/30          |
slime showdown     | DemonHost 20**               | 0      |                            | 50%/100, 50%/30 |
prologue           | Wolf 3, Mouse 3              | 0      |                            | 50%/30          |
prologue's boss    | Wolf 3*, Mouse 3             | 0      |                            | 50%/30          |
prologue's rematch | Wolf 3*, Mouse 3             | 0      |                            | 50%/30          |
story              | BossStory20_SerpentSiren 50* | 100    | Night 10%, Region MaxHp:15 | 100%/0          | capped
)";

// Automatic battle: what the kind makes of the player's choice, if it changes it. Restart: where the game goes on if it
// is killed now; * if the save still holds the battle.
constexpr char kStages[] = R"(
                   | music              | backdrop        | automatic | restart | buttons
exploration        | GrassLand          | GrassLandBattle |           | Battle* | retreat, catch, swap, auto
night              | Forest             | ForestBattleN   |           | Battle* | retreat, catch, swap, auto
boss               | BattleLevelBoss    | GrassLandBattle | off       | Battle* | give up, swap, auto
region's last boss | BattleRegionBoss   | GrassLandBattle | off       | Battle* | give up, swap, auto
tutorial           | GrassLand          | GrassLandBattle |           | Battle* | swap, auto
tutorial's boss    | BattleLevelBoss    | GrassLandBattle | off       | Battle* | swap, auto
level 1's boss     | BattleLevelBoss    | GrassLandBattle | off       | Battle* | swap, auto
idle run           | GrassLand          | GrassLandBattle | on        | Battle* | retreat, catch, swap, auto
idle run's boss    | BattleLevelBoss    | GrassLandBattle | on        | Battle* | give up, swap, auto
bounty             | BattleArena        | ForestBattleN   | off       | Battle* | retreat, swap, auto
arena, stage 4     | BattleArena        | ArenaBlurred    | off       | Battle* | retreat, swap, auto
lord               | BattleRegionBoss   | ArenaBlurred    | off       | Battle* | retreat, swap, auto
trial              | Trial              | Trial           | off       | Battle* | swap, auto
slime run          | GrassLand          | GrassLandBattle |           | Town*   | retreat, absorb, swap, auto
slime run's boss   | BattleLevelBoss    | GrassLandBattle | off       | Town*   | retreat, swap, auto
slime run's end    | BattleLevelBoss    | GrassLandBattle | off       | Town*   | give up, swap, auto
slime trial        | BattleArena        | GrassLandBattle | off       | Town*   | give up, swap, auto
slime showdown     | BattleArena        | GrassLandBattle | off       | Town*   | give up, swap, auto
prologue           | GrassLand          | GrassLandBattle |           | nowhere | swap, auto
prologue's boss    | BattlePrologueBoss | GrassLandBattle | off       | nowhere | swap, auto
prologue's rematch | BattlePrologueBoss | GrassLandBattle | off       | nowhere | swap, auto
story              | BattleRegionBoss   | ForestBattleN   | off       | Battle* | give up, swap, auto
)";

// Restart: the same, right after the end. Next: the scene, with the panels that open there. All questions are answered
// with no. Giving up ends the battle as lost.
constexpr char kEnds[] = R"(
                   |           | restart | results                       | next
exploration        | won       | Explore | PnlWin                        | Explore
                   | lost      | Explore | PnlLose                       | Explore
                   | retreated | Explore |                               | Explore
night              | won       | Explore | PnlWin                        | Explore
                   | lost      | Explore | PnlLose                       | Explore
                   | retreated | Explore |                               | Explore
boss               | won       | Town    | PnlWin, PnlResult             | Town
                   | lost      | Town    | PnlGuide, PnlResult           | Town
region's last boss | won       | Town    | PnlWin, PnlResult             | Town
                   | lost      | Town    | PnlGuide, PnlResult           | Town
tutorial           | won       | Explore | PnlWin                        | Explore
                   | lost      | Explore | PnlLose                       | Explore
tutorial's boss    | won       | Town    | PnlWin, PnlResult             | Town
                   | lost      | Battle* | PnlGuide                      | Battle, Rally 25
level 1's boss     | won       | Town    | PnlWin, PnlResult             | Town
                   | lost      | Battle* | PnlGuide                      | Battle, Rally 25
idle run           | won       | Explore | PnlWin                        | Explore
                   | lost      | Explore |                               | Explore
                   | retreated | Explore |                               | Explore
idle run's boss    | won       | Explore | PnlWin, PnlResult             | Explore
                   | lost      | Town    | PnlResult, PnlResultIdle      | Town
bounty             | won       | Town    |                               | Town, PnlBounty
                   | lost      | Town    |                               | Town, PnlBounty
                   | retreated | Town    |                               | Town
arena, stage 4     | won       | Town    | PnlItemGain, RecCommon        | Town
                   | lost      | Town    |                               | Town
                   | retreated | Town    |                               | Town
lord               | won       | Town    | PnlItemGain, RecCommon        | Town
                   | lost      | Town    |                               | Town
                   | retreated | Town    |                               | Town
trial              | won       | Town    |                               | Town, PnlTrial
                   | lost      | Town    |                               | Town, PnlTrial
slime run          | won       | Town    | PnlWin                        | Explore
                   | lost      | Town    | PnlLose, RecCommon            | Town, PnlActivitySlime
                   | retreated | Town    |                               | Explore
slime run's boss   | won       | Town    | PnlWin                        | Explore
                   | lost      | Town    | PnlLose                       | Explore
                   | retreated | Town    |                               | Explore
slime run's end    | won       | Town*   | PnlWin, PnlResult, RecCommon  | Town, PnlActivitySlime
                   | lost      | Town    | PnlLose, RecCommon            | Town, PnlActivitySlime
slime trial        | won       | Town    | PnlItemGain                   | Town, PnlActivitySlime, PnlSlimeTrial
                   | lost      | Town    |                               | Town, PnlActivitySlime, PnlSlimeTrial
slime showdown     | won       | Town    | PnlItemGain                   | Town, PnlActivitySlime, PnlSlimeShowdown
                   | lost      | Town    | PnlItemGain                   | Town, PnlActivitySlime, PnlSlimeShowdown
prologue           | won       | nowhere |                               | Explore
                   | lost      | Town    |                               | Town
prologue's boss    | won       | nowhere | PnlPrologueStory, PnlDialogue | Battle
                   | lost      | nowhere | PnlPrologueStory, PnlDialogue | Battle
prologue's rematch | won       | nowhere | PnlPrologueStory, PnlDialogue | Town
                   | lost      | nowhere | PnlPrologueStory, PnlDialogue | Town
story              | won       | Battle* | PnlPrologueStory, PnlDialogue | Town
                   | lost      | Battle* | PnlPrologueStory, PnlDialogue | Town
)";

// Adds to: what the player gets, and what the battle counts for. Party: HP and SP in the next scene; those in front
// have ended the battle with 25%/60.
constexpr char kTraces[] = R"(
                   |           | adds to                                                             | party
exploration        | won       | gold, experience, codex, hunts, blessings                           | 25%/60, 50%/30
                   | lost      |                                                                     | 50%/30
                   | retreated |                                                                     | 50%/30
night              | won       | gold, experience, codex, hunts, blessings                           | 25%/60, 50%/30
                   | lost      |                                                                     | 50%/30
                   | retreated |                                                                     | 50%/30
boss               | won       | gold, crystals, chaos crystals, experience, codex, hunts, blessings | 100%/0
                   | lost      | blessings                                                           | 100%/0
region's last boss | won       | gold, crystals, chaos crystals, experience, codex, hunts, blessings | 100%/0
                   | lost      | blessings                                                           | 100%/0
tutorial           | won       | gold, codex, hunts, blessings                                       | 25%/60, 50%/30
                   | lost      |                                                                     | 50%/30
tutorial's boss    | won       | gold, crystals, chaos crystals, codex, hunts, blessings             | 100%/0
                   | lost      |                                                                     | 50%/30
level 1's boss     | won       | gold, crystals, chaos crystals, codex, hunts, blessings             | 100%/0
                   | lost      |                                                                     | 50%/30
idle run           | won       | gold, experience, codex, hunts, blessings                           | 25%/60, 50%/30
                   | lost      |                                                                     | 50%/30
                   | retreated |                                                                     | 50%/30
idle run's boss    | won       | gold, crystals, chaos crystals, experience, codex, hunts, blessings | 100%/100
                   | lost      | blessings                                                           | 100%/0
bounty             | won       | codex, hunts, blessings                                             | 100%/0
                   | lost      |                                                                     | 100%/0
                   | retreated |                                                                     | 100%/0
arena, stage 4     | won       | crystals, chaos crystals, codex, hunts, blessings                   | 100%/0
                   | lost      |                                                                     | 100%/0
                   | retreated |                                                                     | 100%/0
lord               | won       | companions, codex, hunts, blessings                                 | 100%/0
                   | lost      |                                                                     | 100%/0
                   | retreated |                                                                     | 100%/0
trial              | won       | codex, blessings                                                    | 100%/0
                   | lost      | codex, blessings                                                    | 100%/0
slime run          | won       | slime points                                                        | 25%/60, 50%/30
                   | lost      |                                                                     | 100%/0
                   | retreated |                                                                     | 50%/30
slime run's boss   | won       | slime points                                                        | 25%/60, 50%/30
                   | lost      |                                                                     | 50%/30
                   | retreated |                                                                     | 50%/30
slime run's end    | won       | slime points                                                        | 100%/0
                   | lost      |                                                                     | 100%/0
slime trial        | won       | slime points                                                        | 100%/0
                   | lost      |                                                                     | 100%/0
slime showdown     | won       | slime points                                                        | 100%/0
                   | lost      | slime points                                                        | 100%/0
prologue           | won       |                                                                     | 25%/60
                   | lost      |                                                                     | 100%/0
prologue's boss    | won       |                                                                     | 100%/50
                   | lost      |                                                                     | 100%/50
prologue's rematch | won       |                                                                     | 100%/0
                   | lost      |                                                                     | 100%/0
story              | won       |                                                                     | 100%/0
                   | lost      |                                                                     | 100%/0
)";

// --- How each kind begins

// An enemy waits in row 1, a boss in row 2.
LevelConfig Level(const char* levelId, const char* regionId) {
  LevelConfig level;
  level.levelId = levelId;
  level.regionId = regionId;
  // One column of three rows, so there is a single way through: the road, the enemy, the boss.
  // Both foes are the same Wolf and Mouse of level 3, so differences between the rows of the
  // tables come from the kind of battle.
  level.map = ExploreMapData::CreateEmpty(1, 3);
  level.map->SetTile(0, 0, ExploreTileType::Road);
  for (const auto& [row, type] : {std::pair{1, ExploreTileType::Enemy}, {2, ExploreTileType::Boss}})
    level.map->SetTile(0, row, ExploreTileData::CreateEnemyTile(type, {{"Wolf", 3, 0}, {"Mouse", 3, 0}}));
  return level;
}

// The levels are made for the rows of the tables. Level 3 is the last of GrassLand, as level 4
// lies in Forest, and that makes its boss the region's last. Only Forest strengthens its enemies,
// so a bonus of the region in the tables can only stem from there. In the arena only the fourth
// stage is filled, and its bossIndex 1 points at the Bear in the middle.
std::vector<ConfigFile> World() {
  return {{"Assets/Configs/LevelConfigs/Test.json",
           WriteJson(std::vector{Level("0", "GrassLand"), Level("1", "GrassLand"), Level("2", "GrassLand"),
                                 Level("3", "GrassLand"), Level("4", "Forest"), Level("PrologueHuman", "GrassLand")})},
          {"Assets/Configs/RegionConfigs/Test.json", R"([
            {"regionId": "GrassLand", "bgm": "Assets/Audio/Music/GrassLand.ogg",
             "battleBackground": "Assets/Sprites/Background/Bg_GrassLandBattle.png"},
            {"regionId": "Forest", "bgm": "Assets/Audio/Music/Forest.ogg",
             "nightBattleBackground": "Assets/Sprites/Background/Bg_ForestBattleN.png",
             "enemyAttributeBonuses": [{"attribute": "MaxHp", "percent": 15}]}])"},
          {"Assets/Configs/ArenaConfigs/Test.json", R"({
            "monsterStages": [{}, {}, {}, {"enemyIds": ["Wolf", "Bear", "Wolf"], "bossIndex": 1}, {}],
            "lordChallenges": [{"characterId": "Demon"}]})"}};
}

using Slimes = SlimeAdventureSystem;

// Asked for at each use and not kept, since every row of the tables is played in a new game.
ExploreData& Explore() { return DataManager::GetExploreData(); }
SlimeAdventureData& SlimeRecord() { return DataManager::GetSlimeAdventureData(); }

// The values are used as row numbers by StepOnto, so they have to agree with the map that Level
// builds.
enum Foe { Enemy = 1, Boss = 2 };  // its row on the map

// Puts the party one row before the foe and takes a real step in the only column, so that the
// battle is prepared by the same code as in the game. For the boss this skips the fight in row 1.
// A failed assertion leaves only this function, not its caller.
void StepOnto(int row) {
  Explore().SetPlayerPosDirect({0, row - 1});
  ExploreStepResult step;
  ASSERT_TRUE(Explore().TryStep(0, step));
  GameManager::SwitchScene("Battle");
}
void Meet(Foe foe, const char* level) {
  Explore().LoadLevel(level);
  StepOnto(foe);
}
// The level is made the first one not yet cleared: "0" sets -1 and "1" sets 0. This works for
// names that begin with a single digit.
void MeetAsANewcomer(Foe foe, const char* level) {
  Player().highestClearedLevel = *level - '1';
  Meet(foe, level);
}
// The ticket and the recorded route have to be there before the idle run begins on the same level.
void MeetUnattended(Foe foe) {
  Player().AddIdleTicket(1);
  Player().RecordIdleRoute("2", {0, 0});
  Explore().BeginIdleRun("2");
  StepOnto(foe);
}
// The pending intro is consumed before the step, so that it no longer waits when the battle
// begins.
void MeetInThePrologue(Foe foe) {
  Player().highestClearedLevel = -1;
  Explore().StartPrologue("PrologueHuman", PrologueFlags::TeamOf(CrystalChoice::Light));
  Explore().ConsumePendingPrologueIntro();
  StepOnto(foe);
}
// Only enters the run and does not step yet. Begin does that once the Explore scene is there. With
// 3 rows something lies beyond the foe, while with 2 rows the foe stands at the very end of the
// map.
void BeginSlimeRun(ExploreTileData firstTile, int rows) {
  ExploreMapData map = ExploreMapData::CreateEmpty(1, rows);
  map.SetTile(0, 0, ExploreTileType::Road);
  map.SetTile(0, 1, std::move(firstTile));
  Slimes::EnterRunSession(SlimeRecord().StartNewRun(std::move(map), {0, 0}), true);
}
// The systems answer with the reason for a refusal, or with empty text if the challenge has begun.
// After a refusal the scene is not switched, so the row fails here with the reason in its message.
void Challenge(const std::string& refusal) {
  ASSERT_EQ(refusal, "");
  GameManager::SwitchScene("Battle");
}

// The names are the first cells of the tables, and their order is that of the rows, since the
// tables are compared as a whole. Each function runs in the game that Begin has prepared and must
// lead to the Battle scene, or to a live slime run.
const struct Kind {
  const char* name;
  void (*begin)();
} kKinds[] = {
    {"exploration", [] { Meet(Enemy, "2"); }},
    {"night", [] { Meet(Enemy, "4N"); }},
    {"boss", [] { Meet(Boss, "2"); }},
    {"region's last boss", [] { Meet(Boss, "3"); }},
    {"tutorial", [] { MeetAsANewcomer(Enemy, "0"); }},
    {"tutorial's boss", [] { MeetAsANewcomer(Boss, "0"); }},
    {"level 1's boss", [] { MeetAsANewcomer(Boss, "1"); }},
    {"idle run", [] { MeetUnattended(Enemy); }},
    {"idle run's boss", [] { MeetUnattended(Boss); }},
    {"bounty",
     [] {
       // Replaces the third of the hunts that Begin has handed out. The other two stay, so a won
       // bounty battle can still add to the hunt for wolves.
       Player().bountySlots[2] = {
           .taskType = BountyTaskType::Challenge, .challengeEnemyIds = {"Wolf", "Bear"}, .challengeLevels = {5, 6}};
       Challenge(BountySystem::TryStartChallenge(2));
     }},
    {"arena, stage 4",
     [] {
       // Three stages are cleared, so the fourth is next, the only one with enemies in the test's
       // config. The arena has a formation of its own, which is chosen and filled with monsters
       // before the challenge.
       Player().SetArenaCleared(ArenaType::Monster, 3);
       Explore().SwitchFormation(FormationKey::ArenaMonster);
       Explore().FillFormationAuto(Race::Monster);
       Challenge(ArenaSystem::TryStartChallenge(ArenaType::Monster));
     }},
    {"lord", [] { Challenge(ArenaSystem::TryStartLordChallenge("Demon")); }},
    {"trial",
     [] {
       // The trial has its own formation as well, taken here from the party that explores.
       Explore().SeedTrialFormationFromExplore();
       Challenge(DemonTrialSystem::TryStartChallenge(false));
     }},
    {"slime run", [] { BeginSlimeRun(ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, {{"Wolf", 1, 0}}), 3); }},
    {"slime run's boss",
     [] { BeginSlimeRun(ExploreTileData::CreateEnemyTile(ExploreTileType::Boss, {{"Wolf", 1, 0}}), 3); }},
    {"slime run's end", [] { BeginSlimeRun(BuildBossTile(), 2); }},
    {"slime trial",
     [] {
       // The adventure is marked as cleared before the trial is begun. No scene is switched here,
       // unlike in Challenge, and yet Begin waits for the battle, so the system has to lead there
       // itself.
       SlimeRecord().MarkClearedAndCheckFirstTime();
       EXPECT_EQ(SlimeTrialSystem::TryStartChallenge(AttributeKey::Luck), "");
     }},
    {"slime showdown",
     [] {
       // The showdown is begun with the lowest tier, 0, cleared in the trial of every primary
       // attribute.
       for (const AttributeKey key : kPrimaryKeys) SlimeRecord().SetTrialClearedTier(key, 0);
       EXPECT_EQ(SlimeShowdownSystem::TryStartChallenge(), "");
     }},
    {"prologue", [] { MeetInThePrologue(Enemy); }},
    {"prologue's boss", [] { MeetInThePrologue(Boss); }},
    {"prologue's rematch",
     [] {
       // The first fight with the boss sets up the prologue and asks for the Battle scene. The
       // rematch is put in its place before that scene has come up.
       MeetInThePrologue(Boss);
       Explore().BeginPrologueRematch("BossPrologueMonster", 50, 3);
     }},
    {"story",
     [] {
       // No tile is stepped on here. The pending story battle has to be set before the scene is
       // switched, as nothing else tells what is to be fought.
       StorySystem::SetPendingBattle(StorySystem::kStory20Battle);
       GameManager::SwitchScene("Battle");
     }},
};

// --- What happens

using Row = std::vector<std::string>;

// Pads each cell to the widest of its column. The rows must have equally many cells, since every
// row is asked for every column. Widths count bytes, which fits because the cells are in English.
std::string Aligned(const std::vector<Row>& rows) {
  std::string table = "\n";
  for (const Row& row : rows) {
    for (size_t column = 0; column < row.size(); ++column) {
      size_t width = 0;
      for (const Row& other : rows) width = std::max(width, other[column].size());
      table += (column > 0 ? " | " : "") + row[column] + std::string(width - row[column].size(), ' ');
    }
    // An empty last cell would leave spaces at the end of the line. The search always finds
    // something, as the table starts with a line break.
    table.erase(table.find_last_not_of(' ') + 1);
    table += '\n';
  }
  return table;
}

// A row counts as changed only if it says something else.
void ExpectTable(const std::vector<Row>& rows, std::string expected) {
  const std::string table = Aligned(rows);
  // Runs of spaces shrink to one on both sides, so a longer name that widens a column does not
  // make the other rows differ. "boss    | won" and "boss | won" count as the same.
  const auto squeezed = [](std::string text) {
    const auto bothAreSpaces = [](char one, char other) { return one == ' ' && other == ' '; };
    text.erase(std::ranges::unique(text, bothAreSpaces).begin(), text.end());
    return text;
  };
  EXPECT_EQ(squeezed(table), squeezed(std::move(expected))) << "The table is now:" << table;
}

// Each once, without the empty ones.
std::string List(const Row& items) {
  // Keeps the order of the first appearance: PnlWin, nothing, PnlWin, PnlResult becomes "PnlWin,
  // PnlResult". That is why four members in the same state fill only one entry of the party
  // column, and why a panel may be noted many times while it is open.
  Row list;
  for (const std::string& item : items)
    if (!item.empty() && std::ranges::find(list, item) == list.end()) list.push_back(item);
  return Join(list, ", ");
}

std::string InEnglish(const std::string& label) {
  for (const auto& [chinese, english] : std::initializer_list<std::pair<const char*, const char*>>{{"撤退", "retreat"},
                                                                                                   {"放弃", "give up"},
                                                                                                   {"捕获", "catch"},
                                                                                                   {"吸收", "absorb"},
                                                                                                   {"换位", "swap"},
                                                                                                   {"自动", "auto"}})
    if (label == chinese) return english;
  // A label that is not in the list stays as it is, so a new button shows up in the table under
  // its own text instead of vanishing.
  return label;
}

// "Assets/Sprites/Background/Bg_Battle.png" is "Battle".
std::string NameOf(const std::string& path) {
  // The stem drops the folders and the extension, so music and backdrops can be named the same
  // way.
  const std::string name = std::filesystem::path(path).stem().string();
  return name.starts_with("Bg_") ? name.substr(3) : name;
}

class BattleKinds : public testing::Test {
 protected:
  // The setting for automatic battles outlives the game, so it is reset for the tests that follow.
  ~BattleKinds() override {
    Quit();
    BattleSettings::SetAutoBattle(false);
  }
  // Empty when no battle scene is current, which GoOn uses to tell where the way has led.
  static Ref<BattleScene> Scene() { return BattleScene::Current(); }

  void Launch() {
    game = std::make_unique<TestGame>(TestGame::Start::Empty);
    time.emplace();
    Node::Create("GameManager")->Add<GameManager>()->SetEnabled(false);  // it would go on to the title
    // The day of the session is only known once the time has been fetched, and Begin reads it
    // without checking.
    NetworkTimeService::GetUnixTimeAsync();
    game->WaitFor([] { return NetworkTimeService::TryGetSessionDayStamp().has_value(); });
  }
  void Quit() {
    // The clock goes before the game, the reverse of the order in Launch. The save file outlasts
    // the killed game, which the test of the restart relies on. Without a game this does nothing,
    // so it may be called at any time.
    time.reset();
    if (game) KillGame(game);
  }

  // Plays one row up to the loaded battle scene. Everything is built anew: the game, the player,
  // the party and the hunts. The kind then starts its battle, and the party's state, the automatic
  // setting and the save file are set last, just before the scene comes up, so that the tables
  // show what the kind itself makes of them.
  void Begin(const Kind& kind) {
    Quit();
    Launch();
    // With the day's ticket marked as claimed, none is due when a battle leads back to the town.
    Player().MarkDailyLoginTicketClaimed(NetworkTimeService::TryGetSessionDayStamp().value());
    // Higher than any level used here. The kinds for newcomers and the prologue lower it
    // themselves.
    Player().highestClearedLevel = 9;
    Player().crystal = 100;
    // A stock of five battles lets Records see whether the kind uses one up.
    Player().SetBlessingBattles(BlessingType::Speed, 5);
    // Nine are asked for, far more than one battle holds, so a hunt moves on without being
    // completed. Wolves and bosses are told apart by having their own tasks.
    const BountySlotSave wolves{.requiredCount = 9, .huntEnemyId = "Wolf"};
    const BountySlotSave bosses{.requiredCount = 9, .huntAnyBoss = true};
    Player().SetBountySlots({wolves, bosses, wolves}, 0);
    Row party;
    // Level 5 for everyone. The HeavyKnight is the one whose experience is followed by Records.
    for (const char* id : {"HeavyKnight", "Bear", "Mouse", "Wolf"}) party.push_back(Player().AddServant(id, 5)->UID());
    Explore().InitTeam(party);
    // A night level in the region with the bonus is loaded first for every kind. Kinds that take
    // place elsewhere must not take over the night or the region, while the story battle does, as
    // its row shows.
    Explore().LoadLevel("4N");
    // The slime kinds fight with a formation of their own, so it has to exist before any of them
    // begins.
    SlimeRecord().SetFormation(Slimes::FirstRunFrontIds(), Slimes::FirstRunBackIds());
    kind.begin();
    // A slime run has only been entered so far, so its first foe is met here, after the Explore
    // scene has loaded. The other kinds are already on their way to the battle.
    if (Slimes::LiveRun()) {
      ASSERT_TRUE(game->WaitForScene("Explore"));
      StepOnto(1);
    }
    // Half of the HP and 30 SP, in the lasting values as well as in those for battle, so neither
    // can hide what the kind does. A party shown with 100%/0 has therefore been refreshed by the
    // kind.
    for (const auto& member : Explore().GetMembers())
      for (CharacterAttributes* attributes : {&member->attributes, &member->battleAttributes}) Set(*attributes, 2, 30);
    BattleSettings::SetAutoBattle(ChosenAuto());
    // Whatever Saved finds from now on has been written after the battle was begun. If the kind
    // does not save, there is no file and the table says nowhere.
    SaveFile::Delete();
    ASSERT_TRUE(game->WaitForScene("Battle"));
  }
  // Both conditions are needed: the scene must have reached the fight, and its controller must be
  // running.
  void AwaitFirstTurn() {
    ASSERT_TRUE(game->WaitFor([] { return Scene()->IsFighting() && Scene()->GetBattleController()->IsActive(); }));
  }

  // The choice is the opposite of what a kind would set: off in an idle run, which turns it on,
  // and on elsewhere, where many kinds turn it off. With the same value on both sides a change
  // could not be seen.
  static bool ChosenAuto() { return !Explore().IsIdleActive(); }  // what the kind may change

  // The divisor makes the share: 2 leaves half of the HP and 4 a quarter, rounded down.
  static void Set(CharacterAttributes& attributes, int hpDivisor, int sp) {
    attributes.SetHp(attributes.MaxHp() / hpDivisor);
    attributes.SetSp(sp);
  }
  // In quarters of the maximum HP.
  static std::string Party() {
    Row party;
    for (const auto& member : Explore().GetMembers()) {
      // The values for battle are read, also in the scenes that follow one.
      const CharacterAttributes& now = member->battleAttributes;
      // Rounding to quarters hides the loss from whole numbers: 49 of 99 HP are 1.98 quarters,
      // become 2 and show as 50%. SP is shown exactly.
      party.push_back(Format("{0}%/{1}", 25 * RoundToInt(4 * float(now.Hp()) / float(now.MaxHp())), now.Sp()));
    }
    return List(party);
  }

  // Gathers the buffs whose names end in the suffix and cuts it off, so NightEmpowered with the
  // parameter 10% becomes "Night 10%". Other buffs are passed over. A bonus shared by several
  // fighters is listed once.
  static std::string Empowerments(const CharacterList& fighters) {
    constexpr std::string_view kSuffix = "Empowered";
    Row found;
    for (const Ref<Character>& fighter : fighters)
      for (const auto& buff : fighter->GetBuffController().GetAll())
        if (const std::string_view name = ToName(buff->GetBuffId()); name.ends_with(kSuffix))
          found.push_back(Format("{0} {1}", name.substr(0, name.size() - kSuffix.size()), buff->ParamStr()));
    return List(found);
  }

  // Reads one row in two steps. Characters, levels and the party are taken before the first turn,
  // while nobody has been hurt. SP and empowering buffs are taken once that turn has been reached,
  // so that what the start of the battle hands out is included.
  Row Fighters() {
    Row enemies, sp;
    for (const Ref<Character>& enemy : Scene()->GetEnemies()) {
      const CharacterData& data = *enemy->Data();
      // The measure is a fresh character of the same kind, level and rank. The lasting attributes
      // are compared and not those for battle, so a bonus that only holds in the battle, such as
      // that of the region, does not count as being stronger.
      const auto usual = CharacterData::Create(data.CharacterId(), data.Level(), "", data.Rank());
      const bool isPromoted = data.attributes.MaxHp() > usual->attributes.MaxHp();
      // One star comes from the look of a leader and one from the higher HP. The two are
      // independent, so a stronger enemy without that look would also show a single star.
      enemies.push_back(Format("{0} {1}{2}{3}", data.CharacterId(), data.Level(),
                               enemy->AsEnemy()->HasBossLook() ? "*" : "", isPromoted ? "*" : ""));
      // Enemies start unhurt in every kind, so this needs no column.
      EXPECT_EQ(data.battleAttributes.Hp(), data.battleAttributes.MaxHp());
    }
    const std::string party = Party();
    // One member with the mark is enough for the whole party to count as capped.
    const bool isCapped = std::ranges::any_of(Explore().GetMembers(), &CharacterData::SuppressMonsterRank);
    AwaitFirstTurn();
    for (const Ref<Character>& enemy : Scene()->GetEnemies()) sp.push_back(ToText(enemy->BattleAttributes().Sp()));
    return {Join(enemies, ", "), List(sp), Empowerments(Scene()->GetEnemies()), party, isCapped ? "capped" : ""};
  }

  Row Stage() {
    // Has to be read before the setting is switched off below. An empty cell means that the kind
    // has left the player's choice alone.
    std::string automatic;
    if (const bool isOn = BattleSettings::IsAutoBattle(); isOn != ChosenAuto()) automatic = isOn ? "on" : "off";
    BattleSettings::SetAutoBattle(false);  // some buttons only show while the player picks a skill
    EXPECT_TRUE(game->WaitFor([&] { return game->Find("CelInstruction"); }));
    game->Run(0.5);
    Row buttons;
    // The order is that of this list, not that on the screen. The text is read because the same
    // button differs between kinds: BtnQuit offers to retreat or to give up, and BtnCatch to catch
    // or to absorb.
    for (const char* name : {"BtnQuit", "BtnCatch", "BtnSwap", "BtnAuto"})
      if (game->Find(name)) buttons.push_back(InEnglish(game->TextOf(name)));
    // Silence gives an empty cell instead of a crash.
    const AudioClip* music = AudioManager::GetCurrentMusic();
    const Node* backdrop = Scene()->GetNode().FindDescendant("Background");
    return {music ? NameOf(music->path) : "", NameOf(backdrop->Get<SpriteRenderer>()->GetSprite()->address), automatic,
            Saved(), Join(buttons, ", ")};
  }

  // Tells where a restart would lead, by reading the file itself. The running game is not touched
  // by this, as loading the save properly would replace its state. A file that cannot be decrypted
  // throws and fails the test.
  static std::string Saved() {
    const std::optional<Bytes> file = Files::Find(SaveFile::Main());
    if (!file) return "nowhere";
    GameSave save;
    ReadJson(SaveCrypto::TryDecrypt(*file).value().json, save);
    const PlayerSave& player = save.player;
    const SlimeAdventureSave& slimes = save.slimeAdventure;
    // A battle may be held by any of several systems, and each marks it in its own way. Bounties
    // and the arena use a number, where 0 is a real entry and a negative one means none. The
    // pending fight of a slime run only counts while there is a run. A kind that keeps its battle
    // in yet another field has to be added here, or its star will be missing.
    const bool isPending = player.bountyPendingChallenge >= 0 || player.arenaPendingChallenge >= 0 ||
                           !player.lordPendingChallenge.empty() || player.demonTrialPendingChallenge ||
                           !player.storyPendingBattle.empty() || save.explore.hasPending ||
                           (slimes.hasRun && slimes.currentRun.hasPending) || slimes.hasPendingTrial ||
                           slimes.pendingShowdown;
    return save.sceneId + (isPending ? "*" : "");
  }

  // Over the scene's own. The guide's panel stays, and counts only while it speaks.
  Row OpenPanels() {
    // Goes through the layers from Main to Top, which gives the order of the names in the table.
    // The panel that carries the scene's name, such as PnlExplore in Explore, is left out, since
    // it would be in every row.
    Row panels;
    for (const CanvasEnum layer : {CanvasEnum::Main, CanvasEnum::Normal, CanvasEnum::Top})
      for (const Node* node : UIManager::CanvasOf(layer)->Children())
        if (node->Active() && (node->name.starts_with("Pnl") || node->name == "RecCommon") &&
            node->name != "Pnl" + World::Get().ActiveScene() && (node->name != "PnlGuide" || game->Find("TxtBubble")))
          panels.push_back(node->name);
    return panels;
  }
  // Goes on, and answers every question with no. A slime run asks whether that is meant, and a no to this leads back.
  void Confirm() {
    // Has to come before the search below, which would find BtnNo in the same box and answer the
    // question the wrong way again and again.
    if (game->Find("RecCommon") && game->TextOf("TxtMessage").starts_with("保留原样"))
      return void(game->Press("BtnYes"));
    // The first one found is tapped, and then the function returns. BtnNo stands before
    // BtnConfirm, so a box with both gets a no.
    for (const char* button : {"Choice1", "BtnNo", "BtnLose", "BtnConfirm"})
      if (const Node* node = game->Find(button)) return game->Tap(Screen::Bounds(*node).Center());
    // Without any such button, a tap on the open screen moves on the panels that wait for one.
    game->Tap({0, 900});
  }
  // Follows the way from the end of a battle into the next scene. It returns what was saved right
  // after the end, the panels seen on the way, and the next scene with what is open there. The
  // battle must have been decided before the call, or the wait below runs out.
  Row GoOn() {
    // Held to recognise this very battle. Some ends lead straight into another one, and then
    // Current is not empty but a different scene.
    const Ref<BattleScene> battle = BattleScene::Current();
    // One frame lets the end take effect before the save is read, and no question has been
    // answered yet.
    game->Frame();
    const std::string saved = Saved();
    Row shown;
    // More than a test: at each call it notes the open panels, answers them and lets a little time
    // pass. Panels that stay open are noted several times, which List puts right.
    const auto hasLeft = [&] {
      if (battle && BattleScene::Current() == battle.Get()) {
        std::ranges::move(OpenPanels(), std::back_inserter(shown));
        // An idle run has to get through its panels without help, so nothing is pressed there.
        // Only its closing summary waits for the player.
        const bool isUnattended = Explore().IsIdleActive() && !game->Find("PnlResultIdle");
        if (!isUnattended) Confirm();
        game->Run(0.1);
      }
      // The old scene must be gone and the new one fully set up. A new scene that is still loading
      // would not have opened its panels yet.
      return !battle && GameManager::GetCurScene() && GameManager::GetCurScene()->IsInitOver();
    };
    EXPECT_TRUE(game->WaitFor(hasLeft));
    std::erase_if(shown, [](const std::string& name) { return name.ends_with("LevelUp"); });  // parts of the win panel
    Row next = {World::Get().ActiveScene()};
    // Only a way that leads to another battle comes here. The party's own empowerment is added to
    // the cell, such as the Rally 25 after a newcomer has lost to a boss. If there is none, List
    // drops the empty entry.
    if (BattleScene::Current()) {
      AwaitFirstTurn();
      next.push_back(Empowerments(Scene()->GetAllies()));
    }
    // The new scene opens its panels after its start, so it gets a second for them.
    game->Run(1);
    std::ranges::move(OpenPanels(), std::back_inserter(next));
    return {saved, List(shown), List(next)};
  }

  // By name, in the order of the table.
  static std::vector<std::pair<const char*, int>> Records() {
    // Takes the counts whose growth LeadOn looks for. It has to be called once before the end and
    // once after it, and the two lists are compared place by place, so the order must not depend
    // on the state of the game.
    int battles = 0, hunted = 0, experience = 0;
    // The codex counts by character. The sum is enough to see whether the battle was entered at
    // all.
    for (const auto& [id, stat] : Player().codexStats) battles += stat.battleCount;
    for (const BountySlotSave& task : Player().bountySlots) hunted += task.progress;
    for (const auto& servant : Player().GetAllServants())
      if (servant->characterId == "HeavyKnight") experience = 1000 * servant->level + servant->exp;
    // Blessings are negated because they are used up: from 5 battles left to 4, the value rises
    // from -5 to -4 and shows as a gain like the others.
    return {{"gold", Player().gold},
            {"crystals", Player().crystal},
            {"chaos crystals", Player().chaosCrystal},
            {"slime points", SlimeRecord().Points()},
            {"companions", int(Player().GetAllServants().size())},
            {"experience", experience},
            {"codex", battles},
            {"hunts", hunted},
            {"blessings", -Player().GetBlessingBattles(BlessingType::Speed)}};
  }

  // Declared before the game, so the test's levels are there when a game starts and are taken away
  // only after the last one has gone.
  const ConfigOverride world{World()};
  std::unique_ptr<TestGame> game;
  std::optional<TestTime> time;
};

// Besides the table, this checks that a battle survives a restart: where the save leads back to
// the battle, the game is killed, started and loaded, and the same row must come out. Kinds whose
// save leads to the town, or that have none, are left out of that part.
TEST_F(BattleKinds, HaveTheirFighters) {
  std::vector<Row> rows = {{"", "enemies", "SP", "empowered by", "party", "ranks"}};
  for (const Kind& kind : kKinds) {
    SCOPED_TRACE(kind.name);
    Begin(kind);
    Row fighters = Fighters();
    // Matches with or without the star for a pending battle.
    if (Saved().starts_with("Battle")) {
      Quit();
      Launch();
      // The new game starts empty, so enemies, party and bonuses can only come from the file.
      EXPECT_TRUE(SaveManager::Load());
      GameManager::SwitchScene(SaveManager::LoadedSceneId());
      ASSERT_TRUE(game->WaitForScene("Battle"));
      // Compared before the name is put in front, since Fighters does not know it.
      EXPECT_EQ(Fighters(), fighters) << "after a restart";
    }
    fighters.insert(fighters.begin(), kind.name);
    rows.push_back(std::move(fighters));
  }
  ExpectTable(rows, kFighters);
}

TEST_F(BattleKinds, HaveTheirStage) {
  std::vector<Row> rows = {{"", "music", "backdrop", "automatic", "restart", "buttons"}};
  for (const Kind& kind : kKinds) {
    SCOPED_TRACE(kind.name);
    Begin(kind);
    // Nothing is fought here. The stage is read while the first turn waits for the player, after
    // Stage has switched automatic battle off.
    Row stage = Stage();
    stage.insert(stage.begin(), kind.name);
    rows.push_back(std::move(stage));
  }
  ExpectTable(rows, kStages);
}

// Plays each kind to each of its ends, every time from a new game, so that no end can colour the
// next. One pass fills two tables: where the way leads, and what the battle has left behind.
TEST_F(BattleKinds, LeadOn) {
  std::vector<Row> ends = {{"", "", "restart", "results", "next"}}, traces = {{"", "", "adds to", "party"}};
  std::set<std::string_view> begun;
  for (const Kind& kind : kKinds)
    for (const std::string end : {"won", "lost", "retreated"}) {
      SCOPED_TRACE(kind.name + (" " + end));
      Begin(kind);
      AwaitFirstTurn();
      game->Run(0.1);  // until the buttons show
      // Noted for the last check, which compares the kinds that were played with those that the
      // factory knows.
      begun.insert(Scene()->Kind().Class().name);
      // A quarter of the HP and 60 SP differ from the 50%/30 that the party came with. So the
      // party column shows who has fought, who stayed behind, and whether the kind has carried the
      // state over or refreshed it.
      for (const Ref<Character>& ally : Scene()->GetAllies()) Set(ally->BattleAttributes(), 4, 60);
      // A captured wolf must be dropped when the battle is not won. It is left out for a victory,
      // where it would join and be counted among the companions.
      if (end != "won") Explore().AddCapturedUnit("Wolf", 1);
      // Taken as late as possible, so that only the end of the battle can make a difference.
      const auto before = Records();
      // Victory and defeat are forced, but a retreat goes by the button. Where the button offers
      // something else, the kind has no such end and gets no row.
      if (end != "retreated")
        Scene()->ForceBattleEnd(end == "won");
      else if (InEnglish(game->TextOf("BtnQuit")) == "retreat")
        game->Press("BtnQuit");
      else
        continue;
      EXPECT_EQ(Time::Scale(), 1) << "automatic battles run faster";
      // GoOn has to finish before the records and the party are read again, since gains and
      // refreshed HP may only come on the way. The name is written in the first row of a kind
      // only, as in the tables.
      const Row way = GoOn(), row = {end == "won" ? kind.name : "", end};
      EXPECT_FALSE(Explore().HasCapturedUnits()) << "they would join after the next victory";
      Row gains;
      // The index runs along with the records and moves on for each of them, listed or not. Only
      // growth is named, so gold or crystals that were spent do not show.
      for (size_t i = 0; const auto& [name, count] : Records())
        if (count > before[i++].second) gains.push_back(name);
      ends.push_back(row);
      // Adds the three cells of the way to the name and the end, which makes the five columns of
      // the header.
      std::ranges::copy(way, std::back_inserter(ends.back()));
      traces.push_back({row[0], row[1], List(gains), Party()});
    }
  ExpectTable(ends, kEnds);
  ExpectTable(traces, kTraces);
  // A kind that the factory can make but that no row has begun fails here, so a new one cannot
  // stay out of the tables unnoticed.
  EXPECT_THAT(BattleKindFactory::Names(), testing::IsSubsetOf(begun)) << "Add rows for the new kind to all tables.";
}

}  // namespace
}  // namespace sixfold
