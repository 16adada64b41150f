// A character as it is displayed and fights: an owned one bound to its Servant, an enemy, a summon or a boss.
//
// `attributes` persist between battles. `battleAttributes` are a copy for one battle, which buffs change. Making a new
// copy also resets all other per-battle state: overridden skills and looks, extra actions, spent wards.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/ICharacterData.h"

namespace sixfold {

class Servant;

class CharacterData final : public ICharacterData {
 public:
  static constexpr const auto& kMainStatKeys = kPrimaryKeys;

  // From configuration. Throws for an unknown character.
  static std::shared_ptr<CharacterData> Create(std::string_view characterId, int level, std::string uid, int rank = 0);

  const std::string& UID() const override { return uid; }
  const std::string& CharacterId() const override { return characterId; }
  int Level() const override { return level; }
  const std::string& Name() const override { return name; }  // with its rank: "Name+3"
  const std::string& HeadPath() const override { return overrideHeadPath.empty() ? baseHeadPath : overrideHeadPath; }
  const CharacterAttributes& BattleAttributes() const override { return battleAttributes; }
  bool IsDead() const override { return battleAttributes.hp <= 0; }
  ElementType GetElement() const override { return element; }
  void SetElement(ElementType value);  // fires BattleEvents::ElementChange if it changes
  const std::string& SpritePath() const { return overrideSpritePath.empty() ? baseSpritePath : overrideSpritePath; }
  const CharacterAttributes& Attributes() const { return attributes; }
  int Exp() const { return exp; }
  const std::vector<std::string>& SkillIds() const { return overrideSkillIds ? *overrideSkillIds : baseSkillIds; }
  bool HasVisualOverride() const { return !overrideSpritePath.empty(); }
  const std::shared_ptr<Servant>& BoundServant() const { return boundServant; }  // null: not an owned character
  bool SuppressMonsterRank() const { return suppressMonsterRank; }
  int Rank() const;
  Race GetRace() const;
  Gender GetGender() const;
  int RaceSortOrder() const;
  std::string GetBattleDisplayName() const;  // colours a suppressed rank

  bool IsBoss() const { return isBoss; }
  bool IsSummon() const { return isSummon; }
  bool IsFallen() const { return isFallen; }
  bool IsStarred() const { return isStarred; }
  int ActionCount() const { return actionCount; }
  int BonusActionCount() const { return bonusActionCount; }
  bool ImmuneToElementless() const { return immuneToElementless; }
  const std::string& AppliedSkinId() const { return appliedSkinId; }
  const std::string& TrinketId() const { return trinketId; }
  int TrinketRank() const { return trinketRank; }
  bool HasSoulGemSixSet() const { return hasSoulGemSixSet; }
  ElementType SoulGemSixSetElement() const { return soulGemSixSetElement; }
  bool SoulGemUndyingUsed() const { return soulGemUndyingUsed; }
  bool DeathWardUsed() const { return deathWardUsed; }
  bool DebuffWardUsed() const { return debuffWardUsed; }
  bool ReviveWardUsed() const { return reviveWardUsed; }
  bool LifeBloomUsed() const { return lifeBloomUsed; }
  bool FeignDeathUsed() const { return feignDeathUsed; }
  bool EarringReleased() const { return earringReleased; }

  // --- Building
  void CalcAttributes(int level, const CharacterAttributesConfig* aptitude);
  void ApplyEnemyRank(int rank);
  void CalcBattleAttributes();
  void SetDisplayRank(int rank);  // changes only the name
  void ScaleMainAttributes(float multiplier);

  // --- Owned characters
  void BindServant(std::shared_ptr<Servant> servant, bool suppressMonsterRank);
  void RefreshServantData();   // after its rank, gems or trinket have changed; HP and SP stay
  void RefreshTrinketCache();  // only the trinket
  void ApplySkinVisual();      // only the selected skin
  void SyncBattleState();      // copies HP and SP from battleAttributes to attributes
  void LevelUpTo(int newLevel);
  void SetExp(int value) { exp = value; }

  // --- In battle
  const std::vector<std::string>& BaseSkillIds() const { return baseSkillIds; }  // outside of a transformation
  void SetBaseSkills(std::vector<std::string> skillIds) { baseSkillIds = std::move(skillIds); }
  void OverrideSkills(std::vector<std::string> skillIds) { overrideSkillIds = std::move(skillIds); }
  void ClearSkillOverride() { overrideSkillIds.reset(); }
  void OverrideVisual(std::string spritePath, std::string headPath);  // an empty path: the character's own
  void ClearVisualOverride() { OverrideVisual({}, {}); }
  void AddBonusActionCount(int amount) { bonusActionCount = AddSaturated(bonusActionCount, amount); }
  void MarkSoulGemUndyingUsed() { soulGemUndyingUsed = true; }
  void MarkDeathWardUsed() { deathWardUsed = true; }
  void MarkDebuffWardUsed() { debuffWardUsed = true; }
  void MarkReviveWardUsed() { reviveWardUsed = true; }
  void MarkLifeBloomUsed() { lifeBloomUsed = true; }
  void MarkFeignDeathUsed() { feignDeathUsed = true; }
  void MarkEarringReleased() { earringReleased = true; }
  bool TakeStartEffects() { return !std::exchange(startEffectsTaken, true); }  // true once a battle
  void MarkAsSummon() { isSummon = true; }

  // --- Bosses of the challenges
  void ApplyBossAptitudeBonus();
  void PromoteToArenaBoss();
  void PromoteToTrialBoss(int phaseHp, int attackGrowthPercent, int defenseGrowthPercent);
  void ReviveTrialBossNextPhase(int overflowDamage);  // instead of dying
  void PromoteToSlimeAdventureBoss();
  void PromoteToSlimeTrialBoss(AttributeKey rule, float statMultiplier, bool initialSpFull);
  void PromoteToSlimeShowdownBoss(int hpOverride, float statMultiplier, bool initialSpFull);
  void GrowSlimeShowdownBossStatPerRound();  // does nothing for other characters
  bool UsesFixedHpPool() const { return usesFixedHpPool; }
  bool IsTrialRevivingBoss() const { return isTrialRevivingBoss; }
  int TrialPhaseKillCount() const { return trialPhaseKillCount; }
  std::optional<AttributeKey> SlimeTrialRule() const { return slimeTrialRule; }
  bool IsSlimeShowdownBoss() const { return isSlimeShowdownBoss; }
  int ShowdownBossGrowthRounds() const { return showdownBossGrowthRounds; }
  int ShowdownBossMainStatSum() const;

  // --- State
  std::string uid, characterId, name;
  int level = 0, exp = 0;
  std::string baseSpritePath, baseHeadPath;
  std::string overrideSpritePath, overrideHeadPath;  // empty: none
  std::string appliedSkinId;                         // of the head icon; empty: the default look
  CharacterAttributes attributes, battleAttributes;
  std::vector<std::string> baseSkillIds;
  std::optional<std::vector<std::string>> overrideSkillIds;
  std::shared_ptr<Servant> boundServant;
  bool suppressMonsterRank = false;  // caps its aptitude according to the player's progress
  int enemyRank = 0;
  ElementType element = ElementType::None;
  bool immuneToElementless = false;
  bool isBoss = false, isSummon = false, isFallen = false, isStarred = false;
  int actionCount = 1, bonusActionCount = 0;  // per turn
  bool hasSoulGemSixSet = false;
  ElementType soulGemSixSetElement = ElementType::None;
  bool soulGemUndyingUsed = false, deathWardUsed = false, debuffWardUsed = false, reviveWardUsed = false;
  bool lifeBloomUsed = false, feignDeathUsed = false, earringReleased = false, startEffectsTaken = false;
  std::string trinketId;
  int trinketRank = -1;

  bool usesFixedHpPool = false;
  bool isTrialRevivingBoss = false;
  int trialPhaseKillCount = 0, trialPhaseHp = 1;
  int trialAttackGrowthPercent = 0, trialDefenseGrowthPercent = 0;  // for each phase beaten
  AttributeModifier trialPhysicalGrowthModifier, trialMagicGrowthModifier, trialDefenseGrowthModifier;
  std::optional<AttributeKey> slimeTrialRule;
  bool isSlimeShowdownBoss = false;
  int showdownBossGrowthRounds = 0, showdownBossBaseHp = 1;

 private:
  void ApplyServantData();
  void Rebuild();
  void SetHpAndSp(int hp, int sp);  // on both sets
  void EnterAsBoss(bool fullSp);
};

}  // namespace sixfold
