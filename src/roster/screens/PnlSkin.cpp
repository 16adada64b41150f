/*
 * Lists the looks of one character and applies the one that is tapped. Open keeps the character's
 * id, starts building the cells and shows the portrait. A tapped cell reports back to OnCellClick,
 * which stores the choice, moves the in-use mark, redraws the portrait and runs the opener's
 * callback. The chosen skin is not kept here but read from PlayerData each time, so it has to be
 * stored before the marks are refreshed.
 */
#include "roster/screens/PnlSkin.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CharacterSkinConfig.h"
#include "roster/SkinSystem.h"
#include "roster/screens/CelSkin.h"
#include "roster/screens/SkinPortrait.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

void PnlSkin::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("txtTitle", txtTitle)("imgPortrait", imgPortrait)("container", container);
  fields("entranceDuration", entranceDuration);
  fields.On<&PnlSkin::OnBtnCloseClick>();
}

void PnlSkin::Open(std::string id, std::function<void()> whenChanged) {
  characterId = std::move(id);
  onChanged = std::move(whenChanged);
  txtTitle->SetText("更换皮肤");
  BuildListSafe();
  imgPortrait->ShowLookOf(characterId);
  effects::FadeIn(canvasGroup, entranceDuration);
}

// The cells get their red dots first, so they show what was new for the length of this visit.
Task<> PnlSkin::BuildListSafe() {
  // Open does not await this task, so a failure is logged here and not left to a caller.
  try {
    // SetData gives a cell no in-use mark; the marks follow once the cells exist.
    if (co_await BuildList()) RefreshSelection();
    SkinSystem::MarkSkinsSeen(characterId);
  } catch (const std::exception& error) {
    Log::Error(Format("[PnlSkin] 皮肤列表构建失败：{0}", error.what()));
  }
}

Task<bool> PnlSkin::BuildList() {
  struct Look {
    std::string skinId, name, headPath;
  };
  std::vector<Look> looks;
  // An id without a config yields an empty list, without even the default look.
  if (const CharacterConfig* character = ConfigManager::FindCharacterConfig(characterId)) {
    looks.push_back({"", "默认", character->headPath});
    for (const CharacterSkinConfig* skin : SkinSystem::GetSkins(characterId))
      looks.push_back({skin->skinId, skin->skinName, skin->headPath});
  }
  return RebuildList<CelSkin>(container, std::move(looks), [this](CelSkin& cell, const Look& look) {
    cell.SetData(look.skinId, look.name, look.headPath, SkinSystem::HasNewSkinRedDot(characterId, look.skinId),
                 [this](const std::string& skinId) { OnCellClick(skinId); });
  });
}

void PnlSkin::RefreshSelection() {
  const std::string selected = DataManager::GetPlayerData().GetSelectedSkinId(characterId);
  // Comparing each cell clears the old mark and sets the new one in the same pass.
  for (CelSkin* cell : container->GetAllBelow<CelSkin>()) cell->SetInUse(cell->SkinId() == selected);
}

void PnlSkin::OnCellClick(const std::string& skinId) {
  // A tap on the look in use ends here, with no message and no callback.
  if (skinId == DataManager::GetPlayerData().GetSelectedSkinId(characterId)) return;
  SkinSystem::SetSelected(characterId, skinId);
  RefreshSelection();
  imgPortrait->ShowLookOf(characterId);
  UIManager::TellMe("已更换皮肤");
  if (onChanged) onChanged();
}

void PnlSkin::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
