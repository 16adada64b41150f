// The program: reads its options, opens the window and runs the game.
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "Game.h"
#include "engine/Engine.h"
#include "engine/assets/AssetRoots.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/Font.h"

using namespace sixfold;

namespace {

constexpr const char* kUsage = R"(Usage: sixfold [OPTION]...
  --headless          run without a window
  --seconds N         quit after N seconds
  --picture FILE.png  write the last frame to a file
  --help              show this text

Environment:
  SIXFOLD_PAINTER     who draws: "cpu", the processor (default), or "gpu", the graphics chip
  SIXFOLD_DATA        the folder for saves and preferences
  SIXFOLD_ASSETS      the folder that holds "Assets"
)";

// An unset or empty variable means the processor, and case does not matter. Another value throws,
// which main reports on stderr with exit code 1.
PainterChoice ChosenPainter() {
  const char* name = std::getenv("SIXFOLD_PAINTER");
  if (!name || !*name || EqualsIgnoreCase(name, "cpu")) return PainterChoice::Cpu;
  if (EqualsIgnoreCase(name, "gpu")) return PainterChoice::Gpu;
  throw std::runtime_error(R"(SIXFOLD_PAINTER must be "cpu" or "gpu")");
}

// One file of those that are written by hand, and one of those that the build makes.
void RequireAssets() {
  for (const char* address : {"Assets/Scenes/Launch.scene", "Assets/sprites.json"})
    if (!Assets::Exists(address))
      throw std::runtime_error(
          Format("The game's files are missing: no {0} in {1}", address, Join(FindAssetRoots(), ", ")));
}

}  // namespace

// The try block spans the whole body, so a bad painter name, missing assets or an exception from
// the engine all end in the handler below. Exit codes: 0 for success, 1 for an exception or logged
// errors, 2 for a wrong command line.
int main(int argc, char** argv) try {
  WindowOptions options;
  options.title = "六人行冒险团";
  double seconds = 0;
  std::string picture;
  // An option that needs a value matches only if another argument follows, so a trailing
  // "--seconds" falls through to the usage text and code 2. A number that cannot be parsed becomes
  // 0, the same as leaving the option out.
  for (int i = 1; i < argc; ++i) {
    const std::string_view option = argv[i];
    if (option == "--help")
      return std::fputs(kUsage, stdout), 0;
    else if (option == "--headless")
      options.headless = true;
    else if (option == "--seconds" && i + 1 < argc)
      seconds = ParseDouble(argv[++i]).value_or(0);
    else if (option == "--picture" && i + 1 < argc)
      picture = argv[++i];
    else
      return std::fputs(kUsage, stderr), 2;
  }
  options.painter = ChosenPainter();
  // Comes before the icon and fonts are looked up, so that a missing assets folder is reported by
  // name.
  RequireAssets();
  options.icon = Assets::Path("Assets/Sprites/UI/App_Icon@half.png");
  for (const std::string& root : FindAssetRoots()) AddFontFolder(root + "/Assets/Fonts");
  {
    // The inner block destroys the engine before the errors are counted, so those logged while it
    // shuts down also affect the exit code. The picture is saved while the engine still exists.
    Engine engine(options);
    StartGame();
    engine.Run(seconds);
    if (!picture.empty() && !engine.SavePicture(picture)) Log::Error("Cannot write " + picture);
  }
  return Log::ErrorCount() > 0 ? 1 : 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "sixfold: %s\n", error.what());
  return 1;
}
