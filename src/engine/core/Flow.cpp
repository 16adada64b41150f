/*
 * Resumes coroutines when their waits are over and closes a routine's run once it has ended. Waits
 * on tasks and runs are handed to the World's ready list, not resumed on the spot.
 */
#include "engine/core/Flow.h"

#include "engine/core/Text.h"
#include "engine/core/World.h"

namespace sixfold {

void RunState::Drive(std::coroutine_handle<> at) {
  // The resumed code may drop the last other hold on this run.
  const Shared<RunState> keep(this);
  ++running;
  at.resume();
  // An inner call leaves the closing to the outermost one, as frames below it are still running.
  if (--running == 0 && root && (ended || root.done())) Close();
}

void RunState::Close() {
  if (!root) return;
  const Shared<RunState> keep(this);
  Unlink();
  std::exchange(root, {}).destroy();
  WakeAll(watchers);
  Release();
}

void Routine::promise_type::unhandled_exception() {
  if (caller)
    error = std::current_exception();
  else
    LogGuarded(run->owner.Get(), "routine", std::current_exception());
}

void Wait::Resume() {
  Unlink();
  if (run)
    run->Drive(waiter);
  else
    waiter.resume();
}

void WakeAll(Link& waiters) {
  if (!waiters.Empty()) World::Get().ready_.TakeAll(waiters);
}

Link& TimeWait::List() { return World::Get().timed_; }
Link& FrameEntry::All() { return World::Get().tasks_; }

Seconds::Seconds(float seconds) : due(World::Get().time + seconds) {}
bool Seconds::Due() { return World::Get().time >= due; }
RealSeconds::RealSeconds(float seconds) : due(World::Get().realTime + seconds) {}
bool RealSeconds::Due() { return World::Get().realTime >= due; }

bool SynchronousScope::Passes(RunState* run) {
  constexpr int kMostWaits = 100'000;
  if (++count_ <= kMostWaits) return true;
  if (count_ == kMostWaits + 1)
    Log::Error(
        Format("[Skill] 手动泵协程超过 {0} 次仍未完成，已强制中断（可能存在真实的帧等待/死循环）。", kMostWaits));
  if (run) run->ended = true;
  return false;
}

SynchronousScope::~SynchronousScope() {
  // Only the outermost scope runs the ready waits, while it still counts as active.
  if (depth_ == 1) World::Get().RunReady();
  --depth_;
}

}  // namespace sixfold
