/*
 * Turns a healing parameter into hit points and gives them to a fighter. The amount is read from
 * text, scaled by the source's element bonus, critical chance and damage bonus, and then added to
 * the target's HP. Scaling passes an amount of zero or less through unchanged, and does the same
 * without a source that has data. Only the HP really gained is shown and reported.
 */
#include "battle/HealUtil.h"

#include "battle/Ally.h"
#include "battle/AttributeExpressionUtil.h"
#include "battle/EffectSpawner.h"
#include "battle_ui/CelBattle.h"
#include "collection/TrinketBattleSystem.h"
#include "data/AttributeKeyUtil.h"
#include "engine/core/Log.h"
#include "engine/platform/Random.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

constexpr char kHealingEffect[] = "Assets/Prefabs/Effect/Healing.prefab";
constexpr float kLeastBonusFactor = 0.1f;
constexpr Vec2 kTextOffset{0, 50};

}  // namespace

int HealUtil::ResolveAmount(const Character* source, std::string_view param) {
  if (param.find('%') == param.npos) return ParseInt(param).value_or(0);
  std::string_view rest = param;
  const auto term = AttributeExpressionUtil::NextTerm(rest);
  AttributeKey key;
  if (!term || !AttributeKeyUtil::TryParse(term->Name, key) || !source || !source->Data()) {
    // A percentage needs both a known attribute and a source to read it from; without them the
    // heal is worth 0, which the later steps let through and HealTarget ignores.
    Log::Warning(Format("无法解析治疗量参数: {0}", param));
    return 0;
  }
  // Only the first term counts. 30% of an attribute of 250 gives 7500 / 100 = 75, and a tiny
  // attribute still heals 1.
  return std::max(1, ToInt(float(term->Times(source->BattleAttributes().GetAttributeValue(key))) / 100));
}

int HealUtil::ApplyElementBonus(const Character* source, int amount, ElementType element) {
  if (amount <= 0 || element == ElementType::None || !source || !source->Data()) return amount;
  const float bonus = source->BattleAttributes().GetElementBonusPercent(element);
  // A bonus of 20 turns 50 into 60. A bonus of -100 or lower still leaves 1.
  return bonus == 0 ? amount : std::max(1, RoundToInt((1 + bonus / 100) * float(amount)));
}

int HealUtil::ApplyBoost(const Character* source, int baseAmount, bool& isCrit) {
  isCrit = false;
  if (baseAmount <= 0 || !source || !source->Data()) return baseAmount;
  const CharacterAttributes& healer = source->BattleAttributes();
  const float crit = healer.CritF();
  // Random::Value is drawn only for a chance above 0 and below 100.
  isCrit = crit > 0 && (crit >= 100 || Random::Value() * 100 < crit);
  float amount = float(baseAmount);
  if (isCrit) amount *= float(healer.CritDamage()) / 100;
  // A damage bonus of -95 would leave a factor of 0.05, so 0.1 is used instead.
  amount *= std::max(1 + float(healer.DamageBonus()) / 100, kLeastBonusFactor);
  return std::max(1, RoundToInt(amount));
}

int HealUtil::HealTarget(Character* target, int amount, bool isCrit, Character* source) {
  if (!target || !target->IsAlive() || amount <= 0) return 0;
  CharacterAttributes& battle = target->BattleAttributes();
  const int before = battle.hp;
  battle.SetHp(AddSaturated(before, amount));
  // HP is read back after SetHp, so whatever part of the amount it did not take is not counted as
  // healing.
  const int restored = battle.hp - before;
  if (restored <= 0) return 0;

  if (!Skill::TestModeSynchronous) {
    AudioManager::PlayHealingSound();
    PlayHealingEffect(target);
    if (const Ally* ally = target->AsAlly())
      if (CelBattle* cell = ally->FindCell()) cell->RefreshStatus();
    UIManager::ShowHealFloatingText(UIManager::GetFloatingAnchor(target), Format("+{0}", restored), kTextOffset,
                                    isCrit);
  }
  // Outside the block above, so trinkets also react in synchronous battles. Healing oneself does
  // not notify them.
  if (source && source != target) TrinketBattleSystem::OnHealDealt(source, target, restored);
  return restored;
}

void HealUtil::PlayHealingEffect(Character* target) {
  if (Skill::TestModeSynchronous) return;
  EffectSpawner::Spawn(Assets::Load<Template>(kHealingEffect), target->GetEffectRenderContext());
}

}  // namespace sixfold
