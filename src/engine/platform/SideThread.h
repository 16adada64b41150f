// A thread that runs tasks one after the other. Unlike a new thread for each task, it keeps its memory, and it does
// not have to wait while another thread loads a module.
#pragma once
#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

namespace sixfold {

class SideThread {
 public:
  // The future rethrows what the task throws. The destructor waits for all tasks.
  template <class F>
  std::future<void> Run(F task) {
    const std::lock_guard lock(mutex_);
    changed_.notify_one();
    return tasks_.emplace_back(std::move(task)).get_future();
  }

 private:
  void Work(const std::stop_token& stop) {
    for (std::unique_lock lock(mutex_); changed_.wait(lock, stop, [this] { return !tasks_.empty(); }); lock.lock()) {
      std::packaged_task<void()> task = std::move(tasks_.front());
      tasks_.pop_front();
      lock.unlock();
      task();
    }
  }

  std::mutex mutex_;
  std::condition_variable_any changed_;
  std::deque<std::packaged_task<void()>> tasks_;
  std::jthread thread_{[this](const std::stop_token& stop) { Work(stop); }};  // uses all the others
};

}  // namespace sixfold
