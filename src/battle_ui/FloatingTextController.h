// Numbers and words that rise above the fighters. Texts for the same position are queued. A new text pushes older ones
// up, so that none covers another.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "shell/ui/InstancePool.h"

namespace sixfold {

class Text;

class FloatingTextController : public Component {
 public:
  // Without a colour, the controller's default is used.
  void ShowFloatingText(Vec2 worldPosition, const std::string& content, Color outlineColor, Vec2 offset,
                        float fontScale, std::optional<Color> textColor = {});
  void Clear();  // removes the texts still showing
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void LateUpdate() override;

 private:
  float GetSamePositionDelay(Vec2 uiPos);

  Ref<Text> floatingTextPrefab;  // its size is the base size
  Color textColor = kWhite;
  float numberScale = 1;  // of a damage or healing number, beside words
  float outlineWidth = 1;
  float floatDistance = 100, duration = 1;
  float fadeDelay = 0.2f;
  float samePositionInterval = 0.2f;
  float positionGridSize = 80;
  std::vector<Ref<Text>> visible;  // the oldest first
  std::optional<InstancePool> textPool;
  std::map<std::pair<int, int>, double> nextAvailableTime;  // by position
};

}  // namespace sixfold
