/*
 * Copies sprite, size and scale from a filled image each frame, and fills its own a little
 * further.
 */
#include "shell/ui/FillEdge.h"

namespace sixfold {

void FillEdge::Describe(Fields& fields) { fields("image", image, ".")("filled", filled)("width", width); }

void FillEdge::LateUpdate() {
  const Node& shown = filled->GetNode();
  Node& node = GetNode();
  image->SetSprite(filled->GetSprite());
  if (node.Size() != shown.Size()) node.SetSize(shown.Size());
  if (node.Scale() != shown.Scale()) node.SetScale(shown.Scale());
  const float fill = filled->FillAmount(), height = shown.Size().y;
  const bool isPart = shown.Active() && fill > 0 && fill < 1 && height > 0;
  // The width becomes a share of the height: a fill of 0.5, width 10 and height 200 give 0.55. An
  // empty or full image shows no line.
  image->SetFillAmount(isPart ? fill + width / height : 0);
}

}  // namespace sixfold
