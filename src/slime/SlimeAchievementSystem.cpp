/*
 * Holds the achievements in one constant table whose rows carry texts, rewards and a pointer to
 * the function that tests the condition. IsAchieved calls that function, which reads the current
 * data each time. TryClaim pays out a row, marks it as claimed and then tries the reward for the
 * whole set, which is granted once. An id is the index of its row, so the table and the enum
 * depend on each other's order.
 */
#include "slime/SlimeAchievementSystem.h"

#include <algorithm>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "roster/RankSystem.h"
#include "slime/ActivitySystem.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeShopSystem.h"

namespace sixfold {
namespace {

SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

// --- The conditions

bool ClearedRun() { return Data().HasEverClearedRun(); }

// The threshold is a template argument because the table stores plain function pointers, which
// cannot carry a value. Skills<10> and Skills<30> are thus two separate functions.
template <size_t Count>
bool Skills() {
  return Data().UnlockedSkillIds().Size() >= Count;
}

template <int Difficulty>
bool Trials() {
  return SlimeAchievementSystem::IsAllTrialsClearedAt(Difficulty);
}

// The indices rise from 0 for D to 6 for SSS, so a best grade of SS, index 5, also fulfils
// Grade<4>, which stands for S.
template <int GradeIndex>
bool Grade() {
  return Data().ShowdownBestGradeEverIndex() >= GradeIndex;
}

template <SlimeEnhanceType Type>
bool Enhanced() {
  return Data().GetEnhanceLevel(Type) >= SlimeAdventureSystem::kMaxEnhanceLevel;
}

// Compares with kAptitudeGoal, while the table's texts spell out 80. Whoever changes one has to
// change the other.
template <AttributeKey Key>
bool Aptitude() {
  return SlimeAchievementSystem::IsAnySlimeAttributeAtLeast(Key);
}

struct Achievement {
  const char *name, *desc;
  int points, chaosCrystal;
  bool (*isAchieved)();
};

// In the order of SlimeAchievementId.
constexpr Achievement kAchievements[] = {
    {"初次远征", "通关1次大地图冒险", 400, 100, ClearedRun},
    {"小有心得", "技能祭坛学会10个技能配方", 120, 0, Skills<10>},
    {"博采众长", "技能祭坛学会30个技能配方", 300, 0, Skills<30>},
    {"技艺大成", "技能祭坛学会50个技能配方", 600, 100, Skills<50>},
    {"初出茅庐", "6项考验全部通关至简单难度", 200, 0, Trials<0>},
    {"崭露头角", "6项考验全部通关至普通难度", 400, 0, Trials<1>},
    {"身经百战", "6项考验全部通关至困难难度", 700, 0, Trials<2>},
    {"考验之王", "6项考验全部通关至硬核难度", 1200, 200, Trials<3>},
    {"初上战场", "决战评级达到D", 60, 0, Grade<0>},
    {"渐入佳境", "决战评级达到C", 120, 0, Grade<1>},
    {"锋芒初现", "决战评级达到B", 200, 0, Grade<2>},
    {"所向披靡", "决战评级达到A", 360, 0, Grade<3>},
    {"登峰造极", "决战评级达到S", 600, 100, Grade<4>},
    {"无坚不摧", "决战评级达到SS", 1000, 200, Grade<5>},
    {"史莱姆之神", "决战评级达到SSS", 1600, 400, Grade<6>},
    {"珍稀猎手", "珍稀之力强化升至满级", 300, 0, Enhanced<SlimeEnhanceType::RareAptitude>},
    {"探宝专家", "探宝直觉强化升至满级", 300, 0, Enhanced<SlimeEnhanceType::ChestRate>},
    {"速成导师", "经验加持强化升至满级", 300, 0, Enhanced<SlimeEnhanceType::ExpRate>},
    {"远征领航", "深入险境强化升至满级", 300, 0, Enhanced<SlimeEnhanceType::MapSize>},
    {"幸运使者", "幸运护佑强化升至满级", 300, 0, Enhanced<SlimeEnhanceType::PositiveEvent>},
    {"力拔山兮", "任意1只史莱姆力量资质达到80", 200, 0, Aptitude<AttributeKey::Strength>},
    {"智计无双", "任意1只史莱姆智力资质达到80", 200, 0, Aptitude<AttributeKey::Intelligence>},
    {"坚不可摧", "任意1只史莱姆体质资质达到80", 200, 0, Aptitude<AttributeKey::Constitution>},
    {"百炼精钢", "任意1只史莱姆韧性资质达到80", 200, 0, Aptitude<AttributeKey::Tenacity>},
    {"疾如闪电", "任意1只史莱姆敏捷资质达到80", 200, 0, Aptitude<AttributeKey::Agility>},
    {"天选之子", "任意1只史莱姆幸运资质达到80", 200, 0, Aptitude<AttributeKey::Luck>}};
// Catches a missing or surplus row. Two swapped rows still compile and would give each id the
// other's reward.
static_assert(std::size(kAchievements) == EnumCount<SlimeAchievementId>());

// Built at compile time, so AllIds can hand out a span that stays valid and allocates nothing.
constexpr auto kAllIds = [] {
  std::array<SlimeAchievementId, std::size(kAchievements)> ids{};
  for (size_t i = 0; i < ids.size(); ++i) ids[i] = SlimeAchievementId(i);
  return ids;
}();

const Achievement* Find(SlimeAchievementId id) {
  // The cast turns a negative id into a huge number, so one comparison rejects both ends.
  return size_t(id) < std::size(kAchievements) ? &kAchievements[size_t(id)] : nullptr;
}

}  // namespace

std::span<const SlimeAchievementId> SlimeAchievementSystem::AllIds() { return kAllIds; }

SlimeAchievementSystem::AchievementInfo SlimeAchievementSystem::GetInfo(SlimeAchievementId id) {
  const Achievement* row = Find(id);
  // An unknown id gets its number as its name, and no rewards.
  if (!row) return {.Name = std::to_string(int(id))};
  return {row->name, row->desc, row->points, row->chaosCrystal};
}

bool SlimeAchievementSystem::IsAchieved(SlimeAchievementId id) {
  const Achievement* row = Find(id);
  return row && row->isAchieved();
}

// The weakest trial decides: with five at tier 3 and one at tier 1, difficulties 0 and 1 are
// fulfilled but 2 is not.
bool SlimeAchievementSystem::IsAllTrialsClearedAt(int difficulty) {
  return std::ranges::all_of(SlimeState::AptitudeKeys,
                             [&](AttributeKey key) { return Data().GetTrialClearedTier(key) >= difficulty; });
}

// Reads committed slimes, so growth in the run under way does not count yet.
bool SlimeAchievementSystem::IsAnySlimeAttributeAtLeast(AttributeKey key) {
  return std::ranges::any_of(SlimeAdventureSystem::AllSlimeIds(), [&](const std::string& id) {
    return SlimeAdventureSystem::GetTotalAptitude(Data().GetCommittedSlime(id), key) >= kAptitudeGoal;
  });
}

// --- Claims

bool SlimeAchievementSystem::IsClaimed(SlimeAchievementId id) { return Data().IsAchievementClaimed(id); }

// On an unknown day GetPhase answers NotStarted, so missing network time does not block claims.
bool SlimeAchievementSystem::IsEarningBlocked() {
  const ActivityPhase phase = ActivitySystem::GetPhase(
      ConfigManager::GetActivityConfig(ActivitySystem::kSlimeAdventureId), NetworkTimeService::TryGetSessionDayStamp());
  return phase == ActivityPhase::Redeem || phase == ActivityPhase::Closed;
}

bool SlimeAchievementSystem::TryClaim(SlimeAchievementId id, bool& allRewardGranted) {
  allRewardGranted = false;
  if (!CanClaim(id)) return false;
  // Find cannot return null here, since CanClaim is false for an id without a row.
  const Achievement& row = *Find(id);
  Data().AddPoints(row.points);
  DataManager::GetPlayerData().AddChaosCrystal(row.chaosCrystal);
  // Has to come before TryGrantAllReward, which would otherwise still find this achievement
  // unclaimed and hold back the reward after the last claim.
  Data().MarkAchievementClaimed(id);
  allRewardGranted = TryGrantAllReward();
  SaveManager::MarkDirty();
  return true;
}

// The test is a parameter, so the check can also run on claims other than the stored ones. An
// empty function counts as not claimed.
bool SlimeAchievementSystem::AreAllRewardClaimed(const std::function<bool(SlimeAchievementId)>& isClaimed) {
  return isClaimed && std::ranges::all_of(kAllIds, isClaimed);
}

bool SlimeAchievementSystem::TryGrantAllReward() {
  // The stored mark makes this a reward for one time only; further calls return false and change
  // nothing.
  if (Data().AllAchievementsRewardGranted() || !IsAllRewardClaimed()) return false;
  Data().MarkAllAchievementsRewardGranted();
  RankSystem::TryAcquire(SlimeShopSystem::kRainbowSlimeId, 1);
  SaveManager::MarkDirty();
  return true;
}

LootEntry SlimeAchievementSystem::AllRewardEntry() {
  LootEntry entry = LootEntry::Character(SlimeShopSystem::kRainbowSlimeId);
  entry.Note = "史莱姆大冒险·全成就奖励";
  return entry;
}

}  // namespace sixfold
