/*
 * Hands text to SDL's clipboard while its video part is running, and otherwise keeps it in a
 * string, so that copying and pasting work within the program even without a window.
 */
#include "engine/platform/Clipboard.h"

#include <SDL.h>

#include "engine/core/Log.h"

namespace sixfold {
namespace {

class SystemClipboard : public Clipboard {
 public:
  void Write(std::string_view text) override {
    text_ = text;
    if (SDL_WasInit(SDL_INIT_VIDEO) && SDL_SetClipboardText(text_.c_str()) != 0)
      Log::Warning(std::string("复制到剪贴板失败: ") + SDL_GetError());
  }
  std::string Read() override {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return text_;
    // SDL allocates this text, so it is copied and then freed.
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
  }

 private:
  std::string text_;
};

}  // namespace

Clipboard& Clipboard::Real() {
  static SystemClipboard clipboard;
  return clipboard;
}

}  // namespace sixfold
