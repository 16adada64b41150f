/*
 * Drives a video player and the raw image that shows its texture. Prepare releases the previous
 * clip, fits the node to the parent, attaches clip and texture and waits; Play then starts the
 * player and fades the image in from alpha 0. Release undoes both and leaves the surface ready for
 * the next Prepare. PlayLoop chains these steps, while PlayOnce and PlayToEnd expect a prepared
 * clip.
 */
#include "shell/ui/VideoSurface.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/media/VideoClip.h"
#include "engine/ui/Graphic.h"
#include "shell/AudioManager.h"
#include "shell/MusicPause.h"
#include "shell/UIManager.h"
#include "shell/ui/CoverSize.h"

namespace sixfold {
namespace {

// A panel's ground is its own picture or its first child's. A panel that is still fading in counts too.
bool HidesTheScreen(const Node& panel) {
  const Vec2 screen = panel.Parent()->Size();
  const auto isGround = [screen](const Node* node) {
    const Image* image = node ? node->Get<Image>() : nullptr;
    const Vec2 size = node ? node->Size() : Vec2{};
    return image && image->Live() && image->Alpha() >= 1 && size.x >= screen.x && size.y >= screen.y;
  };
  return isGround(&panel) || isGround(panel.Child(0));
}

}  // namespace

VideoSurface* VideoSurface::Create(std::string name, Node* parent) {
  Node* node = Node::Create(std::move(name), parent);
  node->MoveToFirst();
  return node->Add<VideoSurface>();
}

void VideoSurface::Awake() {
  image = GetNode().GetOrAdd<RawImage>();
  player = GetNode().GetOrAdd<VideoPlayer>();
  image->SetTapTarget(false);
  image->SetAlpha(0);
}

bool VideoSurface::IsCovered() const {
  if (!UIManager::Existing()) return false;
  bool isInFront = false;
  // The flag is set after the test, so the panel that satisfies Below is not tested itself. Those
  // that follow it are, in its own layer and in the later ones.
  for (const CanvasEnum layer : {CanvasEnum::Main, CanvasEnum::Normal, CanvasEnum::Top})
    if (const Node* canvas = UIManager::CanvasOf(layer))
      for (const Node* panel : canvas->Children()) {
        if (isInFront && HidesTheScreen(*panel)) return true;
        isInFront = isInFront || GetNode().Below(*panel);
      }
  return false;
}

Routine VideoSurface::Prepare(const VideoClip* clip, float seconds) {
  Release();
  if (!clip) co_return;
  // At least 2 by 2, so that a clip without a size gives CoverSize no zero.
  const Vec2 picture{float(std::max(2, clip->width)), float(std::max(2, clip->height))};
  GetNode().SetSize(CoverSize(picture, GetNode().Parent()));
  player->SetClip(clip);
  image->SetTexture(player->GetTexture());
  player->Prepare();
  const double deadline = Time::Now() + seconds;
  // Failure and timeout end the wait just as success does, so the caller has to ask IsPrepared
  // afterwards.
  co_await Until([this, deadline] { return player->IsPrepared() || player->Failed() || Time::Now() >= deadline; });
}

bool VideoSurface::IsPrepared() const { return player && player->IsPrepared(); }

Tween VideoSurface::Play(float fadeSeconds) {
  AudioManager::RegisterVideoPlayer(player.Get());
  player->Play();
  return Tweens::Alpha(image.Get(), 1, fadeSeconds);
}

Routine VideoSurface::PlayOnce(float fadeSeconds, std::function<bool()> skip) {
  // Lives in the coroutine's frame, so it lasts across the wait until the video is over.
  const MusicPause silence;
  co_await PlayToEnd(fadeSeconds, skip);
}

Routine VideoSurface::PlayToEnd(float fadeSeconds, std::function<bool()> skip) {
  Play(fadeSeconds);
  // A clip of 10 seconds gets 12.
  double left = player->Clip()->length + 2;  // for a video that never reports its end
  while (player->IsPlaying() && left > 0 && !(skip && skip())) {
    co_await NextFrame();
    // Paused time is not taken off, so a long pause cannot use up the limit.
    if (!World::Get().Paused()) left -= Time::Delta();
  }
}

Routine VideoSurface::PlayLoop(std::string address, float fadeSeconds, std::string timeoutWarning,
                               float prepareSeconds) {
  const VideoClip* clip = Assets::Load<VideoClip>(address);
  if (!clip) co_return;
  player->SetLoop(true);
  co_await Prepare(clip, prepareSeconds);
  if (IsPrepared()) {
    Play(fadeSeconds);
    co_return;
  }
  Log::Warning(timeoutWarning + address);
  Release();
}

Tween VideoSurface::FadeOut(float seconds) {
  // A fade-in that is still running would pull the alpha the other way.
  Tweens::Kill(image.Get());
  return Tweens::Alpha(image.Get(), 0, seconds);
}

void VideoSurface::Release() {
  if (player) player->SetClip(nullptr);
  if (!image) return;
  // The fade has to stop before the alpha is set to 0, or it would raise it again.
  Tweens::Kill(image.Get());
  image->SetTexture(nullptr);
  image->SetAlpha(0);
}

}  // namespace sixfold
