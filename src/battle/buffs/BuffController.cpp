/*
 * Keeps the list of buffs on one fighter and carries each through adding, the round update and
 * removal. Any call into a buff can change the list, so loops that call into buffs mostly walk a
 * copy, and TakeOff decides who may dispose: only the caller that really took the buff off. The
 * owner is not stored but read from the first buff, so it has to be fetched before removing.
 * Changes in maximum HP are found by comparing the value before and after, then announced together
 * with the icons.
 */
#include "battle/buffs/BuffController.h"

#include <algorithm>
#include <ranges>

#include "battle/BattleEvents.h"
#include "battle/EffectSpawner.h"
#include "battle/ElementUtil.h"
#include "battle/buffs/AttributeBuffs.h"
#include "battle/buffs/Shields.h"
#include "battle/buffs/StatusBuff.h"
#include "data/configs/ParamFormat.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

constexpr Vec2 kBuffTipOffset{0, 80};

}  // namespace

BuffController::BuffController() = default;
BuffController::~BuffController() = default;

BuffId BuffController::IdOf(const Buff& buff) { return buff.GetBuffId(); }

void BuffController::NoteHeld() {
  // Rebuilt from the list instead of dropping one id, since buffs from different sources can share
  // an id and the others must still be found.
  held = {};
  for (const Shared<Buff>& buff : buffs) held.Add(buff->GetBuffId());
}
bool BuffController::Holds(const Buff* buff) const {
  return std::ranges::any_of(buffs, [&](const Shared<Buff>& held) { return held.Get() == buff; });
}
// Only removes the buff from the list, the caller disposes it. False means it was already gone,
// and then it must not be disposed again.
bool BuffController::TakeOff(const Buff* buff) {
  if (std::erase_if(buffs, [&](const Shared<Buff>& held) { return held.Get() == buff; }) == 0) return false;
  NoteHeld();
  return true;
}

// Null when the list is empty, so callers read it before they take anything off.
Character* BuffController::OwnerOfAll() const { return buffs.empty() ? nullptr : buffs.front()->Owner(); }

// --- Adding and removing

void BuffController::AddBuff(BuffId id, Character* owner, Character* source, int duration, std::string_view param,
                             bool playShieldEffect) {
  // The first buff that blocks ends the search, so later ones are not asked.
  for (const Shared<Buff>& buff : buffs)
    if (buff->BlocksBuff(id)) return ShowTipText(owner, "免疫");
  AddUnblocked(id, owner, source, duration, param, playShieldEffect);
}

void BuffController::AddUnblocked(BuffId id, Character* owner, Character* source, int duration, std::string_view param,
                                  bool playShieldEffect) {
  const bool wasAlive = owner->IsAlive();
  // Taken before the buff plays, since Create and Reapply may already change it.
  const int maxHp = owner->BattleAttributes().MaxHp();
  const auto same = std::ranges::find_if(buffs, [&](const auto& buff) { return buff->IsSameBuff(id, source); });
  Shared<Buff> buff = same == buffs.end() ? Shared<Buff>() : *same;
  // Emptying the local handle makes the code below treat the application as new.
  if (buff && buff->IsVoid()) RemoveBuff(std::exchange(buff, {}).Get());
  const bool isNew = !buff;
  if (isNew) {
    buff = Buff::Create(id, owner, source, duration, param);
    // Covers an unknown id and an instant buff alike: neither is listed, and no icon or tip
    // follows.
    if (!buff) return;
    // Create plays the buff before it is listed, so it is undone directly here and not through
    // RemoveBuff. An owner that was already dead does not take this path.
    if (wasAlive && !owner->IsAlive()) return buff->Dispose();  // it fell by its own buff
    buffs.push_back(buff);
    held.Add(id);
  } else if (!buff->Reapply(duration, param) || buff->Disposed()) {
    return;
  }

  RefreshIcons(owner);
  NotifyShieldChange(*buff);
  NotifyMaxHpChange(owner, maxHp);
  if (isNew) ShowBuffTip(*buff);
  if (id == BuffId::AddShield && playShieldEffect) PlayShieldEffect(owner);
  if (isNew) owner->RefreshHiddenVisual();
}

void BuffController::RemoveBuff(Buff* buff) {
  // The list may hold the last reference. Without this one the buff could be destroyed by TakeOff,
  // before Dispose runs.
  const Shared<Buff> keep(buff);
  if (!buff || !TakeOff(buff)) return;
  Character* owner = buff->Owner();
  // Must be read before Dispose, which takes the buff's modifiers back.
  const int maxHp = owner ? owner->BattleAttributes().MaxHp() : 0;
  buff->Dispose();
  if (!owner || GameManager::IsQuitting()) return;
  RefreshIcons(owner);
  NotifyMaxHpChange(owner, maxHp);
  owner->RefreshHiddenVisual();
}

template <class Which>
bool BuffController::RemoveWhere(Which which) {
  bool any = false;
  const BuffList<Buff> all = buffs;
  // Newest first, over a copy. Disposing one buff may remove others, and TakeOff then fails for
  // those, so they are not disposed twice. Icons and events are left to the callers.
  for (const Shared<Buff>& buff : all | std::views::reverse) {
    if (!which(*buff) || !TakeOff(buff.Get())) continue;
    buff->Dispose();
    any = true;
  }
  return any;
}

void BuffController::RemoveAllBuffs() {
  const Ref<Character> owner = OwnerOfAll();
  const int maxHp = owner ? owner->BattleAttributes().MaxHp() : 0;
  if (!RemoveWhere([](const Buff&) { return true; }) || !owner || GameManager::IsQuitting()) return;
  RefreshIcons(owner.Get());
  NotifyMaxHpChange(owner.Get(), maxHp);
  owner->RefreshHiddenVisual();
}

void BuffController::RemoveDotBuffs() {
  const Ref<Character> owner = OwnerOfAll();
  if (!RemoveWhere([](const Buff& buff) { return Buff::IsDotId(buff.GetBuffId()); })) return;
  if (owner && !GameManager::IsQuitting()) RefreshIcons(owner.Get());
}

void BuffController::RemoveAttributeModifiers(AttributeKey key) {
  const Ref<Character> owner = OwnerOfAll();
  const bool any = RemoveWhere([&](const Buff& buff) {
    const auto* modifier = dynamic_cast<const AttributeModifierBuff*>(&buff);
    return modifier && modifier->ModifiedAttribute() == key;
  });
  if (!any || !owner) return;
  RefreshIcons(owner.Get());
  // Fired without comparing values, as a modifier of this attribute has certainly been removed.
  if (key == AttributeKey::MaxHp) EventManager::FireEvent(BattleEvents::AllyMaxHpChange, owner->Uid());
}

// --- The round

void BuffController::UpdateBuffs() {
  const Ref<Character> owner = OwnerOfAll();
  if (!owner) return;
  BuffList<Buff> ended;
  bool iconsChange = false;
  const BuffList<Buff> all = buffs;
  for (const Shared<Buff>& buff : all | std::views::reverse) {
    // The copy may still contain a buff that an earlier one removed during this pass.
    if (!Holds(buff.Get())) continue;
    // Once the owner has died the remaining buffs are not updated, but those that have already
    // ended are still disposed below.
    if (!owner->IsAlive()) break;
    const int maxHp = owner->BattleAttributes().MaxHp(), stacks = buff->StackCount();
    // Ended buffs stay listed until all have been updated, so the others still find them during
    // this pass.
    if (buff->UpdateBuff()) ended.push_back(buff);
    iconsChange |= buff->StackCount() != stacks;
    NotifyMaxHpChange(owner.Get(), maxHp);
  }
  for (const Shared<Buff>& buff : ended) {
    // An ended buff may have been removed since by another buff's update or disposal.
    if (!TakeOff(buff.Get())) continue;
    const int maxHp = owner->BattleAttributes().MaxHp();
    buff->Dispose();
    iconsChange = true;
    NotifyShieldChange(*buff);
    NotifyMaxHpChange(owner.Get(), maxHp);
    owner->RefreshHiddenVisual();
  }
  if (iconsChange) RefreshIcons(owner.Get());
}

int BuffController::AbsorbShieldDamage(int damage) {
  int absorbed = 0;
  bool usedUp = false;
  const Ref<Character> owner = OwnerOfAll();
  for (const auto& shield : GetBuffsByType<buff::AddShield>()) {
    if (absorbed >= damage) break;
    // Each shield is asked only for what is left: if the first absorbs 30 of 50 damage, the next
    // is asked for 20.
    absorbed += shield->AbsorbDamage(damage - absorbed);
    if (shield->ShieldAmount() > 0 || !TakeOff(shield.Get())) continue;
    shield->Dispose();
    usedUp = true;
  }
  // With no buffs the owner is null, but then neither condition holds, since both need a shield
  // that did something.
  if (usedUp) RefreshIcons(owner.Get());
  if (absorbed > 0) EventManager::FireEvent(BattleEvents::AllyShieldChange, owner->Uid());
  return absorbed;
}

bool BuffController::ConsumeBlockingAction() {
  const BuffList<Buff> all = buffs;
  // Stops at the first buff that uses up the action, so other blocking buffs keep theirs for
  // later. ConsumeAllBlockingActions asks every one of them instead.
  return std::ranges::any_of(all, [](const auto& buff) { return buff->BlocksAction() && buff->ConsumeAction(); });
}
int BuffController::ConsumeAllBlockingActions() {
  const BuffList<Buff> all = buffs;
  return int(std::ranges::count_if(all | std::views::reverse,
                                   [](const auto& buff) { return buff->BlocksAction() && buff->ConsumeAction(); }));
}

// --- Statuses

StatusBuff* BuffController::FindStatus(ElementType element) const {
  for (const auto& status : GetBuffsByType<StatusBuff>())
    if (status->GetElement() == element) return status.Get();
  return nullptr;
}

void BuffController::TryApplyStatus(ElementType element, Character* source, Character* owner) {
  if (!ElementUtil::IsRestrainable(element) || !owner || !owner->Data()) return;
  // A status already present is triggered again whatever the element relation, which only matters
  // for a first application. The shared handle keeps it alive if it ends itself in the call.
  if (const Shared<StatusBuff> status(FindStatus(element)); status) {
    const int maxHp = owner->BattleAttributes().MaxHp();
    status->OnRetrigger(source);
    return NotifyMaxHpChange(owner, maxHp);
  }
  const ElementRelation relation = ElementUtil::GetRelation(element, owner->Data()->GetElement());
  if (relation == ElementRelation::Weak || relation == ElementRelation::Same) return;
  if (const StatusInfo* initial = StatusRegistry::GetInitial(element))
    AddBuff(initial->BuffId, owner, source, initial->Duration, initial->Param);
}

// --- What the owner carries

BuffList<Buff> BuffController::GetDebuffs() const {
  BuffList<Buff> debuffs;
  std::ranges::copy_if(buffs, std::back_inserter(debuffs), [](const auto& buff) { return buff->IsDebuff(); });
  return debuffs;
}
int BuffController::GetAttributeModifierAmount(AttributeKey key) const {
  int sum = 0;
  // Sums what was really applied, after clamping, not what the parameters asked for. Without such
  // buffs the result is 0.
  for (const auto& buff : GetBuffsByType<AttributeModifierBuff>())
    if (buff->ModifiedAttribute() == key) sum = AddSaturated(sum, buff->AppliedAmount());
  return sum;
}

// --- Display

void BuffController::RefreshIcons(Character* owner) {
  if (Skill::TestModeSynchronous) return;
  std::vector<Ref<Buff>> shown;
  for (const Shared<Buff>& buff : buffs)
    if (!buff->Icon().Address().empty()) shown.emplace_back(buff.Get());
  UIManager::RefreshBuffIcons(owner, shown);
}

void BuffController::ShowTipText(Character* owner, std::string_view text) {
  if (!owner || text.empty() || Skill::TestModeSynchronous) return;
  UIManager::ShowFloatingText(UIManager::GetFloatingAnchor(owner), std::string(text), kBuffTipOffset);
}
void BuffController::ShowTipText(Character* owner, std::string_view text, ElementType element) {
  if (!owner || text.empty() || Skill::TestModeSynchronous) return;
  UIManager::ShowStatusFloatingText(UIManager::GetFloatingAnchor(owner), std::string(text), element, kBuffTipOffset);
}
void BuffController::ShowBuffTip(const Buff& buff) {
  // Statuses show their tip with their element, so they need the other overload.
  if (dynamic_cast<const StatusBuff*>(&buff))
    ShowTipText(buff.Owner(), buff.TipText(), static_cast<const StatusBuff&>(buff).GetElement());
  else
    ShowTipText(buff.Owner(), buff.TipText());
}

void BuffController::NotifyShieldChange(const Buff& buff) {
  if (buff.GetBuffId() == BuffId::AddShield && buff.Owner())
    EventManager::FireEvent(BattleEvents::AllyShieldChange, buff.Owner()->Uid());
}
void BuffController::NotifyMaxHpChange(Character* owner, int before) {
  // The caller must have read the earlier value before the change. An unchanged maximum fires
  // nothing.
  if (owner->BattleAttributes().MaxHp() != before) EventManager::FireEvent(BattleEvents::AllyMaxHpChange, owner->Uid());
}
void BuffController::PlayShieldEffect(Character* owner) {
  if (!owner->IsAlive() || Skill::TestModeSynchronous) return;
  EffectSpawner::Spawn(Assets::Load<Template>(EffectAddress("Shield")), owner->GetEffectRenderContext());
}

}  // namespace sixfold
