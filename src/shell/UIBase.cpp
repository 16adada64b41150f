/*
 * Gives screen elements their shared life cycle: one-time binding, buttons that click, and a last
 * notice to whoever waits on Closed.
 */
#include "shell/UIBase.h"

#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {

void UIBase::Close() { UIManager::RemoveUI(this); }

void UIBase::EnsureBound() {
  // The flag is set before the call, so a nested call can't bind twice.
  if (std::exchange(bound, true)) return;
  BindComponents();
}

void UIBase::PlayClickSound() { AudioManager::PlayClickSound(); }

void UIBase::Bind(Button* button, std::function<void()> action) {
  if (!button) return;
  button->RemoveAllClicks();
  button->AddClick(this, [action = std::move(action)] {
    PlayClickSound();
    if (action) action();
  });
}

void UIBase::OnDestroy() {
  if (GameManager::IsQuitting()) return;
  Guard(this, "BeforeDestroy", [&] { BeforeDestroy(); });
  Closed.Fire();
  Closed.Clear();
}

}  // namespace sixfold
