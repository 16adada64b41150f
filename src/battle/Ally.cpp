/*
 * Runs the turn of a player-side fighter, which a blocking action may use up, the AI may play, or
 * the player may decide through events from the battle panel. Listeners for those events are
 * subscribed only while input is awaited. A picked skill either fires at once or waits for a
 * target event, and both routes end in UseSkill, which closes the input before the base class
 * acts. The remaining code ties damage, death and effects to the fighter's card and copes with the
 * card being absent.
 */
#include "battle/Ally.h"

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/BattleTargetSelector.h"
#include "battle/EffectSpawner.h"
#include "battle_ai/IBattleAI.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/PnlBattle.h"
#include "data/ConfigManager.h"
#include "engine/core/Log.h"
#include "shell/AudioManager.h"
#include "shell/ParamUtil.h"
#include "shell/UIManager.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

// Null in a synchronous battle, which runs without panels, so each caller tests the result.
PnlBattle* Panel() { return Skill::TestModeSynchronous ? nullptr : UIManager::FetchPanel<PnlBattle>(); }

}  // namespace

// --- The turn

void Ally::TakeTurn() {
  // Cleared before anything else, because OnAutoBattleChange reads it: a value left over from the
  // last turn would stop the player from switching to automatic battle in this one.
  actionCommitted = false;
  if (TryConsumeBlockingAction()) return EndTurn();
  if (BattleSettings::IsAutoBattle()) return AutoTakeTurn();
  ShowInstructions();
  AwaitInput();
  GuideManager::TryTrigger(GuideEventType::BattleAllyInput, Data()->CharacterId());
}

void Ally::AutoTakeTurn() {
  const auto decision = BattleAI()->Decide(this, BattleScene::Current());
  // Without a valid decision the turn is given up, or the battle would wait for an action that
  // never comes.
  if (decision && decision->IsValid())
    UseSkill(decision->SkillId, decision->Targets);
  else
    EndTurn();
}

void Ally::UseSkill(const std::string& skillId, const CharacterList& targets) {
  // Only a skill that the controller knows commits the turn and closes the input. The call reaches
  // the base class in either case.
  if (GetSkillController().GetSkill(skillId)) {
    actionCommitted = true;
    SuspendInput();
    if (PnlBattle* panel = Panel()) panel->HideInput();  // nothing there works until the next turn
  }
  Character::UseSkill(skillId, targets);
}

void Ally::EndTurn() {
  // The listeners go first, so nothing that the end of the turn sets off can reach them.
  SuspendInput();
  Character::EndTurn();
}

void Ally::BeforeDestroy() { SuspendInput(); }

std::vector<std::string> Ally::GetAvailableSkillIds() const {
  std::vector<std::string> ids;
  for (const SkillConfig* skill : GetUsableSkills()) ids.push_back(skill->skillId);
  return ids;
}

void Ally::ShowInstructions() {
  if (PnlBattle* panel = Panel()) panel->ShowInstructions(GetAvailableSkillIds());
}

// --- What the player does

template <class Change>
void Ally::ForEachInput(Change change) {
  // One list serves both subscribing and unsubscribing, so the two can't drift apart. Removal
  // passes a newly built listener with the same object and method, not the one that was added. A
  // new kind of input needs only a line here.
  change(BattleEvents::SelectSkill, EventListener(this, &Ally::OnSelectSkill));
  change(BattleEvents::SelectTarget, EventListener(this, &Ally::OnSelectTarget));
  change(BattleEvents::CancelTargetSelection, EventListener(this, &Ally::OnCancelTargetSelection));
  change(BattleEvents::SkipTurn, EventListener(this, &Ally::OnSkipTurn));
  change(BattleEvents::AutoBattleChange, EventListener(this, &Ally::OnAutoBattleChange));
}

void Ally::AwaitInput() {
  // Drops an earlier subscription first, so waiting twice in a row doesn't make one click count
  // twice.
  SuspendInput();
  isAwaitingInput = true;
  ForEachInput(EventManager::AddListener);
}

void Ally::SuspendInput() {
  // The flag is read and cleared in one step, so this does nothing when no input is awaited and
  // may be called at any time.
  if (std::exchange(isAwaitingInput, false)) ForEachInput(EventManager::RemoveListener);
}

bool Ally::IsOffensiveSingle(const SkillConfig& skill) {
  const bool single =
      skill.skillTargetType == SkillTargetType::Melee || skill.skillTargetType == SkillTargetType::Ranged;
  return single && BattleTargetSelector::IsOffensiveIntent(skill.intent);
}

Character* Ally::GetForcedTarget(const SkillConfig& skill) {
  // Left unset on purpose: it is read only after TryGetTauntTarget has returned true.
  Character* taunter;
  return IsOffensiveSingle(skill) && BattleTargetSelector::TryGetTauntTarget(this, &skill, taunter) ? taunter : nullptr;
}

CharacterList Ally::TargetsOfPick(const SkillConfig& skill, Character* picked) const {
  if (skill.skillTargetType != SkillTargetType::EnemyRow) return {picked};
  return BattleTargetSelector::GetSameRowTargets(this, picked, BattleScene::Current());
}

void Ally::OnSelectSkill(const EventParam& skillId) {
  // The payload must hold exactly a std::string; for another type the cast throws.
  const std::string id = std::any_cast<std::string>(skillId);
  // A refused skill leaves the listeners in place, so the player can pick another.
  if (!CanUseSkill(id)) return Log::Warning(Format("技能 {0} 当前SP不足，不可使用", id));
  const Skill* skill = GetSkillController().GetSkill(id);
  if (!skill) return Log::Warning(Format("{0} 没有技能 {1}", Data()->Name(), id));
  // Remembered because the later SelectTarget event carries only the target.
  GetSkillController().SetSelectedSkillId(id);

  const SkillConfig& config = skill->Config();
  const BattleScene* scene = BattleScene::Current();
  if (!BattleTargetSelector::IsInteractive(config.skillTargetType))
    return UseSkill(id, BattleTargetSelector::SelectTargets(this, &config, scene));
  if (Character* taunter = GetForcedTarget(config)) return UseSkill(id, {taunter});

  const CharacterList candidates = BattleTargetSelector::GetSelectableTargets(this, &config, scene);
  // A single candidate needs no click. It still passes through TargetsOfPick, so a row skill hits
  // its whole row and not just that one enemy.
  if (candidates.size() == 1) return UseSkill(id, TargetsOfPick(config, candidates.front().Get()));
  if (candidates.empty()) UIManager::TellMe("无可选目标");
  if (PnlBattle* panel = Panel()) panel->ShowIndicators(candidates);
}

void Ally::OnSelectTarget(const EventParam& target) {
  Character* picked = std::any_cast<Ref<Character>>(target).Get();
  const std::string id = GetSkillController().GetSelectedSkillId();
  const Skill* skill = GetSkillController().GetSkill(id);
  if (!picked || !skill) return;
  const Character* taunter = GetForcedTarget(skill->Config());
  // Picking anyone but the taunter only shows the text. The turn stays open and the selection
  // stands, so the player can click again.
  if (taunter && taunter != picked)
    return UIManager::ShowFloatingText(UIManager::GetFloatingAnchor(this), "被嘲讽了！", Vec2{0, FloatingOffset()});
  const CharacterList targets = TargetsOfPick(skill->Config(), picked);
  if (PnlBattle* panel = Panel()) panel->HideTargetSelection();
  UseSkill(id, targets);
}

void Ally::OnCancelTargetSelection(const EventParam&) {
  GetSkillController().SetSelectedSkillId({});
  ShowInstructions();
}

void Ally::OnSkipTurn(const EventParam&) { EndTurn(); }

void Ally::OnAutoBattleChange(const EventParam& isAuto) {
  // Switching automatic battle off needs no action here, as TakeTurn reads the setting at the
  // start of each turn.
  if (!std::any_cast<bool>(isAuto) || actionCommitted) return;
  SuspendInput();
  AutoTakeTurn();
}

// --- Its card

CelBattle* Ally::FindCell() const {
  const PnlBattle* panel = Panel();
  return panel ? panel->FindCell(Uid()) : nullptr;
}

EffectRenderContext Ally::GetEffectRenderContext() const {
  const CelBattle* cell = FindCell();
  return cell ? EffectRenderUtil::CreateUIContext(cell->EffectAnchorPosition(), kCardEffectOrder)
              : Character::GetEffectRenderContext();
}

void Ally::PlayDamageEffect(int damage, bool isCrit, ElementType element) {
  // Replaces the base effect with an event for the interface; a synchronous battle shows nothing.
  if (!Skill::TestModeSynchronous)
    EventManager::FireEvent(BattleEvents::AllyTakeDamage, ParamUtil::Pack(Uid(), damage, isCrit, int(element)));
}

void Ally::Die() {
  // The base class handles the death first, so listeners of AllyDie run after it.
  Character::Die();
  EventManager::FireEvent(BattleEvents::AllyDie, Uid());
  AudioManager::PlayAllyDeathSound(Data()->GetGender());
}

// Its assists' buffs went with its death.
void Ally::OnRevive() {
  if (BattleScene* scene = BattleScene::Current()) scene->RefreshRearAssist();
}

void Ally::PlaySummonDeath(std::function<void()> onComplete) {
  // Without a card the callback runs at once, so whoever waits for the animation still goes on.
  if (CelBattle* cell = FindCell())
    cell->PlayDissipate(std::move(onComplete));
  else
    onComplete();
}

}  // namespace sixfold
