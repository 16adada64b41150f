// Static state that lasts for one run of the game and is never saved: a list's filter, "reopen this panel in town".
// It returns to its initial value when a new World is made, so a test that restarts the game in the same process sees
// what a player sees after a real restart.
//
//   static inline PerRun<bool> reopenPanel;
//   *reopenPanel = true;
#pragma once

namespace sixfold {

int RunNumber();  // how many worlds this process has made

template <class T>
class PerRun {
 public:
  constexpr explicit PerRun(const T& initial = T()) : initial_(initial), value_(initial) {}

  T& operator*() {
    if (run_ != RunNumber()) {
      run_ = RunNumber();
      value_ = initial_;
    }
    return value_;
  }
  T* operator->() { return &**this; }

 private:
  T initial_, value_;
  int run_ = 0;
};

}  // namespace sixfold
