// A grid of any length in a scroll view. It creates only the visible cells, plus one row at either end, and recycles
// them as the player scrolls.
//
//   VirtualGridList<CelSoulGem> gems;  // a member of the panel
//   gems.Bind(scrollGems.Get(), content.Get(), "CelSoulGem", this);
//   gems.SetItems(int(shown.size()), [this](CelSoulGem& cell, int index) { cell.SetData(shown[size_t(index)]); });
//
// Any cell may be reused for any item, so the binder must set everything that the cell shows.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "shell/ui/UIBase.h"

namespace sixfold {

class ScrollView;

class VirtualGrid {
 public:
  // The content's GridLayout, if any, gives cell size, columns, spacing and padding; it no longer places the cells.
  void Bind(ScrollView* scroll, Node* contentRoot, std::string uiName, UIBase* parent);
  void UpdateVisible();  // after the viewport's size has changed; scrolling calls it by itself

 protected:
  using Binder = std::function<void(UIBase& cell, int index)>;
  using Finder = UIBase* (*)(const Node& made);
  explicit VirtualGrid(Finder find) : find(find) {}
  VirtualGrid(const VirtualGrid&) = delete;
  void SetItems(int count, Binder bindCell, bool scrollToTop);
  std::vector<UIBase*> Shown() const;

 private:
  struct Geometry;
  struct Slot {
    Ref<UIBase> cell;
    int index = -1;  // of the item that it shows; -1: none
  };
  Geometry Measure() const;
  bool MakeCells(size_t needed);
  void Place(const Slot& slot, const Geometry& grid) const;
  static void Hide(Slot& slot);

  const Finder find;
  Ref<ScrollView> scrollRect;
  Ref<Node> content;
  std::string cellUiName;
  Ref<UIBase> parentUI;
  std::vector<Slot> pool;
  int itemCount = 0;
  std::shared_ptr<Binder> binder;  // shared with the call under way, which may replace it
  bool building = false;
  size_t timesBound = 0;
  int newestPass = 0;  // detects a binder that started another pass
};

template <class T>
class VirtualGridList : public VirtualGrid {
 public:
  VirtualGridList() : VirtualGrid([](const Node& made) -> UIBase* { return made.Get<T>(); }) {}

  // Rebinds every visible cell.
  void SetItems(int count, std::function<void(T& cell, int index)> bindCell, bool scrollToTop = false) {
    VirtualGrid::SetItems(
        count,
        bindCell ? Binder([bindCell](UIBase& cell, int index) { bindCell(static_cast<T&>(cell), index); }) : nullptr,
        scrollToTop);
  }
  template <class Which>
  T* FindCell(Which which) const {
    for (UIBase* cell : Shown())
      if (which(static_cast<T&>(*cell))) return static_cast<T*>(cell);
    return nullptr;
  }
  template <class Action>
  void ForEachVisible(Action action) const {
    for (UIBase* cell : Shown()) action(static_cast<T&>(*cell));
  }
};

}  // namespace sixfold
