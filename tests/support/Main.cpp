// Starts every test program: without a window or a sound device, and with an empty data folder for each test.
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include "challenges/BountySystem.h"
#include "engine/platform/Paths.h"
#include "engine/platform/Random.h"
#include "engine/platform/Settings.h"

class Isolation : public testing::EmptyTestEventListener {
 public:
  explicit Isolation(std::filesystem::path folder) : folder(std::move(folder)) {}

 private:
  void OnTestStart(const testing::TestInfo&) override {
    // No test asks the time of anybody outside: one that wants an answer names a server of its own.
    sixfold::Settings::Set("time.hosts", std::vector<std::string>());
    // No test finds the save or the preferences of an earlier one.
    setenv("SIXFOLD_DATA", (folder / std::to_string(++tests)).c_str(), 1);
    sixfold::Paths::UseData({});
    // No test goes on with the random numbers of an earlier one.
    sixfold::Random::Seed(1);
    sixfold::BountySystem::Rng().Seed(1);
  }

  const std::filesystem::path folder;
  int tests = 0;
};

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  setenv("DBUS_SESSION_BUS_ADDRESS", "disabled:", 1);  // or tests would write into the developer's keyring

  std::string data = std::filesystem::temp_directory_path() / "sixfold-test-XXXXXX";
  if (!mkdtemp(data.data())) return 1;
  setenv("SIXFOLD_DATA", data.c_str(), 1);
  testing::UnitTest::GetInstance()->listeners().Append(new Isolation(data));
  const int result = RUN_ALL_TESTS();
  std::error_code ignored;
  std::filesystem::remove_all(data, ignored);
  return result;
}
