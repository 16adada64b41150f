// The battle's events on the event bus, with their payloads. "uid" is a character's uid as a std::string.
#pragma once
#include "shell/EventManager.h"

namespace sixfold {

class BattleEvents {
  static const EventType all[22];

 public:
  static constexpr const EventType* RoundStart = &all[0];    // int: the round
  static constexpr const EventType* RoundEnd = &all[1];      // int: the round
  static constexpr const EventType* TurnStart = &all[2];     // uid
  static constexpr const EventType* TurnEnd = &all[3];       // uid
  static constexpr const EventType* BattleEnd = &all[4];     // bool: won
  static constexpr const EventType* SelectSkill = &all[5];   // the skill's id
  static constexpr const EventType* SelectTarget = &all[6];  // Ref<Character>
  static constexpr const EventType* CancelTargetSelection = &all[7];
  static constexpr const EventType* SkipTurn = &all[8];
  static constexpr const EventType* AutoBattleChange = &all[9];   // bool: on
  static constexpr const EventType* AllyTakeDamage = &all[10];    // packed: uid, damage, critical, the element's number
  static constexpr const EventType* AllyDie = &all[11];           // uid
  static constexpr const EventType* EnemyDie = &all[12];          // uid
  static constexpr const EventType* AllySpChange = &all[13];      // uid
  static constexpr const EventType* AllyVisualChange = &all[14];  // uid
  static constexpr const EventType* AllyHiddenChange = &all[15];  // packed: uid, alpha
  static constexpr const EventType* AllyShieldChange = &all[16];  // uid
  static constexpr const EventType* AllyMaxHpChange = &all[17];   // uid
  static constexpr const EventType* ElementChange = &all[18];     // uid
  static constexpr const EventType* FireStatusApplied = &all[19];      // Ref<Character>: who carries it
  static constexpr const EventType* IceStatusApplied = &all[20];       // Ref<Character>: who carries it
  static constexpr const EventType* TrialBossPhaseChanged = &all[21];  // uid
};

}  // namespace sixfold
