#pragma once
#include <functional>
#include <string>

#include "shell/UIBase.h"

namespace sixfold {

class ICharacterData;

// A character's head in a list: with name, level and marks. It reports a click with the number that its list gave it.
class CelCharacter : public UIBase {
 public:
  // Clears the marks; the red dots stay as they are.
  void SetData(int index, const ICharacterData& data, std::function<void(int index)> onClick);
  Task<> SetHead(std::string path);

  void SetChecked(bool on);  // stands in the formation
  void SetDead(bool dead);
  void SetStarred(bool starred);
  void SetSkinRedDot(bool show);
  void SetRankRedDot(bool show);

  void SetVisual(float t);  // on a wheel: 1 in its middle, 0 at its ends
  void SetDim(bool dim);
  void SetPicked(bool picked);
  void BindGuideKey(std::string key);
};

}  // namespace sixfold
