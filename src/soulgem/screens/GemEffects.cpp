/*
 * Plays short tweened effects on a panel without keeping any state of its own. A flying dot is a
 * temporary node that runs through delay, pop-in and flight, then reports its arrival and is
 * destroyed.
 */
#include "soulgem/screens/GemEffects.h"

#include "soulgem/SoulGemArt.h"

namespace sixfold {

void GemEffects::Fly(Node& panel, const GemFlyDot& dot) {
  const Sprite* sprite = SoulGemArt::LoadGemSprite(dot.element);
  // Without a sprite there is no flight, and onArrival is never called.
  if (!sprite) return;
  Node* node = Node::Create(dot.name, &panel);
  node->SetSize({dot.size, dot.size});
  node->SetWorldPosition(dot.from);
  Image* image = node->Add<Image>();
  image->SetSprite(sprite);
  image->SetKeepAspect(true);
  image->SetTapTarget(false);

  Sequence flight;
  flight.AppendInterval(dot.delay);
  if (dot.popInDuration > 0) {
    node->SetScale(0);
    flight.Append(Tweens::ScaleTo(node, 1, dot.popInDuration).SetEase(Ease::OutBack));
  }
  flight.Append(Tweens::MoveWorld(node, dot.to, dot.flyDuration).SetEase(Ease::InQuad));
  // Shrinks during the flight, not after it. With a delay of 0.2, a pop-in of 0.1 and a flight of
  // 0.4 the dot arrives after 0.7 seconds.
  flight.Join(Tweens::ScaleTo(node, dot.endScale, dot.flyDuration));
  flight.OnComplete([arrived = Ref(node), onArrival = dot.onArrival] {
    if (onArrival) onArrival();
    Destroy(arrived.Get());
  });
}

void GemEffects::Flash(Image* flash, float alpha, float seconds) {
  // Ends a fade that still runs, or two fades would set the alpha at once.
  Tweens::Kill(flash);
  flash->SetAlpha(alpha);
  Tweens::Alpha(flash, 0, seconds);
}

}  // namespace sixfold
