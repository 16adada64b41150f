/*
 * Turns the effect name of an item into a prefab address and spawns that prefab at a position on
 * the interface. A name without a prefab only logs a warning.
 */
#include "explore/ItemEffectController.h"

#include "battle/EffectSpawner.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace sixfold {

void ItemEffectController::Play(Vec2 worldPosition, std::string_view effectName) {
  if (Trim(effectName).empty()) return;
  const std::string address = NormalizePath(effectName);
  if (!Assets::Exists(address)) return Log::Warning(Format("未找到道具特效预制件: {0}", effectName));
  EffectSpawner::Spawn(Assets::Load<Template>(address), EffectRenderUtil::CreateUIContext(worldPosition, 100));
}

// A bare name gets the default folder, while anything with a slash of either kind keeps its own:
// "Fx\Glow" becomes "Fx/Glow.prefab". Blank input stays empty.
std::string ItemEffectController::NormalizePath(std::string_view pathOrName) {
  std::string path(Trim(pathOrName));
  if (path.empty()) return path;
  if (path.find_first_of("/\\") == std::string::npos) path = "Assets/Prefabs/Effect/" + path;
  if (!path.ends_with(".prefab")) path += ".prefab";
  return Replace(path, "\\", "/");
}

}  // namespace sixfold
