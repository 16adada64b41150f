/*
 * Gives each of the cell's methods an empty body: calls change nothing, SetHead completes without
 * waiting, and the click callback passed to SetData is dropped.
 */
#include "roster/CelCharacter.h"

namespace sixfold {

void CelCharacter::SetData(int, const ICharacterData&, std::function<void(int)>) {}
Task<> CelCharacter::SetHead(std::string) { co_return; }
void CelCharacter::SetChecked(bool) {}
void CelCharacter::SetDead(bool) {}
void CelCharacter::SetStarred(bool) {}
void CelCharacter::SetSkinRedDot(bool) {}
void CelCharacter::SetRankRedDot(bool) {}
void CelCharacter::SetVisual(float) {}
void CelCharacter::SetDim(bool) {}
void CelCharacter::SetPicked(bool) {}
void CelCharacter::BindGuideKey(std::string) {}

}  // namespace sixfold
