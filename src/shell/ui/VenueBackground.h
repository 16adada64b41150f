// The backdrop of the current town venue, behind its dialogue and panels. It is reference-counted and hidden when the
// last user leaves.
#pragma once
#include "engine/ui/Graphic.h"

namespace sixfold {

class VenueBackground {
 public:
  static void Register(Ref<Image> image);  // sets the image to use and resets the count
  static void Unregister(Ref<Image> image);

  static void Enter(const Sprite* sprite);       // adds a user and sets the picture
  static void EnterCurrent();                    // adds a user and keeps the picture
  static void SetCurrent(const Sprite* sprite);  // changes the picture without adding a user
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
