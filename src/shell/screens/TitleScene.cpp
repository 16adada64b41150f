#include "shell/screens/TitleScene.h"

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
  }
}

void TitleScene::OnPrologueFinished() {
  IdleSystem::GrantDailyLoginReward();
  const CrystalChoice choice = PrologueFlags::Choice();
  DataManager::GetExploreData().StartPrologue(PrologueFlags::LevelIdOf(choice), PrologueFlags::TeamOf(choice));
  GameManager::SwitchScene("Explore");
}

}  // namespace sixfold
