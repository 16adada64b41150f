// Numbers and words that rise above the fighters. Texts for the same position are queued; what happens later goes ahead
// of a list of words that is still being shown. A new text pushes older ones up, so that none covers another.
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
  struct Place {
    std::vector<double> starts;  // of its last text and of those that wait, in order
    int64_t wordFrame = -1;      // when the last word was sent
    double wordStart = 0;        // when it is shown
  };
  float GetSamePositionDelay(Vec2 uiPos, bool isWord);

  Ref<Text> floatingTextPrefab;  // its size is the base size
  Color textColor = kWhite;
  float numberScale = 1;  // of a damage or healing number, beside words
  float outlineWidth = 1;
  float floatDistance = 100, duration = 1;
  float fadeDelay = 0.2f;
  float samePositionInterval = 0.2f;
  float wordInterval = 0.2f;  // between words sent in one frame, which the player wants to read
  float positionGridSize = 80;
  std::vector<Ref<Text>> visible;  // the oldest first
  std::optional<InstancePool> textPool;
  std::map<std::pair<int, int>, Place> places;  // by position
};

}  // namespace sixfold
