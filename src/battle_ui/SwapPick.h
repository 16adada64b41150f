#pragma once
#include <functional>
#include <optional>

#include "battle_ui/CelMember.h"

namespace sixfold {

// Two taps on the party's cards that make two members change places. Cells are the container's children; their index
// is the slot.
class SwapPick {
 public:
  enum class Change { None, WithinRow, AcrossRows };
  using Allowed = std::function<Change(int from, int to)>;

  // The first tap picks a member and highlights the valid targets. The second tap ends the pick and, if it is on
  // another slot, returns the first slot.
  std::optional<int> Tap(int slot, const Ref<Node>& container, const Allowed& allowed);
  void Clear(const Ref<Node>& container);

 private:
  int swapFirstSlot = -1;  // -1: nothing picked
};

}  // namespace sixfold
