/*
 * Takes gold for devotion and blessings and turns active blessings into battle bonuses. Donations
 * fill the current devotion level, and that level sets the price and strength of a blessing.
 * Activating one stores a number of battles, which ApplyToBattleAttributes reads and ConsumeBattle
 * lowers. The kBlessings table decides whether a blessing acts on an attribute or on an element's
 * damage.
 */
#include "collection/BlessingSystem.h"

#include <algorithm>

#include "data/CharacterAttributes.h"
#include "data/CurrentPlayer.h"
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Indexed by the current level: entry 0 is the 300 gold from level 0 to 1, and the last entry
// leads to kMaxDevotion.
constexpr int kDevotionCosts[kMaxDevotion] = {300, 1000, 2500, 6000, 15000, 30000, 75000, 150000, 250000, 500000};

// A blessing raises either the damage of an element or an attribute.
struct Blessing {
  // An entry uses either element or attribute with attributeName. Element None marks the attribute
  // kind in battle, while a null attributeName marks the element kind in the description, so the
  // two must agree.
  BlessingType type;
  const char* name;
  ElementType element = ElementType::None;
  AttributeKey attribute = {};
  const char* attributeName = nullptr;
};
constexpr Blessing kBlessings[] = {
    {BlessingType::Warrior, "勇士赐福", ElementType::None, AttributeKey::PhysicalAttack, "物理攻击力"},
    {BlessingType::Sage, "贤者赐福", ElementType::None, AttributeKey::MagicAttack, "魔法攻击力"},
    {BlessingType::Fire, "火焰赐福", ElementType::Fire},
    {BlessingType::Ice, "冰霜赐福", ElementType::Ice},
    {BlessingType::Electric, "惊雷赐福", ElementType::Electric},
    {BlessingType::Wood, "森木赐福", ElementType::Wood},
    {BlessingType::Light, "圣光赐福", ElementType::Light},
    {BlessingType::Dark, "暗影赐福", ElementType::Dark},
    {BlessingType::Speed, "迅捷赐福", ElementType::None, AttributeKey::Speed, "速度"},
};

const Blessing* Find(BlessingType type) {
  const auto found = std::ranges::find(kBlessings, type, &Blessing::type);
  return found == std::end(kBlessings) ? nullptr : found;
}

}  // namespace

// --- Devotion

int BlessingSystem::GetDevotionUpgradeCost(int devotionLevel) {
  return devotionLevel >= 0 && devotionLevel < kMaxDevotion ? kDevotionCosts[devotionLevel] : 0;
}

bool BlessingSystem::TryDonate(int amount, bool& leveledUp) {
  leveledUp = false;
  PlayerData& player = Player();
  const int level = player.DevotionLevel();
  const int missing = GetDevotionUpgradeCost(level) - player.DevotionDonated();
  // Caps the gift at what the level still needs. At level 0 with 250 of 300 donated, a gift of 100
  // takes only 50, raises the level to 1 and starts its count at 0. At the highest level the cost
  // is 0, so nothing is taken.
  amount = std::min(amount, missing);
  if (amount <= 0 || !player.SpendGold(amount)) return false;
  leveledUp = amount == missing;
  if (leveledUp)
    player.SetDevotion(level + 1, 0);
  else
    player.SetDevotion(level, player.DevotionDonated() + amount);
  SaveManager::MarkDirty();
  return true;
}

// --- Blessings

std::string BlessingSystem::GetName(BlessingType type) {
  const Blessing* blessing = Find(type);
  return blessing ? blessing->name : "";
}

std::string BlessingSystem::GetEffectDesc(BlessingType type, int devotionLevel) {
  const Blessing* blessing = Find(type);
  if (!blessing) return {};
  const std::string raised = blessing->attributeName
                                 ? blessing->attributeName
                                 : SoulGemSystem::GetElementDisplayName(blessing->element) + "元素伤害";
  return Format("全员{0}增加<color=#FFE564>{1}%</color>", raised, GetBonusPercent(type, devotionLevel));
}

int BlessingSystem::GetBonusPercent(BlessingType type, int devotionLevel) {
  // Depends on the enum order, as all types from Fire to Speed count as strong. At devotion 3 they
  // give 15 + 9 = 24 percent, and the others 10 + 6 = 16.
  const bool isStrong = type >= BlessingType::Fire && type <= BlessingType::Speed;
  return isStrong ? 15 + 3 * devotionLevel : 10 + 2 * devotionLevel;
}

bool BlessingSystem::TryGetElement(BlessingType type, ElementType& element) {
  const Blessing* blessing = Find(type);
  // An attribute blessing and an unknown type both give None and false.
  element = blessing ? blessing->element : ElementType::None;
  return element != ElementType::None;
}

int BlessingSystem::GetBlessingCost(int devotionLevel) { return 100 + 100 * devotionLevel; }

bool BlessingSystem::TryActivateBlessing(BlessingType type) {
  PlayerData& player = Player();
  // The gold goes first, so a failed payment leaves the running battles unchanged. At devotion 3
  // the price is 400.
  if (!player.SpendGold(GetBlessingCost(player.DevotionLevel()))) return false;
  player.SetBlessingBattles(type, kBlessingBattles);
  SaveManager::MarkDirty();
  return true;
}

// --- In battle

void BlessingSystem::ApplyToBattleAttributes(CharacterAttributes& battle) {
  // Old blessing bonuses are removed before the new ones are added, or repeated calls would stack
  // them.
  battle.RemoveModifiersBySource(ModifierSource::Blessing);
  battle.RemoveElementBonusBySource(ModifierSource::Blessing);
  const PlayerData& player = Player();
  for (const Blessing& blessing : kBlessings) {
    if (player.GetBlessingBattles(blessing.type) <= 0) continue;
    // The present devotion level counts, not the one at activation, so a level gained since then
    // also strengthens running blessings. The attribute modifier takes a fraction, such as 0.16,
    // while the element bonus takes the percent itself, such as 24.
    const float percent = float(GetBonusPercent(blessing.type, player.DevotionLevel()));
    if (blessing.element == ElementType::None)
      battle.AddModifier(blessing.attribute, ModifierSource::Blessing, 0, percent / 100);
    else
      battle.AddElementBonusPercent(blessing.element, ModifierSource::Blessing, percent);
  }
}

void BlessingSystem::ConsumeBattle() {
  PlayerData& player = Player();
  // With no blessings stored there is nothing to count down, and the save isn't marked as changed.
  // Otherwise a count of 1 goes to 0, which ApplyToBattleAttributes skips.
  if (player.blessingBattles.Empty()) return;
  for (const Blessing& blessing : kBlessings)
    player.SetBlessingBattles(blessing.type, player.GetBlessingBattles(blessing.type) - 1);
  SaveManager::MarkDirty();
}

}  // namespace sixfold
