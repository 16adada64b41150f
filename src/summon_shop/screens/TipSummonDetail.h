#pragma once
#include <string>

#include "engine/ui/Align.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Text;
struct CharacterConfig;
struct SummonPoolConfig;

// A popup with a title and a scrolling text: a pool's odds, or any rules.
class TipSummonDetail : public UIBase {
 public:
  // The configured chances of one pull. Pity and the other guarantees are not part of them.
  void Show(const SummonPoolConfig* pool, const CharacterConfig* directed);
  void ShowText(std::string title, std::string content);
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  void SetContent(std::string content, Align align);

  Ref<Node> window;
  Ref<Text> txtTitle, txtContent;
};

}  // namespace sixfold
