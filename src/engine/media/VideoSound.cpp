/*
 * Holds each sound track of a video in a buffer of full length, which DecodeMore fills from front
 * to back while Read mixes from it on another thread. The atomic decoded_ joins the two: it is
 * raised only after the samples are written, so Read can stop short of unfinished frames. Follow
 * hands over the video's clock, and Read keeps a position of its own close to it.
 */
#include "engine/media/VideoSound.h"

#include <algorithm>
#include <cmath>

#include "engine/media/VideoDecoder.h"

namespace sixfold {
namespace {
constexpr size_t kChannels = SoundOutput::kChannels;
}

// The buffers get their full size here and are not resized later, so Read can use them during
// decoding. One frame is the least, because positions are taken modulo the length.
VideoSound::VideoSound(double length, int tracks)
    : length_(std::max<size_t>(1, size_t(length * SoundOutput::kRate))), tracks_(size_t(tracks)) {
  for (Track& track : tracks_) track.samples.resize(length_ * kChannels);
}

void VideoSound::Follow(double moment, double speed, double end) { moment_ = moment, speed_ = speed, end_ = end; }

bool VideoSound::Lacks(double moment) const {
  constexpr double kAhead = 0.5;
  const double at = std::fmod(moment * SoundOutput::kRate, double(length_));
  return !Complete() && double(decoded_) < at + kAhead * SoundOutput::kRate;
}

void VideoSound::DecodeMore(VideoDecoder& decoder) {
  constexpr size_t kPart = SoundOutput::kRate / 5;
  const size_t from = decoded_, to = std::min(from + kPart, length_);
  for (size_t i = 0; i < tracks_.size(); ++i) {
    Track& track = tracks_[i];
    for (size_t at = from * kChannels; !track.over && at < to * kChannels;) {
      const size_t got = decoder.ReadSound(int(i), track.samples.data() + at, to * kChannels - at);
      // A track that ends early keeps the zeros it was created with, and decoded_ still advances
      // to the end.
      track.over = got == 0;
      at += got;
    }
  }
  decoded_ = to;
}

void VideoSound::Read(int16_t* samples, size_t count) {
  constexpr double kRate = SoundOutput::kRate, kMostApart = 0.1;
  std::fill_n(samples, count, int16_t(0));
  const double speed = speed_, moment = moment_, end = end_ * kRate;
  if (speed <= 0) return;
  // Small differences are left alone, as each correction is a jump in the sound.
  if (std::abs(at_ / kRate - moment) > kMostApart) at_ = std::round(moment * kRate);

  const size_t decoded = decoded_;
  for (size_t i = 0; i + 1 < count && at_ < end; i += kChannels, at_ += speed) {
    const double within = std::fmod(at_, double(length_));
    // The last frame blends into the first, so a loop has no step.
    const size_t step = size_t(within), next = step + 1 < length_ ? step + 1 : 0;
    if (step >= decoded || next >= decoded) continue;
    const float part = float(within - double(step));
    for (size_t channel = 0; channel < kChannels; ++channel) {
      float sum = 0;
      for (const Track& track : tracks_) {
        const float a = track.samples[step * kChannels + channel], b = track.samples[next * kChannels + channel];
        sum += (a + (b - a) * part) * track.volume;
      }
      samples[i + channel] = int16_t(std::clamp(sum, -32768.f, 32767.f));
    }
  }
}

}  // namespace sixfold
