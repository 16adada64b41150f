/*
 * Lets the player choose, change or clear a directed character and reports the outcome through a
 * callback. Open keeps the callback and the present choice, then fills the grid with the pool's
 * candidates. Pressing a cell leads to OnPicked, which reports and closes; the close button
 * reports nothing, so the earlier choice stands.
 */
#include "summon_shop/screens/PnlSummonDirectedPick.h"

#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SummonPoolConfig.h"
#include "shell/ui/OptionalParts.h"
#include "summon_shop/SummonSystem.h"
#include "summon_shop/screens/CelSummonDirected.h"

namespace sixfold {

void PnlSummonDirectedPick::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtTitle", txtTitle)("txtDesc", txtDesc)("grid", grid);
  fields.On<&PnlSummonDirectedPick::OnBtnCloseClick>();
}

void PnlSummonDirectedPick::Open(const SummonPoolConfig* pool, const CharacterConfig* selected, Callback callback) {
  onPicked = std::move(callback);
  // Set before the grid is built, because each cell is compared with it to show which one is
  // chosen.
  selectedConfig = selected;
  ShowText(txtTitle, "选择定向角色");
  if (pool)
    ShowText(txtDesc, Format("定向招募：每次十连消耗 {0} 混沌水晶，出混沌角色时必定为所选定向角色。\n"
                             "（未选角色按普通价结算；再次点击已选角色可取消定向）",
                             pool->directedCostTen));
  RebuildList<CelSummonDirected>(
      grid, SummonSystem::GetDirectedCandidates(pool), [this](CelSummonDirected& cell, const CharacterConfig* one) {
        cell.SetData(one, one == selectedConfig, [this](const std::string& id) { OnPicked(id); });
      });
}

void PnlSummonDirectedPick::OnPicked(const std::string& characterId) {
  const CharacterConfig* character = ConfigManager::FindCharacterConfig(characterId);
  // Picking the character already chosen reports null, which clears the choice. With A chosen,
  // pressing B reports B, and pressing A reports null. An id without a config reports nothing, yet
  // the popup still closes.
  if (character && onPicked) onPicked(character == selectedConfig ? nullptr : character);
  Close();
}

void PnlSummonDirectedPick::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
