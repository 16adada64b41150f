// The portrait of a character's present look: a figure at its own size, standing where the template puts it, or a
// full-screen skin that covers the parent.
#pragma once
#include <optional>
#include <string_view>

#include "engine/ui/Graphic.h"

namespace sixfold {

class SkinPortrait : public Image {
 public:
  bool ShowLookOf(std::string_view characterId);  // false, and no change, when the picture is missing
  bool IsFullScreen() const { return fullScreen; }

 private:
  std::optional<Placement> standing;
  bool fullScreen = false;
};

}  // namespace sixfold
