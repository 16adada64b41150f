// Brings work from other threads to the main thread.
#pragma once
#include <functional>

namespace sixfold {

class MainThread {
 public:
  static void Post(std::function<void()> work);  // from any thread
  static void RunPosted();                       // once a frame; what is posted meanwhile waits for the next
};

}  // namespace sixfold
