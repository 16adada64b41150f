// A video being decoded on a thread of its own, a few pictures ahead. For VideoPlayer only.
//
// Its time keeps counting across loops: the second loop begins at the clip's length. The next loop is always decoded
// ahead.
#pragma once
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "engine/draw/Texture.h"
#include "engine/media/VideoSound.h"

namespace sixfold {

struct VideoClip;

class VideoStream {
 public:
  explicit VideoStream(const VideoClip& clip);

  enum class State { Opening, Ready, Failed };
  State GetState() const;
  std::string Error() const;

  // The picture for that moment. Empty if the last one is still current or the right one isn't decoded yet.
  std::optional<VideoPicture> Take(double moment);
  // Call once it is ready. Starts decoding the sound; null if the clip is silent.
  std::shared_ptr<VideoSound> OpenSound();

  // For a manual clock: blocks until the thread has caught up, as it would have in real time.
  void WaitUntilOpen() const;
  void WaitFor(double moment);

  void End() { thread_.request_stop(); }  // unlike the destructor, doesn't wait for the thread
  bool Over() const;                      // the thread has ended

 private:
  struct Picture {
    double start;
    VideoPicture picture;
  };
  void Run(const std::stop_token& stop);
  void Decode(const std::stop_token& stop);
  void DecodePicture(VideoDecoder& decoder);
  void StartPass(VideoDecoder& decoder, double pass);
  bool PictureWanted() const;

  const std::string path_;
  const double length_;

  mutable std::mutex mutex_;
  mutable std::condition_variable_any changed_;
  State state_ = State::Opening;
  std::string error_;
  std::deque<Picture> pictures_;
  double wanted_ = 0;
  int soundTracks_ = 0;
  std::shared_ptr<VideoSound> sound_;
  bool over_ = false;

  // Used only by the thread: the number of finished loops, and the start time of the newest picture.
  double pass_ = 0, last_ = 0;
  bool passIsEmpty_ = true;
  std::jthread thread_;  // declared last, because it uses all other members
};

}  // namespace sixfold
