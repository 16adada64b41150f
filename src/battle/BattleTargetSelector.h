// Target selection: the lists of fighters that AIs, player input, actions and buffs work with.
//
// Every function returns a new list in battle order, allies first. Hidden fighters can't be chosen as a single target
// by the other side, but skills that hit a row or a side still reach them.
#pragma once
#include "battle/Character.h"

namespace sixfold {

class BattleScene;

class BattleTargetSelector {
 public:
  // --- One fighter
  static bool IsAlly(const Character* character) { return character && character->IsAlly(); }
  static bool IsAlive(const Character* character) { return character && character->IsAlive(); }
  static bool IsDeadReviveTarget(const Character* character);  // dead and not a summon
  static bool IsHiddenFrom(const Character* actor, const Character* target);
  static float GetHpRate(const Character* character);
  static bool TryGetTauntTarget(Character* actor, const SkillConfig* skill, Character*& taunter);

  // --- One skill
  static bool IsSupportIntent(SkillIntent intent) { return intent == SkillIntent::Buff || intent == SkillIntent::Heal; }
  static bool IsOffensiveIntent(SkillIntent intent) {
    return intent == SkillIntent::Attack || intent == SkillIntent::Debuff;
  }
  static bool IsSingleTarget(SkillTargetType type);
  static bool IsInteractive(SkillTargetType type);  // the player picks
  static bool IsReviveSkill(const SkillConfig* skill);

  // --- Lists
  static CharacterList GetAliveOpponents(const Character* actor, const BattleScene* scene, bool includeStealthed);
  static CharacterList GetAliveAllies(const Character* actor, const BattleScene* scene);  // the actor included
  static CharacterList GetDeadAllies(const Character* actor, const BattleScene* scene);   // those that can be revived
  static CharacterList GetAliveAllCharacters(const BattleScene* scene);
  static CharacterList GetFrontRow(const CharacterList& characters);    // the back row when nobody stands in front
  static CharacterList SelectBestRow(const CharacterList& characters);  // the row with more fighters
  static CharacterList FilterTargetable(const Character* actor, const CharacterList& candidates);
  static CharacterList GetSameRowTargets(const Character* actor, const Character* picked, const BattleScene* scene);
  static CharacterList WrapFirst(const CharacterList& candidates);
  static Character* SelectMostWounded(const CharacterList& candidates);  // null when nobody is wounded

  // --- A skill's targets: the automatic choice, and the player's options
  static CharacterList SelectTargets(Character* actor, const SkillConfig* skill, const BattleScene* scene);
  static CharacterList GetSelectableTargets(const Character* actor, const SkillConfig* skill, const BattleScene* scene);
};

}  // namespace sixfold
