/*
 * Turns characters into the bosses of the challenges and makes two of them stronger during the
 * fight. A promotion changes the persistent `attributes` first and then calls EnterAsBoss, which
 * fills HP and takes the battle's copy; anything changed after that would miss the copy. The trial
 * boss grows through modifiers on `battleAttributes` alone, the showdown boss by scaling
 * `attributes` and carrying the main stats over.
 */
#include "data/BossRecipe.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/core/Log.h"

namespace sixfold {
namespace {

void Scale(CharacterAttributes& attributes, AttributeKey key, float factor) {
  attributes.SetAttributeValue(key, RoundToInt(factor * float(attributes.GetAttributeValue(key))));
}

// The total growth as a fraction, compounded: 2 phases at 20 percent give 1.2 * 1.2 - 1 = 0.44.
float GrowthAfter(int phases, int percent) { return float(std::pow(1 + float(percent) / 100, phases)) - 1; }

}  // namespace

void CharacterData::ScaleMainAttributes(float multiplier) {
  for (const AttributeKey key : kMainStatKeys) Scale(attributes, key, multiplier);
}

void CharacterData::ApplyBossAptitudeBonus() {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  std::vector<AttributeKey> keys = BossRecipe::GetBiasKeys(config ? config->Aptitude() : nullptr);
  // The two attack stats are added without looking for duplicates, so a bias key equal to one of
  // them is scaled twice, by 1.5 * 1.5 = 2.25.
  keys.insert(keys.begin(), {AttributeKey::Strength, AttributeKey::Intelligence});
  for (const AttributeKey key : keys) Scale(attributes, key, 1.5f);
  Scale(attributes, AttributeKey::Constitution, 2);
}

// What most promotions end with: full HP, full or no SP, and the battle's copy.
void CharacterData::EnterAsBoss(bool fullSp) {
  attributes.SetHp(attributes.MaxHp());
  attributes.SetSp(fullSp ? attributes.MaxSp() : 0);
  CalcBattleAttributes();
}

void CharacterData::PromoteToArenaBoss() {
  isBoss = true;
  // Lasts beyond the battle, as CalcBattleAttributes resets only the bonus actions. Each promotion
  // adds one more.
  ++actionCount;
  ApplyBossAptitudeBonus();
  EnterAsBoss(true);
}

void CharacterData::PromoteToSlimeAdventureBoss() {
  ApplyBossAptitudeBonus();
  EnterAsBoss(true);
}

void CharacterData::PromoteToSlimeTrialBoss(AttributeKey rule, float statMultiplier, bool initialSpFull) {
  slimeTrialRule = rule;
  ApplyBossAptitudeBonus();
  ScaleMainAttributes(statMultiplier);
  EnterAsBoss(initialSpFull);
}

// --- The monster trial's boss revives in phases, each time stronger.

void CharacterData::PromoteToTrialBoss(int phaseHp, int attackGrowthPercent, int defenseGrowthPercent) {
  usesFixedHpPool = isTrialRevivingBoss = true;
  trialPhaseKillCount = 0;
  trialPhaseHp = std::max(1, phaseHp);
  trialAttackGrowthPercent = attackGrowthPercent;
  trialDefenseGrowthPercent = defenseGrowthPercent;
  // Must precede EnterAsBoss, which fills HP up to this maximum.
  attributes.SetMaxHp(trialPhaseHp);
  EnterAsBoss(false);
}

void CharacterData::ReviveTrialBossNextPhase(int overflowDamage) {
  ++trialPhaseKillCount;
  const auto grow = [&](AttributeKey key, AttributeModifier& held, int percent) {
    // GrowthAfter gives the growth since the first phase, so the last modifier has to go before
    // the new one is added. At 20 percent the second revival holds 0.44, not 0.2 + 0.44.
    battleAttributes.RemoveModifier(key, held);
    held = battleAttributes.AddModifier(key, ModifierSource::Level, 0, GrowthAfter(trialPhaseKillCount, percent));
  };
  grow(AttributeKey::PhysicalAttack, trialPhysicalGrowthModifier, trialAttackGrowthPercent);
  grow(AttributeKey::MagicAttack, trialMagicGrowthModifier, trialAttackGrowthPercent);
  grow(AttributeKey::Defense, trialDefenseGrowthModifier, trialDefenseGrowthPercent);
  // Damage beyond the last phase carries over: of 1000 HP, an overflow of 300 leaves 700. An
  // overflow of 1500 leaves 1, so one blow ends at most one phase.
  battleAttributes.SetHp(std::max(1, trialPhaseHp - std::max(0, overflowDamage)));
  battleAttributes.SetSp(0);
}

// --- The slime showdown's boss grows each round. What it lacks of a fixed maximum is the score.

void CharacterData::PromoteToSlimeShowdownBoss(int hpOverride, float statMultiplier, bool initialSpFull) {
  isSlimeShowdownBoss = usesFixedHpPool = true;
  showdownBossGrowthRounds = 0;
  showdownBossBaseHp = std::max(1, hpOverride);
  ApplyBossAptitudeBonus();
  ScaleMainAttributes(statMultiplier);
  attributes.fixedMaxHp = showdownBossBaseHp;
  EnterAsBoss(initialSpFull);
}

void CharacterData::GrowSlimeShowdownBossStatPerRound() {
  if (!isSlimeShowdownBoss) return;
  ++showdownBossGrowthRounds;
  // Scales the already grown and rounded values, so 100 becomes 110 and then 121.
  ScaleMainAttributes(1.1f);
  for (const AttributeKey key : kMainStatKeys)  // its buffs stay on top
    battleAttributes.SetAttributeValue(key, attributes.GetAttributeValue(key));
  battleAttributes.SetHp(showdownBossBaseHp);
  battleAttributes.SetSp(0);
  Log::Info(Format("[SlimeShowdown] 魔族司仪第{0}次成长：主资质合计{1}，", showdownBossGrowthRounds,
                   ShowdownBossMainStatSum()) +
            Format("物攻{0} 魔攻{1} 防御{2}", battleAttributes.PhysicalAttack(), battleAttributes.MagicAttack(),
                   battleAttributes.Defense()));
}

// Adds up the persistent stats, so battle buffs do not count. The sum stops at the limit of int
// instead of wrapping.
int CharacterData::ShowdownBossMainStatSum() const {
  int sum = 0;
  for (const AttributeKey key : kMainStatKeys) sum = AddSaturated(sum, attributes.GetAttributeValue(key));
  return sum;
}

}  // namespace sixfold
