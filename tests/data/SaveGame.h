// A running world with a disk of its own, to save and load on.
#pragma once
#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "data/SlimeAdventureData.h"
#include "data/saves/GameSave.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemClock.h"
#include "explore/ExploreData.h"
#include "shell/GameManager.h"
#include "support/CrashDisk.h"

namespace sixfold {

class SaveGame : public testing::Test {
 protected:
  SaveGame() {
    Log::SetQuiet(true);
    Log::Clear();
    GameManager::SetQuitting(false);
    Settings::Set("save.key", "");
    world.buildScene = [](const std::string&, Node&) { return true; };
    Enter("Town");
    DataManager::InitData();
  }
  void Enter(const std::string& scene) {
    world.LoadScene(scene)->AllowActivation();
    world.Step();
  }
  void Save(int gold, const std::string& scene = "") {
    Player().gold = gold;
    SaveManager::MarkDirty(scene);
    world.Step();
  }
  // The gold of the saved game, or -1 when there is none. The live records are a new game's before.
  int Load() {
    DataManager::InitData();
    return SaveManager::Load() ? Player().gold : -1;
  }
  static std::string Text() {
    GameSave save;
    save.sceneId = "Town";
    save.player = DataManager::GetPlayerData().ToSnapshot();
    save.explore = DataManager::GetExploreData().ToSnapshot();
    save.slimeAdventure = DataManager::GetSlimeAdventureData().ToSnapshot();
    return WriteJson(save);
  }
  // Where two long texts part; empty when they are equal.
  static std::string Difference(std::string_view a, std::string_view b) {
    if (a == b) return {};
    const size_t at = size_t(std::ranges::mismatch(a, b).in1 - a.begin()), from = at - std::min<size_t>(at, 60);
    return std::string(a.substr(from, 120)) + "\n  but  " + std::string(b.substr(from, 120));
  }
  void Put(const std::filesystem::path& path, ByteView bytes) {
    const int file = disk.Create(path);
    disk.Write(file, bytes);
    disk.Sync(file);
  }
  GameSave Saved() {
    GameSave save;
    ReadJson(SaveCrypto::TryDecrypt(disk.Read(SaveFile::Main())).value().json, save);
    return save;
  }

  ManualClock clock;  // on which each frame waits for its save
  StandIn<SystemClock> clockIn{clock};
  CrashDisk disk;
  StandIn<FileSystem> in{disk};
  World world;
};

}  // namespace sixfold
