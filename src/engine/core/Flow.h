// Coroutines. A Task is an asynchronous call that can't be cancelled. A Routine is a timed sequence that ends with its
// owner.
//
//   const bool yes = co_await Ask();  // a task starts when it is called
//   Routine PnlWin::Show() { co_await Seconds(0.3f); co_await Fade(); }
//   Run(Show());  // a routine starts when a component runs it
#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <ranges>
#include <string>
#include <utility>
#include <variant>

#include "engine/core/Log.h"
#include "engine/core/Object.h"

namespace sixfold {

class Component;

// --- Compile-time rules: parameters are passed by value and a lambda captures nothing. A member function's object is
// kept in memory.
template <class A>
concept PermanentPointer = std::is_pointer_v<A> && requires { sizeof(std::remove_pointer_t<A>); } &&
                           std::derived_from<std::remove_cv_t<std::remove_pointer_t<A>>, Permanent>;
template <class A>
concept Passable = !std::is_reference_v<A> && !std::ranges::view<A> &&
                   (!std::is_pointer_v<A> || PermanentPointer<A> || std::is_function_v<std::remove_pointer_t<A>>);
template <class A> concept Keepable =
    std::is_lvalue_reference_v<A> && (!requires { sizeof(std::remove_cvref_t<A>); } ||  // a lambda: not complete yet
                                      std::derived_from<std::remove_cvref_t<A>, Object> || requires(A a) { a.shared_from_this(); });
template <class... A>
struct CheckArguments {};
template <class First, class... Rest>
struct CheckArguments<First, Rest...> {
  static_assert(Passable<First> || Keepable<First>,
                "a coroutine takes values, and its class is an engine object or shared");
  static_assert((Passable<Rest> && ...), "a coroutine takes its parameters by value");
};

struct Keeper {  // keeps the object of a running member function in memory
  Shared<const Object> object;
  std::shared_ptr<const void> shared;
  Keeper() = default;
  template <class S>
  explicit Keeper(S& self) {
    if constexpr (std::derived_from<S, Object>)
      object = Shared<const Object>(&self);
    else if constexpr (requires { self.shared_from_this(); })
      shared = self.shared_from_this();
  }
};

// --- One run of a routine: its owner and its stack of nested routines. It is linked into the owner's list.
struct RunState : Link {
  int holds = 0, running = 0;
  bool ended = false;
  std::coroutine_handle<> root;
  Ref<Component> owner;
  Link watchers;
  void Hold() { ++holds; }
  void Release() {
    if (--holds == 0) delete this;
  }
  void Drive(std::coroutine_handle<> at);
  void End() {
    ended = true;
    if (!running) Close();
  }

 private:
  void Close();
};

// --- The base of all awaiters. It lives in the coroutine's frame, so destroying the coroutine cancels the wait.
struct Wait : Link {
  std::coroutine_handle<> waiter;
  RunState* run = nullptr;
  virtual bool Due() { return true; }
  virtual ~Wait() = default;
  void Resume();
  // Returns true if the coroutine was suspended and put on the list, false if the wait is already over.
  template <class P>
  bool Hang(std::coroutine_handle<P> h, Link& list, bool over) {
    waiter = h;
    if constexpr (requires { h.promise().run; }) run = h.promise().run;
    if (run && run->ended) return true;  // not listed: the code that drives the run frees it
    if (over) return false;
    list.PushBack(*this);
    return true;
  }
};
void WakeAll(Link& waiters);  // they resume in the running task step, or in the next one

// While one exists, waits for frames, conditions, seconds and tweens finish at once. This lets a whole battle run in
// one call.
class SynchronousScope {
 public:
  SynchronousScope() {
    if (depth_++ == 0) count_ = 0;
  }
  ~SynchronousScope();
  SynchronousScope(const SynchronousScope&) = delete;
  static bool Active() { return depth_ > 0; }
  static bool Passes(RunState* run);  // false after too many waits: the routine is endless

 private:
  static inline int depth_ = 0, count_ = 0;
};

// A wait for time to pass. Its list is polled once a frame.
struct TimeWait : Wait {
  bool await_ready() const noexcept { return false; }
  template <class P>
  bool await_suspend(std::coroutine_handle<P> h) {
    if (!SynchronousScope::Active()) return Hang(h, List(), false);
    RunState* own = nullptr;
    if constexpr (requires { h.promise().run; }) own = h.promise().run;
    return SynchronousScope::Passes(own) ? Hang(h, List(), true) : true;
  }
  void await_resume() const noexcept {}
  static Link& List();
};
struct NextFrame : TimeWait {};
struct Seconds : TimeWait {  // of game time
  explicit Seconds(float seconds);
  bool Due() override;
  double due;
};
struct RealSeconds : TimeWait {
  explicit RealSeconds(float seconds);
  bool Due() override;
  double due;
};
template <class F>
struct Until : TimeWait {  // polled at once, then once a frame
  explicit Until(F f) : condition(std::move(f)) {}
  template <class P>
  bool await_suspend(std::coroutine_handle<P> h) {
    return condition() ? Hang(h, List(), true) : TimeWait::await_suspend(h);
  }
  bool Due() override { return condition(); }
  F condition;
};

// --- Task
struct FrameEntry : Link {  // links all unfinished tasks, so that they can be freed on exit
  std::coroutine_handle<> frame;
  static Link& All();
};

template <class T>
struct TaskState {
  using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;
  int holds = 0;
  bool done = false, seen = false;
  std::optional<Value> value;
  std::exception_ptr error;
  Link waiters;
  void Hold() { ++holds; }
  void Release() {
    if (--holds == 0) delete this;
  }
  void Finish() {
    done = true;
    WakeAll(waiters);
  }
  ~TaskState() {
    if (error && !seen) Log::Error("an asynchronous step failed: " + DescribeError(error));
  }
};

template <class T = void>
class Task {
 public:
  Task() : state_(new TaskState<T>) {}  // unfinished until its source completes it
  explicit Task(Shared<TaskState<T>> state) : state_(std::move(state)) {}
  struct Awaiter : Wait {
    Shared<TaskState<T>> state;
    explicit Awaiter(Shared<TaskState<T>> s) : state(std::move(s)) {}
    bool await_ready() const noexcept { return false; }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> h) {
      return Hang(h, state->waiters, state->done);
    }
    T await_resume() {
      state->seen = true;
      if (state->error) std::rethrow_exception(state->error);
      if constexpr (!std::is_void_v<T>) return *state->value;
    }
  };
  Awaiter operator co_await() const { return Awaiter(state_); }
  bool Done() const { return state_->done; }
  bool Failed() const { return state_->error != nullptr; }
  // The result of a finished task. Rethrows its exception.
  decltype(auto) Result() const {
    state_->seen = true;
    if (state_->error) std::rethrow_exception(state_->error);
    if constexpr (!std::is_void_v<T>) return T(*state_->value);
  }

 private:
  template <class>
  friend class TaskSource;
  Shared<TaskState<T>> state_;
};

// A task that is completed manually, from a callback. Only the first completion counts.
template <class T = void>
class TaskSource {
 public:
  Task<T> GetTask() const { return task_; }
  template <class... V>
  void Complete(V&&... value) const {
    if (task_.state_->done) return;
    task_.state_->value.emplace(std::forward<V>(value)...);
    task_.state_->Finish();
  }
  void Fail(std::exception_ptr error) const {
    if (task_.state_->done) return;
    task_.state_->error = error;
    task_.state_->Finish();
  }

 private:
  Task<T> task_;
};

template <class T>
struct TaskPromiseBase {
  Shared<TaskState<T>> state{new TaskState<T>};
  Keeper keeper;
  FrameEntry entry;
  struct Last {  // doesn't suspend, so the frame is freed
    TaskState<T>* state;
    bool await_ready() const noexcept {
      state->Finish();
      return true;
    }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    void await_resume() const noexcept {}
  };
  std::suspend_never initial_suspend() noexcept { return {}; }
  Last final_suspend() noexcept { return {state.Get()}; }
  void unhandled_exception() { state->error = std::current_exception(); }
  Task<T> get_return_object() { return Task<T>(state); }
};
template <class T>
struct TaskPromise : TaskPromiseBase<T> {
  TaskPromise() { Enter(); }
  template <class S, class... A>
  explicit TaskPromise(S& self, A&...) {
    this->keeper = Keeper(self);
    Enter();
  }
  void Enter() {
    this->entry.frame = std::coroutine_handle<TaskPromise>::from_promise(*this);
    FrameEntry::All().PushBack(this->entry);
  }
  template <class V>
  void return_value(V&& value) {
    this->state->value.emplace(std::forward<V>(value));
  }
};
template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
  TaskPromise() { Enter(); }
  template <class S, class... A>
  explicit TaskPromise(S& self, A&...) {
    keeper = Keeper(self);
    Enter();
  }
  void Enter() {
    entry.frame = std::coroutine_handle<TaskPromise>::from_promise(*this);
    FrameEntry::All().PushBack(entry);
  }
  void return_void() {}
};

// --- Routine: starts only when a component runs it or another routine awaits it.
class [[nodiscard]] Routine {
 public:
  struct promise_type {
    RunState* run = nullptr;
    std::coroutine_handle<> caller;
    std::exception_ptr error;
    Keeper keeper;
    promise_type() = default;
    template <class S, class... A>
    explicit promise_type(S& self, A&...) : keeper(self) {}
    struct Last {
      bool await_ready() const noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> h) const noexcept {
        return h.promise().caller ? h.promise().caller : std::noop_coroutine();
      }
      void await_resume() const noexcept {}
    };
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    Last final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();
  };
  explicit Routine(std::coroutine_handle<promise_type> h) : handle_(h) {}
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine() {
    if (handle_) handle_.destroy();
  }
  struct Step {
    std::coroutine_handle<promise_type> child;
    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> h) const {
      child.promise().run = h.promise().run;
      child.promise().caller = h;
      return child;
    }
    void await_resume() const {
      if (child.promise().error) std::rethrow_exception(child.promise().error);
    }
  };
  Step operator co_await() && { return {handle_}; }

 private:
  friend class Component;
  std::coroutine_handle<promise_type> handle_;
};

// The handle of a started routine. Awaiting it only observes: if the awaiter ends, the routine keeps running.
class RoutineRun {
 public:
  RoutineRun() = default;
  explicit RoutineRun(RunState* state) : state_(state) {}
  bool Done() const { return !state_ || !state_->root; }
  void End() const {
    if (const Shared<RunState> state = state_) state->End();
  }
  struct Watch : Wait {
    Shared<RunState> state;
    explicit Watch(Shared<RunState> s) : state(std::move(s)) {}
    bool await_ready() const noexcept { return false; }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> h) {
      Link nobody;
      return Hang(h, state ? state->watchers : nobody, !state || !state->root);
    }
    void await_resume() const noexcept {}
  };
  Watch operator co_await() const { return Watch(state_); }

 private:
  Shared<RunState> state_;
};

}  // namespace sixfold

template <class T, class... A>
struct std::coroutine_traits<sixfold::Task<T>, A...> : sixfold::CheckArguments<A...> {
  using promise_type = sixfold::TaskPromise<T>;
};
template <class... A>
struct std::coroutine_traits<sixfold::Routine, A...> : sixfold::CheckArguments<A...> {
  using promise_type = sixfold::Routine::promise_type;
};
