// Loading the configuration of the finished game: as many records, of the same size, in as many files.
#include <filesystem>
#include <fstream>
#include <sstream>

#include "bench/Goal.h"
#include "data/configs/ConfigTables.h"

namespace sixfold {
namespace {

// Files of several records each, as people write them.
class GameData {
 public:
  // Writes one folder for each kind of record. The two numbers are the records in all and the
  // records in one file, so 600 skills at 10 each become 60 files, and 100 levels at 1 each become
  // 100.
  GameData() {
    Write("CharacterConfigs", 150, 10, [](int i) {
      // The JSON's own braces stand unescaped beside {0}, so these patterns need a Format that
      // replaces numbered placeholders only.
      return Format(R"({"characterId": "Character{0}", "characterName": "灰狼之王", "race": "Monster", "gender": "Male",
        "spritePath": "Assets/Sprites/Character/Human_Monster/Character{0}.png", "headPath": "Assets/Sprites/Head/Human_Monster/Head_Character{0}.png",
        "initAttributes": {"Strength": 15, "Intelligence": 4, "Constitution": 14, "Tenacity": 8, "Agility": 16, "Luck": 13},
        "aiId": "Wolf", "dropExp": 35, "dropGold": 14, "skills": ["Skill{0}", "Skill1", "Skill2", "Skill3"], "assistSkill": "Skill4"})",
                    i);
    });
    Write("SkillConfigs", 600, 10, [](int i) {
      return Format(
          R"({"skillId": "Skill{0}", "skillName": "黏液喷吐", "skillTargetType": "EnemyFront", "spGain": 20, "element": "Fire",
        "description": "对前排所有敌人造成魔法攻击力60%的伤害，并使其速度降低15%，持续2回合。",
        "skillActions": [{"type": "PlayEffect", "param": "Splash", "delay": 0.2}, {"type": "CauseDamage", "param": "60%MagicAttack"},
          {"type": "ApplyStatus"}, {"type": "AddBuff", "param": "ReduceSpeed,2,15%"}]})",
          i);
    });
    // The count comes from the enum, so each buff id gets one record and the table grows with
    // BuffId.
    Write("BuffConfigs", EnumCount<BuffId>(), 100, [](int i) {
      return Format(
          R"({"BuffId": "{0}", "Name": "物攻提升", "Icon": "Assets/Sprites/Buff/Buff_{0}.png", "Once": true, "TipText": "物攻提升"})",
          ToName(BuffId(i)));
    });
    Write("ItemConfigs", 60, 10, [](int i) {
      return Format(R"({"itemId": "Item{0}", "itemName": "治疗药水", "icon": "Assets/Sprites/UI/Item/Item_{0}.png",
        "description": "一口喝下，恢复一名同伴30%的生命。对倒下的同伴无效。", "price": 60, "effectType": "HealHp", "effectParam": "30%"})",
                    i);
    });
    Write("LevelConfigs", 100, 1, [](int i) {
      std::string tiles;
      // One tile for each place of the map below, which is 11 wide and 30 high: 330 tiles. The
      // three numbers have to change together.
      for (int tile = 0; tile < 11 * 30; ++tile) {
        tiles += tile ? "," : "";
        // The order of the cases decides the mix. Multiples of 5 become enemies first, 66 of the
        // 330; multiples of 9 that are left become 29 rewards; the other 235 are roads. Tile 45
        // fits both and is an enemy.
        if (tile % 5 == 0)
          tiles +=
              R"({"type": "Enemy", "enemies": [{"enemyId": "Character1", "level": 5}, {"enemyId": "Character2", "level": 6}]})";
        else if (tile % 9 == 0)
          tiles += R"({"type": "Reward", "reward": {"items": [{"itemId": "Item1", "count": 1}]}})";
        else
          tiles += R"({"type": "Road"})";
      }
      return Format(
          R"({"levelId": "{0}", "regionId": "Forest", "map": {"width": 11, "height": 30, "startX": 5, "startY": 0, "tiles": [{1}]}})",
          i, tiles);
    });
    Write("UIConfigs", 100, 20, [](int i) {
      return Format(
          R"({"UIName": "PnlPanel{0}", "PrefabPath": "Assets/Prefabs/UI/PnlPanel{0}.prefab", "CanvasType": "Normal"})",
          i);
    });
    Write("DialogueConfigs", 60, 2, [](int i) {
      std::string lines =
          R"({"mode": "Left", "speakerName": "盾卫少女", "text": "唤魔师大人，非常荣幸能在您的麾下效力！", "portrait": "Assets/Sprites/Head/Npc/Head_Altar.png"})";
      return Format(R"({"dialogueId": "Dialogue{0}", "lines": [{1}, {1}, {1}, {1}, {1}]})", i, lines);
    });
  }
  ~GameData() { std::filesystem::remove_all(root_); }

  // Gives each file a path as the game has it, such as "Assets/Configs/SkillConfigs/10.json". The
  // directory iterator promises no order, so nothing may depend on which file comes first.
  std::vector<ConfigFile> Read() const {
    std::vector<ConfigFile> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root_)) {
      if (!entry.is_regular_file()) continue;
      std::ostringstream text;
      text << std::ifstream(entry.path(), std::ios::binary).rdbuf();
      files.push_back(
          {"Assets/Configs/" + std::filesystem::relative(entry.path(), root_).string(), std::move(text).str()});
    }
    return files;
  }

 private:
  template <class Make>
  void Write(const std::string& kind, int count, int inOneFile, Make make) {
    std::filesystem::create_directories(root_ / kind);
    // Each file is named after its first record: 150 records at 10 each give 0.json, 10.json and
    // so on up to 140.json. The min below ends the last file early if the count doesn't divide
    // evenly.
    for (int first = 0; first < count; first += inOneFile) {
      std::ofstream file(root_ / kind / (ToText(first) + ".json"));
      for (int i = first; i < std::min(first + inOneFile, count); ++i) file << (i == first ? "[" : ",\n") << make(i);
      file << "]";
    }
  }
  // The object's address in the name keeps two that live at once in this process apart. The path
  // is set before the constructor's body runs, which already writes to it.
  std::filesystem::path root_ =
      std::filesystem::temp_directory_path() / ("sixfold-configs-" + ToText(uint64_t(uintptr_t(this))));
};

void LoadConfiguration(benchmark::State& state) {
  const GameData data;
  for (auto _ : state) {
    ConfigTables tables;
    // Reading the files is part of the measured time, along with parsing them into tables that
    // start empty.
    tables.Replace(data.Read());
    // A load with problems may have skipped work, so the first problem is reported instead of a
    // time.
    if (!tables.problems.empty()) state.SkipWithError(tables.problems[0].c_str());
  }
  TimeGoal(150);
}
BENCHMARK(LoadConfiguration)->Iterations(1);  // each load stays in memory

}  // namespace
}  // namespace sixfold
