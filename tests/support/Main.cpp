// Starts every test program: without a window or a sound device, and with a data folder of its own.
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);

  std::string data = std::filesystem::temp_directory_path() / "sixfold-test-XXXXXX";
  if (!mkdtemp(data.data())) return 1;
  setenv("SIXFOLD_DATA", data.c_str(), 1);
  const int result = RUN_ALL_TESTS();
  std::error_code ignored;
  std::filesystem::remove_all(data, ignored);
  return result;
}
