/*
 * Keeps the list of running tweens and drives them once per frame. StartTween puts each new state
 * on the list, and the handles share ownership of it, so options, Kill and queries work on the
 * same state that Step advances. Sequences are tweens themselves; their steps stay out of the
 * frame loop once marked as nested. Callbacks may start new tweens at almost any point, so the
 * loops go by index and entries are removed only in TidyRunning, after the frame's loop or at the
 * world's end.
 */
#include "engine/tween/Tween.h"

#include "engine/tween/TweenState.h"

namespace sixfold {
namespace {

// In the order of their making: of two that move the same value, the newer one is seen.
std::vector<std::shared_ptr<TweenState>>& Running() {
  static std::vector<std::shared_ptr<TweenState>> running;
  return running;
}

// Lets go of those that have ended or became steps of sequences. What their closures held may start new ones.
void TidyRunning() {
  // The ended ones are moved out of the running list before any closure is released, because a
  // tween started by a destructor would otherwise change the list in the middle of the work.
  static std::vector<std::shared_ptr<TweenState>> ended;
  auto& running = Running();
  size_t kept = 0;
  // Swapping forward keeps the order of the remaining ones, which decides whose value is seen: A,
  // ended B, C becomes A, C, B.
  for (auto& tween : running)
    if (!tween->gone && !tween->nested) std::swap(running[kept++], tween);
  if (kept == running.size()) return;
  std::move(running.begin() + ptrdiff_t(kept), running.end(), std::back_inserter(ended));
  running.resize(kept);
  // A nested step only leaves the list. Its sequence still needs its callbacks, so it isn't
  // cleared.
  for (const auto& tween : ended)
    if (tween->gone) tween->Clear();
  ended.clear();
}

}  // namespace

Tween StartTween(std::shared_ptr<TweenState> state) {
  // Step compares this frame with the current one, to give a new tween no time in the frame it was
  // made.
  state->born = World::Get().frame;
  Running().push_back(state);
  return Tween(std::move(state));
}

// --- Handles

Tween& Tween::SetDelay(float seconds) {
  // An empty tween takes no delay, since it is meant to end at once.
  if (state_ && !state_->empty) state_->delay = std::max(seconds, 0.0f);
  return *this;
}
Tween& Tween::SetEase(Ease ease, float overshoot) {
  if (state_) state_->ease = ease, state_->overshoot = overshoot;
  return *this;
}
Tween& Tween::SetLoops(int loops, LoopType type) {
  if (state_) state_->loops = loops, state_->loopType = type;
  return *this;
}
Tween& Tween::SetRealTime(bool realTime) {
  if (state_) state_->realTime = realTime;
  return *this;
}
Tween& Tween::BindTo(const Node* owner) {
  if (state_) state_->owner = owner;
  return *this;
}
Tween& Tween::BindTo(const Component* owner) {
  if (state_) state_->owner = owner;
  return *this;
}
Tween& Tween::OnStart(std::function<void()> callback) {
  if (state_) state_->onStart = std::move(callback);
  return *this;
}
Tween& Tween::OnStep(std::function<void()> callback) {
  if (state_) state_->onStep = std::move(callback);
  return *this;
}
Tween& Tween::OnComplete(std::function<void()> callback) {
  if (state_) state_->onComplete = std::move(callback);
  return *this;
}
Tween& Tween::OnEnd(std::function<void()> callback) {
  if (state_) state_->onEnd = std::move(callback);
  return *this;
}

bool Tween::Active() const { return state_ && !state_->over; }
void Tween::Kill(bool complete) {
  // The copy keeps the state alive if a callback resets or overwrites this handle while End runs.
  if (const auto keep = state_) keep->End(complete);
}
void Tween::Complete() { Kill(true); }
void Tween::Pause() {
  if (state_) state_->paused = true;
}
void Tween::Play() {
  if (state_) state_->paused = false;
}
float Tween::Duration() const { return state_ ? float(state_->duration) : 0; }

// An empty tween is ended right here, so that whoever awaits it doesn't wait for the next frame.
bool Tween::Awaiter::Over() const {
  if (state && state->empty) state->End(true);
  return !state || state->over;
}
// Needs a state; await_suspend asks for it only after Over() was false, which rules out null.
Link& Tween::Awaiter::Waiters() const { return state->waiters; }
void Tween::Awaiter::CompleteNow() const {
  if (state) state->End(true);
}

// --- Sequences

Sequence::Sequence() : Tween(StartTween(std::make_shared<SequenceState>())) {}

// The cast holds because the constructor makes a SequenceState.
SequenceState& Sequence::Steps() const { return static_cast<SequenceState&>(*state_); }

// Moves last to the present end first, so this step and any Join after it begin there.
Sequence& Sequence::Append(Tween tween) {
  Steps().last = Steps().duration;
  return Join(std::move(tween));
}
Sequence& Sequence::Join(Tween tween) { return Insert(float(Steps().last), std::move(tween)); }
Sequence& Sequence::Insert(float at, Tween tween) {
  if (tween.state_) Steps().Add(at, std::move(tween.state_), nullptr);
  return *this;
}
// With a duration of 1, an interval of 0.5 leaves last at 1 and the duration at 1.5: a Join then
// starts together with the interval, an Append after it.
Sequence& Sequence::AppendInterval(float seconds) {
  Steps().last = Steps().duration;
  Steps().duration += std::max(seconds, 0.0f);
  return *this;
}
Sequence& Sequence::AppendCallback(std::function<void()> callback) {
  Steps().last = Steps().duration;
  return InsertCallback(float(Steps().last), std::move(callback));
}
Sequence& Sequence::InsertCallback(float at, std::function<void()> callback) {
  Steps().Add(at, nullptr, std::move(callback));
  return *this;
}

// --- All of them

int Tweens::Kill(const Object* target, bool complete) {
  if (!target) return 0;
  int ended = 0;
  auto& running = Running();  // grows while callbacks run; what they start is not meant
  // Nested steps are reached through the EndOf of their sequence; ending them here as well would
  // count them twice.
  for (size_t i = 0, n = running.size(); i < n; ++i)
    if (!running[i]->nested) ended += running[i]->EndOf(target->Id(), complete);
  return ended;
}

bool Tweens::Moving(const Object* target) {
  const auto moves = [&](const auto& tween) { return !tween->nested && tween->Moving(target->Id()); };
  return target && std::any_of(Running().begin(), Running().end(), moves);
}

void Tweens::Install(World& world) {
  // The deleter of a shared pointer runs even when the pointer is null. It is held by the step's
  // closure, so the tweens are killed and released when the world drops that step.
  const auto forget = [](void*) {
    KillAll();
    TidyRunning();
  };
  world.AddStep(FrameStep::Tweens, [atWorldsEnd = std::shared_ptr<void>(nullptr, forget)] { Step(); });
}

void Tweens::Step() {
  const World& world = World::Get();
  auto& running = Running();
  // The count is fixed up front, so tweens started by callbacks wait for the next frame. The
  // reference below stays valid if the list grows, because the list holds pointers to the states.
  for (size_t i = 0, n = running.size(); i < n; ++i) {
    TweenState& tween = *running[i];
    // A paused tween is still advanced once Lost() is true, otherwise the pause would keep it in
    // the list.
    if (tween.nested || tween.gone || (tween.paused && !tween.Lost())) continue;
    const bool justMade = tween.born == world.frame;  // its time begins now
    tween.Advance(justMade ? 0 : tween.realTime ? world.realDelta : world.delta);
  }
  TidyRunning();
}

void Tweens::KillAll() {
  TweenState::silent = true;
  auto& running = Running();
  // Unlike in Kill, the size is read anew each time, so tweens added during the loop are ended
  // too.
  for (size_t i = 0; i < running.size(); ++i) running[i]->End(false);
  TweenState::silent = false;
}

}  // namespace sixfold
