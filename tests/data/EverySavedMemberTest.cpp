// Every member of the save survives loading and saving. The members are found by reflection, so a new one is covered
// as soon as it is declared. If loading accepts only certain values for it, give it one in kValidSave.
#include <map>
#include <set>

#include "data/SaveGame.h"
#include "data/configs/ConfigTables.h"

namespace sixfold {
namespace {

// Values that have to fit each other or the configuration. All other lists and texts are filled by FillEmptyMembers.
constexpr const char* kValidSave = R"({
  "player": {
    "servants": [
      {"uid": "wolf", "characterId": "Wolf", "level": 3, "aptitude": [1, 2, 3, 4, 5, 6]},
      {"uid": "mage", "characterId": "InternMage", "level": 3, "gemPresetNames": ["a", "b", "c"],
       "gemPresetUids": ["", "", "", "", "", "", "", "", "", "", "", "", "", "", "", "", "", ""]}],
    "soulGems": [{"uid": "gem", "starCap": 3, "level": 2, "equippedServantUid": "mage"}],
    "trinkets": [{"trinketId": "ring", "wearerUid": "mage"}],
    "skinSelections": [{"characterId": "Wolf", "skinId": "skin"}],
    "unlockedSkins": [{"characterId": "Wolf", "skinId": "skin"}],
    "codexStats": [{"characterId": "NotOwned"}],
    "adventureRank": 3, "adventureAchievedMask": 7, "demonTrialUsedToday": 3,
    "prologueSeen": true, "monsterRankAutoCertifyDone": true, "soulGemAffixesConverted": true,
    "presetGemsLocked": true},
  "explore": {
    "levelId": "1", "hasMap": true, "hasPending": true, "hasPendingFrom": true,
    "map": {"width": 2, "height": 2, "tiles": [{"type": 1}, {"type": 1}, {"type": 1}, {"type": 1}]},
    "progress": {"levels": [{"levelId": "2", "width": 1, "height": 1, "explored": [true]}]},
    "slots": [{"uid": "mage", "hp": 5, "sp": 5}],
    "formationTeams": [{"key": 1, "slots": [{"uid": "wolf", "hp": 5, "sp": 5}]}]},
  "slimeAdventure": {
    "hasRun": true, "hasPendingTrial": true, "pendingTrialTypeIndex": 1,
    "currentRun": {
      "frontIds": ["Wolf"], "backIds": ["InternMage"], "teamStates": [{"characterId": "Wolf"}],
      "hasMap": true, "hasPending": true, "hasPendingFrom": true,
      "map": {"width": 2, "height": 2, "tiles": [{"type": 1}, {"type": 1}, {"type": 1}, {"type": 1}]}}}})";

constexpr const char* kSkins =
    R"([{"characterId": "Wolf", "skinId": "skin"}, {"characterId": "Wolf", "skinId": "skin2"},
                                   {"characterId": "InternMage", "skinId": "skin"}])";

// Members that can't take a second value by themselves.
const std::set<std::string> kFixedMembers = {
    // Written by the save manager.
    ".version", ".sceneId",
    // Read only to convert older saves.
    ".player.astralPityCount", ".player.prologueSeen", ".player.monsterRankAutoCertifyDone",
    ".player.soulGemAffixesConverted", ".player.presetGemsLocked", ".explore.team",
    // Tied to the number of tiles; AValidSaveIsWrittenBackUnchanged checks them.
    ".explore.map.width", ".explore.map.height", ".slimeAdventure.currentRun.map.width",
    ".slimeAdventure.currentRun.map.height"};

// --- Reflection

// Calls visit(path, value) for every number, flag and text. The path holds list indices: ".player.servants[1].level".
template <class T, class Visit>
void EachValue(T& value, const std::string& path, Visit&& visit) {
  if constexpr (IsRecord<T>) {
    value.EachMember([&](const char* name, auto& member) { EachValue(member, path + "." + name, visit); });
  } else if constexpr (kIsVector<T>) {
    for (size_t i = 0; i < value.size(); ++i) {
      typename T::value_type item = value[i];  // a copy, because std::vector<bool> has no references
      EachValue(item, Format("{0}[{1}]", path, i), visit);
      value[i] = item;
    }
  } else {
    visit(path, value);
  }
}

std::string WithoutIndices(std::string path) {
  for (size_t at; (at = path.find('[')) != path.npos;) path.erase(at, path.find(']') - at + 1);
  return path;
}

std::map<std::string, std::string> ValuesOf(GameSave save) {
  std::map<std::string, std::string> values;
  EachValue(save, "", [&](const std::string& path, const auto& value) { values[path] = WriteJson(value); });
  return values;
}

// Gives each empty list one entry. In new entries, numbers are 1 and texts are not empty, so that loading keeps them.
template <class T>
void FillEmptyMembers(T& value, bool isNew = false) {
  if constexpr (IsRecord<T>) {
    value.EachMember([&](const char*, auto& member) { FillEmptyMembers(member, isNew); });
  } else if constexpr (std::same_as<T, std::vector<bool>>) {
    if (value.empty()) value.push_back(true);
  } else if constexpr (kIsVector<T>) {
    for (auto& item : value) FillEmptyMembers(item, isNew);
    if (value.empty()) FillEmptyMembers(value.emplace_back(), true);
  } else if constexpr (std::same_as<T, std::string>) {
    if (isNew) value = "Wolf";
  } else if constexpr (!std::same_as<T, bool>) {
    if (isNew) value = T(1);
  }
}

// The values to try in place of `value`, of which loading has to accept one.
template <class T>
std::vector<T> Alternatives(const T& value) {
  if constexpr (std::same_as<T, bool>)
    return {!value};
  else if constexpr (std::same_as<T, std::string>)
    return {value + "2", "InternMage", "Wolf", "mage", "wolf", ""};
  else if constexpr (std::is_enum_v<T>)
    return {T(int(value) + 1)};
  else
    return {T(value + 1), T(value - 1)};
}

struct AnyValue {
  template <class T>
  operator T() const;
};

// The number of data members of an aggregate: the most initialisers that it accepts.
template <class T, class... Values>
constexpr size_t CountDeclaredMembers() {
  if constexpr (requires { T{Values{}..., AnyValue{}}; })
    return CountDeclaredMembers<T, Values..., AnyValue>();
  else
    return sizeof...(Values);
}

template <class T>
void ExpectAllMembersListed(const std::string& path) {
  if constexpr (kIsVector<T>) {
    ExpectAllMembersListed<typename T::value_type>(path);
  } else if constexpr (IsRecord<T>) {
    size_t listed = 0;
    T().EachMember([&]<class Member>(const char* name, Member&) {
      ++listed;
      ExpectAllMembersListed<Member>(path + "." + name);
    });
    if constexpr (std::is_aggregate_v<T>)
      EXPECT_EQ(listed, CountDeclaredMembers<T>()) << "SIXFOLD_RECORD does not list every member of " << path;
  }
}

class EverySavedMember : public SaveGame {
 protected:
  EverySavedMember() {
    ReadJson(kValidSave, filled);
    FillEmptyMembers(filled);
  }
  // Through the file into the records of a new game, and from there into the file again.
  GameSave LoadAndSave(const GameSave& save) {
    Put(SaveFile::Main(), SaveCrypto::Encrypt(WriteJson(save)));
    EXPECT_NE(Load(), -1);
    SaveManager::MarkDirty();
    world.Step();
    return Saved();
  }
  // Whether some other value at `path` comes back as it was put in.
  bool KeepsAnotherValue(const GameSave& valid, const std::string& path) {
    GameSave save = valid;
    std::vector<std::string> alternatives;
    EachValue(save, "", [&]<class T>(const std::string& at, const T& value) {
      if (at != path) return;
      for (const T& other : Alternatives(value))
        if (other != value) alternatives.push_back(WriteJson(other));
    });
    return std::ranges::any_of(alternatives, [&](const std::string& json) {
      EachValue(save, "", [&](const std::string& at, auto& value) {
        if (at == path) ReadJson(json, value);
      });
      return ValuesOf(LoadAndSave(save))[path] == json;
    });
  }

  ConfigOverride skins{{{"Assets/Configs/SkinConfigs/Test.json", kSkins}}};
  GameSave filled;
};

TEST_F(EverySavedMember, IsListedInItsRecord) { ExpectAllMembersListed<GameSave>("save"); }

TEST_F(EverySavedMember, AValidSaveIsWrittenBackUnchanged) {
  const GameSave valid = LoadAndSave(filled);
  EXPECT_EQ(Difference(WriteJson(valid), WriteJson(LoadAndSave(valid))), "");
  EXPECT_TRUE(valid.explore.map.IsWhole() && valid.slimeAdventure.currentRun.map.IsWhole());
}

TEST_F(EverySavedMember, KeepsAValueOfItsOwn) {
  std::set<std::string> lost;
  for (const auto& [path, value] : ValuesOf(filled)) lost.insert(WithoutIndices(path));
  for (const std::string& member : kFixedMembers) EXPECT_TRUE(lost.erase(member)) << member << " no longer exists";

  const GameSave valid = LoadAndSave(filled);
  for (const auto& [path, value] : ValuesOf(valid))
    if (lost.contains(WithoutIndices(path)) && KeepsAnotherValue(valid, path)) lost.erase(WithoutIndices(path));
  for (const std::string& member : lost) ADD_FAILURE() << "save" << member << " does not survive loading and saving";
}

}  // namespace
}  // namespace sixfold
