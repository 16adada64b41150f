// Tweens: values that move over time.
//
//   Tweens::Alpha(group, 1, 0.25f);
//   Tweens::ScaleTo(icon, 1, 0.35f).SetEase(Ease::OutBack).SetDelay(0.1f).OnComplete([] { … });
//   co_await Tweens::Move(card, {0, 80}, 0.3f);
//   Sequence().Append(…).Join(…).AppendInterval(0.5f).AppendCallback(…).SetLoops(-1);
//
// The start value is read when the tween begins to move. A new tween doesn't cancel older ones. A tween ends silently
// when its target is destroyed, and a sequence when its last target is. Kill stops it where it is, without the
// completion callback. Complete jumps to the end and runs the callbacks.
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

// A handle that can be kept, copied and queried even after the tween has ended.
class Tween {
 public:
  Tween() = default;
  explicit Tween(std::shared_ptr<TweenState> state) : state_(std::move(state)) {}

  // Options, set before it starts to move. They return the tween itself.
  Tween& SetDelay(float seconds);
  // The default is OutQuad, or Linear for a sequence. For OutFlash, `overshoot` is the number of flashes.
  Tween& SetEase(Ease ease, float overshoot = 1.70158f);
  Tween& SetLoops(int loops, LoopType type = LoopType::Restart);  // −1: endless, but not within a sequence
  Tween& SetRealTime(bool realTime = true);                       // unaffected by the time scale
  // Gives an owner to a tween without a target, such as a sequence or a delayed call. It ends with the owner, or by
  // Kill(owner).
  Tween& BindTo(const Node* owner);
  Tween& BindTo(const Component* owner);
  Tween& OnStart(std::function<void()> callback);
  Tween& OnStep(std::function<void()> callback);  // after each loop
  Tween& OnComplete(std::function<void()> callback);
  Tween& OnEnd(std::function<void()> callback);  // whether completed, killed or its target destroyed

  bool Active() const;  // waiting, moving or paused
  void Kill(bool complete = false);
  void Complete();  // an endless tween just stops where it is
  void Pause();
  void Play();
  float Duration() const;  // of one loop, without the delay

  // co_await waits until the tween ends in any way. In a SynchronousScope it completes the tween at once.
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

// Add all steps before it starts to move.
class Sequence : public Tween {
 public:
  Sequence();
  Sequence& Append(Tween tween);  // after all steps so far
  Sequence& Join(Tween tween);    // together with what was appended last
  Sequence& Insert(float at, Tween tween);
  Sequence& AppendInterval(float seconds);
  Sequence& AppendCallback(std::function<void()> callback);
  Sequence& InsertCallback(float at, std::function<void()> callback);

 private:
  SequenceState& Steps() const;
};

// Targets are nodes (for placement), graphics, canvas groups and sprite renderers; each is a separate target. With a
// null target the tween ends at once.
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

  // Kills the tweens of this target, including steps of sequences, and returns their number. A node's tweens don't
  // include those of its graphics. A sequence that moves nothing else ends; any other continues without these steps.
  static int Kill(const Object* target, bool complete = false);
  static int Complete(const Object* target) { return Kill(target, true); }
  static bool Moving(const Object* target);

  static void Install(World& world);  // updates the tweens in the world's frames, until the world ends
  static void Step();
  static void KillAll();  // without a callback
};

}  // namespace sixfold
