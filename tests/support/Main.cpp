// Starts every test program: without a window or a sound device, and with a data folder of its own.
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include "engine/platform/Settings.h"

// No test asks the time of anybody outside: one that wants an answer names a server of its own.
class NoOutsideWorld : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    sixfold::Settings::Set("time.hosts", std::vector<std::string>());
  }
};

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);

  std::string data = std::filesystem::temp_directory_path() / "sixfold-test-XXXXXX";
  if (!mkdtemp(data.data())) return 1;
  setenv("SIXFOLD_DATA", data.c_str(), 1);
  testing::UnitTest::GetInstance()->listeners().Append(new NoOutsideWorld);
  const int result = RUN_ALL_TESTS();
  std::error_code ignored;
  std::filesystem::remove_all(data, ignored);
  return result;
}
