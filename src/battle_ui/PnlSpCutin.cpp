/*
 * Presents a skill cut-in or a character reveal, as a video or as an animated picture. Play goes
 * through candidates in order and stops at the first that is shown, while PlayReveal can show a
 * video and then a picture. Both use PlayVideoCutin and PlayCutinSequence, which begin with Begin
 * and finish with End, so an older presentation cannot hide a newer one. videoPlayed tells Play
 * how a video went, and externalSkipRequested carries a tap on the skip button to whatever is
 * running.
 */
#include "battle_ui/PnlSpCutin.h"

#include "battle/Character.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterSkinConfig.h"
#include "engine/core/Log.h"
#include "engine/media/VideoClip.h"
#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/GameSettings.h"
#include "shell/ui/VideoSurface.h"

namespace sixfold {
namespace {

struct Candidate {
  std::string path;
  // fullscreen matters for pictures only; the video path never reads it.
  bool isVideo = false, fullscreen = false;
};

// The skin's own art comes first, unless the character looks like somebody else for the moment.
std::vector<Candidate> CandidatesOf(const CharacterData& character, const std::string& spritePath,
                                    const std::string& videoPath) {
  std::vector<Candidate> all;
  // With a skin the order is skin video, skin picture, given video, given picture. A skin picture
  // that loads therefore wins over the given video. Empty paths are dropped at the end, and videos
  // too if the settings skip them.
  if (!character.AppliedSkinId().empty() && !character.HasVisualOverride())
    if (const auto* skin = ConfigManager::GetCharacterSkinConfig(character.CharacterId(), character.AppliedSkinId()))
      all = {{skin->spVideoPath, true}, {skin->spSpritePath, false, skin->isFullScreen}};
  all.push_back({videoPath, true});
  all.push_back({spritePath});
  std::erase_if(all,
                [](const Candidate& one) { return one.path.empty() || (one.isVideo && GameSettings::SkipSpVideo()); });
  return all;
}

}  // namespace

void PnlSpCutin::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgMask", imgMask)("imgSpeedline", imgSpeedline)("imgCutin", imgCutin)("txtSkillName", txtSkillName);
  fields("imgRays", imgRays)("imgFlash", imgFlash)("flashDuration", flashDuration)("inDuration", inDuration);
  fields("holdDuration", holdDuration)("outDuration", outDuration)("maskAlpha", maskAlpha);
  fields("speedlineAlpha", speedlineAlpha)("impactStartScale", impactStartScale)("maxCutinScale", maxCutinScale);
  fields("videoPrepareTimeout", videoPrepareTimeout)("videoFadeDuration", videoFadeDuration);
  fields("videoBlackInDuration", videoBlackInDuration)("enableVideoClickSkip", enableVideoClickSkip);
}

void PnlSpCutin::Awake() {
  EnsureBound();
  SetActive(false);
}

void PnlSpCutin::BeforeDestroy() {
  sequence.Kill();
  // The mask is also faded by tweens outside the sequence, so killing the sequence does not stop
  // them.
  Tweens::Kill(imgMask.Get());
  if (rawVideo) rawVideo->Release();
}

// --- What is shown

// A skip that nothing honoured is forgotten; one that comes while a picture loads counts.
Routine PnlSpCutin::Play(Ref<Character> owner, std::string skillName, std::string spSpritePath,
                         std::string spVideoPath) {
  externalSkipRequested = false;
  const std::shared_ptr<CharacterData> character = owner ? owner->Data() : nullptr;
  if (!character) co_return;
  // The button may still be there from an earlier reveal.
  SetSkipAllVisible(false);
  for (const Candidate& one : CandidatesOf(*character, spSpritePath, spVideoPath)) {
    if (one.isVideo) {
      const VideoClip* clip = Assets::Load<VideoClip>(one.path);
      if (!clip) continue;
      co_await PlayVideoCutin(clip, false);
      // Still false if the clip was not ready in time; the next candidate then gets its turn.
      if (videoPlayed) co_return;
    } else if (const Sprite* sprite = Assets::Load<Sprite>(one.path)) {
      co_await PlayCutinSequence(sprite, skillName, {.fullscreen = one.fullscreen});
      co_return;
    }
  }
  // The last resort is the character's ordinary picture. If that is missing too, nothing is shown.
  const std::string own = character->SpritePath();
  if (const Sprite* sprite = own.empty() ? nullptr : Assets::Load<Sprite>(own))
    co_await PlayCutinSequence(sprite, skillName, {});
}

Routine PnlSpCutin::PlayReveal(std::string displayName, std::string spritePath, std::string videoPath,
                               std::function<void()> onSkipAll) {
  externalSkipRequested = false;
  onSkipAllRequested = std::move(onSkipAll);
  SetSkipAllVisible(onSkipAllRequested != nullptr);
  // Unlike in Play, the video does not replace the picture: the picture follows it.
  if (const VideoClip* clip = videoPath.empty() ? nullptr : Assets::Load<VideoClip>(videoPath))
    co_await PlayVideoCutin(clip, true);
  if (const Sprite* sprite = spritePath.empty() ? nullptr : Assets::Load<Sprite>(spritePath)) {
    AudioManager::PlaySummonSound();
    co_await PlayCutinSequence(sprite, displayName, {.useSpeedline = false, .allowClickSkip = true});
  }
}

// Cuts off whatever is running, blanks all graphics so nothing of it remains, and returns a number
// for End. If presentation 2 starts while 1 is still unwinding, End(1) sees 2 and leaves the panel
// active.
int PnlSpCutin::Begin() {
  sequence.Kill();
  SetActive(true);
  GetNode().MoveToLast();
  Tweens::Kill(imgMask.Get());
  for (Graphic* graphic : std::initializer_list<Graphic*>{imgMask.Get(), imgFlash.Get(), imgSpeedline.Get(),
                                                          imgRays.Get(), imgCutin.Get(), txtSkillName.Get()})
    if (graphic) graphic->SetAlpha(0);
  return ++presentations;
}

// A newer presentation keeps the panel.
void PnlSpCutin::End(int presentation) {
  if (presentation == presentations) SetActive(false);
}

Routine PnlSpCutin::PlayCutinSequence(const Sprite* sprite, std::string title, Look look) {
  const int presentation = Begin();
  const Vec2 size = GetNode().Size();
  // Falls back to a fixed size while the panel has none, since the scaling and slides below depend
  // on it.
  const float width = size.x > 0 ? size.x : 1920, height = size.y > 0 ? size.y : 2800;
  Node& portrait = imgCutin->GetNode();
  imgCutin->SetSprite(sprite);
  imgCutin->SetKeepAspect(true);
  imgCutin->SetNativeSize();
  // Enlarges the native size until it covers the panel, keeping its proportions. A 1000 x 1000
  // picture on 1920 x 2800 has ratios 1.92 and 2.8; the larger gives 2800 x 2800, which overlaps
  // the sides.
  if (const Vec2 own = portrait.Size(); look.fullscreen && own.x > 0 && own.y > 0)
    portrait.SetSize(own * std::max(width / own.x, height / own.y));
  portrait.SetAnchoredPosition({0, -30});
  portrait.SetScale(impactStartScale);
  portrait.SetRotation(0);
  txtSkillName->SetText(title);
  Node& name = txtSkillName->GetNode();
  // Starts half a panel to the left; BuildSequence slides it to x = 0.
  name.SetAnchoredPosition({-width / 2, name.AnchoredPosition().y});

  // Waits on its own copy, because a newer presentation kills this tween and puts another into
  // sequence. The loop then ends instead of following the new one.
  Tween shown = sequence = BuildSequence(width, look.useSpeedline);
  while (shown.Active()) {
    const bool isSkipped = (look.allowClickSkip && Input::PressedNow()) || ConsumeExternalSkip();
    co_await NextFrame();
    if (isSkipped) shown.Complete();  // not before what follows is there: the stage behind would flash
  }
  End(presentation);
}

// Behind the picture are speed lines, or for a reveal turning rays.
Tween PnlSpCutin::BuildSequence(float width, bool useSpeedline) {
  Image *mask = imgMask.Get(), *flash = imgFlash.Get(), *cutin = imgCutin.Get();
  Image* lines = useSpeedline ? imgSpeedline.Get() : imgRays.Get();
  Node* portrait = &cutin->GetNode();
  Text* title = txtSkillName.Get();
  Sequence steps;
  // The flash rises for 40% of its time and falls for 60%, and the mask darkens as it falls.
  steps.Append(Tweens::Alpha(flash, 0.85f, flashDuration * 0.4f));
  steps.Append(Tweens::Alpha(flash, 0, flashDuration * 0.6f));
  steps.Join(Tweens::Alpha(mask, maskAlpha, flashDuration));

  steps.Append(Tweens::ScaleTo(portrait, 1, inDuration).SetEase(Ease::InCubic));
  steps.Join(Tweens::Alpha(cutin, 1, inDuration * 0.6f));
  steps.Join(Tweens::Alpha(lines, speedlineAlpha, inDuration * 0.6f));

  steps.Append(Tweens::MoveX(&title->GetNode(), 0, 0.16f).SetEase(Ease::OutCubic));
  steps.Join(Tweens::Alpha(title, 1, 0.14f));

  // The picture keeps growing slowly through the hold, so it never stands still.
  steps.Append(Tweens::ScaleTo(portrait, maxCutinScale, holdDuration).SetEase(Ease::Linear));
  steps.Join(Tweens::Alpha(lines, speedlineAlpha * 0.85f, holdDuration).SetEase(Ease::Linear));

  // Leaves to the left by 0.55 of the width, 1056 units on a 1920 panel.
  steps.Append(Tweens::MoveX(portrait, -0.55f * width, outDuration).SetEase(Ease::InCubic));
  steps.Join(Tweens::Alpha(cutin, 0, outDuration));
  steps.Join(Tweens::Alpha(lines, 0, outDuration));
  steps.Join(Tweens::Alpha(title, 0, outDuration * 0.7f));
  steps.Join(Tweens::Alpha(mask, 0, outDuration));
  // Added last because the rays turn from start to end, and the full duration is known only once
  // all other steps are in.
  if (!useSpeedline) steps.Insert(0, Tweens::RotateBy(&lines->GetNode(), -40, steps.Duration()).SetEase(Ease::Linear));
  return steps;
}

Routine PnlSpCutin::PlayVideoCutin(const VideoClip* clip, bool isReveal) {
  videoPlayed = false;
  const int presentation = Begin();
  // Created once and reused. It sits right after the mask among the siblings, so the black lies
  // behind the video.
  if (!rawVideo) {
    rawVideo = VideoSurface::Create("RawVideo", &GetNode());
    rawVideo->GetNode().MoveAfter(imgMask->GetNode());
  }
  // One deadline covers loading and blackening: if Prepare uses up the whole timeout, the wait for
  // the mask ends at once.
  const double deadline = Time::Now() + videoPrepareTimeout;
  const Tween blackIn = Tweens::Alpha(imgMask.Get(), 1, videoBlackInDuration);
  co_await rawVideo->Prepare(clip, videoPrepareTimeout);
  co_await Until([blackIn, deadline] { return !blackIn.Active() || Time::Now() >= deadline; });
  if (!rawVideo->IsPrepared()) {
    Log::Warning("SP演出视频准备超时，回退立绘：" + std::string(clip->Name()));
    // The mask may still be darkening; without the kill the tween would overwrite the reset and
    // leave the screen black.
    Tweens::Kill(imgMask.Get());
    imgMask->SetAlpha(0);
    rawVideo->Release();
    End(presentation);
    co_return;
  }
  // A pause of the world ends a skill video but not a reveal.
  co_await rawVideo->PlayOnce(videoFadeDuration, [this, isReveal] {
    return (enableVideoClickSkip && Input::PressedNow()) || ConsumeExternalSkip() ||
           (!isReveal && World::Get().Paused());
  });
  // Not awaited, so the mask clears together with the video's fade-out of the same length.
  Tweens::Alpha(imgMask.Get(), 0, videoFadeDuration);
  co_await rawVideo->FadeOut(videoFadeDuration);
  rawVideo->Release();
  End(presentation);
  // Set after a skipped video as well, so Play does not go on to a picture.
  videoPlayed = true;
}

// --- The button that skips all reveals to come

void PnlSpCutin::SetSkipAllVisible(bool visible) {
  if (visible) EnsureSkipAllButton();
  // Hiding never creates the button; before its first use there is nothing to hide.
  if (!skipAllRoot) return;
  skipAllRoot->SetActive(visible);
  skipAllRoot->MoveToLast();
}

void PnlSpCutin::EnsureSkipAllButton() {
  if (skipAllRoot) return;
  Node* root = Node::Create("BtnSkipAll", &GetNode());
  skipAllRoot = root;
  root->SetAnchors({1, 1}, {1, 1});
  root->SetAnchoredPosition({-160, -100});
  root->SetSize({440, 130});
  // Draws nothing and only gives the button an area to tap.
  root->Add<Image>()->SetAlpha(0);
  Bind(root->Add<Button>(), [this] {
    // The flag ends the presentation now running, and the callback lets the caller drop those to
    // come. It is called through a copy, since it may lead to onSkipAllRequested being replaced.
    externalSkipRequested = true;
    if (const auto skipAll = onSkipAllRequested) skipAll();
  });
  Node* label = Node::Create("TxtSkipAll", root);
  label->Stretch();
  Text* text = label->Add<Text>();
  if (txtSkillName) text->SetStyle(txtSkillName->Style());
  text->SetText("跳 过");
  text->SetFontSize(64);
  text->SetAlign(Align::MiddleCenter);
  text->SetColor({1, 0.9f, 0.55f, 1});
  text->SetOutline(kBlack, 6);
  text->SetTapTarget(false);
}

}  // namespace sixfold
