#pragma once
#include "data/configs/Config.h"

namespace sixfold {

struct CharacterSkinConfig : Config {
  std::string characterId = "XXX";
  std::string skinId = "XXX_Skin1";  // unique for its character
  std::string skinName = "皮肤名";
  bool isFullScreen = true;  // its portrait replaces the character's while selected
  int order = 0;
  std::string spritePath = "Assets/Sprites/Character/Skin/Skin_XXX.png";
  std::string headPath = "Assets/Sprites/Head/Human/Head_Skin_XXX.png";
  std::string videoPath;
  bool canInteract = false;  // the video reacts to a long press
  std::string spVideoPath;   // cut-in of SP skills
  std::string spSpritePath;
  SIXFOLD_CONFIG((characterId, CharacterId), (skinId, SkinId), (skinName, SkinName), (isFullScreen, IsFullScreen),
                 (order, Order), (spritePath, SpritePath), (headPath, HeadPath), (videoPath, VideoPath),
                 (canInteract, CanInteract), (spVideoPath, SpVideoPath), (spSpritePath, SpSpritePath))
};

}  // namespace sixfold
