#pragma once
#include <functional>
#include <string>

#include "shell/ui/UIBase.h"

namespace sixfold {

class Text;
struct CharacterConfig;
struct SummonPoolConfig;

// The popup in which the player chooses a pool's directed character.
class PnlSummonDirectedPick : public UIBase {
 public:
  using Callback = std::function<void(const CharacterConfig*)>;  // null: the player has cleared the choice
  void Open(const SummonPoolConfig* pool, const CharacterConfig* selected, Callback callback);
  void OnPicked(const std::string& characterId);
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtTitle, txtDesc;
  Ref<Node> grid;
  Callback onPicked;
  const CharacterConfig* selectedConfig = nullptr;
};

}  // namespace sixfold
