/*
 * Declares a cell that stores no selection of its own and is redrawn from the arguments of
 * SetData.
 */
#pragma once
#include <functional>
#include <string>

#include "shell/ui/UIBase.h"

namespace sixfold {

class Image;
class Text;
struct CharacterConfig;

// A candidate for a directed summon.
class CelSummonDirected : public UIBase {
 public:
  // A null character is allowed: the name is blank and a tap reports an empty id.
  void SetData(const CharacterConfig* character, bool selected,
               std::function<void(const std::string& characterId)> onClick);
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgFrame, imgHead, imgCheck;
  Ref<Text> txtName;
  Ref<Button> btnPick;
  Color frameNormalColor{0.16f, 0.13f, 0.10f, 0.95f}, frameSelectedColor{0.40f, 0.31f, 0.13f, 0.98f};
};

}  // namespace sixfold
