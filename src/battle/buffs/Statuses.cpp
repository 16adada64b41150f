#include "battle/buffs/Statuses.h"

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {
namespace {

constexpr int kRounds = 3;  // of a stage of fire, ice and wood

int PercentOfMaxHp(const Character* victim, int percent) {
  return FloorToInt(float(int64_t(victim->BattleAttributes().MaxHp()) * percent) / 100);
}

void Hurt(const StatusBuff& status, Character* victim, int damage, float hpPercent) {
  damage = Buff::CapDotDamageForFixedHpPool(victim, status.SourceData(), std::max(1, damage), hpPercent);
  victim->TakeDamage(DamageInfo::OfEffect(status.Source(), damage, status.GetElement()));
}
void Hurt(const StatusBuff& status, Character* victim, int percent) {
  Hurt(status, victim, PercentOfMaxHp(victim, percent), float(percent) / 100);
}

void ShowStage(const StatusBuff& status) {
  status.Owner()->GetBuffController().RefreshIcons(status.Owner());
  BuffController::ShowBuffTip(status);
}

}  // namespace

// --- Fire

void FireStatus::PlayBuff(Character* owner) {
  burns = false;
  turnsLeft = kRounds;
  EventManager::FireEvent(BattleEvents::FireStatusApplied, Ref<Character>(owner));
}

bool FireStatus::UpdateBuff() {
  constexpr int kIgnitePercent = 3, kIgniteBossPercent = 1, kBurnPercent = 5, kBurnBossPercent = 2;
  if (Character* owner = LivingOwner()) {
    const bool isBoss = owner->Data()->IsBoss();
    Hurt(*this, owner, burns ? isBoss ? kBurnBossPercent : kBurnPercent : isBoss ? kIgniteBossPercent : kIgnitePercent);
  }
  return --turnsLeft <= 0;
}

void FireStatus::OnRetrigger(Character*) {
  EventManager::FireEvent(BattleEvents::FireStatusApplied, Ref<Character>(Owner()));
  if (burns) return Explode();
  burns = true;
  turnsLeft = kRounds;
  ShowStage(*this);
}

void FireStatus::Explode() {
  constexpr int kExplodePercent = 30, kExplodeBossPercent = 10;
  Character* owner = Owner();
  BuffController::ShowTipText(owner, "爆发", ElementType::Fire);
  Hurt(*this, owner, owner->Data()->IsBoss() ? kExplodeBossPercent : kExplodePercent);
  owner->GetBuffController().RemoveBuff(this);
}

// --- Ice

std::string_view IceStatus::TipText() const {
  return stage == Stage::Cold ? "寒冷" : stage == Stage::Stiff ? "僵硬" : "冻结";
}

void IceStatus::PlayBuff(Character* owner) {
  Enter(Stage::Cold);
  EventManager::FireEvent(BattleEvents::IceStatusApplied, Ref<Character>(owner));
}

// The owner is slow in all stages, and weak in all but the first. Freezing takes place in the time that was left.
void IceStatus::Enter(Stage next) {
  constexpr float kSpeedReducePercent = 30, kAttackReducePercent = 30;
  stage = next;
  if (stage == Stage::Frozen) return;
  turnsLeft = kRounds;
  held.Restore(Owner());
  held.AddPercent(Owner(), AttributeKey::Speed, -kSpeedReducePercent);
  if (stage == Stage::Cold) return;
  held.AddPercent(Owner(), AttributeKey::PhysicalAttack, -kAttackReducePercent);
  held.AddPercent(Owner(), AttributeKey::MagicAttack, -kAttackReducePercent);
}

void IceStatus::OnRetrigger(Character*) {
  EventManager::FireEvent(BattleEvents::IceStatusApplied, Ref<Character>(Owner()));
  if (stage == Stage::Frozen) return;
  const bool isLast = stage == Stage::Stiff && Owner()->Data()->IsBoss();
  Enter(stage == Stage::Cold || isLast ? Stage::Stiff : Stage::Frozen);
  ShowStage(*this);
}

bool IceStatus::ConsumeAction() {
  if (stage != Stage::Frozen) return false;
  Enter(Stage::Cold);
  ShowStage(*this);
  return true;
}

// --- Electricity

namespace {

constexpr int kShockMaxLayer = 3, kBurstTriggerLayer = 6;

CharacterList SideOf(Character* owner) {
  const BattleScene* scene = BattleScene::Current();
  if (!scene) return {owner};
  return owner->IsAlly() ? scene->GetAllies() : scene->GetEnemies();
}

}  // namespace

std::string_view ElectricStatus::TipText() const { return layer <= kShockMaxLayer ? "感电" : "电涌"; }

void ElectricStatus::OnRetrigger(Character*) {
  constexpr int kPerLayerPercent = 2, kPerLayerBossPercent = 1;
  if (!LivingOwner()) return;
  if (++layer >= kBurstTriggerLayer) return Burst();
  const int perLayer = Owner()->Data()->IsBoss() ? kPerLayerBossPercent : kPerLayerPercent;
  Hurt(*this, Owner(), layer <= kShockMaxLayer ? perLayer : perLayer * layer);
  if (!Disposed()) ShowStage(*this);
}

// All electricity of the owner's side goes off at once, and strikes the owner hardest.
void ElectricStatus::Burst() {
  constexpr int kBurstTargetPercent = 5, kBurstOtherPercent = 3;
  const Ref<Character> owner = Owner();
  const CharacterList side = SideOf(owner.Get());
  int total = 0;
  for (const Ref<Character>& member : side)
    if (const StatusBuff* status = member->GetBuffController().FindStatus(ElementType::Electric))
      total += status->StackCount();
  BuffController::ShowTipText(owner.Get(), "雷爆", ElementType::Electric);

  for (const Ref<Character>& member : side) {
    if (!member || !member->IsAlive()) continue;
    const int percent = total * (member == owner ? kBurstTargetPercent : kBurstOtherPercent);
    const int share = member->Data()->IsBoss() ? 2 : 1;  // bosses take half
    Hurt(*this, member.Get(), PercentOfMaxHp(member.Get(), percent) / share, float(percent) / 100 / float(share));
  }
  for (const Ref<Character>& member : side)
    if (member) member->GetBuffController().RemoveBuff(member->GetBuffController().FindStatus(ElementType::Electric));
}

// --- Wood

namespace {

constexpr int kLuxuriantLayer = 4;

}  // namespace

std::string_view WoodStatus::TipText() const {
  return layer < kLuxuriantLayer ? "缠绕" : layer < kSylvanLayer ? "繁茂" : "森罗";
}

void WoodStatus::Grow(int to) {
  layer = to;
  turnsLeft = kRounds;
  hp.During(Owner()->BattleAttributes(), [this] {
    held.Restore(Owner());
    Weaken(Owner());
  });
}

void WoodStatus::OnDispose() {
  hp.During(Owner()->BattleAttributes(), [this] { held.Restore(Owner()); });
}

// In the last stage only a boss is weakened so; all others are left without tenacity.
void WoodStatus::Weaken(Character* owner) {
  constexpr int kPerLayerPercent = 5, kBossSylvanPercent = 30;
  constexpr AttributeKey kAffectedKeys[] = {AttributeKey::PhysicalAttack, AttributeKey::MagicAttack,
                                            AttributeKey::Constitution,   AttributeKey::Tenacity,
                                            AttributeKey::Agility,        AttributeKey::Luck};
  if (layer >= kLuxuriantLayer && owner->Data()->GetElement() != ElementType::Reality) ChangeElement(ElementType::Wood);
  if (layer >= kSylvanLayer && !owner->Data()->IsBoss()) return held.AddPercent(owner, AttributeKey::Tenacity, -100);
  const int percent = layer >= kSylvanLayer ? kBossSylvanPercent : kPerLayerPercent * layer;
  for (const AttributeKey key : kAffectedKeys) held.AddPercent(owner, key, float(-percent));
}

bool WoodStatus::UpdateBuff() {
  if (layer < kSylvanLayer) return --turnsLeft <= 0;
  if (!sustained) return actionConsumed;
  actionConsumed = sustained = false;
  return false;
}

void WoodStatus::OnRetrigger(Character*) {
  if (layer < kSylvanLayer)
    Grow(layer + 1);
  else if (Owner()->Data()->IsBoss())
    return;
  else
    sustained = true;
  ShowStage(*this);
}

bool WoodStatus::ConsumeAction() { return BlocksAction() && (actionConsumed = true); }

void RegisterStatuses() {
  BuffRegistry::Register<FireStatus>(BuffId::FireStatus);
  BuffRegistry::Register<IceStatus>(BuffId::IceStatus);
  BuffRegistry::Register<ElectricStatus>(BuffId::ElectricStatus);
  BuffRegistry::Register<WoodStatus>(BuffId::WoodStatus);
  StatusRegistry::Register(ElementType::Fire, {BuffId::FireStatus, kRounds});
  StatusRegistry::Register(ElementType::Ice, {BuffId::IceStatus, kRounds});
  StatusRegistry::Register(ElementType::Wood, {BuffId::WoodStatus, kRounds});
  StatusRegistry::Register(ElementType::Electric, {BuffId::ElectricStatus, 1});
}

}  // namespace sixfold::buff
