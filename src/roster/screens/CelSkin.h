#pragma once
#include <functional>
#include <string>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// One look in the skin panel's list.
class CelSkin : public UIBase {
 public:
  void SetData(std::string id, std::string skinName, const std::string& headPath, bool showRedDot,
               std::function<void(std::string skinId)> onSelect);
  void SetInUse(bool on) { inUseRoot->SetActive(on); }
  void SetRedDot(bool show);
  const std::string& SkinId() const { return skinId; }  // empty for the default look
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgIcon;
  Ref<Text> txtName;
  Ref<Node> inUseRoot, redDot;
  Ref<Button> btnSelect;
  std::string skinId;
};

}  // namespace sixfold
