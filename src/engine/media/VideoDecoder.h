// Decodes videos. The implementation is in a module that is loaded with the first video. Not thread-safe.
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/draw/Texture.h"

namespace sixfold {

class VideoDecoder {
 public:
  // Throws std::runtime_error if the file is not a video or the libraries are missing.
  static std::unique_ptr<VideoDecoder> Open(const std::string& path);
  virtual ~VideoDecoder() = default;

  // The next picture and where it begins, in seconds. False at the end.
  virtual bool Next(VideoPicture& picture, double& start) = 0;
  virtual void Restart() = 0;
  // Skips ahead, decoding only what the picture at that moment needs.
  virtual void SkipTo(double moment) = 0;

  virtual int SoundTracks() const = 0;
  // The next samples of a track for SoundOutput's feeds, `room` of them at most. 0 at its end.
  virtual size_t ReadSound(int track, int16_t* samples, size_t room) = 0;
};

}  // namespace sixfold
