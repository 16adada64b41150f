/*
 * A list row that shows an entry's category, title and first picture and passes its taps on to a
 * callback.
 */
#pragma once
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

struct KnowledgeConfig;

// A row of the library's list.
class CelKnowledgeEntry : public UIBase {
 public:
  void SetData(const KnowledgeConfig& config, std::function<void()> action);
  void SetRedDot(bool show);
  void OnBtnClick();
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtCategory, txtTitle;
  Ref<Image> imgThumbnail;
  // May be empty; a tap then only makes the click sound.
  std::function<void()> onClick;
  Ref<Node> redDot;
};

}  // namespace sixfold
