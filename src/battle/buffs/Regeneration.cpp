#include "battle/buffs/Regeneration.h"

#include "battle/BattleScene.h"
#include "battle/BattleTargetSelector.h"
#include "battle/HealUtil.h"
#include "battle/SpUtil.h"
#include "battle/buffs/BuffRegistry.h"
#include "engine/core/Log.h"

namespace sixfold::buff {

void Regeneration::SetParam(std::string_view param) {
  healAmount = HealUtil::ResolveAmount(Source() ? Source() : Owner(), param);
}
void Regeneration::PlayBuff(Character* owner) { HealUtil::HealTarget(owner, healAmount); }

void SpRegen::SetParam(std::string_view param) {
  const auto number = ParseInt(param);
  if (!number) Log::Warning(Format("无法解析SpRegen参数: {0}", param));
  amount = number.value_or(0);
}
void SpRegen::PlayBuff(Character* owner) {
  if (std::exchange(started, true)) SpUtil::GainSp(owner, amount);
}

void TreeRegeneration::OnTurnStart(const EventParam& uid) {
  if (IsOwnersTurn(uid)) HealUtil::HealTarget(Owner(), HealUtil::ResolveAmount(Owner(), ParamStr()));
}

void ThunderField::OnTurnStart(const EventParam& uid) {
  if (!IsOwnersTurn(uid)) return;
  for (const Ref<Character>& opponent : BattleTargetSelector::GetAliveOpponents(Owner(), BattleScene::Current(), true))
    if (opponent && opponent->IsAlive())  // a burst may have felled it meanwhile
      opponent->GetBuffController().TryApplyStatus(ElementType::Electric, Owner(), opponent.Get());
}

void StatusHarvest::OnStatusApplied(const EventParam& receiver) {
  Character* owner = LivingOwner();
  const auto* who = std::any_cast<Ref<Character>>(&receiver);
  if (owner && who && *who && (*who)->IsAlly() != owner->IsAlly()) SpUtil::GainSp(owner, spGain);
}

void RegisterRegeneration() {
  BuffRegistry::Register<Regeneration>(BuffId::Regeneration);
  BuffRegistry::Register<SpRegen>(BuffId::SpRegen);
  BuffRegistry::Register<TreeRegeneration>(BuffId::TreeRegeneration);
  BuffRegistry::Register<ThunderField>(BuffId::ThunderField);
  BuffRegistry::Register<PhoenixFeather>(BuffId::PhoenixFeather);
  BuffRegistry::Register<IceScale>(BuffId::IceScale);
}

}  // namespace sixfold::buff
