/*
 * Runs the battle's main panel: it fills the party cards, takes the player's button presses and
 * passes them on as events or as calls to the current BattleScene. Battle events come back through
 * listeners, which keep the acting fighter's uid, the round text and the give-up question up to
 * date. In an ally's turn the skill list comes first, then the target marks with the cancel
 * button; whether these are showing decides which presses count. The swapMode flag is shared with
 * the code that rearranges the party and changes what the cancel and automatic battle buttons do.
 */
#include "battle_ui/PnlBattle.h"

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/IndicatorController.h"
#include "battle_ui/InstructionController.h"
#include "battle_ui/Parts.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/MonsterTrialConfig.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/GuideTarget.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

// The order here is also the order in which PlayControlsEntrance pops the buttons in.
constexpr const char* kIntroControlNames[] = {"BtnQuit", "BtnAuto"};
constexpr char kAutoBattleGuide[] = "AutoBattle";

void SetLabel(Node* button, const char* name, const std::string& text) {
  Node* node = button ? button->FindDescendant(name) : nullptr;
  if (Text* label = node ? node->Get<Text>() : nullptr) label->SetText(text);
}

}  // namespace

void PnlBattle::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("indicatorController", indicatorController, "?")("instructionController", instructionController, "?");
  fields("cellContainer", cellContainer, "?")("btnCancel", btnCancel, "?");
  fields("autoOnMark", autoOnMark, "?")("autoEndedNote", autoEndedNote, "?");
  fields("actionButtonsRoot", actionButtonsRoot, "?Node_ActionButtons")("btnCatch", btnCatch, "?");
  fields("catchRune", catchRune, "?")("txtCatchRate", txtCatchRate, "?");
  fields("formationMask", formationMask, "?")("txtFormationHint", txtFormationHint, "?")("txtRound", txtRound, "?");
  fields("btnAutoNode", btnAutoNode, "?BtnAuto")("btnSwapNode", btnSwapNode, "?Node_ActionButtons/BtnSwap");
  fields("noSpTogglePos", noSpTogglePos)("noSpBoxSprite", noSpBoxSprite);
  fields("controlPopDuration", controlPopDuration)("controlPopStagger", controlPopStagger);
  fields.On<&PnlBattle::OnBtnAutoClick>().On<&PnlBattle::OnBtnQuitClick>().On<&PnlBattle::OnBtnSkipClick>();
  fields.On<&PnlBattle::OnBtnCatchClick>().On<&PnlBattle::OnBtnSwapClick>().On<&PnlBattle::OnBtnCancelClick>();
}

void PnlBattle::Awake() {
  Show(btnCancel, false);
  GuideTarget::Bind(btnAutoNode.Get(), "BtnAuto");
  GuideTarget::Bind(btnSwapNode.Get(), "BtnSwap");
  if (btnCatch) GuideTarget::Bind(&btnCatch->GetNode(), "BtnCatch");
  Show(btnSwapNode, IsSwapUnlocked());
}

void PnlBattle::OnEnable() {
  // A setting left on must not drive a battle while the feature is locked. This has to come before
  // RefreshAutoMark, which reads the setting.
  if (!IsAutoBattleUnlocked()) {
    BattleSettings::SetAutoBattle(false);
    Show(btnAutoNode, false);
  }
  RefreshAutoMark();
  Show(btnCancel, false);
  Show(actionButtonsRoot, false);
  // The panel can be enabled more than once, while the listeners are removed only here and in
  // BeforeDestroy. Removing them first keeps each one registered once.
  ForEachEvent(EventManager::RemoveListener);
  ForEachEvent(EventManager::AddListener);
}

void PnlBattle::Update() {
  // Both unlocks depend on guides, which can start or end while the panel is open, so they are
  // checked in each frame.
  Show(btnSwapNode, IsSwapUnlocked());
  // While still locked, the button is visible only during the guide that teaches it. Once that
  // guide is completed, this line leaves the button alone.
  if (!IsAutoBattleUnlocked()) Show(btnAutoNode, GuideManager::RunningGuideId() == kAutoBattleGuide);
}

void PnlBattle::BeforeDestroy() {
  catchRuneSpin.Kill();
  // The rune's fade runs on the image and its scaling on the node, so both are killed as targets.
  // The spin loops without end and is stopped by its handle above.
  if (catchRune) Tweens::Kill(catchRune.Get()), Tweens::Kill(&catchRune->GetNode());
  ForEachEvent(EventManager::RemoveListener);
  CloseGiveUpQuestion();
}

// --- What the battle tells

template <class Change>
void PnlBattle::ForEachEvent(Change change) {
  change(BattleEvents::TurnStart, EventListener(this, &PnlBattle::OnTurnStart));
  change(BattleEvents::TurnEnd, EventListener(this, &PnlBattle::OnTurnEnd));
  change(BattleEvents::RoundStart, EventListener(this, &PnlBattle::OnRoundStart));
  change(BattleEvents::BattleEnd, EventListener(this, &PnlBattle::OnBattleEnd));
}

void PnlBattle::OnTurnStart(const EventParam& uid) {
  // The pointer form of any_cast gives null for another type instead of throwing. The uid is then
  // empty, and FindCell finds no card for it.
  const auto* actor = std::any_cast<std::string>(&uid);
  currentActorUid = actor ? *actor : std::string();
}

void PnlBattle::OnTurnEnd(const EventParam&) { Show(actionButtonsRoot, false); }
void PnlBattle::OnBattleEnd(const EventParam&) { CloseGiveUpQuestion(); }

void PnlBattle::OnRoundStart(const EventParam& param) {
  if (!txtRound) return;
  const int* number = std::any_cast<int>(&param);
  const int round = number ? *number : 0;
  const BattleScene* scene = BattleScene::Current();
  // A trial shows its limit as well: round 3 of 15 reads "第 3/15 回合", while another battle reads
  // "第 3 回合". Without a trial config the limit shown is 10.
  if (!scene || !scene->IsTrialBattle()) return txtRound->SetText(Format("第 {0} 回合", round));
  const MonsterTrialConfig* trial = ConfigManager::GetMonsterTrialConfig();
  txtRound->SetText(Format("第 {0}/{1} 回合", round, trial ? trial->maxRounds : 10));
}

// --- Party cards

void PnlBattle::PrepareBattle(std::vector<Data> slots, std::function<void()> ready) {
  CreateCells(std::move(slots), std::move(ready));
}

// The parameters are taken by value so that the coroutine owns them. All cards exist by the time
// ready is called, so the callback may look them up by slot.
Task<> PnlBattle::CreateCells(std::vector<Data> slots, std::function<void()> ready) {
  for (const Data& data : slots) CreateCell(data, true);
  if (ready) ready();
  co_return;
}

CelBattle* PnlBattle::CreateCell(const Data& characterData, bool prepareEntrance) {
  auto* cell = static_cast<CelBattle*>(UIManager::AddNow(
      "CelBattle", cellContainer.Get(), this, [](const Node& made) -> UIBase* { return made.Get<CelBattle>(); }));
  // The character must be set before the guide target is bound, because the target's name is made
  // from the cell's data.
  cell->SetCharacter(characterData);
  BindCellGuideTarget(cell);
  // A new card's sibling index is its slot. Slots from FrontCount on are the bench: if it were 3,
  // slots 0 to 2 would be in front and slot 3 benched.
  cell->SetBenched(cell->GetNode().SiblingIndex() >= ExploreData::FrontCount);
  if (prepareEntrance) cell->PrepareEntrance();
  return cell;
}

void PnlBattle::AddBattleCell(const Data& characterData) { CreateCell(characterData, false); }

void PnlBattle::SetSlotCharacter(int index, const Data& data) {
  CelBattle* cell = GetSlotCell(index);
  if (!cell) return;
  cell->SetCharacter(data);
  BindCellGuideTarget(cell);
  cell->SetBenched(index >= ExploreData::FrontCount);
}

// Must be called again after each SetCharacter, as the name follows the character and not the
// card. An empty slot is named by its position, such as "BattleSlotEmpty_2".
void PnlBattle::BindCellGuideTarget(CelBattle* cell) {
  const std::string id = cell->Data() ? cell->Data()->CharacterId() : std::string();
  Node* node = &cell->GetNode();
  GuideTarget::Bind(node, id.empty() ? "BattleSlotEmpty_" + ToText(node->SiblingIndex()) : "BattleSlot_" + id);
}

CelBattle* PnlBattle::FindCell(std::string_view uid) const {
  if (uid.empty() || !cellContainer) return nullptr;
  for (const Node* child : cellContainer->Children())
    if (auto* cell = child->Get<CelBattle>(); cell && cell->UID() == uid) return cell;
  return nullptr;
}

CelBattle* PnlBattle::GetSlotCell(int index) const {
  const Node* child = cellContainer ? cellContainer->Child(index) : nullptr;
  return child ? child->Get<CelBattle>() : nullptr;
}

std::vector<CelBattle*> PnlBattle::Cells() const {
  return cellContainer ? cellContainer->GetAllBelow<CelBattle>() : std::vector<CelBattle*>();
}

Vec2 PnlBattle::CellContainerPosition() const {
  return cellContainer ? cellContainer->WorldPosition() : GetNode().WorldPosition();
}

void PnlBattle::PlayCellsEntrance(float stagger) {
  float delay = 0;
  for (CelBattle* cell : Cells()) {
    // With a stagger of 0.1 the cards start at 0, 0.1, 0.2 and so on.
    cell->PlayEntrance(delay);
    delay += stagger;
  }
}

// --- Controls

bool PnlBattle::IsAutoBattleUnlocked() { return DataManager::GetPlayerData().IsGuideCompleted(kAutoBattleGuide); }

// Decides both whether the button pops in and whether a press on it counts, so the two agree.
// Until a first level has been cleared there is no quitting.
bool PnlBattle::CanQuit(const BattleScene& scene) {
  return !scene.IsTutorialBattle() && !scene.IsTrialBattle() && DataManager::GetPlayerData().HighestClearedLevel() > 0;
}

void PnlBattle::HideControlsForIntro() {
  for (const char* name : kIntroControlNames) Show(Ref<Node>(GetNode().Find(name)), false);
}

void PnlBattle::PlayControlsEntrance() {
  const BattleScene* scene = BattleScene::Current();
  float delay = 0;
  for (const std::string_view name : kIntroControlNames) {
    const bool isAllowed = name == "BtnAuto" ? IsAutoBattleUnlocked() : scene && CanQuit(*scene);
    Node* control = GetNode().Find(name);
    // Skipping comes before the delay grows, so a missing button leaves no gap: with both allowed
    // they start at 0 and 0.08 seconds, with one alone it starts at 0.
    if (!isAllowed || !control) continue;
    control->SetActive(true);
    // An earlier pop that is still running would go on changing the scale that is reset here.
    Tweens::Kill(control);
    control->SetScale(0);
    Tweens::ScaleTo(control, 1, controlPopDuration).SetEase(Ease::OutBack).SetDelay(delay);
    delay += controlPopStagger;
  }
}

void PnlBattle::SetCatchAvailable(bool available) { Show(btnCatch, available); }
void PnlBattle::SetCatchLabel(const std::string& label) {
  if (btnCatch) SetLabel(&btnCatch->GetNode(), "TxtCatch", label);
}
void PnlBattle::SetQuitLabel(bool canRetreat) {
  SetLabel(GetNode().Find("BtnQuit"), "TxtQuit", canRetreat ? "撤退" : "放弃");
}

void PnlBattle::OnBtnQuitClick() {
  PlayClickSound();
  BattleScene* scene = BattleScene::Current();
  if (!scene || !scene->IsInitOver() || !CanQuit(*scene)) return;
  // A retreat happens at once; only giving up, which counts as a defeat, is asked about first.
  if (scene->CanRetreat()) return scene->Retreat();
  // The answer may come when the battle is gone, so the reference is tested again before use.
  const auto surrender = [battle = Ref<BattleScene>(scene)] {
    if (battle) battle->Surrender();
  };
  RecCommon::Confirm("Boss战无法撤退，确定要放弃本场战斗吗？\n放弃将视为战败进行结算", surrender, nullptr, {}, {},
                     RecCommon::Deed::Final);
  // Kept so that the question can be closed when the battle ends or the panel is destroyed before
  // the player answers.
  giveUpQuestion = UIManager::FetchPanel<RecCommon>();
}

void PnlBattle::CloseGiveUpQuestion() {
  if (giveUpQuestion) giveUpQuestion->Close();
}

// --- Automatic battle

void PnlBattle::OnBtnAutoClick() {
  PlayClickSound();
  // No switching while the party is being rearranged. While locked, a press counts only during the
  // guide that teaches the button.
  if (swapMode || (!IsAutoBattleUnlocked() && GuideManager::RunningGuideId() != kAutoBattleGuide)) return;
  const bool isAuto = !BattleSettings::IsAutoBattle();
  // The setting is stored before the mark is refreshed and the event fired, so both work from the
  // new value.
  BattleSettings::SetAutoBattle(isAuto);
  RefreshAutoMark();
  BattleSettings::ApplyTimeScale(true);
  // From here the choice is no longer the player's, so an open skill list or target selection is
  // closed.
  if (isAuto) {
    if (instructionController) instructionController->HideInstructions();
    HideTargetSelection();
  }
  EventManager::FireEvent(BattleEvents::AutoBattleChange, isAuto);
}

void PnlBattle::RefreshAutoMark() {
  if (!noSpToggleNode && btnAutoNode) BuildNoSpToggle();
  Show(autoOnMark, BattleSettings::IsAutoBattle());
  Show(noSpToggleNode, BattleSettings::IsAutoBattle());
  // Each refresh takes the note away, so TellAutoEnded has to be called after RefreshAutoMark, not
  // before.
  Show(autoEndedNote, false);
}

void PnlBattle::TellAutoEnded() {
  constexpr float kTimeToRead = 20;
  Show(autoEndedNote, true);
  // The callback uses this, so the delay is bound to the panel.
  Tweens::Delayed(kTimeToRead, [this] { Show(autoEndedNote, false); }).BindTo(this);
}

void PnlBattle::BuildNoSpToggle() {
  Node* toggle = Node::Create("BtnNoSp", btnAutoNode.Get());
  // Anchored to the button's bottom edge and hung from its own top edge: at the default position
  // of -80 it reaches from 80 to 136 below the button.
  toggle->SetAnchors({0.5f, 0}, {0.5f, 0});
  toggle->SetPivot({0.5f, 1});
  toggle->SetAnchoredPosition(noSpTogglePos);
  toggle->SetSize({260, 56});
  auto* label = toggle->Add<Text>();
  TextStyle style;
  // Borrows the font of the automatic battle's mark, if it has a text, so that the two match.
  if (const Text* mark = autoOnMark ? autoOnMark->GetBelow<Text>() : nullptr) style.font = mark->Style().font;
  style.size = 34;
  style.wrap = false;
  label->SetStyle(style);
  label->SetAlign(Align::MiddleCenter);
  label->SetOutline(kBlack.WithAlpha(0.8f), 2);
  noSpToggleNode = toggle;
  noSpLabel = label;
  noSpBox = Node::Create("ImgBox", toggle)->Add<Image>();
  noSpBox->SetSprite(noSpBoxSprite.Get());
  noSpBox->GetNode().SetSize({42, 42});
  Bind(toggle->Add<Button>(), [this] {
    BattleSettings::SetAutoBattleNoSp(!BattleSettings::AutoBattleNoSp());
    RefreshNoSpLabel();
  });
  // Label and box must both exist by now, as RefreshNoSpLabel uses them without a check.
  RefreshNoSpLabel();
}

void PnlBattle::RefreshNoSpLabel() {
  const bool isOn = BattleSettings::AutoBattleNoSp();
  // The text is set before its width is measured for the box. A label 200 wide puts the box at
  // -100 - 30 = -130, just left of the text.
  noSpLabel->SetText(isOn ? "√不自动放SP" : "不自动放SP");
  noSpLabel->SetColor(isOn ? Color{1, 0.9f, 0.4f} : Color{0.6f, 0.6f, 0.6f});
  // Without the empty box the grey label would read as a statement.
  noSpBox->GetNode().SetAnchoredPosition({-noSpLabel->PreferredWidth() / 2 - 30, 0});
  noSpBox->SetActive(!isOn);
}

// --- An ally's turn

void PnlBattle::ShowInstructions(const std::vector<std::string>& skillIds) {
  Show(btnCancel, false);
  Show(actionButtonsRoot, true);
  if (instructionController) instructionController->ShowInstructions(skillIds);
}

void PnlBattle::ShowIndicators(const CharacterList& targets) {
  // No callback is passed, so the pick is fired as an event; catching passes its own.
  if (indicatorController) indicatorController->ShowIndicators(targets);
  ShowCancel("取消");
}

void PnlBattle::ShowCancel(const char* label) {
  if (btnCancel) SetLabel(&btnCancel->GetNode(), "TxtLabel", label);
  Show(btnCancel, true);
}

void PnlBattle::HideTargetSelection() {
  if (indicatorController) indicatorController->HideIndicators();
  Show(btnCancel, false);
}

void PnlBattle::HideInput() {
  if (instructionController) instructionController->HideInstructions();
  Show(actionButtonsRoot, false);
}

void PnlBattle::OnBtnSkipClick() {
  PlayClickSound();
  // An ally without a usable skill still has an empty list showing, so that turn can be skipped
  // too.
  const bool isChoosing = (instructionController && instructionController->IsShowing()) ||
                          (indicatorController && indicatorController->IsShowing());
  if (!isChoosing) return;
  HideInput();
  HideTargetSelection();
  // Fired last, because the next ally's list may be shown within the event and must not be hidden
  // again.
  EventManager::FireEvent(BattleEvents::SkipTurn);
}

void PnlBattle::OnBtnCancelClick() {
  PlayClickSound();
  // The button's own visibility counts as well: ShowIndicators shows it even if no mark came up,
  // and the player must be able to get back.
  const bool isChoosing =
      (indicatorController && indicatorController->IsShowing()) || (btnCancel && btnCancel->GetNode().Active());
  // Tested first, because the cancel button is also visible while rearranging and isChoosing would
  // be true then. Both ways out end in the same event.
  if (swapMode)
    ExitSwapMode();
  else if (isChoosing)
    HideTargetSelection();
  else
    return;
  EventManager::FireEvent(BattleEvents::CancelTargetSelection);
}

}  // namespace sixfold
