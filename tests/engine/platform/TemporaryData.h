// A data folder of its own for one test; what is kept there starts empty and goes with it.
#pragma once
#include <stdlib.h>

#include <filesystem>
#include <string>

#include "engine/platform/Paths.h"

namespace sixfold {

class TemporaryData {
 public:
  TemporaryData() {
    std::string name = std::filesystem::temp_directory_path() / "sixfold-data-XXXXXX";
    if (!mkdtemp(name.data())) std::abort();
    folder = name;
    Paths::UseData(folder);
  }
  ~TemporaryData() {
    Paths::UseData({});
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
  }
  TemporaryData(const TemporaryData&) = delete;
  TemporaryData& operator=(const TemporaryData&) = delete;

  std::filesystem::path folder;
};

}  // namespace sixfold
