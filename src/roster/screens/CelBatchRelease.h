#pragma once
#include <functional>
#include <string>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// One kind of spare monster, and how many of it there are.
class CelBatchRelease : public UIBase {
 public:
  void SetData(std::string id, int count, std::function<void(CelBatchRelease& cell)> onSelect);
  void SetCount(int count);
  void SetSelected(bool selected) { imgHighlight->SetActive(selected); }
  const std::string& CharacterId() const { return characterId; }
  void Describe(Fields& fields) override;

 private:
  Ref<Node> imgHighlight;
  Ref<Image> imgHead;
  Ref<Text> txtCount;
  Ref<Button> btnSelect;
  std::string characterId;
};

}  // namespace sixfold
