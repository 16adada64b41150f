// sixfold [--headless] [--seconds N] [--picture FILE.png]
#include <cstdio>
#include <cstring>

#include "Game.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

using namespace sixfold;

int main(int argc, char** argv) {
  WindowOptions options;
  options.title = "六人行冒险团";
  double seconds = 0;
  std::string picture;
  for (int i = 1; i < argc; ++i) {
    const std::string_view option = argv[i];
    if (option == "--headless")
      options.headless = true;
    else if (option == "--seconds" && i + 1 < argc)
      seconds = ParseDouble(argv[++i]).value_or(0);
    else if (option == "--picture" && i + 1 < argc)
      picture = argv[++i];
    else
      return std::fprintf(stderr, "sixfold [--headless] [--seconds N] [--picture FILE.png]\n"), 2;
  }
  {
    Engine engine(options);
    StartGame();
    engine.Run(seconds);
    if (!picture.empty()) engine.SavePicture(picture);
  }
  return Log::ErrorCount() > 0 ? 1 : 0;
}
