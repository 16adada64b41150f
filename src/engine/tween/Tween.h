// Tweens: values that move over time.
//
//   Tweens::Alpha(group, 1, 0.25f);
//   Tweens::ScaleTo(icon, 1, 0.35f).SetEase(Ease::OutBack).SetDelay(0.1f).OnComplete([] { … });
//   co_await Tweens::Move(card, {0, 80}, 0.3f);
//   Sequence().Append(…).Join(…).AppendInterval(0.5f).AppendCallback(…).SetLoops(-1);
//
// A start value is read when the tween begins to move. A new tween leaves older ones alone. It dies silently with its
// target, a sequence with the last of all it moves. Kill stops where it is, without the completion callback; Complete
// jumps to the end and runs the callbacks.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Geometry.h"
#include "engine/core/World.h"

namespace sixfold {

class CanvasGroup;
class Graphic;
class Image;
class SpriteRenderer;

SIXFOLD_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InSine, OutSine, InOutSine,
             InBack, OutBack, OutFlash)
enum class LoopType { Restart, Yoyo, Incremental };

struct SequenceState;
struct TweenState;

// A handle that may be kept, copied and asked after the tween's end.
class Tween {
 public:
  Tween() = default;
  explicit Tween(std::shared_ptr<TweenState> state) : state_(std::move(state)) {}

  // Options, set before it starts to move. They return the tween itself.
  Tween& SetDelay(float seconds);
  // Out-quad unless set; a sequence runs linearly. The overshoot of out-flash counts its flashes.
  Tween& SetEase(Ease ease, float overshoot = 1.70158f);
  Tween& SetLoops(int loops, LoopType type = LoopType::Restart);  // −1: endless, but not within a sequence
  Tween& SetRealTime(bool realTime = true);                       // unaffected by the time scale
  // For what has no target of its own, as sequences and delayed calls: it dies with the owner, and Kill(owner) ends it.
  Tween& BindTo(const Node* owner);
  Tween& BindTo(const Component* owner);
  Tween& OnStart(std::function<void()> callback);
  Tween& OnStep(std::function<void()> callback);  // after each leg
  Tween& OnComplete(std::function<void()> callback);
  Tween& OnEnd(std::function<void()> callback);  // of any kind: completed, killed, target gone

  bool Active() const;  // waiting, moving or paused
  void Kill(bool complete = false);
  void Complete();  // an endless one has no end to jump to: it stops where it is
  void Pause();
  void Play();
  float Duration() const;  // of one leg, the delay not counted

  // co_await: until its end of any kind. In a SynchronousScope it is completed at once.
  struct Awaiter : TimeWait {
    std::shared_ptr<TweenState> state;
    explicit Awaiter(std::shared_ptr<TweenState> s) : state(std::move(s)) {}
    template <class P>
    bool await_suspend(std::coroutine_handle<P> h) {
      if (!SynchronousScope::Active()) return Over() ? Hang(h, List(), true) : Hang(h, Waiters(), false);
      CompleteNow();
      return TimeWait::await_suspend(h);
    }

   private:
    bool Over() const;
    Link& Waiters() const;
    void CompleteNow() const;
  };
  Awaiter operator co_await() const { return Awaiter(state_); }

 protected:
  friend class Sequence;
  std::shared_ptr<TweenState> state_;
};

// Takes its steps before it starts to move.
class Sequence : public Tween {
 public:
  Sequence();
  Sequence& Append(Tween tween);  // after all that stands in it
  Sequence& Join(Tween tween);    // together with what was appended last
  Sequence& Insert(float at, Tween tween);
  Sequence& AppendInterval(float seconds);
  Sequence& AppendCallback(std::function<void()> callback);
  Sequence& InsertCallback(float at, std::function<void()> callback);

 private:
  SequenceState& Steps() const;
};

// Targets are nodes (placement), graphics, canvas groups and sprite renderers: each counts as a target of its own.
// With none as the target the tween is over at once.
class Tweens {
 public:
  static Tween Alpha(Graphic* graphic, float to, float seconds);
  static Tween Alpha(CanvasGroup* group, float to, float seconds);
  static Tween Alpha(SpriteRenderer* sprite, float to, float seconds);
  static Tween ColorTo(Graphic* graphic, Color to, float seconds);
  static Tween ColorTo(SpriteRenderer* sprite, Color to, float seconds);
  static Tween Fill(Image* image, float to, float seconds);

  static Tween Move(Node* node, Vec2 anchoredPosition, float seconds);
  static Tween MoveX(Node* node, float x, float seconds);  // anchored
  static Tween MoveY(Node* node, float y, float seconds);
  static Tween MoveLocal(Node* node, Vec2 localPosition, float seconds);
  static Tween MoveWorld(Node* node, Vec2 worldPosition, float seconds);
  static Tween SizeTo(Node* node, Vec2 sizeDelta, float seconds);
  static Tween ScaleTo(Node* node, Vec2 scale, float seconds);
  static Tween ScaleTo(Node* node, float scale, float seconds) { return ScaleTo(node, Vec2{scale, scale}, seconds); }
  static Tween RotateTo(Node* node, float degrees, float seconds);  // straight to that number, also past 360
  static Tween RotateBy(Node* node, float degrees, float seconds);

  // Offsets on top of the placement, always back at zero in the end, also when they overlap or are killed.
  static Tween PunchPosition(Node* node, Vec2 punch, float seconds, int vibrato = 10, float elasticity = 1);
  static Tween PunchScale(Node* node, Vec2 punch, float seconds, int vibrato = 10, float elasticity = 1);
  static Tween PunchRotation(Node* node, float degrees, float seconds, int vibrato = 10, float elasticity = 1);
  static Tween ShakePosition(Node* node, float seconds, Vec2 strength, int vibrato = 10, float randomness = 90,
                             bool fadeOut = true);
  static Tween ShakeScale(Node* node, float seconds, Vec2 strength, int vibrato = 10, float randomness = 90,
                          bool fadeOut = true);
  static Tween ShakeRotation(Node* node, float seconds, float degrees, int vibrato = 10, float randomness = 90,
                             bool fadeOut = true);
  static Tween Jump(Node* node, Vec2 anchoredPosition, float power, int jumps, float seconds);  // hops on the way there
  static Tween Path(Node* node, std::vector<Vec2> anchoredPoints, float seconds);  // a smooth curve through all of them

  static Tween Value(float from, float to, float seconds, std::function<void(float)> set);  // a plain number
  static Tween Delayed(float seconds, std::function<void()> callback);

  // Those that move this target, alone or as a step of a sequence: a node's are not its graphics'. A sequence that
  // moves nothing else ends as a whole; any other goes on without these steps. Returns how many.
  static int Kill(const Object* target, bool complete = false);
  static int Complete(const Object* target) { return Kill(target, true); }
  static bool Moving(const Object* target);

  static void Install(World& world);  // steps them in its frame and forgets them at its end
  static void Step();
  static void KillAll();  // without a callback
};

}  // namespace sixfold
