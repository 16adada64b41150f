/*
 * Runs an enemy's turn through its AI and plays its entrance, hits, death, phase change and
 * capture with tweens. Local position zero, at its spot, is where it rests. Node and sprite are
 * animated separately, so an animation that takes over may have to stop the tweens of both. In
 * synchronous test mode hits aren't animated, and death and phase change go straight to what
 * follows them. A capture begins with PlayCaptureSeal, and PlayCaptureFailed undoes what that did.
 */
#include "battle/Enemy.h"

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle_ai/IBattleAI.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

constexpr char kDemonDieSoundPath[] = "Assets/Audio/Sound/Sound_DemonGodDie.ogg";
constexpr Color kRed{1, 0, 0};

}  // namespace

void Enemy::Describe(Fields& fields) {
  Character::Describe(fields);
  fields("damageDuration", damageDuration)("damageStrength", damageStrength)("damageVibrato", damageVibrato);
  fields("dieDuration", dieDuration)("dieOffset", dieOffset);
  fields("entranceOffsetX", entranceOffsetX)("entranceDuration", entranceDuration);
  fields("turnStepDistance", turnStepDistance)("turnStepDuration", turnStepDuration);
}

void Enemy::TakeTurn() {
  // Each path either uses a skill or ends the turn: a blocked enemy doesn't ask its AI, and a
  // missing or invalid decision counts as a pass.
  if (TryConsumeBlockingAction()) return EndTurn();
  const auto decision = BattleAI()->Decide(this, BattleScene::Current());
  if (decision && decision->IsValid())
    UseSkill(decision->SkillId, decision->Targets);
  else
    EndTurn();
}

// --- Coming in

void Enemy::PrepareEntrance() {
  SetAlpha(0);
  if (shadow) shadow->SetActive(false);
  // The enemy is now invisible and away from its spot. PlayEntrance has to follow, as it brings
  // back position, alpha, shadow and health bar.
  GetNode().SetLocalPosition({entranceOffsetX, 0});
}

void Enemy::PlayEntrance(float delay) {
  Tweens::Kill(&GetNode());
  Sequence()
      .AppendInterval(delay)
      .Append(Tweens::MoveLocal(&GetNode(), {}, entranceDuration).SetEase(Ease::OutCubic))
      .Join(Tweens::Alpha(GetSpriteRenderer(), 1, entranceDuration))
      .BindTo(this)
      .OnComplete([this] { ShowOnField(); });
}

void Enemy::ShowOnField() {
  ShowShadow(true);
  UIManager::ShowEnemyHpBar(this);
}

void Enemy::ShowAsBoss() {
  hasBossLook = true;
  if (Node* aura = GetNode().Find("Shadow/BossAura")) aura->SetActive(true);
}

void Enemy::PlayTurnStartEffect() {
  // Finishing a step that is still under way lets the new one start from the place of rest, so
  // repeated steps don't add up to a drift.
  Tweens::Complete(&GetNode());
  Tweens::PunchPosition(&GetNode(), {-turnStepDistance, 0}, turnStepDuration, 1, 0.5f);
  PlayBattleCry();
}

void Enemy::PlayBattleCry() {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(Data()->CharacterId());
  if (config && !Skill::TestModeSynchronous) AudioManager::PlaySound(config->battleCrySound.Get());
}

void Enemy::SetAlpha(float alpha) {
  if (SpriteRenderer* sprite = GetSpriteRenderer()) sprite->SetColor(sprite->GetColor().WithAlpha(alpha));
}

// --- Being hit

void Enemy::PlayDamageEffect(int damage, bool isCrit, ElementType element) {
  if (Skill::TestModeSynchronous) return;
  Character::PlayDamageEffect(damage, isCrit, element);
  // The phase change animates the same position and colour, so the shake and the flash would
  // disturb it. The base class's effect has played by then.
  if (phaseChange.Active()) return;
  Tweens::ShakePosition(&GetNode(), damageDuration, {damageStrength, 0}, damageVibrato);
  const float half = damageDuration / 2;
  Sequence()
      .Append(Tweens::ColorTo(GetSpriteRenderer(), kRed, half))
      .Append(Tweens::ColorTo(GetSpriteRenderer(), GetHitRestoreColor(), half))
      .BindTo(this)
      .OnComplete([this] { RefreshHiddenVisual(); });  // it may have come out of hiding meanwhile
}

// Read when the flash is set up, so a hidden enemy returns to its hidden alpha and not to full.
Color Enemy::GetHitRestoreColor() const { return kWhite.WithAlpha(IsUntargetableBySingle() ? kHiddenVisualAlpha : 1); }

// --- Falling

void Enemy::Die() {
  Character::Die();
  PlayDeathAnim(nullptr);
  AudioManager::PlayEnemyDeathSound();
  EventManager::FireEvent(BattleEvents::EnemyDie, Uid());
}

void Enemy::PlaySummonDeath(std::function<void()> onComplete) { PlayDeathAnim(std::move(onComplete)); }

void Enemy::PlayDeathAnim(std::function<void()> onComplete) {
  UIManager::HideEnemyHpBar(this);
  SpriteRenderer* sprite = GetSpriteRenderer();
  // With nothing to animate the callback runs at once, so a caller that waits for it still gets
  // its answer.
  if (!sprite || Skill::TestModeSynchronous) {
    if (onComplete) onComplete();
    return;
  }
  ShowShadow(false);
  Tweens::MoveWorld(&GetNode(), GetNode().WorldPosition() + Vec2{0, dieOffset}, 0.5f).SetEase(Ease::InCubic);
  // The callback hangs on the fade, so dieDuration decides when it comes, not the half second of
  // the move.
  Tweens::Alpha(sprite, 0, dieDuration).SetEase(Ease::InCubic).OnComplete(std::move(onComplete));
}

void Enemy::OnRevive() {
  // A death animation may still run on both node and sprite, and would go on moving and fading the
  // revived enemy.
  Tweens::Kill(&GetNode());
  GetNode().SetLocalPosition({});
  Tweens::Kill(GetSpriteRenderer());
  if (SpriteRenderer* sprite = GetSpriteRenderer()) sprite->SetColor(kWhite);
  ShowOnField();
}

// --- The trial's boss comes back stronger instead of dying

bool Enemy::TryReviveInsteadOfDeath(int overflowDamage) {
  if (!Data()->IsTrialRevivingBoss()) return false;
  // The data changes first, because PlayPhaseReviveAnim may call OnRevive at once, which shows the
  // health bar again.
  Data()->ReviveTrialBossNextPhase(overflowDamage);
  GetBuffController().RemoveDotBuffs();
  PlayPhaseReviveAnim();
  if (!Skill::TestModeSynchronous) AudioManager::PlaySound(Assets::Load<AudioClip>(kDemonDieSoundPath));
  // The enemy stays on the field, so EnemyDie alone doesn't tell a listener that it has gone.
  EventManager::FireEvent(BattleEvents::EnemyDie, Uid());
  EventManager::FireEvent(BattleEvents::TrialBossPhaseChanged, Uid());
  return true;
}

void Enemy::PlayPhaseReviveAnim() {
  UIManager::HideEnemyHpBar(this);
  Node* node = &GetNode();
  SpriteRenderer* sprite = GetSpriteRenderer();
  if (!sprite || Skill::TestModeSynchronous) return OnRevive();
  Tweens::Kill(node);
  Tweens::Kill(sprite);
  ShowShadow(false);
  const Vec2 risen = node->WorldPosition() + Vec2{0, dieOffset * 0.4f};
  // Kept so that PlayDamageEffect can tell whether it is running. With dieDuration 0.5 the enemy
  // darkens and rises for 0.3 seconds, fades for 0.2, pauses for 0.3 and then turns white again.
  phaseChange = Sequence()
                    .Append(Tweens::ColorTo(sprite, kBlack, dieDuration * 0.6f).SetEase(Ease::InCubic))
                    .Join(Tweens::MoveWorld(node, risen, dieDuration * 0.6f).SetEase(Ease::InCubic))
                    .Append(Tweens::Alpha(sprite, 0, dieDuration * 0.4f))
                    .AppendInterval(0.3f)
                    .AppendCallback([this] {
                      // The return to its spot goes unseen, as the sprite has faded out by now.
                      GetNode().SetLocalPosition({});
                      GetSpriteRenderer()->SetColor(kClear);
                      PlayBattleCry();
                    })
                    .Append(Tweens::ColorTo(sprite, kWhite, 0.25f))
                    .Join(Tweens::PunchScale(node, {0.3f, 0.3f}, 0.35f, 6, 0.6f))
                    .BindTo(this)
                    .OnComplete([this] { OnRevive(); });
}

// --- Being caught. The rune and the success rate take the place of the health bar and the buff icons.

Tween Enemy::PlayCaptureSeal() {
  UIManager::HideEnemyHpBar(this);
  UIManager::ClearBuffIcons(this);
  Tweens::Kill(&GetNode());
  return Tweens::ScaleTo(&GetNode(), 0.85f, 0.25f);
}

Tween Enemy::PlayCaptureStruggle() { return Tweens::ShakePosition(&GetNode(), 0.3f, {0.25f, 0.05f}, 18); }

Tween Enemy::PlayCaptured(float duration) {
  Node* node = &GetNode();
  Tweens::Kill(node);
  ShowShadow(false);
  const Vec2 risen = node->WorldPosition() + Vec2{0, 0.6f};
  return Sequence()
      .Append(Tweens::ScaleTo(node, 0, duration).SetEase(Ease::InBack))
      .Join(Tweens::MoveWorld(node, risen, duration).SetEase(Ease::InCubic))
      .Join(Tweens::Alpha(GetSpriteRenderer(), 0, duration).SetEase(Ease::InCubic));
}

void Enemy::PlayCaptureFailed() {
  UIManager::ShowEnemyHpBar(this);
  GetBuffController().RefreshIcons(this);
  Tweens::Kill(&GetNode());
  // Undoes the shrink to 0.85. For enemies without the boss look EnemyStage scales the spot, so
  // their own scale is 1.
  Tweens::ScaleTo(&GetNode(), 1, 0.3f).SetEase(Ease::OutBack);
}

}  // namespace sixfold
