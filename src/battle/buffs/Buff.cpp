/*
 * Runs the life of a single buff: Create fills it in and plays it, Reapply decides whether a new
 * application takes over, UpdateBuff counts its rounds and Dispose undoes its changes. Subclasses
 * supply the effect through SetParam and PlayBuff, which run in that order. What a buff changes is
 * recorded in its held modifiers and its element change, and both PlayAnew and Dispose rely on
 * those records to put the owner back. The id sets at the top steer stacking, replacement and
 * removal.
 */
#include "battle/buffs/Buff.h"

#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/BattleTargetSelector.h"
#include "battle/EffectSpawner.h"
#include "battle/SteadyHp.h"
#include "battle/buffs/BuffRegistry.h"
#include "data/ConfigManager.h"
#include "data/configs/ParamFormat.h"
#include "engine/core/Log.h"
#include "shell/AudioManager.h"

namespace sixfold {

constinit const BuffIdSet Buff::kDebuffIds = [] {
  using enum BuffId;
  return BuffIdSet{
      ReduceAttack, ReduceDefense,  ReduceSpeed, ReduceMagicAttack, MoonEclipse, DragonBreak, Shatter,  FireStatus,
      IceStatus,    ElectricStatus, WoodStatus,  ContinuousDamage,  Poison,      SnakeVenom,  RedVenom, Bleed,
      Garrote,      Seed,           Suffocate,   SuffocateBind,     Stun,        Sleep,       HuntMark, Strangle,
      Devour,       Laceration,     Paralysis,   DeathGrip,         PreyMark,    DemonMark};
}();
// RemoveDotBuffs clears exactly these. Each of them is also listed in kDebuffIds.
constinit const BuffIdSet Buff::kDotIds = [] {
  using enum BuffId;
  return BuffIdSet{ContinuousDamage, Poison, SnakeVenom, RedVenom,   Bleed,         Laceration,
                   Garrote,          Seed,   Devour,     FireStatus, ElectricStatus};
}();
// Each source gives one of its own.
constinit const BuffIdSet Buff::kPerSourceIds = [] {
  using enum BuffId;
  return BuffIdSet{AddAttack,        AddMagicAttack, AddDefense,         AddSpeed,  AddCritDamage,   AddCrit,
                   AddDamageBonus,   AddMaxHp,       AddDamageReduction, AddLuck,   ReduceAttack,    ReduceMagicAttack,
                   ReduceDefense,    MoonEclipse,    DragonBreak,        Bleed,     AddShield,       Laceration,
                   ContinuousDamage, Seed,           SnakeVenom,         Garrote,   DeathGrip,       Devour,
                   Strangle,         Suffocate,      SuffocateBind,      HuntMark,  PreyMark,        SpellbreakerMark,
                   ElementDamageUp,  DemonMark,      FrostFlamePower,    LifeBloom, FeignDeathWatch, Regeneration,
                   TreeRegeneration};
}();
// A second one changes nothing while the first lasts.
constinit const BuffIdSet Buff::kFirstStaysIds = [] {
  using enum BuffId;
  return BuffIdSet{Burrow, Stealth, ThunderCharge, Sleep, DeathWard, DebuffWard, ReviveWard, DamageBlock};
}();

// --- Its life

Shared<Buff> Buff::Create(BuffId id, Character* owner, Character* source, int duration, std::string_view param) {
  const BuffConfig* config = ConfigManager::FindBuffConfig(id);
  if (!config) {
    Log::Warning(Format("未找到Buff配置: {0}", ToName(id)));
    return {};
  }
  Shared<Buff> buff = BuffRegistry::Make(id);
  if (!buff) return {};
  // The record comes first because GetBuffId reads it. Owner, source and parameter must be in
  // place before PlayBuff uses them.
  buff->config = config;
  buff->owner = owner;
  buff->source = source;
  if (source) buff->sourceData = source->Data();
  buff->isPassive = owner->IsActivatingPassives();
  buff->Take(duration, param);
  AudioManager::PlayStatusSound(id);
  buff->PlayBuff(owner);
  if (duration != kInstant) return buff;
  // End and not Dispose: an instant buff does not restore what it holds, and the null result tells
  // the controller there is nothing to list.
  buff->End();
  return {};
}

void Buff::Refresh(int newDuration, std::string_view param) {
  Take(newDuration, param);
  OnRefresh();
}

void Buff::Take(int newDuration, std::string_view param) {
  duration = remaining = newDuration;
  // SetParam gets the buff's own copy, not the caller's text, which may not outlive the call.
  paramStr = param;
  SetParam(paramStr);
}

bool Buff::Reapply(int newDuration, std::string_view param) {
  // Must be asked before Refresh, since Take overwrites the remaining rounds that the base rule
  // compares.
  if (!ShouldReplace(newDuration, param)) return false;
  Refresh(newDuration, param);
  return true;
}

// What a fighter has by itself and what its skills give it have one source, but neither takes the other's place.
bool Buff::IsSameBuff(BuffId id, const Character* from) const {
  if (id != GetBuffId()) return false;
  // Other ids exist once per owner, whoever applies them.
  if (!kPerSourceIds.Contains(id)) return true;
  return !isPassive && !Owner()->IsActivatingPassives() && IsSameSource(from);
}

bool Buff::ShouldReplace(int newDuration, std::string_view) {
  // With 2 rounds left, a new application of 2 rounds takes over and one of 1 round is declined. A
  // permanent buff, at -1, declines them all.
  return !kFirstStaysIds.Contains(GetBuffId()) && remaining >= 0 && newDuration >= remaining;
}

bool Buff::UpdateBuff() {
  if (!Once()) Play();
  // Compares first and then counts down: 2 gives false, the next call sees 1 and gives true. A
  // permanent buff starts at -1 and moves away from 1, so it does not end here.
  return remaining-- == 1;
}

void Buff::Dispose() {
  // Runs before anything is undone, so a subclass still finds its modifiers and listeners in
  // place.
  OnDispose();
  held.Restore(Owner());
  GiveBackElement();
  End();
}

void Buff::End() {
  disposed = true;
  Destroy(persistentEffect.Get());
  Forget();  // its listeners fall silent
}

// --- What buffs have in common

bool Buff::IsSameSource(const Character* other) const {
  const Character* own = Source();
  if (!own || !other) return own == other;
  return own == other || (own->Data() && other->Data() && own->Uid() == other->Uid());
}

int Buff::CapDotDamageForFixedHpPool(const Character* target, const CharacterData* from, int damage, float hpPercent) {
  constexpr float kAttackPercentPerHpPoint = 30;
  if (!target || !target->Data() || !target->Data()->UsesFixedHpPool() || !from || hpPercent <= 0) return damage;
  const int attack = std::max(from->battleAttributes.PhysicalAttack(), from->battleAttributes.MagicAttack());
  // hpPercent is a fraction, and each whole point of it allows 30 percent of the source's higher
  // attack. With 0.05 and an attack of 200 that is 5 times 60, so at most 300 damage.
  const float cap = hpPercent * 100 * (float(attack) * kAttackPercentPerHpPoint / 100);
  return std::min(damage, std::max(1, RoundToInt(cap)));
}

// PlayBuff may run every round, so a handler would be called several times per event if each
// Listen added it again.
bool Buff::StartsToHear(const EventType* event) {
  if (std::ranges::find(heard, event) != heard.end()) return false;
  heard.push_back(event);
  return true;
}

bool Buff::IsOwnersTurn(const EventParam& uid) const {
  const Character* own = LivingOwner();
  // The pointer form of any_cast gives null for a parameter of another type, so such an event
  // counts as not the owner's turn instead of throwing.
  const auto* turn = std::any_cast<std::string>(&uid);
  return own && turn && *turn == own->Uid();
}

int Buff::Drain(float hp, float hpPercent) {
  const int damage = CapDotDamageForFixedHpPool(Owner(), SourceData(), std::max(1, ToInt(hp)), hpPercent);
  return Owner()->TakeDamage(DamageInfo::OfEffect(nullptr, damage)).FinalDamage;
}

void Buff::ChangeElement(ElementType element) {
  static int64_t lastOrder = 0;
  // Only the first call counts. A second one would record the buff's own element as the one to
  // give back.
  if (elementChange.Order) return;
  elementChange = {++lastOrder, Owner()->Data()->GetElement()};
  Owner()->Data()->SetElement(element);
}

// Changes end in any order: where a later one lasts, it is the one to give back what this one has found.
void Buff::GiveBackElement() {
  const auto change = std::exchange(elementChange, {});
  if (!change.Order || !Owner()) return;
  Buff* next = nullptr;
  // Say a wood owner is turned to fire by one buff and then to ice by another. If the fire buff
  // ends first, the ice buff takes over "wood" as its earlier element and the owner stays ice;
  // when that one ends too, the owner is wood again.
  for (const Shared<Buff>& buff : Owner()->GetBuffController().GetAll())
    if (buff->elementChange.Order > change.Order && (!next || buff->elementChange.Order < next->elementChange.Order))
      next = buff.Get();
  if (next)
    next->elementChange.Before = change.Before;
  else
    Owner()->Data()->SetElement(change.Before);
}

void Buff::PlayAnew() {
  // Between Restore and Play the owner lacks this buff's modifiers, so both run as one step inside
  // SteadyHp. Playing without undoing first would add the change twice.
  SteadyHp().During(Owner()->BattleAttributes(), [this] {
    held.Restore(Owner());
    GiveBackElement();
    Play();
  });
}

void Buff::KeepOnePerSource() {
  if (!Source()) return;
  for (const Ref<Character>& other : BattleTargetSelector::GetAliveAllCharacters(BattleScene::Current())) {
    if (other == owner || !other->GetBuffController().HasBuff(GetBuffId())) continue;
    // Walks a copy, because RemoveBuff changes the list it came from.
    for (const BuffList<Buff> all = other->GetBuffController().GetAll(); const Shared<Buff>& buff : all)
      if (buff->GetBuffId() == GetBuffId() && buff->IsSameSource(Source()))
        other->GetBuffController().RemoveBuff(buff.Get());
  }
}

void Buff::AttachPersistentEffect(const std::string& effectName) {
  // A buff that ended while playing must not get an effect now: End has already run and would not
  // destroy it.
  if (persistentEffect || disposed || !LivingOwner() || Skill::TestModeSynchronous) return;
  const Template* effect = Assets::Load<Template>(EffectAddress(effectName));
  persistentEffect = EffectSpawner::SpawnPersistent(effect, Owner()->GetEffectRenderContext(), &Owner()->GetNode());
}

void Buff::PlacePersistentEffect() {
  if (persistentEffect) persistentEffect->SetWorldPosition(Owner()->GetEffectRenderContext().Position);
}

}  // namespace sixfold
