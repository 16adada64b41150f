// Packs the game's pictures for fast loading: pack_pictures OUT
//
// Every X.png below OUT/Assets/Sprites gets an X.pixels beside it (see Bitmap.h). A packed picture carries the time of
// its PNG file, and is made again when the two differ: a drawing that comes back from the cache is older, not newer.
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>
#include <vector>

#include "engine/draw/Bitmap.h"

namespace sixfold {
namespace {

namespace fs = std::filesystem;

fs::path WithExtension(fs::path path, std::string_view extension) { return path.replace_extension(extension); }

bool IsCurrent(const fs::path& png) {
  std::error_code missing;
  return fs::last_write_time(WithExtension(png, kPackedExtension), missing) == fs::last_write_time(png);
}

// The time is set last, so the next run replaces a file that was written only in part.
bool Pack(const fs::path& png) {
  const fs::path packed = WithExtension(png, kPackedExtension);
  if (!Bitmap::Load(png).SavePacked(packed)) return false;
  fs::last_write_time(packed, fs::last_write_time(png));
  return true;
}

bool PackAll(const fs::path& folder) {
  std::vector<fs::path> changed, orphans;
  for (const fs::path& path : fs::recursive_directory_iterator(folder)) {
    if (path.extension() == ".png" && !IsCurrent(path)) changed.push_back(path);
    if (path.extension() == kPackedExtension && !fs::exists(WithExtension(path, ".png"))) orphans.push_back(path);
  }
  for (const fs::path& orphan : orphans) fs::remove(orphan);

  std::atomic<size_t> next = 0;
  std::atomic<bool> allPacked = true;
  const auto work = [&] {
    for (size_t i; (i = next++) < changed.size();) {
      if (Pack(changed[i])) continue;
      std::fprintf(stderr, "%s: cannot be packed\n", changed[i].c_str());
      allPacked = false;
    }
  };
  std::vector<std::jthread> helpers;
  for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) helpers.emplace_back(work);
  work();
  helpers.clear();
  return allPacked;
}

}  // namespace
}  // namespace sixfold

int main(int count, char** arguments) {
  if (count != 2 || !std::filesystem::is_directory(std::filesystem::path(arguments[1]) / "Assets/Sprites")) {
    std::fputs("Usage: pack_pictures OUT, where OUT is what tools/make_art has drawn\n", stderr);
    return 2;
  }
  return sixfold::PackAll(std::filesystem::path(arguments[1]) / "Assets/Sprites") ? 0 : 1;
}
