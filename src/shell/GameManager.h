// Start-up, the switch among the scenes "Title", "Town", "Explore" and "Battle", and the quitting flag.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/ManagerSingleton.h"
#include "shell/SceneBase.h"

namespace sixfold {

class GameManager : public ManagerSingleton<GameManager> {
 public:
  static bool IsQuitting();
  static void SetQuitting(bool quitting);  // set when the program ends; tests reset it

  // Switches scenes, by default behind the loading screen. The newest switch wins. `loaded` runs once, when a scene has
  // loaded.
  static void SwitchScene(std::string sceneName, SceneMode mode = SceneMode::Single,
                          std::function<void()> loaded = nullptr, bool showLoading = true);
  static int SwitchCount() { return switchGeneration; }  // switches asked for so far
  static void SetCurScene(SceneBase* scene);
  template <class T = SceneBase>
  static T* GetCurScene() {
    return dynamic_cast<T*>(CurScene());
  }

  static void StartSlowMotion();
  static void EndSlowMotion();

  void Describe(Fields& fields) override;

 protected:
  void OnAwake() override;
  void Start() override;
  void OnQuit() override;
  void BeforeDestroy() override;

 private:
  static SceneBase* CurScene();
  Routine FetchNetworkTime();
  void OnSceneLoaded();
  Routine WaitForScene(std::shared_ptr<SceneLoad> load, int generation, bool behindLoading);

  Ref<SceneBase> curScene;
  std::function<void()> sceneLoadedCallback;
  int sceneLoadedListener = 0;
  static inline int switchGeneration = 0;
  float slowMotionScale = 0.3f;
};

}  // namespace sixfold
