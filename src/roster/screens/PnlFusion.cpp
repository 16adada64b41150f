/*
 * Runs the frame that the altar's four modes share: choosing monsters, showing the price and
 * starting the operation. Open and the mode titles go through ApplyMode, which shows one mode's
 * area; a slot press opens the candidate list, and a pick there ends in RefreshAll. The execute
 * button asks about losses where there are some, then DoExecute hands over to the mode's own
 * method. RefreshAll redraws from the mode, the two monsters and the player's choices, so these
 * must be set before it is called. While `performing` is set, presses on the slots, titles,
 * execute and close buttons do nothing; while `resultShown` is set, the execute button only clears
 * the result.
 */
#include "roster/screens/PnlFusion.h"

#include <algorithm>

#include "data/AttributeKeyUtil.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"
#include "roster/RankSystem.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/RichText.h"
#include "town/GuideManager.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

constexpr Color kTitleActiveColor{1, 0.95f, 0.85f, 1}, kTitleDimColor{0.5f, 0.5f, 0.5f, 1};
constexpr float kSlotSlideSeconds = 0.4f;

// The rule answers with the reason for a refusal, so an empty text means yes.
bool MayTakePart(const Servant* servant) { return FusionSystem::GetParticipateError(servant).empty(); }

std::string NameWithLevel(const Servant& monster) { return Format("{0} Lv.{1}", monster.DisplayName(), monster.level); }

void SetX(Node& node, float x) { node.SetAnchoredPosition({x, node.AnchoredPosition().y}); }

// Takes the current position as the place to arrive at: at x 300 with offset 260 the node jumps to
// 560 and moves back to 300. Calling it during a slide would make the halfway position the new
// resting place.
void SlideIn(Node& node, float offset) {
  const float x = node.AnchoredPosition().x;
  SetX(node, x + offset);
  Tweens::MoveX(&node, x, kSlotSlideSeconds).SetEase(Ease::OutBack);
}

}  // namespace

void PnlFusion::Describe(Fields& fields) {
  UIBase::Describe(fields);
  // Titles and mode roots are both indexed by FusionMode, so the children under these two paths
  // must stand in the order of the enum.
  fields("group", group, ".")("modeTitleBtns", modeTitleBtns, "ModeTitles/*")("modeRoots", modeRoots, "Modes/*");
  fields("btnClose", btnClose)("btnExecute", btnExecute)("txtExecute", txtExecute);
  fields("mainSlot", mainSlot)("sacrificeSlot", sacrificeSlot);
  fields("imgSlotFlash", imgSlotFlash)("imgFlash", imgFlash)("imgParticleTemplate", imgParticleTemplate);
  fields("txtBigLuck", txtBigLuck)("costRoot", costRoot)("txtCost", txtCost)("txtGold", txtGold);
  fields("listRoot", listRoot)("btnListClose", btnListClose)("txtListTitle", txtListTitle);
  fields("listScrollRect", listScrollRect)("listContainer", listContainer, "ListRoot/Window/ListScrollRect/Content");

  fields("fuseRows", fuse.rows, "Modes/FuseRoot/Rows/*");
  fields("txtFuseResult", fuse.txtResult)("txtFuseEfficiency", fuse.txtEfficiency);
  fields("purifyRows", purify.rows, "Modes/PurifyRoot/Rows/*")("txtPurifyHint", purify.txtHint);
  fields("txtPurifyResult", purify.txtResult)("txtPurifyEfficiency", purify.txtEfficiency);
  fields("batchToggleRoot", purify.batchToggleRoot)("imgBatchCheck", purify.imgBatchCheck);
  fields("txtBatchCount", purify.txtBatchCount).On<&PnlFusion::OnBtnBatchToggleClick>();
  fields("mainSkills", inherit.mainSkills)("sacrificeSkills", inherit.sacrificeSkills);
  fields("txtNoSkills", inherit.txtNoSkills)("txtInheritPreview", inherit.txtPreview);
  fields("txtPromoteRank", promote.txtRank)("txtPromoteHint", promote.txtHint);
  fields("txtPromoteProgress", promote.txtProgress)("imgPromoteProgressFill", promote.imgProgressFill);
  fields("txtPromoteMaterial", promote.txtMaterial)("imgPromoteMaterialIcon", promote.imgMaterialIcon);

  fields("enterFade", enterFade)("slotSlide", slotSlide)("slotSpriteScale", slotSpriteScale);
  fields("titleDimScale", titleDimScale)("titleSwitchTime", titleSwitchTime);
  fields("chargeTime", chargeTime)("mainWhitenStart", mainWhitenStart)("mainWhitenTime", mainWhitenTime);
  fields("dissolveTime", dissolveTime)("mainRestoreTime", mainRestoreTime);
  fields("particleCount", particleCount)("particleStart", particleStart)("particleInterval", particleInterval);
  fields("particleFlyMin", particleFlyMin)("particleFlyMax", particleFlyMax);
  fields("particleScaleMin", particleScaleMin)("particleScaleMax", particleScaleMax);
  fields("revealStepFuse", revealStepFuse)("revealStepPurify", revealStepPurify);
  fields("rowFlashNormal", rowFlashNormal)("rowFlashGreat", rowFlashGreat)("rowFlashSuper", rowFlashSuper);
  fields("bigLuckPause", bigLuckPause)("bigLuckHold", bigLuckHold)("bigLuckFadeOut", bigLuckFadeOut);
  fields("batchRoundInterval", batchRoundInterval);
}

// The order of the tests matters: 3 and more is super, exactly 2 is great, 0 is dim, which leaves
// 1 for up and the negative numbers for down.
const char* PnlFusion::DeltaColor(int delta) {
  if (delta >= kSuperDelta) return kColorSuper;
  if (delta == kGreatDelta) return kColorGreat;
  if (delta == 0) return kColorDim;
  return delta > 0 ? kColorUp : kColorDown;
}

// --- Opening and modes

void PnlFusion::Open(FusionMode fusionMode, const std::string& mainUid) {
  BindButtons();
  // Must be read before ApplyMode, which puts the slot at 0 in Promote, and before the intro
  // shifts it. Every later return to a mode with two slots relies on this value.
  mainSlotBaseX = mainSlot->GetNode().AnchoredPosition().x;
  purify.txtEfficiency->SetText(FusionSystem::kEfficiencyEnabled ? "祭品资质越接近主魔物，提纯效率越高" : "");
  fuse.txtEfficiency->SetText(FusionSystem::kEfficiencyEnabled ? "祭品资质越接近主魔物，融合效率越高" : "");
  // A monster that may not take part is passed over, and the main slot then starts empty.
  if (auto servant = DataManager::GetPlayerData().GetServantByUID(mainUid); MayTakePart(servant.get())) main = servant;
  listRoot->SetActive(false);
  ApplyMode(fusionMode, true);
  // Comes after ApplyMode, which stops tweens on the main slot and sets the position that the
  // slide takes as its end.
  PlayIntro();
}

void PnlFusion::BindButtons() {
  Bind(btnClose.Get(), [this] {
    if (!performing) Close();
  });
  Bind(mainSlot->GetButton(), [this] { OnSlotClicked(true); });
  Bind(sacrificeSlot->GetButton(), [this] { OnSlotClicked(false); });
  Bind(btnListClose.Get(), [this] { listRoot->SetActive(false); });
  Bind(btnExecute.Get(), [this] { OnBtnExecuteClick(); });
  // The index is captured by value, since each handler needs its own mode.
  for (size_t i = 0; i < modeTitleBtns.size(); ++i)
    Bind(modeTitleBtns[i].Get(), [this, i] { OnModeTitleClicked(FusionMode(i)); });
  listCells.Bind(listScrollRect.Get(), listContainer.Get(), "CelFusionServant", this);
}

void PnlFusion::PlayIntro() {
  effects::FadeIn(group, enterFade);
  // Opposite offsets bring the two slots in from opposite sides.
  SlideIn(mainSlot->GetNode(), -slotSlide);
  SlideIn(sacrificeSlot->GetNode(), slotSlide);
}

// Switches what is visible to the new mode, but leaves the monsters and choices alone;
// OnModeTitleClicked clears those first. With `instant` the titles take their size at once instead
// of growing or shrinking.
void PnlFusion::ApplyMode(FusionMode newMode, bool instant) {
  mode = newMode;
  const bool alone = mode == FusionMode::Promote;
  if (alone) RedDotSystem::MarkAllMonsterPromoteSeen();
  for (size_t i = 0; i < modeRoots.size(); ++i) modeRoots[i]->SetActive(FusionMode(i) == mode);
  sacrificeSlot->SetActive(!alone);
  // A slide still running from the intro would otherwise carry the slot back to its old target
  // after the next line has placed it.
  Tweens::Kill(&mainSlot->GetNode());
  SetX(mainSlot->GetNode(), alone ? 0 : mainSlotBaseX);
  txtBigLuck->SetActive(false);
  ResetPerformVisuals();
  RefreshTitles(instant);
  RefreshAll();
  // Triggered after the refresh, when the new mode's area is already on screen.
  GuideManager::TryTrigger(GuideEventType::FusionModeOpened, std::string(ToName(mode)));
  RedDotSystem::MarkChoiceSeen(DialogueActionType::OpenFusion, ToName(mode));
}

void PnlFusion::RefreshTitles(bool instant) {
  for (size_t i = 0; i < modeTitleBtns.size(); ++i) {
    const bool active = FusionMode(i) == mode;
    Text& title = *modeTitleBtns[i]->GetNode().GetBelow<Text>();
    title.SetColor(active ? kTitleActiveColor : kTitleDimColor);
    modeTitleBtns[i]->GetNode().Find("ImgSelected")->SetActive(active);
    // A quick second switch must not leave two scale tweens working on the same title.
    Tweens::Kill(&title.GetNode());
    const float scale = active ? 1 : titleDimScale;
    if (instant)
      title.GetNode().SetScale(scale);
    else
      Tweens::ScaleTo(&title.GetNode(), scale, titleSwitchTime).SetEase(Ease::OutBack);
  }
}

// The main monster is kept across modes. The sacrifice goes, because each mode has its own
// conditions for it, and so do the choices and the open list.
void PnlFusion::OnModeTitleClicked(FusionMode newMode) {
  if (performing || newMode == mode) return;
  resultShown = false;
  sacrifice = nullptr;
  ClearChoices();
  listRoot->SetActive(false);
  ApplyMode(newMode, false);
}

void PnlFusion::RefreshAll() {
  mainSlot->Show(main.get(), slotSpriteScale);
  sacrificeSlot->Show(sacrifice.get(), slotSpriteScale);
  // Indexed by the mode, so the entries must follow the order of FusionMode. Only the visible
  // mode's area is redrawn.
  static constexpr void (PnlFusion::* kRefreshArea[])() = {&PnlFusion::RefreshFuseRows, &PnlFusion::RefreshPurifyRows,
                                                           &PnlFusion::RefreshInheritArea,
                                                           &PnlFusion::RefreshPromoteRoot};
  (this->*kRefreshArea[size_t(mode)])();
  RefreshBatchToggle();
  RefreshCostAndExecute();
}

// `preview` gives a row's text while both slots are filled.
void PnlFusion::RefreshRows(const Rows& rows, std::string (PnlFusion::*preview)(AttributeKey) const) {
  // Stops at the shorter of the two, so a layout with fewer or more rows than primary keys stays
  // within bounds.
  for (size_t i = 0; i < std::min(rows.size(), std::size(kPrimaryKeys)); ++i) {
    const AttributeKey key = kPrimaryKeys[i];
    const std::string_view name = AttributeKeyUtil::GetName(key);
    // Without a main monster the row shows dashes, with a main alone its present aptitude, and
    // with both the text from `preview`.
    if (!main)
      rows[i]->SetText(Colored(kColorDim, Format("{0}  --", name)));
    else
      rows[i]->SetText(sacrifice ? (this->*preview)(key) : Format("{0}  {1}", name, main->GetAptitude(key)));
  }
}

// --- Choosing monsters

void PnlFusion::OnSlotClicked(bool forMain) {
  if (performing) return;
  // Clears the used sacrifice and the old choices before a new pick begins, but keeps the main
  // monster.
  if (resultShown) ResetAfterResult();
  // The sacrifice filter compares each candidate with the main monster and dereferences it, so
  // there has to be one first.
  if (!forMain && !main) return UIManager::TellMe("请先选择主魔物");
  OpenList(forMain);
}

bool PnlFusion::IsSacrificeCandidate(const Servant& servant) const {
  // The main monster cannot be its own sacrifice, and starred monsters are never offered.
  if (&servant == main.get() || servant.starred) return false;
  if (mode == FusionMode::Inherit) return !FusionSystem::GetLearnableSkills(main.get(), &servant).empty();
  // Purify wants the same character as the main, Fuse a different one. For a monster of the same
  // character the left side is true, which matches in Purify and fails in Fuse.
  return (servant.characterId == main->characterId) == (mode == FusionMode::Purify);
}

// The strongest first, except where a sacrifice's aptitude is wasted. Among equals a main monster should have the
// highest level, and a sacrifice the lowest.
std::vector<std::shared_ptr<Servant>> PnlFusion::CollectCandidates(bool forMain) const {
  std::vector<std::shared_ptr<Servant>> candidates;
  for (const std::shared_ptr<Servant>& servant : DataManager::GetPlayerData().servants)
    if (MayTakePart(servant.get()) && (forMain || IsSacrificeCandidate(*servant))) candidates.push_back(servant);
  // A negative sign sorts downwards: sums of 30 and 20 become -30 and -20, so 30 comes first. Main
  // monsters and Fuse sacrifices use it; for Purify and Inherit the 20 comes first. The level in
  // the pair only decides between equal sums, and the stable sort leaves full ties in the order of
  // the player's servants.
  const int sign = forMain || mode == FusionMode::Fuse ? -1 : 1;
  std::ranges::stable_sort(candidates, {}, [=](const auto& servant) {
    return std::pair(sign * FusionSystem::GetAptitudeSum(servant.get()), forMain ? -servant->level : servant->level);
  });
  return candidates;
}

void PnlFusion::OpenList(bool forMain) {
  pickingMain = forMain;
  const std::vector<std::shared_ptr<Servant>> candidates = CollectCandidates(forMain);
  listRoot->SetActive(true);
  txtListTitle->SetText(candidates.empty() ? "没有符合条件的魔物" : forMain ? "选择主魔物" : "选择祭品");
  // The list is captured by value because cells may be filled after this method has returned. The
  // shared pointers in it also keep the monsters alive until then.
  const auto showCandidate = [this, candidates](CelFusionServant& cell, int index) {
    const Servant& servant = *candidates[size_t(index)];
    std::optional<std::string> efficiency;
    // Efficiency is relative to the main monster, so it appears only when picking a sacrifice to
    // purify with. A value of 0.85 is shown as 85%.
    if (FusionSystem::kEfficiencyEnabled && mode == FusionMode::Purify && !pickingMain)
      efficiency = Format("效率 {0}%", RoundToInt(FusionSystem::GetFusionEfficiency(main.get(), &servant) * 100));
    cell.SetData(servant, [this](const std::string& uid) { OnCandidatePicked(uid); }, efficiency);
  };
  listCells.SetItems(int(candidates.size()), showCandidate, true);
}

void PnlFusion::OnCandidatePicked(const std::string& uid) {
  const std::shared_ptr<Servant> servant = DataManager::GetPlayerData().GetServantByUID(uid);
  // If the monster is no longer there, the slots and the open list stay as they are.
  if (!servant) return;
  if (pickingMain) main = servant;
  // A new main monster always empties the other slot, since the sacrifice was accepted by
  // comparison with the old one.
  sacrifice = pickingMain ? nullptr : servant;
  // The hint is only for a newly picked main monster and does not prevent the pick. Fuse has its
  // own wording, because a sacrifice of higher rank is a way on there; Inherit and Promote say
  // nothing.
  if (const std::string pending = FusionSystem::GetMainPendingPromoteError(main.get());
      pickingMain && !pending.empty()) {
    if (mode == FusionMode::Fuse) UIManager::TellMe("主魔物待进阶：可献祭阶级更高的祭品或先前往进阶");
    if (mode == FusionMode::Purify) UIManager::TellMe(pending);
  }
  ClearChoices();
  listRoot->SetActive(false);
  RefreshAll();
}

// --- Cost and execution

PnlFusion::Offer PnlFusion::GetOffer() const {
  // Promote has no offer and would fall through to Inherit here. Its two callers in this file keep
  // it out: one treats it as free, the other stops without a sacrifice.
  if (mode == FusionMode::Fuse) return GetFuseOffer();
  return mode == FusionMode::Purify ? GetPurifyOffer() : GetInheritOffer();
}

void PnlFusion::RefreshCostAndExecute() {
  txtExecute->SetText(resultShown ? "继 续" : "执 行");
  // A shown result and Promote have no gold price here, so the button stays pressable. In the
  // other modes an empty slot hides the price and disables the button.
  const bool free = resultShown || mode == FusionMode::Promote;
  const bool priced = !free && main && sacrifice;
  costRoot->SetActive(priced);
  // Only the look changes: a Promote that is not possible yet can still be pressed.
  btnExecute->SetDull(!resultShown && mode == FusionMode::Promote && !RankSystem::CanPromoteMonster(main.get()));
  if (!priced) return btnExecute->SetInteractable(free);

  const Offer offer = GetOffer();
  const bool affordable = DataManager::GetPlayerData().Gold() >= offer.cost;
  // A batch has no total: the price changes with the main's aptitudes.
  const std::string price = Format(purify.batch ? "首次 {0} 金币，随资质变化" : "花费 {0} 金币", offer.cost);
  txtCost->SetText(offer.notice.empty() ? Colored(affordable ? kColorWhite : kColorDown, price) : offer.notice);
  RefreshGold();
  // Holding 300 gold against a cost of 500, the price turns red and the button goes dull, and it
  // can be pressed only if the offer explains itself. A notice replaces the price line but does
  // not by itself enable the button.
  btnExecute->SetInteractable((affordable && offer.allowed) || offer.explains);
  btnExecute->SetDull(!affordable || !offer.allowed);
}

void PnlFusion::RefreshGold() { txtGold->SetText(Format("（持有 {0}）", DataManager::GetPlayerData().Gold())); }

void PnlFusion::OnBtnExecuteClick() {
  if (performing) return;
  // After a result the button means continue: it clears the altar and starts nothing.
  if (resultShown) return ResetAfterResult();
  AskAndExecute();
}

Task<> PnlFusion::AskAndExecute() {
  const std::string question = LossQuestion();
  if (!question.empty()) {
    const bool confirmed = co_await RecCommon::Ask({question, this}, {}, {}, RecCommon::Deed::Final);
    // The panel may have changed while the question was open, so the question is built again. A
    // different text means that the player agreed to another loss than the one now at stake, and
    // nothing is executed.
    if (!confirmed || !CanInteract() || question != LossQuestion()) co_return;
  }
  DoExecute();
}

// Empty if the player loses nothing but spare monsters, or if the rule will refuse and say why.
std::string PnlFusion::LossQuestion() const {
  const bool decided = mode != FusionMode::Inherit || IsInheritDecided();
  // Past this line there is a sacrifice, and with it a main monster, since OnSlotClicked demands
  // the main first and a new main clears the sacrifice. LossWarning relies on both.
  if (!sacrifice || !decided || !GetOffer().allowed) return {};
  // Either text may be empty: a lost skill alone is asked as it is, a warning alone becomes a
  // question, and together the warning is added below.
  const std::string question = LostSkillQuestion(), warning = LossWarning();
  if (warning.empty()) return question;
  return question.empty() ? warning + "，确定吗？" : question + "\n注意：" + warning + "！";
}

// Names the chosen one if it fights, and the highest of the others who are more than a catch: a batch takes no
// fighters. Whoever confuses the two places sees here who would stay.
std::string PnlFusion::LossWarning() const {
  std::string losses;
  std::vector<std::shared_ptr<Servant>> trained;
  if (purify.batch) {
    bool trimmed = false;
    trained = FusionSystem::CollectBatchPurifySacrifices(main.get(), sacrifice.get(), trimmed);
  }
  // A sacrifice in a formation is named on its own line and stays out of the list, so it is not
  // mentioned twice. Otherwise it is judged by its training like the rest.
  if (DataManager::GetExploreData().IsInAnyFormation(sacrifice->uid))
    losses = NameWithLevel(*sacrifice) + " 正在编队中，\n";
  else
    trained.push_back(sacrifice);
  std::erase_if(trained, [](const auto& monster) { return !FusionSystem::IsTrained(monster.get()); });
  if (!trained.empty()) {
    // With three trained monsters, the highest at level 30, the line names that one and says that
    // 3 have been trained. A single one gets a description of its training instead.
    const Servant& best = **std::ranges::max_element(trained, {}, &Servant::level);
    const std::string worth =
        trained.size() > 1 ? Format("等 {0} 只都历练过", trained.size()) : FusionSystem::DescribeTraining(&best);
    losses += Format("{0} {1}，\n", NameWithLevel(best), worth);
  }
  return losses.empty() ? "" : losses + "献祭后将永久消失，留下 " + NameWithLevel(*main);
}

void PnlFusion::DoExecute() {
  switch (mode) {
    case FusionMode::Fuse:
      return DoExecuteFuse();
    case FusionMode::Purify:
      return DoExecutePurify();
    case FusionMode::Inherit:
      return DoExecuteInherit();
    case FusionMode::Promote:
      return DoExecutePromote();
  }
}

// Redraws after a refusal, so that the rows, the price and the button agree with the current
// state.
void PnlFusion::ReportFailure(const std::string& reason) {
  UIManager::TellMe(reason);
  AudioManager::PlayCraftFailSound();
  RefreshAll();
}

// Clears the choices of all modes, so callers need not know which is active. It draws nothing; its
// callers refresh afterwards.
void PnlFusion::ClearChoices() {
  purify.batch = false;
  inherit.learnSkillId.clear();
  inherit.replaceSkillId.clear();
}

// Keeps the main monster, so the player can go on with it and only has to choose a new sacrifice.
void PnlFusion::ResetAfterResult() {
  resultShown = false;
  sacrifice = nullptr;
  ClearChoices();
  ResetPerformVisuals();
  RefreshAll();
}

// Tweens, routines and particles end with the panel; the sound would not.
void PnlFusion::BeforeDestroy() {
  // Outside a performance there is no charging sound of this panel to stop.
  if (performing) AudioManager::StopChargingSound();
}

}  // namespace sixfold
