// The base of every screen element: panels (Pnl…), dialogs (Rec…), tooltips (Tip…) and list cells (Cel…).
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Signal.h"
#include "engine/core/World.h"

namespace sixfold {

class Button;

class UIBase : public Component {
 public:
  Signal<> Closed;  // once, when the element is destroyed

  const std::string& UIName() const { return uiName_; }
  void SetUIName(std::string uiName) { uiName_ = std::move(uiName); }
  void SetParentUI(UIBase* parentUI) { parentUI_ = parentUI; }
  template <class T>
  T* GetParentUI() const {
    return dynamic_cast<T*>(parentUI_.Get());
  }
  void SetUIPos(Vec2 uiPos) { GetNode().SetAnchoredPosition(uiPos); }
  virtual void ShowSwitch(bool flag) { SetActive(flag); }
  void Close();
  void CloseWith(UIBase* owner);  // for a dialog that belongs to a panel; nothing without one

  // Runs BindComponents once. UIManager calls it before handing an element out.
  void EnsureBound();
  static void PlayClickSound();

 protected:
  virtual void BindComponents() {}  // for children created in code; templates bind what Describe lists
  virtual void BeforeDestroy() {}   // override to stop tweens, videos and subscriptions
  // Empties a container and fills it anew, one cell for each item in their order:
  //   RebuildList<CelLoot>(content, rewards, [](CelLoot& cell, const LootEntry& entry) { cell.SetData(entry); });
  // `fill` may take the item's index as a third argument, and may return a task that the next cell waits for. The
  // newest rebuild of a container wins. Returns false if a newer rebuild took over or the list was destroyed; don't
  // touch the list then.
  template <class T, class Item, class Fill>
  Task<bool> RebuildList(Ref<Node> container, std::vector<Item> items, Fill fill);
  // Replaces the button's listeners with one that plays the click sound and then runs the action.
  void Bind(Button* button, std::function<void()> action = nullptr);
  // For panels with daily limits or prices, run when they open: calls `refresh` on each new day, for the panel may stay
  // open over midnight or while the device sleeps. If network time isn't known yet, asks for it once more, and also
  // calls `refresh` when it has come.
  Routine RefreshEachDay(std::function<void()> refresh);
  void OnDestroy() final;

 private:
  static int EmptyList(Node* container);  // returns the rebuild's number
  bool MayFill(const Ref<Node>& container, int rebuild) const;
  UIBase* AddToList(std::string_view uiName, Node* container, size_t itemId, UIBase* (*find)(const Node& made));
  // For ListItem. Structs are not told apart.
  template <class Item>
  static size_t IdOf(const Item& item);

  std::string uiName_;
  Ref<UIBase> parentUI_;
  bool bound = false;
};

template <class Item>
size_t UIBase::IdOf(const Item& item) {
  if constexpr (requires { item.first; })
    return IdOf(item.first);  // a stack
  else if constexpr (requires { std::hash<Item>()(item); })
    return std::hash<Item>()(item);
  else
    return 0;
}

template <class T, class Item, class Fill>
Task<bool> UIBase::RebuildList(Ref<Node> container, std::vector<Item> items, Fill fill) {
  const int rebuild = EmptyList(container.Get());
  for (int i = 0; i < int(items.size()); ++i) {
    if (!MayFill(container, rebuild)) co_return false;
    UIBase* made = AddToList(ClassName<T>(), container.Get(), IdOf(items[size_t(i)]),
                             [](const Node& node) -> UIBase* { return node.Get<T>(); });
    if (!MayFill(container, rebuild)) {  // creating the cell started another rebuild
      Destroy(&made->GetNode());
      co_return false;
    }
    const auto show = [&] {
      if constexpr (std::invocable<Fill&, T&, const Item&, int>)
        return fill(static_cast<T&>(*made), items[size_t(i)], i);
      else
        return fill(static_cast<T&>(*made), items[size_t(i)]);
    };
    if constexpr (std::same_as<decltype(show()), Task<>>)
      co_await show();
    else
      show();
  }
  co_return MayFill(container, rebuild);
}

}  // namespace sixfold
