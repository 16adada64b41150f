#include "battle/Enemy.h"

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle_ai/IBattleAI.h"

namespace sixfold {

void Enemy::Describe(Fields& fields) {
  Character::Describe(fields);
  fields("damageDuration", damageDuration)("damageStrength", damageStrength)("damageVibrato", damageVibrato);
  fields("dieDuration", dieDuration)("dieOffset", dieOffset);
  fields("entranceOffsetX", entranceOffsetX)("entranceDuration", entranceDuration);
  fields("turnStepDistance", turnStepDistance)("turnStepDuration", turnStepDuration);
}

void Enemy::TakeTurn() {
  const auto decision = BattleAI()->Decide(this, BattleScene::Current());
  if (decision && decision->IsValid())
    UseSkill(decision->SkillId, decision->Targets);
  else
    EndTurn();
}
void Enemy::Die() {
  Character::Die();
  EventManager::FireEvent(BattleEvents::EnemyDie, Uid());
}

void Enemy::PrepareEntrance() {}
void Enemy::PlayEntrance(float) {}
void Enemy::PlayTurnStartEffect() {}
Tween Enemy::PlayCaptureSeal() { return {}; }
Tween Enemy::PlayCaptureStruggle() { return {}; }
Tween Enemy::PlayCaptured(float) { return {}; }
void Enemy::PlayCaptureFailed() {}
bool Enemy::TryReviveInsteadOfDeath(int) { return false; }
void Enemy::PlayDamageEffect(int damage, bool isCrit, ElementType element) {
  Character::PlayDamageEffect(damage, isCrit, element);
}
void Enemy::OnRevive() {}
void Enemy::PlaySummonDeath(std::function<void()> onComplete) { onComplete(); }

}  // namespace sixfold
