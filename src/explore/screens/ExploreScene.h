// The exploration: prepares the run, opens its panel, chooses music and backdrop of the level's region.
#pragma once
#include <string_view>

#include "shell/SceneBase.h"

namespace sixfold {

class SpriteRenderer;
struct RegionConfig;

class ExploreScene : public SceneBase {
 public:
  static const RegionConfig* GetCurrentRegion();  // of the run's level; may be null
  void Describe(Fields& fields) override;

 protected:
  Task<> CreateSceneUI() override;
  const AudioClip* ResolveBgm() override;
  void OnInitOver() override;

 private:
  static void EnsureNightTorchForGuide(std::string_view levelId);
  Task<> PlayPrologueIntro();
  Task<> PlayMonsterPrologueIntro();
  void ResumeIdleNextRound();
  static Task<> OpenIdleSettlePanel();

  Ref<SpriteRenderer> background;  // the panel's backdrop, visible after the panel has closed
};

}  // namespace sixfold
