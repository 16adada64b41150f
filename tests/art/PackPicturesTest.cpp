/*
 * Runs the picture packer on a temporary folder and checks the .pixels files that it keeps beside
 * the PNG files. The one test runs it twice and changes, removes and breaks pictures in between.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/draw/Bitmap.h"
#include "engine/platform/TemporaryData.h"

namespace sixfold {
namespace {

namespace fs = std::filesystem;

struct PackPictures : testing::Test {
  PackPictures() { fs::create_directories(sprites / "UI"); }

  void Draw(const std::string& name, int side) const { ASSERT_TRUE(Bitmap(side, side).SavePng(sprites / name)); }
  int Side(const std::string& name) const { return Bitmap::Load(sprites / name).Width(); }
  bool Run() const {
    const std::string out = data.folder;
    return std::system((SIXFOLD_PACK_PICTURES " '" + out + "' 2>'" + out + "/said'").c_str()) == 0;
  }

  // Has to be declared before the path below, which is built from its folder.
  const TemporaryData data;
  const fs::path sprites = data.folder / "Assets/Sprites";
};

TEST_F(PackPictures, FollowsThePicturesAsTheyComeChangeAndGo) {
  for (const char* name : {"Kept.png", "Gone.png", "UI/Changed@half.png"}) Draw(name, 4);
  ASSERT_TRUE(Run());
  EXPECT_EQ(Side("UI/Changed@half.pixels"), 4);

  fs::remove(sprites / "Gone.png");
  Draw("UI/Changed@half.png", 6);  // an earlier drawing comes back from the cache
  // The new picture is now older than its packed file, so a packer that only looked for newer
  // sources would miss the change.
  fs::last_write_time(sprites / "UI/Changed@half.png", fs::file_time_type::clock::now() - std::chrono::hours(1));
  std::ofstream(sprites / "Broken.png") << "no picture";
  // The broken picture fails the run, yet the others must be up to date after it.
  EXPECT_FALSE(Run());
  EXPECT_EQ(Side("Kept.pixels"), 4);
  EXPECT_EQ(Side("UI/Changed@half.pixels"), 6);
  EXPECT_FALSE(fs::exists(sprites / "Gone.pixels"));
}

}  // namespace
}  // namespace sixfold
