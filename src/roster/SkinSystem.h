// Skins: which look the player has chosen for a character, and what it is drawn from. A choice holds for every servant
// of that character. A path is empty where there is none.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace sixfold {

struct CharacterSkinConfig;

class SkinSystem {
 public:
  static std::vector<const CharacterSkinConfig*> GetSkins(std::string_view characterId);  // the unlocked ones
  static bool HasSkins(std::string_view characterId) { return !GetSkins(characterId).empty(); }
  static const CharacterSkinConfig* GetSelected(std::string_view characterId);     // null: the default look
  static void SetSelected(std::string_view characterId, std::string_view skinId);  // empty: the default look

  // --- The selected skin's pictures, else the character's own
  static std::string ResolveSpritePath(std::string_view characterId);
  static std::string ResolveHeadPath(std::string_view characterId);
  static bool IsSkinSpriteActive(std::string_view characterId);  // the portrait is a skin's full-screen picture

  // --- The selected skin's video, which can take the portrait's place
  static std::string GetSkinVideoPath(std::string_view characterId);
  static bool HasSkinVideo(std::string_view characterId) { return !GetSkinVideoPath(characterId).empty(); }
  static bool IsSkinVideoInteractable(std::string_view characterId);
  static bool IsDynamicDisplay(std::string_view characterId);
  static void SetDynamicDisplay(std::string_view characterId, bool dynamic);

  // --- A skin is new from its unlocking until its character's skin panel has been opened
  static std::string SkinRedDotKey(std::string_view characterId, std::string_view skinId);
  static bool HasNewSkinRedDot(std::string_view characterId, std::string_view skinId);
  static bool HasNewSkinRedDot(std::string_view characterId);
  static bool HasAnyNewSkinRedDot();  // of a character that the player owns
  static void MarkSkinsSeen(std::string_view characterId);
};

}  // namespace sixfold
