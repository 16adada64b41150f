/*
 * Lets a monster destroy a soul gem in exchange for one of three rolled affixes. RollDevour checks
 * the pair, removes the gem and rolls types, rarities and values; CommitDevour later writes the
 * chosen one into the servant's slot. ApplyToAttributes turns the stored affixes into attribute
 * modifiers, all under the Devour source so that they can be removed together. The base value of a
 * type serves both the roll and, by being above zero, the test of whether the type counts.
 */
#include "soulgem/SoulGemDevourSystem.h"

#include <algorithm>

#include "data/CharacterAttributes.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "roster/RankSystem.h"
#include "soulgem/Affixes.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Each roll adds the affix of the gem's element at the end.
constexpr Affix kPool[] = {Affix::Strength,
                           Affix::Intelligence,
                           Affix::Constitution,
                           Affix::Tenacity,
                           Affix::Agility,
                           Affix::Luck,
                           Affix::StrengthPercent,
                           Affix::IntelligencePercent,
                           Affix::ConstitutionPercent,
                           Affix::TenacityPercent,
                           Affix::AgilityPercent,
                           Affix::LuckPercent,
                           Affix::PhysicalAttackFlat,
                           Affix::MagicAttackFlat,
                           Affix::DefenseFlat,
                           Affix::HpFlat,
                           Affix::SpeedFlat};

// Both by rarity, from white to red. The weights of each star cap add up to 100.
constexpr float kRarityMultiplier[] = {100, 120, 140, 160, 180, 200, 220};
// The row is the star cap minus one. Entries left out are zero and cannot be rolled, as the roll
// stays below 100: one star always gives the lowest rarity, three stars one of the lowest three.
constexpr int kRarityWeightsByStar[kMaxStarCap][std::size(kRarityMultiplier)] = {
    {100},
    {75, 25},
    {60, 28, 12},
    {50, 27, 16, 7},
    {42, 26, 17, 11, 4},
    {36, 24, 17, 12, 8, 3},
    {30, 23, 17, 13, 9, 7, 1},
};

}  // namespace

int SoulGemDevourSystem::GetMaxStar(const Servant* servant) {
  if (!servant || servant->GetRace() != Race::Monster) return 0;
  // Rank 0 allows one star and each further rank one more, up to kMaxStarCap.
  return std::clamp(RankSystem::GetRank(servant), 0, kMaxStarCap - 1) + 1;
}

std::string SoulGemDevourSystem::GetDevourError(const Servant* servant, const SoulGem* gem) {
  if (!servant || !gem) return "无效的魂晶";
  if (servant->GetRace() != Race::Monster) return "只有魔物可以吞噬魂晶";
  if (servant->Dead()) return "阴亡的魔物无法吞噬魂晶";
  if (gem->IsEquipped()) return "先卸下要吞噬的魂晶";
  if (gem->Locked) return "已锁定，无法吞噬";
  // The race was tested above, so the limit is at least 1 here.
  if (const int most = GetMaxStar(servant); gem->StarCap > most)
    return Format("阶级不足，当前最高可吞噬{0}★魂晶", most);
  return {};
}

std::optional<DevourRollResult> SoulGemDevourSystem::RollDevour(const Servant* servant, const SoulGem* gem) {
  if (!GetDevourError(servant, gem).empty()) return {};
  // Copied before the removal, after which the gem may no longer exist.
  DevourRollResult roll{.Slot = gem->Slot, .Element = gem->Element, .Star = gem->StarCap};
  PlayerData& player = DataManager::GetPlayerData();
  // If the player does not own the gem, this ends before any random number is drawn.
  if (!player.RemoveSoulGemByUID(gem->UID)) return {};
  CommittedRng rng = player.GetRng("SoulGem:Devour");
  roll.Choices = RollChoices(roll.Element, roll.Star, rng);
  SaveManager::MarkDirty();
  return roll;
}

void SoulGemDevourSystem::CommitDevour(Servant* servant, const DevourRollResult& roll, int choiceIndex) {
  // An index out of range leaves the servant as it was, but does not bring the gem back.
  if (!servant || choiceIndex < 0 || choiceIndex >= int(roll.Choices.size())) return;
  const DevourChoice& choice = roll.Choices[size_t(choiceIndex)];
  servant->SetDevoured(roll.Slot, {roll.Slot, choice.Type, choice.Value, choice.Rarity, roll.Element, roll.Star});
  // Comes after SetDevoured, so that the refresh sees the new affix.
  SoulGemSystem::RefreshOwner(servant->uid);
  SaveManager::MarkDirtyAndUploadCloud();
}

// All three types are drawn before the first rarity.
std::vector<DevourChoice> SoulGemDevourSystem::RollChoices(ElementType element, int star, CommittedRng& rng) {
  // The 17 shared types and the gem's own element make 18 entries. Each pick is erased, so the
  // three choices differ in type.
  std::vector<Affix> pool(std::begin(kPool), std::end(kPool));
  pool.push_back(SoulGemSystem::ElementToAffix(element));
  std::vector<DevourChoice> choices(kChoiceCount);
  for (DevourChoice& choice : choices) {
    const auto picked = pool.begin() + rng.Range(0, int(pool.size()));
    choice.Type = *picked;
    pool.erase(picked);
  }
  for (DevourChoice& choice : choices) {
    choice.Rarity = RollRarity(star, rng);
    // Base value times stars times rarity. StrengthPercent at three stars and the third rarity
    // gives 3 * 3 * 1.4 = 12.6, rounded below to 13; flat Strength gives 5 * 3 * 1.4 = 21.
    choice.Value = (GetBaseValue(choice.Type) * float(star)) * (kRarityMultiplier[size_t(choice.Rarity)] / 100);
    if (IsAptitudePercent(choice.Type)) choice.Value = float(RoundToInt(choice.Value));
  }
  return choices;
}

SoulGemRarity SoulGemDevourSystem::RollRarity(int star, CommittedRng& rng) {
  // With three stars the weights are 60, 28 and 12. A roll of 90 passes the first two, leaving 30
  // and then 2, and so lands on the third rarity.
  return SoulGemRarity(IndexOfRoll(kRarityWeightsByStar[std::clamp(star, 1, kMaxStarCap) - 1], rng.Range(0, 100)));
}

float SoulGemDevourSystem::GetBaseValue(Affix type) {
  // Depends on the declaration order of the affix enum: a type inserted inside this range would
  // get 5 as well.
  if (IsBetween(type, Affix::ElementNone, Affix::Luck)) return 5;  // elements and flat aptitudes
  if (IsAptitudePercent(type)) return 3;
  switch (type) {
    case Affix::PhysicalAttackFlat:
    case Affix::MagicAttackFlat:
    case Affix::DefenseFlat:
    case Affix::SpeedFlat:
      return 10;
    case Affix::HpFlat:
      return 30;
    default:
      return 0;
  }
}

bool SoulGemDevourSystem::IsAptitudePercent(Affix type) {
  return IsBetween(type, Affix::StrengthPercent, Affix::LuckPercent);
}

void SoulGemDevourSystem::ApplyToAttributes(CharacterAttributes* attributes, std::string_view servantUid) {
  if (!attributes || servantUid.empty()) return;
  // The old bonuses go first, so that repeated calls do not add up, and they stay gone if the
  // servant is not found or is no monster.
  attributes->RemoveModifiersBySource(ModifierSource::Devour);
  attributes->RemoveElementBonusBySource(ModifierSource::Devour);
  const std::shared_ptr<Servant> servant = DataManager::GetPlayerData().GetServantByUID(servantUid);
  if (!servant || servant->GetRace() != Race::Monster) return;
  for (const DevouredGem& gem : servant->GetAllDevoured())
    ApplyDevourAffix(*attributes, servant.get(), gem.Type, gem.Value);
}

// Only the types that devouring can roll count.
void SoulGemDevourSystem::ApplyDevourAffix(CharacterAttributes& attributes, const Servant* servant, Affix type,
                                           float value) {
  if (GetBaseValue(type) > 0) SoulGemSystem::ApplyAffix(attributes, type, value, servant, ModifierSource::Devour);
}

}  // namespace sixfold
