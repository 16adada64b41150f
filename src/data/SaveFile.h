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

  // Whatever happens meanwhile, the main file is the old one or the new one, whole. Raises when it stays the old one.
  static void Write(ByteView bytes);
  static void Delete();
  // Copies of what cannot be opened, under free names: the next write would replace it. False when there was nothing
  // new.
  static bool KeepAside();

 private:
  static Path Temporary();
};

}  // namespace sixfold
