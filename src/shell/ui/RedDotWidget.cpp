/*
 * Builds a small hidden image node pinned to its parent's upper right corner.
 */
#include "shell/ui/RedDotWidget.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace sixfold {

Node* RedDotWidget::Attach(Node* parent, Vec2 offset, float size) {
  if (!parent) return nullptr;
  Node* badge = Node::Create("ImgRedDot", parent);
  badge->SetActive(false);
  badge->SetAnchors({1, 1}, {1, 1});
  badge->SetSize({size, size});
  badge->SetAnchoredPosition(offset);
  // Keeps a layout group on the parent from moving the badge or reserving room for it.
  badge->Add<LayoutElement>()->ignoreLayout = true;
  Image* image = badge->Add<Image>();
  image->SetSprite("Assets/Sprites/UI/Icon_RedDot.png");
  image->SetTapTarget(false);
  return badge;
}

}  // namespace sixfold
