// A fighter in battle: an ally, shown by its card on the battle panel, or an enemy, a sprite in the world.
//
// It binds its data to skills, buffs and an AI, and owns what happens to the fighter itself: damage with its wards and
// reactions, death, revival, hidden states. All changes go to the battle attributes of its data.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/CharacterList.h"
#include "battle/DamageInfo.h"
#include "battle/EffectRenderContext.h"
#include "battle/SkillController.h"
#include "battle/buffs/BuffController.h"
#include "data/CharacterData.h"
#include "engine/ui/SpriteRenderer.h"
#include "shell/EventManager.h"

namespace sixfold {

class Ally;
class Enemy;
class IBattleAI;
struct SkillConfig;

class Character : public Component {
 public:
  static constexpr float kHiddenVisualAlpha = 0.15f;

  // --- Identity
  bool IsAlly() const { return isAlly; }
  Ally* AsAlly();    // null for an enemy
  Enemy* AsEnemy();  // null for an ally
  const std::shared_ptr<CharacterData>& Data() const { return data; }
  const std::string& Uid() const;  // empty without data
  CharacterAttributes& BattleAttributes() const { return data->battleAttributes; }
  bool IsAlive() const { return data && !data->IsDead() && !Destroyed(); }
  BattleRow Row() const { return row; }
  void SetRow(BattleRow value) { row = value; }

  // Call once after creating the node. Creates the skills and the AI, and subscribes to RoundStart.
  void SetData(std::shared_ptr<CharacterData> characterData);
  // Removes its buffs, listeners and tweens at once. The node is destroyed at the end of the frame.
  void LeaveBattle();

  // --- Skills and turns
  SkillController& GetSkillController() { return skillController; }
  BuffController& GetBuffController() { return buffController; }
  const BuffController& GetBuffController() const { return buffController; }
  IBattleAI* BattleAI() const { return battleAI.get(); }
  void OverrideBattleAI(std::unique_ptr<IBattleAI> ai);
  Skill* CurrentSkill() const { return currentSkill.Get(); }  // the skill being played; cleared after EndTurn
  void SetCurrentSkill(Skill* skill);

  bool CanUseSkill(std::string_view skillId) const;
  bool CanUseSkill(const SkillConfig& skill) const;
  std::vector<const SkillConfig*> GetUsableSkills() const;                          // in the order of its skill ids
  virtual void UseSkill(const std::string& skillId, const CharacterList& targets);  // an unknown skill ends the turn
  void TestForceUseSkill(const std::string& skillId, const CharacterList& targets) { UseSkill(skillId, targets); }
  virtual void TakeTurn() {}
  virtual void EndTurn();
  int ResolveTurnActions();         // actions in the coming turn; blocking buffs reduce a boss's count
  bool TryConsumeBlockingAction();  // true if the turn is lost; always false for a boss
  void ActivatePassiveSkills(bool offensivePhase);
  void ActivatePassiveSkills() { ActivatePassiveSkills(false), ActivatePassiveSkills(true); }
  bool IsActivatingPassives() const { return isActivatingPassives; }  // or what its gems and trinket start with

  // --- Damage, death and revival
  virtual DamageResult TakeDamage(DamageInfo info);  // a full attack: damage formula and hit reactions
  virtual void TakeDamage(int damage);               // a fixed amount, without formula or reactions
  void ApplyDamage(int damage, bool isCrit, ElementType element, const std::string& skillId);
  virtual void Die();
  void DieAsSummon();
  void ConsumePendingSummonDespawn();  // removes a summon that died during its own skill
  void Revive(float hpPercent);        // a fraction
  void ReviveWithFlatHp(int hp);

  // --- Taunts and hidden states
  bool IsTaunted() const;
  Character* GetTaunter() const;  // null if there is none or it is hidden from this fighter
  bool IsStealthed() const { return buffController.HasBuff(BuffId::Stealth); }
  bool IsBurrowed() const { return buffController.HasBuff(BuffId::Burrow); }
  bool IsFeignDead() const { return buffController.HasBuff(BuffId::FeignDeath); }
  bool IsActingCute() const { return buffController.HasBuff(BuffId::ActCute); }
  bool IsUntargetableBySingle() const { return IsStealthed() || IsBurrowed() || IsFeignDead() || IsActingCute(); }

  // --- Looks
  void RefreshSprite();  // after its data's look has changed
  void RefreshHiddenVisual();
  void ShowShadow(bool isShow);
  void ShowElementRelationText(ElementRelation relation);
  SpriteRenderer* GetSpriteRenderer() const { return spriteRenderer.Get(); }
  float FloatingOffset() const { return floatingOffset; }
  virtual EffectRenderContext GetEffectRenderContext() const;

  void Describe(Fields& fields) override;

 protected:
  explicit Character(bool isAlly);
  ~Character() override;
  void Awake() override;
  void Update() override;
  void OnDestroy() final;

  virtual void InitSkills();
  virtual void InitBattleAI();
  virtual bool TryReviveInsteadOfDeath(int overflowDamage);  // true prevents the death
  virtual void PlayDamageEffect(int damage, bool isCrit, ElementType element);
  virtual void OnRevive() {}
  virtual void PlaySummonDeath(std::function<void()> onComplete) { onComplete(); }
  virtual void OnRoundStart(const EventParam& round);
  virtual void BeforeDestroy() {}

  void SetSprite(const std::string& path);

  std::shared_ptr<CharacterData> data;
  bool isShow = false;  // for development: lists all attributes while it is on
  std::vector<std::string> showedAttributes, showedBattleAttributes;
  Ref<SpriteRenderer> spriteRenderer, shadow;
  SkillController skillController;
  BuffController buffController;
  std::unique_ptr<IBattleAI> battleAI;
  Ref<Skill> currentSkill;
  BattleRow row = BattleRow::Front;
  float floatingOffset = 50;
  bool pendingSummonDespawn = false, isActivatingPassives = false;

 private:
  void TriggerHitReactions(const DamageInfo& info, const DamageResult& result);
  int SurviveLethalDamage();  // the HP that a ward leaves, or 0
  void Despawn();             // removes a dead summon, once its own skill has ended
  const bool isAlly;
};

}  // namespace sixfold
