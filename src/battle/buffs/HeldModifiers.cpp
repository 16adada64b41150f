/*
 * Records what it adds to the owner's attributes, and hands the same records back to undo it.
 */
#include "battle/buffs/HeldModifiers.h"

#include "battle/Character.h"

namespace sixfold {

void HeldModifiers::Add(Character* owner, AttributeKey key, float flat, float fraction) {
  // A modifier that tests false isn't recorded, so Empty can stay true after an add.
  if (const AttributeModifier added = owner->BattleAttributes().AddModifier(key, source, flat, fraction))
    modifiers.push_back(added);
}
void HeldModifiers::AddElementBonus(Character* owner, ElementType element, float percent) {
  bonuses.push_back(owner->BattleAttributes().AddElementBonus(element, source, percent));
}

void HeldModifiers::Restore(Character* owner) {
  if (owner && owner->Data()) {
    for (const AttributeModifier& held : modifiers) owner->BattleAttributes().RemoveModifier(held.Key, held);
    for (const ElementBonus& held : bonuses) owner->BattleAttributes().RemoveElementBonus(held);
  }
  // The records are dropped even without an owner, so that a later Restore can't remove them
  // twice.
  modifiers.clear();
  bonuses.clear();
}

}  // namespace sixfold
