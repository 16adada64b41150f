/*
 * Fills a grid with the lords that have a character config and reports the chosen one through a
 * callback. Open stores the callback and starts the build, and each cell then calls OnCellClick
 * with its own id and lock state. A locked lord only brings up a message, while an unlocked one is
 * reported before the panel closes.
 */
#include "challenges/screens/PnlLordSelect.h"

#include "challenges/ArenaSystem.h"
#include "challenges/screens/CelLordSelect.h"
#include "data/ConfigManager.h"
#include "engine/core/Log.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"
#include "town/RedDotSystem.h"

namespace sixfold {

void PnlLordSelect::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("grid", grid)("entranceDuration", entranceDuration);
  fields.On<&PnlLordSelect::OnBtnCloseClick>();
}

void PnlLordSelect::Open(Selected selected) {
  onSelected = std::move(selected);
  BuildGridSafe();
  effects::FadeIn(canvasGroup, entranceDuration);
}

Task<> PnlLordSelect::BuildGridSafe() {
  // Holds pointers to ArenaSystem's own entries, because the highlight below compares addresses.
  // Copies would never match the current lord.
  std::vector<const LordChallengeEntry*> lords;
  for (const LordChallengeEntry& lord : ArenaSystem::GetLordEntries())
    if (ConfigManager::HasCharacterConfig(lord.characterId)) lords.push_back(&lord);
  try {
    co_await RebuildList<CelLordSelect>(grid, lords, [this](CelLordSelect& cell, const LordChallengeEntry* lord) {
      const bool unlocked = ArenaSystem::IsLordUnlocked(lord);
      cell.SetData(ConfigManager::GetCharacterConfig(lord->characterId), unlocked, lord->unlockClearedLevel,
                   std::bind_front(&PnlLordSelect::OnCellClick, this));
      cell.SetHighlight(lord == ArenaSystem::GetCurrentLordEntry());
      // A locked lord never shows a red dot, even if one is pending for it.
      cell.SetRedDot(unlocked && RedDotSystem::HasLordRedDot(lord->characterId));
    });
  } catch (const std::exception& error) {
    // Open doesn't wait for this task, so a failure is logged here. The panel stays open and can
    // still be closed.
    Log::Error(Format("[PnlLordSelect] 列表构建失败：{0}", error.what()));
  }
}

void PnlLordSelect::OnCellClick(const std::string& characterId, bool unlocked, int unlockClearedLevel) {
  if (!unlocked) return UIManager::TellMe(CelLordSelect::LockText(unlockClearedLevel));
  if (onSelected) onSelected(characterId);
  Close();
}

void PnlLordSelect::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
