/*
 * Swaps the image to the sprite of the character's look and lays out the node to suit it.
 */
#include "roster/screens/SkinPortrait.h"

#include "engine/assets/Assets.h"
#include "roster/SkinSystem.h"
#include "shell/ui/CoverSize.h"

namespace sixfold {

bool SkinPortrait::ShowLookOf(std::string_view characterId) {
  const Sprite* sprite = Assets::Load<Sprite>(SkinSystem::ResolveSpritePath(characterId));
  if (!sprite) return false;
  Node& node = GetNode();
  // Taken once, before a full-screen look can overwrite it; a later read could return that
  // placement instead.
  if (!standing) standing = node.GetPlacement();
  fullScreen = SkinSystem::IsSkinSpriteActive(characterId);
  SetSprite(sprite);
  node.SetPlacement(fullScreen ? Placement{} : *standing);
  node.SetSize(fullScreen ? CoverSize(sprite->size, node.Parent()) : sprite->size);
  node.SetActive(true);
  return true;
}

}  // namespace sixfold
