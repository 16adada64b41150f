// A few threads that share out numbered pieces of work. For the drawing code only.
#pragma once
#include <atomic>
#include <cstdint>
#include <thread>
#include <type_traits>
#include <vector>

namespace sixfold::raster {

class Workers {
 public:
  explicit Workers(int threads);  // the caller's included
  ~Workers();
  Workers(const Workers&) = delete;
  Workers& operator=(const Workers&) = delete;

  // Calls `work(index)` for 0 to count - 1, side by side and in any order, and returns when all are done.
  template <class F>
  void Run(int count, F&& work) {
    using Work = std::remove_reference_t<F>;
    RunAll(count, [](void* context, int index) { (*static_cast<Work*>(context))(index); }, &work);
  }

 private:
  void RunAll(int count, void (*call)(void*, int), void* context);
  void WorkOff();

  // The round in the upper half, pieces still to be taken in the lower: a thread that wakes late takes none of another
  // round by mistake, and nobody waits for it.
  std::atomic<uint64_t> ticket_{0};
  std::atomic<uint32_t> round_{0};
  std::atomic<int> unfinished_{0};
  std::atomic<bool> over_{false};
  void (*call_)(void*, int) = nullptr;
  void* context_ = nullptr;
  std::vector<std::thread> threads_;
};

}  // namespace sixfold::raster
