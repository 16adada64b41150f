/*
 * Moves a video's time on with the frames and lets sound and pictures follow it. `Prepare` opens a
 * stream and registers with `MediaSystem`, which then calls `Step` and `ShowPicture`. `Step` waits
 * for the stream to open, then advances `moment`, which counts on across loops while `pass` tells
 * the current one. A new clip, destruction and failure all go through `Stop`, which hands the
 * stream back to `MediaSystem` to end.
 */
#include "engine/media/VideoPlayer.h"

#include <algorithm>
#include <limits>

#include "engine/core/World.h"
#include "engine/draw/Texture.h"
#include "engine/media/MediaSystem.h"
#include "engine/media/VideoClip.h"
#include "engine/media/VideoStream.h"
#include "engine/platform/SystemClock.h"

namespace sixfold {
namespace {

constexpr double kHair = 0.001;  // sums of many frames' times are not exact

}  // namespace

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::SetClip(const VideoClip* other) {
  Stop();
  clip = other;
  texture = clip ? Texture::Dynamic({float(clip->width), float(clip->height)}) : nullptr;
}

void VideoPlayer::OnDestroy() { SetClip(nullptr); }

void VideoPlayer::Prepare() {
  if (state == State::Preparing || state == State::Prepared) return;
  Stop();
  state = State::Preparing;
  openedAt = Time::RealNow();
  // Without a clip the player is still added, so that the next `Step` reports the failure.
  if (clip) stream = std::make_unique<VideoStream>(*clip);
  MediaSystem::Add(this);
}

void VideoPlayer::Play() {
  Prepare();
  // If a clip of 10 seconds has ended at 10, `pass` becomes 1 and `moment` 10, so `Position` is 0
  // again. After a mere `Pause`, both stay as they are.
  if (clip && moment >= PassEnd() - kHair) moment = ++pass * double(clip->length);
  playing = true;
}

void VideoPlayer::Pause() {
  playing = false;
  PlaySound(0);
}

void VideoPlayer::Stop() {
  if (sound) SoundOutput::Current().Remove(sound);
  sound = nullptr;
  if (stream) MediaSystem::Retire(std::move(stream));
  if (texture) texture->SetPicture(VideoPicture());
  state = State::Idle;
  error.clear();
  playing = false;
  pass = 0;
  moment = 0;
}

double VideoPlayer::PassEnd() const { return clip ? (pass + 1) * double(clip->length) : 0; }
double VideoPlayer::Position() const { return clip ? moment - pass * double(clip->length) : 0; }

void VideoPlayer::SetVolume(float volume) { volumes = {std::clamp(volume, 0.f, 1.f)}; }

void VideoPlayer::SetVolume(int track, float volume) {
  if (track < 0) return;
  const size_t place = size_t(track);
  // From {1}, setting track 2 to 0.5 gives {1, 1, 0.5, 1}: the extra entry keeps the old value for
  // further tracks.
  if (volumes.size() < place + 2) volumes.resize(place + 2, volumes.back());
  volumes[place] = std::clamp(volume, 0.f, 1.f);
}

float VideoPlayer::Volume(int track) const { return volumes[std::min(size_t(std::max(track, 0)), volumes.size() - 1)]; }

// --- Once a frame

void VideoPlayer::Step(double seconds) {
  if (state == State::Preparing) FinishPreparing();
  // Checked after preparing, which may have failed, or a listener of `prepared` may have stopped
  // the player.
  if (state != State::Prepared) return;
  if (stream->GetState() == VideoStream::State::Failed) return Fail(stream->Error());
  PlaySound(playing && seconds > 0 ? speed * Time::Scale() : 0);
  if (!playing) return;
  moment += seconds * std::max(speed, 0.f);
  if (moment < PassEnd() - kHair) return;
  if (loop) {
    // Worked out from the total, as one long frame may skip passes: at 25 seconds, a clip of 10
    // seconds is in pass 2.
    pass = int((moment + kHair) / clip->length);
  } else {
    moment = PassEnd();
    playing = false;
  }
  ended.Fire();
}

void VideoPlayer::FinishPreparing() {
  if (!stream) return Fail("there is no clip");
  if (SystemClock::IsManual()) {
    if (Time::RealNow() < openedAt + *openingTime) return;
    // Blocks, so that on a manual clock the frame in which the clip gets ready doesn't depend on
    // the stream's speed.
    stream->WaitUntilOpen();
  }
  switch (stream->GetState()) {
    case VideoStream::State::Opening:
      return;
    case VideoStream::State::Failed:
      return Fail(stream->Error());
    case VideoStream::State::Ready:
      state = State::Prepared;
      prepared.Fire();
  }
}

void VideoPlayer::Fail(const std::string& reason) {
  if (clip) Log::Error("视频无法播放：" + clip->address + " " + reason);
  // `Stop` resets `state` and `error`, so they are set after it, and before listeners can ask for
  // them.
  Stop();
  state = State::Failed;
  error = reason;
  failed.Fire(reason);
  if (Failed()) ended.Fire();  // unless a listener has started something else
}

void VideoPlayer::PlaySound(float rate) {
  SoundOutput& output = SoundOutput::Current();
  if (rate > 0 && !muted && !sound && output.Audible()) {
    sound = stream->OpenSound();
    if (sound) output.Add(sound);
  }
  if (!sound) return;
  for (int i = 0; i < sound->TrackCount(); ++i) sound->SetVolume(i, muted ? 0 : Volume(i));
  sound->Follow(moment, rate, loop ? std::numeric_limits<double>::infinity() : PassEnd());
}

void VideoPlayer::ShowPicture() {
  if (state != State::Prepared) return;
  // The last picture stays at the end, though the next pass is decoded already.
  const double shown = loop && playing ? moment + kHair : std::min(moment + kHair, PassEnd() - kHair);
  if (SystemClock::IsManual()) stream->WaitFor(shown);
  if (std::optional<VideoPicture> picture = stream->Take(shown)) texture->SetPicture(std::move(*picture));
}

}  // namespace sixfold
