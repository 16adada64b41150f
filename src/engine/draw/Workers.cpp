/*
 * Shares out work between the calling thread and helpers that sleep on `round_`. New work raises
 * `round_`; a woken helper first takes loop pieces through `ticket_`, then posted tasks from the
 * queue. `RunAll` works along and returns once `unfinished_` is 0.
 */
#include "engine/draw/Workers.h"

namespace sixfold::raster {

void Workers::StartThreads() {
  while (threads_.size() < helpers_) {
    threads_.emplace_back([this] {
      for (uint32_t seen = 0; !over_;) {
        round_.wait(seen);
        seen = round_;
        WorkOff();
        RunPosted();
      }
    });
  }
}

Workers::~Workers() {
  RunPosted();
  over_ = true;
  ++round_;
  round_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

void Workers::Post(std::function<void()> task) {
  StartThreads();
  std::unique_lock lock(mutex_);
  posted_.push_back(std::move(task));
  lock.unlock();
  ++round_;
  round_.notify_one();
}

void Workers::RunPosted() {
  for (std::unique_lock lock(mutex_); !posted_.empty(); lock.lock()) {
    const std::function<void()> task = std::move(posted_.front());
    posted_.pop_front();
    lock.unlock();
    task();
  }
}

void Workers::RunAll(int count, void (*call)(void*, int), void* context) {
  if (helpers_ == 0 || count <= 1) {
    for (int i = 0; i < count; ++i) call(context, i);
    return;
  }
  StartThreads();
  call_ = call, context_ = context;
  unfinished_ = count;
  // Stored after the others, since a helper still in `WorkOff` may take a piece at once and then
  // needs `call_`, `context_` and `unfinished_`.
  ticket_ = ((ticket_ >> 32) + 1) << 32 | uint32_t(count);
  ++round_;
  round_.notify_all();
  WorkOff();
  for (int left; (left = unfinished_) != 0;) unfinished_.wait(left);
}

void Workers::WorkOff() {
  for (uint64_t ticket = ticket_; uint32_t(ticket) != 0;) {
    if (!ticket_.compare_exchange_weak(ticket, ticket - 1)) continue;
    // With a count of 3, the pieces are taken as 2, 1, 0.
    call_(context_, int(uint32_t(ticket) - 1));
    if (--unfinished_ == 0) unfinished_.notify_all();
    ticket = ticket_;
  }
}

}  // namespace sixfold::raster
