// A disk in memory that can be stopped at any moment, as by a crash or an empty battery.
//
// Unsynced data may be lost: a file's content since its last sync, and a folder's name changes since its last sync, of
// which any prefix may have reached the disk.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/platform/Files.h"

class CrashDisk : public sixfold::FileSystem {
 public:
  enum class Trouble {
    None,
    Fails,  // that one step fails; later ones work
    Halts,  // that step and all later ones fail
  };
  bool canExchange = true, canLink = true;

  void Arm(Trouble trouble, int step) { trouble_ = trouble, troubleAt_ = step, steps_ = 0; }
  int Steps() const { return steps_; }  // modifying steps since Arm
  int PendingNames() const { return int(pending_.size()); }
  CrashDisk AfterCrash(int namesThatArrived) const;
  void Damage(const Path& path);

  bool Exists(const Path& path) override { return names_.contains(path); }
  sixfold::Bytes Read(const Path& path) override { return At(path)->now; }
  int Create(const Path& path) override;
  void Write(int file, sixfold::ByteView bytes) override;
  void Sync(int file) override;
  void Close(int) override {}
  void Rename(const Path& from, const Path& to) override;
  void Exchange(const Path& a, const Path& b) override;
  void Link(const Path& existing, const Path& name) override;
  void Unlink(const Path& path) override;
  void SyncFolder(const Path& folder) override;

 private:
  struct Content {
    sixfold::Bytes now;
    bool synced = false;
  };
  using Names = std::map<Path, std::shared_ptr<Content>>;
  using Change = std::function<void(Names&)>;
  std::shared_ptr<Content> At(const Path& path) const;
  void Step();
  void Apply(Change change);

  Names names_, onDisk_;
  std::vector<Change> pending_;
  std::vector<std::shared_ptr<Content>> files_;
  Trouble trouble_ = Trouble::None;
  int troubleAt_ = 0, steps_ = 0;
};
