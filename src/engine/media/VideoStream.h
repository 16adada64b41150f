// A video being decoded on a thread of its own, a few pictures ahead. For VideoPlayer only.
//
// Its time runs on from pass to pass: the second showing begins at the clip's length. The next pass is decoded in time,
// whether it follows at once or later.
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

  // The picture of that moment. None: the one that was taken last still holds, or the right one is not there yet.
  std::optional<VideoPicture> Take(double moment);
  // Once it is ready: decodes the sound from now on. None when the clip has none.
  std::shared_ptr<VideoSound> OpenSound();

  // For a clock that is moved by hand: gives the thread the time that it would have had.
  void WaitUntilOpen() const;
  void WaitFor(double moment);

  void End() { thread_.request_stop(); }  // does not wait for the thread, as the destructor does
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

  // The thread's own: how many passes lie behind, and where the newest picture begins.
  double pass_ = 0, last_ = 0;
  bool passIsEmpty_ = true;
  std::jthread thread_;  // uses all the others
};

}  // namespace sixfold
