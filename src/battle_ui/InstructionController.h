// The skills that an ally may use, as a list to pick from.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "battle_ui/PickMark.h"
#include "shell/ui/InstancePool.h"

namespace sixfold {

class Image;
class Text;

class InstructionController : public Component {
 public:
  void ShowInstructions(const std::vector<std::string>& skillIds);
  void HideInstructions();
  bool IsShowing() const { return isShowing; }  // true for an empty list too: the turn can be skipped
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  void SelectInstruction(std::string skillId);
  Ref<Node> instructionPrefab;
  std::optional<InstancePool> instructionPool;
  bool isShowing = false;
};

// A long press shows the skill's tip.
class CelInstruction : public PickMark {
 public:
  void SetText(const std::string& skillId);
  void Highlight() override;
  void UnHighlight() override;
  void Describe(Fields& fields) override;

 private:
  Ref<Text> text;
  Ref<Image> highlight, imgFace, imgIcon;
  Ref<Node> spMark;
};

}  // namespace sixfold
