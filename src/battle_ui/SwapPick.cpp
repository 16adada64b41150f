/*
 * Holds the slot of the first tap between calls and colours the cards to match: the picked one,
 * its possible targets by kind of change, and the rest plain.
 */
#include "battle_ui/SwapPick.h"

namespace sixfold {
namespace {

constexpr Color kWithinRowColor{0.35f, 1, 0.45f, 0.65f}, kAcrossRowsColor{1, 0.85f, 0.25f, 0.65f};

}  // namespace

std::optional<int> SwapPick::Tap(int slot, const Ref<Node>& container, const Allowed& allowed) {
  // The slot is copied first because Clear resets swapFirstSlot to -1. A second tap on the same
  // slot just cancels.
  if (const int first = swapFirstSlot; first >= 0) {
    Clear(container);
    return first == slot ? std::nullopt : std::optional(first);
  }
  swapFirstSlot = slot;
  for (CelMember* cell : container->GetAllBelow<CelMember>()) {
    const int to = cell->GetNode().SiblingIndex();
    if (to == slot)
      cell->SetSwapHighlight(true);
    else if (const Change change = allowed(slot, to); change != Change::None)
      cell->ShowSwapCandidate(change == Change::WithinRow ? kWithinRowColor : kAcrossRowsColor);
    else
      cell->ClearSwapCandidate();
  }
  return {};
}

void SwapPick::Clear(const Ref<Node>& container) {
  const int first = std::exchange(swapFirstSlot, -1);
  // The pick is already forgotten here, even if the container is gone.
  if (!container) return;
  for (CelMember* cell : container->GetAllBelow<CelMember>()) {
    if (cell->GetNode().SiblingIndex() == first) cell->SetSwapHighlight(false);
    cell->ClearSwapCandidate();
  }
}

}  // namespace sixfold
