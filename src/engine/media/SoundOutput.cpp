/*
 * Chooses the sound output and keeps slow device work away from the caller. `Real` creates the
 * output on first use and keeps it until `Close`. If SDL's video is running, it is a
 * `SoundThread`, whose methods mostly just queue an order; its thread opens the device and carries
 * the orders out one by one, as they came. Otherwise it is the silent base class.
 */
#include "engine/media/SoundOutput.h"

#include <SDL.h>

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

#include "engine/platform/Module.h"

namespace sixfold {
namespace {

std::unique_ptr<SoundOutput> OpenDevice() {
  using OpenOutput = SoundOutput*();
  const auto open = reinterpret_cast<OpenOutput*>(FindInModule("sound", "OpenSoundOutput"));
  SoundOutput* opened = open ? open() : nullptr;
  return opened ? std::unique_ptr<SoundOutput>(opened) : std::make_unique<SoundOutput>();
}

// Opening the device and reading a clip for the first time take longer than a frame: a thread does it.
class SoundThread final : public SoundOutput {
 public:
  // Answers without waiting for the device, so it is true even if `OpenDevice` falls back to
  // silence.
  bool Audible() const override { return true; }
  void Play(int voice, const AudioClip& clip, float volume, bool loop) override {
    // The clip is captured by reference, unlike the rest, and must still exist when the order is
    // carried out.
    Post([=, &clip](SoundOutput& device) { device.Play(voice, clip, volume, loop); });
  }
  void Stop(int voice) override {
    Post([=](SoundOutput& device) { device.Stop(voice); });
  }
  void SetVolume(int voice, float volume) override {
    Post([=](SoundOutput& device) { device.SetVolume(voice, volume); });
  }
  void Pause(bool paused) override {
    Post([=](SoundOutput& device) { device.Pause(paused); });
  }
  void Add(std::shared_ptr<SoundFeed> feed) override {
    Post([feed](SoundOutput& device) { device.Add(feed); });
  }
  void Remove(std::shared_ptr<SoundFeed> feed) override {
    Post([feed](SoundOutput& device) { device.Remove(feed); });
  }

 private:
  using Order = std::function<void(SoundOutput&)>;

  void Post(Order order) {
    const std::lock_guard lock(mutex_);
    orders_.push_back(std::move(order));
    changed_.notify_one();
  }

  void Run(const std::stop_token& stop) {
    const std::unique_ptr<SoundOutput> device = OpenDevice();
    std::unique_lock lock(mutex_);
    // A stop request ends the wait too; orders still queued are then dropped.
    while (changed_.wait(lock, stop, [this] { return !orders_.empty(); }) && !stop.stop_requested()) {
      const Order order = std::move(orders_.front());
      orders_.pop_front();
      // Unlocked, so that `Post` doesn't have to wait while the device is busy with an order.
      lock.unlock();
      order(*device);
      lock.lock();
    }
  }

  std::mutex mutex_;
  std::condition_variable_any changed_;
  std::deque<Order> orders_;
  // Declared last, so it starts when the queue exists and, on destruction, is stopped and joined
  // before the queue goes.
  std::jthread thread_{[this](const std::stop_token& stop) {
    Run(stop);
    SDL_TLSCleanup();  // SDL frees its error buffer only for threads that it started
  }};  // uses all the others
};

std::unique_ptr<SoundOutput>& Opened() {
  static std::unique_ptr<SoundOutput> output;
  return output;
}

}  // namespace

SoundOutput& SoundOutput::Real() {
  std::unique_ptr<SoundOutput>& output = Opened();
  if (!output && SDL_WasInit(SDL_INIT_VIDEO)) output = std::make_unique<SoundThread>();
  if (!output) output = std::make_unique<SoundOutput>();
  return *output;
}

void SoundOutput::Close() { Opened().reset(); }

}  // namespace sixfold
