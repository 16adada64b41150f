// A disk in memory on which every single step can fail, and from which the power can be cut at every single step.
#pragma once
#include <cerrno>
#include <map>
#include <memory>

#include "engine/platform/Files.h"

namespace sixfold {

// `CrashDisk disk; StandIn<FileSystem> in(disk);`, then run a writer with failAt or haltAt counting up to its Steps().
class CrashDisk : public FileSystem {
 public:
  struct PowerCut {};  // raised by the step that halts and by all that follow until Restart
  // What the disk holds afterwards of that which was not synced: nothing; names without their new content; everything.
  enum class Left { Nothing, Names, Everything };
  static constexpr Left kAllLeft[] = {Left::Nothing, Left::Names, Left::Everything};

  int failAt = 0;  // this step, counted from 1, raises a FileError
  int haltAt = 0;  // before this step the power goes; of a write, half arrives
  int Steps() const { return steps_; }

  void Restart(Left left) {
    if (left == Left::Nothing) names_ = safeNames_;
    if (left != Left::Everything)
      for (const auto& [path, file] : names_) file->content = file->safe;
    for (const auto& [path, file] : names_) file->safe = file->content;
    safeNames_ = names_;
    open_.clear();
    steps_ = failAt = haltAt = 0;
  }

  void Put(const Path& path, ByteView bytes) {  // safe at once, and no step
    const Bytes content(bytes.begin(), bytes.end());
    names_[path] = safeNames_[path] = std::make_shared<File>(File{content, content});
  }

  bool Exists(const Path& path) override { return names_.contains(path); }
  Bytes Read(const Path& path) override { return Find("open", path)->content; }
  int Create(const Path& path) override {
    Step("create");
    auto& file = names_[path];
    if (!file) file = std::make_shared<File>();
    file->content.clear();
    open_[++lastOpen_] = file;
    return lastOpen_;
  }
  void Write(int file, ByteView bytes) override {
    Bytes& content = open_.at(file)->content;
    if (steps_ + 1 == haltAt) content.insert(content.end(), bytes.begin(), bytes.begin() + ptrdiff_t(bytes.size() / 2));
    Step("write");
    content.insert(content.end(), bytes.begin(), bytes.end());
  }
  void Sync(int file) override {
    Step("sync");
    open_.at(file)->safe = open_.at(file)->content;
  }
  void Close(int file) override { open_.erase(file); }
  void Rename(const Path& from, const Path& to) override {
    Step("rename");
    const auto file = Find("rename", from);
    names_.erase(from);
    names_[to] = file;
  }
  void Exchange(const Path& a, const Path& b) override {
    Step("exchange");
    const auto first = Find("exchange", a), second = Find("exchange", b);
    names_[a] = second;
    names_[b] = first;
  }
  void Link(const Path& existing, const Path& name) override {
    Step("link");
    if (Exists(name)) throw FileError("link", name, EEXIST);
    names_[name] = Find("link", existing);
  }
  void Unlink(const Path& path) override {
    Step("delete");
    Find("delete", path);
    names_.erase(path);
  }
  void SyncFolder(const Path&) override {
    Step("sync folder");
    safeNames_ = names_;
  }

 private:
  struct File {
    Bytes content, safe;
  };

  void Step(const char* name) {
    ++steps_;
    if (haltAt > 0 && steps_ >= haltAt) throw PowerCut();
    if (steps_ == failAt) throw FileError(name, {}, EIO);
  }
  std::shared_ptr<File> Find(const char* step, const Path& path) const {
    const auto found = names_.find(path);
    if (found == names_.end()) throw FileError(step, path, ENOENT);
    return found->second;
  }

  std::map<Path, std::shared_ptr<File>> names_, safeNames_;
  std::map<int, std::shared_ptr<File>> open_;
  int lastOpen_ = 0, steps_ = 0;
};

}  // namespace sixfold
