/*
 * Handles what screen elements share: closing, one-time binding, button clicks, a daily refresh
 * and the filling of lists. Destruction runs BeforeDestroy and then fires Closed, through which
 * CloseWith ties one element's end to another's. Rebuilds are numbered per container, so a fill
 * that waits between cells can tell that it was overtaken.
 */
#include "shell/ui/UIBase.h"

#include "data/NetworkTimeService.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Pointer.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {

void UIBase::Close() { UIManager::RemoveUI(this); }

void UIBase::CloseWith(UIBase* owner) {
  if (owner) owner->Closed.Add(this, [this] { Close(); });
}

void UIBase::EnsureBound() {
  // The flag is set before the call, so a nested EnsureBound does nothing.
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

Routine UIBase::RefreshEachDay(std::function<void()> refresh) {
  const auto today = [] { return NetworkTimeService::TryGetSessionDayStamp(); };
  std::optional<int> shown = today();
  // `shown` stays empty here, so the first day stamp to arrive counts as a change and triggers a
  // refresh.
  if (!shown) co_await NetworkTimeService::GetUnixTimeAsync();
  while (true) {
    co_await Until([=] { return today() && today() != shown; });
    shown = today();
    refresh();
  }
}

namespace {

struct ListRebuilds : Component {
  int newest = 0;
};

}  // namespace

int UIBase::EmptyList(Node* container) {
  if (!container) return 0;
  while (Node* child = container->Child(0)) Destroy(child);
  // The number lives on the container: a fill holding 1 fails MayFill once the next rebuild makes
  // it 2.
  return ++container->GetOrAdd<ListRebuilds>()->newest;
}

bool UIBase::MayFill(const Ref<Node>& container, int rebuild) const {
  return !Destroyed() && container && !container->Destroyed() && container->Get<ListRebuilds>()->newest == rebuild;
}

UIBase* UIBase::AddToList(std::string_view uiName, Node* container, size_t itemId, UIBase* (*find)(const Node& made)) {
  UIBase* cell = UIManager::AddNow(std::string(uiName), container, this, find);
  cell->GetNode().GetOrAdd<ListItem>()->id = itemId;
  return cell;
}

void UIBase::OnDestroy() {
  // On quitting, neither the hook nor the listeners run.
  if (GameManager::IsQuitting()) return;
  Guard(this, "BeforeDestroy", [&] { BeforeDestroy(); });
  Closed.Fire();
  Closed.Clear();
}

}  // namespace sixfold
