/*
 * Fills one pressable cell with a servant's head, name, level and aptitude text, and hands that
 * servant's uid to the caller's callback when the cell is pressed.
 */
#include "roster/screens/CelFusionServant.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "explore/ExploreData.h"
#include "roster/FusionSystem.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelFusionServant::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgHead", imgHead)("txtName", txtName)("txtLevel", txtLevel)("txtAptSum", txtAptSum)("checkmark", checkmark);
  fields("btnSelect", btnSelect, ".");
}

void CelFusionServant::SetData(const Servant& servant, std::function<void(std::string)> onSelect,
                               std::optional<std::string> aptSumTextOverride) {
  uid = servant.uid;
  txtName->SetText(servant.DisplayName());
  txtLevel->SetText(Format("Lv.{0}", servant.level));
  // An override replaces the whole line, prefix included. The sum is worked out either way,
  // because value_or evaluates its argument first.
  txtAptSum->SetText(aptSumTextOverride.value_or(Format("资质和 {0}", FusionSystem::GetAptitudeSum(&servant))));
  checkmark->SetActive(DataManager::GetExploreData().IsInAnyFormation(uid));
  ShowPicture(imgHead, ConfigManager::GetCharacterConfig(servant.characterId).headPath);
  // The button keeps its own copy of the callback and reads uid at the press.
  Bind(btnSelect.Get(), [this, onSelect] { onSelect(uid); });
}

}  // namespace sixfold
