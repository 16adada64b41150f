// The numbers of one character: level, base values with their modifiers, HP, SP and shield, element bonuses.
//
// Primary attributes are stored. Maximum HP, defence, attacks and the like are derived from them and the level on every
// read. Reading and copying don't allocate, because battles do both constantly.
#pragma once
#include <algorithm>
#include <array>
#include <vector>

#include "data/AttributeModifier.h"
#include "engine/core/Numbers.h"
#include "engine/core/OrderedMap.h"

namespace sixfold {

struct CharacterAttributesConfig;

class CharacterAttributes {
 public:
  // The keys that have a base value and modifiers, in iteration order.
  static constexpr AttributeKey StackedKeys[] = {
      AttributeKey::Strength,       AttributeKey::Intelligence,   AttributeKey::Constitution,
      AttributeKey::Tenacity,       AttributeKey::Agility,        AttributeKey::Luck,
      AttributeKey::MaxHp,          AttributeKey::Defense,        AttributeKey::Speed,
      AttributeKey::Crit,           AttributeKey::PhysicalAttack, AttributeKey::MagicAttack,
      AttributeKey::CritDamage,     AttributeKey::MaxSp,          AttributeKey::DamageBonus,
      AttributeKey::DamageReduction};
  static constexpr float kAttackFactorPerLevel = 0.04f, kSpeedFactorPerLevel = 0.04f;
  static constexpr int kHpPerAttackFactor = 3;  // HP for each point of constitution
  static constexpr int kCritLuckHalf = 100;     // the luck that gives 50 % crit
  static constexpr int kCritDamageBase = 120;

  void InitFromAptitude(int level, const CharacterAttributesConfig& aptitude);  // full HP
  void CopyFrom(const CharacterAttributes& other) { *this = other; }
  void BakeSnapshotFrom(const CharacterAttributes& other);  // the other's present values, without its modifiers

  int GetAttributeValue(AttributeKey key) const;
  float GetAttributeValueF(AttributeKey key) const;  // not rounded
  int GetBaseValue(AttributeKey key) const { return At(key).BaseValue; }
  // Modifiers still apply on top of the new value. HP and SP stay within their maximum.
  void SetAttributeValue(AttributeKey key, int value);
  OrderedMap<AttributeKey, int> GetAll() const;  // HP, SP and shield, then the stacked keys

  int MaxHp() const { return GetAttributeValue(AttributeKey::MaxHp); }
  int Hp() const { return hp; }
  int MaxSp() const { return GetAttributeValue(AttributeKey::MaxSp); }
  int Sp() const { return sp; }
  int Shield() const { return shield; }
  int Defense() const { return GetAttributeValue(AttributeKey::Defense); }
  int Speed() const { return GetAttributeValue(AttributeKey::Speed); }
  int Crit() const { return GetAttributeValue(AttributeKey::Crit); }
  int PhysicalAttack() const { return GetAttributeValue(AttributeKey::PhysicalAttack); }
  int MagicAttack() const { return GetAttributeValue(AttributeKey::MagicAttack); }
  int Strength() const { return GetAttributeValue(AttributeKey::Strength); }
  int Intelligence() const { return GetAttributeValue(AttributeKey::Intelligence); }
  int Constitution() const { return GetAttributeValue(AttributeKey::Constitution); }
  int Tenacity() const { return GetAttributeValue(AttributeKey::Tenacity); }
  int Agility() const { return GetAttributeValue(AttributeKey::Agility); }
  int Luck() const { return GetAttributeValue(AttributeKey::Luck); }
  int CritDamage() const { return GetAttributeValue(AttributeKey::CritDamage); }
  int DamageBonus() const { return GetAttributeValue(AttributeKey::DamageBonus); }
  int DamageReduction() const { return GetAttributeValue(AttributeKey::DamageReduction); }
  float CritF() const { return GetAttributeValueF(AttributeKey::Crit); }
  float CritDamageF() const { return GetAttributeValueF(AttributeKey::CritDamage); }
  float DamageBonusF() const { return GetAttributeValueF(AttributeKey::DamageBonus); }
  float DamageReductionF() const { return GetAttributeValueF(AttributeKey::DamageReduction); }

  void SetHp(int value) { hp = std::clamp(value, 0, MaxHp()); }
  void SetSp(int value) { sp = std::clamp(value, 0, MaxSp()); }
  void SetShield(int value) { shield = std::max(0, value); }
  void SetMaxHp(int value) { SetAttributeValue(AttributeKey::MaxHp, value); }

  // --- Modifiers. When one changes the maximum HP, a character at full HP stays at full HP.
  AttributeModifier AddModifier(AttributeKey key, ModifierSource source, float flat, float percent);
  void RemoveModifier(AttributeKey key, const AttributeModifier& modifier);
  void RemoveModifiersBySource(ModifierSource source);

  // --- Percent more damage and healing of an element
  void AddElementBonusPercent(ElementType element, ModifierSource source, float percent);
  void RemoveElementBonusBySource(ModifierSource source);
  // For temporary bonuses, such as those of buffs. Removing a bonus twice is harmless.
  ElementBonus AddElementBonus(ElementType element, ModifierSource source, float percent);
  void RemoveElementBonus(const ElementBonus& bonus);
  float GetElementBonusPercent(ElementType element) const;

  // --- Derived attributes
  static constexpr float HpBaseOf(int constitution, int level) {
    return AttackFactor(level) * float(MultiplySaturated(constitution, kHpPerAttackFactor));
  }
  static constexpr float AttackBaseOf(int primary, int level) { return AttackFactor(level) * float(primary); }
  static constexpr float SpeedBaseOf(int agility, int level) {
    return (float(level) * kSpeedFactorPerLevel + 1) * float(agility);
  }
  static constexpr float CritBaseOf(int luck) {
    return luck <= 0 ? 0 : float(luck) * 100 / (float(luck) + float(kCritLuckHalf));
  }
  static constexpr int CritDamageBaseOf(int luck) { return AddSaturated(std::max(0, luck), kCritDamageBase); }

  int level = 1;
  int hp = 0, sp = 0, shield = 0;
  int fixedMaxHp = 0;  // above 0: the maximum HP, whatever constitution and modifiers say

 private:
  struct Attribute {
    int BaseValue = 0;
    float Flat = 0, Percent = 0;  // sums over the modifiers, in their order
  };

  // The modifiers of all keys, in the order added. Short lists are stored inline.
  class ModifierList {
   public:
    const AttributeModifier* begin() const { return many.empty() ? few.data() : many.data(); }
    const AttributeModifier* end() const { return begin() + count; }
    void Add(const AttributeModifier& modifier);
    template <class Which>
    bool Remove(Which which);
    void Clear() { count = 0, many.clear(); }

   private:
    size_t count = 0;
    std::array<AttributeModifier, 24> few;
    std::vector<AttributeModifier> many;  // holds all of them once they exceed the inline capacity
  };

  static constexpr float AttackFactor(int level) { return float(level) * kAttackFactorPerLevel + 1; }
  Attribute& At(AttributeKey key) { return stacked[size_t(key)]; }
  const Attribute& At(AttributeKey key) const { return stacked[size_t(key)]; }
  float DerivedPart(AttributeKey key) const;
  int BaseFor(AttributeKey key, int value) const;
  template <class Change>
  void Reconcile(Change change);
  template <class Which>
  void RemoveModifiers(Which which);

  std::array<Attribute, EnumCount<AttributeKey>()> stacked;
  ModifierList modifiers;
  std::array<std::array<float, EnumCount<ElementType>()>, EnumCount<ModifierSource>()> elementBonus{};
  std::vector<ElementBonus> heldElementBonuses;  // added to elementBonus
};

}  // namespace sixfold
