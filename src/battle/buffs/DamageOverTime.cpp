/*
 * Deals the damage of wounds, venoms and grips, and the healing that some of them give to their
 * source. Wounds keep a countdown per stack: each update hurts once for all stacks together, then
 * shortens them and drops those that ran out. The venoms do their work in PlayBuff, while the
 * grips work in UpdateBuff, where returning true ends the buff. Shares of HP are smaller for
 * bosses, and grips depend on a living source, whose attack sets their damage.
 */
#include "battle/buffs/DamageOverTime.h"

#include "battle/AttributeExpressionUtil.h"
#include "battle/HealUtil.h"
#include "battle/buffs/BuffRegistry.h"
#include "data/AttributeKeyUtil.h"
#include "shell/AudioManager.h"

namespace sixfold::buff {

// --- Wounds

bool Wounds::UpdateBuff() {
  // Hurting comes before the countdown, so a stack of 1 round still hurts once. Stacks of 1 and 3
  // rounds hurt as two stacks in the first round, then as one stack for two more.
  if (Character* owner = LivingOwner(); owner && !roundsLeft.empty()) Hurt(owner, StackCount());
  for (int& rounds : roundsLeft) --rounds;
  std::erase_if(roundsLeft, [](int rounds) { return rounds <= 0; });
  return roundsLeft.empty();
}

// Three stacks cost 3 percent of maximum HP, or 1.5 percent for a boss.
void Wounds::Cut(Character* owner, int stacks) {
  constexpr float kDamagePercentPerStack = 0.01f, kBossDamageMultiplier = 0.5f;
  float share = float(stacks) * kDamagePercentPerStack;
  if (owner->Data()->IsBoss()) share *= kBossDamageMultiplier;
  Drain(float(owner->BattleAttributes().MaxHp()) * share, share);
}

void Bleed::Hurt(Character* owner, int stacks) {
  constexpr float kHealPercent = 0.05f;
  Cut(owner, stacks);
  Character* source = LivingSource();
  if (!source || !source->GetBuffController().HasBuff(BuffId::BloodThirst)) return;
  // The heal depends on the source's maximum HP and the stacks, not on the damage dealt: two
  // stacks heal a source with 1000 maximum HP by 100.
  const float heal = float(source->BattleAttributes().MaxHp()) * kHealPercent * float(stacks);
  HealUtil::HealTarget(source, std::max(1, ToInt(heal)));
}

void Poison::PlayBuff(Character* owner) {
  constexpr int kMaxStacks = 9;
  // Each pass adds one stack with the current duration. With 8 stacks and 3 new ones only one is
  // added, and at 9 the old stacks aren't prolonged.
  for (int i = 0; i < newStacks && StackCount() < kMaxStacks; ++i) Wounds::PlayBuff(owner);
}

void Poison::Hurt(Character* owner, int stacks) {
  constexpr float kDamagePercentPerStack = 0.02f, kBossDamagePercentPerStack = 0.0075f;
  const float percent = owner->Data()->IsBoss() ? kBossDamagePercentPerStack : kDamagePercentPerStack;
  Drain(percent * float(owner->BattleAttributes().MaxHp()) * float(stacks), percent * float(stacks));
}

// --- Venoms

void ContinuousDamage::SetParam(std::string_view param) {
  // A plain number is read first; a term with a known attribute then replaces it if there is a
  // source. The amount is fixed here, so later changes to the source's attributes don't alter the
  // stored damage.
  damage = ParseInt(param).value_or(0);
  const auto term = AttributeExpressionUtil::NextTerm(param);
  AttributeKey key;
  if (term && Source() && AttributeKeyUtil::TryParse(term->Name, key))
    damage = std::max(1, ToInt(float(term->Times(Source()->BattleAttributes().GetAttributeValue(key))) / 100));
}
void ContinuousDamage::PlayBuff(Character* owner) {
  if (damage > 0) owner->TakeDamage(DamageInfo::OfEffect(Source(), damage));
}

void SnakeVenom::PlayBuff(Character* owner) {
  constexpr float kDamagePercent = 0.03f, kBossDamagePercent = 0.01f;
  const float percent = owner->Data()->IsBoss() ? kBossDamagePercent : kDamagePercent;
  Drain(percent * float(owner->BattleAttributes().MaxHp()), percent);
}

void RedVenom::PlayBuff(Character* owner) {
  // Speed 30 at 100 percent gives 30 damage. The minimum of 1 below applies even at speed 0.
  const float damage = speedPercent * float(owner->BattleAttributes().Speed()) / 100;
  owner->TakeDamage(DamageInfo::OfEffect(nullptr, std::max(1, RoundToInt(damage)), ElementType::Fire));
}

void Seed::PlayBuff(Character* owner) {
  constexpr float kDrainPercent = 0.1f, kBossDrainPercent = 0.03f, kHealCapPercent = 0.1f;
  if (!owner->IsAlive() || owner->Data()->GetElement() == ElementType::Fire) return;
  // The first call only plants the seed and returns; later calls drain. A fire owner is turned
  // away before this, so the seed never takes root in it.
  if (!std::exchange(rooted, true)) return;
  const float percent = owner->Data()->IsBoss() ? kBossDrainPercent : kDrainPercent;
  const int drained = Drain(percent * float(owner->BattleAttributes().hp), percent);
  Character* source = LivingSource();
  if (drained <= 0 || !source) return;
  // The heal is capped by the source's own maximum HP: draining 80 for a source with 500 heals
  // only 50.
  const int most = std::max(1, ToInt(kHealCapPercent * float(source->BattleAttributes().MaxHp())));
  HealUtil::HealTarget(source, std::min(drained, most));
}

// --- Grips

bool DeathGrip::UpdateBuff() {
  Character* source = LivingSource();
  if (!source) return true;
  if (Character* owner = LivingOwner())
    owner->TakeDamage(DamageInfo::OfEffect(source, DamageOfGrip(source, attackPercent), ElementType::Fire));
  return Buff::UpdateBuff();
}

void Garrote::PlayBuff(Character* owner) {
  constexpr int kBossTickCount = 4;
  // A boss suffers 4 ticks whatever the duration. The ticks, not the duration, decide when
  // UpdateBuff ends the buff.
  ticksLeft = owner->Data()->IsBoss() ? kBossTickCount : Duration();
  KeepOnePerSource();
  AttachPersistentEffect("ChainTieUp");
}

bool Garrote::UpdateBuff() {
  const Character* source = LivingSource();
  if (!source) return true;
  if (Character* owner = LivingOwner(); owner && ticksLeft > 0) {
    owner->TakeDamage(DamageInfo::OfEffect(nullptr, DamageOfGrip(source, attackPercent)));
    BuffController::ShowTipText(owner, "绞杀");
    AudioManager::PlayChainSound();
  }
  // The count also falls when the owner wasn't hurt. Starting from 4, the fourth update hurts and
  // ends the buff; starting from 0, the first ends it without damage.
  return --ticksLeft <= 0;
}

void RegisterDamageOverTime() {
  BuffRegistry::Register<Laceration>(BuffId::Laceration);
  BuffRegistry::Register<Bleed>(BuffId::Bleed);
  BuffRegistry::Register<BloodThirst>(BuffId::BloodThirst);
  BuffRegistry::Register<Poison>(BuffId::Poison);
  BuffRegistry::Register<ContinuousDamage>(BuffId::ContinuousDamage);
  BuffRegistry::Register<SnakeVenom>(BuffId::SnakeVenom);
  BuffRegistry::Register<RedVenom>(BuffId::RedVenom);
  BuffRegistry::Register<Seed>(BuffId::Seed);
  BuffRegistry::Register<DeathGrip>(BuffId::DeathGrip);
  BuffRegistry::Register<Garrote>(BuffId::Garrote);
}

}  // namespace sixfold::buff
