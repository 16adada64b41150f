// What worn gems and their two- and four-gem sets add to a character's attributes.
#include <algorithm>

#include "data/CharacterAttributes.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "soulgem/Affixes.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Flat adds the value as it is, and Percent adds it as a fraction of the attribute.
// AptitudePercent takes that percentage of the servant's own aptitude and adds the result as a
// flat amount.
enum class Adds { Flat, Percent, AptitudePercent };

struct AffixEffect {
  Affix affix;
  AttributeKey key;
  Adds adds;
};
// Elements are missing here because ApplyAffix handles them before it searches this table. A kind
// without a row has no effect.
constexpr AffixEffect kAffixEffects[] = {
    {Affix::HpFlat, AttributeKey::MaxHp, Adds::Flat},
    {Affix::HpPercent, AttributeKey::MaxHp, Adds::Percent},
    {Affix::DefenseFlat, AttributeKey::Defense, Adds::Flat},
    {Affix::DefensePercent, AttributeKey::Defense, Adds::Percent},
    {Affix::SpeedFlat, AttributeKey::Speed, Adds::Flat},
    {Affix::SpeedPercent, AttributeKey::Speed, Adds::Percent},
    {Affix::PhysicalAttackFlat, AttributeKey::PhysicalAttack, Adds::Flat},
    {Affix::PhysicalAttackPercent, AttributeKey::PhysicalAttack, Adds::Percent},
    {Affix::MagicAttackFlat, AttributeKey::MagicAttack, Adds::Flat},
    {Affix::MagicAttackPercent, AttributeKey::MagicAttack, Adds::Percent},
    {Affix::CritRate, AttributeKey::Crit, Adds::Flat},
    {Affix::CritDamage, AttributeKey::CritDamage, Adds::Flat},
    {Affix::DamageBonus, AttributeKey::DamageBonus, Adds::Flat},
    {Affix::DamageReduction, AttributeKey::DamageReduction, Adds::Flat},
    {Affix::Strength, AttributeKey::Strength, Adds::Flat},
    {Affix::Intelligence, AttributeKey::Intelligence, Adds::Flat},
    {Affix::Constitution, AttributeKey::Constitution, Adds::Flat},
    {Affix::Tenacity, AttributeKey::Tenacity, Adds::Flat},
    {Affix::Agility, AttributeKey::Agility, Adds::Flat},
    {Affix::Luck, AttributeKey::Luck, Adds::Flat},
    {Affix::StrengthPercent, AttributeKey::Strength, Adds::AptitudePercent},
    {Affix::IntelligencePercent, AttributeKey::Intelligence, Adds::AptitudePercent},
    {Affix::ConstitutionPercent, AttributeKey::Constitution, Adds::AptitudePercent},
    {Affix::TenacityPercent, AttributeKey::Tenacity, Adds::AptitudePercent},
    {Affix::AgilityPercent, AttributeKey::Agility, Adds::AptitudePercent},
    {Affix::LuckPercent, AttributeKey::Luck, Adds::AptitudePercent},
};

struct Set2Effect {
  ElementType element;
  Affix affix;
  float value;
};
// The values are in the same units as those of gem affixes, since they go through ApplyAffix too:
// 15 for SpeedPercent ends up as 0.15, while 10 for CritRate is added flat.
constexpr Set2Effect kSet2Effects[] = {
    {ElementType::None, Affix::SpeedPercent, 15},  {ElementType::Fire, Affix::CritDamage, 20},
    {ElementType::Ice, Affix::DefensePercent, 12}, {ElementType::Wood, Affix::HpPercent, 10},
    {ElementType::Electric, Affix::CritRate, 10},  {ElementType::Light, Affix::DamageReduction, 6},
    {ElementType::Dark, Affix::DamageBonus, 6},
};

}  // namespace

// Rebuilds everything that worn gems give, from nothing: first the affixes of each gem, then the
// set bonuses counted over the same list. It can therefore be called again after any change of
// gems.
void SoulGemSystem::ApplyToAttributes(CharacterAttributes* attributes, std::string_view servantUid) {
  if (!attributes || servantUid.empty()) return;
  // Without the removal, each call would add the same bonuses once more. It must stay ahead of the
  // check for worn gems, or taking off the last gem would leave its bonuses behind.
  attributes->RemoveModifiersBySource(ModifierSource::Crystal);
  attributes->RemoveElementBonusBySource(ModifierSource::Crystal);
  const PlayerData& player = DataManager::GetPlayerData();
  const SoulGemList worn = player.GetEquippedSoulGems(servantUid);
  if (worn.empty()) return;
  // If no servant is found, only the aptitude percentages are dropped; the other affixes and the
  // sets still count.
  const std::shared_ptr<Servant> servant = player.GetServantByUID(servantUid);
  for (const SoulGemPtr& gem : worn) {
    // The main value grows with the gem's level and is worked out anew each time, whereas a
    // sub-affix stores its value.
    ApplyAffix(*attributes, gem->MainAffix, GetMainAffixValue(gem.get()), servant.get());
    for (const SoulGemSubAffix& sub : gem->Subs()) ApplyAffix(*attributes, sub.Type, float(sub.Value), servant.get());
  }
  ApplySetBonuses(*attributes, worn);
}

void SoulGemSystem::ApplyAffix(CharacterAttributes& attributes, Affix type, float value, const Servant* servant,
                               ModifierSource source) {
  // Also catches main affixes that have no initial value.
  if (value == 0) return;
  // Elements are kept apart from the modifiers, which is why ApplyToAttributes has to clear two
  // stores.
  if (ElementType element; TryGetElement(type, element))
    return attributes.AddElementBonusPercent(element, source, value);
  const auto* effect = std::ranges::find(kAffixEffects, type, &AffixEffect::affix);
  if (effect == std::end(kAffixEffects)) return;
  switch (effect->adds) {
    case Adds::Flat:
      attributes.AddModifier(effect->key, source, value, 0);
      break;
    case Adds::Percent:
      // Percentages are stored as fractions: 12 becomes 0.12.
      attributes.AddModifier(effect->key, source, 0, value / 100);
      break;
    case Adds::AptitudePercent:
      AddAptitudePercent(attributes, servant, effect->key, value, source);
      break;
  }
}

// With an aptitude of 80, 5 percent adds a flat 4. The amount is fixed at the time of the call, so
// after a change of aptitude it must be removed and added again.
void SoulGemSystem::AddAptitudePercent(CharacterAttributes& attributes, const Servant* servant, AttributeKey key,
                                       float percent, ModifierSource source) {
  // Set bonuses come without a servant. An aptitude percentage entered in kSet2Effects would
  // therefore do nothing.
  if (!servant) return;
  const float amount = float(servant->GetEffectiveAptitude(key, false)) * percent / 100;
  if (amount != 0) attributes.AddModifier(key, source, amount, 0);
}

// --- Sets

OrderedMap<ElementType, int> SoulGemSystem::GetEquippedSetCounts(std::string_view servantUid) {
  return CountElements(DataManager::GetPlayerData().GetEquippedSoulGems(servantUid));
}

OrderedMap<ElementType, int> SoulGemSystem::CountElements(const SoulGemList& gems) {
  OrderedMap<ElementType, int> counts;
  // The list must not contain null gems.
  for (const SoulGemPtr& gem : gems) ++counts[gem->Element];
  return counts;
}

std::vector<std::pair<ElementType, int>> SoulGemSystem::RankElements(const SoulGemList& gems) {
  const OrderedMap<ElementType, int> counts = CountElements(gems);
  std::vector ranked(counts.begin(), counts.end());
  // A stable sort keeps equally frequent elements in their order of first appearance: with ice,
  // fire, fire, ice, both count 2 and ice comes first.
  std::ranges::stable_sort(ranked, std::greater(), &std::pair<ElementType, int>::second);
  return ranked;
}

// The steps add up within an element: four fire gems give 20 crit damage and 20 fire bonus. Four
// fire and two ice gems get the ice pair as well. Pairs don't repeat, so four gems still give the
// two-gem effect once, and six gems add nothing further here.
void SoulGemSystem::ApplySetBonuses(CharacterAttributes& attributes, const SoulGemList& worn) {
  for (const auto& [element, count] : CountElements(worn)) {
    Affix type{};
    float value = 0;
    if (count >= 2 && TryGetSet2Effect(element, type, value)) ApplyAffix(attributes, type, value, nullptr);
    if (count >= 4) ApplyAffix(attributes, ElementToAffix(element), kSet4ElementBonus, nullptr);
  }
}

bool SoulGemSystem::TryGetSet2Effect(ElementType element, Affix& type, float& value) {
  const auto* effect = std::ranges::find(kSet2Effects, element, &Set2Effect::element);
  const bool found = effect != std::end(kSet2Effects);
  // Both outputs are reset when the element has no effect, so nothing from an earlier call remains
  // in them.
  type = found ? effect->affix : Affix{};
  value = found ? effect->value : 0;
  return found;
}

}  // namespace sixfold
