#pragma once
#include <vector>

#include "data/CharacterAttributes.h"

namespace sixfold {

class Character;

// The modifiers that a buff has added to its owner's battle attributes, so that exactly these can be removed. If the
// attributes were rebuilt meanwhile, removing does nothing.
class HeldModifiers {
 public:
  explicit HeldModifiers(ModifierSource from = ModifierSource::Buff) : source(from) {}
  bool Empty() const { return modifiers.empty() && bonuses.empty(); }
  void AddFlat(Character* owner, AttributeKey key, float amount) { Add(owner, key, amount, 0); }
  void AddPercent(Character* owner, AttributeKey key, float percent) { Add(owner, key, 0, percent / 100); }
  void AddPercentToPrimary(Character* owner, float percent) {  // to all six
    for (const AttributeKey key : kPrimaryKeys) AddPercent(owner, key, percent);
  }
  void AddElementBonus(Character* owner, ElementType element, float percent);
  void Restore(Character* owner);

 private:
  void Add(Character* owner, AttributeKey key, float flat, float fraction);
  ModifierSource source;
  std::vector<AttributeModifier> modifiers;
  std::vector<ElementBonus> bonuses;
};

}  // namespace sixfold
