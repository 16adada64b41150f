#pragma once
#include <functional>
#include <string>

#include "battle_ui/CelMember.h"
#include "engine/ui/Pointer.h"

namespace sixfold {

// A party member's card on the way. It can be picked for an item or for a change of places.
class CelExplore : public CelMember, public PointerHandler {
 public:
  void SetSelectable(bool flag, std::function<void(const std::string& uid)> onSelect = nullptr);
  void SetSwapSelectable(bool flag, std::function<void(int slot)> onClick = nullptr);  // empty slots too
  void SetSwapHighlight(bool flag);
  bool HearsPointer() const override { return selectable || swapSelectable; }
  void OnPointerClick(const PointerEvent& event) override;

 private:
  bool selectable = false, swapSelectable = false;
  std::function<void(const std::string&)> onSelect;
  std::function<void(int)> onSwapClick;
};

}  // namespace sixfold
