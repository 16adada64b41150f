// A fighter of the other side: a sprite in the world that acts by its AI.
#pragma once
#include "battle/Character.h"
#include "engine/tween/Tween.h"

namespace sixfold {

class Enemy final : public Character {
 public:
  Enemy() : Character(false) {}

  void TakeTurn() override;
  void Die() override;

  // --- Entrance
  void PrepareEntrance();
  void PlayEntrance(float delay);
  void PlayTurnStartEffect();

  // --- Gives a boss its aura and a larger health bar
  void ShowAsBoss();
  bool HasBossLook() const { return hasBossLook; }

  // --- Being caught. The scene waits for the tweens.
  Tween PlayCaptureSeal();
  Tween PlayCaptureStruggle();
  Tween PlayCaptured(float duration);
  void PlayCaptureFailed();

  void Describe(Fields& fields) override;

 protected:
  bool TryReviveInsteadOfDeath(int overflowDamage) override;  // the trial's boss enters its next phase
  void PlayDamageEffect(int damage, bool isCrit, ElementType element) override;
  void OnRevive() override;
  void PlaySummonDeath(std::function<void()> onComplete) override;

  // Seconds and world units
  float damageDuration = 0.25f, damageStrength = 0.5f;
  int damageVibrato = 20;
  float dieDuration = 0.5f, dieOffset = 1;
  float entranceOffsetX = 3, entranceDuration = 0.4f;
  float turnStepDistance = 0.5f, turnStepDuration = 0.35f;

 private:
  Color GetHitRestoreColor() const;
  void PlayDeathAnim(std::function<void()> onComplete);
  void PlayPhaseReviveAnim();
  void PlayBattleCry();
  void ShowOnField();  // with shadow and health bar
  void SetAlpha(float alpha);
  Tween phaseChange;
  bool hasBossLook = false;
};

}  // namespace sixfold
