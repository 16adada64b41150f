// The save's files in the data folder.
#pragma once
#include <filesystem>

#include "engine/platform/Bytes.h"

namespace sixfold {

class SaveFile {
 public:
  using Path = std::filesystem::path;
  static Path Main();
  static Path Backup();  // the main one before the last write

  // Atomic: even after a crash the main file is either the old or the new one. Throws if it stays the old one.
  static void Write(ByteView bytes);
  static void Delete();
  static bool Exists();  // either of the two
  // Copies unreadable save files to unused names, so that the next write doesn't destroy them. Returns false if there
  // was nothing new to copy. Throws if a file could be neither copied nor moved.
  static bool KeepAside();

 private:
  static Path Temporary();
};

}  // namespace sixfold
