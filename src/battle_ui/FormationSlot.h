#pragma once
#include <string>

#include "engine/ui/Controls.h"

namespace sixfold {

// One of the editor's six places.
class FormationSlot : public Component {
 public:
  Button* GetButton() const { return button.Get(); }
  void SetFrameColor(Color color);
  void SetHead(const Sprite* sprite);
  void SetInfo(const std::string& name, int level, bool starred);  // an empty name: nobody stands here
  void Describe(Fields& fields) override;

 private:
  Ref<Image> frame, colorFrame, head;
  Ref<Image> glow;  // a tint only darkens: this lights up a slot whose frame is not white
  Ref<Text> txtName, txtLevel;
  Ref<Node> imgStar;
  Ref<Button> button;
};

}  // namespace sixfold
