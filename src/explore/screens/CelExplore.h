#pragma once
#include <functional>
#include <string>

#include "battle_ui/CelMember.h"

namespace sixfold {

// A party member's card on the exploration panel. It can be picked as an item's target or for a swap.
class CelExplore : public CelMember {
 public:
  void SetSelectable(bool flag, std::function<void(const std::string& uid)> onSelect = nullptr);
  bool HearsPointer() const override { return selectable || CelMember::HearsPointer(); }
  void OnPointerClick(const PointerEvent& event) override;

 private:
  bool selectable = false;
  std::function<void(const std::string&)> onSelect;
};

}  // namespace sixfold
