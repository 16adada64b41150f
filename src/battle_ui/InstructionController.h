// The skills that an ally may use, as a list to pick from.
#pragma once
#include <string>
#include <vector>

#include "shell/UIEvent.h"

namespace sixfold {

class InstructionController : public Component {
 public:
  void ShowInstructions(const std::vector<std::string>& skillIds);
  void HideInstructions();
  bool IsShowing() const { return isShowing; }  // also an empty list is shown: the turn can still be skipped

 private:
  void SelectInstruction(std::string skillId);
  bool isShowing = false;
};

class CelInstruction : public UIEvent {
 public:
  void SetText(const std::string& skillId);
  void Highlight();
  void UnHighlight();
};

}  // namespace sixfold
