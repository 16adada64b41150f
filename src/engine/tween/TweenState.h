// The state behind tween handles, and how it advances in time. Only for the engine's tween code.
#pragma once
#include <climits>

#include "engine/tween/Easing.h"

namespace sixfold {

inline constexpr double kHair = 1e-5;  // tolerance in seconds for rounding in the sum of frame times

struct TweenState {
  // An object that the tween does not outlive.
  struct Anchor {
    AnyRef ref;
    bool node = false, set = false;
    Anchor() = default;
    Anchor(const Node* at) : ref(Ref<Node>(const_cast<Node*>(at))), node(true), set(at != nullptr) {}
    Anchor(const Component* at) : ref(Ref<Component>(const_cast<Component*>(at))), set(at != nullptr) {}
    bool Gone() const;
    const Component* Where() const;  // for the log
  };

  virtual ~TweenState() = default;

  // --- Options
  Anchor target, owner;
  double delay = 0, duration = 0;
  Ease ease = Ease::OutQuad;
  float overshoot = 1.70158f;
  int loops = 1;
  LoopType loopType = LoopType::Restart;
  std::function<void()> onStart, onStep, onComplete, onEnd;

  // --- Progress
  double time = 0;  // since its creation, including the delay
  int leg = 0;
  int64_t born = 0;  // the frame in which it was created
  bool realTime = false, paused = false;
  bool empty = false;    // has no target; ends at once
  bool nested = false;   // a step of a sequence
  bool moving = false;   // the start values have been read
  bool over = false;     // finished, but a step may rerun in its sequence's next loop
  bool gone = false;     // finished for good
  bool carried = false;  // in an incremental sequence's later loop: repeats its offset from the current value
  Link waiters;
  static inline bool silent = false;  // suppresses callbacks while all tweens are dropped

  // --- Advancing
  enum class Calls { Run, Skip };
  void Advance(double seconds);
  void Forward(double to, Calls calls);  // advances to a time, passing everything before it
  void Back(double to, Calls calls);     // steps of sequences only
  void End(bool complete);               // for good
  int Legs() const { return loops >= 0 ? std::max(loops, 1) : duration > kHair ? INT_MAX : 1; }
  bool Endless() const { return Legs() == INT_MAX; }
  double Total() const { return delay + duration * Legs(); }

  // --- Which targets it affects. A sequence asks its steps.
  enum Reach { kNothing = 0, kThis = 1, kOthers = 2 };
  bool Concerns(ObjectId id) const { return (target.set && target.ref.id == id) || (owner.set && owner.ref.id == id); }
  virtual bool Moves() const { return target.set; }
  virtual int ReachOf(ObjectId id) const { return Concerns(id) ? kThis : Moves() ? kOthers : kNothing; }
  virtual bool Lost() const { return owner.Gone() || target.Gone(); }
  virtual bool Moving(ObjectId id) const { return !over && Concerns(id); }
  virtual int EndOf(ObjectId id, bool complete);

  // --- Hooks for the kinds of tweens
  virtual void Begin() {}             // read the start values
  virtual void Show(float, Calls) {}  // apply this progress, given before easing
  virtual void NextLeg() {}
  virtual void Again();    // before the next loop of an incremental sequence
  virtual void Leave() {}  // undo temporary changes
  virtual void Clear();    // drop closures and steps

 protected:
  float Ease01(float part) const { return Eased(ease, overshoot, part); }
  // Completed loops of an incremental tween.
  float Whole() const { return loopType == LoopType::Incremental ? float(leg) : 0; }
  void Call(std::function<void()>& callback);

 private:
  void ShowPart(double part, Calls calls);
  void Finish(bool complete, Calls calls);
};

struct SequenceState final : TweenState {
  SequenceState() { ease = Ease::Linear; }
  void Add(double at, std::shared_ptr<TweenState> tween, std::function<void()> call);

  bool Moves() const override;
  int ReachOf(ObjectId id) const override;
  bool Lost() const override;
  bool Moving(ObjectId id) const override;
  int EndOf(ObjectId id, bool complete) override;
  void Show(float part, Calls calls) override;
  void NextLeg() override;
  void Again() override;
  void Leave() override;
  void Clear() override;

  double last = 0;  // where the last appended step begins

 private:
  struct Item {
    double at;
    std::shared_ptr<TweenState> tween;  // or a callback
    std::function<void()> call;
    bool passed = false;
  };
  void GoTo(double to, Calls calls);
  void StepsAgain();
  std::vector<Item> items_;  // sorted by start time
  double position_ = 0;
};

Tween StartTween(std::shared_ptr<TweenState> state);

}  // namespace sixfold
