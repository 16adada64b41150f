#pragma once
#include <functional>
#include <string>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class ICharacterData;

// A character's portrait in a list, with name, level and marks. A click reports the index that the list gave it.
class CelCharacter : public UIBase {
 public:
  // Clears the marks; the red dots stay as they are.
  void SetData(int newIndex, const ICharacterData& data, std::function<void(int index)> whenClicked);
  int Index() const { return index; }
  Task<> SetHead(std::string path);

  void SetChecked(bool on);  // marks a member of the formation
  void SetDead(bool dead);
  void SetStarred(bool starred);
  void SetSkinRedDot(bool show) { ShowRedDot(skinRedDot, show, -4); }
  void SetRankRedDot(bool show) { ShowRedDot(rankRedDot, show, -52); }

  void SetVisual(float t);  // on a wheel: 1 in its middle, 0 at its ends
  void SetDim(bool dim);
  void SetPicked(bool picked);
  void BindGuideKey(std::string key);
  void Describe(Fields& fields) override;

 private:
  void OnClick();
  void Fade(float alpha);
  void ShowRedDot(Ref<Node>& dot, bool show, float x);  // made when it is first shown

  Ref<Image> imgHead;
  Ref<Node> headFrame;  // not cut to the head's shape
  Ref<Text> txtName, txtLevel;
  Ref<Button> btn;
  Ref<Node> checkmark, imgDead, imgStar;
  int index = 0;
  std::function<void(int)> onClick;
  Ref<Node> skinRedDot, rankRedDot;
  int headToken = 0;  // discards a portrait that loads after the cell was reused
  float lastVisualT = -1;
};

}  // namespace sixfold
