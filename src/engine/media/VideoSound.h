// A video's sound, kept whole once it is decoded, so that it loops, jumps and changes its speed without a gap.
#pragma once
#include <atomic>
#include <vector>

#include "engine/media/SoundOutput.h"

namespace sixfold {

class VideoDecoder;

class VideoSound : public SoundFeed {
 public:
  VideoSound(double length, int tracks);

  // --- The game's thread, once a frame: where the pictures are, how fast they go, and where they end
  void Follow(double moment, double speed, double end);
  void SetVolume(int track, float volume) { tracks_[size_t(track)].volume = volume; }
  int TrackCount() const { return int(tracks_.size()); }

  // --- The decoder's thread
  bool Complete() const { return decoded_ == length_; }
  bool Lacks(double moment) const;         // that part of the clip is soon to be heard and not there yet
  void DecodeMore(VideoDecoder& decoder);  // a fraction of a second

  // --- The device's thread
  void Read(int16_t* samples, size_t count) override;

 private:
  struct Track {
    std::vector<int16_t> samples;
    std::atomic<float> volume = 1;
    bool over = false;
  };
  const size_t length_;  // steps of the device; each has a sample for the left and one for the right
  std::vector<Track> tracks_;
  std::atomic<size_t> decoded_ = 0;  // of all tracks
  std::atomic<double> moment_ = 0, speed_ = 0, end_ = 0;
  double at_ = 0;  // in steps, running on from pass to pass
};

}  // namespace sixfold
