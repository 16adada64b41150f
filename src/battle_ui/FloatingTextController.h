// Numbers and words that rise over the fighters.
#pragma once
#include <optional>
#include <string>

#include "engine/core/Node.h"

namespace sixfold {

class FloatingTextController : public Component {
 public:
  // Without a colour of its own: the controller's.
  void ShowFloatingText(Vec2 worldPosition, const std::string& content, Color outlineColor, Vec2 offset,
                        float fontScale, std::optional<Color> textColor = {});
};

}  // namespace sixfold
