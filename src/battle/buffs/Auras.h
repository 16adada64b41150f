// Buffs that are as strong as who else stands on the field.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

// For each other ancient fighter beside its owner in the front row. Follows them from round to round until removed.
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

// For each other snake in a front row, on either side, counted when the owner's turn begins.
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

// More damage of wood for each other fighter of wood on the owner's side. Counted each round until removed.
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

// A part of the speed that all others in the front rows have when it begins. It lasts until removed.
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
