/*
 * Fills a pooled list with one cell for each skill id and turns a tap on a cell into the
 * SelectSkill event. ShowInstructions empties the list, then fetches cells and wires them up; a
 * tap goes through SelectInstruction, which hides the list before it fires the event. The pool is
 * made in Awake and used without a check, so nothing may be shown or hidden before that. The
 * cell's own part looks the skill up in the config and draws name, sign and colour, falling back
 * to the bare id if there is no config.
 */
#include "battle_ui/InstructionController.h"

#include "battle/BattleEvents.h"
#include "battle/SkillTypeUtil.h"
#include "battle_ui/SkillSign.h"
#include "data/ConfigManager.h"
#include "data/GameColors.h"
#include "data/configs/SkillConfig.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/TipSkill.h"
#include "shell/ui/GuideTarget.h"

namespace sixfold {
namespace {

// That of the element, or else of what the skill does.
Color ColorOf(const SkillConfig* skill) {
  if (skill && skill->element != ElementType::None) return GameColors::ForElement(skill->element);
  if (skill && skill->intent == SkillIntent::Heal) return Color::FromHex(0xFFA8C0);
  constexpr std::pair<SkillType, Color> kColors[] = {{SkillType::Physical, Color::FromHex(0xF09A80)},
                                                     {SkillType::Magic, Color::FromHex(0x8F9CFF)},
                                                     {SkillType::Buff, Color::FromHex(0x86D8A0)},
                                                     {SkillType::Debuff, Color::FromHex(0xC88AE8)}};
  // Reached by skills that have no element and don't heal, and by a null skill. A type that isn't
  // in the table gets the colour after the loop.
  const SkillType type = SkillTypeUtil::Classify(skill);
  for (const auto& [listed, color] : kColors)
    if (listed == type) return color;
  return Color::FromHex(0xC4B4DC);
}

}  // namespace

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
    // The id is captured by value, because the callback runs long after the loop variable is gone.
    cell->SetPick([this, id] { SelectInstruction(id); });
    cell->onLongPress = [id](Node* pressed, const PointerEvent*) {
      UIManager::ShowSkillTip(id, pressed, TipAlign::Above, Vec2{0, 50});
    };
    GuideTarget::Bind(node, "Instruction_" + id);
    // The pool may hand out its nodes in any order, so the index restores that of skillIds.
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
  // Hiding comes before the event, or it would wipe a list shown during it. Recycling the cells
  // also clears the callback that holds the id, which is why skillId is taken by value.
  HideInstructions();
  EventManager::FireEvent(BattleEvents::SelectSkill, std::move(skillId));
}

// --- A skill of the list

void CelInstruction::Describe(Fields& fields) {
  UIEvent::Describe(fields);
  fields("text", text, "TxtSkill")("highlight", highlight, "ImgHighlight");
  fields("imgFace", imgFace)("imgIcon", imgIcon)("spMark", spMark);
}

void CelInstruction::SetText(const std::string& skillId) {
  const SkillConfig* skill = ConfigManager::GetSkillConfig(skillId);
  text->SetText(skill ? skill->skillName : skillId);
  const bool isSp = skill && skill->isSpSkill;
  text->SetColor(isSp ? GameColors::Sp : kWhite);
  spMark->SetActive(isSp);
  Get<ReadFirst>()->SetEnabled(isSp);  // other skills hear a player who taps briskly through a fight

  imgIcon->SetSprite(skill ? SkillSign(*skill) : nullptr);
  imgFace->SetColor(ColorOf(skill));
}

void CelInstruction::Highlight() { highlight->SetActive(true); }
void CelInstruction::UnHighlight() { highlight->SetActive(false); }

}  // namespace sixfold
