/*
 * Checks how the game's records reach the disk and come back when writes fail, stop halfway or are
 * slow, and when files are damaged, too large, sealed in an older form or locked by another copy
 * of the program. Most tests set the gold, mark the records as changed and step the world, then
 * load and see by the gold which save survived. The fixture's disk counts its steps and can be
 * armed to fail at a chosen one, which lets loops try each step in turn. Arming also starts the
 * count again, so zero steps prove that nothing was written.
 */
#include "data/SaveManager.h"

#include <thread>

#include "Game.h"
#include "data/CloudSaveService.h"
#include "data/SaveGame.h"
#include "data/SlowDisk.h"
#include "engine/Engine.h"
#include "engine/platform/Base64.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Paths.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/TemporaryData.h"
#include "shell/AudioManager.h"
#include "slime/SlimeAdventureSystem.h"
#include "support/LongPlayed.h"

namespace sixfold {
namespace {

using testing::AnyOf;
using testing::ElementsAre;
using testing::HasSubstr;

const std::string kKey = Base64::Encode(AsBytes("0123456789abcdef0123456789abcdef"));

class SaveManagerTest : public SaveGame {
 protected:
  // Gives the save's text exactly this length.
  static void Fill(size_t length) {
    // The name is emptied first to measure the rest, then padded with letters of one byte each.
    // The length must not be below that rest, and the gold must keep its single digit afterwards.
    Player().SetLordSelected("");
    Player().SetLordSelected(std::string(length - Text().size(), 'x'));
  }
  // Counts the entries since the log was last cleared. Only the beginning has to match, so details
  // may follow.
  static auto Told(std::string_view text) {
    return std::ranges::count_if(Log::Entries(), [&](const LogEntry& entry) { return entry.text.starts_with(text); });
  }
};

// A disk that fails to read, for a moment or for good.
struct WornDisk : CrashDisk {
  // How many of the coming reads and checks for existence will throw. Writing is not affected.
  int failures = 0;
  bool Exists(const Path& path) override { return Fail(path), CrashDisk::Exists(path); }
  Bytes Read(const Path& path) override { return Fail(path), CrashDisk::Read(path); }
  void Fail(const Path& path) {
    if (failures > 0) --failures, throw FileError("read", path, EIO);
  }
};

// The writer stops at each of its steps in turn, and of the names that it changed any first part arrives.
TEST_F(SaveManagerTest, ACrashCostsNoMoreThanTheLastChange) {
  struct Case {
    bool canExchange, canLink, damagedBefore;
    // With a sound main file that is the save just before, 2. With a damaged one only the backup
    // is left, 1.
    int oldest;  // what may be loaded beside the newest
  };
  for (const auto& [canExchange, canLink, damagedBefore, oldest] :
       {Case{true, true, false, 2}, Case{false, true, false, 2}, Case{false, false, false, 2},
        Case{true, true, true, 1}, Case{false, true, true, 1}}) {
    // The bound comes from the run itself: each pass reports how many steps the writer took, and
    // the loop ends once the trouble lies beyond the last of them.
    for (int step = 0, steps = 0; step <= steps; ++step) {
      disk = CrashDisk();
      disk.canExchange = canExchange;
      disk.canLink = canLink;
      Save(1);
      Save(2);
      if (damagedBefore) disk.Damage(SaveFile::Main());
      disk.Arm(CrashDisk::Trouble::Halts, step);
      Save(3);
      steps = disk.Steps();

      // From none of the changed names reaching the disk up to all of them.
      for (int names = 0; names <= disk.PendingNames(); ++names) {
        SCOPED_TRACE(Format("exchange {0}, link {1}, damaged {2}, step {3}, names {4}", canExchange, canLink,
                            damagedBefore, step, names));
        CrashDisk left = disk.AfterCrash(names);
        const StandIn<FileSystem> after(left);
        ASSERT_THAT(Load(), AnyOf(oldest, 3));
        // Whatever the crash left lying about must not hinder the next save.
        Save(4);
        ASSERT_EQ(Load(), 4);
      }
    }
  }
}

// The device's key comes first: a save sealed with one that is lost would never open.
TEST_F(SaveManagerTest, ACrashInTheFirstSaveOfAllLeavesItOrNothing) {
  for (int step = 0, steps = 0; step <= steps; ++step) {
    disk = CrashDisk();
    disk.Arm(CrashDisk::Trouble::Halts, step);
    Save(1);
    steps = disk.Steps();
    for (int names = 0; names <= disk.PendingNames(); ++names) {
      SCOPED_TRACE(Format("step {0}, names {1}", step, names));
      CrashDisk left = disk.AfterCrash(names);
      const StandIn<FileSystem> after(left);
      // Either there is no game yet or the whole first one.
      ASSERT_THAT(Load(), AnyOf(-1, 1));
      Save(2);
      ASSERT_EQ(Load(), 2);
    }
  }
}

TEST_F(SaveManagerTest, AFailedWriteIsTriedAgainAtTheNextChangeOrPause) {
  for (int step = 0; step < 6; ++step) {
    SCOPED_TRACE(step);
    disk = CrashDisk();
    Save(1);
    Log::Clear();
    // Fails spoils a single step, after which the disk works again. Halts lasts until the disk is
    // armed anew.
    disk.Arm(CrashDisk::Trouble::Fails, step);
    Save(2, "Explore");
    const int steps = disk.Steps();
    world.Step();
    EXPECT_EQ(disk.Steps(), steps) << "not in every frame";
    EXPECT_TRUE(Log::Has("存档失败: step"));

    disk.Arm(CrashDisk::Trouble::Fails, 0);
    Save(3);
    // Save(3) has failed as well, and the pause tries again. The scene is still Explore, because
    // the save that named it never arrived and Save(3) named none.
    world.NotifyPause(true);
    EXPECT_EQ(Saved().player.gold, 3);
    EXPECT_EQ(Saved().sceneId, "Explore");
    // Two writes failed, but the player is told once.
    EXPECT_EQ(Told("存档失败，请检查存储空间"), 1);
  }
}

TEST_F(SaveManagerTest, AFailedWriteIsAlsoTriedAgainWhenNothingChanges) {
  Save(1);
  disk.Arm(CrashDisk::Trouble::Halts, 0);
  Save(2, "Explore");
  Player().gold = 99;  // half of a change, which is marked when it is whole
  const auto rest = [&] {
    for (int seconds = 0; seconds < 25; ++seconds) world.Step(1);
  };
  rest();
  // The first failure and two retries within 25 frames of a second each, so the retries keep a
  // distance.
  EXPECT_EQ(Told("存档失败: "), 3);
  EXPECT_EQ(Told("存档失败，请检查存储空间"), 1);
  disk.Arm(CrashDisk::Trouble::None, 0);
  rest();
  // What is retried is the text of the failed save, not the live records with their 99.
  EXPECT_EQ(Saved().player.gold, 2);
  EXPECT_EQ(Saved().sceneId, "Explore");
  Save(3);
  EXPECT_EQ(Saved().sceneId, "Town") << "the next save is one of its own";
}

// Both hold back the records, but what had failed before them is whole.
TEST_F(SaveManagerTest, QuittingInThePrologueOrAtASlimesCardsWritesWhatFailedBefore) {
  ExploreData& explore = DataManager::GetExploreData();
  const auto playPrologue = [&] { explore.StartPrologue("0", {}); };
  const auto pickCards = [&] {
    DataManager::GetSlimeAdventureData().StartNewRun({}, {});
    explore.BeginSlimeAdventureSession({}, {}, {}, true);
    SlimeAdventureSystem::HoldSave(true);
  };
  // Only the prologue is ended at the bottom of the loop. The slime's session stays open, so its
  // row has to come last.
  for (const std::function<void()>& holdBack : {std::function<void()>(playPrologue), {pickCards}}) {
    Save(1);
    disk.Arm(CrashDisk::Trouble::Fails, 0);
    Save(2);
    holdBack();
    Save(3);
    world.NotifyQuit();
    // The 2 had failed and is written on quitting. The 3 was marked while saving was held back and
    // must not get in.
    EXPECT_EQ(Saved().player.gold, 2);
    explore.EndPrologue();
  }
}

TEST_F(SaveManagerTest, ADiskThatStaysFullIsToldAgainAtEachReturnToTheTown) {
  const auto told = [] { return Told("存档失败，请检查存储空间"); };
  disk.Arm(CrashDisk::Trouble::Halts, 0);
  for (int run = 1; run <= 3; ++run) {
    Save(run, "Explore");
    Enter("Explore");
    Save(run);
    Save(run);
    // Further failures on the way add no message; the return to the town adds one. After the third
    // run that makes four.
    EXPECT_EQ(told(), run);
    Enter("Town");
    EXPECT_EQ(told(), run + 1);
  }
  disk.Arm(CrashDisk::Trouble::None, 0);
  Enter("Explore");
  Enter("Town");
  EXPECT_EQ(Saved().player.gold, 3) << "without another change";
  EXPECT_EQ(Saved().sceneId, "Town") << "not where an older save would have gone on";
  EXPECT_EQ(told(), 4);
}

// Else the old game would be written over the new file.
TEST_F(SaveManagerTest, LoadingRestoringAndDeletingDropWhatCouldNotBeWritten) {
  Save(1);
  const Bytes first = disk.Read(SaveFile::Main());
  // The plus turns each lambda into a plain function pointer, which gives the three of them a
  // common type.
  for (const auto& action :
       {+[](ByteView) { return SaveManager::Load(); }, +[](ByteView) { return SaveManager::DeleteSave(false); },
        +[](ByteView bytes) { return SaveManager::RestoreFromRawBytes(bytes); }}) {
    disk.Arm(CrashDisk::Trouble::Fails, 0);
    Save(2);
    EXPECT_TRUE(action(first));
    const bool exists = SaveManager::HasSave();
    // A pause would write anything still waiting, so it shows whether the failed 2 was really
    // dropped.
    world.NotifyPause(true);
    EXPECT_EQ(SaveManager::HasSave(), exists);
    if (exists) EXPECT_EQ(Saved().player.gold, 1);
  }
}

// Each case starts with gold 1 on the disk and gold 2 on its way there, and says what the disk holds in the end.
TEST_F(SaveManagerTest, FramesGoOnWhileTheDiskIsSlowButNothingOvertakesAWrite) {
  // With the fixture's manual clock each frame would wait for its save, and nothing could be
  // caught on its way.
  const StandIn<SystemClock> realClock(SystemClock::Real());
  Bytes first;
  struct Case {
    const char* name;
    std::function<void()> action;
    int gold;
    bool fails = false;
  };
  // HasSave() waits for the writer, so the 3 has arrived before the disk is examined.
  const Case cases[] = {{"the next save", [&] { Save(3), SaveManager::HasSave(); }, 3},
                        {"a pause", [&] { world.NotifyPause(true); }, 2},
                        {"quitting", [&] { world.NotifyQuit(); }, 2},
                        {"a pause after a failure", [&] { world.NotifyPause(true); }, 99, true},
                        {"loading", [&] { EXPECT_EQ(Load(), 2); }, 2},
                        {"deleting", [&] { EXPECT_TRUE(SaveManager::DeleteSave(false)); }, -1},
                        {"restoring", [&] { EXPECT_TRUE(SaveManager::RestoreFromRawBytes(first)); }, 1},
                        {"a backup",
                         [&] {
                           std::string hash;
                           EXPECT_NE(SaveManager::TryReadRawSaveForBackup(hash).value(), first);
                         },
                         2}};
  for (const auto& [name, action, gold, fails] : cases) {
    SCOPED_TRACE(name);
    SlowDisk slow;
    const StandIn<FileSystem> onSlow(slow);
    Save(1);
    EXPECT_TRUE(SaveManager::HasSave());  // this waits for it
    first = slow.Read(SaveFile::Main());
    if (fails) slow.Arm(CrashDisk::Trouble::Fails, 0);
    slow.Hold();
    Save(2);
    Player().gold = 99;  // half of a change, which is marked when it is whole
    // The disk is still held here, so this frame must return without waiting for it.
    world.Step();
    // Lets the disk go on a little later, when the action has already begun.
    slow.GoOnSoon();
    action();

    // What a kill at this moment would leave, with all the names that were changed. It must load
    // the same gold as the running game does.
    CrashDisk left = slow.AfterCrash(slow.PendingNames());
    EXPECT_EQ(Load(), gold);
    const StandIn<FileSystem> afterAKill(left);
    EXPECT_EQ(Load(), gold);
  }
}

TEST_F(SaveManagerTest, StoresTheSceneWhereTheGameGoesOn) {
  SaveManager::MarkDirty("Explore");
  // Save() marks without a scene, which must not wipe out the one asked for just before.
  Save(1);
  EXPECT_EQ(Saved().sceneId, "Explore");
  Save(2);
  EXPECT_EQ(Saved().sceneId, "Town");

  ExploreData& explore = DataManager::GetExploreData();
  explore.BeginSlimeTrialSession({}, "Mouse", 1);
  Save(3, "Explore");
  // During a slime trial the wish for Explore is overruled, but the gold is saved.
  EXPECT_EQ(Saved().sceneId, "Town");
  explore.EndSlimeAdventureSession();

  explore.StartPrologue("0", {});
  Save(4);
  EXPECT_EQ(Saved().player.gold, 3);
  explore.EndPrologue();

  Enter("Title");
  Save(5);
  world.NotifyPause(true);
  EXPECT_EQ(Saved().player.gold, 3) << "on the title nothing is saved, and the wish is forgotten";
  GameManager::SetQuitting(true);
  Save(6, "Town");
  EXPECT_EQ(Saved().player.gold, 3);
}

TEST_F(SaveManagerTest, GoesOnInTheTownWhenTheSceneIsUnknown) {
  for (const auto& [stored, loaded] :
       {std::pair("Explore", "Explore"), {"", "Town"}, {"Moon", "Town"}, {"Title", "Town"}}) {
    // An empty player is enough for the text to count as a save. Title is a scene too, but not one
    // to go on in.
    Put(SaveFile::Main(), SaveCrypto::Encrypt(Format(R"({"sceneId":"{0}","player":{}})", stored)));
    EXPECT_TRUE(SaveManager::Load());
    EXPECT_EQ(SaveManager::LoadedSceneId(), loaded);
  }
}

TEST_F(SaveManagerTest, ReadsEveryOlderFormAndSealsItAnew) {
  const std::string json = R"({"version":2,"sceneId":"Town","player":{"gold":77}})";
  // The checks build on each other: loading seals the file anew, and the next check starts from
  // that file. Reading for a backup must leave the file alone, yet already hand out the present
  // form.
  const auto check = [&](const char* what) {
    SCOPED_TRACE(what);
    std::string hash;
    const Bytes before = disk.Read(SaveFile::Main());
    const auto backup = SaveManager::TryReadRawSaveForBackup(hash);
    EXPECT_EQ(disk.Read(SaveFile::Main()), before);
    ASSERT_TRUE(backup);
    EXPECT_TRUE(SaveCrypto::TryDecrypt(*backup)->asNow);
    EXPECT_EQ(hash, SaveManager::HashJson(json));
    EXPECT_EQ(Load(), 77);
    const auto opened = SaveCrypto::TryDecrypt(disk.Read(SaveFile::Main()));
    ASSERT_TRUE(opened && opened->asNow);
    EXPECT_EQ(opened->json, json);
  };
  Put(SaveFile::Main(), AsBytes(json));
  check("plain text");
  check("with the device's key");
  // The file on the disk is still sealed with the device's key and has to open although another
  // key is set now.
  Settings::Set("save.key", kKey);
  check("the publisher has set a key since");

  // The older envelope is not compressed.
  const auto key = [](char label) {
    return Crypto::Sha256(AsBytes("0123456789abcdef0123456789abcdef" + std::string(1, label)));
  };
  const std::array<uint8_t, 16> vector{1, 2, 3};
  Bytes old = {'Q', 'V', 'L', 'T', 1};
  old.insert(old.end(), vector.begin(), vector.end());
  const Bytes text = Crypto::Encrypt(AsBytes(json), key('E'), vector);
  // The tag is made over header, vector and ciphertext before it is put between them.
  const auto tag = Crypto::HmacSha256(key('M'), {old, text});
  old.insert(old.end(), tag.begin(), tag.end());
  old.insert(old.end(), text.begin(), text.end());
  Put(SaveFile::Main(), old);
  check("version 1");
}

TEST_F(SaveManagerTest, FallsBackToTheBackupAndThenKeepsWhatItCannotRead) {
  Save(1);
  Save(2);
  disk.Damage(SaveFile::Main());
  // The main file held 2 and the backup 1. Loading also repairs the main file from the backup.
  EXPECT_EQ(Load(), 1);
  EXPECT_TRUE(Log::Has("主存档校验失败或缺失，已回退备份存档"));
  EXPECT_EQ(Saved().player.gold, 1);

  Save(3);
  Save(4);
  disk.Damage(SaveFile::Main());
  disk.Damage(SaveFile::Backup());
  const Bytes main = disk.Read(SaveFile::Main()), backup = disk.Read(SaveFile::Backup());
  // On a path += joins without a separator, so the copies lie beside the save under its name with
  // .lost1 and so on.
  const auto copy = [](int number) { return SaveFile::Main() += Format(".lost{0}", number); };
  // Uploads are running again, so the pause seen below can only come from this load.
  CloudSaveService::ResumeAutoUpload();
  EXPECT_EQ(Load(), -1);
  EXPECT_TRUE(CloudSaveService::IsAutoPaused()) << "the new game must not replace the last good copy";
  EXPECT_EQ(Load(), -1) << "the title loads twice";
  EXPECT_EQ(Player().servants.size(), 2u);
  Save(5);
  EXPECT_EQ(disk.Read(copy(1)), main);
  EXPECT_EQ(disk.Read(copy(2)), backup);
  // The second load must not set the same files aside again.
  EXPECT_FALSE(disk.Exists(copy(3)));
  EXPECT_EQ(Load(), 5);

  disk.Damage(SaveFile::Main());
  disk.Damage(SaveFile::Backup());
  const Bytes last = disk.Read(SaveFile::Main());
  disk.Arm(CrashDisk::Trouble::Fails, 0);  // no room for the copy
  EXPECT_EQ(Load(), -1);
  // When copying fails, the file itself is moved to the new name, which is why the main one is
  // gone.
  EXPECT_EQ(disk.Read(copy(3)), last);
  EXPECT_FALSE(disk.Exists(SaveFile::Main()));
}

TEST_F(SaveManagerTest, OneFailedReadLosesNothing) {
  WornDisk worn;
  const StandIn<FileSystem> onWorn(worn);
  // The backup now holds 2, so falling back at the first failed read would show.
  for (int gold = 1; gold <= 3; ++gold) Save(gold);
  worn.failures = 1;
  EXPECT_EQ(Load(), 3);
}

// It may work again by the time the new game is saved. Then the old one must not be replaced.
TEST_F(SaveManagerTest, AFailingDiskStartsANewGameAndKeepsTheOldOne) {
  WornDisk worn;
  const StandIn<FileSystem> onWorn(worn);
  Save(1);
  Save(2);
  const Bytes main = worn.Read(SaveFile::Main()), backup = worn.Read(SaveFile::Backup());
  CloudSaveService::ResumeAutoUpload();
  // More than a load will try, so neither the main file nor the backup can be read.
  worn.failures = 1000;
  EXPECT_EQ(Load(), -1);
  EXPECT_TRUE(CloudSaveService::IsAutoPaused());
  Save(7);
  worn.failures = 0;
  Save(8);
  Save(9);
  // Both old files were set aside, and the later saves 8 and 9 did not make further copies.
  EXPECT_EQ(worn.Read(SaveFile::Main() += ".lost1"), main);
  EXPECT_EQ(worn.Read(SaveFile::Main() += ".lost2"), backup);
  EXPECT_FALSE(worn.Exists(SaveFile::Main() += ".lost3"));
  EXPECT_EQ(Load(), 9);
}

// The last good copy is in the cloud, where a few uploads of the new game would push it out.
TEST_F(SaveManagerTest, AMissingSaveStopsTheUploadsOfABoundDevice) {
  const auto told = [] { return Log::Has("可在标题的「云存档」中恢复"); };
  EXPECT_EQ(Load(), -1);
  EXPECT_FALSE(CloudSaveService::IsAutoPaused() || told()) << "a new player";
  ASSERT_TRUE(CloudSaveService::Bind("0123456789AB", "1234567890ABCDEF"));
  EXPECT_EQ(Load(), -1);
  EXPECT_TRUE(CloudSaveService::IsAutoPaused() && told());
  Log::Clear();
  EXPECT_EQ(Load(), -1);
  EXPECT_FALSE(told()) << "they were paused before, as when the player has cleared the save";
  // The binding is not part of the fixture, so it is undone for the tests that follow.
  CloudSaveService::Disable();
}

TEST_F(SaveManagerTest, RefusesTextsThatWouldTakeForeverToRead) {
  Save(1);
  // One pattern repeated packs extremely well: the text passes the cloud's limit while the sealed
  // file stays below 100,000 bytes. So the limit must be put on the unpacked text.
  std::string json = R"({"player":{"gold":5,"bountySlots":[{})";
  while (json.size() < SaveCrypto::kMaxCloudText) json += ",{}";
  json += "]}}";
  const Bytes sealed = SaveCrypto::Encrypt(json);
  EXPECT_LT(sealed.size(), 100'000u);
  disk.Arm(CrashDisk::Trouble::None, 0);
  EXPECT_FALSE(SaveManager::RestoreFromRawBytes(AsBytes(json)));
  EXPECT_FALSE(SaveManager::RestoreFromRawBytes(sealed));
  // Both were refused before anything on the disk was touched.
  EXPECT_EQ(disk.Steps(), 0);
  EXPECT_EQ(Load(), 1);

  PlayForYears();
  EXPECT_LT(Text().size() * 5, SaveCrypto::kMaxCloudText) << "a collector's save must go up, too";
}

TEST_F(SaveManagerTest, KeepsTheOldFileWhenTheNewOneCouldNotBeReadAgain) {
  constexpr std::string_view kGems = "魂晶太多", kDisk = "存档失败，请检查存储空间";
  // A text of exactly the largest size must still be saved and read again.
  Fill(SaveCrypto::kMaxText);
  Save(1);
  EXPECT_EQ(Load(), 1);

  Player().SetLordSelected("");
  disk.Arm(CrashDisk::Trouble::Fails, 0);
  Save(2);
  Fill(SaveCrypto::kMaxText + 1);
  disk.Arm(CrashDisk::Trouble::None, 0);
  Save(3);
  world.NotifyPause(true);
  // Neither the 3, which is one byte too long, nor the 2 that failed before it is written, not
  // even at the pause.
  EXPECT_EQ(disk.Steps(), 0);
  EXPECT_EQ(Told(kDisk), 1);
  EXPECT_EQ(Told(kGems), 1);

  Player().SetLordSelected("");  // as when the gems are gone
  Save(4);
  EXPECT_EQ(Saved().player.gold, 4);
  Fill(SaveCrypto::kMaxText + 1);
  Save(5);
  // A save that succeeds in between makes the next refusal worth telling again.
  EXPECT_EQ(Told(kGems), 2);
  world.NotifyQuit();
  EXPECT_EQ(Load(), 4);
}

TEST_F(SaveManagerTest, OffersTheCloudOnlyWhatCouldComeBack) {
  std::string hash;
  Fill(SaveCrypto::kMaxCloudText);
  Save(1);
  EXPECT_TRUE(SaveManager::FitsCloud());
  const Bytes largest = SaveManager::TryReadRawSaveForBackup(hash).value();

  // One byte too many for the cloud, but still fine for the disk.
  Fill(SaveCrypto::kMaxCloudText + 1);
  Save(2);
  // The answer must be the same right after saving and after reading the file again.
  for (const bool loaded : {false, true}) {
    if (loaded) EXPECT_EQ(Load(), 2);
    EXPECT_FALSE(SaveManager::FitsCloud());
    EXPECT_FALSE(SaveManager::TryReadRawSaveForBackup(hash)) << "nor the backup, which would fit but is older";
  }
  EXPECT_FALSE(SaveManager::RestoreFromRawBytes(disk.Read(SaveFile::Main())));
  EXPECT_EQ(Saved().player.gold, 2);
  EXPECT_TRUE(SaveManager::RestoreFromRawBytes(largest));
  EXPECT_TRUE(SaveManager::FitsCloud());
  EXPECT_EQ(Load(), 1);
}

TEST_F(SaveManagerTest, ARestoreThatFailsLeavesTheSaveAsItWas) {
  for (int step = 0, steps = 0; step <= steps; ++step) {
    SCOPED_TRACE(step);
    disk = CrashDisk();
    Save(1);
    Save(2);
    const Bytes backup = SaveCrypto::Encrypt(R"({"player":{"gold":9}})");
    disk.Arm(CrashDisk::Trouble::Fails, step);
    const bool restored = SaveManager::RestoreFromRawBytes(backup);
    steps = disk.Steps();
    // The return value has to tell the truth at each step: 9 if restored, otherwise the newest
    // save, and never the 1 from the backup.
    EXPECT_EQ(Load(), restored ? 9 : 2);
  }
}

// An empty document would read as an empty game.
TEST_F(SaveManagerTest, TakesNothingForASaveThatHoldsNoPlayer) {
  Save(1);
  Save(2);
  // The last two are a text cut short and one with something behind its end.
  for (const char* json : {"{}", "[]", "null", "", R"({"player":null})", R"({"player":[]})", R"({"version":2})",
                           R"({"player":{"gold":5})", R"({"player":{}} x)"}) {
    SCOPED_TRACE(json);
    EXPECT_FALSE(SaveManager::RestoreFromRawBytes(AsBytes(json)));
    EXPECT_FALSE(SaveManager::RestoreFromRawBytes(SaveCrypto::Encrypt(json)));
    EXPECT_EQ(Saved().player.gold, 2);
  }
  Put(SaveFile::Main(), SaveCrypto::Encrypt("{}"));
  // The seal is sound, but without a player the file counts as unreadable and the backup is used.
  EXPECT_EQ(Load(), 1);
  EXPECT_TRUE(SaveManager::RestoreFromRawBytes(AsBytes(R"({"player":{"gold":9}})")));
  EXPECT_EQ(Player().gold, 1) << "the live records stay until the title loads";
  EXPECT_EQ(Load(), 9);
}

TEST_F(SaveManagerTest, DeletesTheSaveAndMayKeepThePrologue) {
  Player().MarkPrologueSeen(CrystalChoice::Dark);
  Player().MarkPrologueTrialDone();
  Save(1);
  Save(2);
  Enter("Title");
  EXPECT_TRUE(SaveManager::DeleteSave(true));
  // If it stayed, the fallback could bring the deleted game back.
  EXPECT_FALSE(disk.Exists(SaveFile::Backup()));
  EXPECT_EQ(Saved().sceneId, "Town");
  // Gold 0 and not -1: a file with a fresh game and the prologue's progress has taken the place of
  // the old one.
  EXPECT_EQ(Load(), 0);
  EXPECT_TRUE(Player().prologueSeen && Player().prologueTrialDone && !Player().prologueAwakeningDone);
  EXPECT_EQ(Player().prologueChoice, CrystalChoice::Dark);

  EXPECT_TRUE(SaveManager::DeleteSave(false));
  EXPECT_FALSE(SaveManager::HasSave());
  // Nothing was loaded since, so deleting resets the live records itself.
  EXPECT_FALSE(Player().prologueSeen);
  EXPECT_EQ(SaveManager::LoadedSceneId(), "");
}

TEST_F(SaveManagerTest, TheSecondCopyOfTheProgramWritesNothing) {
  Save(1);
  // A damaged main file with a good backup would normally be repaired on loading. Here the backup
  // may be read, but nothing written.
  disk.Damage(SaveFile::Main());
  Put(SaveFile::Backup(), AsBytes(R"({"player":{"gold":8}})"));
  // The node is gone only after the step. Then the lock below can be taken, as if by the copy that
  // was started first.
  Destroy(&SaveManager::Instance()->GetNode());
  world.Step();
  const InstanceLock first;
  disk.Arm(CrashDisk::Trouble::Fails, 0);
  EXPECT_EQ(Load(), 8);
  Save(2);
  EXPECT_FALSE(SaveManager::DeleteSave(false));
  EXPECT_FALSE(SaveManager::RestoreFromRawBytes(AsBytes(R"({"player":{}})")));
  Preferences::SetInt("Volume", 3);
  EXPECT_TRUE(Preferences::Save());
  EXPECT_EQ(disk.Steps(), 0);
  EXPECT_TRUE(Log::Has("游戏已在运行"));
}

// As when the player closes the game and starts it again at once.
TEST(SecondStart, WaitsForTheFirstToEndBeforeItReadsThePreferences) {
  Log::SetQuiet(true);
  GameManager::SetQuitting(false);
  auto first = std::make_unique<InstanceLock>();
  // The preferences are written before the lock is released. A start that did not wait for the
  // lock would miss the 0.25. The thread is joined before the lock's pointer is destroyed, as it
  // was declared later.
  const std::jthread ending([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    Files::Replace(Paths::Data() / "preferences.json", AsBytes(R"({"Setting_MusicVolume":0.25})"));
    first.reset();
  });
  Engine engine({.headless = true});
  StartGame();
  engine.SetDrawing(false);
  engine.Frame(0.02);
  EXPECT_EQ(AudioManager::MusicVolume(), 0.25f);
  EXPECT_TRUE(SaveManager::MayWrite());
}

// As when the program was once run as another user. Whether a second copy is running can't be told then.
TEST_F(SaveManagerTest, WithoutALockNothingIsWritten) {
  const TemporaryData data;
  // This has to be there before the step below lets the manager go and a new one tries for its
  // lock.
  std::filesystem::create_directory(data.folder / "lock");  // can't be opened as a file, whoever the test runs as
  Destroy(&SaveManager::Instance()->GetNode());
  world.Step();
  disk.Arm(CrashDisk::Trouble::Fails, 0);
  Save(1);
  EXPECT_EQ(disk.Steps(), 0);
  EXPECT_FALSE(SaveManager::MayWrite());
  EXPECT_TRUE(Log::Has("存档目录无法使用"));
}

TEST_F(SaveManagerTest, SavingLoadingAndSavingGivesTheSameText) {
  PlayForYears({.characters = 60, .soulGems = 400, .levels = 30});
  // The last two bytes begin a character of three. However they are written, loading and writing
  // again must not change the text once more.
  DataManager::GetPlayerData().SetLordSelected("a name cut in the mid\xE5\xA4");
  Save(7);
  const std::string saved = SaveCrypto::TryDecrypt(disk.Read(SaveFile::Main()))->json;
  EXPECT_EQ(Load(), 7);
  EXPECT_EQ(Difference(saved, Text()), "");
}

TEST_F(SaveManagerTest, ASaveAskedForAsThePrologueStartsIsWrittenAfterIt) {
  Save(1);
  Player().gold = 2;
  // Marked but not yet written, as no frame has passed when the prologue begins.
  SaveManager::MarkDirty();
  ExploreData& explore = DataManager::GetExploreData();
  explore.StartPrologue("0", {});
  world.Step();
  EXPECT_EQ(Saved().player.gold, 1);
  explore.LoadSnapshot(explore.ToSnapshot());  // ends it, and asks for no save
  world.Step();
  // The wish from before the prologue was kept and is carried out in the first frame after it.
  EXPECT_EQ(Saved().player.gold, 2);
}

}  // namespace
}  // namespace sixfold
