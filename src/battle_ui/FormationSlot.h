#pragma once
#include <string>

#include "engine/ui/Controls.h"

namespace sixfold {

// One of the six slots of the formation editor.
class FormationSlot : public Component {
 public:
  Button* GetButton() const { return button.Get(); }
  void SetFrameColor(Color color);
  void SetHead(const Sprite* sprite);
  void SetInfo(const std::string& name, int level, bool starred);  // an empty name shows an empty slot
  void Describe(Fields& fields) override;

 private:
  Ref<Image> frame, colorFrame, head;
  Ref<Image> glow;  // highlights the slot; a tint could only darken its frame
  Ref<Text> txtName, txtLevel;
  Ref<Node> imgStar;
  Ref<Button> button;
};

}  // namespace sixfold
