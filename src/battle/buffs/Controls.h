// Control buffs: they block the owner's actions, force its target or weaken its attacks.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

class Taunt final : public Buff {  // the owner must attack the source
 public:
  bool IsVoid() const override { return !LivingSource(); }
};

// Blocks one action, and lasts until it has done so.
class Stun final : public Buff {
 public:
  bool BlocksAction() const override { return !consumed; }
  bool ConsumeAction() override { return !std::exchange(consumed, true); }
  bool UpdateBuff() override { return consumed; }

 protected:
  void PlayBuff(Character*) override { consumed = false; }

 private:
  bool consumed = false;
};

class StunImmunity final : public Buff {
 public:
  bool BlocksBuff(BuffId incoming) override { return incoming == BuffId::Stun; }
};

// --- Buffs that block all actions

class DisablingBuff : public Buff {
 public:
  bool BlocksAction() const final { return true; }
  bool ConsumeAction() final { return true; }
};

class Paralysis final : public DisablingBuff {};

class Sleep final : public DisablingBuff {  // a hit that hurts wakes the owner
 protected:
  void SetParam(std::string_view param) override { reductionDown = PositiveOr(param, 0); }
  void PlayBuff(Character* owner) override;

 private:
  int reductionDown = 0;  // damage reduction lost while asleep, in points
};

// Disables both the victim and the source. Each carries one of a pair of buffs, and the two end together. Gems and
// assists can heal more than it hurts: it would hold a lone victim for ever without a number of rounds.
class HoldingBuff : public DisablingBuff {
 public:
  bool UpdateBuff() final;

 protected:
  virtual void Hurt(Character* victim, const Character* holder) = 0;  // each round
  void PlayBuff(Character* owner) final;
  void OnDispose() final;

  int roundsLeft = 0;  // 0: until one of them falls

 private:
  Ref<HoldingBuff> otherHalf;
};

class Strangle final : public HoldingBuff {  // "130:10": the percentage of its source's attack, and the rounds
  void SetParam(std::string_view param) override;
  void Hurt(Character* victim, const Character* holder) override;
  float attackPercent = 100;
};

class Devour final : public HoldingBuff {
  void SetParam(std::string_view param) override { roundsLeft = ParseInt(param).value_or(0); }
  void Hurt(Character* victim, const Character* holder) override;
};

// --- Weaker attacks

class DualAttackDown : public Buff {  // "40:20": the percentage, and the one for bosses
 protected:
  void SetParam(std::string_view param) override;
  void OnRefresh() final { PlayAnew(); }
  void PlayBuff(Character* owner) override;

 private:
  float percent = 0, bossPercent = 0;
};

class SuffocateBind final : public DualAttackDown {  // one victim per source
  void PlayBuff(Character* owner) override;
};

void RegisterControls();

}  // namespace sixfold::buff
