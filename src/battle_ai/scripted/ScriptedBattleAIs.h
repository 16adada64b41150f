// Fighters with a mind of their own: each a list of rules, the first that applies decides. Skills that a fighter lacks,
// or cannot use now, make their rule fail.
#pragma once
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

// --- What no rule covers is left to the default AI

class BatBattleAI final : public ScriptedBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

class BushBattleAI final : public ScriptedBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

class DemonBattleAI final : public ScriptedBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

class EvilEyeMageBattleAI final : public ScriptedBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

class MushroomBattleAI final : public ScriptedBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

// --- These end with their first skill that has a target, or pass

class FairyBattleAI final : public IBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

class FemaleAxeWarriorBattleAI final : public IBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

class FemaleGuardianBattleAI final : public IBattleAI {  // provokes and strikes in turn
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
  bool useAttackNext = false;
};

class FireDancerBattleAI final : public IBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

class HeavyKnightBattleAI final : public IBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

class InternMageBattleAI final : public IBattleAI {
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;
};

}  // namespace sixfold
