/*
 * Stacks the element's landscape, a portrait and a looping video, and pauses the music while a
 * skin's video is heard. Show puts up the still picture first and then starts the video, so a slow
 * or failed video leaves the landscape in view. A change of character ends the old tweens and the
 * pending video start before new ones begin. Update settles the music again each frame, since
 * another panel may cover or uncover the video at any time.
 */
#include "roster/screens/CharacterBackdrop.h"

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/assets/Assets.h"
#include "roster/SkinSystem.h"
#include "roster/screens/SkinPortrait.h"
#include "shell/ui/VideoSurface.h"

namespace sixfold {
namespace {

constexpr float kBgVideoPrepareTimeout = 5, kVideoFastForwardSpeed = 2;
constexpr float kPortraitPopScale = 0.94f;

}  // namespace

void CharacterBackdrop::Describe(Fields& fields) {
  fields("imgBg", imgBg)("imgBgFader", imgBgFader)("imgShadow", imgShadow)("imgPortrait", imgPortrait);
  fields("fadeDuration", fadeDuration)("shadowAlpha", shadowAlpha);
}

void CharacterBackdrop::Show(const CharacterData& character) {
  const std::string& id = character.CharacterId();
  ShowStill(character);
  if (SkinSystem::IsDynamicDisplay(id)) {
    HidePortrait();
    RefreshBackgroundVideo(SkinSystem::GetSkinVideoPath(id), true, SkinSystem::IsSkinVideoInteractable(id));
  } else {
    // The sound flag drops before the next video starts, so the music's pause ends here. This
    // character's own video plays muted.
    SetSkinVideoAudio(false);
    RefreshBackgroundVideo(ConfigManager::GetCharacterConfig(id).videoPath, false, false);
  }
}

void CharacterBackdrop::ShowStill(const CharacterData& character) {
  RefreshBackground(character.GetElement());
  HidePortrait();
  LoadPortrait(character.CharacterId());
}

void CharacterBackdrop::Clear() {
  HidePortrait();
  StopBackgroundVideo();
  SetSkinVideoAudio(false);
}

// --- Portrait

void CharacterBackdrop::LoadPortrait(std::string_view characterId) {
  // Without a look to show, or with one that fills the screen, there is neither a pop nor a
  // shadow.
  if (!imgPortrait->ShowLookOf(characterId) || imgPortrait->IsFullScreen()) return;
  Node& figure = imgPortrait->GetNode();
  figure.SetScale(kPortraitPopScale);
  Tweens::ScaleTo(&figure, 1, fadeDuration).SetEase(Ease::OutBack);

  // The shadow copies the sprite that the portrait shows, so ShowLookOf has to come first.
  imgShadow->SetSprite(imgPortrait->GetSprite());
  imgShadow->SetNativeSize();
  imgShadow->SetEnabled(true);
  imgShadow->SetAlpha(0);
  Tweens::Alpha(imgShadow.Get(), shadowAlpha, fadeDuration);
}

void CharacterBackdrop::HidePortrait() {
  // The tweens are killed first; otherwise those of the last character would go on working against
  // the next one's.
  Tweens::Kill(&imgPortrait->GetNode());
  imgPortrait->SetActive(false);
  Tweens::Kill(imgShadow.Get());
  imgShadow->SetEnabled(false);
}

// --- Landscape

std::string CharacterBackdrop::ElementBackgroundPath(ElementType element) {
  return Format("Assets/Sprites/UI/Element/Bg_Element{0}.png", ToName(element));
}

void CharacterBackdrop::RefreshBackground(ElementType element) {
  const Sprite* next = Assets::Load<Sprite>(ElementBackgroundPath(element));
  // A missing landscape fires the signal as well, so that listeners don't wait for good. An
  // unchanged one does nothing.
  if (!next)
    backgroundShown.Fire();
  else if (next != imgBg->GetSprite())
    CrossfadeBackground(next);
}

void CharacterBackdrop::CrossfadeBackground(const Sprite* next) {
  const Sprite* previous = imgBg->GetSprite();
  imgBg->SetSprite(next);
  // Only the first landscape rises out of black and reports it. Later ones crossfade without a
  // signal.
  if (!previous) {
    imgBg->SetColor(kBlack);
    Tweens::ColorTo(imgBg.Get(), kWhite, fadeDuration).OnComplete([this] { backgroundShown.Fire(); });
    return;
  }
  // The new picture is already in place, and the old one fades out on the fader. An earlier fade
  // must stop first, or two would drive the same alpha.
  Tweens::Kill(imgBgFader.Get());
  imgBgFader->SetSprite(previous);
  imgBgFader->SetEnabled(true);
  imgBgFader->SetAlpha(1);
  Tweens::Alpha(imgBgFader.Get(), 0, fadeDuration).OnComplete([this] { imgBgFader->SetEnabled(false); });
}

// --- Video

void CharacterBackdrop::RefreshBackgroundVideo(std::string path, bool withAudio, bool interactable) {
  // An empty path therefore just ends the current video.
  StopBackgroundVideo();
  if (!path.empty()) videoStart = Run(PlayBackgroundVideo(std::move(path), withAudio, interactable));
}

Routine CharacterBackdrop::PlayBackgroundVideo(std::string path, bool withAudio, bool interactable) {
  if (!bgVideo) bgVideo = VideoSurface::Create("RawBgVideo", &imgBg->GetNode());
  bgVideo->Player().SetMuted(!withAudio);
  co_await bgVideo->PlayLoop(path, fadeDuration, "角色背景视频准备超时，保持元素背景：", kBgVideoPrepareTimeout);
  // After a failed start the sound flag is taken back, so that the music isn't held for a silent
  // video, and videoChanged doesn't fire.
  if (!bgVideo->IsPrepared()) co_return SetSkinVideoAudio(false);
  SetSkinVideoAudio(withAudio);
  bgVideoInteractable = interactable;
  videoChanged.Fire();
}

void CharacterBackdrop::StopBackgroundVideo() {
  // The pending start ends before the release, so that it can't carry on with a released video.
  videoStart.End();
  if (!bgVideo) return;
  bgVideo->Release();
  // The player is used again for the next video, which must not inherit the double speed.
  SetFastForward(false);
  bgVideoInteractable = false;
  videoChanged.Fire();
}

void CharacterBackdrop::SetFastForward(bool fast) {
  if (bgVideo) bgVideo->Player().SetSpeed(fast ? kVideoFastForwardSpeed : 1);
}

// It stays on from one skin's video to the next, so that the music doesn't begin in between.
void CharacterBackdrop::SetSkinVideoAudio(bool on) {
  skinVideoAudio = on;
  RefreshMusic();
}

// A covered video rests. The music returns meanwhile, unless the panel in front has brought its own.
void CharacterBackdrop::RefreshMusic() {
  if (!bgVideo) return;
  // Only a video with sound counts as covered; a muted one plays on behind other panels.
  const bool covered = skinVideoAudio && bgVideo->IsCovered();
  bgVideo->Player().SetEnabled(!covered);
  // The pause ends without a sounding video, after a failure, or when covered with no music
  // current. Covered with music current, it stays as it was.
  if (!skinVideoAudio || bgVideo->Player().Failed() || (covered && !AudioManager::GetCurrentMusic()))
    musicPause.reset();
  else if (!covered && !musicPause)
    musicPause.emplace();
}

}  // namespace sixfold
