// Where the program keeps its files.
#pragma once
#include <chrono>
#include <filesystem>

namespace sixfold {

class Paths {
 public:
  // The user's own folder for saves and settings, made on first use, closed to others. SIXFOLD_DATA names another.
  static const std::filesystem::path& Data();
  static void UseData(const std::filesystem::path& folder);  // from now on; empty: the usual one
};

// A lock on the data folder, by which a second copy of the program detects the first. One that is just ending may need
// some time for its last save.
class InstanceLock {
 public:
  explicit InstanceLock(const std::filesystem::path& folder = Paths::Data(), std::chrono::milliseconds patience = {});
  ~InstanceLock();
  InstanceLock(const InstanceLock&) = delete;
  InstanceLock& operator=(const InstanceLock&) = delete;
  bool OtherIsRunning() const { return otherIsRunning_; }
  // False also when the lock can't be opened, as when it belongs to another user: then nobody knows who else is
  // running.
  bool MayWrite() const { return file_ != -1 && !otherIsRunning_; }

 private:
  int file_ = -1;
  bool otherIsRunning_ = false;
};

}  // namespace sixfold
