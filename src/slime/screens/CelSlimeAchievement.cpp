/*
 * Shows one achievement as a cell and lets the player claim its rewards. SetData stores the id and
 * the owner's callback, and Refresh draws everything from SlimeAchievementSystem, so the cell
 * keeps no claim state of its own that could go stale. A click claims, redraws, tells the owner
 * and then shows what was gained.
 */
#include "slime/screens/CelSlimeAchievement.h"

#include "shell/screens/PnlItemGain.h"
#include "shell/ui/LootDisplayUtil.h"
#include "shell/ui/OptionalParts.h"
#include "slime/SlimeAchievementSystem.h"

namespace sixfold {
namespace {

using Achievements = SlimeAchievementSystem;

// A reward with a count of 0 hides its whole slot, so an achievement without crystals shows one
// slot.
void ShowReward(Node& slot, const LootEntry& entry, const char* name) {
  slot.SetActive(entry.Count > 0);
  const auto label = [&](const char* path, std::string content) {
    Text& text = *slot.Find(path)->Get<Text>();
    text.SetText(std::move(content));
    text.SetColor(LootDisplayUtil::GetAccent(entry));
  };
  label("TxtCount", Format("×{0}", entry.Count));
  label("TxtName", name);
  ShowPicture(slot.Find("ImgBg/ImgIcon")->Get<Image>(), LootDisplayUtil::LoadIcon(entry).Result());
}

}  // namespace

void CelSlimeAchievement::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtName", txtName, "TxtName")("txtInfo", txtInfo)("rewardSlot1", rewardSlot1)("rewardSlot2", rewardSlot2);
  fields("btnClaim", btnClaim)("txtClaim", txtClaim, "BtnClaim/TxtLabel");
}

void CelSlimeAchievement::BindComponents() {
  Bind(btnClaim.Get(), [this] { OnClaimClicked(); });
}

void CelSlimeAchievement::SetData(SlimeAchievementId id, std::function<void()> claimed) {
  // Refresh writes to the texts and the button, so they have to be bound first.
  EnsureBound();
  achievementId = id;
  onClaimed = std::move(claimed);
  Refresh();
}

void CelSlimeAchievement::Refresh() {
  const Achievements::AchievementInfo info = Achievements::GetInfo(achievementId);
  txtName->SetText(info.Name);
  txtInfo->SetText(info.Desc);
  ShowReward(*rewardSlot1, LootEntry::SlimePoints(info.Points), "活动积分");
  ShowReward(*rewardSlot2, LootEntry::ChaosCrystal(info.ChaosCrystal), "混沌水晶");
  // Claimed is tested before achieved, since an achievement that is both would otherwise still
  // offer the claim.
  if (Achievements::IsClaimed(achievementId))
    txtClaim->SetText("已领取");
  else
    txtClaim->SetText(Achievements::IsAchieved(achievementId) ? "领取" : "未达成");
  btnClaim->SetInteractable(Achievements::CanClaim(achievementId));
}

Task<> CelSlimeAchievement::OnClaimClicked() {
  bool allRewardGranted = false;
  if (!Achievements::TryClaim(achievementId, allRewardGranted)) co_return Refresh();  // the activity has just ended
  const Achievements::AchievementInfo info = Achievements::GetInfo(achievementId);
  std::vector<LootEntry> gains = {LootEntry::SlimePoints(info.Points)};
  if (info.ChaosCrystal > 0) gains.push_back(LootEntry::ChaosCrystal(info.ChaosCrystal));
  // TryClaim sets the flag when this claim also brought the reward for all achievements, which is
  // then shown with the others.
  if (allRewardGranted) gains.push_back(Achievements::AllRewardEntry());
  // The cell and its owner are brought up to date before the wait, so they don't depend on the
  // player closing the gains panel.
  Refresh();
  if (onClaimed) onClaimed();
  co_await PnlItemGain::ShowAndWait(std::move(gains));
}

}  // namespace sixfold
