// The battle's main panel: party cards, round counter, the player's controls. It decides nothing about the battle.
//
//   PnlBattle.cpp        cards, controls, an ally's turn
//   PnlBattle_catch.cpp  catching enemies
//   PnlBattle_swap.cpp   rearranging the party
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/Character.h"
#include "battle_ui/SwapPick.h"
#include "engine/tween/Tween.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class BattleScene;
class CelBattle;
class IndicatorController;
class InstructionController;
class RecCommon;

class PnlBattle : public UIBase {
 public:
  using Data = std::shared_ptr<CharacterData>;

  // --- Party cards: one for each slot of the party, in order
  void PrepareBattle(std::vector<Data> slots, std::function<void()> ready);
  void AddBattleCell(const Data& characterData);
  void SetSlotCharacter(int index, const Data& data);  // null empties the slot
  CelBattle* FindCell(std::string_view uid) const;     // inactive ones too
  CelBattle* GetSlotCell(int index) const;
  Vec2 CellContainerPosition() const;  // in the world
  void PlayCellsEntrance(float stagger);
  void PlaySlotSwapEffect(int index);
  void PlayCrossSwapEffect(int frontIndex, int backIndex);
  bool IsRearranging() const { return swapMode; }  // a mask darkens the battlefield

  // --- Controls
  void HideControlsForIntro();
  void PlayControlsEntrance();
  void RefreshAutoMark();
  void TellAutoEnded();  // for a while, below the automatic battle's button
  void SetCatchAvailable(bool available);
  void SetCatchLabel(const std::string& label);
  void SetQuitLabel(bool canRetreat);

  // --- An ally's turn
  void ShowInstructions(const std::vector<std::string>& skillIds);
  void ShowIndicators(const CharacterList& targets);
  void HideTargetSelection();
  void HideInput();  // action buttons and skill list

  // --- Catching
  void LockForCatch();
  void ShowCatchRune(Vec2 enemyWorldPos, int successRate);
  void HideCatchRune();

  void OnBtnAutoClick();
  void OnBtnQuitClick();
  void OnBtnSkipClick();
  void OnBtnCatchClick();
  void OnBtnSwapClick();
  void OnBtnCancelClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void OnEnable() override;
  void Update() override;
  void BeforeDestroy() override;

 private:
  // Cells are the container's children; their index is the slot
  Task<> CreateCells(std::vector<Data> slots, std::function<void()> ready);
  CelBattle* CreateCell(const Data& characterData, bool prepareEntrance);
  std::vector<CelBattle*> Cells() const;
  void BindCellGuideTarget(CelBattle* cell);

  template <class Change>
  void ForEachEvent(Change change);
  void OnTurnStart(const EventParam& uid);
  void OnTurnEnd(const EventParam&);
  void OnRoundStart(const EventParam& round);
  void OnBattleEnd(const EventParam&);

  static bool IsAutoBattleUnlocked();
  static bool IsSwapUnlocked();
  static bool CanQuit(const BattleScene& scene);
  void CloseGiveUpQuestion();
  void BuildNoSpToggle();
  void RefreshNoSpLabel();

  void ShowCancel(const char* label);
  void OnCatchTargetPicked(Character* target);
  void OnSwapSlotClicked(int index);
  void ExitSwapMode();

  Ref<IndicatorController> indicatorController;
  Ref<InstructionController> instructionController;
  Ref<Node> cellContainer;
  Ref<Node> autoOnMark, autoEndedNote;
  Ref<Button> btnCancel, btnCatch;
  Ref<Node> actionButtonsRoot;
  Ref<Image> catchRune;
  Ref<Text> txtCatchRate;
  Ref<Node> formationMask;
  Ref<Text> txtFormationHint;
  Ref<Text> txtRound;
  Tween catchRuneSpin;
  Ref<Node> btnAutoNode, btnSwapNode;
  Ref<Node> noSpToggleNode;  // made when it is first needed
  Ref<Text> noSpLabel;
  Ref<Image> noSpBox;  // empty, in the place of the tick
  Ref<RecCommon> giveUpQuestion;
  Vec2 noSpTogglePos{0, -80};  // below the automatic battle's button
  SpriteRef noSpBoxSprite = "Assets/Sprites/UI/Battle/Box_Empty.png";
  bool swapMode = false;
  SwapPick swapPick;
  std::string currentActorUid;
  float controlPopDuration = 0.35f, controlPopStagger = 0.08f;
};

}  // namespace sixfold
