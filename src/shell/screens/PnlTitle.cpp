/*
 * Handles the title's buttons: start the game, open the cloud-save panel, or copy a contact
 * number. Start and cloud save do nothing until the title scene has finished initialising, while
 * feedback works at once.
 */
#include "shell/screens/PnlTitle.h"

#include "data/CloudSaveService.h"
#include "data/SaveManager.h"
#include "engine/core/Text.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/Settings.h"
#include "explore/IdleSystem.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlCloudSave.h"
#include "shell/screens/RecCommon.h"
#include "shell/screens/TitleScene.h"

namespace sixfold {
namespace {

// Also false when the current scene is not a TitleScene, so a late click does not start the game
// twice over.
bool IsTitleReady() {
  const TitleScene* scene = GameManager::GetCurScene<TitleScene>();
  return scene && scene->IsInitOver();
}

void CopyContact(std::string_view setting, std::string_view message) {
  const std::string number = Settings::Text(setting);
  Clipboard::SetText(number);
  UIManager::TellMe(Format(message, number));
}

}  // namespace

void PnlTitle::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields.On<&PnlTitle::OnBtnStartClick>().On<&PnlTitle::OnBtnCloudSaveClick>().On<&PnlTitle::OnBtnFeedbackClick>();
}

// Loads once more: the cloud-save panel may have brought another save since the scene began.
void PnlTitle::OnBtnStartClick() {
  PlayClickSound();
  if (!IsTitleReady()) return;
  Close();
  const bool loaded = SaveManager::Load();
  // LoadedSceneId is asked only after a successful Load; without a save the game begins in Town.
  GameManager::SwitchScene(loaded ? SaveManager::LoadedSceneId() : "Town");
  if (loaded) CloudSaveService::AutoUploadAsync();
  IdleSystem::GrantDailyLoginReward();
}

Task<> PnlTitle::OnBtnCloudSaveClick() {
  PlayClickSound();
  if (!IsTitleReady()) co_return;
  co_await UIManager::OpenPanel<PnlCloudSave>();
}

void PnlTitle::OnBtnFeedbackClick() {
  PlayClickSound();
  // Both buttons are real choices here: the second copies the group number where other dialogs
  // would cancel.
  RecCommon::Confirm(
      {"游戏中遇到任何Bug或疑问\n欢迎联系客服反馈\n也可以加入官方交流群\n与其他玩家一起交流讨论～", this},
      [] { CopyContact("contact.feedback", "客服QQ号已复制：{0}"); },
      [] { CopyContact("contact.group", "群号已复制：{0}"); }, "反 馈", "进 群");
}

}  // namespace sixfold
