/*
 * Gates, starts and settles the showdown and pays its daily reward, with the lasting state kept in
 * the shared SlimeAdventureData. TryStartChallenge raises a pending mark before it enters the boss
 * battle; SlimeShowdownBattle recognises itself by that mark and calls back here to promote and
 * grow the boss. SettleChallenge lowers the mark, pays the small points at once and submits the
 * damage as a score for the day. The once-a-day reward is graded later from the best of those
 * scores.
 */
#include "slime/SlimeShowdownSystem.h"

#include "battle/Character.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/SaveManager.h"
#include "data/SlimeAdventureData.h"
#include "explore/ExploreData.h"
#include "slime/SlimeAchievementSystem.h"
#include "slime/SlimeRules.h"

namespace sixfold {
namespace {

constexpr const char* kRedDotKey = "SlimeShowdownUnlocked";
constexpr int kBossHp = 300000;

SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }
std::optional<int> Today() { return NetworkTimeService::TryGetSessionDayStamp(); }

// Without a day stamp the best counts as 0, which the callers treat like a day without damage.
int BestDamageToday() {
  const std::optional<int> today = Today();
  return today ? Data().GetDailyShowdownBestDamage(*today) : 0;
}

}  // namespace

bool SlimeShowdownSystem::IsUnlocked() { return SlimeAchievementSystem::IsAllTrialsClearedAt(0); }
bool SlimeShowdownSystem::HasUnlockRedDot() { return IsUnlocked() && SlimeRules::IsUnseen(kRedDotKey); }
void SlimeShowdownSystem::MarkUnlockSeen() { SlimeRules::MarkSeen(kRedDotKey); }

int SlimeShowdownSystem::GetGradeIndex(int damage) {
  int index = 0;
  // The last tier that fits wins, so the table must stay sorted by rising minDamage. Damage of
  // 1300 passes S (1200) but not SS (1500) and gives index 4; a negative value fits no tier and
  // stays at index 0.
  for (int i = 0; i < int(std::size(kGradeTiers)); ++i)
    if (kGradeTiers[i].minDamage <= damage) index = i;
  return index;
}

// --- The battle

std::string SlimeShowdownSystem::TryStartChallenge() {
  if (!IsUnlocked()) return "通关全部6项考验（任意难度）后解锁决战";
  if (std::string refusal = SlimeRules::GetSessionRefusal(); !refusal.empty()) return refusal;
  if (std::string refusal = SlimeRules::GetFormationRefusal(); !refusal.empty()) return refusal;

  // A leftover trial mark would let SlimeTrialBattle claim the same single-boss session, so it
  // goes before the battle is entered.
  Data().ClearPendingTrial();
  Data().SetPendingShowdown(true);
  SlimeRules::EnterBossBattle(kBossId, kBossLevel);
  return {};
}

bool SlimeShowdownSystem::HasPendingChallenge() { return Data().PendingShowdown(); }

void SlimeShowdownSystem::PromoteBoss(Character* boss) {
  if (boss && boss->Data()) boss->Data()->PromoteToSlimeShowdownBoss(kBossHp, 1, false);
}

void SlimeShowdownSystem::GrowBossPerRound(Character* boss) {
  if (boss && boss->Data()) boss->Data()->GrowSlimeShowdownBossStatPerRound();
}

Task<> SlimeShowdownSystem::SettleChallenge(int damage) {
  DataManager::GetExploreData().EndSlimeAdventureSession();
  Data().SetPendingShowdown(false);
  const int gradeIndex = GetGradeIndex(damage);
  const GradeTier& tier = kGradeTiers[gradeIndex];
  Data().AddPoints(tier.smallPoints);
  Data().RecordShowdownGradeEver(gradeIndex);
  // Points and grade are recorded in any case, but a score needs a day to be filed under. A battle
  // settled without network time adds nothing to the daily reward.
  if (const std::optional<int> today = Today()) Data().SubmitShowdownDamage(*today, damage);
  MarkReopenPanel();
  return SlimeRules::LeaveBossBattle(tier.smallPoints,
                                     Format("本场对魔族司仪造成伤害×{0}，评级：{1}！", damage, tier.grade));
}

// --- The daily reward

bool SlimeShowdownSystem::CanClaimDailyReward() { return BestDamageToday() > 0 && !IsDailyRewardClaimedToday(); }

bool SlimeShowdownSystem::IsDailyRewardClaimedToday() {
  const std::optional<int> today = Today();
  return today && Data().IsDailyShowdownRewardClaimed(*today);
}

std::string SlimeShowdownSystem::GetDailyBestGradeName() {
  const int best = BestDamageToday();
  return best > 0 ? GetGradeName(best) : "";
}

int SlimeShowdownSystem::GetDailyClaimablePoints() {
  return CanClaimDailyReward() ? kGradeTiers[GetGradeIndex(BestDamageToday())].bigPoints : 0;
}

int SlimeShowdownSystem::ClaimDailyReward(std::string& message) {
  const auto refuse = [&](const char* why) {
    message = why;
    return 0;
  };
  // The day is read once, so that the best score, the claimed check and the claimed mark belong to
  // the same day even if it changes meanwhile.
  const std::optional<int> today = Today();
  if (!today) return refuse("需要联网校时才能进入活动，请检查网络");
  const int best = Data().GetDailyShowdownBestDamage(*today);
  if (best < 1) return refuse("今日还未挑战过决战");
  if (Data().IsDailyShowdownRewardClaimed(*today)) return refuse("今日的决战大额奖励已领取过了");

  const GradeTier& tier = kGradeTiers[GetGradeIndex(best)];
  Data().AddPoints(tier.bigPoints);
  Data().MarkShowdownRewardClaimed(*today);
  SaveManager::MarkDirty();
  message = Format("领取成功！按今日评级{0}发放奖励", tier.grade);
  return tier.bigPoints;
}

}  // namespace sixfold
