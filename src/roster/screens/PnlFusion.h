// The monster altar. The player puts a main monster, and in three of the four modes a sacrifice, on the pedestals; the
// panel previews the operation, runs its rule, and only then performs the result.
//   PnlFusion.cpp          modes, slots, the candidate list, cost and execution
//   PnlFusion_perform.cpp  the sacrifice, the reveal of rows and the big-luck effect
//   PnlFusion_fuse.cpp, _purify.cpp, _inherit.cpp, _promote.cpp  one for each mode
#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "roster/FusionSystem.h"
#include "roster/screens/AltarSlot.h"
#include "roster/screens/CelFusionServant.h"
#include "roster/screens/RosterPanels.h"
#include "shell/ui/VirtualGridList.h"

namespace sixfold {

class PnlFusion : public UIBase {
 public:
  void Open(FusionMode fusionMode, const std::string& mainUid);
  void OnBtnBatchToggleClick();
  void Describe(Fields& fields) override;

 protected:
  void BeforeDestroy() override;

 private:
  using Rows = std::vector<Ref<Text>>;
  static constexpr const char *kColorWhite = "#FFFFFF", *kColorDim = "#9A9A9A", *kColorGreat = "#FF5CF9";
  static constexpr const char *kColorUp = "#2AFF49", *kColorDown = "#ff2626", *kColorSuper = "#FFD633";
  static constexpr int kGreatDelta = 2, kSuperDelta = 3;
  static const char* DeltaColor(int delta);

  // --- The frame
  void BindButtons();
  void PlayIntro();
  void ApplyMode(FusionMode newMode, bool instant);
  void RefreshTitles(bool instant);
  void OnModeTitleClicked(FusionMode newMode);
  void RefreshAll();
  void RefreshRows(const Rows& rows, std::string (PnlFusion::*preview)(AttributeKey) const);
  void OnSlotClicked(bool forMain);
  bool IsSacrificeCandidate(const Servant& servant) const;
  std::vector<std::shared_ptr<Servant>> CollectCandidates(bool forMain) const;
  void OpenList(bool forMain);
  void OnCandidatePicked(const std::string& uid);
  struct Offer {
    int cost = 0;
    bool allowed = false;   // apart from the gold
    std::string notice;     // in place of the cost line
    bool explains = false;  // the button works even without the gold, so that the rule can say what is wrong
  };
  Offer GetOffer() const;
  void RefreshCostAndExecute();
  void RefreshGold();
  void OnBtnExecuteClick();
  Task<> AskAndExecute();
  std::string LossQuestion() const;
  std::string LossWarning() const;
  void DoExecute();
  void ReportFailure(const std::string& reason);
  void ClearChoices();
  void ResetAfterResult();
  bool CanInteract() const { return !performing && !resultShown; }

  // --- The performance
  void Perform(Routine performance);
  void ResetPerformVisuals();
  Routine PlaySacrificePerform();
  void SpawnParticleStream(Sequence& sequence);
  void DestroyParticles();
  Routine RevealRows(FusionResult result, Rows rows, float step, bool purifyStyle);
  void RevealRow(Text& row, const AptitudeChange& change, bool purifyStyle);
  static void PlayRowChangeSound(int delta);
  void PlayRowFlash(int delta);
  void PlayBigLuck(int number, std::string_view format = "+{0}!!");
  void PlayRankLuck(int rank);
  struct Tally {
    int total = 0, best = 0;
    Tally& Add(const FusionResult& result);
  };
  static void ShowSummary(Text& line, std::string_view lead, Tally tally);
  void FinishReveal();
  void ShowRankChangeTip(const FusionResult& result);

  // --- Fuse
  std::string PreviewFuseRow(AttributeKey key) const;
  void RefreshFuseRows();
  Offer GetFuseOffer() const;
  void DoExecuteFuse();
  Routine PlayFuse(FusionResult result);

  // --- Purify
  std::string PreviewPurifyRow(AttributeKey key) const;
  void RefreshPurifyRows();
  static std::string BuildPurifyHint(float efficiency, bool hasSacrifice);
  Offer GetPurifyOffer() const;
  void RefreshBatchToggle();
  void DoExecutePurify();
  Routine PlayPurify(FusionResult result);
  struct Batch {
    std::deque<std::shared_ptr<Servant>> queue;  // the sacrifices still to consume
    bool capped = false;                         // there were more than one batch may take
    int rounds = 0;
    Tally tally;
    FusionResult span;  // the eligible ranks before the first round and after the last
    std::string stopReason;
  };
  Routine PlayBatchPurify(FusionResult first, Batch batch);
  void RevealBatchRound(const FusionResult& result);
  void UpdateBatchCountText(int count);
  void FinishBatchReveal(const Batch& batch);

  // --- Inherit
  std::vector<std::string> NormalSkills() const;
  void RefreshInheritArea();
  void RefreshMainSkills();
  void RefreshSacrificeSkills();
  void RefreshInheritPreview();
  void ShowSkill(Node& row, const std::string& skillId, std::string label, std::function<void()> onPick);
  void OnLearnSkillPicked(std::string skillId);
  void OnReplaceSkillPicked(std::string skillId);
  bool NeedReplace() const;
  bool IsInheritDecided() const;
  Offer GetInheritOffer() const;
  std::string LostSkillQuestion() const;
  void DoExecuteInherit();
  Routine PlayInherit(std::string learnedSkillId);

  // --- Promote
  void RefreshPromoteRoot();
  void DoExecutePromote();
  Routine PlayPromotePerform(int newRank);

  Ref<CanvasGroup> group;
  std::vector<Ref<Button>> modeTitleBtns;  // these two by FusionMode
  std::vector<Ref<Node>> modeRoots;
  Ref<Button> btnClose, btnExecute, btnListClose;
  Ref<AltarSlot> mainSlot, sacrificeSlot;
  Ref<Image> imgSlotFlash, imgFlash, imgParticleTemplate;
  Ref<Text> txtBigLuck, txtCost, txtGold, txtExecute, txtListTitle;
  Ref<Node> costRoot, listRoot, listContainer;
  Ref<ScrollView> listScrollRect;
  struct {
    Rows rows;
    Ref<Text> txtResult, txtEfficiency;
  } fuse;
  struct {
    Rows rows;
    Ref<Text> txtHint, txtResult, txtEfficiency, txtBatchCount;
    Ref<Node> batchToggleRoot, imgBatchCheck;
    bool batch = false;
  } purify;
  struct {
    Ref<Node> mainSkills, sacrificeSkills, txtNoSkills;
    Ref<Text> txtPreview;
    std::string learnSkillId, replaceSkillId;  // the player's choices
  } inherit;
  struct {
    Ref<Text> txtRank, txtProgress, txtMaterial, txtHint;
    Ref<Image> imgProgressFill, imgMaterialIcon;
  } promote;

  float enterFade = 0.35f, slotSlide = 260, slotSpriteScale = 0.5f, titleDimScale = 0.72f, titleSwitchTime = 0.25f;
  float chargeTime = 0.5f, mainWhitenStart = 0.7f, mainWhitenTime = 1.2f, dissolveTime = 0.35f, mainRestoreTime = 0.4f;
  int particleCount = 14;
  float particleStart = 0.35f, particleInterval = 0.07f, particleFlyMin = 0.3f, particleFlyMax = 0.55f;
  float particleScaleMin = 0.5f, particleScaleMax = 1.4f;
  float revealStepFuse = 0.35f, revealStepPurify = 0.55f, batchRoundInterval = 0.45f;
  float rowFlashNormal = 0.35f, rowFlashGreat = 0.6f, rowFlashSuper = 1;
  float bigLuckPause = 0.5f, bigLuckHold = 0.8f, bigLuckFadeOut = 0.6f;

  FusionMode mode = FusionMode::Fuse;
  std::shared_ptr<Servant> main, sacrifice;  // the sacrifice is still shown after the rule has removed it
  bool performing = false;                   // every press is ignored
  bool resultShown = false;                  // the next action resets it first
  bool pickingMain = false;                  // which slot the open list fills
  float mainSlotBaseX = 0;
  VirtualGridList<CelFusionServant> listCells;
  std::vector<Ref<Node>> particles;
  Tween bigLuckSeq;
};

}  // namespace sixfold
