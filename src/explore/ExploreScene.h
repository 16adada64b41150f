// The exploration: prepares the run, opens its panel, chooses music and backdrop of the level's region.
#pragma once
#include <string_view>

#include "shell/SceneBase.h"

namespace sixfold {

struct RegionConfig;

class ExploreScene : public SceneBase {
 public:
  static const RegionConfig* GetCurrentRegion();  // of the run's level; none without one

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
};

}  // namespace sixfold
