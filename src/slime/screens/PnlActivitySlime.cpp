/*
 * Opens the slime hub and routes its module buttons. Open first plays a video that is due, and
 * what follows depends on the phase, the first visit and a resumable run: the module grid, the
 * formation editor or the run itself. The grid stays hidden until ShowPanel, and its active state
 * tells Update whether there is anything to refresh. BindComponents must have stored the
 * template's colours before a refresh shades them.
 */
#include "slime/screens/PnlActivitySlime.h"

#include <algorithm>

#include "battle_ui/PnlFormation.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/Tips.h"
#include "data/configs/ActivityConfig.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/RedDotWidget.h"
#include "shell/ui/VideoSurface.h"
#include "slime/ActivitySystem.h"
#include "slime/SlimeAchievementSystem.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeShopSystem.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "slime/screens/SlimePanels.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

constexpr float kRedDotSize = 48;

SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

// Called when a run is started or resumed, not when the hub opens. A player who leaves before that
// is treated as a first visitor again, intro included.
void MarkFirstEntryDone() {
  Data().MarkFirstEntryDone();
  SaveManager::MarkDirty();
}

// Shades from the stored template colour, not from the colour now shown. Update calls this each
// frame, so multiplying the current colour would soon turn it black. With the factor 0.45, a red
// of 0.8 becomes 0.36 while locked and returns to 0.8 on unlocking; alpha is unchanged.
void SetModuleLockVisual(Button& button, Color imageColor, Text& label, Color labelColor, Node& lock, bool locked) {
  const float factor = locked ? PnlActivitySlime::kLockedDarkenFactor : 1;
  const auto shade = [factor](Color base) { return Color{base.r * factor, base.g * factor, base.b * factor, base.a}; };
  button.Target()->SetColor(shade(imageColor));
  label.SetColor(shade(labelColor));
  lock.SetActive(locked);
}

}  // namespace

void PnlActivitySlime::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("btnReplayVideo", btnReplayVideo)("btnClose", btnClose)("moduleGrid", moduleGrid);
  fields("btnAdventure", btnAdventure)("btnCharacter", btnCharacter)("btnEnhance", btnEnhance)("btnReward", btnReward);
  fields("btnTrial", btnTrial)("txtTrial", txtTrial, "ModuleGrid/BtnTrial/TxtLabel");
  fields("imgTrialLock", imgTrialLock, "ModuleGrid/BtnTrial/ImgLock");
  fields("btnShowdown", btnShowdown)("txtShowdown", txtShowdown, "ModuleGrid/BtnShowdown/TxtLabel");
  fields("imgShowdownLock", imgShowdownLock, "ModuleGrid/BtnShowdown/ImgLock");
  fields("deadlinePlate", deadlinePlate)("txtDeadline", txtDeadline)("txtPhaseNotice", txtPhaseNotice);
  fields("bgVideoPath", bgVideoPath)("bgVideoWithAudio", bgVideoWithAudio)("bgVideoFadeDuration", bgVideoFadeDuration);
  fields("introVeil", introVeil)("demonHostVideoPath", demonHostVideoPath)("videoPrepareTimeout", videoPrepareTimeout);
  fields("canvasGroup", canvasGroup, ".")("fadeInDuration", fadeInDuration);
  fields.On<&PnlActivitySlime::OnBtnAdventureClick>();
  fields.On<&PnlActivitySlime::OnBtnCharacterClick>();
  fields.On<&PnlActivitySlime::OnBtnEnhanceClick>();
  fields.On<&PnlActivitySlime::OnBtnTrialClick>();
  fields.On<&PnlActivitySlime::OnBtnShowdownClick>();
  fields.On<&PnlActivitySlime::OnBtnRewardClick>();
  fields.On<&PnlActivitySlime::OnBtnCloseClick>();
}

void PnlActivitySlime::BindComponents() {
  rawBgVideo = VideoSurface::Create("RawBgVideo", &GetNode());
  rawIntroVideo = VideoSurface::Create("RawIntroVideo", introVeil.Get());
  trialBaseColor = btnTrial->Target()->GetColor();
  showdownBaseColor = btnShowdown->Target()->GetColor();
  trialTextBaseColor = txtTrial->GetColor();
  showdownTextBaseColor = txtShowdown->GetColor();
}

// --- Opening

Task<> PnlActivitySlime::Open(ActivityPhase phase) {
  currentPhase = phase;
  // The close button sets this flag. Left set, it would make PlayStoryAsync return false and the
  // hub would never be shown.
  introFlowAborted = false;
  moduleGrid->SetActive(false);  // no module can be opened while a video is being prepared
  btnReplayVideo->SetActive(false);
  deadlinePlate->SetActive(false);
  PlayFadeIn();
  // Not awaited, so the backdrop loads while the story video is prepared. If it is ready only
  // after that video has begun, StartBgVideo applies the pause then.
  Run(StartBgVideo());
  // This video goes first. If the intro is due as well, it is not played in this opening and stays
  // due. A video that cannot be loaded still yields true, so the hub appears without it.
  if (ShouldPlayDemonHostVideo()) {
    if (co_await PlayStoryAsync(demonHostVideoPath, Story::DemonHost, false)) ShowPanel();
  } else if (!Data().HasDoneFirstEntry() || !Data().HasSeenIntroVideo()) {
    co_await PlayIntroFlow(!Data().HasDoneFirstEntry());
  } else {
    ShowPanel();
  }
}

bool PnlActivitySlime::ShouldPlayDemonHostVideo() const {
  return !demonHostVideoPath.empty() && Data().HasEverClearedRun() && !Data().HasSeenDemonHostVideo();
}

// Plays the intro even if it was seen before, as long as the first entry is not done. Afterwards a
// resumable run comes before the first formation, and the hub is what remains.
Task<> PnlActivitySlime::PlayIntroFlow(bool firstEntry) {
  if (!co_await PlayStoryAsync(IntroVideoPath(), Story::Intro, false)) co_return;
  // In the redemption phase no run may be entered, so even a first visitor gets the hub and the
  // first entry stays open.
  const bool mayPlay = currentPhase != ActivityPhase::Redeem;
  if (mayPlay && SlimeAdventureSystem::HasResumableRun()) {
    if (firstEntry) MarkFirstEntryDone();
    ResumeRun();
    AudioManager::StopMusic();  // the hall's, which the video has only just given back
  } else if (mayPlay && firstEntry) {
    // Overwrites the stored formation, which is why this is limited to the first entry.
    Data().SetFormation(SlimeAdventureSystem::FirstRunFrontIds(), SlimeAdventureSystem::FirstRunBackIds());
    SaveManager::MarkDirty();
    co_await OpenAdventureFormation(true);
  } else {
    ShowPanel();
  }
}

Task<> PnlActivitySlime::OpenAdventureFormation(bool firstEntry) {
  const Ref<PnlFormation> editor = co_await UIManager::OpenPanel<PnlFormation>();
  // The hub may have been destroyed while the editor was loading. The editor is then closed again,
  // because nobody is left to use it.
  if (Destroyed()) co_return editor->Close();
  // The callback can run long after this coroutine has ended. It therefore holds a Ref to the hub
  // and tests it before use, while the other two calls need no hub at all.
  editor->OpenForSlimeAdventure(firstEntry, [hub = Ref<PnlActivitySlime>(this), firstEntry] {
    if (firstEntry) MarkFirstEntryDone();
    if (hub) hub->CloseForRun();
    SlimeAdventureSystem::StartNewRunAndEnter();
  });
}

void PnlActivitySlime::ResumeRun() {
  SlimeAdventureSystem::ResumeRunAndEnter();
  CloseForRun();
}

void PnlActivitySlime::CloseForRun() {
  AudioManager::SuppressNextPop(1);  // the map's music follows, not the town's
  Close();
}

// --- The hall

void PnlActivitySlime::ShowPanel() {
  moduleGrid->SetActive(true);
  btnReplayVideo->SetActive(true);
  BindButtons();
  Refresh();
}

void PnlActivitySlime::BindButtons() {
  Bind(btnReplayVideo.Get(), [this] { OnBtnReplayVideoClick(); });
  rewardRedDot = RedDotWidget::Attach(&btnReward->GetNode(), {}, kRedDotSize);
  showdownRedDot = RedDotWidget::Attach(&btnShowdown->GetNode(), {}, kRedDotSize);
  trialRedDot = RedDotWidget::Attach(&btnTrial->GetNode(), {}, kRedDotSize);
  // The seen flag is set in the callback below, not here, so this test keeps letting the
  // introduction through until the callback has run.
  if (Data().HasSeenModuleIntro()) return;
  GuideManager::PlayBubbleOnce({std::begin(Tips::SlimeModuleIntroLines), std::end(Tips::SlimeModuleIntroLines)}, [] {
    Data().MarkModuleIntroSeen();
    SaveManager::MarkDirty();
  });
}

void PnlActivitySlime::Refresh() {
  const bool redeem = currentPhase == ActivityPhase::Redeem;
  // The reward button is left out of the list, since rewards stay usable in the redemption phase.
  for (const Ref<Button>& button : {btnAdventure, btnCharacter, btnEnhance, btnTrial, btnShowdown})
    button->SetInteractable(!redeem);
  RefreshModuleLockVisuals();
  RefreshRedDots();
  txtPhaseNotice->SetActive(redeem);
  txtPhaseNotice->SetText("活动已结束，兑换期内仅奖励模块可用");

  const ActivityConfig* activity = ConfigManager::GetActivityConfig(ActivitySystem::kSlimeAdventureId);
  // Without a configuration the deadline plate stays hidden, as Open left it.
  if (!activity) return;
  deadlinePlate->SetActive(!activity->EndDateDisplay().empty());
  if (redeem) {
    // Day stamps count whole days: an end stamp of 100 with 7 redemption days gives 107 as the
    // date shown.
    const int lastDay = AddSaturated(activity->GetEndDayStamp(), activity->redeemDays);
    txtDeadline->SetText(Format("兑换期截止：{0}", ActivityConfig::DayStampToDateString(lastDay)));
  } else {
    txtDeadline->SetText(
        Format("活动截止：{0}（结束后另有{1}天兑换期）", activity->EndDateDisplay(), activity->redeemDays));
  }
}

// Polls each frame, so a reward claimed or a module unlocked elsewhere shows here without a
// notification. Before ShowPanel the red dots are not attached yet, hence the early return.
void PnlActivitySlime::Update() {
  if (!moduleGrid->Active()) return;
  RefreshRedDots();
  RefreshModuleLockVisuals();
}

void PnlActivitySlime::RefreshModuleLockVisuals() {
  SetModuleLockVisual(*btnTrial, trialBaseColor, *txtTrial, trialTextBaseColor, *imgTrialLock,
                      !SlimeTrialSystem::IsUnlocked());
  SetModuleLockVisual(*btnShowdown, showdownBaseColor, *txtShowdown, showdownTextBaseColor, *imgShowdownLock,
                      !SlimeShowdownSystem::IsUnlocked());
}

// A claimable daily reward lights two dots, on the reward button and on the showdown button. The
// search through the achievements stops at the first one that can be claimed.
void PnlActivitySlime::RefreshRedDots() {
  const bool dailyClaim = SlimeShowdownSystem::CanClaimDailyReward();
  const bool achievement = std::ranges::any_of(SlimeAchievementSystem::AllIds(), SlimeAchievementSystem::CanClaim);
  Show(rewardRedDot, dailyClaim || achievement || SlimeShopSystem::HasLaurelUnlockRedDot());
  Show(showdownRedDot, dailyClaim || SlimeShowdownSystem::HasUnlockRedDot());
  Show(trialRedDot, SlimeTrialSystem::HasUnlockRedDot());
}

// --- The modules

void PnlActivitySlime::OnBtnAdventureClick() {
  PlayClickSound();
  // The phase is tested before the run, so an unfinished run cannot be resumed during redemption
  // either.
  if (currentPhase == ActivityPhase::Redeem)
    UIManager::TellMe("兑换期内该模块已关闭");
  else if (SlimeAdventureSystem::HasResumableRun())
    ResumeRun();
  else
    OpenAdventureFormation(false);
}

void PnlActivitySlime::OnBtnCharacterClick() {
  PlayClickSound();
  SlimePanels::Roster();
}

void PnlActivitySlime::OnBtnEnhanceClick() {
  PlayClickSound();
  SlimePanels::Enhance();
}

void PnlActivitySlime::OnBtnTrialClick() {
  PlayClickSound();
  // A locked module is darkened but still takes taps, so that this message can tell the player how
  // to unlock it.
  if (!SlimeTrialSystem::IsUnlocked()) return UIManager::TellMe("通关大地图冒险后解锁考验");
  // Comes after the lock check, so a tap on the locked module does not count as having seen the
  // unlock.
  SlimeTrialSystem::MarkUnlockSeen();
  SlimePanels::Trial(this, std::nullopt);
}

void PnlActivitySlime::OnBtnShowdownClick() {
  PlayClickSound();
  if (!SlimeShowdownSystem::IsUnlocked()) return UIManager::TellMe("通关全部6项考验（任意难度）后解锁决战");
  SlimeShowdownSystem::MarkUnlockSeen();
  SlimePanels::Showdown(this);
}

void PnlActivitySlime::OnBtnRewardClick() {
  PlayClickSound();
  SlimeShopSystem::MarkLaurelUnlockSeen();
  SlimePanels::Reward();
}

}  // namespace sixfold
