/*
 * Gives a character its bonus for wearing six soul gems of one element. The set is found from the
 * equipped gems by TryGetSixSet, while the battle methods read it from the character's data. None,
 * Fire and Electric multiply damage under a condition on the target; Ice, Wood, Dark and Light act
 * at battle start, turn end, an opponent's death and the wearer's own death. Whenever a bonus
 * takes effect, its name floats over the wearer.
 */
#include "soulgem/SoulGemSetSystem.h"

#include "battle/BattleScene.h"
#include "battle/Character.h"
#include "battle/HealUtil.h"
#include "battle/SpUtil.h"
#include "data/Servant.h"
#include "shell/UIManager.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

constexpr int kExecuteHpPercent = 30, kOpeningHpPercent = 70;
constexpr float kExecuteFactor = 1.5f, kOpeningFactor = 1.4f, kShockedFactor = 1.25f;
constexpr int kIceShieldPercent = 25, kIceShieldDuration = 99;
constexpr int kWoodHealPercent = 10;
constexpr int kDarkSpPercent = 30;

// 25 % of 1000 is 250. A tiny maximum can round to 0, which is why the callers stop at amounts
// that are not positive.
int PercentOf(int maximum, int percent) { return RoundToInt(float(maximum) * float(percent) / 100); }

void Announce(Character* character, ElementType set) {
  SoulGemSetSystem::ShowSetTip(character, SoulGemSetSystem::GetSixSetName(set), set);
}

// HP is compared in whole numbers, so that exactly 30 % and 70 % always count.
float FactorAgainst(const Character& target, ElementType set) {
  // 64 bits, because a product with 100 overflows an int from about 21 million HP. With 1000
  // maximum HP, 300 HP still counts as 30 % and 301 does not.
  const int64_t hpTimes100 = int64_t(target.BattleAttributes().Hp()) * 100;
  const int64_t maxHp = target.BattleAttributes().MaxHp();
  switch (set) {
    case ElementType::None:
      return maxHp > 0 && hpTimes100 <= maxHp * kExecuteHpPercent ? kExecuteFactor : 1;
    case ElementType::Fire:
      return maxHp > 0 && hpTimes100 >= maxHp * kOpeningHpPercent ? kOpeningFactor : 1;
    case ElementType::Electric:
      return target.GetBuffController().HasBuff(BuffId::ElectricStatus) ? kShockedFactor : 1;
    default:
      return 1;
  }
}

}  // namespace

bool SoulGemSetSystem::TryGetSixSet(std::string_view servantUid, ElementType& element) {
  // None is also a real set, so the return value, not the element, tells whether a set was found.
  element = ElementType::None;
  for (const auto& [worn, count] : SoulGemSystem::GetEquippedSetCounts(servantUid)) {
    // A set needs every slot filled with the same element; five of a kind count for nothing.
    if (count < kSoulGemSlots) continue;
    element = worn;
    return true;
  }
  return false;
}

bool SoulGemSetSystem::HasSixSet(const Character* character, ElementType element) {
  const CharacterData* data = character ? character->Data().get() : nullptr;
  // The flag is tested as well as the element, because None alone could mean either no set or the
  // set of that element.
  return data && data->HasSoulGemSixSet() && data->SoulGemSixSetElement() == element;
}

std::string SoulGemSetSystem::GetSixSetName(ElementType element) {
  switch (element) {
    case ElementType::Fire:
      return "侵略如火";
    case ElementType::Ice:
      return "寒冰护盾";
    case ElementType::Wood:
      return "生生不息";
    case ElementType::Electric:
      return "雷霆万钧";
    case ElementType::Light:
      return "回光返照";
    case ElementType::Dark:
      return "吞噬生灵";
    default:
      return "一击必杀";
  }
}

float SoulGemSetSystem::GetConditionalMultiplier(const DamageInfo& info) {
  const CharacterData* attacker = info.Attacker ? info.Attacker->Data().get() : nullptr;
  // Damage that cannot crit gets no set bonus. The factor of 1 leaves the damage unchanged when
  // anything needed is missing.
  if (!attacker || !info.CanCrit || !attacker->HasSoulGemSixSet() || !info.Target || !info.Target->Data()) return 1;
  const ElementType set = attacker->SoulGemSixSetElement();
  const float factor = FactorAgainst(*info.Target, set);
  // The comparison is exact, since FactorAgainst returns a literal 1 when the condition fails. The
  // tip therefore appears only with a real bonus.
  if (factor != 1) Announce(info.Attacker, set);
  return factor;
}

void SoulGemSetSystem::ApplyBattleStartEffects(Character* character) {
  if (!HasSixSet(character, ElementType::Ice)) return;
  const int amount = PercentOf(character->BattleAttributes().MaxHp(), kIceShieldPercent);
  if (amount <= 0) return;
  character->GetBuffController().AddBuff(BuffId::AddShield, character, character, kIceShieldDuration, ToText(amount));
  Announce(character, ElementType::Ice);
}

void SoulGemSetSystem::OnTurnEnd(Character* character) {
  // The dead are skipped, so this healing cannot bring anyone back.
  if (!HasSixSet(character, ElementType::Wood) || !character->IsAlive()) return;
  const int amount = PercentOf(character->BattleAttributes().MaxHp(), kWoodHealPercent);
  if (amount <= 0) return;
  Announce(character, ElementType::Wood);
  HealUtil::HealTarget(character, amount);
}

void SoulGemSetSystem::OnCharacterDied(Character* dead) {
  const BattleScene* scene = GameManager::GetCurScene<BattleScene>();
  if (!dead || !dead->Data() || !scene) return;
  // The side that did not lose the character gains SP. Each death is handled by itself, so two
  // deaths grant the bonus twice.
  const CharacterList opponents = dead->IsAlly() ? scene->GetEnemies() : scene->GetAllies();
  for (const auto& opponent : opponents) GrantDarkSp(opponent.Get());
}

void SoulGemSetSystem::GrantDarkSp(Character* character) {
  if (!HasSixSet(character, ElementType::Dark) || !character->IsAlive()) return;
  const int amount = PercentOf(character->BattleAttributes().MaxSp(), kDarkSpPercent);
  if (amount <= 0) return;
  Announce(character, ElementType::Dark);
  SpUtil::GainSp(character, amount);
}

bool SoulGemSetSystem::TryUndying(Character* character) {
  // Works until the used flag is set in the character's data. Marking it before returning true
  // makes a second call fail. No HP is changed here; keeping the character alive is left to the
  // caller.
  if (!HasSixSet(character, ElementType::Light) || character->Data()->SoulGemUndyingUsed()) return false;
  character->Data()->MarkSoulGemUndyingUsed();
  Announce(character, ElementType::Light);
  return true;
}

void SoulGemSetSystem::ShowSetTip(Character* character, const std::string& text, ElementType element) {
  // Synchronous tests get no floating text; the effects themselves run as usual.
  if (Skill::TestModeSynchronous) return;
  UIManager::ShowStatusFloatingText(UIManager::GetFloatingAnchor(character), text, element, {0, 100});
}

}  // namespace sixfold
