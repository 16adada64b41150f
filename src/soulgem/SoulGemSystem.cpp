/*
 * Creates gems as drops or for fusing, chooses their affixes from pools that depend on slot and
 * element, and converts the affixes of old saves. A battle drop passes a chance roll, gets a star
 * cap from the enemy level through the tier table, and then a slot and a main affix in
 * CreateWithStar. Sub-affixes are rolled separately for an existing gem, and their current ranges
 * also serve as the target ranges when old values are converted. Nothing is kept between calls
 * here: a result depends on the arguments, the constant tables and the random source.
 */
#include "soulgem/SoulGemSystem.h"

#include <algorithm>

#include "data/CommittedRng.h"
#include "data/Servant.h"
#include "engine/core/Numbers.h"
#include "engine/platform/Random.h"
#include "soulgem/Affixes.h"

namespace sixfold {
namespace {

constexpr int kDropPercentByDay = 15, kDropPercentByNight = 25;

// A tier gives its best star and the two below it. The weights of each add up to 100.
struct StarTier {
  int minEnemyLevel, bestStar;
  int weights[3];
};
// Sorted from the highest level down, because TierOf takes the first row that fits. The weights
// start with the best star: level 45 gives 4 stars in 20, 3 in 35 and 2 in 45 of 100 rolls. The
// short rows are filled up with zeros, so no roll reaches a star cap below 1.
constexpr StarTier kStarDropTiers[] = {{100, 7, {15, 35, 50}}, {80, 6, {20, 35, 45}}, {60, 5, {20, 35, 45}},
                                       {40, 4, {20, 35, 45}},  {20, 3, {20, 35, 45}}, {10, 2, {30, 70}},
                                       {0, 1, {100}}};

const StarTier& TierOf(int enemyLevel) {
  for (const StarTier& tier : kStarDropTiers)
    if (enemyLevel >= tier.minEnemyLevel) return tier;
  // Only a negative level gets this far, as the last row starts at 0. It is treated like that row.
  return std::end(kStarDropTiers)[-1];
}

// The two enumerations order wood and electric differently.
struct ElementAffix {
  ElementType element;
  Affix affix;
};
// Searched in both directions, by ElementToAffix and by TryGetElement, so an element and its affix
// must each appear once. Reality has no row.
constexpr ElementAffix kElementAffixes[] = {
    {ElementType::None, Affix::ElementNone},         {ElementType::Fire, Affix::ElementFire},
    {ElementType::Ice, Affix::ElementIce},           {ElementType::Wood, Affix::ElementWood},
    {ElementType::Electric, Affix::ElementElectric}, {ElementType::Light, Affix::ElementLight},
    {ElementType::Dark, Affix::ElementDark}};

constexpr Affix kSubCommonPool[] = {
    Affix::StrengthPercent,    Affix::IntelligencePercent, Affix::ConstitutionPercent, Affix::TenacityPercent,
    Affix::PhysicalAttackFlat, Affix::MagicAttackFlat,     Affix::DefenseFlat,         Affix::HpFlat};

// Added to the common pool. Slots 0 to 2 add nothing, and a slot out of range counts as the
// nearest valid one.
std::vector<Affix> SubExtraPool(int slot, ElementType element) {
  switch (std::clamp(slot, 0, kSoulGemSlots - 1)) {
    case 3:
      return {Affix::AgilityPercent, Affix::SpeedFlat};
    case 4:
      return {SoulGemSystem::ElementToAffix(element), Affix::DamageReduction};
    case 5:
      return {Affix::CritRate, Affix::CritDamage, Affix::DamageBonus, Affix::LuckPercent};
    default:
      return {};
  }
}

struct Range {
  int min = 0, max = 0;
};

// What a sub-affix of this kind can be worth. The others are never rolled.
Range SubRange(Affix type) {
  // Both tests depend on the order of the Affix enumeration: a kind inserted between these bounds
  // would get 3 to 7 as well.
  if (IsBetween(type, Affix::ElementNone, Affix::ElementDark)) return {3, 7};
  if (IsBetween(type, Affix::StrengthPercent, Affix::AgilityPercent)) return {3, 7};
  switch (type) {
    case Affix::LuckPercent:
    case Affix::PhysicalAttackFlat:
    case Affix::MagicAttackFlat:
    case Affix::DefenseFlat:
    case Affix::SpeedFlat:
      return {6, 14};
    case Affix::HpFlat:
      return {18, 42};
    case Affix::CritRate:
      return {3, 7};
    case Affix::CritDamage:
      return {5, 10};
    case Affix::DamageBonus:
    case Affix::DamageReduction:
      return {2, 4};
    default:
      // A kind put into a sub-affix pool needs a range above. With this empty one it would always
      // roll 0, which ApplyAffix ignores.
      return {};
  }
}

// What a sub-affix of an older save has become, and the range from which it was rolled then.
struct Legacy {
  Affix from, to;
  Range range;
};
// Rows with the same kind on both sides only rescale the value. An old range must have a maximum
// above its minimum, because the migration divides by the difference, and the new kind must have a
// range in SubRange.
constexpr Legacy kLegacySubs[] = {
    {Affix::Strength, Affix::StrengthPercent, {2, 4}},
    {Affix::Intelligence, Affix::IntelligencePercent, {2, 4}},
    {Affix::Constitution, Affix::ConstitutionPercent, {2, 4}},
    {Affix::Tenacity, Affix::TenacityPercent, {2, 4}},
    {Affix::Agility, Affix::AgilityPercent, {2, 4}},
    {Affix::Luck, Affix::LuckPercent, {2, 4}},
    {Affix::HpPercent, Affix::HpFlat, {5, 10}},
    {Affix::DefensePercent, Affix::DefenseFlat, {5, 10}},
    {Affix::SpeedPercent, Affix::SpeedFlat, {3, 7}},
    {Affix::PhysicalAttackPercent, Affix::PhysicalAttackFlat, {4, 9}},
    {Affix::MagicAttackPercent, Affix::MagicAttackFlat, {4, 9}},
    {Affix::HpFlat, Affix::HpFlat, {30, 70}},
    {Affix::DefenseFlat, Affix::DefenseFlat, {4, 10}},
    {Affix::SpeedFlat, Affix::SpeedFlat, {2, 5}},
    {Affix::PhysicalAttackFlat, Affix::PhysicalAttackFlat, {6, 14}},
    {Affix::MagicAttackFlat, Affix::MagicAttackFlat, {6, 14}},
    {Affix::CritRate, Affix::CritRate, {3, 7}},
    {Affix::CritDamage, Affix::CritDamage, {6, 14}},
    {Affix::DamageBonus, Affix::DamageBonus, {3, 6}},
    {Affix::DamageReduction, Affix::DamageReduction, {3, 6}},
    {Affix::ElementNone, Affix::ElementNone, {4, 9}},
    {Affix::ElementFire, Affix::ElementFire, {4, 9}},
    {Affix::ElementIce, Affix::ElementIce, {4, 9}},
    {Affix::ElementElectric, Affix::ElementElectric, {4, 9}},
    {Affix::ElementWood, Affix::ElementWood, {4, 9}},
    {Affix::ElementLight, Affix::ElementLight, {4, 9}},
    {Affix::ElementDark, Affix::ElementDark, {4, 9}},
};

}  // namespace

// --- New gems

SoulGemPtr SoulGemSystem::RollBattleDrop(int enemyLevel, ElementType element, bool isBoss, bool isNight,
                                         bool forceDrop) {
  if (enemyLevel <= 0) return nullptr;
  const int percent = isNight ? kDropPercentByNight : kDropPercentByDay;
  // By day the rolls 0 to 14 out of 0 to 99 give a gem. A boss or a forced drop skips the roll and
  // so draws no random number for it.
  if (!isBoss && !forceDrop && Random::Range(0, 100) >= percent) return nullptr;
  return RollGuaranteedDrop(enemyLevel, element, isBoss);
}

// Guaranteed only for a positive enemy level; otherwise the result is null here too.
SoulGemPtr SoulGemSystem::RollGuaranteedDrop(int enemyLevel, ElementType element, bool maxStar) {
  if (enemyLevel <= 0) return nullptr;
  return CreateWithStar(maxStar ? GetMaxStarCap(enemyLevel) : RollStarCap(enemyLevel), element, nullptr);
}

int SoulGemSystem::RollStarCap(int enemyLevel) {
  const StarTier& tier = TierOf(enemyLevel);
  // Index 0 stands for the best star. At level 85 the weights 20, 35 and 45 turn a roll of 10 into
  // 6 stars, 30 into 5 and 70 into 4.
  return tier.bestStar - IndexOfRoll(tier.weights, Random::Range(0, 100));
}

int SoulGemSystem::GetMaxStarCap(int enemyLevel) { return TierOf(enemyLevel).bestStar; }

SoulGemPtr SoulGemSystem::CreateWithStar(int starCap, ElementType element, CommittedRng* rng) {
  // Both draws below use the same source. Their order, slot before affix, decides what a committed
  // sequence yields, so swapping them would change its gems.
  const auto draw = [rng](int count) { return rng ? rng->Range(0, count) : Random::Range(0, count); };
  const int slot = draw(kSoulGemSlots);
  // The gem itself also becomes None, so its element always matches the affix that slot 4 can
  // offer.
  if (element == ElementType::Reality) element = ElementType::None;
  const std::vector<Affix> pool = GetMainPool(slot, element);
  return SoulGem::Create(slot, starCap, pool[size_t(draw(int(pool.size())))], element);
}

SoulGemPtr SoulGemSystem::CreateForFuse(int starCap, ElementType element, CommittedRng& rng) {
  return CreateWithStar(starCap, element, &rng);
}

// --- Affixes

std::vector<Affix> SoulGemSystem::GetMainPool(int slot, ElementType element) {
  // No pool may be empty, since CreateWithStar draws an index into it. Slots 0 and 2 offer a
  // single affix, so their draw has one outcome.
  switch (std::clamp(slot, 0, kSoulGemSlots - 1)) {
    case 0:
      return {Affix::Constitution};
    case 1:
      return {Affix::Strength, Affix::Intelligence};
    case 2:
      return {Affix::Tenacity};
    case 3:
      return {Affix::Strength, Affix::Intelligence, Affix::Constitution, Affix::Tenacity, Affix::Agility};
    case 4:
      return {ElementToAffix(element), Affix::DamageReduction};
    default:
      return {Affix::CritRate, Affix::CritDamage, Affix::DamageBonus, Affix::Luck};
  }
}

std::vector<Affix> SoulGemSystem::GetSubPool(int slot, ElementType element) {
  std::vector<Affix> pool(std::begin(kSubCommonPool), std::end(kSubCommonPool));
  for (const Affix extra : SubExtraPool(slot, element)) pool.push_back(extra);
  return pool;
}

SoulGemSubAffix SoulGemSystem::RollSubAffix(const SoulGem& gem, CommittedRng& rng) {
  // The sub-affixes the gem already has are not looked at, so the same kind can be drawn again.
  // Every kind in the pool is equally likely: one in 8 for slot 0, one in 12 for slot 5.
  const std::vector<Affix> pool = GetSubPool(gem.Slot, gem.Element);
  const Affix type = pool[size_t(rng.Range(0, int(pool.size())))];
  const auto [min, max] = SubRange(type);
  // The upper bound of Range is exclusive, hence the 1: a range of 3 to 7 can give 7.
  return {type, rng.Range(min, max + 1)};
}

Affix SoulGemSystem::ElementToAffix(ElementType element) {
  const auto* found = std::ranges::find(kElementAffixes, element, &ElementAffix::element);
  return found == std::end(kElementAffixes) ? Affix::ElementNone : found->affix;
}

bool SoulGemSystem::TryGetElement(Affix type, ElementType& element) {
  const auto* found = std::ranges::find(kElementAffixes, type, &ElementAffix::affix);
  const bool isElement = found != std::end(kElementAffixes);
  // Also set on failure, so the caller never keeps an old element.
  element = isElement ? found->element : ElementType::None;
  return isElement;
}

// --- Old saves

Affix SoulGemSystem::MigrateLegacyMainAffix(Affix type) {
  // Only the kind needs converting, because GetMainAffixValue works out the value from kind and
  // level. The flat kinds listed here have an initial value of 0 there and would be worth nothing.
  switch (type) {
    case Affix::HpFlat:
      return Affix::Constitution;
    case Affix::DefenseFlat:
      return Affix::Tenacity;
    case Affix::SpeedFlat:
      return Affix::Agility;
    case Affix::PhysicalAttackFlat:
      return Affix::Strength;
    case Affix::MagicAttackFlat:
      return Affix::Intelligence;
    default:
      return type;
  }
}

// The value keeps its place within the range.
SoulGemSubAffix SoulGemSystem::MigrateLegacySubAffix(SoulGemSubAffix sub) {
  // Meant to run once for each old value. A second run would take the new value for an old one and
  // shift it again, as with HpFlat, whose old and new ranges differ.
  const auto* legacy = std::ranges::find(kLegacySubs, sub.Type, &Legacy::from);
  if (legacy == std::end(kLegacySubs)) return sub;
  const auto [oldMin, oldMax] = legacy->range;
  const auto [newMin, newMax] = SubRange(legacy->to);
  // An old HpFlat of 42 lies 0.3 of the way from 30 to 70 and becomes 18 + 0.3 * 24 = 25.2,
  // rounded to 25. The clamp keeps a value outside the old range within the new one.
  const float place = std::clamp((float(sub.Value) - float(oldMin)) / float(oldMax - oldMin), 0.f, 1.f);
  return {legacy->to, RoundToInt(place * float(newMax - newMin) + float(newMin))};
}

}  // namespace sixfold
