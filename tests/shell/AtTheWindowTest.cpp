// A player with mouse and keyboard. Elsewhere, tests hand touches and texts to the game directly.
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecInput.h"
#include "summon_shop/screens/TipSummonDetail.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Plays the mouse and keyboard by putting SDL events in the queue. Send runs one frame after each
// event, so the game has had its turn when a call returns, and a click takes two frames, one for
// the press and one for the release.
class PlayerAtTheWindow {
 public:
  PlayerAtTheWindow() { game.Run(0.1); }

  void Click(const Node& node, Vec2 offset = {}) {
    SDL_Event event{.type = SDL_MOUSEBUTTONDOWN};
    event.button.button = SDL_BUTTON_LEFT;
    // SDL reports the mouse in window pixels, so the node's centre and the offset, both in canvas
    // units, are converted together.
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
  void Scroll(const Node& node, float steps) {
    const Vec2 at = game.GetEngine().GetWindow().CanvasToPixels().Apply(Screen::Bounds(node).Center());
    SDL_Event event{.type = SDL_MOUSEWHEEL};
    event.wheel.preciseY = steps;
    event.wheel.mouseX = int(at.x), event.wheel.mouseY = int(at.y);
    Send(event);
  }
  void Send(SDL_Event event) {
    SDL_PushEvent(&event);
    game.Frame();
  }

  TestGame game{WindowOptions{}, TestGame::Start::Empty};
};

TEST(AtTheWindow, TheWheelTurnedTowardsThePlayerShowsWhatComesNext) {
  // Declared before the player so that the folder outlasts the game that uses it.
  const TemporaryData data;
  PlayerAtTheWindow player;
  auto* rules = static_cast<TipSummonDetail*>(UIManager::OpenNow("TipSummonDetail"));
  std::string lines;
  // Enough lines to overflow the view, or there would be nothing to scroll.
  for (int line = 0; line < 100; ++line) lines += "第一行\n";
  rules->ShowText("规则", lines);
  player.game.Run(0.3);
  const auto* list = rules->GetNode().GetBelow<ScrollView>();
  ASSERT_EQ(list->NormalizedPosition().y, 1);
  // Negative steps turn the wheel towards the player; the position is 1 at the top and falls on
  // the way down.
  player.Scroll(list->GetNode(), -3);
  const float lower = list->NormalizedPosition().y;
  EXPECT_LT(lower, 1);
  player.Scroll(list->GetNode(), 1);
  EXPECT_GT(list->NormalizedPosition().y, lower);
}

TEST(AtTheWindow, TypesCopiesAndFindsTheSettingsAgain) {
  const TemporaryData data;
  float volume = 0;
  {
    PlayerAtTheWindow player;
    std::string answer;
    RecInput::Show("为编队取名", "", [&](const std::string& text) { answer = text; }, nullptr, 6);
    player.game.Run(0.1);
    // The field opens with the focus, so it is taken away first to show that the click brings text
    // input back.
    InputField::Current()->Unfocus();
    EXPECT_FALSE(SDL_IsTextInputActive());
    player.Click(player.game.Find("RecInput")->GetBelow<InputField>()->GetNode());
    EXPECT_TRUE(SDL_IsTextInputActive());
    // Backspace takes the b, Home and Delete the a, which leaves 先锋. That is copied, End drops the
    // selection, and pasting doubles it before Return hands the answer over.
    player.Type("a先锋b");
    player.Press(SDLK_BACKSPACE);
    player.Press(SDLK_HOME);
    player.Press(SDLK_DELETE);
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
    // Left of the middle, so the volume lands below half and differs from the default of 1.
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
  // Back in the first folder, the volume can only come from what the closed game had written
  // there.
  Paths::UseData(data.folder);
  EXPECT_EQ(AudioManager::MusicVolume(), volume);
}

}  // namespace
}  // namespace sixfold
