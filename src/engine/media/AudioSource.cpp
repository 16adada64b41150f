/*
 * Plays clips by the clock: `Begin` hands the clip to the current `SoundOutput` under a voice
 * number and works out `endsAt`, and `IsPlaying` only compares that with real time. Nothing is
 * reported back from the output. Changing the clip, disabling the source and starting again all go
 * through `Stop` first.
 */
#include "engine/media/AudioSource.h"

#include <algorithm>
#include <limits>

#include "engine/core/World.h"
#include "engine/media/AudioClip.h"
#include "engine/media/SoundOutput.h"

namespace sixfold {

void AudioSource::Describe(Fields& fields) {
  fields("clip", clip)("volume", volume)("loop", loop)("playOnWake", playOnWake);
}

void AudioSource::OnEnable() {
  if (playOnWake) Play();
}

void AudioSource::OnDisable() { Stop(); }

const AudioClip* AudioSource::Clip() const { return clip.Get(); }

void AudioSource::SetClip(const AudioClip* other) {
  if (other == clip.Get()) return;
  Stop();
  clip = AudioClipRef(other);
  voice = 0;
}

void AudioSource::Play() { Begin(true); }
void AudioSource::Continue() { Begin(!loop); }

void AudioSource::Begin(bool anew) {
  Stop();
  const AudioClip* played = clip.Get();
  if (!played) return;
  static int lastVoice = 0;
  // The counter is shared by all sources, so that their numbers differ. `Continue` keeps the old
  // number for a loop, which lets the output go on where it stopped.
  if (anew || voice == 0) voice = ++lastVoice;
  SoundOutput::Current().Play(voice, *played, volume, loop);
  endsAt = loop ? std::numeric_limits<double>::infinity() : Time::RealNow() + played->length;
}

bool AudioSource::IsPlaying() const { return Time::RealNow() < endsAt; }

// A voice that is over by the clock may still have its last samples in the device: it ends by itself.
void AudioSource::Stop() {
  if (IsPlaying()) SoundOutput::Current().Stop(voice);
  endsAt = 0;
}

void AudioSource::SetVolume(float value) {
  volume = std::clamp(value, 0.f, 1.f);
  if (IsPlaying()) SoundOutput::Current().SetVolume(voice, volume);
}

void AudioListener::OnPause(bool paused) { SoundOutput::Current().Pause(paused); }

}  // namespace sixfold
