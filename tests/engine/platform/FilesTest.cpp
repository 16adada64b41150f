#include "engine/platform/Files.h"

#include <gmock/gmock.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/platform/CrashDisk.h"
#include "engine/platform/TemporaryData.h"

namespace sixfold {
namespace {

using testing::AnyOf;
using testing::HasSubstr;

std::string TextOf(const std::filesystem::path& path) { return AsText(Files::Read(path)); }
int Rights(const std::filesystem::path& path) {
  struct stat info{};
  return stat(path.c_str(), &info) == 0 ? int(info.st_mode & 0777) : -1;
}

TEST(Files, ReplaceSurvivesAPowerCutAtEveryStep) {
  CrashDisk disk;
  const StandIn<FileSystem> in(disk);
  int halts = 0;
  for (const CrashDisk::Left left : CrashDisk::kAllLeft) {
    bool finished = false;
    for (int step = 1; !finished; ++step) {
      disk.Put("save", AsBytes("old"));
      disk.haltAt = step;
      try {
        Files::Replace("save", AsBytes("new"));
        finished = true;
      } catch (const CrashDisk::PowerCut&) {
        ++halts;
      }
      disk.Restart(left);
      EXPECT_THAT(TextOf("save"), AnyOf("new", finished ? "new" : "old")) << "step " << step;
    }
  }
  EXPECT_EQ(halts, 3 * 5);  // create, write, sync, rename, sync the folder
}

TEST(Files, AFailedReplaceIsRaisedAndLeavesTheOldFileAlone) {
  CrashDisk disk;
  const StandIn<FileSystem> in(disk);
  for (int step = 1; step <= 4; ++step) {
    disk.Put("save", AsBytes("old"));
    disk.failAt = step;
    EXPECT_THROW(Files::Replace("save", AsBytes("new")), FileError);
    EXPECT_EQ(TextOf("save"), "old") << "step " << step;
    EXPECT_FALSE(Files::Exists("save.tmp")) << "step " << step;
    disk.Restart(CrashDisk::Left::Everything);
  }
}

TEST(Files, TheRealDisk) {
  const TemporaryData data;
  const auto a = data.folder / "a", b = data.folder / "b";
  Bytes large(3 << 20);
  for (size_t i = 0; i < large.size(); ++i) large[i] = uint8_t(i * 7 >> 3);
  Files::Replace(a, large);
  EXPECT_EQ(Files::Read(a), large);
  EXPECT_EQ(Rights(a), 0600);
  EXPECT_FALSE(Files::Exists(data.folder / "a.tmp"));

  Files::Replace(b, AsBytes("b"));
  FileSystem::Real().Exchange(a, b);
  EXPECT_EQ(TextOf(a), "b");
  FileSystem::Real().Link(a, data.folder / "c");
  EXPECT_EQ(TextOf(data.folder / "c"), "b");
  Files::PutAside(a);
  EXPECT_EQ(TextOf(data.folder / "a.damaged"), "b");
  EXPECT_EQ(Files::Find(a), std::nullopt);
  Files::Delete(b);
  Files::Delete(b);
  EXPECT_FALSE(Files::Exists(b));
  EXPECT_EQ(Files::Read("/proc/self/cmdline").empty(), false);  // states a length of 0
}

TEST(Files, FailuresSayWhatTheSystemSays) {
  const TemporaryData data;
  const auto message = [](auto step) -> std::string {
    try {
      step();
    } catch (const FileError& error) {
      return error.what();
    }
    return "nothing raised";
  };
  EXPECT_THAT(message([&] { Files::Read(data.folder / "none"); }), HasSubstr("none: No such file or directory"));
  EXPECT_THAT(message([&] { Files::Read(data.folder); }), HasSubstr("Is a directory"));
  EXPECT_THAT(message([&] { Files::Replace(data.folder / "no/where", {}); }), HasSubstr("No such file or directory"));
}

// Opening a pipe waits for its other end, and a device may never end.
TEST(Files, OnlyRegularFilesAreReadAndWritten) {
  const TemporaryData data;
  ASSERT_EQ(mkfifo((data.folder / "pipe").c_str(), 0600), 0);
  for (const std::filesystem::path& path : {data.folder / "pipe", std::filesystem::path("/dev/zero")}) {
    EXPECT_THROW(Files::Read(path), FileError);
    EXPECT_THROW(Files::WriteSynced(path, AsBytes("x")), FileError);
    EXPECT_TRUE(Files::Exists(path));
  }
}

TEST(Paths, TheDataFolderIsTheUsersAlone) {
  const TemporaryData data;
  setenv("XDG_DATA_HOME", data.folder.c_str(), 1);
  const std::string named = getenv("SIXFOLD_DATA");
  unsetenv("SIXFOLD_DATA");
  std::filesystem::create_directory(data.folder / "sixfold");
  chmod((data.folder / "sixfold").c_str(), 0755);
  Paths::UseData({});
  EXPECT_EQ(Paths::Data(), data.folder / "sixfold");
  EXPECT_EQ(Rights(Paths::Data()), 0700);

  setenv("SIXFOLD_DATA", (data.folder / "new/one").c_str(), 1);
  Paths::UseData({});
  EXPECT_EQ(Paths::Data(), data.folder / "new/one");
  EXPECT_EQ(Rights(Paths::Data()), 0700);
  setenv("SIXFOLD_DATA", named.c_str(), 1);
  unsetenv("XDG_DATA_HOME");
}

TEST(Paths, ASecondCopySeesTheFirst) {
  const TemporaryData data;
  const auto otherCopySees = [&] {
    const pid_t child = fork();
    if (child == 0) _exit(InstanceLock(data.folder).OtherIsRunning() ? 1 : 0);
    int status = 0;
    waitpid(child, &status, 0);
    return WEXITSTATUS(status) == 1;
  };
  {
    const InstanceLock lock;
    EXPECT_FALSE(lock.OtherIsRunning());
    EXPECT_TRUE(otherCopySees());
  }
  EXPECT_FALSE(otherCopySees());
}

TEST(Paths, ACopyThatIsJustEndingIsAwaited) {
  auto ending = std::make_unique<InstanceLock>();
  const std::jthread end([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    ending.reset();
  });
  EXPECT_FALSE(InstanceLock(Paths::Data(), std::chrono::minutes(1)).OtherIsRunning());
}

}  // namespace
}  // namespace sixfold
