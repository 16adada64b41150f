/*
 * Resolves the data folder once, creates it and remembers it in Chosen(), where an empty path
 * means that nothing is chosen yet. InstanceLock then takes an advisory lock on a file in that
 * folder and records whether another process holds it.
 */
#include "engine/platform/Paths.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <system_error>
#include <thread>

#include "engine/core/Log.h"

namespace sixfold {
namespace {

using Path = std::filesystem::path;

Path FromEnvironment(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

Path UserData() {
  // A relative XDG_DATA_HOME is ignored, as the XDG specification demands.
  if (const Path folder = FromEnvironment("XDG_DATA_HOME"); folder.is_absolute()) return folder / "sixfold";
  Path home = FromEnvironment("HOME");
  if (home.empty())
    if (const passwd* user = getpwuid(getuid())) home = user->pw_dir;
  return home / ".local/share/sixfold";
}

// A folder that the user named and that is there already keeps its rights: it may serve others too.
void Make(const Path& folder, bool own) {
  std::error_code error;
  std::filesystem::create_directories(folder.parent_path(), error);
  if (mkdir(folder.c_str(), 0700) == 0) return;
  // Saved at once, because the is_directory() call below may change errno.
  const int code = errno;
  if (!std::filesystem::is_directory(folder, error)) {
    Log::Error("无法创建数据目录 " + folder.string() + ": " + std::generic_category().message(code));
  } else if (own && chmod(folder.c_str(), 0700) != 0) {
    Log::Warning("无法保护数据目录 " + folder.string() + ": " + std::generic_category().message(errno));
  }
}

Path& Chosen() {
  static Path folder;
  return folder;
}

}  // namespace

const Path& Paths::Data() {
  if (Chosen().empty()) {
    const Path named = FromEnvironment("SIXFOLD_DATA");
    Chosen() = std::filesystem::absolute(named.empty() ? UserData() : named);
    Make(Chosen(), named.empty());
  }
  return Chosen();
}

void Paths::UseData(const Path& folder) {
  // An empty folder only clears the choice, so the next Data() reads the environment again.
  Chosen() = folder.empty() ? folder : std::filesystem::absolute(folder);
  if (!folder.empty()) Make(Chosen(), false);
}

InstanceLock::InstanceLock(const Path& folder, std::chrono::milliseconds patience)
    : file_(open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
  constexpr std::chrono::milliseconds kPause(50);
  // At least one attempt is made, even with no patience. With 120 ms it tries at 120, 70, 20 and
  // -30 left, so it sleeps three times, 150 ms in all.
  for (; file_ != -1; patience -= kPause) {
    if (flock(file_, LOCK_EX | LOCK_NB) == 0) return;
    if (errno != EWOULDBLOCK || patience <= patience.zero()) break;
    std::this_thread::sleep_for(kPause);
  }
  otherIsRunning_ = file_ != -1 && errno == EWOULDBLOCK;  // any other failure: a disk without locks
  if (!otherIsRunning_) Log::Warning("无法锁定数据目录: " + std::generic_category().message(errno));
}

InstanceLock::~InstanceLock() {
  // Closing the descriptor gives up the lock; the file itself stays.
  if (file_ != -1) close(file_);
}

}  // namespace sixfold
