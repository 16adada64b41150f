#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Servant;

// A grave. It takes taps only while its head and name are fully shown.
class CelTomb : public UIBase {
 public:
  using UidAction = std::function<void(const std::string& uid)>;

  const std::string& UID() const { return uid; }  // empty for an empty grave
  // The servant stays invisible until RevealInfo.
  void SetData(const Servant& servant, std::function<void(CelTomb&)> onSelect, UidAction onRevive, UidAction onRelease);
  void SetEmpty();
  void RevealInfo();
  void ShowActions(int cost, bool affordable);
  void HideActions() { actions->SetActive(false); }
  void PlayVacate();
  void Describe(Fields& fields) override;

 private:
  void Clear();

  Ref<Node> imgTomb, actions;
  Ref<CanvasGroup> info;  // head, name and level
  Ref<Image> imgHead;
  Ref<Text> txtName, txtLevel, txtCost;
  Ref<Button> btnSelect, btnRevive, btnRelease;
  float infoFade = 0.25f;
  std::string uid;
};

}  // namespace sixfold
