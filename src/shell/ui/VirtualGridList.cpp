/*
 * Shows a long list with a small pool of cells. SetItems stores binder and count, gives the
 * content the height of all rows and calls UpdateVisible, as scrolling does. That pass works out
 * the range of items in sight, lets MakeCells fill up the pool and assigns each item to a slot by
 * remainder; a slot is placed and bound again only if its item changed or its cell was inactive.
 * Bind has to come first, since SetItems does nothing without content.
 */
#include "shell/ui/VirtualGridList.h"

#include "engine/core/Raised.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "shell/UIManager.h"

namespace sixfold {

struct VirtualGrid::Geometry {
  int columns = 2;
  Vec2 cell{585, 230}, spacing{14, 14};
  Padding padding{6, 6, 10, 20};
  float width = 0;  // of the content

  float Pitch() const { return std::max(1.f, cell.y + spacing.y); }
  // Rounds up: 7 items in 2 columns give 3 + 1 = 4 rows.
  int Rows(int items) const { return items / columns + (items % columns > 0); }
  float Height(int items) const {
    const auto rows = float(Rows(items));
    // There is one gap fewer than rows. With the default cell and spacing, 4 rows take 4 * 230 + 3
    // * 14 = 962, plus the padding.
    return padding.top + padding.bottom + (rows > 0 ? rows * cell.y + (rows - 1) * spacing.y : 0);
  }
  // The columns stand in the middle of a content that is wider.
  float Left() const {
    const float used = float(columns) * cell.x + float(columns - 1) * spacing.x;
    return padding.left + std::max(0.f, width - padding.left - padding.right - used) / 2;
  }
};

VirtualGrid::Geometry VirtualGrid::Measure() const {
  Geometry grid;
  if (const GridLayout* layout = content->Get<GridLayout>()) {
    grid.columns = std::max(1, layout->columns);
    grid.cell = layout->cellSize;
    grid.spacing = layout->spacing;
    grid.padding = layout->padding;
  }
  grid.width = content->Size().x;
  return grid;
}

void VirtualGrid::Bind(ScrollView* scroll, Node* contentRoot, std::string uiName, UIBase* parent) {
  // Binding the same scroll view and content again changes nothing, not even the cell's name or
  // the parent.
  if (!scroll || !contentRoot || (content == Ref(contentRoot) && scrollRect == Ref(scroll))) return;
  // The handler was added under the old parent, so it must go before parentUI is overwritten.
  if (scrollRect) scrollRect->scrolled.RemoveOf(parentUI);
  scrollRect = scroll;
  content = contentRoot;
  cellUiName = std::move(uiName);
  parentUI = parent;
  for (const Slot& slot : std::exchange(pool, {}))
    if (slot.cell) Destroy(&slot.cell->GetNode());
  // Left on, these two would move the cells and resize the content themselves. Measure still reads
  // the values of the disabled layout.
  if (GridLayout* layout = content->Get<GridLayout>()) layout->SetEnabled(false);
  if (ContentSizeFitter* fitter = content->Get<ContentSizeFitter>()) fitter->SetEnabled(false);
  scrollRect->scrolled.Add(parentUI, [this](Vec2) { UpdateVisible(); });
}

void VirtualGrid::SetItems(int count, Binder bindCell, bool scrollToTop) {
  if (!content) return;
  binder = bindCell ? std::make_shared<Binder>(std::move(bindCell)) : nullptr;
  itemCount = std::max(0, count);
  // Forgetting the indices forces a new binding, because the same index may now stand for other
  // data.
  for (Slot& slot : pool) slot.index = -1;
  RebuildAllLayout();
  content->SetSize({content->Size().x, Measure().Height(itemCount)});
  if (scrollToTop && scrollRect) scrollRect->SetPosition({scrollRect->Position().x, 0});
  UpdateVisible();
}

void VirtualGrid::UpdateVisible() {
  // While MakeCells is at work, building turns away any pass that a new cell sets off.
  if (!content || !binder || building) return;
  const std::shared_ptr<Binder> bind = binder;
  const int pass = ++newestPass;
  const Geometry grid = Measure();
  int first = 0, end = 0;
  if (itemCount > 0) {
    constexpr int kBufferRows = 1;
    const float viewport = scrollRect ? scrollRect->Viewport()->Size().y : 0;
    const float scroll = std::max(0.f, content->AnchoredPosition().y) - grid.padding.top;
    const int lastRow = grid.Rows(itemCount) - 1;
    // With a pitch of 244, a viewport of 800 and a scroll of 500, the rows are 2 - 1 = 1 to 5 + 1
    // = 6. In 2 columns that makes first = 2 and end = 14, so 12 cells.
    const auto row = [&](float at, int buffer) {
      return std::clamp(AddSaturated(FloorToInt(at / grid.Pitch()), buffer), 0, lastRow);
    };
    first = row(scroll, -kBufferRows) * grid.columns;
    end = std::min(itemCount, (row(scroll + viewport, kBufferRows) + 1) * grid.columns);
  }
  if (!MakeCells(size_t(end - first))) return;

  // Neighbours fall into different slots, and whoever stays in sight keeps its own.
  std::vector<int> desired(pool.size(), -1);
  // The range is never longer than the pool, so no two items share a slot. With 12 slots and items
  // 2 to 13, scrolling on to 4 to 15 rebinds just slots 2 and 3, for items 14 and 15.
  for (int i = first; i < end; ++i) desired[size_t(i) % pool.size()] = i;
  for (size_t i = 0; i < desired.size(); ++i) {
    Slot& slot = pool[i];
    if (!slot.cell || slot.cell->Destroyed()) continue;
    if (desired[i] < 0) {
      Hide(slot);
    } else if (desired[i] != slot.index || !slot.cell->GetNode().Active()) {
      slot.index = desired[i];
      slot.cell->GetNode().GetOrAdd<ListItem>()->id = ++timesBound;
      Place(slot, grid);
      (*bind)(*slot.cell, slot.index);
      // The binder has started a newer pass through SetItems or UpdateVisible. Going on would put
      // this pass's outdated indices over its result.
      if (pass != newestPass) return;
    }
  }
}

// False when a cell cannot be made. The next pass tries again.
bool VirtualGrid::MakeCells(size_t needed) {
  const Raised working(building);
  try {
    while (pool.size() < needed) {
      UIBase* cell = UIManager::AddNow(cellUiName, content.Get(), parentUI.Get(), find);
      cell->SetActive(false);
      pool.push_back({cell});
    }
    return true;
  } catch (...) {
    // Cells made before the failure stay in the pool, so the next pass needs fewer.
    LogGuarded(parentUI.Get(), "a list's cell", std::current_exception());
    return false;
  }
}

void VirtualGrid::Place(const Slot& slot, const Geometry& grid) const {
  const auto column = float(slot.index % grid.columns), row = float(slot.index / grid.columns);
  Node& node = slot.cell->GetNode();
  // A recycled cell may still be animated for its previous item, which would move it away from its
  // new place.
  Tweens::Kill(&node);
  node.SetAnchors({0, 1}, {0, 1});
  node.SetPivot({0.5f, 0.5f});
  node.SetSize(grid.cell);
  // The anchor is the content's top left corner and the pivot the cell's centre, hence the half
  // cells and the negative y. Index 5 in 2 columns is column 1, row 2.
  node.SetAnchoredPosition({grid.Left() + column * (grid.cell.x + grid.spacing.x) + grid.cell.x / 2,
                            -(grid.padding.top + row * grid.Pitch() + grid.cell.y / 2)});
  node.SetScale(1);
  node.SetActive(true);
}

void VirtualGrid::Hide(Slot& slot) {
  // Cleared even if the cell is already inactive, so that Shown and the next pass do not take it
  // for bound.
  slot.index = -1;
  if (!slot.cell->GetNode().Active()) return;
  Tweens::Kill(&slot.cell->GetNode());
  slot.cell->SetActive(false);
}

std::vector<UIBase*> VirtualGrid::Shown() const {
  std::vector<UIBase*> shown;
  for (const Slot& slot : pool)
    if (slot.cell && slot.index >= 0 && slot.cell->GetNode().Active()) shown.push_back(slot.cell.Get());
  return shown;
}

}  // namespace sixfold
