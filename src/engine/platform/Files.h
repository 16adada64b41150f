// Files, read whole and replaced whole. Every failure is raised as a FileError.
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

// The single steps of which the writers of files are made, so that a test can fail or halt at each of them.
class FileSystem : public Service<FileSystem> {
 public:
  using Path = std::filesystem::path;
  static FileSystem& Real();
  virtual ~FileSystem() = default;

  virtual bool Exists(const Path& path) = 0;
  virtual Bytes Read(const Path& path) = 0;
  virtual int Create(const Path& path) = 0;          // for writing, emptied, readable by the user alone; a handle
  virtual void Write(int file, ByteView bytes) = 0;  // all of them
  virtual void Sync(int file) = 0;
  virtual void Close(int file) = 0;  // never raises: after Sync there is nothing left to fail
  virtual void Rename(const Path& from, const Path& to) = 0;
  virtual void Exchange(const Path& a, const Path& b) = 0;  // in one step; EINVAL where the disk's format can't
  virtual void Link(const Path& existing, const Path& name) = 0;
  virtual void Unlink(const Path& path) = 0;
  virtual void SyncFolder(const Path& folder) = 0;
};

class Files {
 public:
  using Path = std::filesystem::path;
  static bool Exists(const Path& path) { return FileSystem::Current().Exists(path); }
  static Bytes Read(const Path& path) { return FileSystem::Current().Read(path); }
  static std::optional<Bytes> Find(const Path& path);  // none when there is no such file

  // A new file on the disk itself, not only in its cache. Raises and removes it when a step fails.
  static void WriteSynced(const Path& path, ByteView bytes);
  // The old content or the new, whatever happens meanwhile; through "<path>.tmp".
  static void Replace(const Path& path, ByteView bytes);
  static void Delete(const Path& path);  // none there is fine
  // Renames a file that can't be used to "<path>.damaged", so that it is neither read again nor lost.
  static void PutAside(const Path& path);
};

}  // namespace sixfold
