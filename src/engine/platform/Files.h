// Reads and replaces whole files. Every failure throws a FileError.
#pragma once
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "engine/platform/Bytes.h"
#include "engine/platform/Service.h"

namespace sixfold {

// "rename save.json.tmp: No space left on device"
class FileError : public std::runtime_error {
 public:
  FileError(const char* step, const std::filesystem::path& path, int code);
  int Code() const { return code_; }  // an errno value

 private:
  int code_;
};

// The primitive file operations. A test can replace them, to fail or halt at any step.
class FileSystem : public Service<FileSystem> {
 public:
  using Path = std::filesystem::path;
  static FileSystem& Real();
  virtual ~FileSystem() = default;

  virtual bool Exists(const Path& path) = 0;
  virtual Bytes Read(const Path& path) = 0;          // regular files only: a pipe would block the game
  virtual int Create(const Path& path) = 0;          // truncates; readable only by the user; returns a handle
  virtual void Write(int file, ByteView bytes) = 0;  // all of them
  virtual void Sync(int file) = 0;
  virtual void Close(int file) = 0;  // never throws: after Sync, nothing can fail
  virtual void Rename(const Path& from, const Path& to) = 0;
  virtual void Exchange(const Path& a, const Path& b) = 0;  // atomic; EINVAL if the file system can't do it
  virtual void Link(const Path& existing, const Path& name) = 0;
  virtual void Unlink(const Path& path) = 0;
  virtual void SyncFolder(const Path& folder) = 0;
};

class Files {
 public:
  using Path = std::filesystem::path;
  static bool Exists(const Path& path) { return FileSystem::Current().Exists(path); }
  static Bytes Read(const Path& path);                 // tries twice: what can't be read is often replaced
  static std::optional<Bytes> Find(const Path& path);  // empty when there is no such file

  // Writes a new file and syncs it to the disk. If a step fails, it removes the file and throws.
  static void WriteSynced(const Path& path, ByteView bytes);
  // Replaces a file atomically, through "<path>.tmp".
  static void Replace(const Path& path, ByteView bytes);
  static void Delete(const Path& path);  // a missing file is not an error
  // Renames a file that can't be used to "<path>.damaged", so that it is neither read again nor lost.
  static void PutAside(const Path& path);
};

}  // namespace sixfold
