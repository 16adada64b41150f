/*
 * Turns worn trinkets into battle effects: each hook looks up the fighter's trinket with Find and
 * acts only if its effect type matches. Most hooks are independent, sharing just the round number.
 * The spellbreaker effect spans several: a magic attack on the wearer marks the enemy, the damage
 * formula reads the mark as a bonus, a hit on the marked enemy is remembered, and OnSkillEnd
 * removes the mark. That memory holds one target and is emptied at the end of each skill and turn.
 */
#include "collection/TrinketBattleSystem.h"

#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/HealUtil.h"
#include "battle/Skill.h"
#include "battle/actions/BuffActions.h"
#include "battle/actions/DamageActions.h"
#include "battle/buffs/Marks.h"
#include "collection/TrinketSystem.h"
#include "data/ConfigManager.h"
#include "data/configs/TrinketConfig.h"
#include "engine/core/PerRun.h"
#include "engine/platform/Random.h"
#include "shell/UIManager.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {
namespace {

using enum TrinketEffectType;

// kUntilRemoved is for the spellbreaker mark, which OnSkillEnd takes away; the other buffs here
// last kBuffRounds.
constexpr int kBuffRounds = 2, kUntilRemoved = -1;
constexpr int kShatterPercentPerLayer = 3;
constexpr Vec2 kTipOffset{0, 100};

PerRun<int> currentRound;

// The marked enemy that the running skill has hit.
Ref<Character>& SpellbreakerHitTarget() {
  static Ref<Character> target;
  return target;
}

// A trinket as somebody wears it. False when the fighter has none with the effect that was asked for.
struct Worn {
  // The defaults stand for "no match". Value() then passes a null config to GetEffectValue and
  // gets 0, which GetGoldBonusPercent returns without a check of its own.
  const TrinketConfig* config = nullptr;
  int rank = 0;
  explicit operator bool() const { return config != nullptr; }
  float Value() const { return TrinketSystem::GetEffectValue(config, rank); }
};

// Null data, an empty trinket id, an unknown id and a different effect all give the same empty
// result. A config has one effect type, so a fighter matches at most one kind of hook.
Worn Find(const CharacterData* data, TrinketEffectType effect) {
  if (!data || data->TrinketId().empty()) return {};
  const TrinketConfig* config = ConfigManager::GetTrinketConfig(data->TrinketId());
  return config && config->effectType == effect ? Worn{config, data->TrinketRank()} : Worn{};
}

Worn Find(const Character* character, TrinketEffectType effect) {
  return Find(character ? character->Data().get() : nullptr, effect);
}

bool IsAlive(const Character* character) { return character && character->IsAlive(); }

// Hits that can't crit are side effects, the extra speed hit among them. Ignoring them keeps hooks from chaining.
bool HasHurt(const DamageInfo& info, const DamageResult& result) { return info.CanCrit && result.FinalDamage >= 1; }
bool IsDirectAttack(const DamageInfo& info) { return info.CanCrit && !info.IsCounter; }

void ShowTrinketTip(Character* wearer, Worn trinket) {
  if (Skill::TestModeSynchronous) return;
  UIManager::ShowStatusFloatingText(UIManager::GetFloatingAnchor(wearer), trinket.config->trinketName,
                                    ElementType::None, kTipOffset);
}

// `owner` is who carries the buff and `wearer` who caused it. They differ for debuffs on enemies,
// and OnSkillEnd relies on the source to find the wearer's own marks.
void AddBuff(BuffId id, Character* owner, Character* wearer, int duration, std::string_view param = {}) {
  owner->GetBuffController().AddBuff(id, owner, wearer, duration, param);
}

// The heal has no source, so it does not come back to OnHealDealt.
void HealByShare(Character* wearer, Worn trinket, int amount) {
  // The value is a percentage: 15 of a 40-point amount heals 6. For an amount of 3 the share is
  // 0.45, which rounds to 0, so there is neither a heal nor a tip.
  const int heal = RoundToInt(trinket.Value() * float(amount) / 100);
  if (heal < 1) return;
  ShowTrinketTip(wearer, trinket);
  HealUtil::HealTarget(wearer, heal);
}

void GrantLuck(Character* wearer, Worn trinket) {
  int min, max;
  if (!TrinketSystem::GetLuckRange(trinket.config, trinket.rank, min, max)) return;
  // One is added so that max itself can be rolled, saturated so that a max at the limit of int
  // doesn't overflow.
  AddBuff(BuffId::AddLuck, wearer, wearer, kBuffRounds, ToText(Random::Range(min, AddSaturated(max, 1))));
  ShowTrinketTip(wearer, trinket);
}

void ShieldAndTaunt(Character* wearer, Worn trinket) {
  const int shield = RoundToInt(trinket.Value());
  // A shield that rounds to 0 is left out, but the taunt below still applies.
  if (shield > 0) AddBuff(BuffId::AddShield, wearer, wearer, kBuffRounds, ToText(shield));
  if (const BattleScene* scene = BattleScene::Current())
    for (const Ref<Character>& enemy : scene->GetAliveEnemies())
      AddBuff(BuffId::Taunt, enemy.Get(), wearer, kBuffRounds);
  ShowTrinketTip(wearer, trinket);
}

}  // namespace

int TrinketBattleSystem::CurrentRound() { return *currentRound; }
void TrinketBattleSystem::SetCurrentRound(int round) { *currentRound = round; }

// --- When a battle begins

void TrinketBattleSystem::ApplyTeamAttributeEffects(const ExploreData::Party& party) {
  const auto& slimeIds = SlimeAdventureSystem::AllSlimeIds();
  const auto slimes = std::ranges::count_if(
      party, [&](const auto& member) { return member && std::ranges::count(slimeIds, member->CharacterId()) > 0; });
  for (const auto& member : party) {
    if (!member) continue;
    // Removed before the trinket is looked up, so that repeated calls don't stack and a member who
    // has taken the trinket off loses the old bonus.
    member->battleAttributes.RemoveModifiersBySource(ModifierSource::Trinket);
    const Worn laurel = Find(member.get(), SlimeTeamPrimaryStats);
    if (!laurel || slimes == 0) continue;
    // Each slime in the party counts, whether or not it is the wearer: a value of 10 with 3 slimes
    // gives 0.3 for each primary attribute.
    const float percent = laurel.Value() * float(slimes) / 100;
    for (const AttributeKey key : kPrimaryKeys)
      member->battleAttributes.AddModifier(key, ModifierSource::Trinket, 0, percent);
  }
}

void TrinketBattleSystem::ApplyBattleStartEffects(Character* character) {
  if (const Worn trinket = Find(character, FirstRoundLuck)) GrantLuck(character, trinket);
  if (const Worn trinket = Find(character, BattleStartTauntShield)) ShieldAndTaunt(character, trinket);
}

float TrinketBattleSystem::GetGoldBonusPercent(const CharacterData& data) { return Find(&data, GoldBonus).Value(); }

// --- In the damage formula

float TrinketBattleSystem::GetDamageMultiplier(const DamageInfo& info) {
  // The bonus is for round 1 only, and hits that can't crit never get it. A value of 25 gives the
  // factor 1.25.
  if (!info.CanCrit || *currentRound != 1) return 1;
  const Worn trinket = Find(info.Attacker, FirstRoundDamage);
  if (!trinket) return 1;
  // The tip appears whenever the multiplier is asked for, so a call just to preview damage would
  // show it too.
  ShowTrinketTip(info.Attacker, trinket);
  return 1 + trinket.Value() / 100;
}

float TrinketBattleSystem::GetShieldedReductionBonus(const Character* target) {
  const Worn trinket = Find(target, ShieldedReduction);
  return trinket && action::AddBuffNoShield::HasShield(target) ? trinket.Value() : 0;
}

// Counters and hits that can't crit get no bonus, so they can't use up a mark through
// OnSpellbreakerHitMarked either.
float TrinketBattleSystem::GetSpellbreakerBonusPercent(const DamageInfo& info) {
  return IsDirectAttack(info) ? buff::SpellbreakerMark::GetBonusPercent(info.Attacker, info.Target) : 0;
}

// --- After each hit

void TrinketBattleSystem::OnDamageDealt(const DamageInfo& info, const DamageResult& result) {
  if (!HasHurt(info, result)) return;
  // The parameter joins the percentage per layer and the trinket's rounded value: a value of 5 is
  // passed as "3,5".
  if (const Worn trinket = Find(info.Attacker, ShatterOnHit); trinket && IsAlive(info.Target))
    AddBuff(BuffId::Shatter, info.Target, info.Attacker, kBuffRounds,
            Format("{0},{1}", kShatterPercentPerLayer, RoundToInt(trinket.Value())));
  // The share is taken from the final damage of a critical hit, and a wearer who has died gets
  // nothing.
  if (const Worn trinket = Find(info.Attacker, CritLifesteal); trinket && result.IsCrit && IsAlive(info.Attacker))
    HealByShare(info.Attacker, trinket, result.FinalDamage);
}

void TrinketBattleSystem::OnSpeedDamageDealt(const DamageInfo& info, const DamageResult& result) {
  if (!info.IsSpeed || !HasHurt(info, result) || !IsAlive(info.Target)) return;
  const Worn trinket = Find(info.Attacker, SpeedAppendHit);
  if (!trinket) return;
  // Speed damage dealt during an SP skill brings no extra hit.
  if (const Skill* skill = info.Attacker->CurrentSkill(); skill && skill->IsSpSkill()) return;
  // The value is the chance in percent: at 30 a roll of 0.25 goes on and 0.40 stops, and at 0 none
  // goes on. Rolling after the other checks spends no random number on hits that don't qualify.
  if (Random::Value() * 100 >= trinket.Value()) return;
  static const DamageExpression extraHit("60%Speed");
  ShowTrinketTip(info.Attacker, trinket);
  action::CauseDamage::DealDamage(info.Attacker, info.Target, extraHit, ElementType::None, /*canCrit=*/false);
}

// The roles are reversed here: the wearer is the target of the magic attack, and the attacker
// receives the mark if it is an enemy.
void TrinketBattleSystem::OnSpellbreakerAttacked(const DamageInfo& info) {
  if (!IsDirectAttack(info) || !info.IsMagic) return;
  const Worn trinket = Find(info.Target, MarkOnMagicHit);
  if (!trinket || !IsAlive(info.Target) || !IsAlive(info.Attacker) || !info.Attacker->AsEnemy()) return;
  ShowTrinketTip(info.Target, trinket);
  AddBuff(BuffId::SpellbreakerMark, info.Attacker, info.Target, kUntilRemoved, ToText(trinket.Value()));
}

// Called after the hit, whose damage already had the bonus. A bonus above 0 serves as the sign of
// a mark. The target is only noted, not cleared, so later hits of the same skill still find the
// mark.
void TrinketBattleSystem::OnSpellbreakerHitMarked(const DamageInfo& info) {
  if (Find(info.Attacker, MarkOnMagicHit) && IsAlive(info.Attacker) && GetSpellbreakerBonusPercent(info) > 0)
    SpellbreakerHitTarget() = info.Target;
}

// --- Heals, skills and turns

void TrinketBattleSystem::OnHealDealt(Character* healer, Character* target, int healedAmount) {
  // Healing oneself returns nothing; only heals on others do.
  if (healedAmount <= 0 || target == healer || !IsAlive(healer)) return;
  if (const Worn trinket = Find(healer, HealReturn)) HealByShare(healer, trinket, healedAmount);
}

void TrinketBattleSystem::OnSkillEnd(Character* character) {
  // Taken and emptied in one step, so neither exit leaves the target for the next skill.
  const Ref<Character> target = std::exchange(SpellbreakerHitTarget(), {});
  if (!target) return;
  BuffController& buffs = target->GetBuffController();
  const auto marks = buffs.GetBuffsByType<buff::SpellbreakerMark>();
  // Only marks placed by the skill's user go; those of another wearer on the same enemy stay. They
  // are gathered before the first removal.
  for (const auto& mark : marks | std::views::reverse)
    if (mark->Source() == character) buffs.RemoveBuff(mark.Get());
}

// Drops a target that no OnSkillEnd has taken, so it can't cost a mark in a later turn.
void TrinketBattleSystem::OnTurnEnd() { SpellbreakerHitTarget() = {}; }

}  // namespace sixfold
