/*
 * Loads the soul gem pictures through one path pattern. For a gem the element's name fills the
 * gap, so renaming an element also changes the file looked for.
 */
#include "soulgem/SoulGemArt.h"

namespace sixfold {
namespace {

const Sprite* Load(std::string_view name) {
  return Assets::Load<Sprite>(Format("Assets/Sprites/UI/SoulGem/SoulGem_{0}.png", name));
}

}  // namespace

// Reality has no gem of its own.
const Sprite* SoulGemArt::LoadGemSprite(ElementType element) {
  return Load(ToName(element == ElementType::Reality ? ElementType::None : element));
}

const Sprite* SoulGemArt::LoadSlotSprite() { return Load("Slot"); }
const Sprite* SoulGemArt::LoadOutlineSprite() { return Load("Outline"); }

}  // namespace sixfold
