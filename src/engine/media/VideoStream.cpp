/*
 * Decodes a video on its own thread, which sleeps until pictures or sound are wanted. Take and
 * WaitFor set the wanted moment and wake it; it then decodes one picture or one part of the sound
 * and checks again. The mutex guards what both sides use, but is not held during decoding, so the
 * game's thread need not wait for a codec. An exception on the thread ends it and becomes the
 * Failed state with its message.
 */
#include "engine/media/VideoStream.h"

#include <cmath>

#include "engine/media/VideoClip.h"
#include "engine/media/VideoDecoder.h"
#include "engine/platform/Module.h"

namespace sixfold {

std::unique_ptr<VideoDecoder> VideoDecoder::Open(const std::string& path) {
  using OpenDecoder = VideoDecoder*(const char*);
  // Looked up once and kept, even if nothing was found.
  static const auto open = reinterpret_cast<OpenDecoder*>(FindInModule("video", "OpenVideoDecoder"));
  if (!open) throw std::runtime_error("there are no libraries for videos");
  return std::unique_ptr<VideoDecoder>(open(path.c_str()));
}

VideoStream::VideoStream(const VideoClip& clip)
    : path_(clip.path), length_(clip.length), thread_([this](const std::stop_token& stop) { Run(stop); }) {}

VideoStream::State VideoStream::GetState() const {
  const std::lock_guard lock(mutex_);
  return state_;
}

std::string VideoStream::Error() const {
  const std::lock_guard lock(mutex_);
  return error_;
}

bool VideoStream::Over() const {
  const std::lock_guard lock(mutex_);
  return over_;
}

std::optional<VideoPicture> VideoStream::Take(double moment) {
  std::optional<VideoPicture> taken;
  const std::lock_guard lock(mutex_);
  wanted_ = moment;
  // Pictures that were passed over are dropped, and the newest one that has begun is returned.
  while (!pictures_.empty() && pictures_.front().start <= moment) {
    taken = std::move(pictures_.front().picture);
    pictures_.pop_front();
  }
  changed_.notify_all();
  return taken;
}

std::shared_ptr<VideoSound> VideoStream::OpenSound() {
  const std::lock_guard lock(mutex_);
  // Created at the first call; from then on Decode sees it and has sound to work on as well.
  if (!sound_ && soundTracks_ > 0) sound_ = std::make_shared<VideoSound>(length_, soundTracks_);
  changed_.notify_all();
  return sound_;
}

namespace {
constexpr std::chrono::seconds kLongestWait(20);
}

void VideoStream::WaitUntilOpen() const {
  std::unique_lock lock(mutex_);
  changed_.wait_for(lock, kLongestWait, [this] { return state_ != State::Opening; });
}

void VideoStream::WaitFor(double moment) {
  std::unique_lock lock(mutex_);
  wanted_ = moment;
  changed_.notify_all();
  changed_.wait_for(lock, kLongestWait,
                    [&] { return state_ == State::Failed || (!pictures_.empty() && pictures_.back().start > moment); });
}

// --- The thread

void VideoStream::Run(const std::stop_token& stop) {
  std::string error;
  try {
    Decode(stop);
  } catch (const std::exception& failure) {
    error = failure.what();
  }
  const std::lock_guard lock(mutex_);
  if (!error.empty()) state_ = State::Failed;
  error_ = std::move(error);
  over_ = true;
  changed_.notify_all();
}

bool VideoStream::PictureWanted() const {
  constexpr size_t kAhead = 3;
  // Beyond three pictures, decoding goes on only while even the newest is not later than the
  // wanted moment.
  return pictures_.size() < kAhead || pictures_.back().start <= wanted_;
}

void VideoStream::Decode(const std::stop_token& stop) {
  const std::unique_ptr<VideoDecoder> decoder = VideoDecoder::Open(path_);
  while (true) {
    std::unique_lock lock(mutex_);
    soundTracks_ = decoder->SoundTracks();
    const auto work = [this] { return PictureWanted() || (sound_ && !sound_->Complete()); };
    changed_.wait(lock, stop, work);
    if (stop.stop_requested()) return;
    const std::shared_ptr<VideoSound> sound = sound_;
    // Sound goes first when it is about to run out, or when enough pictures are waiting.
    const bool soundFirst = sound && (sound->Lacks(wanted_) || !PictureWanted());
    lock.unlock();
    if (soundFirst)
      sound->DecodeMore(*decoder);
    else
      DecodePicture(*decoder);
  }
}

void VideoStream::DecodePicture(VideoDecoder& decoder) {
  constexpr double kFar = 1;  // seconds that are not caught up with by decoding every picture
  mutex_.lock();
  const double wanted = wanted_;
  mutex_.unlock();
  if (const double pass = std::floor(wanted / length_); pass > pass_) StartPass(decoder, pass);
  // With a length of 10, a wanted moment of 25 in pass 2 becomes 5 within the file.
  if (wanted > last_ + kFar) decoder.SkipTo(wanted - pass_ * length_);

  Picture next;
  if (!decoder.Next(next.picture, next.start)) {
    // Without this, a file that yields no pictures would be restarted forever.
    if (passIsEmpty_) throw std::runtime_error("there are no pictures in it");
    return StartPass(decoder, pass_ + 1);
  }
  passIsEmpty_ = false;
  // Such a picture would overlap the next loop, which begins at exactly this length.
  if (next.start >= length_) return;
  next.start += pass_ * length_;
  last_ = next.start;
  const std::lock_guard lock(mutex_);
  if (next.start <= wanted_) pictures_.clear();  // those came too late
  pictures_.push_back(std::move(next));
  state_ = State::Ready;
  changed_.notify_all();
}

void VideoStream::StartPass(VideoDecoder& decoder, double pass) {
  decoder.Restart();
  pass_ = pass;
  last_ = pass * length_;
  passIsEmpty_ = true;
}

}  // namespace sixfold
