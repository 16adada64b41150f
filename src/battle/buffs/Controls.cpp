/*
 * Carries out the controls that do more than block actions: the lost protection of a sleeper, the
 * paired holds and the weaker attacks. A hold starts on the victim, puts a buff of the same id on
 * the holder and links the two. From then on the victim's half deals the damage each round, and
 * disposing of either half takes off the other. The attribute changes go through held, whose
 * emptiness is checked first so that they aren't applied twice.
 */
#include "battle/buffs/Controls.h"

#include "battle/ParamFields.h"
#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

void Sleep::PlayBuff(Character* owner) {
  if (held.Empty() && reductionDown > 0) held.AddFlat(owner, AttributeKey::DamageReduction, float(-reductionDown));
}

// --- Pairs

void HoldingBuff::PlayBuff(Character* owner) {
  Character* holder = LivingSource();
  if (!holder || holder == owner) return;
  // The holder is owner and source of its own half, so the nested PlayBuff stops at the check
  // above instead of pairing again.
  holder->GetBuffController().AddUnblocked(GetBuffId(), holder, holder, kPermanent);
  for (const Shared<Buff>& buff : holder->GetBuffController().GetAll()) {
    if (buff->GetBuffId() != GetBuffId() || buff->Source() != holder) continue;
    auto* half = static_cast<HoldingBuff*>(buff.Get());
    if (half->otherHalf) return;  // it holds somebody already: this victim is free again next round
    half->otherHalf = this;
    otherHalf = half;
    return;
  }
}

// Only the victim's half hurts and counts rounds, as the other half has the same owner and source.
// With "130:2" it hurts twice and ends with the second hit; a count of 0 is left alone. A half
// without a partner ends here.
bool HoldingBuff::UpdateBuff() {
  Character *victim = LivingOwner(), *holder = LivingSource();
  if (victim && holder && victim != holder) {
    Hurt(victim, holder);
    if (roundsLeft > 0 && --roundsLeft == 0) return true;
  }
  return !otherHalf;
}

void HoldingBuff::OnDispose() {
  // Both links are cleared before the removal, so that the other half finds no partner when it is
  // disposed and the two don't remove each other in turn.
  HoldingBuff* half = std::exchange(otherHalf, {}).Get();
  if (!half) return;
  half->otherHalf = {};
  half->Owner()->GetBuffController().RemoveBuff(half);
}

void Strangle::SetParam(std::string_view param) {
  const ParamFields fields(param, ':');
  attackPercent = PositiveOr(fields[0], attackPercent);
  roundsLeft = fields.Int(1, 0);
}

void Strangle::Hurt(Character* victim, const Character* holder) {
  victim->TakeDamage(DamageInfo::OfEffect(nullptr, DamageOfGrip(holder, attackPercent)));
  BuffController::ShowTipText(victim, "死亡缠绕");
}

void Devour::Hurt(Character* victim, const Character*) {
  constexpr float kDigestPercent = 0.05f, kBossDigestPercent = 0.01f;
  const float share = victim->Data()->IsBoss() ? kBossDigestPercent : kDigestPercent;
  Drain(share * float(victim->BattleAttributes().MaxHp()), share);
}

// --- Weaker attacks

void DualAttackDown::SetParam(std::string_view param) {
  const ParamFields fields(param, ':');
  percent = fields.Float(0, 0);
  // "40:20" takes 20 percent from a boss; "40" alone takes 40 from everyone.
  bossPercent = fields.Float(1, percent);
}

void DualAttackDown::PlayBuff(Character* owner) {
  const float less = owner->Data()->IsBoss() ? bossPercent : percent;
  if (!held.Empty() || less <= 0) return;
  held.AddPercent(owner, AttributeKey::PhysicalAttack, -less);
  held.AddPercent(owner, AttributeKey::MagicAttack, -less);
}

void SuffocateBind::PlayBuff(Character* owner) {
  KeepOnePerSource();
  DualAttackDown::PlayBuff(owner);
  AttachPersistentEffect("ChainTieUp");
}

void RegisterControls() {
  BuffRegistry::Register<Taunt>(BuffId::Taunt);
  BuffRegistry::Register<Stun>(BuffId::Stun);
  BuffRegistry::Register<StunImmunity>(BuffId::StunImmunity);
  BuffRegistry::Register<Paralysis>(BuffId::Paralysis);
  BuffRegistry::Register<Sleep>(BuffId::Sleep);
  BuffRegistry::Register<Strangle>(BuffId::Strangle);
  BuffRegistry::Register<Devour>(BuffId::Devour);
  BuffRegistry::Register<DualAttackDown>(BuffId::Suffocate);
  BuffRegistry::Register<SuffocateBind>(BuffId::SuffocateBind);
}

}  // namespace sixfold::buff
