/*
 * Keeps the chosen skin per character and answers what to draw for it. Choices, unlocks, the
 * dynamic display switch and the seen marks live in PlayerData, while skin definitions come from
 * ConfigManager; nothing is cached here. The picture and video queries go through GetSelected, so
 * they follow a new choice at once. The methods that change something mark the save dirty.
 */
#include "roster/SkinSystem.h"

#include <algorithm>

#include "battle/BattleEvents.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CharacterSkinConfig.h"
#include "engine/core/Log.h"
#include "explore/ExploreData.h"

namespace sixfold {
namespace {

// The member pointers let sprite and head share one rule. The fallback is made per path: a skin
// with a sprite but no head picture still shows the character's own head.
std::string ResolvePath(std::string_view characterId, std::string CharacterSkinConfig::* skinPath,
                        std::string CharacterConfig::* ownPath) {
  const CharacterSkinConfig* skin = SkinSystem::GetSelected(characterId);
  if (skin && !(skin->*skinPath).empty()) return skin->*skinPath;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return config ? config->*ownPath : std::string();
}

// Gives the two-id check the one-argument form that any_of needs.
bool IsNew(const CharacterSkinConfig* skin) { return SkinSystem::HasNewSkinRedDot(skin->characterId, skin->skinId); }

}  // namespace

// Keeps the order of the configuration and leaves out locked skins.
std::vector<const CharacterSkinConfig*> SkinSystem::GetSkins(std::string_view characterId) {
  std::vector<const CharacterSkinConfig*> unlocked;
  for (const CharacterSkinConfig* skin : ConfigManager::GetCharacterSkins(characterId))
    if (DataManager::GetPlayerData().IsSkinUnlocked(characterId, skin->skinId)) unlocked.push_back(skin);
  return unlocked;
}

const CharacterSkinConfig* SkinSystem::GetSelected(std::string_view characterId) {
  return ConfigManager::GetCharacterSkinConfig(characterId,
                                               DataManager::GetPlayerData().GetSelectedSkinId(characterId));
}

// An empty skin id skips both checks, as the default look needs neither a configuration nor an
// unlock. A refused skin is logged and changes nothing.
void SkinSystem::SetSelected(std::string_view characterId, std::string_view skinId) {
  if (characterId.empty()) return;
  PlayerData& player = DataManager::GetPlayerData();
  if (!skinId.empty() && !ConfigManager::GetCharacterSkinConfig(characterId, skinId))
    return Log::Warning(Format("[SkinSystem] 皮肤配置不存在：{0}/{1}", characterId, skinId));
  if (!skinId.empty() && !player.IsSkinUnlocked(characterId, skinId))
    return Log::Warning(Format("[SkinSystem] 皮肤尚未解锁：{0}/{1}", characterId, skinId));

  // Stored before the members are refreshed, so that whatever asks GetSelected during the refresh
  // already gets the new skin.
  player.SetSelectedSkinId(characterId, skinId);
  // The loop does not stop at the first match, because several members may be of the same
  // character.
  for (const ExploreData::Member& member : DataManager::GetExploreData().GetMembers()) {
    if (member->characterId != characterId) continue;
    member->ApplySkinVisual();
    // Fired after the visual is applied, so listeners find the member already changed.
    EventManager::FireEvent(BattleEvents::AllyVisualChange, member->uid);
  }
  SaveManager::MarkDirty();
}

// --- Pictures and videos

std::string SkinSystem::ResolveSpritePath(std::string_view characterId) {
  return ResolvePath(characterId, &CharacterSkinConfig::spritePath, &CharacterConfig::spritePath);
}

std::string SkinSystem::ResolveHeadPath(std::string_view characterId) {
  return ResolvePath(characterId, &CharacterSkinConfig::headPath, &CharacterConfig::headPath);
}

bool SkinSystem::IsSkinSpriteActive(std::string_view characterId) {
  const CharacterSkinConfig* skin = GetSelected(characterId);
  // The skin needs a picture of its own: without one, ResolveSpritePath falls back to the
  // character's, which is not full-screen skin art.
  return skin && skin->isFullScreen && !skin->spritePath.empty();
}

std::string SkinSystem::GetSkinVideoPath(std::string_view characterId) {
  const CharacterSkinConfig* skin = GetSelected(characterId);
  return skin ? skin->videoPath : std::string();
}

bool SkinSystem::IsSkinVideoInteractable(std::string_view characterId) {
  const CharacterSkinConfig* skin = GetSelected(characterId);
  return skin && skin->canInteract && !skin->videoPath.empty();
}

bool SkinSystem::IsDynamicDisplay(std::string_view characterId) {
  // The switch is stored per character, not per skin. It stays set while a skin without video is
  // selected and simply has no effect then.
  return HasSkinVideo(characterId) && DataManager::GetPlayerData().IsSkinDynamicDisplay(characterId);
}

void SkinSystem::SetDynamicDisplay(std::string_view characterId, bool dynamic) {
  if (characterId.empty()) return;
  DataManager::GetPlayerData().SetSkinDynamicDisplay(characterId, dynamic);
  SaveManager::MarkDirty();
}

// --- Red dots

std::string SkinSystem::SkinRedDotKey(std::string_view characterId, std::string_view skinId) {
  // For character "a" and skin "b" this is "Skin_a_b". Seen marks are kept under this key, so
  // another format would make skins already seen count as new.
  return Format("Skin_{0}_{1}", characterId, skinId);
}

bool SkinSystem::HasNewSkinRedDot(std::string_view characterId, std::string_view skinId) {
  const PlayerData& player = DataManager::GetPlayerData();
  return player.IsSkinUnlocked(characterId, skinId) && !player.IsRedDotSeen(SkinRedDotKey(characterId, skinId));
}

bool SkinSystem::HasNewSkinRedDot(std::string_view characterId) {
  // Locked skins may stay in the list, since IsNew is false for them.
  return std::ranges::any_of(ConfigManager::GetCharacterSkins(characterId), IsNew);
}

bool SkinSystem::HasAnyNewSkinRedDot() {
  return std::ranges::any_of(ConfigManager::GetAllSkinConfigs(), [](const CharacterSkinConfig* skin) {
    // The ownership test is needed because a skin can be unlocked for a character the player does
    // not have.
    return IsNew(skin) && DataManager::GetPlayerData().GetServantByCharacter(skin->characterId);
  });
}

void SkinSystem::MarkSkinsSeen(std::string_view characterId) {
  // Leaves early so that opening a panel with nothing new does not mark the save dirty.
  if (!HasNewSkinRedDot(characterId)) return;
  // Only unlocked skins are marked; one unlocked later will still show its dot.
  for (const CharacterSkinConfig* skin : GetSkins(characterId))
    DataManager::GetPlayerData().MarkRedDotSeen(SkinRedDotKey(characterId, skin->skinId));
  SaveManager::MarkDirty();
}

}  // namespace sixfold
