/*
 * Carries a fighter through battle, from SetData, which binds data, skills and AI, to LeaveBattle.
 * An attack enters TakeDamage, which resolves it, hands the number to ApplyDamage for shields,
 * wards and death, and then lets trinkets and hit reactions answer. Fixed damage goes straight to
 * ApplyDamage. Death strips the buffs, so a revival has to activate the passive skills again.
 * Reactions can hurt either side, so life is checked anew between the steps.
 */
#include "battle/Character.h"

#include <ranges>

#include "battle/Ally.h"
#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/BattleTargetSelector.h"
#include "battle/DamageResolver.h"
#include "battle/Enemy.h"
#include "battle/actions/SkillAction.h"
#include "battle/buffs/Controls.h"
#include "battle/buffs/HitReactions.h"
#include "battle/buffs/OnHitBuff.h"
#include "battle/buffs/Passives.h"
#include "battle/buffs/Wards.h"
#include "battle_ai/BattleAIFactory.h"
#include "collection/TrinketBattleSystem.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/core/Log.h"
#include "engine/core/Raised.h"
#include "engine/tween/Tween.h"
#include "shell/AudioManager.h"
#include "shell/ParamUtil.h"
#include "shell/UIManager.h"
#include "soulgem/SoulGemSetSystem.h"

namespace sixfold {
namespace {

// The last buff first. One that another's reaction has taken off has nothing to say any more.
template <class B, class React>
void ForEachReacting(Character* owner, React react) {
  for (const Shared<B>& buff : owner->GetBuffController().GetBuffsByType<B>() | std::views::reverse)
    if (!buff->Disposed()) react(*buff);
}

}  // namespace

Character::Character(bool ally) : isAlly(ally) {}
Character::~Character() = default;

// The casts are unchecked: a subclass must pass the constructor the side that matches its type.
Ally* Character::AsAlly() { return isAlly ? static_cast<Ally*>(this) : nullptr; }
Enemy* Character::AsEnemy() { return isAlly ? nullptr : static_cast<Enemy*>(this); }

const std::string& Character::Uid() const {
  // Static, because the returned reference has to outlive the call.
  static const std::string nobody;
  return data ? data->UID() : nobody;
}

void Character::Describe(Fields& fields) { fields("floatingOffset", floatingOffset)("isShow", isShow); }

void Character::Awake() {
  spriteRenderer = GetNode().Get<SpriteRenderer>();
  // The shadow is optional. Without such a child it stays null, and whoever uses it checks.
  if (const Node* below = GetNode().Find("Shadow")) shadow = below->Get<SpriteRenderer>();
}

void Character::Update() {
  // Cleared before the check, so that switching `isShow` off also empties the lists.
  showedAttributes.clear();
  showedBattleAttributes.clear();
  if (!isShow || !data) return;
  const auto list = [](const CharacterAttributes& attributes, std::vector<std::string>& into) {
    for (const auto& [key, value] : attributes.GetAll()) into.push_back(Format("{0}: {1}", ToName(key), value));
  };
  list(data->attributes, showedAttributes);
  list(data->battleAttributes, showedBattleAttributes);
}

// LeaveBattle may already have been called by hand, so each of its steps, including a subclass's
// BeforeDestroy, has to bear a second run.
void Character::OnDestroy() { LeaveBattle(); }

void Character::SetData(std::shared_ptr<CharacterData> characterData) {
  // The data comes first because the steps below read it. It must not be null.
  data = std::move(characterData);
  SetSprite(data->SpritePath());
  InitSkills();
  InitBattleAI();
  EventManager::AddListener(BattleEvents::RoundStart, {this, &Character::OnRoundStart});
}

void Character::LeaveBattle() {
  // Subclasses clean up first, while the buffs and tweens are still there.
  BeforeDestroy();
  Tweens::Kill(&GetNode());
  Tweens::Kill(spriteRenderer.Get());
  buffController.RemoveAllBuffs();
  EventManager::RemoveListener(BattleEvents::RoundStart, {this, &Character::OnRoundStart});
}

// A fallen fighter stays subscribed, so that after a revival it ticks once, and in its old place.
void Character::OnRoundStart(const EventParam&) {
  if (IsAlive()) buffController.UpdateBuffs();
}

// --- Skills and turns

void Character::InitSkills() { skillController.InitSkills(this, data->SkillIds()); }

void Character::InitBattleAI() {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(data->CharacterId());
  battleAI = BattleAIFactory::Create(config ? config->aiId : "");
}
void Character::OverrideBattleAI(std::unique_ptr<IBattleAI> ai) { battleAI = std::move(ai); }
void Character::SetCurrentSkill(Skill* skill) { currentSkill = skill; }

bool Character::CanUseSkill(std::string_view skillId) const {
  const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
  return skill && CanUseSkill(*skill);
}

bool Character::CanUseSkill(const SkillConfig& skill) const {
  // Passive skills are never played in a turn; ActivatePassiveSkills runs them. An SP skill needs
  // a full bar, and the ban on SP skills in automatic battle binds allies only.
  if (skill.isPassive) return false;
  if (!skill.isSpSkill) return true;
  if (isAlly && BattleSettings::IsAutoBattle() && BattleSettings::AutoBattleNoSp()) return false;
  return BattleAttributes().sp >= BattleAttributes().MaxSp();
}

std::vector<const SkillConfig*> Character::GetUsableSkills() const {
  std::vector<const SkillConfig*> usable;
  for (const std::string& id : data->SkillIds())
    if (const SkillConfig* skill = ConfigManager::GetSkillConfig(id); skill && CanUseSkill(*skill))
      usable.push_back(skill);
  return usable;
}

void Character::UseSkill(const std::string& skillId, const CharacterList& targets) {
  if (Skill* skill = skillController.GetSkill(skillId)) return skill->Play(targets);
  Log::Warning(Format("{0} 使用的技能 {1} 不存在", data->Name(), skillId));
  // No skill will play, so the turn is ended here; otherwise TurnEnd would not be fired for it.
  EndTurn();
}

void Character::EndTurn() {
  SoulGemSetSystem::OnTurnEnd(this);
  skillController.SetSelectedSkillId({});
  TrinketBattleSystem::OnTurnEnd();
  // Fired last, so that listeners find the gem and trinket effects applied and the selection
  // cleared.
  EventManager::FireEvent(BattleEvents::TurnEnd, Uid());
}

// Whatever blocks a boss costs it one of its actions, but never the last one.
int Character::ResolveTurnActions() {
  if (!data) return 1;
  const int actions = data->ActionCount() + data->BonusActionCount();
  // This uses up a boss's blocks, so ask once per turn. With 3 actions and 5 lost, max(1, -2)
  // leaves 1. Without a loss the count passes through unchanged.
  const int lost = data->IsBoss() ? buffController.ConsumeAllBlockingActions() : 0;
  const int left = lost > 0 ? std::max(1, actions - lost) : actions;
  if (left < actions) BuffController::ShowTipText(this, "行动次数减少");
  return left;
}

bool Character::TryConsumeBlockingAction() {
  // The boss check must come first: a boss pays for its blocks in ResolveTurnActions, and
  // consuming one here would take it away from that count.
  if (data->IsBoss() || !buffController.ConsumeBlockingAction()) return false;
  BuffController::ShowTipText(this, "无法行动");
  return true;
}

void Character::ActivatePassiveSkills(bool offensivePhase) {
  // Stays raised until the function ends, so the start effects at the bottom count as activation
  // too.
  const Raised raised(isActivatingPassives);
  const std::vector<std::string> skillIds = data->SkillIds();  // a passive skill may change them
  for (const std::string& id : skillIds) {
    const SkillConfig* skill = ConfigManager::FindSkillConfig(id);
    // Splits the passives by phase: attacks and debuffs belong to the offensive one, every other
    // intent to the first.
    if (!skill || !skill->isPassive || BattleTargetSelector::IsOffensiveIntent(skill->intent) != offensivePhase)
      continue;
    for (const SkillActionConfig& step : skill->skillActions) {
      Shared<SkillAction> action;
      try {
        action = SkillAction::Create(step.type, step.param, step.delay, skill->element);
      } catch (const std::exception&) {
        continue;  // the log has it since the skill was made
      }
      // The fighter is both the source and the only target, whatever target type the skill names.
      action->Execute(this, {this});
    }
  }
  // Who comes back from the rear row has had these.
  if (offensivePhase || !IsAlive() || !data->TakeStartEffects()) return;
  // Only the first phase gets here, so these effects are in place before the offensive passives
  // run. TakeStartEffects stands last in the condition, so it is not asked for a dead fighter or
  // in the offensive phase.
  SoulGemSetSystem::ApplyBattleStartEffects(this);
  TrinketBattleSystem::ApplyBattleStartEffects(this);
}

// --- Damage

DamageResult Character::TakeDamage(DamageInfo info) {
  if (!IsAlive()) return {};
  // `info` is a copy, so the caller's value keeps its own target.
  info.Target = this;
  const DamageResult result = DamageResolver::Resolve(info);
  ShowElementRelationText(result.Relation);
  static const std::string noSkill;
  const Skill* skill = info.Attacker ? info.Attacker->CurrentSkill() : nullptr;
  ApplyDamage(result.FinalDamage, result.IsCrit, info.Element, skill ? skill->SkillId() : noSkill);

  // Checked after ApplyDamage, when wards and revivals have had their say, so a prevented death
  // brings neither the gold bonus nor SP.
  if (data->IsDead() && info.Attacker) {
    if (BattleScene* scene = BattleScene::Current()) scene->RegisterKillGoldBonus(info.Attacker, this);
    buff::DeathHarvest::TryGainSp(info.Attacker);
  }
  TrinketBattleSystem::OnDamageDealt(info, result);
  TrinketBattleSystem::OnSpeedDamageDealt(info, result);
  TrinketBattleSystem::OnSpellbreakerAttacked(info);
  TrinketBattleSystem::OnSpellbreakerHitMarked(info);
  // Counters trigger no reactions, or two fighters could answer each other without end. The
  // attacker must be known, since the reactions use it unchecked.
  if (!info.IsCounter && info.CanCrit && info.Attacker) TriggerHitReactions(info, result);
  return result;
}

// Shields, wards and death still apply, but nobody is credited with a kill.
void Character::TakeDamage(int damage) { ApplyDamage(damage, false, ElementType::None, {}); }

void Character::ApplyDamage(int damage, bool isCrit, ElementType element, const std::string& skillId) {
  if (!IsAlive()) return;
  const int rest = damage - buffController.AbsorbShieldDamage(damage);
  const int before = BattleAttributes().hp;
  // Wards are asked only when less than 1 HP would be left, because asking can use one up. With 50
  // damage, 20 of it absorbed, and 25 HP, 25 - 30 is below 1, so a ward has to decide.
  BattleAttributes().SetHp(before - rest >= 1 ? before - rest : SurviveLethalDamage());

  if (damage > 0) {
    AudioManager::PlayHitSound(element, isCrit, skillId);
    if (isAlly && (!data->IsDead() || data->IsSummon())) AudioManager::PlayAllyHurtSound(data->GetGender());
  }
  // Shows the whole damage, including what the shield took.
  PlayDamageEffect(damage, isCrit, element);

  // A ward may have kept the fighter alive, so the data is asked again. A dead summon gets no
  // further chance; others may still be saved by TryReviveInsteadOfDeath, which receives the
  // surplus: 40 damage past the shield against 25 HP passes 15.
  if (!data->IsDead()) {
    buff::LifeBloom::TryTrigger(this);
    buff::FeignDeathWatch::TryTrigger(this);
  } else if (data->IsSummon()) {
    DieAsSummon();
  } else if (!TryReviveInsteadOfDeath(rest - before)) {
    Die();
  }
}

int Character::SurviveLethalDamage() {
  // The first ward that works spares the ones after it. The first two leave 1 HP, while ReviveWard
  // restores a share of the maximum, raised to 1 should it round to 0.
  if (SoulGemSetSystem::TryUndying(this) || buff::DeathWard::TryConsume(this)) return 1;
  if (!buff::ReviveWard::TryConsume(this)) return 0;
  return std::max(1, RoundToInt(float(BattleAttributes().MaxHp()) * buff::ReviveWard::kReviveHpPercent));
}

void Character::TriggerHitReactions(const DamageInfo& info, const DamageResult& result) {
  Character* attacker = info.Attacker;
  // Counts damage before shields, so a fully absorbed hit still triggers on-hit buffs and
  // reflection and wakes a sleeper. Counters and charges answer even a hit for 0.
  const bool hurt = result.FinalDamage > 0;
  // A function rather than a value, because each reaction may kill one of the two and the next
  // must see it.
  const auto bothLive = [&] { return IsAlive() && attacker->IsAlive(); };
  if (hurt && attacker->IsAlive())
    ForEachReacting<OnHitBuff>(attacker, [&](OnHitBuff& buff) { buff.OnHit(this, info, result); });
  if (bothLive()) ForEachReacting<buff::CounterStance>(this, [&](auto& stance) { stance.TriggerCounter(attacker); });
  if (hurt && bothLive())
    ForEachReacting<buff::DamageReflect>(this, [&](auto& mirror) { mirror.Reflect(attacker, result.FinalDamage); });
  if (bothLive()) ForEachReacting<buff::Charged>(this, [&](auto& charge) { charge.TriggerShock(attacker); });
  // Only the sleeper has to live: it wakes even if a reaction above has killed the attacker.
  if (hurt && IsAlive() && buffController.Has<buff::Sleep>()) {
    ForEachReacting<buff::Sleep>(this, [&](auto& sleep) { buffController.RemoveBuff(&sleep); });
    BuffController::ShowTipText(this, "苏醒");
  }
}

bool Character::TryReviveInsteadOfDeath(int) { return false; }

void Character::PlayDamageEffect(int damage, bool isCrit, ElementType element) {
  if (!Skill::TestModeSynchronous)
    UIManager::ShowDamageFloatingText(UIManager::GetFloatingAnchor(this), damage, element, isCrit, {0, floatingOffset});
}

// --- Death and revival

void Character::Die() {
  // The gem sets hear of the death first, while the SP and buffs are still there.
  SoulGemSetSystem::OnCharacterDied(this);
  BattleAttributes().SetSp(0);
  buffController.RemoveAllBuffs();
  UIManager::ClearBuffIcons(this);
}

void Character::DieAsSummon() {
  // The qualified call skips any override of Die in a subclass.
  Character::Die();
  // The death may take time to play, and the node may be gone by then, so the callback holds a Ref
  // and checks it.
  PlaySummonDeath([self = Ref<Character>(this)] {
    if (self) self->Despawn();
  });
}

void Character::Despawn() {
  // While its own skill is playing, the summon is only marked. ConsumePendingSummonDespawn tries
  // again later, and the mark stays if the skill is still running.
  pendingSummonDespawn = CurrentSkill() != nullptr;
  BattleScene* scene = BattleScene::Current();
  if (scene && !pendingSummonDespawn) scene->DespawnSummon(this);
}

void Character::ConsumePendingSummonDespawn() {
  if (pendingSummonDespawn) Despawn();
}

void Character::Revive(float hpPercent) {
  // Half of 240 HP gives 120. A fraction of 0 still revives, since ReviveWithFlatHp gives at least
  // 1 HP.
  ReviveWithFlatHp(RoundToInt(std::clamp(hpPercent, 0.0f, 1.0f) * float(BattleAttributes().MaxHp())));
}

void Character::ReviveWithFlatHp(int hp) {
  // HP must come first: ActivatePassiveSkills grants the start effects only to a living fighter.
  BattleAttributes().SetHp(std::max(1, hp));
  AudioManager::PlayGraveSound();
  ActivatePassiveSkills();  // they and the battle's empowerments went with its death
  if (BattleScene* scene = BattleScene::Current()) scene->EmpowerLatecomer(this);
  OnRevive();
}

// --- Taunts

bool Character::IsTaunted() const { return buffController.Has<buff::Taunt>(); }
Character* Character::GetTaunter() const {
  const auto taunts = buffController.GetBuffsByType<buff::Taunt>();
  // Only the first taunt counts. If its source is hidden the result is null although IsTaunted is
  // still true, so callers must test the pointer.
  Character* taunter = taunts.empty() ? nullptr : taunts.front()->Source();
  return BattleTargetSelector::IsHiddenFrom(this, taunter) ? nullptr : taunter;
}

// --- Looks

void Character::SetSprite(const std::string& path) {
  if (Skill::TestModeSynchronous || !spriteRenderer) return;
  const Sprite* sprite = Assets::Load<Sprite>(path);
  spriteRenderer->SetSprite(sprite);
  // The shadow shares the sprite, so its shape follows each change of look.
  if (shadow) shadow->SetSprite(sprite);
}

void Character::RefreshSprite() {
  if (!data) return;
  SetSprite(data->SpritePath());
  if (isAlly) EventManager::FireEvent(BattleEvents::AllyVisualChange, Uid());
}

void Character::RefreshHiddenVisual() {
  if (!data || Skill::TestModeSynchronous) return;
  // Computed from all hidden states together, so a fighter stays faint when one ends while another
  // lasts.
  const float alpha = IsUntargetableBySingle() ? kHiddenVisualAlpha : 1;
  if (isAlly)
    EventManager::FireEvent(BattleEvents::AllyHiddenChange, ParamUtil::Pack(Uid(), alpha));
  else if (spriteRenderer && !data->IsDead())  // the dead fade away
    spriteRenderer->SetColor(spriteRenderer->GetColor().WithAlpha(alpha));
}

// It fades: the flames of a boss burn in it, and would come and go with a flash.
void Character::ShowShadow(bool isShown) {
  if (!shadow) return;
  constexpr float kFade = 0.25f;
  CanvasGroup* group = shadow->GetNode().GetOrAdd<CanvasGroup>();
  // Stops a fade still running, so that two don't pull the alpha in different directions. An
  // inactive shadow then starts from 0, while a visible one goes on from where it is.
  Tweens::Kill(group);
  if (!shadow->GetNode().Active()) group->SetAlpha(0);
  // Switched on before the fade so that it can be seen, but switched off only when the fade has
  // ended.
  if (isShown) shadow->SetActive(true);
  Tweens::Alpha(group, isShown ? 1 : 0, kFade).OnComplete([this, isShown] { shadow->SetActive(isShown); });
}

void Character::ShowElementRelationText(ElementRelation relation) {
  if (relation == ElementRelation::Normal || Skill::TestModeSynchronous) return;
  // The texts read "immune" for Same, "countered" for Weak and "counters" for the remaining
  // relation.
  const char* text = relation == ElementRelation::Same ? "免疫" : relation == ElementRelation::Weak ? "被克制" : "克制";
  UIManager::ShowFloatingText(UIManager::GetFloatingAnchor(this), text, Vec2{0, floatingOffset});
}

EffectRenderContext Character::GetEffectRenderContext() const {
  if (!spriteRenderer) return {GetNode().WorldPosition()};
  const bool seen = spriteRenderer->GetSprite() != nullptr;
  // Without a sprite the bounds give no useful centre, so the node's position stands in. One order
  // higher draws the effect just in front of the fighter.
  return {seen ? spriteRenderer->Bounds().Center() : GetNode().WorldPosition(), spriteRenderer->layer,
          spriteRenderer->order + 1};
}

}  // namespace sixfold
