// The base of scene roots. It opens the scene's main panel, starts its music, runs its entry logic and notifies the
// guide.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/World.h"

namespace sixfold {

class UIBase;

class SceneBase : public Component {
 public:
  bool IsInitOver() const { return isInitOver; }
  bool InitFailed() const { return initFailed; }
  // For a root that deferred the guide's scene event until its story or intro has played. It fires once a visit.
  void FireEnterSceneGuide();
  bool IsPlayingStory() const { return deferEnterSceneGuide; }
  virtual const AudioClip* ResolveBgm();  // the scene's music
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void Start() final;
  void OnDestroy() final;

  virtual void OnInitOver() { isInitOver = true; }  // synchronous entry logic; overrides must call this
  virtual Task<> CreateSceneUI();                   // makes the main panel and keeps it in sceneUI
  virtual void CloseSceneUI();
  virtual void BeforeDestroy() {}
  virtual void AnnounceToGuides();

  AudioClipRef bgm;
  bool isInitOver = false;
  Ref<UIBase> sceneUI;
  bool deferEnterSceneGuide = false;

 private:
  Task<> InitScene();
  bool initFailed = false, announced = false;
};

}  // namespace sixfold
