/*
 * Lets wards step in at fixed moments of a fight: on damage, on a lethal hit, on an incoming
 * debuff, or when HP drops low. The static entry points take the target and look for the matching
 * buff on it. Apart from DamageBlock, which is removed when it blocks, use is recorded in the
 * owner's data and not in the buff, so applying a ward again does not renew it.
 */
#include "battle/buffs/Wards.h"

#include <ranges>

#include "battle/HealUtil.h"
#include "battle/ParamFields.h"
#include "battle/buffs/BuffRegistry.h"
#include "shell/UIManager.h"

namespace sixfold::buff {
namespace {

bool IsBelow(const Character* owner, float percentOfMaxHp) {
  const CharacterAttributes& battle = owner->BattleAttributes();
  // The comparison is strict: with a maximum of 200 and a threshold of 50 percent, 100 HP does not
  // count as below, but 99 does.
  return float(battle.hp) < percentOfMaxHp * float(battle.MaxHp()) / 100;
}

void ShowRescue(Character* target, const char* text) {
  if (!Skill::TestModeSynchronous)
    UIManager::ShowStatusFloatingText(UIManager::GetFloatingAnchor(target), text, ElementType::Light, {0, 100});
}

}  // namespace

int DamageBlock::TryConsume(Character* target, int damage) {
  // Damage of zero or less passes through without using up a block.
  if (!target || damage <= 0 || !target->GetBuffController().Has<DamageBlock>()) return damage;
  // One hit costs one block; further ones stay for later hits.
  target->GetBuffController().RemoveBuff(target->GetBuffController().GetBuffsByType<DamageBlock>().front().Get());
  return 1;
}

bool DeathWard::TryConsume(Character* target) {
  if (!target->GetBuffController().Has<DeathWard>() || target->Data()->DeathWardUsed()) return false;
  target->Data()->MarkDeathWardUsed();
  ShowRescue(target, "神圣复苏");
  return true;
}

bool ReviveWard::TryConsume(Character* target) {
  if (!target->GetBuffController().Has<ReviveWard>() || target->Data()->ReviveWardUsed()) return false;
  target->Data()->MarkReviveWardUsed();
  ShowRescue(target, "快醒来");
  return true;
}

bool DebuffWard::BlocksBuff(BuffId incoming) {
  // Buffs that are not debuffs get through and leave the ward unused.
  if (!IsDebuffId(incoming) || Owner()->Data()->DebuffWardUsed()) return false;
  Owner()->Data()->MarkDebuffWardUsed();
  return true;
}

// --- What watches the HP

void LifeBloom::SetParam(std::string_view param) {
  const ParamFields fields(param, ':');
  healPercent = fields.Float(0, healPercent);
  thresholdPercent = fields.Float(1, thresholdPercent);
}

void LifeBloom::TryTrigger(Character* target) {
  for (const auto& bloom : target->GetBuffController().GetBuffsByType<LifeBloom>() | std::views::reverse)
    bloom->Trigger();
}

void LifeBloom::Trigger() {
  Character* owner = LivingOwner();
  if (!owner || owner->Data()->LifeBloomUsed() || !IsBelow(owner, thresholdPercent)) return;
  // Marked before healing, so with several blooms on one owner the first to trigger uses up the
  // chance for all. A maximum of 1000 HP at 25 percent heals 250, and the heal is at least 1.
  owner->Data()->MarkLifeBloomUsed();
  BuffController::ShowTipText(owner, "生生不息");
  HealUtil::HealTarget(owner, std::max(1, ToInt(healPercent * float(owner->BattleAttributes().MaxHp()) / 100)));
}

void FeignDeathWatch::TryTrigger(Character* target) {
  for (const auto& watch : target->GetBuffController().GetBuffsByType<FeignDeathWatch>() | std::views::reverse)
    watch->Trigger();
}

void FeignDeathWatch::Trigger() {
  Character* owner = LivingOwner();
  if (!owner || owner->Data()->FeignDeathUsed() || !IsBelow(owner, Percent())) return;
  owner->Data()->MarkFeignDeathUsed();
  // The watch itself hides nobody; it adds the separate FeignDeath buff with a duration of 1.
  owner->GetBuffController().AddBuff(BuffId::FeignDeath, owner, owner, 1);
}

void RegisterWards() {
  BuffRegistry::Register<DamageBlock>(BuffId::DamageBlock);
  BuffRegistry::Register<DeathWard>(BuffId::DeathWard);
  BuffRegistry::Register<ReviveWard>(BuffId::ReviveWard);
  BuffRegistry::Register<DebuffWard>(BuffId::DebuffWard);
  BuffRegistry::Register<LifeBloom>(BuffId::LifeBloom);
  BuffRegistry::Register<FeignDeathWatch>(BuffId::FeignDeathWatch);
  BuffRegistry::Register<FeignDeath>(BuffId::FeignDeath);
}

}  // namespace sixfold::buff
