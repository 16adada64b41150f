// Reads videos. The body lies in a module that is loaded with the first one. Used by one thread at a time.
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/draw/Texture.h"

namespace sixfold {

class VideoDecoder {
 public:
  // Raises std::runtime_error for what is no video, or without the libraries.
  static std::unique_ptr<VideoDecoder> Open(const std::string& path);
  virtual ~VideoDecoder() = default;

  // The next picture and where it begins, in seconds. False at the end.
  virtual bool Next(VideoPicture& picture, double& start) = 0;
  virtual void Restart() = 0;
  // Leaves out what need not be decoded for the picture of that moment.
  virtual void SkipTo(double moment) = 0;

  virtual int SoundTracks() const = 0;
  // The next samples of a track for SoundOutput's feeds, `room` of them at most. 0 at its end.
  virtual size_t ReadSound(int track, int16_t* samples, size_t room) = 0;
};

}  // namespace sixfold
