#include "battle_ui/CelMember.h"

namespace sixfold {

void CelMember::SetCharacter(std::shared_ptr<ICharacterData> data) { characterData = std::move(data); }
void CelMember::ShowEmptySlot() {}
const std::string& CelMember::UID() const {
  static const std::string nobody;
  return characterData ? characterData->UID() : nobody;
}
void CelMember::RefreshHead() {}
void CelMember::RefreshStatus() {}
void CelMember::UpdateHp() {}
void CelMember::UpdateSp() {}
void CelMember::UpdateShield() {}
void CelMember::SetDead(bool) {}
void CelMember::SetHeadAlpha(float) {}
void CelMember::SetHighlight(bool) {}
void CelMember::ShowSwapCandidate(Color) {}
void CelMember::ClearSwapCandidate() {}
void CelMember::PlaySwapEffect() {}
void CelMember::PlayEnterEffect() {}
Vec2 CelMember::EffectAnchorPosition() const { return GetNode().WorldPosition(); }
bool CelMember::CheckUID(const std::any& param) const {
  const auto* uid = std::any_cast<std::string>(&param);
  return uid && characterData && *uid == characterData->UID();
}

}  // namespace sixfold
