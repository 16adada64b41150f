#include "engine/draw/Workers.h"

namespace sixfold::raster {

Workers::Workers(int threads) {
  for (int i = 1; i < threads; ++i) {
    threads_.emplace_back([this] {
      for (uint32_t seen = 0; !over_;) {
        round_.wait(seen);
        seen = round_;
        WorkOff();
      }
    });
  }
}

Workers::~Workers() {
  over_ = true;
  ++round_;
  round_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

void Workers::RunAll(int count, void (*call)(void*, int), void* context) {
  if (threads_.empty() || count <= 1) {
    for (int i = 0; i < count; ++i) call(context, i);
    return;
  }
  call_ = call, context_ = context;
  unfinished_ = count;
  ticket_ = ((ticket_ >> 32) + 1) << 32 | uint32_t(count);
  ++round_;
  round_.notify_all();
  WorkOff();
  for (int left; (left = unfinished_) != 0;) unfinished_.wait(left);
}

void Workers::WorkOff() {
  for (uint64_t ticket = ticket_; uint32_t(ticket) != 0;) {
    if (!ticket_.compare_exchange_weak(ticket, ticket - 1)) continue;
    call_(context_, int(uint32_t(ticket) - 1));
    if (--unfinished_ == 0) unfinished_.notify_all();
    ticket = ticket_;
  }
}

}  // namespace sixfold::raster
