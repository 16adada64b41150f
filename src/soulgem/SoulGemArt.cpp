#include "soulgem/SoulGemArt.h"

namespace sixfold {

// Reality has no gem of its own.
Task<const Sprite*> SoulGemArt::LoadGemSprite(ElementType element) {
  if (element == ElementType::Reality) element = ElementType::None;
  co_return Assets::Load<Sprite>(Format("Assets/Sprites/UI/SoulGem/SoulGem_{0}.png", ToName(element)));
}

}  // namespace sixfold
