// The battle's main panel: party cards, round counter, the player's controls. It decides nothing about the battle.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/Character.h"
#include "shell/UIBase.h"

namespace sixfold {

class CelBattle;

class PnlBattle : public UIBase {
 public:
  using Data = std::shared_ptr<CharacterData>;

  // --- Party cards: one for each slot of the party, in order
  void PrepareBattle(std::vector<Data> slots, std::function<void()> ready);
  void AddBattleCell(const Data& characterData);
  void SetSlotCharacter(int index, const Data& data);  // none: the slot is empty
  CelBattle* FindCell(std::string_view uid) const;     // inactive ones too
  CelBattle* GetSlotCell(int index) const;
  Vec2 CellContainerPosition() const;  // in the world
  void PlayCellsEntrance(float stagger);
  void PlaySlotSwapEffect(int index);
  void PlayCrossSwapEffect(int frontIndex, int backIndex);

  // --- Controls
  void HideControlsForIntro();
  void PlayControlsEntrance();
  void RefreshAutoMark();
  void SetCatchAvailable(bool available);
  void SetCatchLabel(const std::string& label);
  void SetQuitLabel(bool canRetreat);

  // --- An ally's turn
  void ShowInstructions(const std::vector<std::string>& skillIds);
  void ShowIndicators(const CharacterList& targets);
  void HideTargetSelection();

  // --- Catching
  void LockForCatch();
  void ShowCatchRune(Vec2 enemyWorldPos, int successRate);
  void HideCatchRune();
};

}  // namespace sixfold
