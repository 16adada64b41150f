/*
 * Steps through sprites on a timer and reports the hit frame and the end, first to the template's
 * handler and then to the callback set in code. Update adds time scaled by playSpeed until one
 * frame time is full, then moves on by one sprite, wraps round or stops. Reaching the end leaves
 * the last sprite current, so Reset must come before Play to run a finished animation again.
 */
#include "shell/ui/SpriteAnimation.h"

#include "engine/core/World.h"

namespace sixfold {
namespace {

float FrameRate() {
  const int target = World::Get().targetFrameRate;
  return target > 0 ? float(target) : 60;
}

// The listener is copied: it may set another one or end the animation.
void Tell(const HandlerRef& handler, std::function<void()> listener) {
  handler.Invoke();
  if (listener) listener();
}

}  // namespace

void SpriteAnimation::Describe(Fields& fields) {
  fields("playOnAwake", playOnAwake)("isLoop", isLoop)("sprites", sprites)("playSpeed", playSpeed)("hitFrame",
                                                                                                   hitFrame);
  fields("still", still)("hasEnd", hasEnd)("onHit", hitHandler)("onEnd", endHandler);
}

void SpriteAnimation::Awake() {
  spriteRenderer = GetNode().GetOrAdd<SpriteRenderer>();
  UpdateFrameTime();
  // Needs the renderer to show the first sprite, and clears isPlaying, so it stands between the
  // two.
  Reset();
  if (playOnAwake) Play();
}

void SpriteAnimation::UpdateFrameTime() { frameTime = 1 / FrameRate(); }

void SpriteAnimation::Reset() {
  currentFrame = 0;
  timer = 0;
  isPlaying = false;
  ShowFrame();
}

void SpriteAnimation::Play() {
  if (sprites.empty()) return;
  UpdateFrameTime();
  isPlaying = true;
  ShowFrame();
}

void SpriteAnimation::Stop() { isPlaying = false; }

void SpriteAnimation::ShowFrame() {
  if (SpriteRenderer* shown = spriteRenderer.Get(); shown && !sprites.empty())
    shown->SetSprite(sprites[currentFrame].Get());
}

// At most one sprite further in each of the game's frames: what is left of the time is dropped.
void SpriteAnimation::Update() {
  if (!isPlaying || sprites.empty()) return;
  timer += Time::Delta() * playSpeed;
  if (timer < frameTime) return;
  timer = 0;
  if (currentFrame + 1 < int(sprites.size())) {
    ++currentFrame;
  } else {
    if (hasEnd) Tell(endHandler, onEnd);
    if (!isLoop) return Stop();
    currentFrame = 0;
  }
  // The default hitFrame of -1 matches no frame.
  if (currentFrame == hitFrame) Tell(hitHandler, onHit);
  // A listener may just have stopped or reset the animation; its choice of sprite then stands.
  if (isPlaying) ShowFrame();
}

float SpriteAnimation::GetDuration() const {
  // 30 sprites at 60 frames per second and speed 0.5 last 1 second. The floor avoids dividing by a
  // speed of zero.
  return sprites.empty() ? 0 : float(sprites.size()) / (FrameRate() * std::max(playSpeed, 0.01f));
}

const Sprite* SpriteAnimation::GetStill() const {
  if (sprites.empty()) return nullptr;
  // Ten sprites and no chosen index give 10 / 3 = 3; an index past the end becomes the last one.
  const size_t index = still < 0 ? sprites.size() / 3 : size_t(still);
  return sprites[std::min(index, sprites.size() - 1)].Get();
}

}  // namespace sixfold
