/*
 * Holds what the boss panels share: the locked tip, the portrait, the reward list and the way into
 * a battle. A derived panel calls Enter, which runs its Refresh; that in turn calls ShowUnlocked,
 * FillPortrait and FillReward. After an attempt to start a battle, OnChallengeTried either closes
 * the screens or shows the refusal and refreshes.
 */
#include "slime/screens/SlimeBossPanel.h"

#include "battle_ui/PnlFormation.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

void SlimeBossPanel::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("txtLockedTip", txtLockedTip, "TxtLockedTip");
  fields("contentContainer", contentContainer, "ContentContainer");
  fields("imgPortrait", imgPortrait, "ContentContainer/ImgPortrait");
  fields("txtEnemyName", txtEnemyName, "ContentContainer/TxtEnemyName");
  fields("txtStage", txtStage, "ContentContainer/TxtStage")("txtRule", txtRule, "ContentContainer/TxtRule");
  fields("rewardGroup", rewardGroup, "ContentContainer/RewardGroup");
  fields("rewardContainer", rewardContainer, "ContentContainer/RewardGroup/RewardContainer");
  fields("btnChallenge", btnChallenge, "ContentContainer/BtnChallenge");
  fields("txtChallenge", txtChallenge, "ContentContainer/BtnChallenge/TxtLabel");
  fields("entranceDuration", entranceDuration)("portraitScale", portraitScale);
  fields.On<&SlimeBossPanel::OnBtnFormationClick>();
  fields.On<&SlimeBossPanel::OnBtnCloseClick>();
}

void SlimeBossPanel::Enter() {
  // Filled before the fade, so that old content is not what fades in. While the UI manager is
  // loading there is no fade at all.
  Refresh();
  if (!UIManager::IsLoading()) effects::FadeIn(canvasGroup, entranceDuration);
}

bool SlimeBossPanel::ShowUnlocked(bool unlocked, std::string lockedTip) {
  txtLockedTip->SetActive(!unlocked);
  txtLockedTip->SetText(std::move(lockedTip));
  contentContainer->SetActive(unlocked);
  return unlocked;
}

void SlimeBossPanel::FillPortrait(const std::string& bossId) {
  const CharacterConfig* boss = ConfigManager::FindCharacterConfig(bossId);
  txtEnemyName->SetText(boss ? boss->characterName : "");
  // Without a picture there is nothing to size or animate.
  if (!ShowPicture(imgPortrait, boss ? boss->spritePath : "")) return;
  imgPortrait->SetNativeSize();
  // Starts at 94 % of the final scale, 0.705 for 0.75. OutBack then overshoots the target a little
  // and settles on it.
  effects::ResetScale(imgPortrait->GetNode(), portraitScale * 0.94f);
  Tweens::ScaleTo(&imgPortrait->GetNode(), portraitScale, entranceDuration).SetEase(Ease::OutBack);
}

void SlimeBossPanel::FillReward(int points) {
  rewardGroup->SetActive(points > 0);
  std::vector<LootEntry> rewards;
  if (points > 0) rewards.push_back(LootEntry::SlimePoints(points));
  // Also runs for 0 points, then with no entries.
  RebuildList<CelLoot>(rewardContainer, std::move(rewards),
                       [](CelLoot& cell, const LootEntry& entry) { cell.SetData(entry, UIManager::ShowLootTip); });
}

void SlimeBossPanel::OnChallengeTried(const std::string& refusal) {
  if (refusal.empty()) return CloseScreensForBattle();
  UIManager::TellMe(refusal);
  Refresh();
}

// The battle's scene is loading already, and its music follows.
void SlimeBossPanel::CloseScreensForBattle() {
  UIBase* hub = GetParentUI<UIBase>();
  // The count matches the screens closed below: two with a hub, one without. It has to be set
  // before the first of them closes.
  AudioManager::SuppressNextPop(hub ? 2 : 1);
  if (hub) hub->Close();
  Close();
}

void SlimeBossPanel::OnBtnFormationClick() {
  PlayClickSound();
  EditFormation();
}

Task<> SlimeBossPanel::EditFormation() {
  const Ref<PnlFormation> editor = co_await UIManager::OpenPanel<PnlFormation>();
  // The panel can be destroyed while the coroutine waits for the editor, so it checks itself
  // before going on.
  if (!Destroyed()) editor->OpenForSlimeAdventure(false);
}

void SlimeBossPanel::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
