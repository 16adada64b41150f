/*
 * Shows one gift skin full screen, as a still picture or a looping video, and carries out the
 * grant. Both ways in go through Load, which finds the configs and hides the controls; Open then
 * plays the introduction, while OpenRedeem goes straight to the grant. ShowStatic is the state the
 * screen falls back to, and it stops whatever the dynamic video has started. The grant redeems
 * first, then shows the reveal or the rewards, the SP video and a fade through black. From its
 * start the granting flag turns presses away.
 */
#include "summon_shop/screens/PnlSkinGift.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CharacterSkinConfig.h"
#include "data/configs/SkinGiftConfig.h"
#include "engine/media/VideoClip.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/CoverSize.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/UIEventManager.h"
#include "shell/ui/VideoSurface.h"
#include "summon_shop/SkinGiftSystem.h"
#include "summon_shop/SummonSystem.h"

namespace sixfold {
namespace {

// At 1.5, nine seconds of video pass in six.
constexpr float kVideoFastForwardSpeed = 1.5f;

// What the reward popup shows when the gift has brought no new character.
std::vector<LootEntry> RewardsOf(const SkinGiftConfig& gift, const AcquireResult& result) {
  // The bonus counts only for a gift without a character: a bonus of 300 gives one entry of 300, a
  // bonus of 0 an empty list.
  if (!gift.giveCharacter) {
    if (gift.bonusChaosCrystal <= 0) return {};
    return {LootEntry::ChaosCrystal(gift.bonusChaosCrystal)};
  }
  // Acquired needs no case, because OnRedeemSuccess plays the reveal for a new character and does
  // not come here. A human the player already has turns into crystals, and outcomes not named here
  // are shown as chaos essence.
  if (result.Outcome == AcquireOutcome::DuplicateHuman) return {LootEntry::Crystal(result.Refund)};
  if (result.Outcome == AcquireOutcome::ChaosShadowGained) return {LootEntry::ChaosShadow(gift.characterId)};
  return {LootEntry::ChaosEssence(result.Refund)};
}

}  // namespace

void PnlSkinGift::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("imgStatic", imgStatic)("rawVideo", rawVideo)("imgShade", imgShade);
  fields("imgSlogan", imgSlogan)("txtSkinName", txtSkinName)("txtCharacterName", txtCharacterName);
  fields("chaosCrystalGroup", chaosCrystalGroup)("imgChaosCrystalIcon", imgChaosCrystalIcon);
  fields("txtChaosCrystalAmount", txtChaosCrystalAmount)("btnObtain", btnObtain)("btnClose", btnClose);
  fields("btnDisplayMode", btnDisplayMode)("txtDisplayMode", txtDisplayMode)("longPressHint", longPressHint);
  fields("entranceDuration", entranceDuration)("videoPrepareTimeout", videoPrepareTimeout);
  fields.On<&PnlSkinGift::OnBtnObtainClick>().On<&PnlSkinGift::OnBtnDisplayModeClick>();
  fields.On<&PnlSkinGift::OnBtnCloseClick>();
}

void PnlSkinGift::Awake() {
  UIEvent* presses = UIEventManager::GetListener(rawVideo->GetNode());
  presses->onLongPress = [this](Node*, const PointerEvent*) { OnVideoLongPress(); };
  // Sliding off the video ends the press just as lifting does; otherwise the speed-up would go on
  // with the controls hidden. Should both events arrive, OnVideoPressEnd acts on the first one
  // only.
  presses->onPointerUp = presses->onPointerExit = [this](Node*, const PointerEvent*) { OnVideoPressEnd(); };
}

// --- Opening

void PnlSkinGift::Open(const std::string& giftId) {
  // Asked before Load, since Load marks the gift as opened and the answer would then be true even
  // on the first visit.
  const bool firstTime = !SkinGiftSystem::IsOpened(giftId);
  if (Load(giftId)) Run(Introduce(firstTime));
}

void PnlSkinGift::OpenRedeem(const std::string& giftId) {
  if (Load(giftId)) OnRedeemSuccess();
}

bool PnlSkinGift::Load(const std::string& giftId) {
  gift = ConfigManager::GetSkinGiftConfig(giftId);
  // The skin is looked up through the gift's own ids. An unknown gift leaves it null as well, so
  // the one test below covers both configs.
  skin = gift ? ConfigManager::GetCharacterSkinConfig(gift->characterId, gift->skinId) : nullptr;
  if (!skin) {
    Log::Error("[PnlSkinGift] 礼包/皮肤配置缺失：" + giftId);
    Close();
    return false;
  }
  PreloadStaticInfo();
  // Controls, text and picture stay hidden until ShowStatic and Introduce bring them back, so
  // nothing covers the SP video.
  SetControlsInteractable(false);
  SetOverlayTextVisible(false);
  Show(imgStatic, false);
  if (canvasGroup) effects::FadeIn(canvasGroup, entranceDuration);
  SkinGiftSystem::MarkOpened(giftId);
  return true;
}

void PnlSkinGift::PreloadStaticInfo() {
  const CharacterConfig* character = ConfigManager::FindCharacterConfig(gift->characterId);
  ShowText(txtSkinName, skin->skinName);
  ShowText(txtCharacterName, Format("~{0}~", character ? character->characterName : ""));
  // This flag and sloganLoaded are read by SetOverlayTextVisible, so both must be set before the
  // overlay is first shown.
  hasGiftReward = gift->giveCharacter || gift->bonusChaosCrystal > 0;
  if (gift->giveCharacter) {
    // Without a character config the id stands in for the name, and the icon is left as it is.
    ShowText(txtChaosCrystalAmount, Format("赠送角色：{0}", character ? character->characterName : gift->characterId));
    if (character && !character->headPath.empty()) ShowPicture(imgChaosCrystalIcon, character->headPath);
  } else {
    ShowText(txtChaosCrystalAmount, Format("赠送混沌水晶x{0}", gift->bonusChaosCrystal));
  }
  sloganLoaded = ShowPicture(imgSlogan, gift->sloganSpritePath);
}

Routine PnlSkinGift::Introduce(bool firstTime) {
  // PlaySpVideo returns early when there is no video or it cannot be prepared in time, so the
  // still picture follows in either case. The buttons come last, which keeps the gift from being
  // obtained during the video.
  if (firstTime) co_await PlaySpVideo();
  ShowStatic();
  SetControlsInteractable(true);
}

// --- What is shown

void PnlSkinGift::SetControlsInteractable(bool on) {
  Show(btnClose, on);
  Show(btnObtain, on);
  // A skin without a video has nothing to switch to, so its mode button stays hidden even when the
  // others appear.
  Show(btnDisplayMode, on && !skin->videoPath.empty());
}

void PnlSkinGift::SetOverlayTextVisible(bool visible) {
  Show(imgShade, visible);
  Show(txtSkinName, visible);
  Show(txtCharacterName, visible);
  Show(chaosCrystalGroup, visible && hasGiftReward);
  Show(imgSlogan, visible && sloganLoaded);
}

void PnlSkinGift::SetDynamicDisplay(bool dynamic) {
  dynamicDisplay = dynamic;
  ShowText(txtDisplayMode, dynamic ? "动态展示" : "静态展示");
  // The hint is shown only where OnVideoLongPress would accept the press.
  Show(longPressHint, dynamic && skin->canInteract);
}

void PnlSkinGift::ShowStatic() {
  // Comes first: a video start still under way could otherwise finish later and hide the picture
  // shown here.
  StopDynamicVideo();
  SetOverlayTextVisible(true);
  if (!ShowPicture(imgStatic, skin->spritePath)) return;
  // The native size must be set before CoverSize reads it; a size left from an earlier layout
  // would give the wrong proportions.
  imgStatic->SetNativeSize();
  Node& art = imgStatic->GetNode();
  if (skin->isFullScreen) art.SetSize(CoverSize(art.Size(), &GetNode()));
  art.SetActive(true);
}

void PnlSkinGift::OnBtnDisplayModeClick() {
  if (granting) return;
  PlayClickSound();
  if (dynamicDisplay)
    ShowStatic();
  else if (!skin->videoPath.empty() && dynamicVideoStart.Done())
    dynamicVideoStart = Run(PlayDynamicVideo());
}

void PnlSkinGift::OnBtnCloseClick() {
  if (granting) return;
  PlayClickSound();
  Close();
}

// --- Videos

Routine PnlSkinGift::PrepareVideo(std::string address, bool loop, std::string timeoutWarning) {
  const VideoClip* clip = address.empty() ? nullptr : Assets::Load<VideoClip>(address);
  if (!clip) co_return;
  rawVideo->SetActive(true);
  rawVideo->Get<RawImage>()->SetTapTarget(true);
  rawVideo->Player().SetLoop(loop);
  // A video stopped during a long press leaves the player at the fast speed, so each preparation
  // sets it back.
  rawVideo->Player().SetSpeed(1);
  co_await rawVideo->Prepare(clip, videoPrepareTimeout);
  if (rawVideo->IsPrepared()) co_return;
  Log::Warning(timeoutWarning + address);
  HideVideo();
}

void PnlSkinGift::HideVideo() {
  rawVideo->Release();
  rawVideo->SetActive(false);
}

Routine PnlSkinGift::PlayDynamicVideo() {
  co_await PrepareVideo(skin->videoPath, true, "[PnlSkinGift] 动态视频准备超时，保持静态图：");
  if (!rawVideo->IsPrepared()) co_return;
  // Only now does the screen count as dynamic. After a failed preparation the mode text, the music
  // and the picture are unchanged.
  SetDynamicDisplay(true);
  musicPause.emplace();
  co_await rawVideo->Play(0);
  // The picture goes last and covers the wait until playback has begun.
  Show(imgStatic, false);
}

void PnlSkinGift::StopDynamicVideo() {
  // The start routine is ended before its effects are undone, or it could resume and pause the
  // music again. The steps below also do no harm when no video was playing, as on the first
  // ShowStatic.
  dynamicVideoStart.End();
  videoLongPressActive = false;
  HideVideo();
  // Destroying the MusicPause ends the pause; BeforeDestroy does the same if the panel goes while
  // the video plays.
  musicPause.reset();
  SetDynamicDisplay(false);
}

Routine PnlSkinGift::PlaySpVideo() {
  co_await PrepareVideo(skin->spVideoPath, false, "[PnlSkinGift] SP演出视频准备超时，回退静态图：");
  if (!rawVideo->IsPrepared()) co_return;
  co_await rawVideo->PlayOnce(0);
  HideVideo();
}

void PnlSkinGift::OnVideoLongPress() {
  // The controls vanish while the press lasts, so it is accepted only when OnVideoPressEnd can
  // bring them back: in dynamic display, on a skin that can interact, and outside a grant.
  if (granting || !dynamicDisplay || !skin->canInteract) return;
  videoLongPressActive = true;
  rawVideo->Player().SetSpeed(kVideoFastForwardSpeed);
  SetOverlayTextVisible(false);
  SetControlsInteractable(false);
}

void PnlSkinGift::OnVideoPressEnd() {
  // Clears the flag and tests its old value in one step. A release without a long press, or after
  // StopDynamicVideo, changes nothing.
  if (!std::exchange(videoLongPressActive, false)) return;
  rawVideo->Player().SetSpeed(1);
  SetOverlayTextVisible(true);
  SetControlsInteractable(true);
}

// --- The grant

void PnlSkinGift::OnBtnObtainClick() {
  if (granting) return;
  PlayClickSound();
  // If the skin is already unlocked, the press makes its sound and grants nothing.
  if (!DataManager::GetPlayerData().IsSkinUnlocked(gift->characterId, gift->skinId)) OnRedeemSuccess();
}

// A task, not a routine: the screen must come back from black after the panel has closed.
Task<> PnlSkinGift::OnRedeemSuccess() {
  // Raised before the first wait, so that a second press cannot redeem the gift again.
  granting = true;
  // The gift is handed out before anything is shown, so leaving during the reveal does not lose
  // it.
  const AcquireResult result = SkinGiftSystem::Redeem(gift);
  ShowStatic();  // the dynamic video would sound through the reveal
  SetControlsInteractable(false);
  if (gift->giveCharacter && result.Outcome == AcquireOutcome::Acquired) {
    SetOverlayTextVisible(false);
    co_await PlayRecruitReveal();
  } else {
    const Ref<PnlItemGain> popup = co_await UIManager::OpenPanel<PnlItemGain>();
    popup->Show(RewardsOf(*gift, result));  // also without rewards: it fades out at once
    // The popup closes in its own time; its Ref turning false ends the wait.
    co_await Until([popup] { return !popup; });
  }
  // The panel may have been destroyed during the wait, and the steps below use its members.
  if (Destroyed()) co_return;

  SetOverlayTextVisible(false);
  // Run ties the video to the panel, unlike this task, so the panel's end must be checked for
  // again afterwards.
  co_await Run(PlaySpVideo());
  if (Destroyed()) co_return;

  co_await UIManager::FadeToBlack(1);
  Close();
  UIManager::FadeFromBlack(1);
  UIManager::TellMe(Format("获得皮肤【{0}】", skin->skinName));
}

RoutineRun PnlSkinGift::PlayRecruitReveal() const {
  UIManager* manager = UIManager::Instance();
  const CharacterConfig* character = ConfigManager::FindCharacterConfig(gift->characterId);
  if (!manager || !character) return {};
  const std::string video = character->race == Race::Chaos ? SummonSystem::FindRevealVideoPath(character) : "";
  // The manager runs the reveal, so its life is not bound to this panel. Without a manager or a
  // character config an empty run is returned, and the grant goes on to its next step.
  return manager->Run(UIManager::PlaySummonReveal(character->characterName, character->spritePath, video));
}

}  // namespace sixfold
