#pragma once
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

struct CharacterConfig;

// An entry of the codex's grid.
class CelCodex : public UIBase {
 public:
  static constexpr Color kSilhouette{0, 0, 0, 0.8f};  // tints the pictures of a locked entry

  void SetData(const CharacterConfig& config, bool unlocked, std::function<void(const std::string&)> onSelect);
  void SetRedDot(bool show);
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgIcon;
  Ref<Text> txtName, txtUnknown;
  Ref<Button> btnSelect;
  Ref<Node> redDot;
};

}  // namespace sixfold
