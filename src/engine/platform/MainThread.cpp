#include "engine/platform/MainThread.h"

#include <exception>
#include <mutex>
#include <vector>

#include "engine/core/Log.h"

namespace sixfold {
namespace {

struct Queue {
  std::mutex mutex;
  std::vector<std::function<void()>> work;
};
Queue& Posted() {
  static Queue* queue = new Queue;  // outlives the threads that may still post while the program ends
  return *queue;
}

}  // namespace

void MainThread::Post(std::function<void()> work) {
  std::lock_guard lock(Posted().mutex);
  Posted().work.push_back(std::move(work));
}

void MainThread::RunPosted() {
  std::vector<std::function<void()>> due;
  {
    std::lock_guard lock(Posted().mutex);
    due.swap(Posted().work);
  }
  for (const auto& work : due) {
    try {
      work();
    } catch (...) {
      Log::Error("主线程任务出错: " + DescribeError(std::current_exception()));
    }
  }
}

}  // namespace sixfold
