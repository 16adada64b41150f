// A list of listeners. Firing iterates over a copy: a listener added meanwhile is called from the next firing on, and
// one whose owner is gone is skipped.
#pragma once
#include <functional>
#include <vector>

#include "engine/core/Flow.h"

namespace sixfold {

template <class... A>
class Signal {
 public:
  using Listener = std::function<void(A...)>;

  int Add(Listener listener) { return AddEntry({}, false, std::move(listener)); }
  // The listener is no longer called once its owner is destroyed.
  int Add(AnyRef owner, Listener listener) { return AddEntry(owner, true, std::move(listener)); }
  void Remove(int id) {
    std::erase_if(entries_, [&](const Entry& e) { return e.id == id; });
  }
  void RemoveOf(AnyRef owner) {
    std::erase_if(entries_, [&](const Entry& e) { return e.owned && e.owner == owner; });
  }
  void Clear() { entries_.clear(); }
  bool Empty() const { return entries_.empty(); }

  void Fire(A... args) {
    WakeAll(waiters_);
    if (entries_.empty()) return;
    const std::vector<Entry> all = entries_;
    for (const Entry& entry : all)
      if (!entry.owned || entry.owner) entry.listener(args...);
  }

  // co_await signal.Next(): until it fires once more.
  struct NextWait : Wait {
    Signal& signal;
    explicit NextWait(Signal& s) : signal(s) {}
    bool await_ready() const noexcept { return false; }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> h) {
      return Hang(h, signal.waiters_, false);
    }
    void await_resume() const noexcept {}
  };
  NextWait Next() { return NextWait(*this); }

 private:
  struct Entry {
    int id;
    AnyRef owner;
    bool owned;
    Listener listener;
  };
  int AddEntry(AnyRef owner, bool owned, Listener listener) {
    entries_.push_back({++last_, owner, owned, std::move(listener)});
    return last_;
  }
  std::vector<Entry> entries_;
  Link waiters_;
  int last_ = 0;
};

}  // namespace sixfold
