// Which look the player has chosen for a character.
#pragma once
#include <string_view>

namespace sixfold {

struct CharacterSkinConfig;

class SkinSystem {
 public:
  static const CharacterSkinConfig* GetSelected(std::string_view characterId);  // none: the default look
  static void SetSelected(std::string_view characterId, std::string_view skinId);
  static bool HasAnyNewSkinRedDot();
};

}  // namespace sixfold
