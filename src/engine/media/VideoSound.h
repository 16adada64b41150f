// A video's sound. It is kept in memory once decoded, so that it can loop, seek and change speed without a gap.
#pragma once
#include <atomic>
#include <vector>

#include "engine/media/SoundOutput.h"

namespace sixfold {

class VideoDecoder;

class VideoSound : public SoundFeed {
 public:
  VideoSound(double length, int tracks);

  // --- On the game's thread, once a frame: the video's position, speed and end
  void Follow(double moment, double speed, double end);
  void SetVolume(int track, float volume) { tracks_[size_t(track)].volume = volume; }
  int TrackCount() const { return int(tracks_.size()); }

  // --- The decoder's thread
  bool Complete() const { return decoded_ == length_; }
  bool Lacks(double moment) const;         // true if that part will be heard soon and isn't decoded yet
  void DecodeMore(VideoDecoder& decoder);  // a fraction of a second

  // --- The device's thread
  void Read(int16_t* samples, size_t count) override;

 private:
  struct Track {
    std::vector<int16_t> samples;
    std::atomic<float> volume = 1;
    bool over = false;
  };
  const size_t length_;  // in sample frames, each with a left and a right sample
  std::vector<Track> tracks_;
  std::atomic<size_t> decoded_ = 0;  // of all tracks
  std::atomic<double> moment_ = 0, speed_ = 0, end_ = 0;
  double at_ = 0;  // in sample frames; keeps counting across loops
};

}  // namespace sixfold
