#include "battle_ui/PnlBattle.h"

namespace sixfold {

void PnlBattle::PrepareBattle(std::vector<Data>, std::function<void()> ready) { ready(); }
void PnlBattle::AddBattleCell(const Data&) {}
void PnlBattle::SetSlotCharacter(int, const Data&) {}
CelBattle* PnlBattle::FindCell(std::string_view) const { return nullptr; }
CelBattle* PnlBattle::GetSlotCell(int) const { return nullptr; }
Vec2 PnlBattle::CellContainerPosition() const { return GetNode().WorldPosition(); }
void PnlBattle::PlayCellsEntrance(float) {}
void PnlBattle::PlaySlotSwapEffect(int) {}
void PnlBattle::PlayCrossSwapEffect(int, int) {}
void PnlBattle::HideControlsForIntro() {}
void PnlBattle::PlayControlsEntrance() {}
void PnlBattle::RefreshAutoMark() {}
void PnlBattle::SetCatchAvailable(bool) {}
void PnlBattle::SetCatchLabel(const std::string&) {}
void PnlBattle::SetQuitLabel(bool) {}
void PnlBattle::ShowInstructions(const std::vector<std::string>&) {}
void PnlBattle::ShowIndicators(const CharacterList&) {}
void PnlBattle::HideTargetSelection() {}
void PnlBattle::LockForCatch() {}
void PnlBattle::ShowCatchRune(Vec2, int) {}
void PnlBattle::HideCatchRune() {}

}  // namespace sixfold
