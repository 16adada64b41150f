#include "battle_ui/InstructionController.h"

namespace sixfold {

void InstructionController::ShowInstructions(const std::vector<std::string>&) { isShowing = true; }
void InstructionController::HideInstructions() { isShowing = false; }

void CelInstruction::SetText(const std::string&) {}
void CelInstruction::Highlight() {}
void CelInstruction::UnHighlight() {}

}  // namespace sixfold
