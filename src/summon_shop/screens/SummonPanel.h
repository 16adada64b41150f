#pragma once
#include <optional>
#include <string>
#include <vector>

#include "shell/MusicPause.h"
#include "summon_shop/SummonSystem.h"
#include "summon_shop/screens/StagePanel.h"

namespace sixfold {

class Text;
class VideoSurface;

// What the tavern's and the temple's summon panels share: paying, the full-screen video, the odds and closing.
class SummonPanel : public StagePanel {
 public:
  void OnBtnDetailClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  SummonPanel(std::string poolId, float stageArtWidth, std::string summonVideoPath);
  virtual const CharacterConfig* DirectedSelection() const { return nullptr; }
  virtual void SetIdleElementsVisible(bool visible) = 0;
  virtual Routine SummonFlow() = 0;  // shows `results`

  void BeforeDestroy() override { musicPause.reset(); }
  void ShowBalance() const;
  void ShowPrice(const Ref<Text>& label, int price) const;
  Task<> ConfirmAndSummon(int count, int price, std::string question);
  void Present(SummonBatch batch);  // starts the flow, or shows why the summon failed
  void EndFlow();
  // A screen press skips it. The last picture stays until the caller hides it.
  Routine PlayFullscreenVideo(std::string address, std::string timeoutWarning);

  std::string poolId, summonVideoPath;
  float videoPrepareTimeout = 5;
  Ref<VideoSurface> rawSummonVideo;
  Ref<Node> crystalGroup;  // what the player owns of the pool's currency
  Ref<Text> txtCrystal;
  const SummonPoolConfig* pool = nullptr;
  std::vector<SummonResult> results;
  Color costNormalColor = kWhite;
  bool flowBusy = false;                 // from the start of a summon until the player goes back
  std::optional<MusicPause> musicPause;  // for as long
};

}  // namespace sixfold
