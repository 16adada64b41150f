// The exploration panel: the map ahead as cards, the minimap, the party and the steps. Source files:
//   PnlExplore.cpp        set-up, party cells, redrawing, steps
//   PnlExplore_tiles.cpp  the tiles of ordinary levels: battles, chests, springs
//   PnlExplore_slime.cpp  what a step meets in a slime run: chests, springs, altars, events
//   PnlExplore_modes.cpp  picking targets, swapping members, idle runs, quitting
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle_ui/SwapPick.h"
#include "explore/ExploreData.h"
#include "explore/ExploreStepResult.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelExplore;
class ExploreMapCardLayout;
class ExploreMinimap;
class Image;
class Text;
struct LootEntry;
struct Sprite;

class PnlExplore : public UIBase {
 public:
  enum class InteractMode { Normal, SelectTarget, Formation };

  // --- What it shows
  void ShowMembers(const ExploreData::Party& slots);  // rebuilds the party's cells
  void RefreshMembers();
  void RefreshMap();                         // redraws everything from the run, and requests a save
  void HideGuide();                          // until then; speakers would cover half of it
  void SetBackground(const Sprite* sprite);  // null keeps the current one

  // --- Steps: −1 left, 0 ahead, +1 right
  Task<> Step(int xOffset);
  bool IsStepping() const { return isStepping; }

  // --- For the bag
  using Picked = std::function<void(const std::shared_ptr<CharacterData>& member)>;
  void BeginSelectTarget(Picked onPicked, std::function<void()> onCancel);
  void EndSelectTarget() { SetInteractMode(InteractMode::Normal); }
  std::optional<Vec2> TryGetMemberCellPosition(std::string_view uid) const;  // in the world: where effects on it go
  void PlayItemEffect(std::string_view uid, const std::string& effectName);

  InteractMode Mode() const { return interactMode; }
  bool InFormation() const { return interactMode == InteractMode::Formation; }
  static bool IsFormationUnlocked();
  static bool IsQuitUnlocked();

  void OnBtnLeftClick() { OnStepClick(-1); }
  void OnBtnAheadClick() { OnStepClick(0); }
  void OnBtnRightClick() { OnStepClick(1); }
  void OnBtnBagClick();
  void OnBtnFormationClick();
  void OnBtnSelectCancelClick();
  void OnBtnIdleSwitchClick();
  void OnBtnQuitClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void Update() override;

 private:
  // Cells are the container's children; their index is the slot
  std::vector<CelExplore*> Cells() const;
  CelExplore* GetSlotCell(int index) const;
  CelExplore* FindCell(std::string_view uid) const;
  static void SetSlotCharacter(CelExplore& cell, const ExploreData::Member& member);

  void OnStepClick(int xOffset);
  void PlayObstacleBlocked();
  void RefreshTorch();
  void UpdateMoveButtons();

  Task<> ResolveStep(ExploreStepResult stepResult);
  Task<> EnterBattle(bool isBoss);
  Task<> HandleRewardStep(ExploreTileData tileData);
  Task<> HandleEffectStep(ExploreTileData tileData);
  Task<> PlayRewardOpen(std::vector<LootEntry> gains);
  Task<> PlayTileTrigger(ExploreTileData tileData, bool deniedShake);
  static Task<> ShowLootEntries(std::vector<LootEntry> entries);

  Task<> HandleSlimeChestStep(ExploreTileData tileData);
  Task<> HandleSlimeSpringStep(ExploreTileData tileData);
  Task<> HandleAltarStep();
  Task<> HandleSlimeEventStep();
  void ShowSlimeEventDamageFeedback(const OrderedMap<std::string, int>& hpBefore);  // by uid

  void SetInteractMode(InteractMode next);
  void ShowModeBanner(bool show, const char* hint = nullptr, const char* buttonText = nullptr);
  void SetExploreControlsVisible(bool visible);
  void SetFormationButtonVisible(bool show);
  void SyncFormationButtonLock();
  void OnMemberClicked(const std::string& uid);
  void OnSwapSlotClicked(int index);
  void SwapSlots(int first, int second);

  void RefreshIdleUI();
  void SetIdlePaused(bool paused);
  void DriveIdle();
  Task<> DriveStep(int xOffset);
  void LeaveIdleRoute();
  Task<> AskToQuit();
  Task<> QuitExplore();
  static Task<> OpenBag();
  static Task<> OpenIdleResultOnQuit();

  Ref<Image> imgBg;
  Ref<Node> cellContainer;
  Ref<ExploreMapCardLayout> mapCardLayout;
  Ref<ExploreMinimap> minimap;
  Ref<CanvasGroup> btnLeft, btnAhead, btnRight;
  Ref<Node> selectTargetHint, moveButtonsRoot, btnQuit, btnBag, selectTargetMask, formationMask;
  Ref<Text> txtFormationHint, txtCancelSelect;
  Ref<Node> btnFormation, torchRoot;
  Ref<Text> txtTorchSteps;
  Ref<Image> imgGuide;
  Ref<Node> btnIdleSwitch, imgIdleSwitchMark;

  InteractMode interactMode = InteractMode::Normal;
  bool isStepping = false;   // from an accepted step until its tile is settled
  SwapPick swapPick;         // of the formation mode
  float idleDriveTimer = 0;  // counts towards the next step of an idle run
  bool idleDriving = false;
  bool isAskedToQuit = false;  // the question is open
  Picked onTargetPicked;
  std::function<void()> onTargetCancel;
  bool formationBtnWantShow = false;
};

}  // namespace sixfold
