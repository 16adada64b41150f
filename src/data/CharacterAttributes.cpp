/*
 * Computes a character's attributes from base values, level and modifiers, and keeps HP and SP
 * within the maximum that results. A stacked key is its derived part plus base and flat sum,
 * scaled by the percent sum; primary keys have no derived part, so the chain of reads ends there.
 * After setup, changes to bases and modifiers go through Reconcile, which adjusts HP and SP. The
 * sums in `stacked` must match the modifier list.
 */
#include "data/CharacterAttributes.h"

#include "data/configs/CharacterConfig.h"
#include "engine/core/Log.h"

namespace sixfold {
namespace {

bool IsStacked(AttributeKey key) {
  return key != AttributeKey::Hp && key != AttributeKey::Sp && key != AttributeKey::Shield;
}

}  // namespace

void CharacterAttributes::ModifierList::Add(const AttributeModifier& modifier) {
  // After a spill the vector stays in use even when the count falls below the inline capacity,
  // until it is empty.
  if (many.empty() && count < few.size()) {
    few[count++] = modifier;
    return;
  }
  // All inline slots are taken here, so the whole array moves: the 25th modifier brings 24 along.
  if (many.empty()) many.assign(few.begin(), few.end());
  many.push_back(modifier);
  ++count;
}

template <class Which>
bool CharacterAttributes::ModifierList::Remove(Which which) {
  AttributeModifier* first = many.empty() ? few.data() : many.data();
  const size_t left = size_t(std::remove_if(first, first + count, which) - first);
  if (left == count) return false;
  count = left;
  // At 0 the vector is empty again, which switches the list back to the inline array.
  if (!many.empty()) many.resize(count);
  return true;
}

void CharacterAttributes::InitFromAptitude(int newLevel, const CharacterAttributesConfig& aptitude) {
  level = std::max(1, newLevel);
  for (const AttributeKey key : kPrimaryKeys) At(key).BaseValue = aptitude.Get(key);
  At(AttributeKey::MaxSp).BaseValue = aptitude.MaxSp;
  At(AttributeKey::DamageBonus).BaseValue = aptitude.DamageBonus;
  At(AttributeKey::DamageReduction).BaseValue = aptitude.DamageReduction;
  hp = MaxHp();
  SetSp(aptitude.InitialSp);
  shield = 0;
}

void CharacterAttributes::BakeSnapshotFrom(const CharacterAttributes& other) {
  level = other.level;
  modifiers.Clear();
  stacked = {};
  // BaseFor subtracts the derived part, which reads this object's primary attributes. They come
  // first in StackedKeys and so are already set, and the old modifiers must be gone by now.
  for (const AttributeKey key : StackedKeys) At(key).BaseValue = BaseFor(key, other.GetAttributeValue(key));
  elementBonus = other.elementBonus;
  heldElementBonuses = other.heldElementBonuses;
  hp = other.hp, sp = other.sp, shield = 0;
}

// --- Values

float CharacterAttributes::DerivedPart(AttributeKey key) const {
  // Primary attributes enter with their modifiers, rounded: a bonus to constitution raises the
  // maximum HP as well.
  switch (key) {
    case AttributeKey::MaxHp:
      return HpBaseOf(Constitution(), level);
    case AttributeKey::Defense:
      return AttackBaseOf(Tenacity(), level);
    case AttributeKey::Speed:
      return SpeedBaseOf(Agility(), level);
    case AttributeKey::PhysicalAttack:
      return AttackBaseOf(Strength(), level);
    case AttributeKey::MagicAttack:
      return AttackBaseOf(Intelligence(), level);
    case AttributeKey::Crit:
      return CritBaseOf(Luck());
    case AttributeKey::CritDamage:
      return float(CritDamageBaseOf(Luck()));
    default:
      return 0;
  }
}

float CharacterAttributes::GetAttributeValueF(AttributeKey key) const {
  if (!IsStacked(key)) return float(GetAttributeValue(key));
  if (key == AttributeKey::MaxHp && fixedMaxHp > 0) return float(fixedMaxHp);
  const Attribute& attribute = At(key);
  // At level 5, constitution 10 derives (5 × 0.04 + 1) × 30 = 36 HP. With base 4, flat 10 and
  // percent 0.2 that is 50 × 1.2 = 60. The percent sum stops at -1, where the value is 0; below it
  // the sign would flip.
  const float value =
      (DerivedPart(key) + float(attribute.BaseValue) + attribute.Flat) * (1 + std::max(-1.0f, attribute.Percent));
  switch (key) {
    case AttributeKey::Crit:
      return std::clamp(value, 0.0f, 100.0f);
    // These two may be negative.
    case AttributeKey::DamageBonus:
    case AttributeKey::DamageReduction:
      return value;
    default:
      return std::max(0.0f, value);
  }
}

int CharacterAttributes::GetAttributeValue(AttributeKey key) const {
  switch (key) {
    case AttributeKey::Hp:
      return hp;
    case AttributeKey::Sp:
      return sp;
    case AttributeKey::Shield:
      return shield;
    default:
      return RoundToInt(GetAttributeValueF(key));
  }
}

// The base value with which a key, before its modifiers, has this value.
int CharacterAttributes::BaseFor(AttributeKey key, int value) const {
  // A maximum HP of 50 with 36 derived needs a base of 14. Without a derived part the value is
  // taken as it is, with no detour through float.
  const float derived = DerivedPart(key);
  return derived == 0 ? value : RoundToInt(float(value) - derived);
}

void CharacterAttributes::SetAttributeValue(AttributeKey key, int value) {
  switch (key) {
    case AttributeKey::Hp:
      return SetHp(value);
    case AttributeKey::Sp:
      return SetSp(value);
    case AttributeKey::Shield:
      return SetShield(value);
    default:
      Reconcile([&] { At(key).BaseValue = BaseFor(key, value); });
  }
}

OrderedMap<AttributeKey, int> CharacterAttributes::GetAll() const {
  OrderedMap<AttributeKey, int> all;
  for (const AttributeKey key : {AttributeKey::Hp, AttributeKey::Sp, AttributeKey::Shield})
    all.Set(key, GetAttributeValue(key));
  for (const AttributeKey key : StackedKeys) all.Set(key, GetAttributeValue(key));
  return all;
}

// --- Changes

template <class Change>
void CharacterAttributes::Reconcile(Change change) {
  const int before = MaxHp();
  change();
  const int after = MaxHp();
  // With a maximum going from 100 to 120, 100 HP become 120 but 60 stay 60; a drop to 50 cuts both
  // to 50. A former maximum of 0 doesn't count as full.
  if (after != before) hp = before > 0 && hp >= before ? after : std::min(hp, after);
  // The maximum SP may have changed too.
  SetSp(sp);
}

AttributeModifier CharacterAttributes::AddModifier(AttributeKey key, ModifierSource source, float flat, float percent) {
  if (!IsStacked(key)) {
    Log::Warning(Format("尝试给非堆栈属性添加修正器: {0}", ToName(key)));
    return {};
  }
  // Shared by all characters and raised before use, so the first handle is 1 and 0 stays free for
  // "none".
  static int64_t lastHandle = 0;
  const AttributeModifier modifier{++lastHandle, key, source, flat, percent};
  Reconcile([&] {
    modifiers.Add(modifier);
    At(key).Flat += flat;
    At(key).Percent += percent;
  });
  return modifier;
}

// The sums are made anew, not lowered: floats would keep a rest of what is gone.
template <class Which>
void CharacterAttributes::RemoveModifiers(Which which) {
  Reconcile([&] {
    if (!modifiers.Remove(which)) return;
    // A source can have modifiers on several keys, so all sums restart.
    for (Attribute& attribute : stacked) attribute.Flat = attribute.Percent = 0;
    for (const AttributeModifier& modifier : modifiers) {
      At(modifier.Key).Flat += modifier.Flat;
      At(modifier.Key).Percent += modifier.Percent;
    }
  });
}

void CharacterAttributes::RemoveModifier(AttributeKey key, const AttributeModifier& modifier) {
  if (modifier.Key == key) RemoveModifiers([&](const AttributeModifier& held) { return held == modifier; });
}

void CharacterAttributes::RemoveModifiersBySource(ModifierSource source) {
  RemoveModifiers([&](const AttributeModifier& held) { return held.Source == source; });
}

void CharacterAttributes::AddElementBonusPercent(ElementType element, ModifierSource source, float percent) {
  // These add up without a handle, so they can't be taken back one by one, just by source.
  elementBonus[size_t(source)][size_t(element)] += percent;
}

ElementBonus CharacterAttributes::AddElementBonus(ElementType element, ModifierSource source, float percent) {
  static int64_t lastHandle = 0;
  return heldElementBonuses.emplace_back(++lastHandle, element, source, percent);
}

void CharacterAttributes::RemoveElementBonus(const ElementBonus& bonus) { std::erase(heldElementBonuses, bonus); }

void CharacterAttributes::RemoveElementBonusBySource(ModifierSource source) {
  // Both stores have to lose the source, since GetElementBonusPercent adds them up.
  elementBonus[size_t(source)] = {};
  std::erase_if(heldElementBonuses, [&](const ElementBonus& held) { return held.Source == source; });
}

float CharacterAttributes::GetElementBonusPercent(ElementType element) const {
  float sum = 0;
  for (const auto& bonus : elementBonus) sum += bonus[size_t(element)];
  for (const ElementBonus& held : heldElementBonuses)
    if (held.Element == element) sum += held.Percent;
  return sum;
}

}  // namespace sixfold
