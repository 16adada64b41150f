#include "battle/Character.h"

#include "battle/Ally.h"
#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/BattleTargetSelector.h"
#include "battle/DamageResolver.h"
#include "battle/Enemy.h"
#include "battle/actions/SkillAction.h"
#include "battle/buffs/Controls.h"
#include "battle_ai/BattleAIFactory.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/core/Log.h"
#include "shell/UIManager.h"

namespace sixfold {

Character::Character(bool ally) : isAlly(ally) {}
Character::~Character() = default;

Ally* Character::AsAlly() { return isAlly ? static_cast<Ally*>(this) : nullptr; }
Enemy* Character::AsEnemy() { return isAlly ? nullptr : static_cast<Enemy*>(this); }

const std::string& Character::Uid() const {
  static const std::string nobody;
  return data ? data->UID() : nobody;
}

void Character::Describe(Fields& fields) { fields("floatingOffset", floatingOffset)("isShow", isShow); }
void Character::Awake() { spriteRenderer = GetNode().Get<SpriteRenderer>(); }
void Character::Update() { Component::Update(); }
void Character::OnDestroy() { LeaveBattle(); }

void Character::SetData(std::shared_ptr<CharacterData> characterData) {
  data = std::move(characterData);
  SetSprite(data->SpritePath());
  InitSkills();
  InitBattleAI();
  EventManager::AddListener(BattleEvents::RoundStart, {this, &Character::OnRoundStart});
}

void Character::LeaveBattle() {
  BeforeDestroy();
  buffController.RemoveAllBuffs();
  EventManager::RemoveListener(BattleEvents::RoundStart, {this, &Character::OnRoundStart});
}

void Character::OnRoundStart(const EventParam&) { buffController.UpdateBuffs(); }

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
  EndTurn();
}

void Character::EndTurn() {
  skillController.SetSelectedSkillId({});
  EventManager::FireEvent(BattleEvents::TurnEnd, Uid());
}

int Character::ResolveTurnActions() { return data ? data->ActionCount() + data->BonusActionCount() : 1; }
bool Character::TryConsumeBlockingAction() { return !data->IsBoss() && buffController.ConsumeBlockingAction(); }
void Character::ActivatePassiveSkills(bool) {}

// --- Damage, death and revival

DamageResult Character::TakeDamage(DamageInfo info) {
  info.Target = this;
  const DamageResult result = DamageResolver::Resolve(info);
  ApplyDamage(result.FinalDamage, result.IsCrit, info.Element, {});
  TriggerHitReactions(info, result);
  return result;
}
void Character::TakeDamage(int damage) { ApplyDamage(damage, false, ElementType::None, {}); }

void Character::ApplyDamage(int damage, bool isCrit, ElementType element, const std::string&) {
  const int hp = BattleAttributes().hp - (damage - buffController.AbsorbShieldDamage(damage));
  BattleAttributes().SetHp(hp >= 1 ? hp : SurviveLethalDamage());
  PlayDamageEffect(damage, isCrit, element);
  if (data->IsDead()) data->IsSummon() ? DieAsSummon() : Die();
}

int Character::SurviveLethalDamage() { return 0; }
void Character::TriggerHitReactions(const DamageInfo&, const DamageResult&) {}
bool Character::TryReviveInsteadOfDeath(int) { return false; }
void Character::PlayDamageEffect(int damage, bool isCrit, ElementType element) {
  UIManager::ShowDamageFloatingText(GetNode().WorldPosition(), damage, element, isCrit, {0, floatingOffset});
}

void Character::Die() {
  BattleAttributes().SetSp(0);
  buffController.RemoveAllBuffs();
  EventManager::RemoveListener(BattleEvents::RoundStart, {this, &Character::OnRoundStart});
}
void Character::DieAsSummon() { Die(); }
void Character::ConsumePendingSummonDespawn() {}
void Character::Revive(float hpPercent) {
  ReviveWithFlatHp(RoundToInt(std::clamp(hpPercent, 0.0f, 1.0f) * float(BattleAttributes().MaxHp())));
}
void Character::ReviveWithFlatHp(int hp) {
  BattleAttributes().SetHp(std::max(1, hp));
  ComeBack();
}
void Character::ComeBack() {
  EventManager::AddListener(BattleEvents::RoundStart, {this, &Character::OnRoundStart});
  OnRevive();
}

// --- Taunts

bool Character::IsTaunted() const { return buffController.Has<buff::Taunt>(); }
Character* Character::GetTaunter() const {
  const auto taunts = buffController.GetBuffsByType<buff::Taunt>();
  Character* taunter = taunts.empty() ? nullptr : taunts.front()->Source();
  return BattleTargetSelector::IsHiddenFrom(this, taunter) ? nullptr : taunter;
}

// --- Looks

void Character::SetSprite(const std::string& path) {
  if (spriteRenderer && !Skill::TestModeSynchronous) spriteRenderer->SetSprite(Assets::Load<Sprite>(path));
}
void Character::RefreshSprite() { SetSprite(data->SpritePath()); }
void Character::RefreshHiddenVisual() {}
void Character::ShowShadow(bool isShown) {
  if (shadow) shadow->SetActive(isShown);
}
void Character::ShowElementRelationText(ElementRelation) {}
EffectRenderContext Character::GetEffectRenderContext() const { return {GetNode().WorldPosition()}; }

}  // namespace sixfold
