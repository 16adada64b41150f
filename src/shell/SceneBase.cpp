#include "shell/SceneBase.h"

#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "shell/GameManager.h"
#include "shell/ui/UIBase.h"
#include "town/GuideManager.h"

namespace sixfold {

void SceneBase::Describe(Fields& fields) { fields("bgm", bgm); }

void SceneBase::Awake() { GameManager::SetCurScene(this); }
void SceneBase::Start() { InitScene(); }

Task<> SceneBase::CreateSceneUI() { co_return; }

const AudioClip* SceneBase::ResolveBgm() { return bgm.Get(); }

void SceneBase::CloseSceneUI() {
  if (UIBase* panel = sceneUI.Get()) panel->Close();
  sceneUI = {};
}

Task<> SceneBase::InitScene() {
  try {
    co_await CreateSceneUI();
    if (Destroyed()) {  // the scene went while its panel was still opening
      if (!GameManager::IsQuitting()) CloseSceneUI();
      co_return;
    }
    AudioManager::PlaySceneMusic(ResolveBgm());
    OnInitOver();
    if (!deferEnterSceneGuide) FireEnterSceneGuide();
  } catch (...) {
    initFailed = true;  // whoever waits behind a black screen lets it go
    LogGuarded(this, "scene start", std::current_exception());
  }
}

// A story that can't open calls this before InitScene does.
void SceneBase::FireEnterSceneGuide() {
  deferEnterSceneGuide = false;
  if (!std::exchange(announced, true)) AnnounceToGuides();
}

void SceneBase::AnnounceToGuides() { GuideManager::TryTrigger(GuideEventType::EnterScene, World::Get().ActiveScene()); }

void SceneBase::OnDestroy() {
  if (GameManager::IsQuitting()) return;
  BeforeDestroy();
  CloseSceneUI();
}

}  // namespace sixfold
