#include "engine/platform/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <system_error>
#include <utility>

namespace sixfold {
namespace {

using Path = std::filesystem::path;

// Calls until no signal interrupts.
template <class F>
auto Retry(F call) {
  auto result = call();
  while (result == -1 && errno == EINTR) result = call();
  return result;
}

class Handle {
 public:
  Handle(const char* step, const Path& path, int flags)
      : file_(Retry([&] { return open(path.c_str(), flags | O_CLOEXEC, 0600); })) {
    if (file_ == -1) throw FileError(step, path, errno);
  }
  ~Handle() {
    if (file_ != -1) close(file_);
  }
  Handle(const Handle&) = delete;
  Handle& operator=(const Handle&) = delete;
  int Number() const { return file_; }
  int Release() { return std::exchange(file_, -1); }

 private:
  int file_;
};

// Refuses anything else, without waiting for the other end of a pipe.
class RegularFile : public Handle {
 public:
  RegularFile(const char* step, const Path& path, int flags) : Handle(step, path, flags | O_NONBLOCK) {
    if (fstat(Number(), &info_) != 0) throw FileError("stat", path, errno);
    if (!S_ISREG(info_.st_mode)) throw FileError(step, path, S_ISDIR(info_.st_mode) ? EISDIR : EINVAL);
  }
  size_t Length() const { return size_t(info_.st_size); }

 private:
  struct stat info_;
};

class DiskFiles : public FileSystem {
 public:
  bool Exists(const Path& path) override {
    struct stat info;
    if (stat(path.c_str(), &info) == 0) return true;
    if (errno == ENOENT || errno == ENOTDIR) return false;
    throw FileError("stat", path, errno);
  }

  Bytes Read(const Path& path) override {
    const RegularFile file("open", path, O_RDONLY);
    Bytes bytes(file.Length() + 1);  // one more shows the end without growing
    size_t length = 0;
    while (true) {
      const ssize_t got = Retry([&] { return read(file.Number(), bytes.data() + length, bytes.size() - length); });
      if (got == -1) throw FileError("read", path, errno);
      if (got == 0) break;
      length += size_t(got);
      if (length == bytes.size()) bytes.resize(length * 2);
    }
    bytes.resize(length);
    return bytes;
  }

  int Create(const Path& path) override {
    return RegularFile("create", path, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW).Release();
  }

  void Write(int file, ByteView bytes) override {
    while (!bytes.empty()) {
      const ssize_t done = Retry([&] { return write(file, bytes.data(), bytes.size()); });
      if (done == -1) throw FileError("write", {}, errno);
      bytes = bytes.subspan(size_t(done));
    }
  }

  void Sync(int file) override {
    if (Retry([&] { return fsync(file); }) != 0) throw FileError("sync", {}, errno);
  }

  void Close(int file) override { close(file); }

  void Rename(const Path& from, const Path& to) override {
    if (rename(from.c_str(), to.c_str()) != 0) throw FileError("rename", from, errno);
  }

  void Exchange(const Path& a, const Path& b) override {
    if (renameat2(AT_FDCWD, a.c_str(), AT_FDCWD, b.c_str(), RENAME_EXCHANGE) != 0)
      throw FileError("exchange", a, errno);
  }

  void Link(const Path& existing, const Path& name) override {
    if (link(existing.c_str(), name.c_str()) != 0) throw FileError("link", existing, errno);
  }

  void Unlink(const Path& path) override {
    if (unlink(path.c_str()) != 0) throw FileError("delete", path, errno);
  }

  void SyncFolder(const Path& folder) override {
    const Handle file("open", folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY);
    // Some disks have no such thing for folders; they keep names safe in another way.
    if (Retry([&] { return fsync(file.Number()); }) != 0 && errno != EINVAL) throw FileError("sync", folder, errno);
  }
};

Path WithEnding(Path path, const char* ending) { return path += ending; }

bool IsMissing(const FileError& error) { return error.Code() == ENOENT || error.Code() == ENOTDIR; }

// After a failure, which is the one to report.
void Discard(const Path& path) {
  try {
    FileSystem::Current().Unlink(path);
  } catch (const FileError&) {
  }
}

}  // namespace

FileError::FileError(const char* step, const std::filesystem::path& path, int code)
    : std::runtime_error(std::string(step) + (path.empty() ? "" : " " + path.string()) + ": " +
                         std::generic_category().message(code)),
      code_(code) {}

FileSystem& FileSystem::Real() {
  static DiskFiles files;
  return files;
}

Bytes Files::Read(const Path& path) {
  try {
    return FileSystem::Current().Read(path);
  } catch (const FileError& error) {
    if (IsMissing(error)) throw;
  }
  return FileSystem::Current().Read(path);
}

std::optional<Bytes> Files::Find(const Path& path) {
  try {
    return Read(path);
  } catch (const FileError& error) {
    if (IsMissing(error)) return std::nullopt;
    throw;
  }
}

void Files::WriteSynced(const Path& path, ByteView bytes) {
  FileSystem& files = FileSystem::Current();
  const int file = files.Create(path);
  try {
    files.Write(file, bytes);
    files.Sync(file);
  } catch (const FileError&) {
    files.Close(file);
    Discard(path);
    throw;
  }
  files.Close(file);
}

void Files::Replace(const Path& path, ByteView bytes) {
  const Path made = WithEnding(path, ".tmp");
  WriteSynced(made, bytes);
  try {
    FileSystem::Current().Rename(made, path);
  } catch (const FileError&) {
    Discard(made);
    throw;
  }
  FileSystem::Current().SyncFolder(path.parent_path());
}

void Files::Delete(const Path& path) {
  try {
    FileSystem::Current().Unlink(path);
  } catch (const FileError& error) {
    if (IsMissing(error)) return;
    throw;
  }
  FileSystem::Current().SyncFolder(path.parent_path());
}

void Files::PutAside(const Path& path) { FileSystem::Current().Rename(path, WithEnding(path, ".damaged")); }

}  // namespace sixfold
