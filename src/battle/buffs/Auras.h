// Buffs whose strength depends on the other fighters on the field.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

// A bonus for each other ancient fighter in the owner's front row. Recounted each round until removed.
class AncientAura final : public PercentBuff<15> {
 public:
  int StackCount() const override { return kinCount; }
  bool UpdateBuff() override;

 protected:
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character* owner) override;

 private:
  int CountKin() const;
  int kinCount = 0;
};

// A bonus for each other snake in either front row, counted at the start of the owner's turn.
class SnakeCommand final : public Buff {
 public:
  int StackCount() const override { return snakeCount; }

 protected:
  void SetParam(std::string_view param) override { percentPerSnake = PositiveOr(param, percentPerSnake); }
  void PlayBuff(Character* owner) override;

 private:
  void OnTurnStart(const EventParam& uid);
  int CountSnakes() const;
  float percentPerSnake = 10;
  int snakeCount = 0;
};

// More wood damage for each other wood fighter on the owner's side. Recounted each round until removed.
class WoodAffinity final : public PercentBuff<20> {
 public:
  int StackCount() const override { return allyCount; }
  bool UpdateBuff() override;

 protected:
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character* owner) override;

 private:
  int allyCount = 0;
};

// Grants a share of the speed that the other front-row fighters have when it is applied. Lasts until removed.
class BirdKingSovereign final : public Buff {
 public:
  bool UpdateBuff() override { return false; }

 protected:
  void SetParam(std::string_view param) override { percent = PositiveOr(param, 10.0f); }
  void PlayBuff(Character* owner) override;

 private:
  float percent = 10;
};

void RegisterAuras();

}  // namespace sixfold::buff
