// Fighters with round numbers, and short words for what happens to them.
#pragma once
#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "battle/buffs/Buff.h"
#include "engine/core/Log.h"
#include "support/TestBattle.h"

namespace sixfold {

// The fixture for buff tests: two fighters on each side, and helpers that go through the buff
// controller, the event manager and TakeDamage, so a test sees what a battle would do.
class BuffTest : public testing::Test {
 protected:
  // Runs after the member initialisers below, so the four fighters already exist here.
  BuffTest() {
    for (Character* fighter : {hero, friendOfHero, foe, friendOfFoe}) Set(fighter, AttributeKey::MaxHp, 1000);
  }

  // Of the battle and of all battles, as if it had grown so.
  static void Set(Character* fighter, AttributeKey key, int value) {
    // Both sets are written so that code reading the fighter's lasting data and code reading his
    // battle values find the same number.
    fighter->Data()->attributes.SetAttributeValue(key, value);
    fighter->BattleAttributes().SetAttributeValue(key, value);
  }
  static int Get(const Character* fighter, AttributeKey key) {
    return fighter->BattleAttributes().GetAttributeValue(key);
  }
  static int Hp(const Character* fighter) { return fighter->BattleAttributes().hp; }
  static bool Has(const Character* fighter, BuffId id) { return fighter->GetBuffController().HasBuff(id); }
  // Returns the first match in the controller's order. The pointer is borrowed: it does not keep
  // the buff alive once the controller lets go of it.
  static Buff* Find(const Character* fighter, BuffId id) {
    for (const Shared<Buff>& buff : fighter->GetBuffController().GetAll())
      if (buff->GetBuffId() == id) return buff.Get();
    return nullptr;
  }
  // Zero means that the fighter does not carry the buff.
  static int Stacks(const Character* fighter, BuffId id) {
    const Buff* buff = Find(fighter, id);
    return buff ? buff->StackCount() : 0;
  }

  // The hero is the source even when he is also the bearer; use GiveFrom where the source matters.
  void Give(Character* to, BuffId id, int duration = 3, std::string_view param = {}) {
    GiveFrom(hero, to, id, duration, param);
  }
  static void GiveFrom(Character* source, Character* to, BuffId id, int duration = 3, std::string_view param = {}) {
    to->GetBuffController().AddBuff(id, to, source, duration, param);
  }
  // The controller takes the source before the target, the other way round from this helper.
  static void Apply(ElementType element, Character* to, Character* source = nullptr) {
    to->GetBuffController().TryApplyStatus(element, source, to);
  }
  static void NextRound(int round = 2) { EventManager::FireEvent(BattleEvents::RoundStart, round); }
  // The event carries the fighter's uid, not a pointer.
  static void StartTurn(const Character* fighter) { EventManager::FireEvent(BattleEvents::TurnStart, fighter->Uid()); }
  // What is left of the damage.
  static int Hit(Character* attacker, Character* target, int damage = 10, ElementType element = ElementType::None) {
    return target->TakeDamage({.Attacker = attacker, .BaseDamage = damage, .Element = element}).FinalDamage;
  }

  static constexpr CharacterAttributesConfig kPlain{
      .Strength = 100, .Intelligence = 100, .Constitution = 100, .Tenacity = 100, .Agility = 100};
  // Must stay ahead of the fighters: members are initialised in the order of their declaration,
  // and each fighter is made by this battle.
  TestBattle battle;
  Character* hero = battle.AddAlly({.aptitude = kPlain});
  Character* friendOfHero = battle.AddAlly({.aptitude = kPlain});
  Character* foe = battle.AddEnemy({.aptitude = kPlain});
  Character* friendOfFoe = battle.AddEnemy({.aptitude = kPlain});
};

}  // namespace sixfold
