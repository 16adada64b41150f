#include "battle_ui/InstructionController.h"

#include "battle/BattleEvents.h"
#include "data/ConfigManager.h"
#include "data/GameColors.h"
#include "data/configs/SkillConfig.h"
#include "engine/ui/Graphic.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/TipSkill.h"
#include "shell/ui/GuideTarget.h"

namespace sixfold {

void InstructionController::Describe(Fields& fields) {
  fields("instructionPrefab", instructionPrefab, "CelInstruction");
}

void InstructionController::Awake() { instructionPool.emplace(instructionPrefab.Get(), 5, &GetNode()); }

void InstructionController::OnDestroy() {
  HideInstructions();
  instructionPool->Dispose();
}

void InstructionController::ShowInstructions(const std::vector<std::string>& skillIds) {
  HideInstructions();
  isShowing = true;
  for (int i = 0; i < int(skillIds.size()); ++i) {
    const std::string& id = skillIds[size_t(i)];
    Node* node = instructionPool->Fetch();
    auto* cell = node->Get<CelInstruction>();
    cell->SetText(id);
    cell->SetPick([this, id] { SelectInstruction(id); });
    cell->onLongPress = [id](Node* pressed, const PointerEvent*) {
      UIManager::ShowSkillTip(id, pressed, TipAlign::Above, Vec2{0, 50});
    };
    GuideTarget::Bind(node, "Instruction_" + id);
    node->SetSiblingIndex(i);
  }
}

void InstructionController::HideInstructions() {
  isShowing = false;
  instructionPool->RecycleAll();
}

// The whole turn may run within the event, and the next ally's list be shown.
void InstructionController::SelectInstruction(std::string skillId) {
  AudioManager::PlayClickSound();
  HideInstructions();
  EventManager::FireEvent(BattleEvents::SelectSkill, std::move(skillId));
}

// --- A skill of the list

void CelInstruction::Describe(Fields& fields) {
  UIEvent::Describe(fields);
  fields("text", text, "TxtSkill")("highlight", highlight, "ImgHighlight");
}

void CelInstruction::SetText(const std::string& skillId) {
  const SkillConfig* skill = ConfigManager::GetSkillConfig(skillId);
  text->SetText(skill ? skill->skillName : skillId);
  text->SetColor(skill && skill->isSpSkill ? GameColors::Sp : kWhite);
}

void CelInstruction::Highlight() { highlight->SetActive(true); }
void CelInstruction::UnHighlight() { highlight->SetActive(false); }

}  // namespace sixfold
