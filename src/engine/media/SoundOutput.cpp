#include "engine/media/SoundOutput.h"

#include <SDL.h>

#include "engine/platform/Module.h"

namespace sixfold {
namespace {

std::unique_ptr<SoundOutput> Open() {
  using OpenOutput = SoundOutput*();
  if (SDL_WasInit(SDL_INIT_VIDEO)) {
    static const auto open = reinterpret_cast<OpenOutput*>(FindInModule("sound", "OpenSoundOutput"));
    if (SoundOutput* opened = open ? open() : nullptr) return std::unique_ptr<SoundOutput>(opened);
  }
  return std::make_unique<SoundOutput>();
}

std::unique_ptr<SoundOutput>& Opened() {
  static std::unique_ptr<SoundOutput> output;
  return output;
}

}  // namespace

SoundOutput& SoundOutput::Real() {
  if (!Opened()) Opened() = Open();
  return *Opened();
}

void SoundOutput::Close() { Opened().reset(); }

}  // namespace sixfold
