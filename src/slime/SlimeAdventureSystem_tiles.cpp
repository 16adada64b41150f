// Chests, springs, the points of battles and the final boss.
#include "battle/Character.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeRunRules.h"

namespace sixfold {
namespace {

// In the order of SoulGemRarity. The weights add up to 100, so each is a chance in percent.
constexpr RarityWeights kChestRarityWeights = {30, 23, 17, 13, 9, 7, 1};
// These must add up to 100, the range that RollChestRewardKind draws from.
constexpr std::pair<LootType, int> kChestRewardWeights[] = {
    {LootType::SlimePoints, 60}, {LootType::Gold, 25}, {LootType::Crystal, 10}, {LootType::ChaosCrystal, 5}};
constexpr int kDailyCrystalCap = 5000, kDailyChaosCrystalCap = 500, kNoCap = 0;

// Gives the player as much of a currency as the day's cap allows. The count of the entry is 0 when that is nothing.
LootEntry GrantChestCurrency(LootType kind, int row, float multiplier) {
  SlimeAdventureData& data = DataManager::GetSlimeAdventureData();
  const int today = NetworkTimeService::TryGetSessionDayStamp().value_or(0);
  // A reward is never scaled below 1. In row 10 with a multiplier of 1.4, crystals come to 30 *
  // 1.4 = 42 and gold to 35 * 1.4 = 49. Chaos crystals ignore the row and come to 50 * 1.4 = 70.
  const auto scaled = [&](int base) { return std::max(1, RoundToInt(multiplier * float(base))); };
  // The entry is built from the amount that was let through, not the amount rolled. The same entry
  // is then granted and returned, so what the player sees is what was paid.
  const LootEntry reward =
      kind == LootType::ChaosCrystal
          ? LootEntry::ChaosCrystal(data.TryGrantCappedChaosCrystal(scaled(50), today, kDailyChaosCrystalCap))
      : kind == LootType::Crystal
          ? LootEntry::Crystal(data.TryGrantCappedCrystal(scaled(row + 20), today, kDailyCrystalCap))
          : LootEntry::Gold(data.TryGrantCappedGold(scaled(row + 25), today, kNoCap));
  DataManager::GetPlayerData().Grant(reward);
  return reward;
}

CommittedRng GetChestRng() { return DataManager::GetPlayerData().GetRng("SlimeAdventure:Chest"); }

// Subtracts each weight until the roll turns negative. A roll of 72 leaves 12 after the points and
// -13 after the gold, so it is gold. The last return is reached only if the weights add up to less
// than 100.
LootType RollChestRewardKind(CommittedRng rng) {
  int roll = rng.Range(0, 100);
  for (const auto& [kind, weight] : kChestRewardWeights) {
    roll -= weight;
    if (roll < 0) return kind;
  }
  return LootType::SlimePoints;
}

// Points grow with the row and have no daily cap: row 5 at 1.2 gives 30 * 1.2 = 36, and the least
// is 1.
LootEntry GrantChestPoints(SlimeAdventureData& data, int row, float multiplier) {
  const int points = std::max(1, RoundToInt(float(row + 25) * multiplier));
  data.AddPoints(points);
  return LootEntry::SlimePoints(points);
}

// Writes the full SP to the member's two attribute sets and to the run's own state, so that the
// three agree. Empty slots are skipped. Without a run, or for a member outside its team, only the
// attributes change.
void ApplySlimeSpringSp(SlimeRunState* run, const ExploreData::Party& slots) {
  for (const ExploreData::Member& member : slots) {
    if (!member) continue;
    const int sp = member->attributes.MaxSp();
    member->attributes.SetSp(sp);
    member->battleAttributes.SetSp(sp);
    if (SlimeState* state = run ? run->TeamStates.Find(member->characterId) : nullptr) state->Sp = sp;
  }
}

// Living members are filled up. Those at 0 HP are left as they are unless the spring revives, and
// then they get half their maximum, at least 1: 75 of 150.
void ApplySlimeSpringHeal(SlimeRunState* run, const ExploreData::Party& slots, bool revive) {
  for (const ExploreData::Member& member : slots) {
    if (!member) continue;
    const int maxHp = member->attributes.MaxHp();
    if (member->attributes.Hp() > 0)
      SetMemberHp(run, *member, maxHp);
    else if (revive)
      SetMemberHp(run, *member, std::max(1, RoundToInt(float(maxHp) * 0.5f)));
  }
}

}  // namespace

// --- Chests

ChestResult SlimeAdventureSystem::OpenChest(int row) {
  const SoulGemRarity tier = RollRarityCore(GetChestRng(), kRarityCount - 1, kChestRarityWeights);
  const float multiplier = float(kRarityMultiplier[size_t(tier)]) / 100;
  // The rarity and the kind are separate rolls. The rarity scales whichever reward comes out: a
  // table value of 140 percent becomes 1.4.
  if (const LootType kind = RollChestRewardKind(GetChestRng()); kind != LootType::SlimePoints) {
    const LootEntry currency = GrantChestCurrency(kind, row, multiplier);
    // A currency whose cap for the day is used up comes back with count 0. The chest then pays
    // points instead, so it is never empty.
    if (currency.Count > 0) return {tier, currency};
  }
  return {tier, GrantChestPoints(Data(), row, multiplier)};
}

// --- Springs

std::string SlimeAdventureSystem::ApplySpring(SlimeRunState* run, const Party& slots, ExploreEffectType effect) {
  // Reads the poison and clears it in one step. It therefore spoils just one spring, of whatever
  // kind, and the next one works again.
  if (run && std::exchange(run->SpringPoisoned, false)) return "泉水受到了污染，没有任何效果……";
  if (effect == ExploreEffectType::FullPartySp) {
    ApplySlimeSpringSp(run, slots);
    return "能量之泉的暖流淌过全身，全队的能量恢复了！";
  }
  // Any effect that is neither SP nor revival ends up here as plain healing of the living.
  const bool revive = effect == ExploreEffectType::SlimeReviveSpring;
  ApplySlimeSpringHeal(run, slots, revive);
  return revive ? "复苏之泉的光辉洒落，濒死的成员苏醒了，全队状态一新！"
                : "生命之泉的力量涌入体内，存活的成员回复了全部生命！";
}

// HP is kept in three places, and changing it through this function keeps them equal. A null run,
// or a member outside its team, leaves only the run's state untouched.
void SetMemberHp(SlimeRunState* run, CharacterData& member, int hp) {
  member.attributes.SetHp(hp);
  member.battleAttributes.SetHp(hp);
  if (SlimeState* state = run ? run->TeamStates.Find(member.characterId) : nullptr) state->Hp = hp;
}

// --- Points and the final boss

int SlimeAdventureSystem::CalcBattlePoints(const std::vector<EnemyExpDrop>& drops) {
  // An enemy is worth its level plus 3, and a negative level counts as 0. Levels 5 and 10 give 8 +
  // 13 = 21.
  int points = 0;
  for (const EnemyExpDrop& enemy : drops) points = AddSaturated(points, AddSaturated(std::max(0, enemy.Level), 3));
  return points;
}

int SlimeAdventureSystem::AwardClearPoints() {
  // The call both records the clear and tells whether it was the first, so it must run once per
  // clear; a second call would pay the smaller sum again.
  const int points = Data().MarkClearedAndCheckFirstTime() ? 500 : 100;
  Data().AddPoints(points);
  return points;
}

void SlimeAdventureSystem::PromoteFinalBoss(Character* boss) {
  if (boss && boss->Data()) boss->Data()->PromoteToSlimeAdventureBoss();
}

}  // namespace sixfold
