/*
 * Moves tweens and sequences along their own time. Advance adds seconds to a tween's time; Forward
 * splits that into a delay and legs of one duration, and hands the progress in each leg to the
 * Show hook. A sequence is a tween too: its Show turns progress into a position, and GoTo takes
 * the steps there with Forward or Back. Callbacks can end the tween that runs them, so Forward and
 * GoTo keep looking at `over`.
 */
#include "engine/tween/TweenState.h"

#include "engine/core/Log.h"

namespace sixfold {

bool TweenState::Anchor::Gone() const {
  if (!set) return false;
  const Object* at = Object::Find(ref.id);
  return !at || (node ? static_cast<const Node*>(at)->Destroyed() : static_cast<const Component*>(at)->Destroyed());
}

const Component* TweenState::Anchor::Where() const {
  const Object* at = set ? Object::Find(ref.id) : nullptr;
  if (!at || !node) return static_cast<const Component*>(at);
  const auto& components = static_cast<const Node*>(at)->Components();
  return components.empty() ? nullptr : components.front();
}

// Out of its place while it runs: it may set another one, or end the tween.
void TweenState::Call(std::function<void()>& callback) {
  if (!callback || silent) return;
  std::function<void()> call = std::exchange(callback, nullptr);
  const Component* at = target.Where();
  Guard(at ? at : owner.Where(), "tween", call);
  if (!callback) callback = std::move(call);
}

// --- Along its time

void TweenState::Advance(double seconds) {
  // Two durations are one round trip of a Yoyo, so the remainder keeps the direction: with a
  // duration of 1, 7.5 seconds become 1.5.
  if (Endless() && seconds > 2 * duration) seconds = std::fmod(seconds, 2 * duration);  // nobody saw those loops
  Forward(time + seconds, Calls::Run);
}

// One call can pass several legs. With delay 0.5, duration 1 and two loops, going to 1.7 shows the
// end of leg 0, runs onStep, then shows 0.2 of leg 1. A duration of 0 fails the test for a part of
// a leg, so nothing is divided by it.
void TweenState::Forward(double to, Calls calls) {
  if (over) return;
  if (Lost()) return End(false);
  time = to;
  if (time < delay - kHair) return;
  if (!moving) {
    moving = true;
    Begin();
    if (calls == Calls::Run) Call(onStart);
  }
  while (!over) {
    const double past = time - delay - duration * leg;
    if (past < duration - kHair) return ShowPart(past / duration, calls);
    ShowPart(1, calls);
    if (over) return;
    ++leg;
    if (calls == Calls::Run) Call(onStep);
    if (over) return;
    if (leg >= Legs()) return Finish(true, calls);
    NextLeg();
  }
}

void TweenState::Back(double to, Calls calls) {
  if (gone) return;
  over = false;
  time = std::max(to, 0.0);
  if (!moving) return;
  const double past = time - delay;
  // At the very end the quotient equals Legs(); the cap keeps the last leg, with a part of 1,
  // instead of a leg too many.
  leg = past > 0 ? std::min(int(past / duration), Legs() - 1) : 0;
  ShowPart(past > 0 ? past / duration - leg : 0, calls);
  // Back at its start it counts as not begun, so the next Forward calls Begin and reads the start
  // values again.
  moving = past > 0;
}

void TweenState::ShowPart(double part, Calls calls) {
  const bool mirrored = loopType == LoopType::Yoyo && leg % 2 == 1;
  Show(float(mirrored ? 1 - part : part), calls);
}

void TweenState::Finish(bool complete, Calls calls) {
  over = true;
  // Set before Leave, since a sequence ends its steps there only when it is gone. A nested tween
  // stays available for its sequence's next loop.
  if (!nested) gone = true;
  Leave();
  if (calls == Calls::Run) {
    if (complete) Call(onComplete);
    Call(onEnd);
  }
  WakeAll(waiters);
}

void TweenState::End(bool complete) {
  if (complete && !Endless()) Forward(Total(), Calls::Run);
  if (gone) return;
  gone = true;
  if (over)
    Leave();
  else
    Finish(false, Calls::Run);
}

int TweenState::EndOf(ObjectId id, bool complete) {
  if (gone || !Concerns(id)) return 0;
  const int counted = over ? 0 : 1;
  End(complete);
  return counted;
}

void TweenState::Again() {
  moving = false, over = gone, carried = true;
  time = 0, leg = 0;
}

void TweenState::Clear() { onStart = onStep = onComplete = onEnd = nullptr; }

// --- Sequences

void SequenceState::Add(double at, std::shared_ptr<TweenState> tween, std::function<void()> call) {
  if (moving || gone) return Log::Warning("a running sequence takes no more steps");
  at = std::max(at, 0.0);
  double end = at;
  if (tween) {
    if (tween->nested || tween->gone || tween.get() == this) return;
    if (tween->Endless()) {
      Log::Warning("an endless tween runs once within a sequence");
      tween->loops = 1;
    }
    tween->nested = true;
    end += tween->Total();
  }
  duration = std::max(duration, end);
  // upper_bound puts a step behind those with the same start, so they run in the order they were
  // added.
  const auto place =
      std::upper_bound(items_.begin(), items_.end(), at, [](double t, const Item& i) { return t < i.at; });
  items_.insert(place, {at, std::move(tween), std::move(call)});
}

void SequenceState::Show(float part, Calls calls) { GoTo(std::clamp(Ease01(part), 0.0f, 1.0f) * duration, calls); }

void SequenceState::GoTo(double to, Calls calls) {
  const bool back = to < position_;
  position_ = to;
  if (!back) {
    for (size_t i = 0; i < items_.size() && !over && items_[i].at <= to + kHair; ++i) {
      Item& item = items_[i];
      if (item.tween)
        item.tween->Forward(to - item.at, calls);
      else if (!std::exchange(item.passed, true) && calls == Calls::Run)
        Call(item.call);
    }
    return;
  }
  for (size_t i = items_.size(); i-- > 0 && !over;) {
    Item& item = items_[i];
    if (item.tween) {
      // Steps that ended before the new position keep their end values: a step from 1 to 3 is left
      // alone on the way from 5 to 4, and is stepped back once the position falls below 3.
      if (to <= item.at || to < item.at + item.tween->Total()) item.tween->Back(to - item.at, calls);
    } else if (item.passed && to <= item.at) {
      item.passed = false;
      // At the turning points it has run, or is about to.
      if (calls == Calls::Run && item.at > 0 && item.at < duration) Call(item.call);
    }
  }
}

void SequenceState::NextLeg() {
  if (loopType == LoopType::Restart) GoTo(0, Calls::Skip);  // which gives the first start values back
  if (loopType == LoopType::Incremental) StepsAgain();
}

void SequenceState::Again() {
  TweenState::Again();
  StepsAgain();
}

void SequenceState::StepsAgain() {
  for (Item& item : items_) {
    item.passed = false;
    if (item.tween) item.tween->Again();
  }
  position_ = 0;
}

void SequenceState::Leave() {
  if (!gone) return;
  for (Item& item : items_)
    if (item.tween) item.tween->End(false);
}

void SequenceState::Clear() {
  TweenState::Clear();
  for (Item& item : items_)
    if (item.tween) item.tween->Clear();
  items_.clear();
}

bool SequenceState::Moves() const {
  return std::any_of(items_.begin(), items_.end(), [](const Item& i) { return i.tween && i.tween->Moves(); });
}

// Joins the bits of its steps. kThis alone means that every remaining step that moves something
// concerns the object, and EndOf then ends the whole sequence; with kOthers in it, only the
// matching steps end.
int SequenceState::ReachOf(ObjectId id) const {
  if (Concerns(id)) return kThis;
  int all = kNothing;
  for (const Item& item : items_)
    if (item.tween && !item.tween->gone) all |= item.tween->ReachOf(id);
  return all;
}

// With the last of all that it moved.
bool SequenceState::Lost() const {
  if (owner.Gone()) return true;
  bool moved = false;
  for (const Item& item : items_) {
    // Steps that move nothing don't count, so a sequence of mere callbacks is lost only with its
    // owner.
    if (!item.tween || !item.tween->Moves()) continue;
    if (!item.tween->gone && !item.tween->Lost()) return false;
    moved = true;
  }
  return moved;
}

bool SequenceState::Moving(ObjectId id) const {
  if (over || Concerns(id)) return !over;
  return std::any_of(items_.begin(), items_.end(), [&](const Item& i) { return i.tween && i.tween->Moving(id); });
}

int SequenceState::EndOf(ObjectId id, bool complete) {
  if (gone) return 0;
  if (ReachOf(id) == kThis) {
    End(complete);
    return 1;
  }
  int ended = 0;
  for (size_t i = 0; i < items_.size() && !gone; ++i)
    if (items_[i].tween) ended += items_[i].tween->EndOf(id, complete);
  return ended;
}

}  // namespace sixfold
