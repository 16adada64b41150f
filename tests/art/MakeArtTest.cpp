/*
 * Runs the real drawing tool as a separate process on small SVG files and judges it by its exit
 * status, its messages, the PNG files and the index it leaves. The fixture gives every test a
 * folder with copies of the two scripts, so that sources, cache and output stay together and apart
 * from the repository. Draw writes a source, Run starts the tool and keeps what it said, and the
 * other helpers read the result. Tests that run the tool more than once depend on the cache and
 * the output of their earlier runs.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <sstream>
#include <string>

namespace {

namespace fs = std::filesystem;
using nlohmann::json;
using testing::HasSubstr;
using testing::Not;

// A repository of its own in a temporary folder, with the real tool.
class MakeArt : public testing::Test {
 protected:
  void SetUp() override {
    // The six X's are replaced in place by mkdtemp, so the name has to be a writable string and
    // root can be taken from it only afterwards.
    std::string name = (fs::temp_directory_path() / "make_art.XXXXXX").string();
    ASSERT_TRUE(mkdtemp(name.data()));
    root = name;
    fs::create_directories(root / "tools");
    // The scripts are looked up below the current directory, so the test has to be started from
    // the top of the repository.
    for (const char* tool : {"tools/make_art", "tools/art_strokes.py"})
      fs::copy(fs::current_path() / tool, root / tool);
  }
  void TearDown() override { fs::remove_all(root); }

  // Writing a name again replaces the drawing, which is how the tests change one between two runs.
  void Draw(const std::string& name, const std::string& attributes, const std::string& body = "<path d='M0 0H9V9Z'/>") {
    const fs::path path = root / "art" / (name + ".svg");
    fs::create_directories(path.parent_path());
    std::ofstream(path) << "<svg xmlns='http://www.w3.org/2000/svg' " << attributes << ">" << body << "</svg>";
  }

  bool Run() {
    const std::string folder = root.string();
    // The cache lies in the test's folder too, so no run can find pictures drawn by another test.
    // Both output channels end up in one file.
    const std::string command = "XDG_CACHE_HOME=" + folder + "/cache " + folder + "/tools/make_art " + folder +
                                "/out >" + folder + "/said 2>&1";
    const int status = std::system(command.c_str());
    said = Read(root / "said");
    return status == 0;
  }

  // A file that is not there reads as empty text, which Size reports as 0 by 0.
  static std::string Read(const fs::path& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
  }
  fs::path Made(const std::string& name) const { return root / "out/Assets" / (name + ".png"); }
  json Index() const { return json::parse(Read(root / "out/Assets/sprites.json")); }

  // Width and height as the PNG's header tells them.
  std::pair<int, int> Size(const std::string& name) const {
    const std::string png = Read(Made(name));
    if (png.size() < 24) return {};
    // A PNG holds its width at byte 16 and its height at byte 20, each in four bytes with the
    // highest first. The lower two are enough here: 301 is stored as 0 0 1 45, and 1 * 256 + 45
    // gives 301. The casts keep bytes above 127 from turning negative.
    const auto number = [&](size_t at) {
      return static_cast<unsigned char>(png[at + 2]) * 256 + static_cast<unsigned char>(png[at + 3]);
    };
    return {number(16), number(20)};
  }

  fs::path root;
  std::string said;
};

TEST_F(MakeArt, DrawsEachPictureTwiceAndListsIt) {
  Draw("Sprites/UI/Frame", "width='301' height='64' data-border='8 9 10 11'");
  Draw("Sprites/Hero", "width='40' height='80' data-pivot='0.5 0'");
  ASSERT_TRUE(Run()) << said;
  EXPECT_EQ(Size("Sprites/UI/Frame"), std::pair(301, 64));
  // Half of 301 is 150.5 and is rounded up to 151.
  EXPECT_EQ(Size("Sprites/UI/Frame@half"), std::pair(151, 32));
  // The halves are not listed, and as the whole index is compared, an entry too many fails as
  // well.
  EXPECT_EQ(Index(), json::parse(R"({
    "Assets/Sprites/UI/Frame.png": {"width": 301, "height": 64, "border": [8, 9, 10, 11]},
    "Assets/Sprites/Hero.png": {"width": 40, "height": 80, "pivot": [0.5, 0]}})"));
}

TEST_F(MakeArt, DrawsOnlyWhatChangedAndDropsWhatIsGone) {
  Draw("Kept", "width='10' height='10'");
  Draw("Changed", "width='10' height='10'");
  Draw("Gone", "width='10' height='10'");
  ASSERT_TRUE(Run()) << said;
  // With nothing changed, the second run has to be silent.
  ASSERT_TRUE(Run()) << said;
  EXPECT_EQ(said, "");

  Draw("Changed", "width='120' height='10'");
  fs::remove(root / "art/Gone.svg");
  // The source of this picture stays as it was, so only the missing output can tell the tool to
  // draw it again.
  fs::remove(Made("Kept@half"));
  ASSERT_TRUE(Run()) << said;
  EXPECT_EQ(Size("Changed"), std::pair(120, 10));
  EXPECT_EQ(Size("Kept@half"), std::pair(5, 5));
  EXPECT_FALSE(fs::exists(Made("Gone")));
  EXPECT_EQ(Index().size(), 2u);
}

TEST_F(MakeArt, FollowsWhatADrawingTakesFromOthers) {
  // This drawing has no size and only lends its pieces to others, so no picture is made of it.
  const auto parts = [&](const std::string& shape) {
    Draw("Sprites/Parts", "", "<circle id='round' r='5'/><g id='eye'><use href='#round'/>" + shape + "</g>");
  };
  parts("");
  Draw("Sprites/Hero", "width='40' height='80'", "<g id='head'><use href='Parts.svg#eye' x='9' y='9'/></g>");
  // The piece comes by way of two files: this one takes the head from Hero.svg, which takes the
  // eye from Parts.svg, which takes the circle from itself.
  Draw("Sprites/Head/Hero", "width='20' height='20'", "<use href='../Hero.svg#head'/>");
  Draw("Sprites/Lost", "width='20' height='20'", "<use href='Parts.svg#nose'/>");
  // One broken drawing fails the run, but the others are still drawn, and the picture read below
  // comes from this very run.
  EXPECT_FALSE(Run());
  EXPECT_THAT(said, HasSubstr("art/Sprites/Lost.svg: there is no piece \"Parts.svg#nose\""));
  EXPECT_FALSE(fs::exists(Made("Sprites/Parts")));
  const std::string before = Read(Made("Sprites/Head/Hero"));

  parts("<path d='M0 0H9V9Z'/>");
  // The result is not checked, as Lost.svg is still broken and keeps failing the run.
  Run();
  EXPECT_NE(Read(Made("Sprites/Head/Hero")), before);

  Draw("Sprites/Twin", "width='40' height='80'", "<use href='Hero.svg'/>");
  Run();
  EXPECT_EQ(Read(Made("Sprites/Twin")), Read(Made("Sprites/Hero")));
}

TEST_F(MakeArt, DrawsMovingDrawingsMomentByMoment) {
  const auto burst = [&](const std::string& frames) {
    Draw("Burst", "width='40' height='40' data-frames='" + frames + "'",
         "<rect height='40'><animate attributeName='width' values='0;40'/></rect>");
  };
  burst("4");
  Draw("Still", "width='40' height='40'", "<rect height='40' width='15'/>");
  ASSERT_TRUE(Run()) << said;
  // The width grows from 0 to 40 over four equal spans, and each picture shows the middle of its
  // span: the second is at 1.5 / 4 of the way, which is a width of 15.
  EXPECT_EQ(Read(Made("Burst_2")), Read(Made("Still")));
  EXPECT_NE(Read(Made("Burst_4")), Read(Made("Still")));
  EXPECT_EQ(Index().size(), 5u);

  burst("2");
  ASSERT_TRUE(Run()) << said;
  EXPECT_TRUE(fs::exists(Made("Burst_2")));
  EXPECT_FALSE(fs::exists(Made("Burst_3")));
}

TEST_F(MakeArt, NamesBrokenDrawingsUntilTheyAreMended) {
  Draw("Good", "width='10' height='10'");
  Draw("Unclosed", "width='10' height='10'", "<g>");
  Draw("NoSize", "viewBox='0 0 10 10'");
  Draw("LostGradient", "width='10' height='10'", "<path d='M0 0H9V9Z' fill='url(#brass)'/>");
  Draw("OtherFile", "width='10' height='10'", "<image href='Good.png' width='9' height='9'/>");
  Draw("AllBorder", "width='10' height='10' data-border='5 0 5 0'");
  // The second run finds nothing changed and still has to name the broken drawings, so a failure
  // must not be remembered as done.
  for (int run = 0; run < 2; ++run) {
    EXPECT_FALSE(Run());
    for (const char* name : {"Unclosed", "NoSize", "LostGradient", "OtherFile", "AllBorder"})
      EXPECT_THAT(said, HasSubstr("art/" + std::string(name) + ".svg: "));
    EXPECT_THAT(said, Not(HasSubstr("Good.svg")));
    EXPECT_EQ(Size("Good"), std::pair(10, 10));
  }
}

}  // namespace
