#include "roster/screens/CelBatchRelease.h"

#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/assets/Assets.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

void CelBatchRelease::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgHighlight", imgHighlight)("imgHead", imgHead)("txtCount", txtCount)("btnSelect", btnSelect, ".");
}

void CelBatchRelease::SetData(std::string id, int count, std::function<void(CelBatchRelease&)> onSelect) {
  characterId = std::move(id);
  SetCount(count);
  SetSelected(false);
  Bind(btnSelect.Get(), [this, onSelect] { onSelect(*this); });
  LoadHead();
}

void CelBatchRelease::SetCount(int count) { txtCount->SetText(Format("×{0}", count)); }

void CelBatchRelease::LoadHead() {
  const std::string& path = ConfigManager::GetCharacterConfig(characterId).headPath;
  effects::ShowSprite(*imgHead, path.empty() ? nullptr : Assets::Load<Sprite>(path));
}

}  // namespace sixfold
