#include "shell/screens/TitleScene.h"

#include "data/CloudSaveService.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "explore/ExploreData.h"
#include "explore/IdleSystem.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlTitle.h"
#include "town/PrologueFlags.h"
#include "town/screens/PnlPrologue.h"

namespace sixfold {
namespace {

bool IsCodeLocked() { return CloudSaveService::IsBound() && !CloudSaveService::IsEnabled(); }

// Without its recovery code the cloud backup stops, and only its panel would say so. The keyring may take a second to
// answer, so it is asked behind the loading screen. The toast waits until nothing covers it.
Task<> TellOfLockedCode() {
  if (!IsCodeLocked()) co_return;
  co_await Until([] { return !UIManager::IsLoading() && !UIManager::IsOpeningUI(); });
  if (IsCodeLocked()) co_await UIManager::TellMeNext("云存档已停止备份\n请解锁系统密钥环并重启游戏，或停用云存档");
}

}  // namespace

const AudioClip* TitleScene::ResolveBgm() {
  if (PrologueFlags::ShouldPlay() || PrologueFlags::ShouldResumeTrial()) return nullptr;
  return AudioManager::GetBgm(BgmType::Title);
}

Task<> TitleScene::CreateSceneUI() {
  SaveManager::Load();
  if (PrologueFlags::ShouldPlay()) {
    const Ref<PnlPrologue> prologue = co_await UIManager::OpenPanel<PnlPrologue>();
    sceneUI = prologue;
    prologue->Open();
  } else if (PrologueFlags::ShouldResumeTrial()) {
    OnPrologueFinished();
  } else {
    sceneUI = co_await UIManager::OpenPanel<PnlTitle>();
    TellOfLockedCode();
  }
}

void TitleScene::OnPrologueFinished() {
  IdleSystem::GrantDailyLoginReward();
  const CrystalChoice choice = PrologueFlags::Choice();
  DataManager::GetExploreData().StartPrologue(PrologueFlags::LevelIdOf(choice), PrologueFlags::TeamOf(choice));
  GameManager::SwitchScene("Explore");
}

}  // namespace sixfold
