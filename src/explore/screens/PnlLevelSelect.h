// Level selection: a wheel of day or night levels with their stars and rewards. The player then explores, sweeps or
// starts an idle run.
#pragma once
#include <string>
#include <vector>

#include "data/LootEntry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelLevel;
class SnapWheel;
struct ExploreMapData;
struct LevelConfig;
struct RegionConfig;

class PnlLevelSelect : public UIBase {
 public:
  Task<> Open();

  static std::vector<std::string> BuildLevelIds(bool night);                // those that the player may enter
  static std::vector<LootEntry> BuildDropKinds(const ExploreMapData& map);  // what its enemies and chests may give

  void OnBtnGoClick();
  void OnBtnCloseClick();
  void OnBtnNightToggleClick();
  void OnBtnSweepToggleClick() { ChooseWay(Way::Sweep); }
  void OnBtnIdleToggleClick() { ChooseWay(Way::Idle); }
  void OnBtnTicketClick();
  void OnBtnWarehouseClick();
  void OnBtnFormationClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void Update() override;

 private:
  enum class Way { Walk, Sweep, Idle };
  void SetReady(bool isReady);

  // --- The wheel
  void BuildWheel(const std::string& wantedId);  // selects that level, or else the last one
  void SetUpCell(CelLevel& cell, const std::string& levelId, int index);
  void UpdateCellVisuals();
  void OnCellClicked(int index);
  void MarkSeen(const std::string& levelId);
  void ShowNight();

  // --- The selected level
  std::string SelectedLevelId() const;  // empty: none
  void ShowSelected();
  void ShowRegion(const RegionConfig* region);
  void ShowBackground(const RegionConfig* region);
  void ShowRewards(const LevelConfig* level, bool cleared);
  void ShowStars();
  void OnStarClicked(int index);

  // --- Starting the level
  void ShowWays();
  void ChooseWay(Way wanted);
  void Leave();
  Task<> Sweep(std::string levelId);
  void ShowTickets();
  Task<> OpenTicketShop();
  Task<> OpenFormation();

  Ref<Image> imgRegionBg, imgRegionBgNext;  // two layers that take turns, for cross-fading
  Ref<CanvasGroup> contentGroup;            // all but the background; hidden until that has appeared
  Ref<SnapWheel> wheel;
  Ref<Text> txtRegionName, txtRegionIntro;
  Ref<Node> clearInfoRoot;
  std::vector<Ref<Image>> infoStars;
  Ref<Node> rewardRoot, rewardContainer, dropRoot, dropContainer;
  Ref<Text> txtSweepTicket, txtIdleTicket, txtGo;
  Ref<Node> sweepToggleRoot, imgSweepCheck, idleToggleRoot, imgIdleCheck;
  Ref<Image> imgNightToggle;
  Ref<Node> nightRuleRoot;
  SpriteRef starOn = "Assets/Sprites/UI/Star_Full.png", starOff = "Assets/Sprites/UI/Star_Empty.png";
  SpriteRef nightToggleDay = "Assets/Sprites/UI/Icon_Day.png", nightToggleNight = "Assets/Sprites/UI/Icon_Night.png";
  float cellWidth = 220, cellHeight = 150;
  float fadeDuration = 0.5f;
  float leaveCloseDelay = 0.6f;

  std::vector<std::string> levelIds;
  std::vector<Ref<CelLevel>> cells;  // one for each id
  std::string newLevelId;            // the newest level, which may carry a red dot
  std::string backgroundKey;
  bool nightMode = false;
  bool ready = false;  // the wheel takes input and shows what can be done
  bool isLeaving = false;
  Way way = Way::Walk;
};

}  // namespace sixfold
