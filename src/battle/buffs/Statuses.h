// Fire burns, ice slows and freezes, electricity builds up to a burst, wood entangles.
//
// Each counts its own remaining rounds or layers. Its damage is credited to the fighter that first applied it.
#pragma once
#include "battle/SteadyHp.h"
#include "battle/buffs/StatusBuff.h"

namespace sixfold::buff {

class FireStatus final : public StatusBuff {
 public:
  ElementType GetElement() const override { return ElementType::Fire; }
  std::string_view TipText() const override { return burns ? "燃烧" : "点燃"; }
  int StackCount() const override { return burns ? 2 : 1; }
  void OnRetrigger(Character* by) override;  // burns, then explodes and is gone
  bool UpdateBuff() override;

 protected:
  void PlayBuff(Character* owner) override;

 private:
  void Explode();
  bool burns = false;
  int turnsLeft = 0;
};

class IceStatus final : public StatusBuff {
 public:
  ElementType GetElement() const override { return ElementType::Ice; }
  std::string_view TipText() const override;
  int StackCount() const override { return int(stage); }
  void OnRetrigger(Character* by) override;  // stiffens, then freezes all but bosses
  bool UpdateBuff() override { return --turnsLeft <= 0; }
  bool BlocksAction() const override { return stage == Stage::Frozen; }
  bool ConsumeAction() override;  // thaws

 protected:
  void PlayBuff(Character* owner) override;

 private:
  enum class Stage { Cold = 1, Stiff, Frozen };
  void Enter(Stage next);
  Stage stage = Stage::Cold;
  int turnsLeft = 0;
};

class ElectricStatus final : public StatusBuff {
 public:
  ElementType GetElement() const override { return ElementType::Electric; }
  std::string_view TipText() const override;
  int StackCount() const override { return layer; }
  int Layer() const { return layer; }
  void OnRetrigger(Character* by) override;  // damages per layer; the last one bursts over the whole side
  bool UpdateBuff() override { return --layer <= 0; }

 protected:
  void PlayBuff(Character*) override { layer = 1; }

 private:
  void Burst();
  int layer = 0;
};

class WoodStatus final : public StatusBuff {
 public:
  ElementType GetElement() const override { return ElementType::Wood; }
  std::string_view TipText() const override;
  int StackCount() const override { return layer; }
  void OnRetrigger(Character* by) override;  // weakens, turns the owner into wood, and costs it an action
  bool UpdateBuff() override;
  bool BlocksAction() const override { return layer >= kSylvanLayer && !actionConsumed; }
  bool ConsumeAction() override;

 protected:
  void PlayBuff(Character*) override { Grow(1); }
  void OnDispose() override;

 private:
  static constexpr int kSylvanLayer = 7;
  void Grow(int to);
  void Weaken(Character* owner);
  SteadyHp hp;
  int layer = 0, turnsLeft = 0;
  bool actionConsumed = false;
  bool sustained = false;  // blocks again after the next round's start
};

void RegisterStatuses();

}  // namespace sixfold::buff
