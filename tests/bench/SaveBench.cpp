// A long-played record: 300 characters, 3,000 soul gems, 200 levels.
#include "bench/Goal.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "data/SlimeAdventureData.h"
#include "data/saves/GameSave.h"
#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/platform/SystemClock.h"
#include "engine/platform/TemporaryData.h"
#include "explore/ExploreData.h"
#include "support/LongPlayed.h"

namespace sixfold {
namespace {

// The disk without waiting for it: how long that takes is its own affair, and printed beside the rest.
class UnsyncedFiles : public FileSystem {
 public:
  // Every call but the two syncs goes through to the real disk, so the save file exists afterwards
  // and its size can be read.
  bool Exists(const Path& path) override { return disk.Exists(path); }
  Bytes Read(const Path& path) override { return disk.Read(path); }
  int Create(const Path& path) override { return disk.Create(path); }
  void Write(int file, ByteView bytes) override { disk.Write(file, bytes); }
  // Returns at once. The bytes have already been handed to the disk by Write, so the save can be
  // read back without a sync.
  void Sync(int) override {}
  void Close(int file) override { disk.Close(file); }
  void Rename(const Path& from, const Path& to) override { disk.Rename(from, to); }
  void Exchange(const Path& a, const Path& b) override { disk.Exchange(a, b); }
  void Link(const Path& existing, const Path& name) override { disk.Link(existing, name); }
  void Unlink(const Path& path) override { disk.Unlink(path); }
  void SyncFolder(const Path&) override {}

 private:
  FileSystem& disk = FileSystem::Real();
};

class SaveBench : public benchmark::Fixture {
 public:
  // The temporary data and the clock have to be in place before the world is made and the record
  // filled. The save written at the end gives Load a file to read.
  void SetUp(benchmark::State&) override {
    data.emplace();
    clockIn.emplace(clock);
    world = std::make_unique<World>();
    PlayForYears();
    SaveManager::MarkDirty();
    world->Step();
  }
  // Undone in the reverse order, so that the world ends while its clock and its data folder are
  // still there.
  void TearDown(benchmark::State&) override {
    world.reset();
    clockIn.reset();
    data.reset();
  }
  GameSave Snapshot() {
    GameSave save;
    save.player = DataManager::GetPlayerData().ToSnapshot();
    save.explore = DataManager::GetExploreData().ToSnapshot();
    save.slimeAdventure = DataManager::GetSlimeAdventureData().ToSnapshot();
    return save;
  }
  ManualClock clock;  // on which each frame waits for its save
  // Optional, because the benchmark library builds a fixture when it is registered, long before it
  // runs. Until SetUp fills these three, the rest of the program keeps the real clock and folder.
  std::optional<StandIn<SystemClock>> clockIn;
  std::optional<TemporaryData> data;
  std::unique_ptr<World> world;
};

BENCHMARK_F(SaveBench, Write)(benchmark::State& state) {
  UnsyncedFiles files;
  const StandIn<FileSystem> in(files);
  for (auto _ : state) {
    // Marked anew in each iteration, so that each step has a save to write.
    SaveManager::MarkDirty();
    world->Step();
  }
  TimeGoal(12);
  // In thousands of bytes: 250,000 bytes print as 250.
  Measure("file", double(std::filesystem::file_size(SaveFile::Main())) / 1000, "KB");
}

// The same loop on the real file system. It sets no goal, since the result depends on the disk.
BENCHMARK_F(SaveBench, WriteWithTheDisksOwnSync)(benchmark::State& state) {
  for (auto _ : state) {
    SaveManager::MarkDirty();
    world->Step();
  }
}

BENCHMARK_F(SaveBench, Load)(benchmark::State& state) {
  // A failed load ends the run with an error, so it cannot pass for a fast one.
  for (auto _ : state)
    if (!SaveManager::Load()) state.SkipWithError("not loaded");
  TimeGoal(40);
}

BENCHMARK_F(SaveBench, CopyTheRecords)(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Snapshot());
}

BENCHMARK_F(SaveBench, WriteTheText)(benchmark::State& state) {
  // Taken before the loop, so that only the writing of the text is timed.
  const GameSave save = Snapshot();
  for (auto _ : state) benchmark::DoNotOptimize(WriteJson(save));
  Measure("length", double(WriteJson(save).size()) / 1e6, "MB");
}

BENCHMARK_F(SaveBench, PackAndSeal)(benchmark::State& state) {
  // The text is ready before the loop, which leaves only the encryption to be timed.
  const std::string json = WriteJson(Snapshot());
  for (auto _ : state) benchmark::DoNotOptimize(SaveCrypto::Encrypt(json));
}

}  // namespace
}  // namespace sixfold
