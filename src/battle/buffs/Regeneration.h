// Buffs that heal, give SP or act when their owner's turn begins.
#pragma once
#include "battle/BattleEvents.h"
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

class Regeneration final : public Buff {  // heals each round; the amount is fixed when applied
  void SetParam(std::string_view param) override;
  void PlayBuff(Character* owner) override;
  int healAmount = 0;
};

class SpRegen final : public Buff {  // each round but the first
  void SetParam(std::string_view param) override;
  void PlayBuff(Character* owner) override;
  int amount = 0;
  bool started = false;
};

// --- Each time the owner's turn begins

class TreeRegeneration final : public Buff {
  void PlayBuff(Character*) override { Listen(BattleEvents::TurnStart, &TreeRegeneration::OnTurnStart); }
  void OnTurnStart(const EventParam& uid);
};

class ThunderField final : public Buff {  // electrifies all opponents
  void PlayBuff(Character*) override { Listen(BattleEvents::TurnStart, &ThunderField::OnTurnStart); }
  void OnTurnStart(const EventParam& uid);
};

// --- Gain SP whenever a status is applied to an opponent or advances

class StatusHarvest : public Buff {
 protected:
  virtual const EventType* StatusApplied() const = 0;
  void SetParam(std::string_view param) final { spGain = PositiveOr(param, spGain); }
  void PlayBuff(Character*) final { Listen(StatusApplied(), &StatusHarvest::OnStatusApplied); }

 private:
  void OnStatusApplied(const EventParam& receiver);
  int spGain = 5;
};
class PhoenixFeather final : public StatusHarvest {
  const EventType* StatusApplied() const override { return BattleEvents::FireStatusApplied; }
};
class IceScale final : public StatusHarvest {
  const EventType* StatusApplied() const override { return BattleEvents::IceStatusApplied; }
};

void RegisterRegeneration();

}  // namespace sixfold::buff
