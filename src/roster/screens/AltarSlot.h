// A pedestal of the altar, with the monster that stands on it and its name plate.
#pragma once
#include <string>

#include "engine/tween/Tween.h"
#include "engine/ui/Controls.h"

namespace sixfold {

class Servant;

class AltarSlot : public Component {
 public:
  void Show(const Servant* servant, float spriteScale);  // null: the empty marker and the hint
  void ShowInfo(const Servant& servant);
  void ShowSacrificed();

  Button* GetButton() const { return button.Get(); }
  Node& Monster() const { return imgMonster->GetNode(); }
  Vec2 MonsterCenter(const Node& space) const;

  // The white silhouette over the monster. Without a sprite it stays hidden, and its fade only takes the time.
  void ShowLight();
  void ResetLight();
  Tween FadeLight(float alpha, float seconds) { return Tweens::Alpha(imgLight.Get(), alpha, seconds); }
  Sequence Dissolve(float scale, float seconds);
  void Describe(Fields& fields) override;

 private:
  Ref<Button> button;
  Ref<Image> imgMonster, imgLight;
  Ref<Node> imgEmpty;
  Ref<Text> txtInfo, txtAptSum;
  std::string emptyHint;
};

}  // namespace sixfold
