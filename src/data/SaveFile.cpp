#include "data/SaveFile.h"

#include <algorithm>
#include <cerrno>

#include "data/SaveManager.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"

namespace sixfold {
namespace {

using Path = SaveFile::Path;

Path With(Path path, std::string_view ending) { return path += ending; }

// The disk's format has no such operation. Any other failure is one.
bool IsUnsupported(const FileError& error) {
  constexpr int kCodes[] = {EINVAL, ENOSYS, ENOTSUP, EOPNOTSUPP, EPERM, EACCES, EMLINK};
  return std::ranges::find(kCodes, error.Code()) != std::end(kCodes);
}

template <class Step>
bool Try(Step step) {
  try {
    step();
    return true;
  } catch (const FileError& error) {
    if (IsUnsupported(error)) return false;
    throw;
  }
}

// The new file takes the main one's place, which becomes the backup. The main name is never without a whole file,
// except on disks that can neither exchange nor link.
void Install(const Path& made) {
  FileSystem& files = FileSystem::Current();
  const Path main = SaveFile::Main(), backup = SaveFile::Backup(), aside = With(main, ".old");
  if (!files.Exists(main)) {
    files.Rename(made, main);
  } else if (Try([&] { files.Exchange(made, main); })) {
    files.Rename(made, backup);
  } else if (Files::Delete(aside); Try([&] { files.Link(main, aside); })) {
    files.Rename(made, main);
    files.Rename(aside, backup);
  } else {
    Files::Delete(backup);
    files.Rename(main, backup);
    files.Rename(made, main);
  }
  files.SyncFolder(main.parent_path());
}

std::vector<Path> Copies() {
  std::vector<Path> copies;
  for (int number = 1;; ++number) {
    copies.push_back(With(SaveFile::Main(), Format(".lost{0}", number)));
    if (!Files::Exists(copies.back())) return copies;
  }
}

bool IsKept(const Bytes& bytes, const std::vector<Path>& copies) {
  return std::ranges::any_of(copies,
                             [&](const Path& copy) { return Files::Exists(copy) && Files::Read(copy) == bytes; });
}

// To the first free name, unless one of the copies holds the same.
bool Keep(const Path& path) {
  const std::vector<Path> copies = Copies();
  try {
    if (!Files::Exists(path)) return false;
    const Bytes bytes = Files::Read(path);
    if (IsKept(bytes, copies)) return false;
    Files::WriteSynced(copies.back(), bytes);
    return true;
  } catch (const FileError& error) {  // unreadable, or no room for a copy
    Log::Warning(std::string("无法复制存档，改为移开: ") + error.what());
  }
  FileSystem::Current().Rename(path, copies.back());
  return true;
}

}  // namespace

Path SaveFile::Main() { return Paths::Data() / SaveManager::kSaveFileName; }
Path SaveFile::Backup() { return With(Main(), ".bak"); }
Path SaveFile::Temporary() { return With(Main(), ".tmp"); }

void SaveFile::Write(ByteView bytes) {
  Files::WriteSynced(Temporary(), bytes);
  Install(Temporary());
}

void SaveFile::Delete() {
  try {
    Files::Delete(Temporary());
  } catch (const FileError& error) {
    Log::Warning(Format("删除存档临时文件失败: {0}", error.what()));
  }
  Files::Delete(Main());
  Files::Delete(Backup());
}

bool SaveFile::Exists() { return Files::Exists(Main()) || Files::Exists(Backup()); }

bool SaveFile::KeepAside() {
  const bool main = Keep(Main());
  return Keep(Backup()) || main;
}

}  // namespace sixfold
