// A player with mouse and keyboard. Elsewhere, tests hand touches and texts to the game directly.
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecInput.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class PlayerAtTheWindow {
 public:
  PlayerAtTheWindow() { game.Run(0.1); }

  void Click(const Node& node, Vec2 offset = {}) {
    SDL_Event event{.type = SDL_MOUSEBUTTONDOWN};
    event.button.button = SDL_BUTTON_LEFT;
    const Vec2 at = game.GetEngine().GetWindow().CanvasToPixels().Apply(Screen::Bounds(node).Center() + offset);
    event.button.x = int(at.x), event.button.y = int(at.y);
    Send(event);
    event.type = SDL_MOUSEBUTTONUP;
    Send(event);
  }
  void Type(const char* text) {
    SDL_Event event{.type = SDL_TEXTINPUT};
    SDL_strlcpy(event.text.text, text, sizeof event.text.text);
    Send(event);
  }
  void Press(SDL_Keycode key, SDL_Keymod modifiers = KMOD_NONE) {
    SDL_Event event{.type = SDL_KEYDOWN};
    event.key.keysym.sym = key, event.key.keysym.mod = uint16_t(modifiers);
    Send(event);
  }
  void Send(SDL_Event event) {
    SDL_PushEvent(&event);
    game.Frame();
  }

  TestGame game{WindowOptions{}, TestGame::Start::Empty};
};

TEST(AtTheWindow, TypesCopiesAndFindsTheSettingsAgain) {
  const TemporaryData data;
  float volume = 0;
  {
    PlayerAtTheWindow player;
    std::string answer;
    RecInput::Show("为编队取名", "", [&](const std::string& text) { answer = text; }, nullptr, 6);
    player.game.Run(0.1);
    InputField::Current()->Unfocus();
    EXPECT_FALSE(SDL_IsTextInputActive());
    player.Click(player.game.Find("RecInput")->GetBelow<InputField>()->GetNode());
    EXPECT_TRUE(SDL_IsTextInputActive());
    player.Type("先锋");
    player.Press(SDLK_a, KMOD_LCTRL);
    player.Press(SDLK_c, KMOD_LCTRL);
    player.Press(SDLK_END);
    player.Press(SDLK_v, KMOD_LCTRL);
    player.Press(SDLK_RETURN);
    EXPECT_EQ(answer, "先锋先锋");
    char* copied = SDL_GetClipboardText();
    EXPECT_STREQ(copied, "先锋");
    SDL_free(copied);

    SDL_Event minimised{.type = SDL_WINDOWEVENT};
    minimised.window.event = SDL_WINDOWEVENT_MINIMIZED;
    player.Send(minimised);
    EXPECT_TRUE(World::Get().Paused());
    minimised.window.event = SDL_WINDOWEVENT_RESTORED;
    player.Send(minimised);
    EXPECT_FALSE(World::Get().Paused());

    UIManager::OpenNow("PnlSetting");
    player.game.Run(0.3);
    player.Click(*player.game.Find("SliderMusic/Slider/Rail"), {-100, 0});
    volume = AudioManager::MusicVolume();
    EXPECT_GT(volume, 0.1f);
    EXPECT_LT(volume, 0.5f);
    player.Send({.type = SDL_QUIT});
    EXPECT_TRUE(player.game.GetEngine().Quitting());
  }
  {
    const TemporaryData others;  // the process forgets the preferences
    EXPECT_NE(AudioManager::MusicVolume(), volume);
  }
  Paths::UseData(data.folder);
  EXPECT_EQ(AudioManager::MusicVolume(), volume);
}

}  // namespace
}  // namespace sixfold
