// A small thread pool for parallel loops and background tasks. For the drawing code only.
#pragma once
#include <atomic>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <type_traits>
#include <vector>

namespace sixfold::raster {

class Workers {
 public:
  // Including the calling thread. The others start with the first work.
  explicit Workers(int threads) : helpers_(size_t(threads - 1)) {}
  ~Workers();
  Workers(const Workers&) = delete;
  Workers& operator=(const Workers&) = delete;

  // Calls `work(index)` for 0 to count - 1, in parallel and in any order, and returns when all calls are done.
  template <class F>
  void Run(int count, F&& work) {
    using Work = std::remove_reference_t<F>;
    RunAll(count, [](void* context, int index) { (*static_cast<Work*>(context))(index); }, &work);
  }

  // Starts a task on another thread and returns at once. A task must not throw.
  void Post(std::function<void()> task);
  void RunPosted();  // runs the tasks that no thread has started yet

 private:
  void RunAll(int count, void (*call)(void*, int), void* context);
  void StartThreads();
  void WorkOff();

  // The upper half is the round's number, the lower half the pieces left. So a thread that wakes late can't take a
  // piece of another round by mistake, and no one has to wait for it.
  std::atomic<uint64_t> ticket_{0};
  std::atomic<uint32_t> round_{0};
  std::atomic<int> unfinished_{0};
  std::atomic<bool> over_{false};
  void (*call_)(void*, int) = nullptr;
  void* context_ = nullptr;
  std::mutex mutex_;  // for `posted_`
  std::deque<std::function<void()>> posted_;
  const size_t helpers_;
  std::vector<std::thread> threads_;
};

}  // namespace sixfold::raster
