// The picture of the town's venue that the player is in, behind its dialogue and the panels opened from there. Each
// user holds it; it goes with the last one.
#pragma once
#include "engine/ui/Graphic.h"

namespace sixfold {

class VenueBackground {
 public:
  static void Register(Ref<Image> image);  // the backdrop from now on; nobody holds it yet
  static void Unregister(Ref<Image> image);

  static void Enter(const Sprite* sprite);       // one more user, with a picture of its own
  static void EnterCurrent();                    // one more user, the picture stays
  static void SetCurrent(const Sprite* sprite);  // another picture for those who hold it
  static void Leave();

  static void Show(const Sprite* sprite);
  static void Hide() { Show(nullptr); }

  static int HoldCount() { return holdCount; }
  static const Sprite* Current() { return current; }

 private:
  static inline Ref<Image> image;
  static inline int holdCount = 0;
  static inline const Sprite* current = nullptr;
};

}  // namespace sixfold
