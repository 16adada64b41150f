/*
 * Holds the state that the pages and the summon flow of one chaos screen share. The page side
 * works on pools and pageIndex, and keeps a directed choice for each pool. The flow side lights
 * and reveals starCells from the inherited results, and counts the revealed ones to know when the
 * player may go back. SwitchPage serves both page buttons, with a step of -1 or 1.
 */
#pragma once
#include <map>

#include "engine/tween/Tween.h"
#include "summon_shop/screens/SummonPanel.h"

namespace sixfold {

class CelSummonStar;

// The temple's summon: a page for each chaos pool, and ten pulls that light a constellation. The pages are in
// PnlSummonChaos.cpp, the summon and its reveals in PnlSummonChaos_flow.cpp.
class PnlSummonChaos : public SummonPanel {
 public:
  PnlSummonChaos() : SummonPanel("Astral", 2100, "Assets/Videos/UI/Summon_Chaos.mp4") {}
  void Open();
  void OnBtnSummonClick();
  void OnBtnDirectedClick();
  void OnBtnDirectedSlotClick();
  void OnBtnPagePrevClick() { SwitchPage(-1); }
  void OnBtnPageNextClick() { SwitchPage(1); }
  void OnBtnRevealAllClick();
  void OnBtnBackClick();
  void Describe(Fields& fields) override;

 private:
  // --- Pages
  void CreateStars();
  void SwitchPage(int step);
  void RefreshPools();
  void ApplyPage();
  void RefreshIdleUI();
  void RefreshPity();
  void RefreshIdleStage();
  void RefreshCast();
  void StartBgVideo(const std::string& address);
  void SetIdleElementsVisible(bool visible) override;
  const CharacterConfig* UpCharacter() const;

  // --- The directed character
  const CharacterConfig* DirectedSelection() const override;
  void OnDirectedPicked(const CharacterConfig* character);
  void RefreshDirectedUI();

  // --- Videos, stars and reveals
  Routine UpIntroRoutine();
  Routine SummonFlow() override;
  Routine HideSummonVideo();
  Routine LightStars();
  Routine LightPause(float seconds);
  void OnStarClicked(size_t index);
  Routine RevealOne(size_t index);
  Routine RevealAll();
  Routine WatchRevealAllSkip();
  Routine RevealCoreRoutine(size_t index, bool withCutin);
  // The smaller count bounds each walk over both lists: ten results on eight stars give 8, so
  // neither index runs past its end.
  size_t StarsWithResult() const { return std::min(results.size(), starCells.size()); }
  void CheckCompletion();

  Ref<VideoSurface> rawBgVideo;
  Ref<Image> imgUpPortrait, imgConstellation;
  Ref<Node> castGroup, starContainer, summonGroup;
  Ref<Text> txtCost, txtCostOriginal, txtPoolTitle, txtPity, txtDirectedHint, txtDirectedName;
  Ref<Node> btnDirected, btnPagePrev, btnPageNext, btnRevealAll, btnBack, btnDetail, btnClose;
  Ref<Image> imgDirectedBox, imgDirectedCheck, btnDirectedSlot, imgDirectedHead;

  std::string bgVideoPath = kChaosBackdropVideo, constellationSpritePath;
  // These are seconds, as LightPause takes them.
  float starLightInterval = 0.5f, chaosPreDelay = 0.8f, chaosPostInterval = 1.1f;
  int pityWarnThreshold = 5;
  Color pityWarnColor{0.72f, 0.45f, 1, 1};

  std::vector<const SummonPoolConfig*> pools;
  // Equals pools.size() after RefreshPools when the shown pool is no longer in the list, so it is
  // not always a valid index.
  int pageIndex = 0;
  std::string shownBgVideo;
  // Kept so that a start still preparing can be ended when another video is wanted.
  RoutineRun bgVideoStart;
  Color pityNormalColor = kWhite, directedBoxOffColor = kWhite, directedSlotOffColor = kWhite;
  Tween pityTween;
  bool directedChecked = false;
  std::map<std::string, const CharacterConfig*> directedSelections;  // by pool id
  std::vector<Ref<CelSummonStar>> starCells;
  // Set to 0 by SummonFlow and raised once per star by RevealCoreRoutine.
  size_t revealedCount = 0;
  bool lightSkip = false, revealBusy = false, revealAllSkip = false;
};

}  // namespace sixfold
