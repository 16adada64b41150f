// The intro, turns and their pace, summons, look-ups, clean-up.
#include <algorithm>

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/buffs/Transformations.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/PnlBattle.h"
#include "collection/BlessingSystem.h"
#include "collection/TrinketBattleSystem.h"
#include "data/SaveManager.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

// Carries a fight from its set-up through its turns to the clean-up. StartBattle wires the
// controller and leads through the panel's preparation into the intro, which starts the controller
// at its end. From then on the controller calls back for each turn, and DelayedNextTurn asks it
// for the next one after a pause that depends on who acted. The routines check IsFighting after
// their waits, as the fight can end meanwhile. Whoever joins or leaves must be kept consistent in
// the groups, the controller's data, frontSlotAllies and the panel.
constexpr float kEntranceStagger = 0.08f, kIntroDuration = 1;  // seconds

}  // namespace

// --- The beginning

void BattleScene::StartBattle() {
  // A fight that is already running is left as it is.
  if (battleController) return;
  const auto controller = Shared<BattleController>::Make();
  battleController = controller;
  // Applied before the controller receives the characters' data.
  TrinketBattleSystem::ApplyTeamAttributeEffects(Explore().GetSlots());
  controller->SetData(allyGroup.GetAllData(), enemyGroup.GetAllData());
  controller->SetTurnActionsResolver([this](const ICharacterData& actor) { return ResolveTurnActions(actor); });
  controller->SetTurnStartDelegate([this](const std::string& actorUid) { CharacterTakeTurn(actorUid); });
  // The uid is taken by value and moved on, because the routine outlives this call.
  controller->SetTurnEndDelegate([this](std::string actorUid) { Run(DelayedNextTurn(std::move(actorUid))); });
  ForEachBattleEvent(EventManager::AddListener);
  PreparePanel();
}

void BattleScene::PreparePanel() {
  PnlBattle* panel = Panel();
  // Nobody would call back without a panel, so the intro starts at once.
  if (!panel) return Run(PlayBattleIntro()), void();
  panel->SetCatchAvailable(kind->CanCatch());
  panel->SetCatchLabel(kind->CatchLabel());
  panel->SetQuitLabel(CanRetreat());
  panel->HideControlsForIntro();
  const ExploreData::Party& party = Explore().GetSlots();
  // The panel may finish after the scene is gone, so the callback holds a reference that it can
  // test.
  panel->PrepareBattle({party.begin(), party.end()}, [self = Ref<BattleScene>(this)] {
    if (self) self->Run(self->PlayBattleIntro());
  });
}

Routine BattleScene::PlayBattleIntro() {
  AudioManager::PlayBattleStartSound();
  if (PnlBattle* panel = Panel()) panel->PlayCellsEntrance(kEntranceStagger);
  float delay = 0;
  for (const Ref<Character>& enemy : GetEnemies()) {
    enemy->AsEnemy()->PlayEntrance(delay);
    // Each enemy enters 0.08 seconds after the one before: the third starts at 0.16.
    delay += kEntranceStagger;
  }
  co_await Seconds(kIntroDuration);
  if (!IsFighting()) co_return;

  if (PnlBattle* panel = Panel()) {
    panel->PlayControlsEntrance();
    if (turnedAutoOff) panel->TellAutoEnded();
  }
  // From here to the last line everything prepares the first round, so the controller starts only
  // after passives, empowerment, blessings and assists are in place.
  ActivateAllPassiveSkills();
  EmpowerAll();
  kind->OnFightStart();
  if (kind->HasBlessings())
    for (const Data& member : Explore().GetMembers()) BlessingSystem::ApplyToBattleAttributes(member->battleAttributes);
  RefreshRearAssist();
  // The local handle keeps the controller alive even if the fight ends within Start and the member
  // is cleared.
  if (const Shared<BattleController> controller = battleController) controller->Start();
}

void BattleScene::ActivateAllPassiveSkills() {
  const CharacterList sides[] = {GetAllies(), GetEnemies()};  // copies: summons activate their own on arrival
  // Two full passes over both sides: no offensive passive is activated before everyone has gone
  // through the first phase.
  for (const bool offensivePhase : {false, true})
    for (const CharacterList& side : sides)
      for (const Ref<Character>& character : side)
        if (character) character->ActivatePassiveSkills(offensivePhase);
}

void BattleScene::EmpowerAll() {
  for (const Ref<Character>& enemy : GetEnemies()) EmpowerEnemy(enemy->AsEnemy(), true);
  for (const Ref<Character>& ally : GetAllies()) ApplyRallyEmpower(ally.Get());
}

// In this order: assists act in a round before the trinkets count it. The controller listens last, so a kind can end
// the battle with a round or a turn before the next one begins.
template <class Change>
void BattleScene::ForEachBattleEvent(Change change) {
  // Adding and removing share this one list, so each listener registered at the start is also
  // taken off at the end.
  change(BattleEvents::BattleEnd, EventListener(this, &BattleScene::EndBattle));
  change(BattleEvents::RoundStart, EventListener(this, &BattleScene::OnAssistRoundStart));
  change(BattleEvents::RoundStart, EventListener(this, &BattleScene::OnTrinketRoundStart));
  change(BattleEvents::RoundEnd, EventListener(this, &BattleScene::OnRoundEnd));
  change(BattleEvents::TurnEnd, EventListener(this, &BattleScene::OnTurnEnd));
}

void BattleScene::OnRoundEnd(const EventParam&) { kind->OnRoundEnd(); }
void BattleScene::OnTurnEnd(const EventParam& uid) { kind->OnTurnEnd(std::any_cast<const std::string&>(uid)); }

void BattleScene::OnTrinketRoundStart(const EventParam& round) {
  TrinketBattleSystem::SetCurrentRound(std::any_cast<int>(round));
}

// --- Turns

void BattleScene::CharacterTakeTurn(const std::string& uid) {
  Character* actor = FindCharacterByUid(uid);
  // Null during an enemy's turn, so it also tells whether an ally is acting.
  currentAlly = actor ? actor->AsAlly() : nullptr;
  if (actor) Run(TakeTurnWithIntro(actor));
}

Routine BattleScene::TakeTurnWithIntro(Ref<Character> actor) {
  // Holds the turn back until no earring presentation is playing on either side.
  co_await Until([this] { return !IsAnyEarringReleasePresentationPlaying(); });
  if (Enemy* enemy = actor->AsEnemy())
    enemy->PlayTurnStartEffect();
  else if (CelBattle* cell = actor->AsAlly()->FindCell())
    cell->PlayTurnStartEffect();
  co_await Seconds(turnIntroDuration);
  // The fight may have ended during either wait.
  if (IsFighting()) actor->TakeTurn();
}

bool BattleScene::IsAnyEarringReleasePresentationPlaying() const {
  const auto isPlaying = [](const Ref<Character>& character) {
    return std::ranges::any_of(character->GetBuffController().GetBuffsByType<buff::EarringRelease>(),
                               [](const auto& release) { return release->PresentationPlaying(); });
  };
  return std::ranges::any_of(GetAllies(), isPlaying) || std::ranges::any_of(GetEnemies(), isPlaying);
}

// The player's own turn is followed at once; what acts by itself leaves time to see it.
Routine BattleScene::DelayedNextTurn(std::string actorUid) {
  // Held for the whole routine, as the member can be cleared during the pause.
  const Shared<BattleController> controller = battleController;
  const Character* actor = FindCharacterByUid(actorUid);
  // A chained action of the same actor has its own interval, which takes precedence over automatic
  // play. An actor that is no longer found causes no pause unless the battle runs automatically.
  if (controller->IsChainingSameActor())
    co_await Seconds(BattleSettings::ChainActionTurnInterval);
  else if (BattleSettings::IsAutoBattle() || (actor && !actor->IsAlly()))
    co_await Seconds(BattleSettings::AutoBattleTurnInterval);
  if (IsFighting()) controller->NextTurn();
}

int BattleScene::ResolveTurnActions(const ICharacterData& actor) const {
  Character* character = FindCharacterByUid(actor.UID());
  // Someone who is no longer on the field is given a single action.
  return character ? character->ResolveTurnActions() : 1;
}

bool BattleScene::TryGrantExtraAction(Character* actor) {
  return actor && battleController && battleController->TryGrantCurrentActorAction(actor->Uid());
}

// --- Looking up

CharacterList BattleScene::GetAliveEnemies() const {
  CharacterList alive;
  for (const Ref<Character>& enemy : GetEnemies())
    if (enemy->IsAlive()) alive.push_back(enemy);
  return alive;
}

Character* BattleScene::FindCharacterByUid(std::string_view uid) const {
  for (const CharacterList* side : {&GetAllies(), &GetEnemies()})
    for (const Ref<Character>& character : *side)
      if (character->Uid() == uid) return character.Get();
  return nullptr;
}

// --- Summons

int BattleScene::FindEmptyFrontSlot() const {
  const auto empty = std::ranges::find_if(frontSlotAllies, [](const Ref<Ally>& ally) { return !ally; });
  return empty == frontSlotAllies.end() ? -1 : int(empty - frontSlotAllies.begin());
}

int BattleScene::FindEmptyEnemySpotIndex() const {
  for (size_t i = 0; i < spots.size(); ++i) {
    const auto standsThere = [&](const Ref<Character>& enemy) {
      // Only the living occupy a spot; a fallen enemy whose figure is still there does not block a
      // summon.
      return enemy->IsAlive() && enemy->GetNode().Parent() == spots[i].Get();
    };
    if (std::ranges::none_of(GetEnemies(), standsThere)) return int(i);
  }
  return -1;
}

bool BattleScene::HasSummonVacancy(const Character* source) const {
  return source && (source->IsAlly() ? FindEmptyFrontSlot() : FindEmptyEnemySpotIndex()) >= 0;
}

bool BattleScene::HasFrontSummonVacancy(const Character* source) const {
  // The search returns the lowest free spot, so if that one lies beyond the front row, no front
  // spot is free.
  return HasSummonVacancy(source) && (source->IsAlly() || FindEmptyEnemySpotIndex() < kFrontRowCount);
}

bool BattleScene::TrySummon(Character* source, Data data) {
  if (!data || !HasSummonVacancy(source)) return false;
  if (!source->IsAlly()) return AddEnemy(std::move(data), FindEmptyEnemySpotIndex(), true, true);
  const int slot = FindEmptyFrontSlot();
  // The party slot stays empty, which is how IsSummonSlot later recognises a summon.
  frontSlotAllies[size_t(slot)] = AddAlly(data, true);
  if (PnlBattle* panel = Panel()) panel->SetSlotCharacter(slot, data);
  RefreshRearAssist();  // the member behind that slot has somebody to assist now
  return true;
}

void BattleScene::DespawnSummon(Character* summon) {
  if (!summon) return;
  Ally* ally = summon->AsAlly();
  if (!ally) {
    // The controller drops the data before the figure goes, so it gives no turn to someone who has
    // left.
    if (battleController) battleController->RemoveEnemyData(summon->Data().get());
    return RemoveEnemy(summon->AsEnemy());
  }
  if (battleController) battleController->RemoveAllyData(ally->Data().get());
  const auto slot = std::ranges::find(frontSlotAllies, Ref<Ally>(ally));
  // An ally that holds no front place is still removed below; only the place and its cell are
  // skipped.
  if (slot != frontSlotAllies.end()) {
    *slot = nullptr;
    if (PnlBattle* panel = Panel()) panel->SetSlotCharacter(int(slot - frontSlotAllies.begin()), nullptr);
  }
  RemoveAlly(ally);
  // The member behind the emptied place has lost the one it assisted.
  RefreshRearAssist();
}

// --- Leaving

void BattleScene::RemoveAlly(Ally* ally) {
  // The icons are looked up by the ally, so they are cleared while it is still in the group.
  UIManager::ClearBuffIcons(ally);
  allyGroup.Remove(ally);
}

void BattleScene::RemoveEnemy(Enemy* enemy) {
  UIManager::ClearBuffIcons(enemy);
  UIManager::HideEnemyHpBar(enemy);
  enemyGroup.Remove(enemy);
}

void BattleScene::ClearAllBattleBuffs() {
  for (const CharacterList* side : {&GetAllies(), &GetEnemies()})
    for (const Ref<Character>& character : *side) character->GetBuffController().RemoveAllBuffs();
  RestoreAssistElements();  // once more: a buff gives back the element that it found
  originalAssistElements.clear();
}

void BattleScene::RemoveBattleEventsListener() {
  ForEachBattleEvent(EventManager::RemoveListener);
  // Back to zero, so the last round's number is not carried into the next fight.
  TrinketBattleSystem::SetCurrentRound(0);
  ClearAssistRecords();
}

void BattleScene::StopBattle() {
  BattleSettings::ApplyTimeScale(false);
  // Done while both groups still hold their characters, before the listeners and the controller
  // go.
  ClearAllBattleBuffs();
  UIManager::ClearAllBuffIcons();
  UIManager::ClearAllEnemyHpBars();
  UIManager::ClearFloatingTexts();
  RemoveBattleEventsListener();
  // The member is emptied before Stop runs, so anything that Stop sets off already finds no fight
  // here. After EndBattle there is no controller left and this does nothing.
  if (const Shared<BattleController> running = std::exchange(battleController, {})) running->Stop();
}

void BattleScene::BeforeDestroy() {
  Explore().LeaveBattle();
  StopBattle();
  // Gives back the hold that EndBattle or Retreat placed on the resume scene.
  SaveManager::ReleaseResumeScene();
}

}  // namespace sixfold
