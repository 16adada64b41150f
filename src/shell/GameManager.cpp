#include "shell/GameManager.h"

#include "data/NetworkTimeService.h"
#include "data/SaveManager.h"
#include "engine/draw/PixelMemory.h"
#include "shell/ResourceManager.h"
#include "shell/StoreSdkBootstrap.h"
#include "shell/UIManager.h"
#include "shell/ui/LoadingUI.h"

namespace sixfold {

constexpr float kSecondsBetweenRequests = 60;  // for the network's time, while there is no answer

bool GameManager::IsQuitting() { return IsGameQuitting(); }
void GameManager::SetQuitting(bool quitting) { SetGameQuitting(quitting); }

void GameManager::Describe(Fields& fields) { fields("slowMotionScale", slowMotionScale); }

void GameManager::OnAwake() { sceneLoadedListener = 0; }

void GameManager::Start() {
  StoreSdkBootstrap::InitAndCheckUpdate();
  Run(FetchNetworkTime());
  SwitchScene("Title", SceneMode::Single, [] {});
}

// Also a fight or a run that goes on from the save counts by the day. The device may be offline for hours.
Routine GameManager::FetchNetworkTime() {
  while (!co_await NetworkTimeService::GetSessionUnixTimeAsync()) co_await RealSeconds(kSecondsBetweenRequests);
}

void GameManager::OnQuit() { SetGameQuitting(true); }

void GameManager::BeforeDestroy() {
  curScene = {};
  sceneLoadedCallback = nullptr;
  World::Get().sceneLoaded.Remove(sceneLoadedListener);
}

SceneBase* GameManager::CurScene() {
  GameManager* manager = Existing();
  return manager ? manager->curScene.Get() : nullptr;
}

void GameManager::SetCurScene(SceneBase* scene) {
  if (GameManager* manager = Instance()) manager->curScene = scene;
}

void GameManager::SwitchScene(std::string sceneName, SceneMode mode, std::function<void()> loaded, bool showLoading) {
  GameManager* manager = Instance();
  if (!manager) return;
  const int generation = ++switchGeneration;
  SaveManager::RedirectResumeScene(sceneName);
  UIManager::HoldPicture();
  if (showLoading) UIManager::ShowLoading();
  const std::shared_ptr<SceneLoad> load = World::Get().LoadScene(sceneName, mode);
  if (loaded) {
    manager->sceneLoadedCallback = std::move(loaded);
    if (!manager->sceneLoadedListener)
      manager->sceneLoadedListener = World::Get().sceneLoaded.Add([](const std::string&) {
        if (GameManager* at = Instance()) at->OnSceneLoaded();
      });
  }
  manager->Run(manager->WaitForScene(load, generation, showLoading));
}

void GameManager::OnSceneLoaded() {
  World::Get().sceneLoaded.Remove(std::exchange(sceneLoadedListener, 0));
  if (const auto callback = std::exchange(sceneLoadedCallback, nullptr)) callback();
}

// A newer switch lets an older load activate at once and leaves the loading screen to itself.
Routine GameManager::WaitForScene(std::shared_ptr<SceneLoad> load, int generation, bool behindLoading) {
  if (behindLoading) {
    constexpr int kFramesBeforePreloading = 2;  // the loading screen's own pictures come first
    int frames = 0;
    while (generation == switchGeneration) {
      const LoadingUI* loading = UIManager::GetLoadingUI();
      if ((!loading || loading->HasCompletedOneLoop()) && load->Progress() >= 0.9f) break;
      co_await NextFrame();
      if (++frames <= kFramesBeforePreloading) continue;
      StartPixelPool();
      ResourceManager::PreloadSomeTemplates();
    }
  } else {
    while (load->Progress() < 0.9f) co_await NextFrame();
  }
  load->AllowActivation();
  while (!load->Done()) co_await NextFrame();
  if (generation != switchGeneration) co_return;
  UIManager::ReleasePicture();
  // Also a switch without the loading screen takes down the one that an overtaken switch left up.
  LoadingUI* loading = UIManager::GetLoadingUI();
  if (loading && loading->ActiveInTree()) loading->StartFadeOut();
}

void GameManager::StartSlowMotion() {
  if (const GameManager* manager = Instance()) Time::SetScale(manager->slowMotionScale);
}
void GameManager::EndSlowMotion() { Time::SetScale(1); }

}  // namespace sixfold
