/*
 * Keeps two tables of names, the current one and the one a crash would leave, with the changes
 * between them in a queue. Operations that modify the disk pass through Step, which counts them
 * and raises the armed failure. Name changes then go through Apply, and SyncFolder brings the two
 * tables together. AfterCrash builds a new disk from the older table and part of the queue.
 */
#include "support/CrashDisk.h"

#include <cerrno>

#include "engine/core/Text.h"

using namespace sixfold;

std::shared_ptr<CrashDisk::Content> CrashDisk::At(const Path& path) const {
  const auto found = names_.find(path);
  if (found == names_.end()) throw FileError("open", path, ENOENT);
  return found->second;
}

// Called before the change it stands for, so a failed step leaves the disk as it was. Armed at 2,
// Fails hits only the third step, and Halts hits the third and all after it.
void CrashDisk::Step() {
  const int step = steps_++;
  if ((trouble_ == Trouble::Fails && step == troubleAt_) || (trouble_ == Trouble::Halts && step >= troubleAt_))
    throw FileError("step", ToText(step), EIO);
}

void CrashDisk::Apply(Change change) {
  change(names_);
  pending_.push_back(std::move(change));
}

// Replays the first namesThatArrived queued changes, from 0 up to PendingNames(), in their order.
CrashDisk CrashDisk::AfterCrash(int namesThatArrived) const {
  CrashDisk disk;
  disk.canExchange = canExchange;
  disk.canLink = canLink;
  disk.names_ = onDisk_;
  for (int i = 0; i < namesThatArrived; ++i) pending_[size_t(i)](disk.names_);
  for (auto& [path, content] : disk.names_) {
    // The copy keeps the new disk from changing the content of this one.
    content = std::make_shared<Content>(*content);
    // Unsynced content loses its second half: 9 bytes become 4.
    if (!content->synced) content->now.resize(content->now.size() / 2);
  }
  disk.onDisk_ = disk.names_;
  return disk;
}

void CrashDisk::Damage(const Path& path) {
  Bytes& bytes = At(path)->now;
  ++bytes[bytes.size() / 2];
}

int CrashDisk::Create(const Path& path) {
  Step();
  if (const auto known = names_.find(path); known != names_.end()) {
    *known->second = {};
    files_.push_back(known->second);
  } else {
    files_.push_back(std::make_shared<Content>());
    Apply([path, content = files_.back()](Names& names) { names[path] = content; });
  }
  return int(files_.size()) - 1;
}

void CrashDisk::Write(int file, ByteView bytes) {
  Step();
  Content& content = *files_[size_t(file)];
  content.now.insert(content.now.end(), bytes.begin(), bytes.end());
  content.synced = false;
}

void CrashDisk::Sync(int file) {
  Step();
  files_[size_t(file)]->synced = true;
}

void CrashDisk::Rename(const Path& from, const Path& to) {
  At(from);
  Step();
  Apply([from, to](Names& names) {
    names[to] = names[from];
    names.erase(from);
  });
}

void CrashDisk::Exchange(const Path& a, const Path& b) {
  At(a), At(b);
  // Refusals come before Step, so they use up no step number.
  if (!canExchange) throw FileError("exchange", a, EINVAL);
  Step();
  Apply([a, b](Names& names) { std::swap(names[a], names[b]); });
}

void CrashDisk::Link(const Path& existing, const Path& name) {
  At(existing);
  if (Exists(name)) throw FileError("link", name, EEXIST);
  if (!canLink) throw FileError("link", name, EPERM);
  Step();
  Apply([existing, name](Names& names) { names[name] = names[existing]; });
}

void CrashDisk::Unlink(const Path& path) {
  At(path);
  Step();
  Apply([path](Names& names) { names.erase(path); });
}

void CrashDisk::SyncFolder(const Path&) {
  Step();
  onDisk_ = names_;
  pending_.clear();
}
