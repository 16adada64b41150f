/*
 * Shows the day's best showdown grade, starts challenges and pays out the daily points. Open hands
 * Refresh to RefreshEachDay, and Refresh rewrites the texts, the claim button and the reward from
 * SlimeShowdownSystem. A claim goes from OnBtnClaimClick through a confirmation to
 * DoClaimDailyReward, which refreshes again.
 */
#include "slime/screens/PnlSlimeShowdown.h"

#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"
#include "slime/SlimeShowdownSystem.h"

namespace sixfold {
namespace {

using Showdown = SlimeShowdownSystem;
// Display text only: this code does not read the numbers in it, so they must be kept in step with
// the rules by hand.
constexpr const char* kRules =
    "10回合内对魔族司仪造成最高伤害\n"
    "司仪每回合全属性提升10%\n"
    "评级越高奖励越丰厚\n"
    "每日可无限次挑战，每次都能获得少量积分\n"
    "每日还有1次机会按当日最高评级领取大量积分";

}  // namespace

void PnlSlimeShowdown::Describe(Fields& fields) {
  SlimeBossPanel::Describe(fields);
  fields("btnClaim", btnClaim)("txtClaim", txtClaim, "ContentContainer/BtnClaim/TxtLabel");
  fields.On<&PnlSlimeShowdown::OnBtnChallengeClick>();
  fields.On<&PnlSlimeShowdown::OnBtnClaimClick>();
}

void PnlSlimeShowdown::Open() {
  Enter();
  Run(RefreshEachDay([this] { Refresh(); }));
}

void PnlSlimeShowdown::Refresh() {
  // While locked, the texts, portrait and reward below are not filled in.
  if (!ShowUnlocked(Showdown::IsUnlocked(), "通关全部6项考验（任意难度）后解锁决战")) return;
  const std::string grade = Showdown::GetDailyBestGradeName();
  txtStage->SetText(grade.empty() ? "今日尚无挑战纪录" : Format("今日最高评级：{0}", grade));
  txtRule->SetText(kRules);
  txtChallenge->SetText("挑战");
  txtClaim->SetText(Showdown::IsDailyRewardClaimedToday() ? "今日已领取" : "领取今日奖励");
  btnClaim->SetInteractable(Showdown::CanClaimDailyReward());
  FillPortrait(Showdown::kBossId);
  FillReward(Showdown::GetDailyClaimablePoints());
}

void PnlSlimeShowdown::OnBtnChallengeClick() {
  PlayClickSound();
  OnChallengeTried(Showdown::TryStartChallenge());
}

void PnlSlimeShowdown::OnBtnClaimClick() {
  PlayClickSound();
  // These values serve the check and the question; the amount shown as gained is what
  // ClaimDailyReward returns after the confirmation.
  const int points = Showdown::GetDailyClaimablePoints();
  const std::string grade = Showdown::GetDailyBestGradeName();
  if (points <= 0 || grade.empty()) return;
  RecCommon::Confirm({Format("按今日最高评级 {0} 领取今日奖励，获得活动积分 ×{1}，确定吗？", grade, points), this},
                     [this] { DoClaimDailyReward(); });
}

Task<> PnlSlimeShowdown::DoClaimDailyReward() {
  std::string message;
  if (const int points = Showdown::ClaimDailyReward(message); points > 0)
    co_await PnlItemGain::ShowAndWait({LootEntry::SlimePoints(points)});
  // The panel may be destroyed while the popup is up, so this test comes before Refresh touches
  // its controls.
  if (Destroyed()) co_return;
  UIManager::TellMe(message);
  Refresh();
}

}  // namespace sixfold
