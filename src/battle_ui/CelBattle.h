#pragma once
#include <functional>

#include "battle_ui/CelMember.h"
#include "engine/ui/Pointer.h"

namespace sixfold {

// A card on the battle panel. It listens to what the battle tells of its character.
class CelBattle : public CelMember, public PointerHandler {
 public:
  Vec2 BuffAnchorPosition() const;      // in the world
  void SetBenched(bool value);          // a slot of the rear row
  void SetBenchSuppressed(bool value);  // looks like the others for a while

  void PrepareEntrance();
  void PlayEntrance(float delay);
  void PlayTurnStartEffect();
  void PlayDissipate(std::function<void()> onComplete);

  void SetActionHighlight(bool flag) { SetHighlight(flag); }
  void SetSwapHighlight(bool flag);
  void SetSwapSelectable(bool flag, std::function<void(int slot)> onClick = nullptr);
  void OnPointerClick(const PointerEvent& event) override;
};

}  // namespace sixfold
